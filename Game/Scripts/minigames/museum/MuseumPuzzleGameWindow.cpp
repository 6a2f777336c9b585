/*
 * Runs the museum bench, where stones are broken open for fossil pieces and a fossil is picked to
 * be put together. Choose sets the stone on the bench, ClickCheckOriginalType opens it and starts
 * the animation, and OnAniPlayEnd brings the display up to date and shows the rewards. The flag
 * playingAni ties these together: while it is set, item changes are not shown and most clicks are
 * ignored. CheckShowSelects keeps the list of fossils in step with the pieces owned, and the
 * chosen one is handed to the puzzle window.
 */
#include "minigames/museum/MuseumPuzzleGameWindow.h"
#include "config/minigames/MuseumPuzzleCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "minigames/museum/PuzzleMiniGameWindow.h"
#include "progress/TreasureRewardWindow.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "tweens/ShortcutExtensions.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(OriginalItem, SelectItemUI, countText, selectShow, hand);
DESCRIBE(OriginalItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(PuzzleItemCountUI, SelectItemUI);
DESCRIBE(PuzzleItemCountSelectUI, BaseGameSelectUIAT);
DESCRIBE(MuseumPuzzleUI, SelectItemUI, lockBg, rewardIcon, stateLabel, rewardCount, lockBgShow, selectTip, puzzleItemSelectUI,
    redPointItem);
DESCRIBE(MuseumPuzzleSelectUI, BaseGameSelectUIAT);
DESCRIBE(MuseumPuzzleGameUIControl, BaseObject, Panel, museumPuzzleSelectUI, originalItemSelectUI, noItemedShow,
    originalItemPanel, hasItemShow, noItemShow, unPuzzleAbleTip, clickJumpAniBtn, stoneHand, puzzleBtn, OriginalItemName,
    OriginalItemCount, identificationTipLabel, identificationBtnLabel, OriginalItemIcon, aniIcon, newItemIcon, CheckTween,
    ClickOriginalItemSelect, ClickOriginalItemClose, ClickIdentificationState, ClickCheckOriginalType, ClickJumpAni, ClickPuzzle,
    ClickBack, OnAniPlayEnd);

// An upper limit: with fewer stones, a batch opens as many as there are.
constexpr int StonesAtOnce = 10;

// ---- entries

void OriginalItem::OnLoadData() {
    SelectItemUI::OnLoadData();
    const string& id = GetIData<OriginalItemData>()->itemId;
    SetData(ItemModule->GetItemName(id), ItemModule->GetItemIcon(id));
    countText->ChangeText(ItemModule->GetItemCount(id));
    // The cache is written by Choose, so the stone now on the bench is the one marked in the list.
    selectShow->SetActive(id == MiniGameModule->OriginalItemIdCache);
    hand->SetActive(MuseumPuzzleGameUIControl::IsStoneWanted());
}
void PuzzleItemCountUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const string& id = GetIData<PuzzleItemCountData>()->itemId;
    SetData(ModuleControl::ItemModule->GetItemCount(id), ModuleControl::ItemModule->GetItemIcon(id));
}
void MuseumPuzzleUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto& fossil = *GetIData<MuseumPuzzleUIData>()->museumPuzzleVO;
    // A fossil finished before but begun again counts as unfinished until its board is complete
    // once more.
    const bool isWhole =
        MiniGameModule->GetUnlockPuzzleManual().Contains(fossil.PuzzleId) && !MiniGameModule->IsPuzzling(fossil.PuzzleId);
    SetData(fossil.PuzzleName, fossil.GetManualSprite());
    imageUI->entity->SetActive(isWhole);
    lockBg->sprite = fossil.GetManualLockSprite();
    lockBgShow->SetActive(!isWhole);
    stateLabel->ChangeText(Localized(isWhole ? "已完成" : "未完成"));
    // The entry shows the first reward alone, so a fossil needs at least one in its config.
    rewardIcon->sprite = ItemModule->GetItemIcon(fossil.PuzzleReward[0]->ItemId);
    rewardCount->ChangeText(fossil.PuzzleReward[0]->Count);
    puzzleItemSelectUI->OpenEach(fossil.PuzzleItems, [](auto& id, auto& piece) { piece->itemId = id; });
    redPointItem->SetRedPointPath(RedPath::Museum_Rp_Assembly + fossil.PuzzleId);
}
void MuseumPuzzleUI::OnChangeSelectState(bool isSelected) {
    SelectItemUI::OnChangeSelectState(isSelected);
    selectTip->SetActive(isSelected);
}

// ---- the bench

void MuseumPuzzleGameUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &MuseumPuzzleGameUIControl::OnPropChanged});
    Listen(MiniGameModule->MiniGameEventCenter, MiniGameEventName::AddPuzzleRewardRemoveCompleted,
        {this, [this](string) { CheckShowSelects(); }});
    StopAni();
    ClickOriginalItemClose();
    // Picking a stone puts it on the bench and closes the list in one step.
    originalItemSelectUI->OnChangedIndex = {Weak(this), [this](Ref<OriginalItem> stone) {
        if (!stone) return;
        Choose(stone->GetIData<OriginalItemData>()->itemId);
        ClickOriginalItemClose();
    }};
    // The bench starts empty on each opening, whereas the choice between single and batch is not
    // reset here.
    Choose({});
    CheckShowSelects();
    ShowMode();
}
void MuseumPuzzleGameUIControl::OnDisable() {
    BaseObject::OnDisable();
    StopAni();
}
void MuseumPuzzleGameUIControl::LateUpdate() { Panel->SetActive(!PuzzleMiniGameWindow::Instance()->IsOpen()); }
void MuseumPuzzleGameUIControl::OnPropChanged(string itemId) {
    // IdentifyFossils changes the item counts before the animation has played, and showing them
    // now would give the result away. OnAniPlayEnd catches up.
    if (playingAni) return;    // not before it is seen
    if (MuseumPuzzleCfg::Instance()->stoneItems.Contains(itemId)) CheckShowSelects();
    // Choosing the same stone again refreshes its count, or clears the bench if none is left.
    if (itemId == originalItemId) Choose(itemId);
}
void MuseumPuzzleGameUIControl::CheckShowSelects() {
    // A fossil is listed if a piece of it is owned or its board has been started, so one with its
    // pieces already placed does not vanish.
    const auto fossils = MuseumPuzzleCfg::Instance()->ConfigList().Where(
        [](auto& fossil) { return fossil->HasPuzzleItem() || ModuleControl::MiniGameModule->IsPuzzling(fossil->PuzzleId); });
    const int chosen = museumPuzzleSelectUI->SelectIndex();
    museumPuzzleSelectUI->OpenEach(fossils, [](auto& fossil, auto& entry) { entry->museumPuzzleVO = fossil; });
    // Keeps the selection within the new list: index 2 becomes 1 when two fossils remain, and -1
    // becomes 0 when there are some. With none, both bounds are -1, as std::clamp needs a lower
    // bound no greater than the upper.
    museumPuzzleSelectUI->SetSelectIndex(std::clamp(chosen, std::min(0, fossils.Count() - 1), fossils.Count() - 1));
    noItemedShow->SetActive(fossils.IsEmpty());
    puzzleBtn->SetActive(!fossils.IsEmpty());
}
void MuseumPuzzleGameUIControl::ClickPuzzle() {
    const auto chosen = museumPuzzleSelectUI->SelectDataAT();
    if (playingAni || !chosen) return;
    auto data = New<PuzzleMiniGameData>();
    data->vo = chosen->museumPuzzleVO;
    PuzzleMiniGameWindow::Instance()->Show(data);
}
void MuseumPuzzleGameUIControl::ClickBack() {
    // Back first closes the stone list if it is open, and leaves the window on the next press.
    if (originalItemPanel->IsActive()) ClickOriginalItemClose();
    else MuseumPuzzleGameWindow::Instance()->Close();
}

// ---- which stone

bool MuseumPuzzleGameUIControl::IsStoneWanted() {
    // The hand appears while a running task asks for identified fossils and the red point for
    // identifying is lit.
    return !ModuleControl::TaskModule->GetRunningTaskListByTaskEventType(TaskEventType::IdentificationFossils).IsEmpty() &&
           RedPointModule::Instance()->HasRedPoint(RedPath::Museum_Rp_Identify);
}

void MuseumPuzzleGameUIControl::ClickOriginalItemSelect() {
    if (playingAni) return;
    List<string> stones{ItemId::OriginalStone};
    // Several fossils may come from the same stone, so each stone is added once. Those not owned
    // are dropped afterwards.
    for (auto& fossil : MuseumPuzzleCfg::Instance()->ConfigList()) stones.AddOnce(fossil->PuzzleParentItem);
    stones = stones.Where([](auto& id) { return ModuleControl::ItemModule->HasItem(id); });
    originalItemSelectUI->OpenEach(stones, [](auto& id, auto& stone) { stone->itemId = id; });
    // The list opens without a selection; selectShow marks the current stone instead.
    originalItemSelectUI->SetSelectIndex(-1);
    unPuzzleAbleTip->SetActive(stones.IsEmpty());
    originalItemPanel->SetActive(true);
}
void MuseumPuzzleGameUIControl::ClickOriginalItemClose() { originalItemPanel->SetActive(false); }
void MuseumPuzzleGameUIControl::Choose(const string& stoneId) {
    const int count = stoneId.empty() ? 0 : ItemModule->GetItemCount(stoneId);
    // A stone that has run out is treated like no stone, so opening the last one leaves the bench
    // empty.
    originalItemId = count > 0 ? stoneId : "";
    MiniGameModule->OriginalItemIdCache = originalItemId;
    // Taken from the count and not from stoneId, which may refer to originalItemId itself and has
    // then just been emptied.
    const bool hasStone = count > 0;
    hasItemShow->SetActive(hasStone);
    noItemShow->SetActive(!hasStone);
    stoneHand->SetActive(!hasStone && IsStoneWanted());
    OriginalItemIcon->entity->SetActive(hasStone);
    if (hasStone) OriginalItemIcon->sprite = aniIcon->sprite = ItemModule->GetItemIcon(stoneId);
    OriginalItemName->ChangeText(hasStone ? ItemModule->GetItemName(stoneId) : Localized("未选择"));
    OriginalItemCount->ChangeText(Format(Localized("数量：{0}"), count));
}

// ---- what is in it

void MuseumPuzzleGameUIControl::ClickIdentificationState() {
    isMoreIdentificationState = !isMoreIdentificationState;
    ShowMode();
}
void MuseumPuzzleGameUIControl::ShowMode() {
    // The tip names the mode a click would switch to, the button the one in force: in batch mode
    // they read single and batch.
    identificationTipLabel->ChangeText(Localized(isMoreIdentificationState ? "切换鉴定" : "切换批量鉴定"));
    identificationBtnLabel->ChangeText(Localized(isMoreIdentificationState ? "批量鉴定" : "鉴定"));
}
void MuseumPuzzleGameUIControl::ClickCheckOriginalType() {
    if (playingAni) return;
    if (originalItemId.empty()) return TopMiddleMessage::Show("请选择要鉴定的化石");
    ClickOriginalItemClose();
    // Set before the stones are opened, so that OnPropChanged already ignores the changes this
    // causes.
    playingAni = true;
    // Stones are spent and pieces granted here, so stopping the animation early costs none of
    // them.
    newItem = MiniGameModule->IdentifyFossils(originalItemId, isMoreIdentificationState ? StonesAtOnce : 1);
    // StopAni also clears playingAni, without which the bench would stay blocked.
    if (newItem.IsEmpty()) return StopAni();
    newItemIcon->sprite = ItemModule->GetItemIcon(newItem[0]->ItemId);
    clickJumpAniBtn->SetActive(true);
    running = StartRoutine(PlayAni());
}
/// The stone shakes and breaks, and there it lies.
Routine MuseumPuzzleGameUIControl::PlayAni() {
    AudioModule->PlayEffect(AudioKey::Mining_SimpleDig);
    // The shake lasts as long as the wait after it; with the second wait the whole animation takes
    // 2 seconds.
    ShortcutExtensions::TweenShakeRotation(aniIcon->entity, 0.9f, {}, {0, 0, 16}, 14, 90, false);
    co_await Seconds(0.9f);
    AudioModule->PlayEffect(AudioKey::Mining_SimpleDig);
    aniIcon->entity->SetActive(false);
    CheckTween->entity->SetActive(true);
    CheckTween->PlayForward(true);
    co_await Seconds(1.1f);
    OnAniPlayEnd();
}
// Puts the bench at rest from whatever point the animation had reached. It also runs when none is
// playing, as on opening.
void MuseumPuzzleGameUIControl::StopAni() {
    playingAni = false;
    running.Stop();
    // The shake must end before the rotation is reset, or it could tilt the icon again.
    ShortcutExtensions::TweenKill(aniIcon->entity);
    aniIcon->entity->localRotation = {};
    aniIcon->entity->SetActive(true);
    CheckTween->entity->SetActive(false);
    clickJumpAniBtn->SetActive(false);
}
void MuseumPuzzleGameUIControl::OnAniPlayEnd() {
    // Once the animation has ended or been stopped, a further call does nothing, so the rewards
    // are not shown twice.
    if (!playingAni) return;
    StopAni();
    // Makes up for the item changes ignored during the animation, now that playingAni is off.
    Choose(originalItemId);
    CheckShowSelects();
    TreasureRewardWindow::ShowRewards(newItem);
}
