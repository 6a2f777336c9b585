/*
 * Fills the pages for fishing, races and walks, and leads the player from them to the places
 * themselves. The pages share LeisurelyView, whose CheckUnlock tells the player why a place is
 * closed and whose GoTo closes the handbook before it opens the place. Figures are read when a
 * page is enabled; only the races also listen for a change while they are open. The walks enter
 * their scene through MiniGameModule instead of GoTo.
 */
#include "tasks/todo/LeisurelyDailyUI.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/minigames/ExpeditionCfg.h"
#include "config/tasks/ActivityCfg.h"
#include "config/tasks/SportSeasonTaskEventCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingMainWindow.h"
#include "fishing/windows/FishingRewardWindow.h"
#include "fishing/windows/FishingShopWindow.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/MiniGameModule.h"
#include "minigames/walks/ExpeditionLevelWindow.h"
#include "online/RankingModule.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/AnimalSportsWindow.h"
#include "scene/EveningPartyModule.h"
#include "sound/AudioModule.h"
#include "tasks/SportSeasonStageModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationId.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "ui/widgets/RewardSelectUI.h"
#include "views/hud/VITUI.h"

DESCRIBE(LeisurelyDailyTagSelectItemUI, PlaySelectItemUI);
DESCRIBE(LeisurelyDailyTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(LeisurelyDailyUI, TodoListPartsUI, tagSelectUI, views);
DESCRIBE(LeisurelyView, BaseObject, buildingId, (activityId), hasRest, rewardItemsSelectUI);
DESCRIBE(LeisurelyDailyFishingUI, LeisurelyView, leveLabel, accumulatedScoreLabel, weeklyScoreLabel, weeklyScoreProcessLabel,
    catalogLabel, weeklyScoreProcess, ToFishingClick, ToFishingPool, ToRankTypeClick, ToShopClick, ToShopPointClick,
    OnClickSeason);
DESCRIBE(LeisurelyDailySportUI, LeisurelyView, stamina, RankTypeUI, medalCount, currentPoints, toNextPoints, taskTip,
    ClickStaminaStrengthBtn, ToStadiumClick, ToTrainingClick, ToRankTypeClick);
DESCRIBE(DailyLevelItemUI, SelectItemUI, passedTip, rewardItemsSelectUI, remainPassTimes);
DESCRIBE(DailyLevelSelectUI, BaseGameSelectUIAT);
DESCRIBE(LeisurelyAdventureUI, LeisurelyView, LevelProcessLabel, dailyLevelSelectUI, noSpTip, ClickJump);

void LeisurelyView::OnEnable() {
    BaseObject::OnEnable();
    // A page without an activityId gets an empty list rather than a lookup with an empty key.
    rewardItemsSelectUI->Show(
        activityId.empty() ? List<Ref<ItemCount>>() : ActivityCfg::Instance()->GetData(activityId)->RewardsPreview);
}
// Not a silent question: a refusal shows its message at once, so call it only in answer to a tap.
// The level comes first, so a player of level 9 at a place for level 12 reads about the level even
// in the evening.
bool LeisurelyView::CheckUnlock() const {
    const int level = BuildingObject_UnlockCfg::Instance()->GetFirstUnlockLevel(buildingId);
    if (PlayerModule->GetLevel() < level) {
        TopMiddleMessage::Show(LocalizationManager::Instance()->CheckLocalizationReplace(
            "该功能将在{unlockLevel}级解锁", LocalizationId::UI_TopMiddle_UnlockByLevel, "{unlockLevel}", Text(level)));
        return false;
    }
    // Places without hours pass here whether or not it is time to rest.
    if (!hasRest || !EveningPartyModule->GetIsInRestState()) return true;
    TopMiddleMessage::Show("已经下班休息啦，明天再来吧！");
    return false;
}
// The click sounds even when the way is closed. The handbook must close before place runs, as
// place usually opens a window of its own.
void LeisurelyView::GoTo(const Action<>& place) {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    if (!CheckUnlock()) return;
    TodoListWindow::CloseForJump();
    place();
}

// ---- the sea

void LeisurelyDailyFishingUI::OnEnable() {
    LeisurelyView::OnEnable();
    const int week = FishingModule->GetWeeklyScore(), most = FishingModule->GetWeeklyMaxScore();
    leveLabel->ChangeText(Format(Localized("钓鱼大师{0}级"), FishingModule->GetCurrentLevel()));
    accumulatedScoreLabel->ChangeText(
        Format(Localized("钓鱼累计积分：{0}"), BuiltInGameModule->GetCurrentScore(BuiltInGameId::Fishing)));
    weeklyScoreLabel->ChangeText(Format(Localized("本周积分：{0}"), week));
    weeklyScoreProcessLabel->ChangeText(Format("{0}/{1}", week, most));
    // The score can pass the maximum: 250 of 200 still reads 250/200, but the bar stops at full. A
    // maximum of zero also gives a full bar instead of a division by zero.
    weeklyScoreProcess->Fill(most > 0 ? Clamp01(float(week) / float(most)) : 1);
    catalogLabel->ChangeText(FishingMainUIControl::CaughtKinds());
}
void LeisurelyDailyFishingUI::ToFishingClick() {
    // The action has no owner and captures nothing, so it doesn't depend on this page, which is
    // closed by the time it runs.
    GoTo({nullptr, [] { FishingMainWindow::Instance()->Show(); }});
}
void LeisurelyDailyFishingUI::ToFishingPool() {
    GoTo({nullptr, [] { ModuleControl::FishingModule->ShowFishingPool(true); }});
}
void LeisurelyDailyFishingUI::ToShopClick() {
    GoTo({nullptr, [] { FishingShopWindow::Instance()->Show(); }});
}
void LeisurelyDailyFishingUI::ToRankTypeClick() {
    // The ranking opens without GoTo, so the handbook isn't closed from here.
    if (CheckUnlock()) RankingModule->ShowRankingWindow(RankingType::Fishing);
}
// This and the season's rewards skip CheckUnlock, so they open at each level and hour.
void LeisurelyDailyFishingUI::ToShopPointClick() { ShopWindow::ShowBuyDiamond(); }
void LeisurelyDailyFishingUI::OnClickSeason() { FishingRewardWindow::Instance()->Show(); }

// ---- the races

void LeisurelyDailySportUI::OnEnable() {
    LeisurelyView::OnEnable();
    stamina->CheckShow(BuiltInGameId::Sport);
    // The score can change while the page is open, so the figures live in Refresh, which serves
    // both the event and the first showing.
    Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::RankScoreChanged,
        {this, &LeisurelyDailySportUI::Refresh});
    Refresh();
}
void LeisurelyDailySportUI::Refresh() {
    // A rank below Bronze is shown as Bronze, and the points to the next rank are reckoned from
    // there too.
    const auto rank = std::max(AnimalSportsMeetingModule->RankType(), RankType::Bronze);
    RankTypeUI->SetData(RankTypeItemCfg::Instance()->GetRankTypeName(rank), RankTypeItemCfg::Instance()->GetRankTypeIcon(rank));
    currentPoints->ChangeText(Format(Localized("赛季活跃度：{0}"), AnimalSportsMeetingModule->IntegralValue()));
    const int next = ::AnimalSportsMeetingModule::GetNextRankIntegralValue(rank);
    // Zero or less means that there is no next rank, and the line is hidden.
    toNextPoints->entity->SetActive(next > 0);
    toNextPoints->ChangeText(Format(Localized("下一组：{0}分"), next));
    medalCount->ChangeText(AnimalSportsMeetingModule->GetMedalCount());
    taskTip->ChangeText(Format("{0}/{1}", SportSeasonStageModule->GetSeasonTaskRewardReceivedCount(),
        SportSeasonTaskEventCfg::Instance()->ConfigList().Count()));
}
void LeisurelyDailySportUI::ClickStaminaStrengthBtn() {
    if (CheckUnlock()) stamina->ClickAddVIT();
}
void LeisurelyDailySportUI::ToStadiumClick() {
    GoTo({nullptr, [] { AnimalSportsWindow::Instance()->Show(); }});
}
void LeisurelyDailySportUI::ToTrainingClick() {
    GoTo({nullptr, [] { UIExtensionModule->ShowWindow("AnimalEncyclopediaWindow"); }});
}
void LeisurelyDailySportUI::ToRankTypeClick() {
    if (CheckUnlock()) RankingModule->ShowRankingWindow(RankingType::AnimalGames);
}

// ---- walks

void LeisurelyAdventureUI::OnEnable() {
    // Passes over LeisurelyView::OnEnable on purpose: the rewards of the walks come from
    // ExpeditionLevelCfg below, not from an activityId.
    BaseObject::OnEnable();
    // Must come before the day's walks are read, or the list and the remaining tries could still
    // be yesterday's.
    MiniGameModule->CheckDailyLevelReset();
    const auto walks = ExpeditionLevelCfg::Instance();
    LevelProcessLabel->ChangeText(Format("{0}/{1}", MiniGameModule->UnlockLevelCount(), walks->ConfigList().Count()));
    // A preview of kinds, not of amounts, hence the count of 0.
    rewardItemsSelectUI->Show(walks->rewardItems.Select([](auto& id) { return ItemCount::Of(id, 0); }));
    const auto today = MiniGameModule->GeTDailyRandomActiveList();
    // Each number is a place in the module's list of daily levels, not a position on this page.
    // The entry looks its walk up by it.
    dailyLevelSelectUI->OpenEach(today, [](int place, auto& entry) { entry->place = place; });
    noSpTip->SetActive(today.IsEmpty());
}
void LeisurelyAdventureUI::ClickJump() {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    // Enters without naming a level, while OnClickAdventureButton hands over the daily walk that
    // was tapped.
    if (CheckUnlock()) MiniGameModule->EnterExpeditionScene();
}
void LeisurelyAdventureUI::OnClickAdventureButton(int place) {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    if (!CheckUnlock()) return;
    auto where = New<ExpeditionLevelWindowData>();
    where->isDailyLevel = true;
    where->levelIndex = place;
    MiniGameModule->EnterExpeditionScene(where);
}

void DailyLevelItemUI::OnClick() {
    SelectItemUI::OnClick();
    // The entry leaves the checks to the page, so it must sit somewhere below a
    // LeisurelyAdventureUI.
    FindComponentAbove<LeisurelyAdventureUI>()->OnClickAdventureButton(GetIData<DailyLevelItemUIData>()->place);
}
void DailyLevelItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const int place = GetIData<DailyLevelItemUIData>()->place;
    // The place is used as an index without a check, so it must come from the present daily list.
    // IsPassedDailyLevel takes the same number as text.
    const auto walk = MiniGameModule->GetDailyLevelDatas()[place];
    const auto row = ExpeditionDailyLevelCfg::RowOf(walk->dailyLevelRewardId);
    const bool isPassed = MiniGameModule->IsPassedDailyLevel(Text(place));
    SetData(row->LevelTitle);
    rewardItemsSelectUI->Show(row->LevelRewards.Select([](auto& reward) { return ItemCount::Of(reward->ItemId, 0); }));
    passedTip->SetActive(isPassed);
    // Either the mark for a passed walk or the remaining tries are visible, never both.
    remainPassTimes->entity->SetActive(!isPassed);
    remainPassTimes->ChangeText(Format(Localized("今日剩余{0}次"), walk->dailyPassTimes));
}
