/*
 * Fills the stamp album: tabs for the groups, a heading for the chosen one, and below it the
 * group's achievements with a stamp for each step. Open fills the tabs and selects the first;
 * OnChangeTagIndex keeps the chosen group in shownGroup, and LoadAchievementData builds the
 * heading and the pages from its id. The lists pass only ids, names and flags into an item's data,
 * and OnLoadData of the item looks up the rest. A reward collected meanwhile loads the shown group
 * again.
 */
#include "tasks/album/AchievementWindow.h"
#include "config/tasks/AchievementCfg.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/AchievementModule.h"
#include "tasks/AchievementTaskModule.h"
#include "tasks/album/AchievementInfoWindow.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"

DESCRIBE(AchievementTagSelectItemUI, PlaySelectItemUI, redPoint);
DESCRIBE(AchievementTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(AchievementItemDetailSelectItemUI, SelectItemUI);
DESCRIBE(AchievementItemDetailSelectUI, BaseGameSelectUIAT);
DESCRIBE(AchievementItemSelectItemUI, PlaySelectItemUI, redPoint, detailSelectUI, fourDetailSelectUI);
DESCRIBE(AchievementItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(AchievementUIControl, BaseObject, tagSelectUI, itemSelectUI, groupStamp, groupProgress, groupName, groupDesc, groupCount,
    turningPage);

/// Its first tag shows how a group looks.
static Ref<AchievementTagVO> LookOf(const string& groupId) {
    return AchievementTagCfg::Instance()->GetData(ModuleControl::AchievementModule->GetFirstAchievementByTagGroupId(groupId));
}

void AchievementTagSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->tagName, LookOf(IData->tagGroupId)->GetStampIcon());
    // This path is the front part of the longer one that each achievement page builds,
    // group/tag/achievement, so the group id must stay first in both.
    redPoint->SetRedPointPath(RedPath::Achievement + IData->tagGroupId);
}

void AchievementItemDetailSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto place = GetIData<AchievementItemDetailSelectData>();
    SetData(AchievementCfg::Instance()->GetData(place->achievementId)->GetStamp());
    const string day = place->isCollected ? AchievementModule->GetAchievementTime(place->taskId) : string();
    // A small stamp drops the first three characters, so "24.05.17" would become "05.17". The
    // check for an empty day is needed, because substr throws when its start lies beyond the end.
    SetData(place->isSmall && !day.empty() ? day.substr(3) : day);
    imageUI->color = Color().WithAlpha(place->isCollected ? 1 : StampToCome);
}

void AchievementItemSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto achievement = AchievementCfg::Instance()->GetData(IData->achievementId);
    const auto tag = AchievementTagCfg::Instance()->GetData(achievement->AchievementTag);
    SetData(achievement->AchievementTitle);
    tag->SetTagBg(imageUI);
    const auto steps = AchievementTaskModule->GetTaskIdsByAchievementId(achievement->AchievementId);
    // Three steps still go to the large list, four go to the small one. Both lists are switched on
    // every load, so a page that is filled again with another achievement does not keep the wrong
    // one.
    const bool isMany = steps.Count() > 3;
    detailSelectUI->entity->SetActive(!isMany);
    fourDetailSelectUI->entity->SetActive(isMany);
    (isMany ? fourDetailSelectUI : detailSelectUI)->OpenEach(steps, [&](auto& taskId, auto& place) {
        place->achievementId = achievement->AchievementId;
        place->taskId = taskId;
        place->isSmall = isMany;
        place->isCollected = AchievementTaskModule->CheckTaskMatchState(taskId, TaskEventState::CollectEnd);
    });
    redPoint->SetRedPointPath(Format(
        "{0}{1}/{2}/{3}", RedPath::Achievement, tag->AchievementTagGroup, tag->AchievementTag, achievement->AchievementId));
}
void AchievementItemSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    auto param = New<AchievementInfoUIParam>();
    param->achievementId = IData->achievementId;
    param->tagGroupId = AchievementModule->GetTagGroupIdByAchievementId(IData->achievementId);
    AchievementInfoWindow::Instance()->Show(param);
}

void AchievementUIControl::OnEnable() {
    BaseObject::OnEnable();
    // Whichever reward was taken, the whole shown group is loaded again, since stamps, progress
    // and count can all change with it. Before a tab is chosen shownGroup is empty and the load
    // returns at once.
    Listen(AchievementTaskModule->TaskEvent, TaskEventName::CollectTaskEventReward,
        {this, [this](const string&) { LoadAchievementData(shownGroup); }});
}
void AchievementUIControl::Open() {
    // Without this, opening the album again on the same first group would look like no change to
    // OnChangeTagIndex, and the old pages would stay.
    shownGroup.clear();
    // Set before SetSelectIndex below, so that selecting the first tab already loads its group.
    tagSelectUI->OnChangedIndex = {Weak(this), &AchievementUIControl::OnChangeTagIndex};
    const auto groups = AchievementModule->GetAchievementTagGroups().Where(
        [](auto& id) { return ModuleControl::AchievementModule->CheckTagGroupHasCfgAchievement(id); });
    tagSelectUI->OpenEach(groups, [](auto& id, auto& tab) {
        tab->tagGroupId = id;
        tab->tagName = ModuleControl::AchievementModule->GetTagName(id);
        Log("tag => {0} {1}", id, tab->tagName);
    });
    tagSelectUI->SetSelectIndex(0);
}
void AchievementUIControl::OnChangeTagIndex(Ref<AchievementTagSelectItemUI> tab) {
    if (!tab || tab->GetIData()->tagGroupId == shownGroup) return;
    // An empty shownGroup means the album has just been opened, so the first selection makes no
    // sound.
    if (!shownGroup.empty()) AudioModule->PlayEffect(AudioKey::Effect_AchievementTag);
    shownGroup = tab->GetIData()->tagGroupId;
    // Off first and then on, so that the entity is enabled afresh even when it is still active
    // from the tab before.
    for (const bool isTurning : {false, true}) turningPage->SetActive(isTurning);
    // Done here and not in LoadAchievementData, so a reload after a reward does not reset the
    // scrolling.
    itemSelectUI->GetComponent<ScrollView>()->VerticalPosition(1);
    LoadAchievementData(shownGroup);
}
void AchievementUIControl::LoadAchievementData(const string& groupId) {
    if (groupId.empty()) return;
    const auto look = LookOf(groupId);
    groupStamp->sprite = look->GetStampIcon();
    groupName->ChangeText(look->TagGroupName);
    groupDesc->ChangeText(look->TagDesc);
    groupProgress->Fill(AchievementTaskModule->GetAchievementProgressByTagGroupId(groupId));
    // The pattern is localized before the numbers go in, as a filled text would differ with every
    // count. Three of twelve gives "3/12" before the unit.
    groupCount->ChangeText(
        Format(Localized("{0}/{1}枚邮票"), AchievementTaskModule->GetCompletedTaskEventIdsByTagGroupId(groupId).Count(),
            AchievementTaskModule->GetTaskEventCountByTagGroupId(groupId)));
    itemSelectUI->OpenEach(
        AchievementModule->GetAchievementsByTagGroup(groupId), [](auto& id, auto& page) { page->achievementId = id; });
}
