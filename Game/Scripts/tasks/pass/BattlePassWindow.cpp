/*
 * Runs the main window of the season: tabs that switch pages, the experience panel, and the row of
 * levels with their gifts. BattlePassRewardView hands row ids to the list in Refresh, but leaves
 * scrolling and the filling in of gifts to LateUpdate, when the sizes of the list are known.
 * Clicks on gifts go to BattlePassModule, and its events bring the views up to date. The great
 * gift beside the list is chosen from the scroll position.
 */
#include "tasks/pass/BattlePassWindow.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "progress/TutorialModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/BattlePassModule.h"
#include "tasks/pass/BattlePassPurchaseLevelWindow.h"
#include "tasks/pass/BattlePassPurchaseWindow.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIRarityColorSettings.h"

DESCRIBE(BattlePassTabItemUI, PlaySelectItemUI);
DESCRIBE(BattlePassTabUI, BaseGameSelectUIAT);
DESCRIBE(BattlePassExpUIControl, BaseObject, levelLabel, expLabel, weekExpLabel, buyExpLabel, expFill, buyExpBtn, BuyExp);
DESCRIBE(BattlePassRewardItemSelectItemUI, PlaySelectItemUI, frame, canCollectShow, lockShow, collectedShow);
DESCRIBE(BattlePassRewardItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(
    BattlePassRewardSelectItemUI, PlaySelectItemUI, freeRewards, advancedRewards, reached, reachedHalf, present, presentLabel);
DESCRIBE(BattlePassRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(BattlePassRewardView, BaseObject, bigRewardInterval, rewardList, bigReward, freePassLabel, advancedPassLabel,
    buyPassLabel, advancedPassIcon, lockedNote, collectAllBtn, buyPassBtn, OnClickBuyPass, CollectAllRewards);
DESCRIBE(BattlePassUIControl, BaseObject, tabs, pages, seasonName, OnClickDetail);

// ---- experience

void BattlePassExpUIControl::OnEnable() {
    BaseObject::OnEnable();
    for (auto& name : {BattlePassEventName::OnAddExp, BattlePassEventName::OnBuyPass})
        Listen(BattlePassModule->BattlePassEventCenter, name, {this, &BattlePassExpUIControl::Refresh});
    Refresh();
}
void BattlePassExpUIControl::Refresh() {
    const bool isMax = BattlePassModule->CheckLevelIsMax();
    const int exp = BattlePassModule->GetCurrentExp(), whole = BattlePassModule->LevelUpExp();
    levelLabel->ChangeText(BattlePassModule->GetLevel());
    expLabel->ChangeText(isMax ? string() : Format("{0}/{1}", exp, whole));
    // The top level is tested first, so the division is not reached there. Below it, 300 of 1000
    // fills 0.3.
    expFill->Fill(isMax ? 1 : float(exp) / float(whole));
    weekExpLabel->ChangeText(
        Format(Localized("本周经验上限：{0}/{1}"), BattlePassModule->GetWeekExp(), BattlePassModule->MaxWeekExp()));
    buyExpBtn->interactable = !isMax;
    buyExpLabel->ChangeText(isMax ? Localized("已满级") : Localized("买等级", "UI_Pass_BuyLevel"));
}
void BattlePassExpUIControl::BuyExp() {
    if (BattlePassModule->CheckLevelIsMax()) return;
    // Levels cannot be bought either once the week's experience is used up; unlike at the top
    // level, the player is told why.
    if (BattlePassModule->CheckReachedToMaxWeekExp(0)) return TopMiddleMessage::Show("本周经验已达上限！");
    BattlePassPurchaseLevelWindow::Instance()->Show();
}

// ---- gifts

void BattlePassRewardItemSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto item = ItemModule->GetItemVO(IData->reward->ItemId);
    SetData(Text(IData->reward->Count), item->GetIcon());
    frame->sprite = UIRarityColorSettings::GetSlot(item->Rarity);
    canCollectShow->SetActive(BattlePassModule->IsRewardCanCollect(IData->rewardId, IData->rewardIndex));
    lockShow->SetActive(IData->isAdvanced && !BattlePassModule->IsPassEffective());
    collectedShow->SetActive(BattlePassModule->IsRewardCollected(IData->rewardId, IData->rewardIndex) &&
                             BattlePassModule->GetLevel() >= IData->unlockLevel);
}
void BattlePassRewardItemSelectItemUI::OnClick() {
    // Checked before the base class handles the click, so a gift that cannot be taken yet, or has
    // been taken, does not react at all.
    if (!BattlePassModule->IsRewardCanCollect(IData->rewardId, IData->rewardIndex)) return;
    PlaySelectItemUIAT::OnClick();
    BattlePassModule->CollectReward(IData->rewardId, IData->rewardIndex);
}
void BattlePassRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = BattlePassRewardCfg::Instance()->GetData(IData->rewardId);
    const int level = BattlePassModule->GetLevel();
    SetData(Text(row->Level));
    // At level 10, row 9 is fully reached, row 10 is half reached and marked as present, and row
    // 11 shows none of the marks.
    reached->SetActive(row->Level < level);
    reachedHalf->SetActive(row->Level == level);
    present->SetActive(row->Level == level);
    presentLabel->ChangeText(row->Level);
    // Loading a row only notes that its gifts are due. ShowGifts clears the note, so calling it
    // every frame costs almost nothing until the row is loaded again.
    needsGifts = true;
}
void BattlePassRewardSelectItemUI::ShowGifts() {
    if (!std::exchange(needsGifts, false)) return;
    const auto row = BattlePassRewardCfg::Instance()->GetData(IData->rewardId);
    // One counter runs through both lists: the free gift gets 0, the others 1, 2 and so on. The
    // module is asked about gifts by this index, and isAdvanced is derived from it, so the free
    // list has to be shown first.
    int index = 0;
    const auto show = [&](const Ref<BattlePassRewardItemSelectUI>& list, const List<Ref<ItemCount>>& gifts) {
        list->OpenEach(gifts, [&](auto& gift, auto& entry) {
            entry->rewardId = row->RewardId;
            entry->reward = gift;
            entry->unlockLevel = row->Level;
            entry->isAdvanced = index > 0;
            entry->rewardIndex = index++;
        });
    };
    show(freeRewards, {row->FreeReward});
    show(advancedRewards, BattlePassModule->GetAdvancedRewards(*row));
}
void BattlePassRewardSelectUI::ShowRows(const List<Ref<BattlePassRewardVO>>& rows) {
    OpenEach(rows, [](auto& row, auto& entry) { entry->rewardId = row->RewardId; });
}

void BattlePassRewardView::OnEnable() {
    BaseObject::OnEnable();
    const auto& center = BattlePassModule->BattlePassEventCenter;
    // A new pass or level moves the list to the present level; taking a gift leaves it where the
    // player has scrolled.
    for (auto& name : {BattlePassEventName::OnBuyPass, BattlePassEventName::OnLevelUp})
        Listen(center, name, {this, [this] { Refresh(true); }});
    Listen(center, BattlePassEventName::OnCollectReward, {this, [this] { Refresh(false); }});
    openedIn = Frame::count;
    Refresh(true);
}
void BattlePassRewardView::Refresh(bool isScrolling) {
    const auto nameOf = [](const string& id) { return ModuleControl::BattlePassModule->GetBattlePassName(id); };
    const bool hasAdvanced = BattlePassModule->IsPassEffective(), hasTop = BattlePassModule->IsTopPassEffective();
    const string advanced = nameOf(ItemId::BattlePass_Advanced), top = nameOf(ItemId::BattlePass_Top);
    freePassLabel->ChangeText(nameOf(ItemId::BattlePass_Primary));
    advancedPassLabel->ChangeText(hasTop ? top : advanced);
    // Without a pass the button offers the advanced one, with that one the top one, and with the
    // top pass it just bears its name.
    buyPassLabel->ChangeText(hasTop ? top : Format(Localized("解锁{0}"), hasAdvanced ? top : advanced));
    advancedPassIcon->sprite = ItemModule->GetItemIcon(hasTop ? ItemId::BattlePass_Top : ItemId::BattlePass_Advanced);
    lockedNote->SetActive(!hasAdvanced);
    buyPassBtn->SetActive(!hasTop || !hasAdvanced);
    collectAllBtn->SetActive(BattlePassModule->HasCanCollectRewards());
    const auto& rows = BattlePassRewardCfg::Instance()->ConfigList();
    rewardList->ShowRows(rows.Range(0, rows.Count() - 1));    // the last one has its place beside the list
    // No gift has the number 0, so the next ShowBigReward redraws even if the same one is due.
    // Without this, its marks would stay old after a gift was taken.
    lastBigRewardNumber = 0;
    // Joined with or, so that a refresh without scrolling does not cancel one still waiting for
    // LateUpdate.
    needScroll |= isScrolling;
}
/// Once its levels stand in their places, the list goes to the present one; gifts and the great gift follow what can be seen.
void BattlePassRewardView::LateUpdate() {
    const auto levels = rewardList->GetListAT();
    // Opened in frame 100, the view does its first work here in frame 102.
    if (levels.IsEmpty() || Frame::count <= openedIn + 1) return;
    const auto scroll = rewardList->GetComponent<ScrollView>();
    // With 30 levels on a width of 3000 and 600 in sight, each takes 100 and 2400 are hidden.
    const float whole = scroll->content->Size().x, seen = scroll->Viewport()->Size().x, each = whole / float(levels.Count()),
                hidden = std::max(whole - seen, 0.0f);
    // In that example level 13 gives 1200 / 2400, a position of 0.5, which puts it at the left
    // edge. Late levels go past 1 and are clamped to the end. The request is used up even if the
    // whole list fits and nothing has to move.
    if (std::exchange(needScroll, false) && hidden > 0)
        scroll->HorizontalPosition(Clamp01(each * float(BattlePassModule->GetLevel() - 1) / hidden));
    // Read after the scroll above, so the gifts are filled in for the new place. At 0.5 the left
    // edge is 1200, and the entries 12 to 17 overlap the visible part.
    const float left = hidden > 0 ? Clamp01(scroll->HorizontalPosition()) * hidden : 0;
    for (int i = 0; i < levels.Count(); ++i)
        if (float(i + 1) * each > left && float(i) * each < left + seen) levels[i]->ShowGifts();
    // Something hidden also means that the content has a width, by which ShowBigReward divides.
    if (hidden > 0) ShowBigReward();
}
void BattlePassRewardView::ShowBigReward() {
    const auto& rows = BattlePassRewardCfg::Instance()->ConfigList();
    const auto scroll = rewardList->GetComponent<ScrollView>();
    const float whole = scroll->content->Size().x, seen = scroll->Viewport()->Size().x,
                place = Clamp01(scroll->HorizontalPosition());
    const int lastSeen = int((place * (whole - seen) + seen) / whole * float(rewardList->GetListAT().Count()));
    // The next multiple of the interval after the last level in sight: at 0.5 that level is 18,
    // and 18 / 5 + 1 = 4 gives 20. At the end of 30 listed levels 35 is cut to 31, the last row,
    // which the list leaves out. The interval must not be 0.
    const int number = std::min((lastSeen / bigRewardInterval + 1) * bigRewardInterval, rows.Count());
    if (std::exchange(lastBigRewardNumber, number) == number) return;
    bigReward->ShowRows({rows[number - 1]});
    // LateUpdate fills in gifts for the main list only, so this one has to do it itself.
    for (auto& level : bigReward->GetListAT()) level->ShowGifts();
}
void BattlePassRewardView::OnClickBuyPass() { BattlePassPurchaseWindow::Instance()->Show(); }
void BattlePassRewardView::CollectAllRewards() { BattlePassModule->CollectAllRewards(); }

// ---- the window

void BattlePassUIControl::Open() {
    seasonName->ChangeText(BattlePassModule->BattlePassVO()->BattlePassName);
    tabs->OnChangedIndex = {Weak(this), &BattlePassUIControl::OnChangeTab};
    tabs->Open(Action<int>());
    // No page has this index, so selecting the first tab gets past the check in OnChangeTab and
    // sets the pages, yet plays no sound. With 0 left from an earlier opening it would be ignored.
    shownPage = -1;
    tabs->SetSelectIndex(0);
}
void BattlePassUIControl::OnChangeTab(Ref<BattlePassTabItemUI> tab) {
    if (!tab || tab->index == shownPage) return;
    if (shownPage >= 0) AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags);
    shownPage = tab->index;
    for (int i = 0; i < pages.Count(); ++i) pages[i]->SetActive(i == shownPage);
}
void BattlePassUIControl::OnClickDetail() { TutorialModule->OpenTutorialPageSummaryWindow({"BattlePass"}); }
