#pragma once
#include "account/SmallSaveFile.h"

using AntiBaseSaveFile = SmallSaveFile;
struct AntiSaveFileForPrefs : SmallSaveFileForPrefs {
    explicit AntiSaveFileForPrefs(const string& account = {}) : SmallSaveFileForPrefs("Anti_", account) {}
};
struct AntiDictionarySaveFile : SmallDictionarySaveFile {
    AntiDictionarySaveFile() : SmallDictionarySaveFile("Anti_", {}) {}
};
/// What the rules for minors remember on this device, apart from the game's own saves. Each player has a file of his own.
struct AntiSaveSystem : SmallSaveSystem<AntiSaveFileForPrefs> {};

/// One of these values: AntiSaveDB::PlayDay() reads it, AntiSaveDB::PlayDay("2026-05-01") writes it.
template <class T> struct AntiValue {
    const char* key;
    T operator()() const {
        if constexpr (std::same_as<T, string>) return AntiSaveSystem::GetString(key);
        else if constexpr (std::same_as<T, bool>) return AntiSaveSystem::GetInt(key) == 1;
        else return AntiSaveSystem::GetInt(key);
    }
    void operator()(const T& value) const {
        if constexpr (std::same_as<T, string>) AntiSaveSystem::SetString(key, value);
        else AntiSaveSystem::SetInt(key, int(value));
    }
};

struct AntiSaveDB : AntiSaveSystem {
    static constexpr AntiValue<string> BirthDay{"BirthDay"};    // "2012-03-04"; empty: not registered
    static constexpr AntiValue<bool> IsGuest{"IsGuest"};
    static constexpr AntiValue<string> PlayDay{"PlayDay"};    // the day that PlaySeconds belongs to
    static constexpr AntiValue<int> PlaySeconds{"PlaySeconds"}, GuestPlaySeconds{"GuestPlaySeconds"};
    // Money in fen
    static constexpr AntiValue<int> PayAmount_Day{"PayAmount_Day"}, PayAmount_Week{"PayAmount_Week"},
        PayAmount_Month{"PayAmount_Month"}, PayAmount_Year{"PayAmount_Year"}, PayAmount_Permanent{"PayAmount_Permanent"};
    static constexpr AntiValue<int> PayYear{"PayYear"}, PayMonth{"PayMonth"}, PayDay{"PayDay"},
        PayWeek{"PayWeek"};    // of the last look at them
    static constexpr AntiValue<bool> HasAgreePrivacy{"HasAgreePrivacy"};

    static void SaveNow() { AntiSaveSystem::Save(); }
    static void CleanPlayInfo();
};
