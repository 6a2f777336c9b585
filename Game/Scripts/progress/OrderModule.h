#pragma once
#include "modules/BaseModule.h"

/// Makes new orders. The board is still empty.
struct OrderModule : BaseModule {
    void ReUpdateOrder_Now(int index) {}
    bool HasNeedOrderItem(const string& itemId) const { return false; }
    void ResetSubmitOrderCount() {}
    void ResetDailyOrder() {}
};
