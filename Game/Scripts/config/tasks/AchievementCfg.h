#pragma once
#include "config/tasks/TaskEventCfg.h"

struct Image;
struct Sprite;

/// What kind of achievement it is, and how its badge looks.
struct AchievementTagVO : Object {
    void SetTagBg(const Ref<Image>& image) const;
    Ref<Sprite> GetBg() const;
    Ref<Sprite> GetStampIcon() const;
    Color GetAchievementColor() const;
    Color GetIconColor() const { return GetAchievementColor() * GetAchievementColor(); }
    void SetTagIcon(const List<Ref<Image>>& images) const;

    string AchievementTag, TagSubString, TagGroupName, TagName, TagDesc, AchievementTagGroup;
    string TagResource;    // "#86B968", or a picture
    string AchievementColor, StampResource;
};
struct AchievementTagCfg : CSVConfig<AchievementTagVO, AchievementTagCfg> {
    static constexpr const char* File = "Config/Task/AchievementTag";
    void OnParserEndHandle() override;
    List<string> GetAchievementTags() const { return tagSubGroupMap.Keys(); }    // the groups
    string GetTagNameByGroupId(const string& groupId);                           // as its first tag calls it
    List<string> GetAchievementsByTagGroupId(const string& groupId) const { return tagSubGroupMap.Get(groupId); }    // its tags
    List<string> GetTaskEventIdsByTagGroupId(const string& groupId) const;
    string GetTagGroupIdByTagId(const string& tagId) const;

    Dictionary<string, List<string>> tagSubGroupMap;    // the tags of each group
};

/// Something that can be achieved, step by step.
struct AchievementVO : Object {
    Ref<Sprite> GetIcon() const;
    Ref<Sprite> GetStamp() const;    // its own picture, or that of its tag
    string AchievementId, AchievementTitle, AchievementTag, Desc;
};
struct AchievementCfg : CSVConfig<AchievementVO, AchievementCfg> {
    static constexpr const char* File = "Config/Task/Achievement";
    void OnParserEndHandle() override;
    List<string> GetAchievementsByTagId(const string& tagId) const { return achievementsMap.Get(tagId); }
    string GetTagIdByAchievementId(const string& achievementId) const;
    Dictionary<string, List<string>> achievementsMap;    // by their tags
};

struct AchievementTaskEventVO : BaseTaskEventVO {};
/// The steps of the achievements.
struct AchievementTaskEventCfg : BaseTaskEventCfg<AchievementTaskEventVO, AchievementTaskEventCfg> {
    AchievementTaskEventCfg();
    void OnParserEndHandle() override;
    List<string> GetTaskIdsByGroupId(const string& groupId) const { return GetTaskEventListGroupByTaskListId(groupId); }
    List<string> GetTaskIdsByAchievementId(const string& achievementId) const { return achievementTaskMap.Get(achievementId); }
    string GetAchievementIdByTaskId(const string& taskId) const;
    Dictionary<string, List<string>> achievementTaskMap;
};
