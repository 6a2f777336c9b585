/*
 * Answers questions about achievements by chaining lookups in the config tables, and dates what
 * has been completed. Whether a task is completed is asked of AchievementTaskModule, which in turn
 * calls RecordAchievementTime here when a step is done. The date reaches AchievementDiskData only
 * after the network time has come. The questions about any player choose between this game's own
 * state and the other player's online data, and the group counts build on that list.
 */
#include "tasks/AchievementModule.h"
#include "config/tasks/AchievementCfg.h"
#include "frame/TestDebugLog.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "tasks/AchievementDiskData.h"
#include "tasks/AchievementTaskModule.h"

DESCRIBE(AchievementDiskData, BaseTaskDiskData, achivementCompleteTimeMap);

SUPPLY(AchievementModule);

static Ref<AchievementTagCfg> Tags() { return AchievementTagCfg::Instance(); }

List<string> AchievementModule::GetAchievementTagGroups() const { return Tags()->GetAchievementTags(); }
List<string> AchievementModule::GetAchievementsByTagGroupId(const string& groupId) const {
    return Tags()->GetAchievementsByTagGroupId(groupId);
}
string AchievementModule::GetFirstAchievementByTagGroupId(const string& groupId) const {
    const auto tags = GetAchievementsByTagGroupId(groupId);
    return tags.IsEmpty() ? string() : tags[0];
}
List<string> AchievementModule::GetAchievementsByTagId(const string& tagId) const {
    return AchievementCfg::Instance()->GetAchievementsByTagId(tagId);
}
List<string> AchievementModule::GetAchievementIdsByTagGroupId(const string& groupId) const {
    List<string> achievements;
    // Goes by the tags in their order, so the achievements of one tag stay together in the result.
    for (auto& tag : GetAchievementsByTagGroupId(groupId)) achievements.AddRange(GetAchievementsByTagId(tag));
    return achievements;
}
List<string> AchievementModule::GetAchievementsByTagGroup(const string& groupId) const {
    // Only reports the gap in the table; the caller still gets an empty list.
    if (GetAchievementsByTagGroupId(groupId).IsEmpty()) LogError("请检查AchievementTag表是否已配置属于{0}的成就组", groupId);
    return GetAchievementIdsByTagGroupId(groupId);
}
string AchievementModule::GetAchievementIdByTaskId(const string& taskId) const {
    return AchievementTaskEventCfg::Instance()->GetAchievementIdByTaskId(taskId);
}
string AchievementModule::GetTagIdByAchievementId(const string& achievementId) const {
    return AchievementCfg::Instance()->GetTagIdByAchievementId(achievementId);
}
string AchievementModule::GetTagGroupIdByTagId(const string& tagId) const { return Tags()->GetTagGroupIdByTagId(tagId); }
string AchievementModule::GetTagName(const string& groupId) const { return Tags()->GetTagNameByGroupId(groupId); }

// ---- what has been achieved

List<string> AchievementModule::GetAllCompletedAchievements() const {
    List<string> completed;
    // Asks for the state of each task in the table and not for its date, so a completed task that
    // has no date yet is found as well. OnInit of AchievementTaskModule relies on that.
    for (auto& [achievementId, tasks] : AchievementTaskEventCfg::Instance()->achievementTaskMap)
        completed.AddRange(tasks.Where([](auto& id) { return ModuleControl::AchievementTaskModule->IsTaskCompleted(id); }));
    return completed;
}
Task<> AchievementModule::RecordAchievementTime(string taskId) {
    const auto record = AchievementDiskData();    // he may have left before the answer comes
    try {
        // AchievementTaskModule starts this without awaiting it, so a failed request has to be
        // dealt with here.
        const auto now = co_await NetModule->GetNetWorkTime();
        TestDebugLog::Log(
            DebugLogType::TaskLog, [&] { return Format("记录成就完成时间：{0} => {1}", taskId, now.ToText("yy-MM-dd")); });
        // The hour is kept as a fraction of the day: 2026-05-01 at 10:00 becomes about 46143.417.
        record->SetAchivementTime(taskId, now.ToOfficeDate());
    } catch (const std::exception& error) {
        LogWarning("no date for the achievement {0}: {1}", taskId, error.what());
    }    // the next run finds it again
}
string AchievementModule::GetAchievementTime(const string& taskId) const {
    const double day = AchievementDiskData()->GetAchivementTime(taskId);
    // Without this check a task that has no date would show the day from which the count starts.
    return day > 0 ? DateTime::FromOfficeDate(day).ToText("yy-MM-dd") : string();
}

Task<List<string>> AchievementModule::GetLCCompletecAchievements(Ref<LCUserData> user) {
    // For the player himself the local state is used, as it may be ahead of what has been
    // uploaded.
    const string own = co_await NetModule->GetUserSystemId();
    co_return own == user->WendleGameSystemId() ? GetAllCompletedAchievements() : user->CompletedAchievementTasks();
}
Task<int> AchievementModule::GetLCCompletecAchievementsCount(Ref<LCUserData> user) {
    co_return (co_await GetLCCompletecAchievements(user)).Count();
}
Task<Dictionary<string, int>> AchievementModule::GetLCAchievementsGroupMap(Ref<LCUserData> user) {
    // Counts tasks, not achievements: two finished steps of one achievement add 2 to its group. A
    // task that leads to no group is left out.
    Dictionary<string, int> groups;
    for (auto& taskId : co_await GetLCCompletecAchievements(user))
        if (const string group = GetTagGroupIdByAchievementId(GetAchievementIdByTaskId(taskId)); !group.empty()) ++groups[group];
    co_return groups;
}
