/*
 * Runs what lies over the map of walks: the star count, the gifts waiting, and the panel of the
 * chosen walk. Open ties the control to the scene, brings the day's walks up to date and then
 * chooses a walk. A choice is written into MiniGameModule's caches before the panel is shown. Most
 * news of progress ends in UpdataShow, which closes the panel and refreshes counts and map. The
 * input class turns fingers and wheel into taps, drags and zooms of the scene.
 */
#include "minigames/walks/ExpeditionLevelWindow.h"
#include "config/minigames/ExpeditionCfg.h"
#include "graphics/VirtualCamera.h"
#include "input/Input.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/MiniGameModule.h"
#include "minigames/walks/ExpeditionScene.h"
#include "minigames/walks/ExpeditionStarRewardWindow.h"
#include "minigames/walks/LevelInfo.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "progress/PeriodicRefreshModule.h"
#include "scene/EffectModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(ExpeditionLevelUIControl, BaseObject, levelInfo, starCount, newStarRewardCount, content, newStarRewardTip, debugBtns,
    homeHand, ClickCloseInfo, ClickStarRewardBtn, ClickCloseWindow, RemoveLevelData, UnlockAllLevel, ReRandomDailyLevel);
DESCRIBE(ExpeditionMapInput, BaseObject, zoomSpeed);

void ExpeditionLevelWindow::OnBack() {
    if (!Control()->content->IsActive()) return;    // a walk begins
    if (Control()->levelInfo->IsOpen()) Control()->ClickCloseInfo();
    else Control()->ClickCloseWindow();
}

void ExpeditionLevelUIControl::OnEnable() {
    BaseObject::OnEnable();
    using News = MiniGameEventName;
    for (auto& news :
        {News::UnlockMatchThreeLevel, News::PassedDailyLevel, News::MatchThreeLevelStarChange, News::AddClaimedStarReward})
        Listen(MiniGameModule->MiniGameEventCenter, news, {this, &ExpeditionLevelUIControl::UpdataShow});
    // A new day may dawn while a walk is being played and the content is hidden, so the change
    // goes to a routine that can wait.
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, [this] { StartRoutine(NewDay()); }});
    Listen(BuiltInGameModule->BuiltInGameEvent, BuiltInGameEventName::VITChanged, {this, [this](string) { CheckTired(); }});
    // The event reports changes alone, so the present state is checked once by hand.
    CheckTired();
}
void ExpeditionLevelUIControl::CheckTired() {
    homeHand->SetActive(!BuiltInGameModule->CheckIsCanStartGame(BuiltInGameId::Expedition));
}
/// Whoever is on yesterday's walk ends it first.
Routine ExpeditionLevelUIControl::NewDay() {
    while (!content->IsActive()) co_await NextFrame();
    // By now the map is showing again, so the day's walks can be renewed without touching one that
    // is being played.
    CheckDay();
}
void ExpeditionLevelUIControl::CheckDay() {
    MiniGameModule->CheckDailyLevelReset();
    UpdataShow();
}
void ExpeditionLevelUIControl::Open(Ref<ExpeditionLevelWindowData> where) {
    const auto map = ExpeditionScene::Instance();
    if (!map) return;
    // The scene calls back through this pointer, for example to hide the content when a walk
    // begins.
    map->levelUI = this;
    MiniGameModule->CheckFirstLevel();
    SetShown(true);
    // This comes before the choice for two reasons: it may reset the day's walks, and its
    // UpdataShow closes the panel that the choice is about to open.
    CheckDay();
    // Even with nothing unlocked the place stays at 1 or above, so the row place - 1 exists as
    // long as the table has rows.
    const int walks = ExpeditionLevelCfg::Instance()->ConfigList().Count(),
              farthest = std::clamp(MiniGameModule->UnlockLevelCount(), 1, walks);
    const bool isDaily = where->isDailyLevel && MiniGameModule->IsRandomActiveLevel(where->levelIndex);
    // With 7 walks open, index 0 leads to place 7 and index 3 to place 3. A walk of the day that
    // is no longer active also falls back to place 7.
    const int place = isDaily || (!where->isDailyLevel && where->levelIndex > 0) ? where->levelIndex : farthest;
    // Walks take a row from 0, those of the day their index as it is. The cast to void gives both
    // branches the same type.
    isDaily ? OnClickDailyLevel(place) : void(OnClickLevel(place - 1));
    map->FocusToPoint({!isDaily, place});
}
void ExpeditionLevelUIControl::UpdataShow() {
    // The panel may tell of a walk that has just changed, so it is closed rather than left with
    // old contents.
    ClickCloseInfo();
    // A walk has at most three stars: 12 rows make the total 36.
    starCount->ChangeText(
        Format("{0}/{1}", MiniGameModule->GetCurrentStarCount(), 3 * ExpeditionLevelCfg::Instance()->ConfigList().Count()));
    const int gifts = MiniGameModule->GetNewUnclaimedStarRewardCount();
    newStarRewardTip->SetActive(gifts > 0);
    // A single gift shows the tip without a number; from 2 on the number is added.
    newStarRewardCount->ChangeText(gifts > 1 ? Text(gifts) : string());
    debugBtns->SetActive(MiniGameModule->IsTestMode());
    if (auto map = ExpeditionScene::Instance()) map->UpdateSceneLevel();
}

// ---- the chosen walk

bool ExpeditionLevelUIControl::OnClickLevel(int index) {
    const string levelId = ExpeditionLevelCfg::Instance()->ConfigList()[index]->LevelId;
    if (!MiniGameModule->IsUnlockedMatchThreeLevel(levelId)) return TopMiddleMessage::Refuse("该关卡未解锁");
    // An empty reward id sets a walk from the table apart from one of the day; without this the id
    // of an earlier choice would remain.
    MiniGameModule->DailyRewardIdCache = {};
    MiniGameModule->LevelIdCache = levelId;
    levelInfo->ShowInfo();
    return true;
}
void ExpeditionLevelUIControl::OnClickDailyLevel(int index) {
    const auto walk = MiniGameModule->GetDailyLevelDatas()[index];
    MiniGameModule->DailyRewardIdCache = walk->dailyLevelRewardId;
    MiniGameModule->LevelIdCache = walk->levelMapId;
    // The stage belongs to the walk chosen before, so a new choice starts from the first one.
    MiniGameModule->DailyLevelStage = 0;
    levelInfo->ShowInfo();
}
void ExpeditionLevelUIControl::ClickCloseInfo() { levelInfo->CloseInfo(); }

void ExpeditionLevelUIControl::ClickStarRewardBtn() { ExpeditionStarRewardWindow::Instance()->Show(); }
void ExpeditionLevelUIControl::ClickCloseWindow() {
    EffectModule->PlayCutToEffect(CutToEffectId::CutToEffect_Ring, 1, {nullptr, [] {
        // The scene is looked up again here because it may have gone while the effect was playing.
        if (ExpeditionScene::Instance()) Outing::GoHome();
    }});
}

// ---- for trying things out

void ExpeditionLevelUIControl::RemoveLevelData() {
    MiniGameModule->ClearMatchThreeLevelData();
    // Open does the same check before it shows the map; after clearing, it is needed again before
    // anything is drawn.
    MiniGameModule->CheckFirstLevel();
    MiniGameModule->ResetDailyLevel();
    UpdataShow();
}
void ExpeditionLevelUIControl::UnlockAllLevel() {
    MiniGameModule->UnlockAllMatchThreeLevel();
    UpdataShow();
}
void ExpeditionLevelUIControl::ReRandomDailyLevel() {
    MiniGameModule->ResetDailyLevel();
    UpdataShow();
}

// ---- fingers

void ExpeditionMapInput::OnPointerClick(Ref<PointerEvent> event) {
    // A finger that lifts after pushing the map also ends in a click, which must not count as a
    // tap on a place.
    if (!event->isDragging) ExpeditionScene::Instance()->OnClick(event->position);
}
void ExpeditionMapInput::OnScroll(Ref<PointerEvent> event) {
    ExpeditionScene::Instance()->Zoom(-event->scrollDelta.y * zoomSpeed);
}
/// With a second finger it is a pinch.
void ExpeditionMapInput::OnDrag(Ref<PointerEvent> event) {
    const auto map = ExpeditionScene::Instance();
    for (auto& touch : Input::Touches()) {
        if (touch.fingerId == event->pointerId) continue;
        // The other finger is taken as resting, since this event carries the movement of one
        // finger; the other's movement comes with its own event.
        const float before = glm::distance(event->position - event->delta, touch.position),
                    now = glm::distance(event->position, touch.position);
        // Fingers spreading from 100 to 200 pixels give 100 * distance * (0.5 - 1), which is -50 *
        // distance; closing from 200 to 100 gives +100 * distance. Fingers on the same point are
        // skipped, as the ratio would divide by zero. The return keeps a pinch from also dragging
        // the map.
        return now > 0 ? map->Zoom(100 * map->mapView->distance * (before / now - 1)) : void();
    }
    map->Drag(event->delta);
}
