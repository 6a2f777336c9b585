/*
 * Keeps a bubble with a sample reward over a place on the map, for the farthest open walk or for
 * one of the day. News of progress makes it decide again whether it shows, and if it does, its
 * picture and its fading are brought up to date. News of the walker affects the fading alone. The
 * variant for the day replaces the place, the conditions, the contents and the target of the tap,
 * and shares the rest.
 */
#include "minigames/walks/ExpeditionLevelRewardBubbleUI.h"
#include "config/minigames/ExpeditionCfg.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/walks/ExpeditionScene.h"
#include "progress/ObjectStateModule.h"
#include "scene/CameraModule.h"
#include "tweens/Tweeners.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "util/ListEx.h"

DESCRIBE(ExpeditionLevelRewardBubbleUI, BaseBubbleUI, tipIcon, bubble, tweenAlpha, OnClickLevelBubble);
DESCRIBE(ExpeditionDailyLevelRewardBubbleUI, ExpeditionLevelRewardBubbleUI, randomDailyLevelIndex, remainPassTimes);

void ExpeditionLevelRewardBubbleUI::OnEnable() {
    BaseBubbleUI::OnEnable();
    using News = MiniGameEventName;
    const auto& news = MiniGameModule->MiniGameEventCenter;
    for (auto& change : {News::UnlockMatchThreeLevel, News::PassedDailyLevel, News::ExpeditionDailyLevelBubbleTip})
        Listen(news, change, {this, [this] {
            // Whether it is open has to be settled first, for the next line asks.
            UpdateIsActive();
            if (IsOpen()) UpdateShowInfo();
        }});
    Listen(news, News::RoleMoveToLevel, {this, &ExpeditionLevelRewardBubbleUI::CheckRolePosUIShow});
}
void ExpeditionLevelRewardBubbleUI::OnShow() {
    BaseBubbleUI::OnShow();
    UpdateIsFollow();
}
void ExpeditionLevelRewardBubbleUI::UpdateShowInfo() {
    UpdataTipShow();
    // The event tells of moves alone, so a bubble that has just opened asks where the walker is
    // already standing.
    CheckRolePosUIShow(ExpeditionScene::Instance()->Place());
}
void ExpeditionLevelRewardBubbleUI::UpdateIsFollow() {
    // The place lies in the world and the bubble on the canvas, so the point is converted through
    // the camera each time.
    if (auto map = ExpeditionScene::Instance()) bubble->Position(CameraModule->WorldToCanvasPoint(map->PosOf(Place())));
}
void ExpeditionLevelRewardBubbleUI::CheckRolePosUIShow(RolePlace walker) {
    const bool isHere = walker == Place();
    if (std::exchange(isHide, isHere) == isHere) return;
    tweenAlpha->Play(isHere);
    // A faded bubble would still catch taps meant for what lies beneath it, so its group lets them
    // through.
    tweenAlpha->GetComponent<Group>()->blocksRaycasts = !isHere;
}
void ExpeditionLevelRewardBubbleUI::ShowPicture(const List<Ref<ItemCount>>& rewards) {
    // One reward is drawn at random, so the picture may change with each update. The list must not
    // be empty.
    tipIcon->sprite = ListEx::GetRandom(rewards)->GetIcon();
}

RolePlace ExpeditionLevelRewardBubbleUI::Place() const {
    // Places count from 1, so the number of open walks is also the place of the last one. The cap
    // keeps it within the table: with 12 rows, a count of 13 still gives 12.
    return {true, std::min(MiniGameModule->UnlockLevelCount(), ExpeditionLevelCfg::Instance()->ConfigList().Count())};
}
bool ExpeditionLevelRewardBubbleUI::OnUpdateIsActive(bool isActive) {
    // Once as many walks are passed as the table has rows, there is nothing left to point at.
    return isActive && ExpeditionScene::Instance() &&
           MiniGameModule->PassedLevelCount() < ExpeditionLevelCfg::Instance()->ConfigList().Count();
}
void ExpeditionLevelRewardBubbleUI::UpdataTipShow() {
    ShowPicture(ExpeditionLevelCfg::RowOf(MiniGameModule->GetMaxUnlockLevelId())->LevelRewards);
}
// Back from a place to a row of the table: place 5 is row 4.
void ExpeditionLevelRewardBubbleUI::OnClickLevelBubble() { ExpeditionScene::Instance()->OnClickLevel(Place().levelIndex - 1); }

// ---- of the day

bool ExpeditionDailyLevelRewardBubbleUI::OnUpdateIsActive(bool isActive) {
    // The scene may be gone, and the walk may not be among those drawn for the day; both are
    // settled before its state is asked for.
    if (!isActive || !ExpeditionScene::Instance() || !MiniGameModule->GeTDailyRandomActiveList().Contains(randomDailyLevelIndex))
        return false;
    // Outside test mode the walk must be unpassed and its entrance must have been played. The key
    // has to be spelled as in SceneExpeditionDailyLevel::Mark, or the bubble would never find the
    // mark. Test mode skips that entrance, so it cannot wait for the mark here.
    return MiniGameModule->IsTestMode() || (!MiniGameModule->IsPassedDailyLevel(Text(randomDailyLevelIndex)) &&
                                               ObjectStateModule->HasMark(Format("DailyLevel_{0}", randomDailyLevelIndex)));
}
void ExpeditionDailyLevelRewardBubbleUI::UpdataTipShow() {
    const auto walk = MiniGameModule->GetDailyLevelDatas()[randomDailyLevelIndex];
    ShowPicture(ExpeditionDailyLevelCfg::RowOf(walk->dailyLevelRewardId)->LevelRewards);
    remainPassTimes->ChangeText(Format(Localized("今日剩余{0}次"), walk->dailyPassTimes));
}
void ExpeditionDailyLevelRewardBubbleUI::OnClickLevelBubble() {
    ExpeditionScene::Instance()->OnClickDailyLevel(randomDailyLevelIndex);
}
