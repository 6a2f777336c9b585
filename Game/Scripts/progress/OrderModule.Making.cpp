/*
 * Fills a place on the board with a new order: first the goods, then a friend to want them. The
 * goods come from the fixed list of first orders or are drawn from what the level has unlocked.
 * The friend is drawn afterwards, because whoever makes one of the goods is left out. An order
 * that already stands at the place is rewritten in the same object, so whoever still holds it sees
 * the new contents.
 */
#include "animals/AnimalModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "player/PlayerModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "util/ListEx.h"

// New orders: who wants what

static Ref<OrderItemData> Goods(const string& itemId, int count) {
    auto goods = New<OrderItemData>();
    goods->itemId = itemId;
    goods->itemCount = count;
    return goods;
}

/// Whoever makes something does not order it.
static List<string> MakersOf(const List<Ref<OrderItemData>>& goods) {
    List<string> makers;
    for (auto& item : goods)
        for (auto& building : BuildingObjectSceneInfoCfg::Instance()->GetDatasByItemId(item->itemId))
            for (auto& unitId : building->LinkSceneUnit) makers.AddOnce(SceneUnitCfg::Instance()->GetData(unitId)->AnimalId);
    return makers;
}

Ref<NPCOrderSaveData> OrderModule::CheckCreateOrderItemDatas(int index) {
    auto record = OrderDiskData();
    auto order = GetOrder(index);
    const string before = order ? order->npcId : string();
    // One that was sent away keeps its number, so the first orders, which teach the town, come back
    int number = order ? order->buildOrderCount : -1;
    // A negative number asks for a new one: SubmitOrder sets -1 after a delivery, while SendAway
    // leaves the number alone.
    if (number < 0) {
        number = record->buildOrderCount;
        AddBuildOrderCount();
    }
    if (!order) order = New<NPCOrderSaveData>();
    const auto& first = GlobalSettingCfg::Instance()->GetGlobalSettingData()->GetNoviceOrders();
    order->orderItemDatas = number < first.Count()
                                ? first[number].Select([](auto& item) { return Goods(item->ItemId, item->Count); })
                                : CreateOrderItemDatas(PlayerModule->GetLevel(), index);

    const auto known = AnimalModule->GetUnlockAnimalIdentityList(), makers = MakersOf(order->orderItemDatas);
    // The last friend of this very place counts as busy too, so he is not drawn twice in a row
    // unless nobody else is left.
    const auto busy = record->orderSaveDatas.Select([](auto& other) { return other->npcId; });
    auto candidates = NpcCfg::Instance()->ConfigList().Select([](auto& row) { return row->NPCId; }).Where([&](auto& id) {
        return known.Contains(id) && !busy.Contains(id) && !makers.Contains(id);
    });
    Log("已解锁的NPC：{0} 存在订单的NPC：{1} 订单存在道具需要移除的NPC：{2} 可生成的NPC：{3}", Join(known, ","), Join(busy, ","),
        Join(makers, ","), Join(candidates, ","));
    // With no former friend either, npcId stays empty and the place is vacant until CheckOrders
    // tries it again.
    if (candidates.IsEmpty() && !before.empty()) candidates.Add(before);

    // Asked while the order still has its old flag, so a special order is not followed by another
    // one in the same place at once.
    order->isSpecialOrder = CanCreateSpOrder() && !HasSpecialOrder();
    order->npcId = ListEx::GetRandom(candidates);
    order->startTime = order->needTime = 0;
    order->isInCD = order->needRefresh = false;
    order->buildOrderCount = number;
    return order;
}

List<Ref<OrderItemData>> OrderModule::CreateOrderItemDatas(int level, int index) const {
    return CreateOrderItemDatas(level, index < 3 ? index + 1 : Random(1, 5), true, {});
}
List<Ref<OrderItemData>> OrderModule::CreateOrderItemDatas(
    int level, int kinds, bool stack, const List<string>& excludedItems) const {
    static constexpr int PercentNew = 30;
    level = std::max(level - 1, 1);
    auto recipes = BuildingObject_CombineCfg::Instance();
    auto fresh = recipes->GetUnlockItemId(level), older = recipes->GetUnlockItemIds(level);
    // An id must not be in both pools, or it could be drawn once from each.
    for (auto& id : fresh) older.Remove(id);
    ListEx::RemoveAllIn(fresh, excludedItems);
    ListEx::RemoveAllIn(older, excludedItems);

    List<Ref<OrderItemData>> goods;
    string told = "订单构建信息：";
    // When both pools run dry the order gets fewer kinds than asked for.
    while (kinds-- > 0 && !(fresh.IsEmpty() && older.IsEmpty())) {
        // While both pools hold something, 30 draws in 100 go to the newest goods; an empty pool
        // leaves the draw to the other.
        const bool isNew = older.IsEmpty() || (!fresh.IsEmpty() && Random(0, 100) < PercentNew);
        auto& pool = isNew ? fresh : older;
        const string id = pool.TakeAt(Random(0, pool.Count()));
        const bool isCrop = recipes->IsFarmItem(id);
        // Player level 11 counts as 10 here: 10 / 10 * (0.5 to 1.5) + 1 gives 1.5 to 2.5, times 4
        // makes 6 to 10 crops. Levels 1 and 2 both count as 1 and give 4.
        const int count = isCrop ? std::max(1, ToInt((float(level) / 10 * Random(0.5f, 1.5f) + 1) * 4)) : 1;
        told += Format("\nitemId: {0} itemCount: {1} isFarmItem: {2}", id, count, isCrop);
        auto same = stack ? goods.Find([&](auto& item) { return item->itemId == id; }) : nullptr;
        if (same) same->itemCount += count;
        else goods.Add(Goods(id, count));
    }
    Log("{0}", told);
    return goods;
}
