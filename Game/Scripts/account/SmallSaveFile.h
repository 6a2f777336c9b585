/*
 * Keeps small typed values under prefixed keys, with the storage left to subclasses. A call on
 * SmallSaveSystem goes to the current file, whose public methods build the whole key and hand it
 * to the matching Implement method. One subclass writes to the device's preferences, the other to
 * a dictionary in memory. Callers use short keys throughout; only the Implement methods see whole
 * ones.
 */
#pragma once
#include "core/Core.h"

/// A few typed values whose keys all begin alike, so that they stand apart from everything else: "Anti_PlayDay",
/// "Anti_a1_PlayDay".
struct SmallSaveFile : Object {
    SmallSaveFile(string prefix, string account) : _prefix(std::move(prefix)), _account(std::move(account)) {}
    // Only the account gets a separator of its own, so the prefix has to bring its underscore
    // along: "Anti_" with account "a1" and key "PlayDay" gives "Anti_a1_PlayDay", and without an
    // account "Anti_PlayDay".
    string ExchangeKey(const string& key) const { return _prefix + (_account.empty() ? "" : _account + "_") + key; }

    void SetString(const string& key, const string& value) { SetStringImplement(ExchangeKey(key), value); }
    string GetString(const string& key, const string& otherwise = {}) { return GetStringImplement(ExchangeKey(key), otherwise); }
    void SetFloat(const string& key, float value) { SetFloatImplement(ExchangeKey(key), value); }
    float GetFloat(const string& key, float otherwise = 0) { return GetFloatImplement(ExchangeKey(key), otherwise); }
    void SetInt(const string& key, int value) { SetIntImplement(ExchangeKey(key), value); }
    int GetInt(const string& key, int otherwise = 0) { return GetIntImplement(ExchangeKey(key), otherwise); }
    void Save() { SaveNowImplement(); }

    // These get the whole key
    virtual void SetStringImplement(const string& key, const string& value) = 0;
    virtual string GetStringImplement(const string& key, const string& otherwise) = 0;
    virtual void SetFloatImplement(const string& key, float value) = 0;
    virtual float GetFloatImplement(const string& key, float otherwise) = 0;
    virtual void SetIntImplement(const string& key, int value) = 0;
    virtual int GetIntImplement(const string& key, int otherwise) = 0;
    virtual void SaveNowImplement() = 0;
private:
    // Set once by the constructor; another account needs another file object.
    string _prefix, _account;
};

/// In the device's preferences.
struct SmallSaveFileForPrefs : SmallSaveFile {
    using SmallSaveFile::SmallSaveFile;
    void SetStringImplement(const string& key, const string& value) override;
    string GetStringImplement(const string& key, const string& otherwise) override;
    void SetFloatImplement(const string& key, float value) override;
    float GetFloatImplement(const string& key, float otherwise) override;
    void SetIntImplement(const string& key, int value) override;
    int GetIntImplement(const string& key, int otherwise) override;
    void SaveNowImplement() override;
};

/// In memory, as texts.
struct SmallDictionarySaveFile : SmallSaveFile {
    using SmallSaveFile::SmallSaveFile;
    // Takes the whole key, as HasData does. After SetInt("PlayDay", 3) with prefix "Anti_",
    // HasData("PlayDay") is false and HasData("Anti_PlayDay") is true.
    void CacheValue(const string& key, const string& value) { cacheData[key] = value; }
    bool HasData(const string& key) const { return cacheData.Contains(key); }
    void SetStringImplement(const string& key, const string& value) override { CacheValue(key, value); }
    string GetStringImplement(const string& key, const string& otherwise) override { return cacheData.Get(key, otherwise); }
    void SetFloatImplement(const string& key, float value) override { CacheValue(key, Text(value)); }
    // The fallback is only for a missing key. A text that is no number reads as 0: after
    // SetString("k", "abc"), GetFloat("k", 5) gives 0, not 5.
    float GetFloatImplement(const string& key, float otherwise) override {
        return HasData(key) ? ParseNumber<float>(cacheData[key]).value_or(0) : otherwise;
    }
    void SetIntImplement(const string& key, int value) override { CacheValue(key, Text(value)); }
    // Follows the same rule as GetFloatImplement: a missing key gives the fallback, an unreadable
    // text 0.
    int GetIntImplement(const string& key, int otherwise) override {
        return HasData(key) ? ParseNumber<int>(cacheData[key]).value_or(0) : otherwise;
    }
    // Nothing to write, as the values live and end with this object.
    void SaveNowImplement() override {}
protected:
    // One map serves all three types, so setting a text under a key replaces the number that was
    // there.
    Dictionary<string, string> cacheData;
};

/// The file in use, reached from everywhere. Another one may take its place; nothing is copied.
template <class Default> struct SmallSaveSystem {
    // Makes the default file at first use. Default must be constructible without arguments and so
    // has to supply prefix and account itself; SmallSaveFileForPrefs alone would not do.
    static Ref<SmallSaveFile> SaveFile() {
        if (!_saveFile) _saveFile = Ref<SmallSaveFile>(New<Default>());
        return _saveFile;
    }
    // A null file brings back a new Default at the next access.
    static void SetCustomSaveFile(Ref<SmallSaveFile> file) { _saveFile = file; }
    static void SetString(const string& key, const string& value) { SaveFile()->SetString(key, value); }
    static string GetString(const string& key, const string& otherwise = {}) { return SaveFile()->GetString(key, otherwise); }
    static void SetFloat(const string& key, float value) { SaveFile()->SetFloat(key, value); }
    static float GetFloat(const string& key, float otherwise = 0) { return SaveFile()->GetFloat(key, otherwise); }
    static void SetInt(const string& key, int value) { SaveFile()->SetInt(key, value); }
    static int GetInt(const string& key, int otherwise = 0) { return SaveFile()->GetInt(key, otherwise); }
    static void Save() { SaveFile()->Save(); }
private:
    // Each Default type has a slot of its own, so replacing the file of one system leaves the
    // others alone.
    static inline PerGame<Ref<SmallSaveFile>> _saveFile;
};
