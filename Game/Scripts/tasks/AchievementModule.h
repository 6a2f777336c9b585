#pragma once
#include "modules/BaseModule.h"

struct LCUserData;

/// Finds one's way among the achievements: groups have tags, tags have achievements, and an achievement has a few
/// steps, which are tasks.
/// An unknown id finds nothing.
struct AchievementModule : BaseModule {
    List<string> GetAchievementTagGroups() const;
    List<string> GetAchievementsByTagGroupId(const string& groupId) const;    // its tags
    string GetFirstAchievementByTagGroupId(const string& groupId) const;      // its first tag
    List<string> GetAchievementsByTagId(const string& tagId) const;
    List<string> GetAchievementsByTagGroup(const string& groupId) const;        // of all its tags
    List<string> GetAchievementIdsByTagGroupId(const string& groupId) const;    // the same; a group without tags is no fault
    int GetAchievementsCountById(const string& tagId) const { return GetAchievementsByTagId(tagId).Count(); }
    int GetAchievementsCountByTagId(const string& groupId) const { return GetAchievementIdsByTagGroupId(groupId).Count(); }
    bool CheckTagGroupHasCfgAchievement(const string& groupId) const { return !GetAchievementIdsByTagGroupId(groupId).IsEmpty(); }
    string GetAchievementIdByTaskId(const string& taskId) const;
    string GetTagIdByAchievementId(const string& achievementId) const;
    string GetTagGroupIdByTagId(const string& tagId) const;
    string GetTagGroupIdByAchievementId(const string& achievementId) const {
        return GetTagGroupIdByTagId(GetTagIdByAchievementId(achievementId));
    }
    string GetTagName(const string& groupId) const;

    // What has been achieved counts at once, also before its reward is taken
    List<string> GetAllCompletedAchievements() const;
    int GetAllCompletedAchievementsCount() const { return GetAllCompletedAchievements().Count(); }
    Task<> RecordAchievementTime(string taskId);
    string GetAchievementTime(const string& taskId) const;                  // "26-05-01"
    Task<List<string>> GetLCCompletecAchievements(Ref<LCUserData> user);    // of any player
    Task<int> GetLCCompletecAchievementsCount(Ref<LCUserData> user);
    Task<Dictionary<string, int>> GetLCAchievementsGroupMap(Ref<LCUserData> user);    // how many in which group
};
