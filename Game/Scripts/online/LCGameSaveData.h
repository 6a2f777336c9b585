#pragma once
#include "online/BaseVokLCObject.h"

NAMES(GameSaveDataKey, UserName, SystemUserName, WendleGameSystemUserId, UploadDateTime);

/// A row that holds records of the save, each as a text in the column of its key.
struct SaveRow : BaseVokLCObject {
    using BaseVokLCObject::BaseVokLCObject;
    /// Every record that this game knows; empty where the row has none.
    Dictionary<string, string> GetGameSaveData() const;
    Task<> SetGameSaveDatas(Dictionary<string, string> texts);
    string WendleGameSystemUserId() const { return GetString(GameSaveDataKey::WendleGameSystemUserId); }
    void WendleGameSystemUserId(const string& value) { SetString(GameSaveDataKey::WendleGameSystemUserId, value); }
    string UploadDateTime() const { return GetString(GameSaveDataKey::UploadDateTime); }
    void UploadDateTime(const string& value) { SetString(GameSaveDataKey::UploadDateTime, value); }
};

/// A player's whole game. There is one row for each, and its id is the player's.
struct LCGameSaveData : SaveRow {
    LCGameSaveData() : SaveRow(LCClassName::GameSaveData) {}
    void OnSaveHandle() override;
    Task<> SetGameSaveData(string key, string text) { return SetGameSaveDatas({{key, text}}); }
    string UserName() const { return GetString(GameSaveDataKey::UserName); }
    void UserName(const string& value) { SetString(GameSaveDataKey::UserName, value); }
    string SystemUserName() const { return GetString(GameSaveDataKey::SystemUserName); }
    void SystemUserName(const string& value) { SetString(GameSaveDataKey::SystemUserName, value); }
};

/// What a player has reported, with his game as it was then. Who looks after the reports fills the last columns.
struct LCPlayerBugSaveData : SaveRow {
    LCPlayerBugSaveData() : SaveRow(LCClassName::PlayerBugSaveData) {}
    string BugInfo() const { return GetString("BugInfo"); }
    void BugInfo(const string& value) { SetString("BugInfo", value.empty() ? "未填写Bug描述" : value); }
    string AssignedToSVN() const { return GetString("AssignedToSVN"); }
    void AssignedToSVN(const string& value) { SetString("AssignedToSVN", value); }
    string AssignedTime() const { return GetString("AssignedTime"); }
    void AssignedTime(const string& value) { SetString("AssignedTime", value); }
    string BugStatus() const { return GetString("BugStatus"); }
    void BugStatus(const string& value) { SetString("BugStatus", value); }
    int BugPriority() const { return Get<int>("BugPriority"); }
    void BugPriority(int value) { Set("BugPriority", value); }
    List<string> OperationHistory() const { return GetJsonObject<List<string>>("OperationHistory"); }
    void OperationHistory(const List<string>& value) { SetJsonObject("OperationHistory", value); }
    string MasterBugId() const { return GetString("MasterBugId"); }
    void MasterBugId(const string& value) { SetString("MasterBugId", value); }
    List<string> RelatedBugIds() const { return GetJsonObject<List<string>>("RelatedBugIds"); }
    void RelatedBugIds(const List<string>& value) { SetJsonObject("RelatedBugIds", value); }
};
