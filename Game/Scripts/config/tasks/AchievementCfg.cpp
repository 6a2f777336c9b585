/*
 * Turns tags, achievements and their steps into pictures, colours and lookups. Once a table is
 * parsed, its rows are filed under a parent id: tags by group, achievements by tag, tasks by
 * achievement. Going down is a lookup in these maps, going up is a search through them. The tasks
 * of a whole group are gathered through the achievement modules, so these must exist before that
 * call.
 */
#include "config/tasks/AchievementCfg.h"
#include "frame/SocialManager.h"
#include "frame/TestDebugLog.h"
#include "graphics/Sprite.h"
#include "tasks/AchievementModule.h"
#include "tasks/AchievementTaskModule.h"
#include "ui/Graphic.h"
#include "ui/UIColorSettings.h"
#include "util/DictionaryEx.h"

DESCRIBE(AchievementTagVO, Object, AchievementTag, TagSubString, TagGroupName, TagName, TagDesc, AchievementTagGroup, TagResource,
    AchievementColor, StampResource);
DESCRIBE(AchievementTagCfg, BaseConfig);
DESCRIBE(AchievementVO, Object, AchievementId, AchievementTitle, AchievementTag, Desc);
DESCRIBE(AchievementCfg, BaseConfig);
DESCRIBE(AchievementTaskEventVO, BaseTaskEventVO);
DESCRIBE(AchievementTaskEventCfg, BaseConfig);
// The assignment stores a callback, and the comma operator then yields true for the constant. The
// achievement table is read when the callback is called, not while this line runs.
static const bool areKnown = (SocialManager::achievementIds = [] {
    return AchievementCfg::Instance()->ConfigList().Select([](auto& row) { return row->AchievementId; });
}, true);

// A leading # marks a colour code and sets only the tint; other text names a picture and sets only
// the sprite.
void AchievementTagVO::SetTagBg(const Ref<Image>& image) const {
    if (TagResource.starts_with('#')) image->color = UIColorSettings::GetColorByHex(TagResource);
    else image->sprite = GetBg();
}
Ref<Sprite> AchievementTagVO::GetBg() const { return Load<Sprite>("Icon/Achievement/Tag/" + TagResource); }
Ref<Sprite> AchievementTagVO::GetStampIcon() const { return Load<Sprite>("Icon/Achievement/Stamp/" + StampResource); }
// Anything but a colour code gives a fully transparent colour.
Color AchievementTagVO::GetAchievementColor() const {
    return AchievementColor.starts_with('#') ? UIColorSettings::GetColorByHex(AchievementColor) : Color(0, 0, 0, 0);
}
void AchievementTagVO::SetTagIcon(const List<Ref<Image>>& images) const {
    for (auto& image : images) {
        if (TagResource.starts_with('#')) image->color = GetAchievementColor();
        else Log("Icon读取未实现");
    }
}

void AchievementTagCfg::OnParserEndHandle() {
    tagSubGroupMap.Clear();
    for (auto& row : ConfigList()) {
        TestDebugLog::ActionLog([&] { return row->AchievementTagGroup; });
        // Asked before the tag is added, so a group's name goes to the log just once, with its
        // first tag.
        if (!tagSubGroupMap.Contains(row->AchievementTagGroup))
            TestDebugLog::ActionLog([&] { return Format("SetValue => {0} {1}", row->AchievementTagGroup, row->TagGroupName); });
        DictionaryEx::AddCEList(tagSubGroupMap, row->AchievementTagGroup, row->AchievementTag);
    }
}
// The list is checked first because tags[0] needs at least one tag; a group without tags has an
// empty name.
string AchievementTagCfg::GetTagNameByGroupId(const string& groupId) {
    const auto tags = GetAchievementsByTagGroupId(groupId);
    return tags.IsEmpty() ? string() : GetData(tags[0])->TagGroupName;
}
// Goes down two steps, from tags to achievements to tasks, and keeps the order in which the
// modules list them.
List<string> AchievementTagCfg::GetTaskEventIdsByTagGroupId(const string& groupId) const {
    List<string> achievements, tasks;
    for (auto& tag : GetAchievementsByTagGroupId(groupId))
        achievements.AddRange(ModuleControl::AchievementModule->GetAchievementsByTagId(tag));
    for (auto& achievement : achievements)
        tasks.AddRange(ModuleControl::AchievementTaskModule->GetTaskIdsByAchievementId(achievement));
    return tasks;
}
// Searches the groups until one holds the tag; an unknown tag gives an empty id.
string AchievementTagCfg::GetTagGroupIdByTagId(const string& tagId) const {
    for (auto& [groupId, tags] : tagSubGroupMap)
        if (tags.Contains(tagId)) return groupId;
    return {};
}

Ref<Sprite> AchievementVO::GetIcon() const { return Load<Sprite>("Icon/Achievement/" + AchievementId); }
// The tag's row is read only when the achievement has no picture of its own, and it must exist
// then.
Ref<Sprite> AchievementVO::GetStamp() const {
    const auto own = GetIcon();
    return own ? own : AchievementTagCfg::Instance()->GetData(AchievementTag)->GetStampIcon();
}
void AchievementCfg::OnParserEndHandle() {
    achievementsMap.Clear();
    for (auto& row : ConfigList()) DictionaryEx::AddCEList(achievementsMap, row->AchievementTag, row->AchievementId);
}
string AchievementCfg::GetTagIdByAchievementId(const string& achievementId) const {
    for (auto& [tagId, achievements] : achievementsMap)
        if (achievements.Contains(achievementId)) return tagId;
    return {};
}

AchievementTaskEventCfg::AchievementTaskEventCfg()
    : BaseTaskEventCfg("Config/Task/AchievementTaskEvent",
          [] { return Ref<BaseTaskEventModule>(ModuleControl::AchievementTaskModule.Get()); }) {}
void AchievementTaskEventCfg::OnParserEndHandle() {
    BaseTaskEventCfg::OnParserEndHandle();
    achievementTaskMap.Clear();
    // The list id of a task row serves as the id of its achievement here.
    for (auto& row : ConfigList()) DictionaryEx::AddCEList(achievementTaskMap, row->TaskEventListId, row->TaskEventId);
}
string AchievementTaskEventCfg::GetAchievementIdByTaskId(const string& taskId) const {
    for (auto& [achievementId, tasks] : achievementTaskMap)
        if (tasks.Contains(taskId)) return achievementId;
    return {};
}
