/*
 * Lets the player refill the vitality of one small game, either with its recovery item or with
 * shells. Open stores the game id, then UpdateInfo builds the list of ways, and each entry loads
 * its own count, gain and canUse flag. A click passes through OnClickUse to the selected entry's
 * UseItem, which leads to a count picker or to a confirmation; the step that spends checks
 * vitality once more after the player has answered. Changes of vitality, items and daily exchanges
 * reach the control as events, and its redraws rely on gameId and itemIndex, so Open has to set
 * the game first.
 */
#include "outings/VitalityWindow.h"
#include "config/minigames/VitalityCfg.h"
#include "items/ItemCountWindow.h"
#include "items/ItemModule.h"
#include "items/shop/ShopWindow.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TimeModule.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "util/FloatEx.h"
#include "views/hud/VITUI.h"

DESCRIBE(VitalityItemSelectItemUI, SelectItemUI, selectTip, ownedLabel, gainLabel);
DESCRIBE(VitalityItemSelectUI, BaseGameSelectUIAT);
// The member in brackets may be absent, so Open tests vITUI before using it. The others are used
// without a test.
DESCRIBE(VitalityControl, BaseObject, vitalityItemSelectUI, title, vitMaxLabel, currentVITLabel, nextRecoverVITTime,
    nextRecoverAllVITTime, useItemTipLaber, maxVITLabel, panelVitIcon, share, (vITUI), OnClickUse);

// ---- a way to more

void VitalityItemSelectItemUI::OnLoadData() {
    const auto data = GetIData<VitalityItemSelectData>();
    const string& game = data->gameId;
    // The item branch dereferences the game's recovery item, so it relies on UpdateInfo listing
    // that way only for games that have one.
    itemId = data->isCostShell ? ItemId::Shell : BuiltInGameModule->GetVITRecoveryItem(game)->ItemId;
    const int owned = ItemModule->GetItemCount(itemId);
    SetData(ItemModule->GetItemName(itemId), ItemModule->GetItemIcon(itemId));
    ownedLabel->ChangeText(Format(Localized("有{0}个"), owned));
    gainLabel->ChangeText(Format(
        "+{0}", data->isCostShell ? BuiltInGameModule->GetVITForShells(game) : BuiltInGameModule->GetVITItemRecoveryCount(game)));
    // For shells this only tells that the player owns some, not that they cover the price;
    // OnClickExchangeVIT checks that later.
    canUse = BuiltInGameModule->GetReleaseVitality(game) > 0 && owned > 0;
}

void VitalityItemSelectItemUI::UseItem() {
    const auto data = GetIData<VitalityItemSelectData>();
    const string game = data->gameId;
    // Full vitality is told apart from an empty bag: with 0 missing the player hears that it is
    // full, with 5 missing and 0 owned that no items are left.
    if (!canUse)
        return BuiltInGameModule->GetReleaseVitality(game) != 0 ? OnClickMask() : TopMiddleMessage::Show("当前体力已满！");
    // Shells skip the count picker, since each confirmation buys one exchange. The daily limit
    // comes first, so nobody is asked about a price he can no longer pay today.
    if (data->isCostShell)
        return BuiltInGameModule->IsReachedToDailyExchangeLimit(game) ? TopMiddleMessage::Show("每日兑换次数达到上限！")
                                                                      : OnClickExchangeVIT();
    auto choice = New<ItemCountSelectOpenData>();
    choice->itemId = itemId;
    choice->gameId = game;
    choice->maxCount = BuiltInGameModule->GetVITMaxUseCount(game);
    choice->type = ItemCountSelectType::Vitality;
    // The picker answers later, so the callback holds this entry only weakly. A count of 0 means
    // that nothing was chosen and spends nothing.
    choice->callBack = {Weak(this), [this](int count) {
        if (count) OnUseItem(count);
    }};
    ItemCountSelectWindow::Instance()->Show(choice);
}
void VitalityItemSelectItemUI::OnClickMask() { TopMiddleMessage::Show("暂无剩余道具可以使用！"); }
void VitalityItemSelectItemUI::OnUseItem(int count) {
    // The id is copied, not referenced: if using the item leads to UpdateInfo, the list gets fresh
    // data objects while this method is still running.
    const string game = GetIData<VitalityItemSelectData>()->gameId;
    if (BuiltInGameModule->GetReleaseVitality(game) <= 0)
        return TopMiddleMessage::Show("当前体力已满！");    // it has come by itself meanwhile
    // Vitality may have grown while the picker was open, so the limit is read again: if 5 were
    // chosen but only 3 can still be used, 3 are used.
    BuiltInGameModule->UseRecoveryItem(game, itemId, std::min(count, BuiltInGameModule->GetVITMaxUseCount(game)));
    OnLoadData();
}

void VitalityItemSelectItemUI::OnClickExchangeVIT() {
    const string game = GetIData<VitalityItemSelectData>()->gameId;
    // Too few shells lead to the shop instead of the exchange. Nothing resumes afterwards; the
    // player has to press use again.
    if (!BuiltInGameModule->IsShellEnoughToExchange(game))
        return AlertWindow::Show({.content = Localized("贝壳不足，是否前往商店兑换？", "UI_Shop_NotEnoughShell"),
            .buttonType = AlertButtonType::confirmAndCancel,
            .confirmAction = {nullptr, [] { ShopWindow::ShowBuyShell(); }}});
    // The price shown is handed on to Exchange, which compares it with the price at the time of
    // the answer.
    const int price = BuiltInGameModule->GetDailyVITNeedShell(game);
    AlertWindow::Show({.content = Format(Localized("是否使用{0}贝壳兑换{1}点{2}体力？"), price,
                           BuiltInGameModule->GetVITForShells(game), VitalityCfg::RowOf(game)->GameName),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {Weak(this), [this, price] { Exchange(price); }}});
}
void VitalityItemSelectItemUI::Exchange(int price) {
    const string game = GetIData<VitalityItemSelectData>()->gameId;
    if (BuiltInGameModule->GetReleaseVitality(game) <= 0)
        return TopMiddleMessage::Show("当前体力已满！");                                        // it has come by itself meanwhile
    // The player agreed to one price only. If he confirmed 30 and it is now 10, the question is
    // asked again with 10 and nothing is spent yet.
    if (BuiltInGameModule->GetDailyVITNeedShell(game) != price) return OnClickExchangeVIT();    // a new day has begun meanwhile
    if (!BuiltInGameModule->ExchangeVITByDiamond(game)) return;
    // Reached only after the exchange has succeeded, so a failed one neither touches the daily
    // count nor reports success.
    BuiltInGameModule->SetDailyExchangeVITCount(game, 1);
    OnLoadData();
    TopMiddleMessage::Show("兑换成功！");
}

// ---- the window

void VitalityControl::OnEnable() {
    BaseObject::OnEnable();
    // Each time the window is enabled the first way is selected again; later redraws keep the
    // player's choice through this field.
    itemIndex = 0;
    Listen(BuiltInGameModule->BuiltInGameEvent, BuiltInGameEventName::VITChanged, {this, &VitalityControl::OnVITChanged});
    Listen(BuiltInGameModule->BuiltInGameEvent, BuiltInGameEventName::DailyExchangeVITCount,
        {this, &VitalityControl::CheckSelectTipShow});
    Listen(TimeModule->TimeEvent, TimeEventName::VitalityTimeCountdown, {this, &VitalityControl::OnVitalityTimeCountdown});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &VitalityControl::OnPropChanged});
    Listen(vitalityItemSelectUI->OnChangedIndex, {this, &VitalityControl::OnItemChange});
}
void VitalityControl::Open(Ref<VITParam> param) {
    gameId = param->gameId;
    if (vITUI) vITUI->CheckShow(gameId);
    panelVitIcon->sprite = BuiltInGameModule->GetVITIcon(gameId);
    UpdateInfo();
    // The times must be fetched before UpdateTimeLabel, which takes one off before it shows them:
    // 300 fetched appears as 299.
    InitTimeLabel();
    UpdateTimeLabel();
}
void VitalityControl::UpdateInfo() {
    const string name = VitalityCfg::RowOf(gameId)->VitalityName;
    title->ChangeText(Format(Localized("{0}补充站"), name));
    vitMaxLabel->ChangeText(Format(Localized("{0}已满"), name));
    List<Ref<VitalityItemSelectData>> ways;
    // The item comes first and is left out if the game has none; shells are listed in either case.
    // So the list is never empty and the index below never falls under 0.
    for (bool isCostShell : {false, true}) {
        if (!isCostShell && !BuiltInGameModule->HasVITRecoveryItem(gameId)) continue;
        auto way = ways.Add(New<VitalityItemSelectData>());
        way->gameId = gameId;
        way->isCostShell = isCostShell;
    }
    // Worked out before the list opens, because OnItemChange overwrites itemIndex if opening
    // reports a selection. With index 1 remembered and only shells listed, min(1, 0) selects 0.
    const int chosen = std::min(itemIndex, ways.Count() - 1);
    vitalityItemSelectUI->Open(ways);
    vitalityItemSelectUI->SetSelectIndex(chosen);
    // Called directly as well, so that the tip is renewed even when the selected index has stayed
    // the same.
    OnItemChange(vitalityItemSelectUI->SelectItemAT());
    const int current = BuiltInGameModule->GetCurrentVitality(gameId), most = BuiltInGameModule->GetMaxVIT(gameId);
    currentVITLabel->ChangeText(Format("{0}/{1}", current, most));
    // The casts keep the fraction, as 30 of 120 would be 0 in whole numbers instead of 0.25. A
    // maximum of 0 gives an empty bar instead of a division by zero.
    share->Fill(most > 0 ? float(current) / float(most) : 0);
}

void VitalityControl::OnItemChange(Ref<VitalityItemSelectItemUI> item) {
    if (!item) return;
    itemIndex = item->index;
    const bool isShell = item->GetIData<VitalityItemSelectData>()->isCostShell;
    const int left = isShell ? BuiltInGameModule->GetDailyVITRemainCount(gameId) : 0;
    // Only shells have a daily limit. For the item, left is 0 as well, but means nothing, hence
    // the test of isShell.
    if (isShell && left == 0) return useItemTipLaber->ChangeText(Localized("今日限购次数已达上限"));
    const int cost = isShell ? BuiltInGameModule->GetDailyVITNeedShell(gameId) : 1;
    const int gain = isShell ? BuiltInGameModule->GetVITForShells(gameId) : BuiltInGameModule->GetVITItemRecoveryCount(gameId);
    const string what = isShell ? Localized("贝壳") : BuiltInGameModule->GetVITItemRecoveryItemName(gameId);
    string tip = Format(Localized("消耗<color=#FF0000>{0}</color>{1}可兑换<color=#FF0000>{2}</color>{3}。"), cost, what, gain,
        VitalityCfg::RowOf(gameId)->VitalityName);
    if (isShell) tip += Format(Localized("还可购买<color=#FF0000>{0}</color>次"), left);
    useItemTipLaber->ChangeText(tip);
}
void VitalityControl::CheckSelectTipShow(string) { OnItemChange(vitalityItemSelectUI->SelectItemAT()); }
void VitalityControl::OnVITChanged(string) {
    // Fetches the true times again, which corrects the local countdown; the time labels follow at
    // the next tick.
    InitTimeLabel();
    UpdateInfo();
}
/// He has been to the shop meanwhile.
void VitalityControl::OnPropChanged(string itemId) {
    // Other items do not matter here. The ids compared are those the entries stored in OnLoadData,
    // so shells and the recovery item both count.
    if (vitalityItemSelectUI->GetListAT().Any([&](auto& way) { return way->itemId == itemId; })) UpdateInfo();
}
void VitalityControl::OnClickUse() {
    auto way = vitalityItemSelectUI->SelectItemAT();
    if (way && !AlertWindow::Instance()->IsOpen()) way->UseItem();    // a second tap must not ask again
}

void VitalityControl::InitTimeLabel() {
    nextRecoverTime = float(BuiltInGameModule->GetNextRecoverRemainTime(gameId));
    nextRecoverAllTime = float(BuiltInGameModule->GetNextRecoverAllRemainTime(gameId));
}
void VitalityControl::UpdateTimeLabel() {
    nextRecoverTime -= 1;
    nextRecoverAllTime -= 1;
    // Nothing missing means no recovery to wait for, so both times are blanked and the full label
    // takes their place.
    const bool isFull = BuiltInGameModule->GetReleaseVitality(gameId) <= 0;
    maxVITLabel->SetActive(isFull);
    nextRecoverVITTime->ChangeText(isFull ? "" : Localized("下次恢复：") + FloatEx::ShortTime(nextRecoverTime));
    nextRecoverAllVITTime->ChangeText(isFull ? "" : Localized("全部恢复：") + FloatEx::ShortTime(nextRecoverAllTime));
}
