#pragma once
#include "modules/BaseModule.h"

/// Features that open later.
NAMES(UnlockId, ShopingButton, CleanObstacle, GameDebugUI, GameDebugLogUI, RestToDay, EveningPartyWindow, TaskEventListUI,
    Fishing_Debug, FishingButton, BattlePass, DynamicActivitiesButton, (IsFirstUnlock, "IsFirstUnlock_"), GuildTask,
    Fishing_WeeklyDoubleScore, AnimalSportsMeeting, TodoList, AnimalEncyclopedia, Announcement, Achievement, BuildButton,
    EMailButton, TestMode, GameDebugExpedition);
NAMES(StateId, FarmClickTips, GameDebugUI);    // the second: 1 while developers have opened their console in this run
/// What happens once in a player's life, and a new level that he has not been told yet.
NAMES(StateMarkId, StartGameBehavior, LoadDefaultMap, LevelUntold);

/// Remembers what is unlocked, what was shown, and in which state things are: a number for each name.
struct ObjectStateModule : BaseModule {
    bool HasState(const string& id) const;
    int GetState(const string& id) const;
    void SetStateData(const string& id, int stateIndex);
    void ChangeState(const string& id, int stateIndex);

    bool IsUnlock(const string& markValue) const { return GetState("IsUnlock_" + markValue) == 1; }
    void SetUnlock(const string& markValue, bool isUnlock);
    bool HasMark(const string& markValue) const { return GetState("Mark_" + markValue) == 1; }
    void Mark(const string& markValue) { ChangeState("Mark_" + markValue, 1); }
    void UnMark(const string& markValue);

    void AddDialogueSelect(const string& dialogueId, int selectIndex);
    bool HasDialogueSelect(const string& dialogueId, int selectIndex) const;

    /// The line of a talk that stands there: if the game goes off, the talk goes on with it. Empty: nobody speaks.
    string GetLineOnShow() const;
    void SetLineOnShow(const string& dialogueId);

    // What a new feature does the first time: ObjectStateModule.Unlocks.cpp
    bool GetIsFirstUnlock(const string& markValue, bool usePrefix = true) const;
    void SetFirstLock(const string& markValue, bool setLock);
    void SetOnFirstUnlock(const string& markValue, bool usePrefix, const Action<>& onFirstUnlock);
    bool CheckFirstUnlockWithUnlockAction(const string& markValue, const Action<>& onFirstUnlock, bool lockImmediately = true,
        const string& periodicID = {}, const string& periodicItemId = {}, bool usePrefix = true);
    /// Whether a feature may be used; if not, the player is told what is missing.
    bool ShowUnlockTips(const string& unlockId, const string& buildingId = {}, const string& customPrefix = {});

    Action<string, int> OnChangedStateHandle, OnChangedStateDataHandle;
    Action<string, bool> OnChangedUnlockHandle;
private:
    Dictionary<string, int> notSaveState{{StateId::GameDebugUI, 0}, {"IsUnlock_GameDebugUI", 0}};
};
