/*
 * Lists what is saved of the order board and writes its orders back. SaveOrders sets the whole
 * board, while SaveOrder replaces one order in a place that exists already.
 */
#include "progress/OrderDiskData.h"
#include "config/units/SceneUnitCfg.h"

DESCRIBE(OrderItemData, Object, itemId, itemCount);
DESCRIBE(NPCOrderSaveData, Object, npcId, buildOrderCount, orderItemDatas, startTime, needTime, isInCD, needRefresh, index,
    (isUnlock), (needLivability), isSpecialOrder);
DESCRIBE(OrderTrackingTipsData, Object, npcId, itemCounts);
DESCRIBE(OrderDiskData, BaseDiskData, orderSaveDatas, orderTrackingTipsData, submitSpecialOrderCount, buildOrderCount,
    refreshByDay, dailySubmit, submitOrderRewardIds);

// Looked up by npcId at each call and not saved with the order, so a changed name shows in old
// orders too.
string NPCOrderSaveData::NPCName() const { return SceneUnitCfg::Instance()->GetData(npcId)->SceneUnitName; }

void OrderDiskData::SaveOrders(const List<Ref<NPCOrderSaveData>>& orders) {
    orderSaveDatas = orders;
    SetDirty();
}
void OrderDiskData::SaveOrder(int index, const Ref<NPCOrderSaveData>& order) {
    // With three places, 0 to 2 are accepted; otherwise it is logged and nothing changes.
    if (!order || index < 0 || index >= orderSaveDatas.Count()) return LogError("没有这个订单栏：{0}", index);
    // The order carries its own place, which has to agree with where it stands in the list.
    order->index = index;
    orderSaveDatas[index] = order;
    SetDirty();
}
void OrderDiskData::SetOrderTrackingTipsData(const Ref<OrderTrackingTipsData>& data) {
    orderTrackingTipsData = data;
    SetDirty();
}
