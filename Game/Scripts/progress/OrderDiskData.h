#pragma once
#include "save/BaseDiskData.h"

struct ItemCount;

/// Goods of an order.
struct OrderItemData : Object {
    string itemId;
    int itemCount = 0;
};

/// An order on the board, or the pause after one that the player did not want.
struct NPCOrderSaveData : Object {
    int index = 0;
    bool isInCD = false, needRefresh = false;
    double startTime = 0, needTime = 0;
};
/// The order that the player keeps an eye on.
struct OrderTrackingTipsData : Object {
    string npcId;
    List<Ref<ItemCount>> itemCounts;
};
struct OrderDiskData : BaseDiskData {
    const List<Ref<NPCOrderSaveData>>& GetNPCOrders() const { return npcOrders; }
    void SaveOrder(int index, const Ref<NPCOrderSaveData>& order) { order->index = index; npcOrders[index] = order; SetDirty(); }
    List<Ref<NPCOrderSaveData>> npcOrders;
    Ref<OrderTrackingTipsData> orderTrackingTipsData;        // none: no order
};
