#pragma once
#include "online/BaseVokLCObject.h"

NAMES(GameSaveDataKey, UserName, SystemUserName, WendleGameSystemUserId, UploadDateTime);

/// A row that holds records of the save, each as a text in the column of its key.
struct SaveRow : BaseVokLCObject {
    using BaseVokLCObject::BaseVokLCObject;
    /// Every record that this game knows; empty where the row has none.
    Dictionary<string, string> GetGameSaveData() const;
    Task<> SetGameSaveDatas(Dictionary<string, string> texts);
    double PlayTime() const;    // seconds; -1: it has no records
    COLUMNS(string, WendleGameSystemUserId, UploadDateTime);
};

/// A player's whole game. There is one row for each, and its id is the player's.
struct LCGameSaveData : SaveRow {
    LCGameSaveData() : SaveRow(LCClassName::GameSaveData) {}
    void OnSaveHandle() override;
    Task<> SetGameSaveData(string key, string text) { return SetGameSaveDatas({{key, text}}); }
    COLUMNS(string, UserName, SystemUserName);
};

/// What a player has reported, with his game as it was then. Who looks after the reports fills the last columns.
struct LCPlayerBugSaveData : SaveRow {
    LCPlayerBugSaveData() : SaveRow(LCClassName::PlayerBugSaveData) {}
    string BugInfo() const { return GetString("BugInfo"); }
    void BugInfo(const string& value) { SetString("BugInfo", value.empty() ? "未填写Bug描述" : value); }
    COLUMNS(string, AssignedToSVN, AssignedTime, BugStatus, MasterBugId);
    COLUMNS(int, BugPriority);
    COLUMNS(List<string>, OperationHistory, RelatedBugIds);
};
