#pragma once
#include "save/BaseDiskData.h"

struct ItemCount;

/// Goods of an order.
struct OrderItemData : Object {
    string itemId;
    int itemCount = 0;
};
/// A place on the board: a friend's wish, the pause after one that the player did not want, or a place that is still to open.
struct NPCOrderSaveData : Object {
    string NPCName() const;    // of the friend as he looks now
    string npcId;
    int buildOrderCount = 0;    // the how many-th order of this town it is; -1: it has been delivered
    List<Ref<OrderItemData>> orderItemDatas;
    double startTime = 0, needTime = 0;    // of the pause
    bool isInCD = false, needRefresh = false;
    int index = 0;
    bool isUnlock = true;
    optional<float> needLivability;    // to open it
    bool isSpecialOrder = false;       // pays double
};

/// The order that the player keeps an eye on.
struct OrderTrackingTipsData : Object {
    string npcId;
    List<Ref<ItemCount>> itemCounts;
};

struct OrderDiskData : BaseDiskData {
    Ref<NPCOrderSaveData> GetOrder(int index) const {
        return index >= 0 && index < orderSaveDatas.Count() ? orderSaveDatas[index] : nullptr;
    }
    List<Ref<NPCOrderSaveData>> GetOrders() const { return orderSaveDatas; }
    void SaveOrders(const List<Ref<NPCOrderSaveData>>& orders);
    void SaveOrder(int index, const Ref<NPCOrderSaveData>& order);
    bool IsCollectReward(const string& id) const { return submitOrderRewardIds.Contains(id); }
    void CollectReward(const string& id) {
        if (submitOrderRewardIds.AddOnce(id)) SetDirty();
    }
    void SetOrderTrackingTipsData(const Ref<OrderTrackingTipsData>& data);

    List<Ref<NPCOrderSaveData>> orderSaveDatas;
    Ref<OrderTrackingTipsData> orderTrackingTipsData;
    int submitSpecialOrderCount = 0;          // today
    int buildOrderCount = 0;                  // in the life of the town
    int refreshByDay = 0, dailySubmit = 0;    // sent away and delivered today
    List<string> submitOrderRewardIds;        // today's presents that have been taken
};
