#pragma once

/// The keys that several features share.
NAMES(CheckActionKey, ActionList, TaskList, ShowTalk, RestTalk, PerformanceGroup, CleanCache, BannerRollWindow,
    PlayScenePerformance, FavorabilityLevelUp, AchievementTip, OpenList, SportsEnd);

/// Says that an action has ended. A second call only looks whether the next one can start.
using CheckActionEnd = Action<>;

/// The actions of one key: those that wait, and those that have begun and not ended.
struct CheckActionData : Object {
    void CheckAdd(Action<CheckActionEnd> action, bool isIdle);
    void CheckRun();
    void AddRuning(Action<CheckActionEnd> action);
    List<Action<CheckActionEnd>> checkActions, runingActions;
private:
    void End(const Action<CheckActionEnd>& action);
};

/// Work that ends later than it begins, one after the other for each key: questions, rewards, tutorials.
struct CheckActionList : Object {
    ~CheckActionList() override { Forget(); }    // what runs and the list know each other
    static Ref<CheckActionList> Instance();
    /// Idle ones wait until nothing of their key runs; others begin at once.
    static void AddAction(const string& showitem, Action<::CheckActionEnd> action, bool isIdle = true);
    static bool CheckActionEnd(const string& showitem);    // nothing was ever queued for it
    static void CleanAction(const string& showitem);
    static void CleanActionImmediately(const string& showitem);
    static void Clear();    // also what still runs has nothing after it
    static void CheckActionDebug();
private:
    void Forget();
    Dictionary<string, Ref<CheckActionData>> actionList;
};
