#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct OrderTrackingTipsData;

struct OrderEventName {
    static constexpr Event<> HideTracking = "HideTracking";              // something else is shown where the order stands
};

/// Makes new orders. The board is still empty.
struct OrderModule : BaseModule {
    void ReUpdateOrder_Now(int index) {}
    bool HasNeedOrderItem(const string& itemId) const { return false; }
    void ResetSubmitOrderCount() {}
    void ResetDailyOrder() {}
    Ref<OrderTrackingTipsData> GetOrderTrackingTipsData() const;
    void SetOrderTrackingTipsData(const Ref<OrderTrackingTipsData>& order);

    Ref<EventCenter> OrderEvent = New<EventCenter>();
};
