/*
 * Ends the cooldown of an NPC order once its time, shortened by the order speed, has run out, then
 * has the order updated, saved and announced.
 */
#include "production/SLGModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "progress/TimeModule.h"

// New goods for an order that the player did not want

void SLGModule::CheckNPCOrderCountdownTime(const Ref<NPCOrderSaveData>& order) {
    // With a needTime of 600 and an order speed of 2 the wait is 300.
    if (!order->isInCD || TimeModule->GetTimeRemainder(order->startTime, order->needTime / TimeModule->GetOrderSpeed()) > 0)
        return;
    Log("刷新的下标：{0}", order->index);
    order->isInCD = false;
    order->needRefresh = true;
    OrderModule->ReUpdateOrder_Now(order->index);
    OrderDiskData()->SaveOrder(order->index, order);
    SLGEventCenter->PostEvent(SLGEventName::NPCOrderTimeEnd, order);
}
