#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct ItemCount;
struct NPCOrderSaveData;
struct OrderItemData;
struct OrderTrackingTipsData;

struct OrderEventName {
    static constexpr Event<Ref<NPCOrderSaveData>> SubmitOrder = "SubmitOrder", HasCompletedOrder = "HasCompletedOrder";
    static constexpr Event<> RefreshOrder = "RefreshOrder", CollectReward = "CollectReward", HideTracking = "HideTracking";
    static constexpr Event<string> OrderMarkChanged = "OrderMarkChanged";    // a friend
};

/// What a delivered order has paid: the friend throws it up when he comes for his goods.
struct OrderEffect : Object {
    string npcId;
    List<Ref<ItemCount>> rewardItems;
};

/// The friends' orders. Each open place of the board has one; a delivered one makes room for the next at once.
struct OrderModule : BaseModule {
    void OnPlayerLeft() override;

    // The board
    void CheckStartOrders();                      // with the first building
    List<Ref<NPCOrderSaveData>> CheckOrders();    // opens places and fills them; the last one may be the next to open
    Ref<NPCOrderSaveData> GetOrder(int index) const;
    void ReUpdateOrder_Now(int index);
    bool SubmitOrder(int index, const Ref<Entity>& expTarget, const Ref<Entity>& coinTarget,
        const Ref<Entity>& shellTarget);    // false: goods are missing
    List<Ref<ItemCount>> CheckReward(const List<Ref<OrderItemData>>& goods) const;
    List<Ref<ItemCount>> GetPay(const NPCOrderSaveData& order) const;    // the same with what buffs and a special one add
    bool CheckIsCompleteBySaveData(const List<Ref<OrderItemData>>& goods) const;
    float GetOrderProgress(const List<Ref<OrderItemData>>& goods) const;
    bool CheckHasComplete() const { return GetHasCompleteCount() > 0; }
    int GetHasCompleteCount() const;
    bool CheckIsAllInCD() const;    // nobody waits for his goods
    bool HasNeedOrderItem(const string& itemId) const;
    bool HasSpecialOrder() const;
    bool CanCreateSpOrder() const;
    List<Ref<NPCOrderSaveData>> WaitingOrders() const;    // whose friends wait for their goods
    void PostEventOnOrderCompleted(const Ref<NPCOrderSaveData>& order) {
        OrderEvent->PostEvent(OrderEventName::HasCompletedOrder, order);
    }

    // New ones: OrderModule.Making.cpp
    Ref<NPCOrderSaveData> CheckCreateOrderItemDatas(int index);
    List<Ref<OrderItemData>> CreateOrderItemDatas(int level, int index) const;
    List<Ref<OrderItemData>> CreateOrderItemDatas(int level, int kinds, bool stack, const List<string>& excludedItems) const;

    // Those that are sent away, and what every day brings
    void SendAway(int index);
    float GetOrderCD() const;    // seconds between two deliveries
    int GetBaseOrderRefreshCD() const;
    void AddRefreshOrderCount();
    int GetRefreshOrderCount() const;
    void ResetRefreshOrderCount();
    int GetDailySubmitOrderCount() const;
    void ResetDailySubmitOrderCount();
    void ResetDailyOrder();
    void ResetSubmitOrderCount();
    int GetBuildOrderCount() const;
    void AddBuildOrderCount();
    List<int> CollectRewardCounts() const;    // the three presents of a day, by the orders they need
    bool IsCollectReward(const string& stepId) const;
    void CollectReward(const string& stepId);
    int GetHasCollectRewardCount() const;
    bool CheckHasCollectReward() const { return GetHasCollectRewardCount() > 0; }

    // The one that the player keeps an eye on
    void SetOrderTrackingTipsData(const Ref<OrderTrackingTipsData>& data);
    Ref<OrderTrackingTipsData> GetOrderTrackingTipsData() const;
    void ResetOrderTrackingTipsData() { SetOrderTrackingTipsData(nullptr); }

    // Friends who come for their goods
    Ref<OrderEffect> GetOrderEffect_Queue() { return orderEffects.IsEmpty() ? nullptr : orderEffects.TakeAt(0); }
    void AddOrderMark(const string& unitId);
    void RemoveOrderMark(const string& unitId);
    bool HasOrderMark(const string& unitId) const { return orderMarks.Contains(unitId); }
    const List<string>& GetOrderMarkList() const { return orderMarks; }
    bool HasBuildingOrder(const string& buildingObjectId) const;
    bool HasBuildingNPCTask(const string& buildingObjectId) const;
    void SetOrderDuration(float seconds) { orderDuration = seconds; }
    float GetOrderDuration() const { return orderDuration; }

    Ref<EventCenter> OrderEvent = New<EventCenter>();
    List<Ref<OrderEffect>> orderEffects;
    List<string> orderMarks;
    float orderDuration = 0;
private:
    void TakeWhatIsLeft();
};
