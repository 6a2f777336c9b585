/*
 * Shows the board and turns taps into calls to OrderModule. The cards hold only the index of a
 * place and read the order afresh each time, since orders are rewritten in place. UpdateDatas
 * builds everything and picks the best card, UpdateShowDatas rebuilds but keeps the choice, and
 * UpdateShowInfo fills the details of the chosen order. Events from orders, items and buffs are
 * gathered into one update in the next frame. Deliveries are spaced by a rest that starts at
 * submitTime and is drawn as a bar filling up.
 */
#include "progress/OrderWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "animals/gifts/AnimalFavorabilityWindow.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/DialogueCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "core/Whim.h"
#include "flow/BehaviorActionModule.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "localization/LocalizationManager.h"
#include "production/SLGModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "progress/TimeModule.h"
#include "progress/TreasureRewardWindow.h"
#include "progress/TutorialModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/ProgressBarUI.h"
#include "tweens/VokPlayTween.h"
#include "ui/TopMiddleMessage.h"
#include "ui/messages/PropDowningTip.h"
#include "ui/widgets/SecondTap.h"
#include "ui/widgets/TimeCountdownUI.h"
#include "units/MessageModule.h"
#include "util/Glide.h"
#include "util/ListEx.h"

DESCRIBE(NPCOrderSelectItemUI, PlaySelectItemUI, npcPanel, completeBackground, specialOrderTip, coolingPanel, lockTip,
    orderProgress, timeCountdownUI, progressBarUI, livabilityLabel);
DESCRIBE(NPCOrderSelectUI, BaseGameSelectUIAT);
DESCRIBE(OrderItemSelectItemUI, PlaySelectItemUI);
DESCRIBE(OrderItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(OrderRewardSelectItemUI, PlaySelectItemUI);
DESCRIBE(OrderRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(EverydayRewardSelectItemUI, PlaySelectItemUI, present, canGetTip, collectedMark, nextTip, countText);
DESCRIBE(EverydayRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(NPCOrderUI, BaseObject, npcOrderSelectUI, orderItemSelectUI, orderRewardSelectUI, everydayRewardSelectUI, npcOrderTitle,
    everydayRewardNumber, levelLabel, favorability, tracking, trackingOrderMask, thanks, emptyTip, npcFace, hearts, progressBar,
    everydayRewardLoading, nextLevelProcess, submitBtn, updateBtn, ClickSubmitOrder, ClickUpdateOrder, OnClickTrackingOrder,
    OnCancelTrackingOrder, ClickOpenAnimalFavorabilityWindow);

// ---- a place on the board

Ref<NPCOrderSaveData> NPCOrderSelectData::OrderSaveData() const { return ModuleControl::OrderModule->GetOrder(orderIndex); }

void NPCOrderSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    // Held weakly, so the countdown does not keep the card alive.
    timeCountdownUI->owner = {Weak(this), &NPCOrderSelectItemUI::UpdateCountdown};
    Listen(SLGModule->SLGEventCenter, SLGEventName::NPCOrderTimeEnd, {this, &NPCOrderSelectItemUI::OnTimeEnd});
}
// All cards hear the event; each reacts to its own place only, and one that was not filled yet has
// no IData.
void NPCOrderSelectItemUI::OnTimeEnd(Ref<NPCOrderSaveData> order) {
    if (IData && order->index == IData->orderIndex) OnLoadData();
}
// The one condition for choosing a card and, through Chosen, for delivering, sending away and
// tracking.
bool NPCOrderSelectItemUI::Interactable() const {
    const auto order = IData ? IData->OrderSaveData() : nullptr;
    return order && order->isUnlock && !order->isInCD && !order->npcId.empty() && PlaySelectItemUIAT::Interactable();
}
// A card is in one of three states: locked, cooling or waiting. An open place that found no friend
// has nothing to count down, but is shown like a cooling one with no time left.
void NPCOrderSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto order = IData->OrderSaveData();
    const bool isOpen = order && order->isUnlock, isWaiting = isOpen && !order->isInCD && !order->npcId.empty();
    lockTip->SetActive(!isOpen);
    npcPanel->SetActive(isWaiting);
    coolingPanel->SetActive(isOpen && !isWaiting);
    if (!isOpen)
        return livabilityLabel->ChangeText(
            GlobalSettingCfg::Instance()->GetGlobalSettingData()->OrderUnlockByLivability[IData->orderIndex]);
    // Friend and goods are not read for such a place; it may have none.
    if (!isWaiting) return UpdateCountdown();
    const auto npc = NpcCfg::Instance()->GetData(order->npcId);
    SetData(npc->NPCName, npc->GetIcon());
    specialOrderTip->SetActive(order->isSpecialOrder);
    completeBackground->SetActive(OrderModule->CheckIsCompleteBySaveData(order->orderItemDatas));
    orderProgress->fill = OrderModule->GetOrderProgress(order->orderItemDatas);
}
void NPCOrderSelectItemUI::UpdateCountdown() {
    const auto order = IData->OrderSaveData();
    const double left =
        order && order->isInCD ? std::max(0.0, double(TimeModule->GetTimeRemainder(order->startTime, order->needTime))) : 0;
    timeCountdownUI->SetTimeRemainderTime(left);
    // Skipped at 0: a vacant place has no waiting time to measure a share against.
    if (left > 0) progressBarUI->SetData(ProgressBarData::Of({}, order->needTime, left));
}

void OrderRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(Format("x{0}", IData->itemCount), ItemCfg::Instance()->GetData(IData->itemId)->GetIcon());
}

// ---- a present of the day

bool EverydayRewardSelectItemUI::IsReached() const {
    return OrderModule->GetDailySubmitOrderCount() >= IData->needSubmitOrderCount;
}
bool EverydayRewardSelectItemUI::CanCollect() const {
    return IsReached() && !OrderModule->IsCollectReward(IData->submitOrderRewardId);
}
void EverydayRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const int left = IData->needSubmitOrderCount - OrderModule->GetDailySubmitOrderCount();
    countText->ChangeText(IData->needSubmitOrderCount);
    collectedMark->SetActive(IsReached() && !CanCollect());
    canGetTip->SetActive(CanCollect());
    // Shown for the last five deliveries before the present: with 10 needed it appears at 5
    // delivered and goes at 10.
    nextTip->SetActive(left >= 1 && left <= 5);
    if (CanCollect()) return present->PlayForward();
    // Back to the resting pose, or a present just taken would stop in the middle of its motion.
    present->Stop();
    present->SetupToBeginning();
}
void EverydayRewardSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    if (!CanCollect()) return;
    OrderModule->CollectReward(IData->submitOrderRewardId);    // first: a second tap finds it taken
    // The lambda takes its own copy, because the reward window may open later, when the card holds
    // other data.
    const auto rewards = IData->itemCounts;
    // Booked before anything is shown, so the reward does not depend on the queued window being
    // opened.
    ItemModule->AddItem(rewards, CurrencySourceType::OrderReward);
    CheckActionList::AddAction(
        CheckActionKey::TaskList, {nullptr, [rewards](CheckActionEnd end) { TreasureRewardWindow::ShowRewards(rewards, end); }});
    // IsReached is still true but CanCollect no longer, so the card changes to its collected mark.
    OnLoadData();
}
// Holding a finger on a present shows what is inside. One that can be taken shows no preview,
// since the same tap collects it.
void EverydayRewardSelectItemUI::OnPointerDownHandle(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnPointerDownHandle(event);
    const auto tip = PropDowningTip::Instance();
    if (!tip || CanCollect()) return;
    tip->ShowPropsTip(IData->itemCounts, entity->Position());
    isPreviewing = true;
}
void EverydayRewardSelectItemUI::OnPointerUpHandle(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnPointerUpHandle(event);
    HidePreview();
}
void EverydayRewardSelectItemUI::OnDisable() {
    PlaySelectItemUIAT::OnDisable();
    HidePreview();    // its window has closed under the finger
}
void EverydayRewardSelectItemUI::HidePreview() {
    // The flag belongs to the card that opened the tip. Release and disabling may both come here,
    // but only the first closes it, and a card that opened none leaves another's tip alone.
    if (!std::exchange(isPreviewing, false)) return;
    if (auto tip = PropDowningTip::Instance()) tip->CloseTip();
}

// ---- the window

void NPCOrderUI::OnEnable() {
    BaseObject::OnEnable();
    // A flag left over with no callback pending would make UpdateLater return early each time, and
    // the lists would stop following.
    willUpdate = false;
    Listen(OrderModule->OrderEvent, OrderEventName::SubmitOrder, {this, [this](auto&&) { UpdateLater(); }});
    Listen(OrderModule->OrderEvent, OrderEventName::RefreshOrder, {this, &NPCOrderUI::UpdateLater});    // also a new day
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](auto&&) { UpdateLater(); }});
    Listen(
        BuffModule->BuffEventCenter, BuffEventName::OnBuffChanged, {this, &NPCOrderUI::UpdateLater});    // they pay more or less
    Listen(SLGModule->SLGEventCenter, SLGEventName::NPCOrderTimeEnd, {this, &NPCOrderUI::OnTimeEnd});
}
// The board is built before the tutorials are touched, so they find the cards in place. The
// tutorial for finding the board ends before the one about it begins.
void NPCOrderUI::Open() {
    UpdateDatas();
    InputControlModule->RemoveLastBuildingObject(BuildingObjectId::Order);    // he has found back to it by himself
    if (!TutorialModule->CheckIsFinished(TutorialId::Tutorial_Deliver))
        TutorialModule->SkipTutorial(TutorialId::Tutorial_Deliver);    // he has found it
    TutorialModule->EnterTutorial(TutorialId::Tutorial_Order);
}
void NPCOrderUI::Closed() {
    Whim whim;
    // The list is emptied as it is read, so each delivery is thanked for once and not again the
    // next time the window closes.
    for (auto& unitId : std::exchange(gladFriends, {}))
        if (const auto thanks = DialogueCfg::Instance()->ConfigList().Where(
                [start = "Thanks_" + unitId + "_"](auto& row) { return row->DialogueId.starts_with(start); });
            !thanks.IsEmpty())
            MessageModule->ShowSceneUnitTalk(unitId, ListEx::GetRandom(thanks)->DialogueId);
}
/// A delivery changes many items at once: the lists follow in one step.
void NPCOrderUI::UpdateLater() {
    // The first call sets the flag and books the next frame; the others of the same frame find it
    // set and leave.
    if (std::exchange(willUpdate, true)) return;
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        // By then the window may be gone or closed: the weak reference covers the one, the active
        // check the other.
        if (std::exchange(willUpdate, false) && IsActiveAndEnabled()) UpdateShowDatas();
    }});
}
/// A new order where the player looks, or where nobody else waited.
void NPCOrderUI::OnTimeEnd(Ref<NPCOrderSaveData> order) {
    if (const int chosen = npcOrderSelectUI->SelectIndex(); chosen < 0 || chosen == order->index)
        npcOrderSelectUI->SetSelectIndex(order->index);
}

// Picks the first friend whose goods are complete, otherwise the first who waits, otherwise place
// 0. Used when opening and after a delivery; the updates from events go to UpdateShowDatas so that
// they don't move the player's choice.
void NPCOrderUI::UpdateDatas() {
    UpdateShowDatas();
    UpdateProgressBar();
    const auto cards = npcOrderSelectUI->GetInteractableListAT();
    const auto ready = cards.Find(
        [](auto& card) { return OrderModule->CheckIsCompleteBySaveData(card->GetIData()->OrderSaveData()->orderItemDatas); });
    npcOrderSelectUI->SetSelectIndex(ready ? ready->index : cards.IsEmpty() ? 0 : cards[0]->index);
}
void NPCOrderUI::UpdateShowDatas() {
    // Remembered because the list is opened anew below; without putting it back, each change of an
    // item could lose the choice.
    const int chosen = npcOrderSelectUI->SelectIndex();
    // Set before the list is opened, so the selection that follows already fills in the details.
    npcOrderSelectUI->OnChangedSelectHandle = {Weak(this), [this](int) { UpdateShowInfo(); }};
    const auto settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    List<Ref<NPCOrderSelectData>> cards;    // also for the places that open later
    // CheckOrders does more than count: it opens and fills places, so it has to run before the
    // cards read their orders.
    for (int i = 0, count = std::max(OrderModule->CheckOrders().Count(), settings->OrderUnlockByLivability.Count()); i < count;
        ++i)
        cards.Add(New<NPCOrderSelectData>())->orderIndex = i;
    npcOrderSelectUI->Open(cards);
    npcOrderSelectUI->SetSelectIndex(chosen);

    const auto steps = settings->GetDailyOrderGifts();
    everydayRewardSelectUI->OpenEach(steps, [](auto& step, auto& gift) {
        // The id must be the text of the number, as OrderModule checks and marks presents by that
        // same text.
        gift->submitOrderRewardId = Text(step.first);
        gift->needSubmitOrderCount = step.first;
        gift->itemCounts = step.second;
    });
    const int delivered = OrderModule->GetDailySubmitOrderCount();
    int left = 0;
    for (auto& [need, rewards] : steps)
        if (left == 0) left = std::max(0, need - delivered);
    everydayRewardLoading->fill = Clamp01(float(delivered) / float(settings->DailyRewardsNeedNumber3));
    everydayRewardNumber->ChangeText(left);
    everydayRewardNumber->entity->Parent()->SetActive(left > 0);

    const auto next = AnimalFavorabilityBonusCfg::Instance()->GetNextLevel(AnimalModule->FavorabilityLevel());
    levelLabel->ChangeText(Format(Localized("{0}级"), AnimalModule->FavorabilityLevel()));
    // No next level means the highest is reached, and the bar is full.
    nextLevelProcess->fill = next ? Clamp01(AnimalModule->FavorabilityCount() / float(next->NeedHeartCount)) : 1;
}

// Null unless the chosen card can be used right now, so the button handlers need no checks of
// their own for locked, cooling or vacant places.
Ref<NPCOrderSaveData> NPCOrderUI::Chosen() const {
    const auto card = npcOrderSelectUI->SelectItemAT();
    return card && card->Interactable() ? card->GetIData()->OrderSaveData() : nullptr;
}
// Copes with no card, a locked place, a vacant one and a cooling one. The first three show the
// empty tip; a cooling order keeps its details but its buttons are off.
void NPCOrderUI::UpdateShowInfo() {
    const auto card = npcOrderSelectUI->SelectItemAT();
    auto order = card ? card->GetIData()->OrderSaveData() : nullptr;
    const bool isLocked = card && !(order && order->isUnlock);
    emptyTip->GetComponent<LocalizationLabel>()->ChangeText(
        !isLocked
            ? Localized("下一位朋友正在路上。", "UI_Order_OnTheWay")
            : Format(Localized("宜居度到{0}，这里就多一位朋友。"),
                  GlobalSettingCfg::Instance()->GetGlobalSettingData()->OrderUnlockByLivability[card->GetIData()->orderIndex]));
    // From here on a vacant place is treated as no order, and the empty lists below clear what the
    // last choice has shown.
    if (order && order->npcId.empty()) order = nullptr;
    const auto goods = order ? order->orderItemDatas : List<Ref<OrderItemData>>();
    orderItemSelectUI->OpenEach(goods, [](auto& item, auto& entry) {
        entry->itemId = item->itemId;
        entry->itemCount = item->itemCount;
    });
    // The same GetPay that SubmitOrder pays by, so special orders and buffs are included in what
    // is shown.
    orderRewardSelectUI->OpenEach(order ? OrderModule->GetPay(*order) : List<Ref<ItemCount>>(), [](auto& item, auto& entry) {
        entry->itemId = item->ItemId;
        entry->itemCount = item->Count;
    });
    for (auto& part :
        std::initializer_list<Ref<Entity>>{favorability, tracking, thanks, submitBtn->entity, updateBtn->entity, npcFace->entity})
        part->SetActive(bool(order));
    emptyTip->SetActive(!order);
    const auto npc = order ? NpcCfg::Instance()->GetData(order->npcId) : nullptr;
    npcOrderTitle->ChangeText(npc ? Format(Localized("{0}的订单"), npc->NPCName) : string());
    if (npc) npcFace->sprite = npc->GetIcon();
    if (auto animal = npc ? AnimalModule->GetAnimalData(npc->GetSceneUnitVO()->SceneUnitId) : nullptr)
        hearts->fill = animal->favorabilityExp / AnimData::FavorabilityLevelMaxNeedExp();
    const bool canDeliver = bool(Chosen());
    submitBtn->interactable = updateBtn->interactable = canDeliver;
    // During the rest the running glide owns the bar; writing here would make it jump.
    if (!IsInSubmitCD()) progressBar->fill = canDeliver ? 1 : 0;
    const auto tracked = OrderModule->GetOrderTrackingTipsData();
    trackingOrderMask->SetActive(order && tracked && tracked->npcId == order->npcId);
}

// ---- delivering

bool NPCOrderUI::IsInSubmitCD() const {
    const double rested = TimeModule->GetOrderTime() - submitTime;
    // A negative time means the clock now stands before the last delivery. It counts as rested, or
    // the button could stay blocked until the clock caught up.
    return rested >= 0 && rested < OrderModule->GetOrderCD();
}
/// The colour runs back into the button, also if the window was closed meanwhile.
void NPCOrderUI::UpdateProgressBar() {
    // An older glide would go on writing to the same bar beside the new one.
    Glide::KillAll(this);
    const Action<> rested = {Weak(this), [this] { progressBar->fill = Chosen() ? 1 : 0; }};
    if (!IsInSubmitCD()) return rested();
    // The bar starts where the rest already is: with 4 of 10 seconds gone it begins at 0.4 and
    // takes 6 more. That only fits the clock if it runs linearly.
    const float whole = OrderModule->GetOrderCD(), done = float(TimeModule->GetOrderTime() - submitTime);
    Log("currentTime: {0} submitTime: {1} Duration: {2}", TimeModule->GetOrderTime(), submitTime, whole);
    Glide::Start(this, done / whole, 1, whole - done, {Weak(this), [this](float share) { progressBar->fill = share; }}, rested,
        {.ease = GlideEase::Linear});
}
// Tracking is known by the friend, so one kept for somebody else stays.
void NPCOrderUI::ForgetTracking(const NPCOrderSaveData& order) {
    const auto tracked = OrderModule->GetOrderTrackingTipsData();
    if (tracked && tracked->npcId == order.npcId) OrderModule->ResetOrderTrackingTipsData();
}

void NPCOrderUI::ClickSubmitOrder() {
    const auto order = Chosen();
    if (!order || IsInSubmitCD()) return;
    // Asked for the whole order at once, so the offer lists all that is lacking and SubmitOrder is
    // not tried in vain.
    const auto missing = ItemModule->GetMissing(
        order->orderItemDatas.Select([](auto& item) { return ItemCount::Of(item->itemId, item->itemCount); }));
    if (!missing.IsEmpty()) {
        auto offer = New<RequiredItemOpenData>();
        offer->needProp = missing;
        return ItemModule->ShowRequiredItemWindow(offer);
    }
    // Finds the entry on screen from which a reward's tip should rise. A reward that is not in the
    // list gives null, and then no tip is shown.
    const auto placeOf = [this](const string& itemId) {
        const auto entry = orderRewardSelectUI->GetListAT().Find([&](auto& item) { return item->GetIData()->itemId == itemId; });
        return entry ? Ref<Entity>(entry->entity) : nullptr;
    };
    // Compared with the count afterwards, to play the second sound only if this delivery has made
    // a present ready.
    const int presents = OrderModule->GetHasCollectRewardCount();
    const auto npc = NpcCfg::Instance()->GetData(order->npcId);    // the place is another friend's afterwards
    // Before the delivery, because that puts the next friend's id into this same order and the
    // comparison would miss.
    ForgetTracking(*order);
    if (!OrderModule->SubmitOrder(order->index, placeOf(ItemId::Exp), placeOf(ItemId::Coin), placeOf(ItemId::Shell))) return;
    // Set before UpdateDatas, which starts the bar from it.
    submitTime = TimeModule->GetOrderTime();
    gladFriends.AddOnce(npc->GetSceneUnitVO()->SceneUnitId);
    AudioModule->PlayEffect(AudioKey::Effect_Delivery);
    if (OrderModule->GetHasCollectRewardCount() > presents) AudioModule->PlayEffect(AudioKey::Effect_Unlock);
    UpdateDatas();
}
void NPCOrderUI::ClickUpdateOrder() {
    const auto order = Chosen();
    if (!order || SecondTap::Is()) return;
    SecondTap::Expect();    // the next friend comes under the finger
    // The place is needed for the card and for where to look next; the card list is built in the
    // order of the places, so the index fits both.
    const int index = order->index;
    OrderModule->SendAway(index);
    // May follow SendAway, which leaves the friend's id in the order until the wait is over.
    ForgetTracking(*order);
    // SendAway posts no event of its own, so the card is told directly to show its countdown.
    npcOrderSelectUI->GetListAT()[index]->OnLoadData();
    // With nobody waiting there is no card to move to, so the choice is reset; otherwise the
    // search starts at the place after this one.
    if (OrderModule->CheckIsAllInCD()) npcOrderSelectUI->ResetIndex();
    else npcOrderSelectUI->InteractableLoopIndex(index + 1);
    AudioModule->PlayEffect(AudioKey::Effect_Refresh);
    Log("今天已刷新 {0} 次订单", OrderModule->GetRefreshOrderCount());
}

// ---- keeping an eye on one

void NPCOrderUI::OnClickTrackingOrder() {
    const auto order = Chosen();
    if (!order) return;
    auto tracked = New<OrderTrackingTipsData>();
    tracked->npcId = order->npcId;
    // New entries rather than the order's own, so what is tracked keeps its goods and amounts when
    // the order is rewritten.
    tracked->itemCounts = order->orderItemDatas.Select([](auto& item) { return ItemCount::Of(item->itemId, item->itemCount); });
    OrderModule->SetOrderTrackingTipsData(tracked);
    trackingOrderMask->SetActive(true);
    TopMiddleMessage::Show(Format(Localized("开始追踪{0}的订单需求！"), NpcCfg::Instance()->GetData(order->npcId)->NPCName));
}
void NPCOrderUI::OnCancelTrackingOrder() {
    OrderModule->ResetOrderTrackingTipsData();
    trackingOrderMask->SetActive(false);
    TopMiddleMessage::Show("已取消订单需求追踪");
}
void NPCOrderUI::ClickOpenAnimalFavorabilityWindow() { AnimalFavorabilityWindow::Instance()->Show(); }
