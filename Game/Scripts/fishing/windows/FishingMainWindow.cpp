/*
 * Fills the main fishing window and leads from it to the sea, the rewards, the shop, the catalogue
 * and the ranking. Open keeps the param and then writes the labels from the modules' present
 * state, so the numbers are those of the moment of opening. The time left in the week is the
 * exception: it is awaited and arrives on its own. ToFishingClick reads the param, so Open must
 * have come first.
 */
#include "fishing/windows/FishingMainWindow.h"
#include "config/fishing/FishCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/town/BuildingTypes.h"
#include "fishing/FishingModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "online/RankingModule.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "progress/TimeModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIColorSettings.h"
#include "ui/UIExtensionModule.h"
#include "ui/widgets/RewardSelectUI.h"
#include "util/FloatEx.h"

DESCRIBE(FishingMainUIControl, BaseObject, fishingLevelLabel, toNextLevelScoreLabel, (catalogLabel), weeklyScoreLabel,
    weeklyExScoreLabel, weeklyRemainTimeLabel, rewardItemsSelectUI, ToFishingClick, OnClickSeason, OnClickTaskWindow,
    OnClickWeeklyRewardWindow, OnClickShop, OnClickCatalog, ToRankTypeClick);

void FishingMainUIControl::Open(Ref<FishingMainUIParam> opened) {
    param = opened;
    ShowMaster();
    ShowWeek();
    // Nobody waits for this task, so the red points below are updated whether or not the time has
    // come back.
    ShowRemainTime();
    RedPointModule::Instance()->UpdateRedPointOnUIEnabled();
}

void FishingMainUIControl::ShowMaster() {
    const string game = BuiltInGameId::Fishing;
    // Score is counted from the very start, and each level costs the same. At level 3 with 100 a
    // level, the next one begins at (3 + 1) * 100 = 400, so a score of 350 leaves 50 to go.
    const int level = BuiltInGameModule->GetCurrentLevel(game), next = (level + 1) * BuiltInGameModule->GetLevelUpNeedExp(game);
    fishingLevelLabel->ChangeText(Format(Localized("钓鱼大师{0}级"), level));
    toNextLevelScoreLabel->ChangeText(
        Format(Localized("再得 {0} 分升级", "UI_Fishing_ToNext"), next - BuiltInGameModule->GetCurrentScore(game)));
    if (catalogLabel) catalogLabel->ChangeText(CaughtKinds());    // else there is no catalogue yet
}
string FishingMainUIControl::CaughtKinds() {
    // The kinds hooked are summed area by area, while the total after the slash is the number of
    // rows in the fish table.
    const int caught = FishingAreaCfg::Instance()->ConfigList().Sum(
        [](auto& area) { return FishingModule->GetHasHookedFishCount(area->AreaId); });
    return Format("{0}/{1}", caught, FishUnitCfg::Instance()->ConfigList().Count());
}
void FishingMainUIControl::ShowWeek() {
    // This must come before the reads below, so that the extra score shown is the refreshed one.
    FishingModule->RefreshWeeklyDoubleReward();
    const int extra = FishingModule->GetHasGotWeeklyDoubleScore();
    weeklyScoreLabel->ChangeText(Format("{0}/{1}", FishingModule->GetWeeklyScore(), FishingModule->GetWeeklyMaxScore()));
    weeklyExScoreLabel->ChangeText(Localized("本周额外积分：") + UIColorSettings::GetHTMLColorString(Text(extra), "#A8591C") +
                                   Format("/{0}", FishingModule->GetMaxWeeklyDoubleScore()));
    // The first reward in table order that is not collected yet, whether or not the score is
    // enough for it. When all are collected, Find gives nothing and the list is shown empty.
    const auto next = FishingWeeklyRewardCfg::Instance()->ConfigList().Find(
        [](auto& reward) { return !FishingModule->CheckWeeklyRewardIsCollected(reward->RewardId); });
    rewardItemsSelectUI->Show(next ? next->Reward : List<Ref<ItemCount>>());
}
Task<> FishingMainUIControl::ShowRemainTime() {
    // The label keeps its former text until the time is here.
    const auto seconds = float(co_await TimeModule->GetMondayRemainTime());
    weeklyRemainTimeLabel->ChangeText(Localized("本期剩余：") + FloatEx::ShortTime(seconds, true));
}

// ---- ways from here

void FishingMainUIControl::ToFishingClick() {
    // At sea there is no scene to load: closing this window is enough to go on fishing.
    if (param->inFishing) return FishingMainWindow::Instance()->Close();
    // The level is tested before anything is closed, so a player who is too low sees the message
    // and stays in this window.
    if (PlayerModule->GetLevel() < BuildingObject_UnlockCfg::Instance()->GetFirstUnlockLevel(BuildingObjectId::Fishing))
        return TopMiddleMessage::Show("钓鱼暂未解锁");
    Visitor::Window->CloseAll(true);
    FishingModule->ShowFishingScene(true);
}
// This window and the ones below are opened by name, so the names must match those the windows are
// known by.
void FishingMainUIControl::OnClickSeason() { UIExtensionModule->ShowWindow("FishingRewardMasterWindow"); }
void FishingMainUIControl::OnClickTaskWindow() { UIExtensionModule->ShowWindow("FishingRewardTaskWindow"); }
void FishingMainUIControl::OnClickWeeklyRewardWindow() { UIExtensionModule->ShowWindow("FishingRewardWeeklyWindow"); }
void FishingMainUIControl::OnClickShop() { UIExtensionModule->ShowWindow("FishingShopWindow"); }
void FishingMainUIControl::OnClickCatalog() { UIExtensionModule->ShowWindow("FishingCatalogWindow"); }
void FishingMainUIControl::ToRankTypeClick() { RankingModule->ShowRankingWindow(RankingType::Fishing); }
