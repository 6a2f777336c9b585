/*
 * Keeps a store's values in a dictionary that goes to disk as JSON, under a path chosen by the
 * slot name, with keys and values encrypted one by one if the settings ask for it. A load reads
 * the file and tries to parse it before reporting success; a save writes a slot's picture and then
 * the JSON. isUnreadable links the two: it goes up before the main file is read and comes down
 * once that has loaded, so a main file that could not be read is not written over.
 */
#include "save/SaveDataForFile.h"
#include "graphics/Texture.h"
#include "save/SaveSlotManager.h"
#include "util/DesHelper.h"
#include "util/FileControll.h"
#include "util/JsonUtil.h"
#include "util/PhotoFiles.h"

// ---- the texts

void BaseFileSaveData::Created() {
    if (CurrentEncryptType() != EncryptType::None) {
        const auto setting = CurrentSetting();
        DesHelper::Encrypt("", setting ? setting->encryptKey : "",
            setting ? setting->encryptIV : "");    // throws now, not when something is to be kept
    }
    // Comes last, so that a bad key stops the store before it joins the frame update.
    BaseAutoSaveData::Created();
}
string BaseFileSaveData::ResolveEncrypt(const string& text) const {
    if (CurrentEncryptType() == EncryptType::None) return text;
    return DesHelper::Encrypt(text, CurrentSetting()->encryptKey, CurrentSetting()->encryptIV);
}
string BaseFileSaveData::ResolveDecrypt(const string& text) const {
    if (CurrentEncryptType() == EncryptType::None) return text;
    // A text that can't be decrypted is logged and handed back as it is, so the caller gets no
    // exception from one bad value.
    try {
        return DesHelper::Decrypt(text, CurrentSetting()->encryptKey, CurrentSetting()->encryptIV);
    } catch (const std::exception& error) { ::LogError("{0}", error.what()); }
    return text;
}

void BaseFileSaveData::SetData(const string& key, const string& value) {
    cacheData[ResolveEncrypt(key)] = ResolveEncrypt(value);
    Changed();
}
string BaseFileSaveData::GetData(const string& key, const string& otherwise) {
    // Keys are stored encrypted and looked up the same way, so equal text, key and IV must give
    // equal results; a random part in the encryption would make every key unfindable.
    const auto* found = cacheData.Find(ResolveEncrypt(key));
    return found ? ResolveDecrypt(*found) : otherwise;
}
void BaseFileSaveData::DeleteAllData() {
    cacheData.Clear();
    Changed();
}

const string& BaseFileSaveData::JsonData() {
    // Reads and lowers the flag in one step, so the JSON is built again just when something has
    // changed. The reference points into the cache and its text changes with the next rebuild.
    if (std::exchange(isJsonCacheDirty, false)) cachedJsonData = JsonUtil::ToJson(cacheData);
    return cachedJsonData;
}
void BaseFileSaveData::SetJsonData(const string& text) {
    // An empty text means no save yet and gives an empty dictionary. If parsing throws, the
    // assignment isn't reached and the old values stay.
    cacheData = text.empty() ? Dictionary<string, string>() : JsonUtil::FromJson<Dictionary<string, string>>(text);
    isJsonCacheDirty = true;
}
void BaseFileSaveData::LoadSaveData(const string& text, const string& slotName) {
    try {
        // A trial whose result is dropped: a broken text is found before the store counts as
        // loaded or any sub data reads.
        if (!text.empty()) FromJson<Dictionary<string, string>>(text);
    } catch (const std::exception& error) { return LoadDataFail(string("存档读取失败:") + error.what(), slotName); }
    // Outside the try, so that an exception from a listener is not taken for a broken file.
    LoadDataSuccess(text, slotName);
}

// ---- the files

string SaveDataForFile::BackupFilePath() const {
    const auto now = DateTime::Now();
    return Format("{0}/{1}_{2}{3}{4}{5}{6}.sav", BackupFolderPath(), FileName(), now.Year(), now.Month(), now.Day(), now.Hour(),
        now.Minute());
}
void SaveDataForFile::BackUpSaveFile(const string& path) const {
    FileControll::CreateFolder(BackupFolderPath());
    FileControll::CopyFile(path, BackupFilePath(), true);
}

void SaveDataForFile::OnLoadDataHandle(const string& slotName) {
    const string path = GetFilePath(slotName);
    const bool isThere = FileControll::FileExist(path);
    if (isThere) {
        LogInfo("发现存档：" + path);
        // Copied before it is read, so that even a file that turns out broken has its backup.
        if (CurrentSetting() && CurrentSetting()->autoBackup) BackUpSaveFile(path);
    }
    // Loading a slot leaves the flag as it was, up or down.
    isUnreadable |= slotName.empty();    // until it has been read
    const auto text = FileControll::ReadTxtFile(path);
    // A file that is there but can't be read is a failure; no file at all is a new game and loads
    // as empty.
    if (isThere && !text) LoadDataFail("存档读取失败:" + path, slotName);
    else {
        LogInfo(text && !text->empty() ? Format("读取txt存档成功：{0}===数据量:{1}", path, Utf16Length(*text))
                                       : "未找到存档文件：" + path);
        LoadSaveData(text.value_or(""), slotName);
    }
}
void SaveDataForFile::OnDataLoadedHandle(const string& data, const string& slotName) {
    BaseFileSaveData::OnDataLoadedHandle(data, slotName);
    if (slotName.empty()) isUnreadable = false;
}

void SaveDataForFile::OnSaveDataHandle(const string& slotName, Ref<SlotSaveParam> param) {
    try {
        // Thrown into the catch below, so it is reported like a failed write. Slots go to other
        // files and are still written.
        if (isUnreadable && slotName.empty()) throw Error("{0} can't be read, and stays as it is", GetFilePath());
        FileControll::CreateFolder(FolderPath());
        if (param) SaveSlotCapture(slotName, param);    // the larger file first: on a full disk both stay as they were
        FileControll::WriteTxtFile(GetFilePath(slotName), JsonData());
    } catch (const std::exception& error) {
        // The flag was lowered before this handler began. The next try comes after the save
        // interval, as Wait has already set the time.
        AutoSave();    // the next save takes it along
        SaveFail(error.what(), slotName);
        return LogInfo(string("存档保存失败：") + error.what());
    }
    // Outside the try: a listener that throws must not turn a finished write into a reported
    // failure.
    SaveSuccess(slotName);
    LogInfo("存档保存成功：" + JsonData());
}
void SaveDataForFile::SaveSlotCapture(const string& slotName, const Ref<SlotSaveParam>& param) {
    FileControll::CreateFolder(CaptureFolder());
    FileControll::WriteTxtFile(GetCapturePath(slotName), GameUtils::IO::Texture2DToBytes(param->icon));
}
// An extra copy for the caller: it neither clears the dirty flag nor tells the listeners, and a
// failure is just logged.
void SaveDataForFile::SaveToFile(const string& path) {
    try {
        FileControll::WriteTxtFile(path, JsonData());
    } catch (const std::exception& error) { ::LogError("存档保存失败：{0}", error.what()); }
}
void SaveDataForFile::DeleteAllData() {
    BaseFileSaveData::DeleteAllData();
    // Without this the next save would still refuse to replace the unreadable file.
    isUnreadable = false;    // he wants to begin anew
}

// ---- slots

bool SaveDataForFile::OnHasSlotHandle(const string& slotName) { return FileControll::FileExist(GetFilePath(slotName)); }
void SaveDataForFile::OnDeleteSlotHandle(const string& slotName) {
    FileControll::DeleteFile(GetFilePath(slotName));
    DeleteSuccess(slotName);
}
// Gives a param even when there is no picture; its icon is null then.
Ref<SlotSaveParam> SaveDataForFile::OnLoadSlotSaveParamHandle(const string& slotName) {
    auto param = New<SlotSaveParam>();
    param->icon = LoadSlotCapture(slotName);
    return param;
}
Ref<Texture> SaveDataForFile::LoadSlotCapture(const string& slotName) const {
    const auto bytes = FileControll::ReadFile(GetCapturePath(slotName));
    // A slot saved without a picture is normal and stays quiet; bytes that are no picture are
    // logged below.
    if (!bytes || bytes->empty()) return nullptr;
    auto picture = GameUtils::IO::BytesToTexture2D(*bytes);
    if (!picture) ::LogError("截图读取失败：{0}", slotName);
    return picture;
}
