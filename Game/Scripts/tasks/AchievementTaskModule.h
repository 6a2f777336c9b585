/*
 * Adapts the general task events to achievements: C_TaskDiskData and C_TaskEventCfg give the base
 * module the store and the table to work with. Events enter through TriggerTaskEvent and end in
 * the private methods, which announce and upload. The public questions only read, some for one
 * achievement and some for a whole group of tags.
 */
#pragma once
#include "tasks/BaseTaskEventModule.h"
#include "util/CheckActionList.h"

/// The steps of the achievements. Each is announced once when it is done, and the next one begins while its reward still waits.
struct AchievementTaskModule : BaseTaskEventModule {
    void Created() override;
    void OnPlayerLeft() override;
    void OnInit() override;
    void TriggerTaskEvent(TaskEventType taskEventType, const List<Value>& values) override;
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;

    void StartAchievementTasks();
    List<Ref<BaseTaskEventVO>> GetTaskVOs() const { return C_TaskEventCfg()->GetDataList(); }
    List<string> GetTaskIdsByAchievementId(const string& achievementId) const;
    // Despite the name the argument is the id of an achievement, not of a tag.
    List<string> GetTasksByTagIdAndState(const string& achievementId, TaskEventState state);
    string GetRunningTaskEventByTagId(const string& achievementId);    // empty: none
    bool HasCanCollectRewards(const string& achievementId) {
        return !GetTasksByTagIdAndState(achievementId, TaskEventState::Complete).IsEmpty();
    }
    int GetAchievementTaskCount(const string& achievementId) const { return GetTaskIdsByAchievementId(achievementId).Count(); }
    // False also for an unknown id, which has 0 tasks.
    bool IsSingleTask(const string& achievementId) const { return GetAchievementTaskCount(achievementId) == 1; }
    string GetAchievementTaskProgressDesc(const Ref<BaseTaskEventVO>& task) const;    // "12/20"

    List<string> GetTaskEventIdsByTagGroupId(const string& groupId) const;
    int GetTaskEventCountByTagGroupId(const string& groupId) const { return GetTaskEventIdsByTagGroupId(groupId).Count(); }
    List<string> GetCompletedTaskEventIdsByTagGroupId(const string& groupId);
    float GetAchievementProgressByTagGroupId(const string& groupId);    // 0 to 1

private:
    using Tip = Action<CheckActionEnd>;
    void Announce(const string& taskEventId);
    void OnLoadingStateChanged();
    void CheckTold(const List<string>& completed);
    // Takes the list by value, since the coroutine goes on after the caller's own list is gone.
    Task<> TellOthers(List<string> completed);
    // Guards the time until the date is stored; from then on the date does so, in later runs too.
    List<string> showedAchievements;    // in this run
    // A failed upload takes its ids out again.
    List<string> toldAchievements;      // stand in the player's row, or are on their way
    List<Tip> achievementTipDatasInLoading;
};
