/*
 * Drives the museum's hall, the book of fossils and the gifts for collecting them. The hall opens
 * its other windows and hides its panel while one of them is up. The book and the gifts both list
 * every configured fossil and ask MiniGameModule which ones are in the manual; the gifts also ask
 * which are claimed. Claiming marks the fossils, adds their rewards and draws the gift list again.
 */
#include "minigames/museum/MuseumWindow.h"
#include "config/minigames/MuseumPuzzleCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "minigames/museum/MuseumPuzzleGameWindow.h"
#include "minigames/museum/MuseumShopWindow.h"
#include "player/PlayerModule.h"
#include "progress/TreasureRewardWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(MuseumUIControl, BaseObject, Panel, repairHand, ClickManual, ClickRepair, ClickShop, ClickBack);
DESCRIBE(ManualItemUI, SelectItemUI, manualShow, value, lockUnderTip, unlockUnderTip);
DESCRIBE(ManualItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(MuseumManualUIControl, BaseObject, manualItemSelectUI, value, infoName, infoDesc, timeLabel, ownedLabel, placedLabel,
    infoImage, infoShow, nothingShow, turningPage, LeftSelect, RightSelect, CloseInfoShow, ClickRewardWindows, ClickBack);
DESCRIBE(MuseumPuzzleRewardItemUI, SelectItemUI, textLabel, rewardItemsSelectUI, claimedTip, rewardBtn, notEnoughTip);
DESCRIBE(MuseumPuzzleRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(MuseumPuzzleRewardUIControl, BaseObject, rewardSelectUI, oneKeyClaimBtn, ClickOneKeyClaim);

void MuseumUIControl::LateUpdate() {
    // Asked every frame, so the panel comes back by itself when the manual, puzzle or shop window
    // closes; none of them has to report it.
    Panel->SetActive(!MuseumManualWindow::Instance()->IsOpen() && !MuseumPuzzleGameWindow::Instance()->IsOpen() &&
                     !MuseumShopWindow::Instance()->IsOpen());
    repairHand->SetActive(MuseumPuzzleGameUIControl::IsStoneWanted());
}
void MuseumUIControl::ClickManual() { MuseumManualWindow::Instance()->Show(); }
void MuseumUIControl::ClickRepair() { MuseumPuzzleGameWindow::Instance()->Show(); }
void MuseumUIControl::ClickShop() { MuseumShopWindow::Instance()->Show(); }
void MuseumUIControl::ClickBack() { MuseumWindow::Instance()->Close(); }

// ---- the book

void ManualItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto entry = GetIData<ManualItemUIData>();
    const auto picture = entry->fossil->GetManualSprite();
    manualShow->entity->SetActive(bool(picture));
    if (!picture) return;
    // A locked fossil shows its lock picture and a masked name, but its Livability is still given.
    manualShow->sprite = entry->isUnlocked ? picture : entry->fossil->GetManualLockSprite();
    SetData(entry->isUnlocked ? entry->fossil->PuzzleName : "? ? ?");
    value->ChangeText(entry->fossil->Livability);
    lockUnderTip->SetActive(!entry->isUnlocked);
    unlockUnderTip->SetActive(entry->isUnlocked);
}

void MuseumManualUIControl::Open() {
    CloseInfoShow();
    turningPage->SetActive(false);
    const auto known = MiniGameModule->GetUnlockPuzzleManual();
    manualItemSelectUI->OnChangedIndex = {Weak(this), &MuseumManualUIControl::OnSelectManualItem};
    // isUnlocked is settled here for the whole list, so a fossil that joins the manual later shows
    // only after the next Open.
    manualItemSelectUI->OpenEach(MuseumPuzzleCfg::Instance()->ConfigList(), [&](auto& fossil, auto& entry) {
        entry->fossil = fossil;
        entry->isUnlocked = known.Contains(fossil->PuzzleId);
    });
    // The book opens with no entry chosen, matching the empty page that CloseInfoShow has just
    // set.
    manualItemSelectUI->SetSelectIndex(-1);
    value->ChangeText(MiniGameModule->GetLivability());
}
void MuseumManualUIControl::CloseInfoShow() {
    infoShow->SetActive(false);
    nothingShow->SetActive(true);
}
void MuseumManualUIControl::OnSelectManualItem(Ref<ManualItemUI> item) {
    if (!item) return;
    const auto entry = item->GetIData<ManualItemUIData>();
    if (!entry->isUnlocked) return TopMiddleMessage::Show("图鉴未解锁");
    // Off, then on: after an earlier choice it is active already, and switching it on alone would
    // change nothing.
    for (const bool isTurning : {false, true}) turningPage->SetActive(isTurning);
    infoShow->SetActive(true);
    nothingShow->SetActive(false);
    const auto& fossil = *entry->fossil;
    infoImage->sprite = fossil.GetManualSprite();
    infoName->ChangeText(fossil.PuzzleName);
    infoDesc->ChangeText(fossil.UnLockManualDesc);
    const DateTime found = MiniGameModule->GetPuzzleClaimTime(fossil.PuzzleId);
    const int owned = PlayerModule->GetBuildingObjectCount(fossil.PuzzleBuildingId);
    timeLabel->ChangeText(Format(Localized("首次收藏时间：{0}年{1}月{2}日"), found.Year(), found.Month(), found.Day()));
    ownedLabel->ChangeText(Format(Localized("已拥有：{0}"), owned));
    // Placed is what remains once the stored ones are taken off: 3 owned with 1 in storage gives
    // 2.
    placedLabel->ChangeText(
        Format(Localized("已摆放：{0}"), owned - PlayerModule->GetStorageBuildingObjectCount(fossil.PuzzleBuildingId)));
}
void MuseumManualUIControl::ClickRewardWindows() { MuseumPuzzleRewardWindow::Instance()->Show(); }
void MuseumManualUIControl::ClickBack() { MuseumManualWindow::Instance()->Close(); }

// ---- the gifts

bool MuseumPuzzleRewardItemData::IsClaimed() const { return ModuleControl::MiniGameModule->IsClaimedPuzzle(vo->PuzzleId); }
// Stays true after the gift is taken, so callers must ask IsClaimed as well.
bool MuseumPuzzleRewardItemData::IsCanClaim() const {
    return ModuleControl::MiniGameModule->GetUnlockPuzzleManual().Contains(vo->PuzzleId);
}

void MuseumPuzzleRewardItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto gift = GetIData<MuseumPuzzleRewardItemData>();
    textLabel->ChangeText(Format(Localized("收藏<color=#ff7700>{0}</color>"), gift->vo->PuzzleName));
    rewardItemsSelectUI->Show(gift->vo->PuzzleReward);
    claimedTip->SetActive(gift->IsClaimed());
    // One of three shows: the tip for a fossil not in the manual, the button for one that is, and
    // claimedTip once its gift is taken.
    rewardBtn->SetActive(gift->IsCanClaim() && !gift->IsClaimed());
    notEnoughTip->SetActive(!gift->IsCanClaim());
}
void MuseumPuzzleRewardUIControl::Open() {
    rewardSelectUI->OpenEach(MuseumPuzzleCfg::Instance()->ConfigList(), [](auto& fossil, auto& gift) { gift->vo = fossil; });
    // Shown while at least one fossil in the manual is unclaimed.
    oneKeyClaimBtn->SetActive(MiniGameModule->GetUnlockPuzzleManual().Any(
        [](auto& id) { return !ModuleControl::MiniGameModule->IsClaimedPuzzle(id); }));
}
// Takes all open gifts at once: with A, B and C in the manual and A claimed, the rewards of B and
// C come together.
void MuseumPuzzleRewardUIControl::ClickOneKeyClaim() {
    List<Ref<ItemCount>> rewards;
    const auto known = MiniGameModule->GetUnlockPuzzleManual();
    for (auto& fossil : MuseumPuzzleCfg::Instance()->ConfigList()) {
        if (!known.Contains(fossil->PuzzleId) || MiniGameModule->IsClaimedPuzzle(fossil->PuzzleId)) continue;
        // Marked before the rewards are given, so a second tap finds nothing left and ends at the
        // empty check.
        MiniGameModule->AddClaimedPuzzles(fossil->PuzzleId);
        rewards.AddRange(fossil->PuzzleReward);
    }
    if (rewards.IsEmpty()) return;
    ItemModule->AddItem(rewards, CurrencySourceType::MuseumReward);
    TreasureRewardWindow::ShowRewards(rewards);
    Open();
}
