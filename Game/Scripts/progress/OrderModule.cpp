/*
 * Runs the order board on top of the saved record: opens places by livability, takes deliveries,
 * pays for them and keeps the day's counters. CheckOrders brings the board into shape and is meant
 * to be called again and again; SubmitOrder and SendAway then work on single places by index. A
 * delivery takes the goods, pays, tells the listeners and only then has the place refilled.
 * Orders, counters and tracking live in the record, which is marked dirty on changes, while
 * effects and marks live in the module alone.
 */
#include "progress/OrderModule.h"
#include "account/service/UserModule.h"
#include "animals/AnimalModule.h"
#include "config/items/ItemCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/OrderDiskData.h"
#include "progress/TimeModule.h"
#include "progress/TreasureRewardWindow.h"
#include "tasks/TaskModule.h"
#include "ui/TipsModule.h"
#include "units/UnitModule.h"

SUPPLY(OrderModule);

static Ref<GlobalSettingData> Settings() { return GlobalSettingCfg::Instance()->GetGlobalSettingData(); }

// Effects and marks are not part of the record, so they have to be dropped by hand, or the next
// player would find those of the last one.
void OrderModule::OnPlayerLeft() {
    orderEffects.Clear();
    orderMarks.Clear();
}

// ---- the board

void OrderModule::CheckStartOrders() {
    // Does nothing once the board holds a place, so it can be called repeatedly.
    if (OrderDiskData()->orderSaveDatas.IsEmpty()) CheckOrders();
}

// An empty id is a valid state: it stands for a place that is only shown as the next, or for one
// that found no friend.
static bool IsKnownFriend(const string& npcId) { return !npcId.empty() && NpcCfg::Instance()->HasData(npcId); }
static bool AreKnown(const List<Ref<OrderItemData>>& goods) {
    return !goods.IsEmpty() && goods.All([](auto& item) { return ItemCfg::Instance()->HasData(item->itemId); });
}

// Works in a fixed order: repair or drop the bad places, fill up to the open ones, add the next
// one as a preview, then number them all. With needs of 0, 1000 and 2000 and a livability of 0,
// one place is open and the list has two entries.
List<Ref<NPCOrderSaveData>> OrderModule::CheckOrders() {
    static constexpr int LastPlaceShown = 8;
    auto record = OrderDiskData();
    const auto& needs = Settings()->OrderUnlockByLivability;
    const float livability = float(PlayerModule->GetLivability());
    // The open places are taken to be the first ones, which fits the check of each need below as
    // long as the needs rise.
    const int open = needs.Where([=](float need) { return livability >= need; }).Count();

    const int before = record->orderSaveDatas.Count();

    // A place whose friend or goods are missing, or known to a newer game alone, gets a new order: this one can't tell what it
    // pays. The one that was only shown as the next goes
    for (int i = record->orderSaveDatas.Count() - 1; i >= 0; --i) {
        const auto order = record->orderSaveDatas[i];
        if (IsKnownFriend(order->npcId) && AreKnown(order->orderItemDatas)) continue;
        if (i < open) record->SaveOrder(i, CheckCreateOrderItemDatas(i));
        else record->orderSaveDatas.RemoveAt(i);
    }
    while (record->orderSaveDatas.Count() < open)
        record->orderSaveDatas.Add(CheckCreateOrderItemDatas(record->orderSaveDatas.Count()));
    // The preview is an empty order: no friend and no goods, so it can neither be delivered nor
    // count as waiting.
    if (const int next = record->orderSaveDatas.Count(); next <= LastPlaceShown && next < needs.Count())
        record->orderSaveDatas.Add(New<NPCOrderSaveData>());
    // Derived anew on each call, so a changed livability or a removed place can't leave old values
    // behind.
    for (int i = 0; i < record->orderSaveDatas.Count(); ++i) {
        auto& order = record->orderSaveDatas[i];
        order->index = i;
        order->isUnlock = i < needs.Count() && livability >= needs[i];
        order->needLivability = i < needs.Count() ? optional(needs[i]) : std::nullopt;
    }
    // Taking the preview away and adding it again leaves the count as it was, so merely looking at
    // the board does not mark the record as changed here.
    if (record->orderSaveDatas.Count() != before) record->SetDirty();
    return record->GetOrders();
}
Ref<NPCOrderSaveData> OrderModule::GetOrder(int index) const { return OrderDiskData()->GetOrder(index); }
void OrderModule::ReUpdateOrder_Now(int index) {
    OrderDiskData()->SaveOrder(index, CheckCreateOrderItemDatas(index));
    OrderEvent->PostEvent(OrderEventName::RefreshOrder);
}

List<Ref<ItemCount>> OrderModule::CheckReward(const List<Ref<OrderItemData>>& goods) const {
    return ItemOrderCfg::Instance()->CheckReward(goods);
}
// A special order is doubled before the buff is applied, and its extra reward comes last, neither
// doubled nor buffed: 4 experience and 16 coins become 8 and 32, plus the extra items. The entries
// are replaced by new ones, so those that CheckReward returned are not altered.
List<Ref<ItemCount>> OrderModule::GetPay(const NPCOrderSaveData& order) const {
    auto pay = CheckReward(order.orderItemDatas);
    for (auto& item : pay)
        item = ItemCount::Of(item->ItemId, ItemModule->WithBuff(item->ItemId, item->Count * (order.isSpecialOrder ? 2 : 1)));
    if (order.isSpecialOrder) pay.AddRange(Settings()->SpecialOrderReward);
    return pay;
}

bool OrderModule::SubmitOrder(
    int index, const Ref<Entity>& expTarget, const Ref<Entity>& coinTarget, const Ref<Entity>& shellTarget) {
    const auto order = GetOrder(index);
    // Everything that can refuse comes before the first change; a failed delivery leaves the
    // goods, the counters and the order as they were.
    if (!order || !order->isUnlock || order->isInCD || !CheckIsCompleteBySaveData(order->orderItemDatas)) return false;
    const auto goods = order->orderItemDatas.Select([](auto& item) { return ItemCount::Of(item->itemId, item->itemCount); });
    if (!ItemModule->RemoveItem(goods, CurrencyConsumptionType::OrderCost, order->npcId)) return false;
    AnimalModule->AddFavorability(
        order->npcId, AnimalGlobalSettingCfg::Instance()->AnimalGlobalData->IncreaseFavorability_SubmitOrder);

    auto record = OrderDiskData();
    // Worked out now, while the order still has the delivered goods and its special flag;
    // ReUpdateOrder_Now overwrites both.
    const auto pay = GetPay(*order);
    // Has to be counted before the place is refilled, since CanCreateSpOrder compares this number
    // with the limit.
    if (order->isSpecialOrder) ++record->submitSpecialOrderCount;
    ++record->dailySubmit;
    // Waits in a queue from which GetOrderEffect_Queue takes the oldest first.
    auto effect = orderEffects.Add(New<OrderEffect>());
    effect->npcId = order->npcId;
    effect->rewardItems = pay;
    for (auto& item : pay) {
        // Experience and coins go through SLGModule, everything else through ItemModule. The
        // target only says where the tip appears; with null the reward is paid without one.
        Ref<Entity> target;
        if (item->ItemId == ItemId::Exp) SLGModule->AddExp(item->Count), target = expTarget;
        else if (item->ItemId == ItemId::Coin) SLGModule->AddCoin(item->Count), target = coinTarget;
        else ItemModule->AddItem(item, CurrencySourceType::OrderReward, order->npcId), target = shellTarget;
        if (target) TipsModule->ShowGetItemTips(item, target->Position());
    }
    // Makes the refill below draw a new number. With the old one, a delivered first order would
    // come back with the same goods.
    order->buildOrderCount = -1;
    record->SaveOrder(index, order);
    // The listeners must run before the refill, which rewrites this same object. One that keeps
    // the order for later will find the next friend's in it.
    OrderEvent->PostEvent(OrderEventName::SubmitOrder, order);
    GameStatisticsModule->AddNumber(GameStatisticsKey::Order, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Order, {Value(Ref<Object>(order))});
    ReUpdateOrder_Now(index);
    return true;
}

// ---- how far they are

bool OrderModule::CheckIsCompleteBySaveData(const List<Ref<OrderItemData>>& goods) const {
    // An order without goods is never complete, which keeps an empty place from being delivered
    // for nothing.
    return !goods.IsEmpty() && !goods.Any([](auto& item) { return SLGModule->GetItemCount(item->itemId) < item->itemCount; });
}
// The average of the shares, each capped at 1, so plenty of one thing does not make up for
// another: 3 of 4 and 1 of 2 give (0.75 + 0.5) / 2 = 0.625. A count of 0 is taken as met and is
// not divided by.
float OrderModule::GetOrderProgress(const List<Ref<OrderItemData>>& goods) const {
    float sum = 0;
    for (auto& item : goods)
        sum += item->itemCount > 0 ? std::min(float(SLGModule->GetItemCount(item->itemId)) / float(item->itemCount), 1.0f) : 1;
    return goods.IsEmpty() ? 0 : sum / float(goods.Count());
}
List<Ref<NPCOrderSaveData>> OrderModule::WaitingOrders() const {
    return OrderDiskData()->orderSaveDatas.Where(
        [](auto& order) { return order->isUnlock && !order->isInCD && IsKnownFriend(order->npcId); });
}
int OrderModule::GetHasCompleteCount() const {
    if (!Visitor::user->IsLoginOnline()) return 0;
    return WaitingOrders().Where([this](auto& order) { return CheckIsCompleteBySaveData(order->orderItemDatas); }).Count();
}
// Also true when the open places are vacant, not only when they are cooling down.
bool OrderModule::CheckIsAllInCD() const { return WaitingOrders().IsEmpty(); }
bool OrderModule::HasNeedOrderItem(const string& itemId) const {
    return WaitingOrders().Any(
        [&](auto& order) { return order->orderItemDatas.Any([&](auto& item) { return item->itemId == itemId; }); });
}
// Looks at the whole board, so a special order that was sent away still blocks a second one.
bool OrderModule::HasSpecialOrder() const {
    return OrderDiskData()->orderSaveDatas.Any([](auto& order) { return order->isSpecialOrder; });
}
// The buff's value is the number of special orders that may be delivered until
// ResetSubmitOrderCount; below 1 there are none.
bool OrderModule::CanCreateSpOrder() const {
    const int most = ToInt(BuffModule->GetBuffValueByType(BuffType::SpecialOrder));
    return most >= 1 && OrderDiskData()->submitSpecialOrderCount < most;
}

// ---- those that are sent away, and what every day brings

void OrderModule::SendAway(int index) {
    const auto order = GetOrder(index);
    // An order already cooling is left alone, so a second tap neither restarts the wait nor counts
    // as another one sent away.
    if (!order || !order->isUnlock || order->isInCD) return;
    order->startTime = TimeModule->GetOrderTime();
    // The count is read before it is raised: with a base of 30, the first wait of the day is 30,
    // the second 31, the third 32.
    order->needTime = GetRefreshOrderCount() + GetBaseOrderRefreshCD();
    order->isInCD = true;
    OrderDiskData()->SaveOrder(index, order);
    AddRefreshOrderCount();
}
float OrderModule::GetOrderCD() const { return Settings()->OrderSubmitCD; }
int OrderModule::GetBaseOrderRefreshCD() const { return Settings()->OrderRefreshCD->GetRandomCD(); }

// The counters are fields of the record; writing them through here is what marks it as changed.
static void Set(int& counter, int value) {
    counter = value;
    BaseModule::OrderDiskData()->SetDirty();
}
void OrderModule::AddRefreshOrderCount() { Set(OrderDiskData()->refreshByDay, GetRefreshOrderCount() + 1); }
int OrderModule::GetRefreshOrderCount() const { return OrderDiskData()->refreshByDay; }
void OrderModule::ResetRefreshOrderCount() { Set(OrderDiskData()->refreshByDay, 0); }
int OrderModule::GetDailySubmitOrderCount() const { return OrderDiskData()->dailySubmit; }
void OrderModule::ResetDailySubmitOrderCount() { Set(OrderDiskData()->dailySubmit, 0); }
/// Yesterday's gifts that nobody has come to take.
void OrderModule::TakeWhatIsLeft() {
    List<Ref<ItemCount>> left;
    for (auto& [need, gift] : Settings()->GetDailyOrderGifts()) {
        // A present is known by the text of the number of orders it needs, the same id that the
        // window uses. It is marked as taken before it is handed over.
        if (GetDailySubmitOrderCount() < need || IsCollectReward(Text(need))) continue;
        CollectReward(Text(need));
        left.AddRange(gift);
    }
    ItemModule->AddItem(left, CurrencySourceType::OrderReward);
    TreasureRewardWindow::ShowLeft(left);
}
void OrderModule::ResetDailyOrder() {
    // Must come first: it reads the delivery count and the list of taken presents, and both are
    // emptied below.
    TakeWhatIsLeft();
    OrderDiskData()->submitOrderRewardIds.Clear();
    ResetRefreshOrderCount();
    ResetDailySubmitOrderCount();
    OrderEvent->PostEvent(OrderEventName::RefreshOrder);
}
// The limit of special orders has a reset of its own; ResetDailyOrder does not touch it.
void OrderModule::ResetSubmitOrderCount() { Set(OrderDiskData()->submitSpecialOrderCount, 0); }
int OrderModule::GetBuildOrderCount() const { return OrderDiskData()->buildOrderCount; }
void OrderModule::AddBuildOrderCount() { Set(OrderDiskData()->buildOrderCount, GetBuildOrderCount() + 1); }

List<int> OrderModule::CollectRewardCounts() const { return Settings()->GetCollectRewardCounts(); }
bool OrderModule::IsCollectReward(const string& stepId) const { return OrderDiskData()->IsCollectReward(stepId); }
// Only marks the present and tells the listeners. Adding the items is up to the caller.
void OrderModule::CollectReward(const string& stepId) {
    OrderDiskData()->CollectReward(stepId);
    OrderEvent->PostEvent(OrderEventName::CollectReward);
}
int OrderModule::GetHasCollectRewardCount() const {
    return CollectRewardCounts()
        .Where([this](int need) {
        return GetDailySubmitOrderCount() >= need && !IsCollectReward(Text(need));
    }).Count();
}

void OrderModule::SetOrderTrackingTipsData(const Ref<OrderTrackingTipsData>& data) {
    OrderDiskData()->SetOrderTrackingTipsData(data);
}
Ref<OrderTrackingTipsData> OrderModule::GetOrderTrackingTipsData() const { return OrderDiskData()->orderTrackingTipsData; }

// ---- friends who come for their goods

void OrderModule::AddOrderMark(const string& unitId) {
    orderMarks.Add(unitId);
    OrderEvent->PostEvent(OrderEventName::OrderMarkChanged, unitId);
}
void OrderModule::RemoveOrderMark(const string& unitId) {
    orderMarks.Remove(unitId);
    OrderEvent->PostEvent(OrderEventName::OrderMarkChanged, unitId);
}
bool OrderModule::HasBuildingOrder(const string& buildingObjectId) const {
    return BuildingObjectSceneInfoCfg::Instance()->GetLinkNpcs(buildingObjectId).Any([this](auto& unitId) {
        return HasOrderMark(unitId);
    });
}
// A marked friend is enough. Without one, the units linked to the building are looked through,
// provided the general unlock check passes.
bool OrderModule::HasBuildingNPCTask(const string& buildingObjectId) const {
    if (HasBuildingOrder(buildingObjectId)) return true;
    return UnitModule->IsUnlockUnitCheck({}) &&
           BuildingObjectSceneInfoCfg::Instance()->GetLinkNpcs(buildingObjectId).Any([](auto& unitId) {
        return UnitModule->HasUnlcokingUnitActive(unitId);
    });
}
