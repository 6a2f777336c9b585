#pragma once
#include "save/BaseSaveData.h"

struct Texture;

struct SaveSettingForFile : BaseSaveSetting {
    bool autoBackup = false;         // copies the file before each load
    string encryptKey, encryptIV;    // 8 letters each, where the texts are enciphered
};

/// A store whose keys and texts are one JSON object.
struct BaseFileSaveData : BaseAutoSaveData {
    using BaseAutoSaveData::BaseAutoSaveData;
    void Created() override;
    const string& JsonData();    // enciphered, if it is
    void SetJsonData(const string& text);
    /// A finished load. What is no such object fails, and the store stays as it was.
    void LoadSaveData(const string& text, const string& slotName);
    EncryptType CurrentEncryptType() const { return Setting() ? Setting()->encryptType : EncryptType::None; }
protected:
    void SetData(const string& key, const string& value) override;
    void SetData(const string& key, float value) override { SetData(key, Text(value)); }
    void SetData(const string& key, int value) override { SetData(key, Text(value)); }
    string GetData(const string& key, const string& otherwise) override;
    float GetData(const string& key, float otherwise) override {
        return HasData(key) ? ParseNumber<float>(GetData(key, string())).value_or(0) : otherwise;
    }
    int GetData(const string& key, int otherwise) override {
        return HasData(key) ? ParseNumber<int>(GetData(key, string())).value_or(0) : otherwise;
    }
    bool HasData(const string& key) override { return cacheData.Contains(ResolveEncrypt(key)); }
    void DeleteData(const string& key) override {
        if (cacheData.Remove(ResolveEncrypt(key))) Changed();
    }
    void DeleteAllData() override;
    void OnDataLoadedHandle(const string& data, const string&) override { SetJsonData(data); }
    Ref<SaveSettingForFile> CurrentSetting() const { return As<SaveSettingForFile>(Setting()); }
private:
    void Changed() {
        isJsonCacheDirty = true;
        AutoSave();
    }
    string ResolveEncrypt(const string& text) const;
    string ResolveDecrypt(const string& text) const;
    Dictionary<string, string> cacheData;
    string cachedJsonData;
    bool isJsonCacheDirty = true;
};

/// Keeps a store in a file, each of its slots in another, with a picture. What can't be read stays on the disk and is not
/// written over; what could not be written is tried again.
struct SaveDataForFile : BaseFileSaveData {
    SaveDataForFile(string userId, string savePath, string fileName, Ref<BaseSaveSetting> setting = nullptr)
        : BaseFileSaveData(std::move(userId), std::move(setting)), _savePath(std::move(savePath)),
          _fileName(std::move(fileName)) {}

    const string& BaseFolderPath() const { return _savePath; }
    const string& InitFileName() const { return _fileName; }
    string FolderPath() const { return _savePath + "/savedatas"; }
    string FileName() const { return UserId().empty() ? _fileName : _fileName + "_" + UserId(); }
    string GetFileName(const string& slotName) const { return slotName.empty() ? FileName() : FileName() + "_" + slotName; }
    string GetFilePath(const string& slotName = {}) const { return FolderPath() + "/" + GetFileName(slotName) + ".sav"; }
    string CaptureFolder() const { return FolderPath() + "/capture/"; }
    string GetCapturePath(const string& slotName) const { return CaptureFolder() + slotName + ".png"; }
    string BackupFolderPath() const { return _savePath + "/savedatas_backup"; }
    string BackupFilePath() const;    // of this minute

    void SaveToFile(const string& path);
    void BackUpSaveFile(const string& path) const;
    Ref<Texture> LoadSlotCapture(const string& slotName) const;
protected:
    void DeleteAllData() override;
    void OnLoadDataHandle(const string& slotName) override;
    void OnDataLoadedHandle(const string& data, const string& slotName) override;
    void OnSaveDataHandle(const string& slotName, Ref<SlotSaveParam> param) override;
    void OnDeleteSaveFileHandle() override { DeleteSlot({}, {}, {}); }
    void OnDeleteSlotHandle(const string& slotName) override;
    bool OnHasSlotHandle(const string& slotName) override;
    Ref<SlotSaveParam> OnLoadSlotSaveParamHandle(const string& slotName) override;
    bool IsSupportSlot() const override { return true; }
private:
    void SaveSlotCapture(const string& slotName, const Ref<SlotSaveParam>& param);
    string _savePath, _fileName;
    bool isUnreadable = false;    // the main file
};
