/*
 * Fills the tabbed window of activities and the pages of three small games. Picking a tab makes
 * that activity's page on first use, keeps it, and leaves just the picked page active. A page
 * reads its state in OnEnable, where the shared base works out isUnlocked and missingBuilding. The
 * click handlers answer from those two fields, so OnEnable has to come before them. The fishing
 * and sports pages let the base go first and then add their level, rank or score.
 */
#include "tasks/activities/ActivityWindow.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "fishing/windows/FishingMainWindow.h"
#include "fishing/windows/FishingRewardWindow.h"
#include "graphics/Sprite.h"
#include "items/shop/ShopWindow.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "outings/BuiltInGameModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/AnimalSportsWindow.h"
#include "races/HallofHonorWindow.h"
#include "resources/Template.h"
#include "tasks/ActivityModule.h"
#include "town/build/InputControlModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(ActivityTagSelectItemUI, PlaySelectItemUI, durationLabel, redPoint);
DESCRIBE(ActivityTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(ActivityUIControl, BaseObject, activityTagSelectUI, viewParent);
DESCRIBE(BaseBuiltInGameActivityViewUIControl, BaseObject, activityId, titleLabel, descLabel, unlockLevelLabel, buildLabel,
    jumpToBtn, buildBtn, uiContainer, OnClickJumpTo, OnClickBuild);
DESCRIBE(ActivityAdventureUIControl, BaseBuiltInGameActivityViewUIControl);
DESCRIBE(ActivityFishingUIControl, BaseBuiltInGameActivityViewUIControl, rankLevelLabel, OnClickRank, OnClickShop);
DESCRIBE(ActivitySportsUIControl, BaseBuiltInGameActivityViewUIControl, rankIcon, rankScoreLabel, rankTypeLabel, OnClickRank,
    OnClickShop);

// ---- the window

void ActivityTagSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto activity = ActivityModule->GetActivityVO(IData->activityId);
    const string& id = IData->activityId;
    SetData(activity->ActivityName);
    durationLabel->ChangeText(activity->GetDates());
    // Sports and Fishing hang their red point under the season node of the to-do list, the others
    // under the activity node. The season path is joined without a slash, so any separator has to
    // be part of the constant itself.
    const bool isGame = id == ActivityId::Sports || id == ActivityId::Fishing;
    redPoint->SetRedPointPath(isGame ? RedPath::TodoList_Season + id : Format("{0}/{1}", RedPath::Activity, id));
}

/// Fishing is told about as soon as there is a window to fish in.
static bool HasItsGame(const string& id) { return id != ActivityId::Fishing || HasWholeTemplate("UI/Window/FishingMainWindow"); }

void ActivityUIControl::Open(Ref<ActivityUIParam> param) {
    const auto activities = ActivityModule->GetActivityVOs().Where([](auto& one) { return HasItsGame(one->ActivityId); });
    // The handler is set before the tabs are filled and one is selected, so a change reported by
    // either step already finds it.
    activityTagSelectUI->OnChangedIndex = {Weak(this), &ActivityUIControl::OnLoadActivityView};
    activityTagSelectUI->OpenEach(activities, [](auto& activity, auto& tab) { tab->activityId = activity->ActivityId; });
    // An id that is empty, unknown or filtered out above is not found and gives -1, which max
    // turns into 0, the first tab.
    activityTagSelectUI->SetSelectIndex(
        std::max(activities.FindIndex([&](auto& one) { return one->ActivityId == param->activityId; }), 0));
}
void ActivityUIControl::OnLoadActivityView(Ref<ActivityTagSelectItemUI> tab) {
    // A change may come without a tab or with one that has no data yet; there is no page to show
    // then.
    if (!tab || !tab->GetIData()) return;
    const string id = tab->GetIData()->activityId;
    // The page is made once per activity and kept in activityViews, so coming back to a tab costs
    // no second Instantiate.
    if (!activityViews.Contains(id))
        activityViews[id] = Instantiate(ActivityModule->GetActivityVO(id)->GetResourceView(), viewParent);
    // exchange stores the new id and hands back the old one. If both are equal, the same tab was
    // reported again and its page is already up.
    if (std::exchange(currentActivityId, id) == id) return;
    for (auto& [activityId, view] : activityViews) view->SetActive(activityId == id);
}

// ---- the pages of the small games

void BaseBuiltInGameActivityViewUIControl::OnEnable() {
    BaseObject::OnEnable();
    // Leaving here ends the base part only: a derived OnEnable still goes on to its own labels.
    // isUnlocked keeps its last value, which is false on a new page.
    if (activityId.empty() || !ActivityCfg::Instance()->HasData(activityId))
        return LogError("活动ID错误，无法更新界面 {0}", activityId);
    const auto activity = ActivityModule->GetActivityVO(activityId);
    const bool isLevelReached = activity->CheckIsUnlocked();
    // The building is asked for only once the level is reached, and an empty LinkUnlockId means
    // none is needed. So one of three things shows: the level label, the build button for a
    // missing building, or the jump button when nothing is missing.
    missingBuilding = isLevelReached && !activity->LinkUnlockId.empty()
                          ? ObjectUnlockCfg::Instance()->GetData(activity->LinkUnlockId)->GetMissingBuilding()
                          : string();
    isUnlocked = isLevelReached && missingBuilding.empty();
    titleLabel->ChangeText(activity->ActivityName);
    descLabel->ChangeText(activity->Description);
    unlockLevelLabel->entity->SetActive(!isLevelReached);
    jumpToBtn->SetActive(isUnlocked);
    buildBtn->SetActive(!missingBuilding.empty());
    if (!missingBuilding.empty())
        buildLabel->ChangeText(
            Format(Localized("建造{0}"), BuildingObjectSceneInfoCfg::Instance()->GetData(missingBuilding)->BuildingName));
    if (!isLevelReached) unlockLevelLabel->ChangeText(Format(Localized("{0}级解锁此玩法"), activity->GetUnlockLevel()));
    uiContainer->Show(activity->RewardsPreview);
}
void BaseBuiltInGameActivityViewUIControl::OnClickBuild() {
    ActivityWindow::Instance()->Close();
    // buildBtn is active only while missingBuilding is filled, so this jumps to the building found
    // by the last OnEnable.
    InputControlModule->CheckJumpToBuildingObject(missingBuilding);
}
// Answers from the value stored by the last OnEnable and does not ask the activity again. Each
// handler that leads into a game, a rank window or a shop goes through here first.
bool BaseBuiltInGameActivityViewUIControl::CheckIsUnlocked() const {
    if (!isUnlocked) TopMiddleMessage::Show("暂未解锁");
    return isUnlocked;
}

void ActivityAdventureUIControl::OnClickJumpTo() {
    if (CheckIsUnlocked()) MiniGameModule->EnterExpeditionScene();
}

void ActivityFishingUIControl::OnEnable() {
    BaseBuiltInGameActivityViewUIControl::OnEnable();
    // Filled whether or not the game is unlocked, as the base's result is not looked at here.
    rankLevelLabel->ChangeText(Format(Localized("{0}级"), BuiltInGameModule->GetCurrentLevel(ActivityId::Fishing)));
}
void ActivityFishingUIControl::OnClickJumpTo() {
    if (CheckIsUnlocked()) FishingMainWindow::Instance()->Show();
}
void ActivityFishingUIControl::OnClickRank() {
    if (CheckIsUnlocked()) FishingRewardWindow::Instance()->Show();
}
void ActivityFishingUIControl::OnClickShop() {
    if (CheckIsUnlocked()) ShopWindow::Instance()->ShowFishing();
}

void ActivitySportsUIControl::OnEnable() {
    BaseBuiltInGameActivityViewUIControl::OnEnable();
    // This relies on the order of the enum: a rank below Bronze is shown as Bronze, so the icon
    // and the name below are looked up for Bronze or higher.
    const auto rank = std::max(AnimalSportsMeetingModule->RankType(), RankType::Bronze);
    // The file name comes from the enum's own name, so renaming a rank means renaming its icon
    // too.
    rankIcon->sprite = Load<Sprite>("Icon/RankType/" + NameOf(rank));
    rankTypeLabel->ChangeText(RankTypeItemCfg::Instance()->GetRankTypeName(rank));
    rankScoreLabel->ChangeText(Format(Localized("{0}分"), AnimalSportsMeetingModule->IntegralValue()));
}
void ActivitySportsUIControl::OnClickJumpTo() {
    if (CheckIsUnlocked()) AnimalSportsWindow::Instance()->Show();
}
void ActivitySportsUIControl::OnClickRank() {
    if (CheckIsUnlocked()) HallofHonorWindow::Instance()->Show();
}
void ActivitySportsUIControl::OnClickShop() {
    if (CheckIsUnlocked()) ShopWindow::Instance()->ShowSport();
}
