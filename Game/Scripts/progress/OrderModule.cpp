#include "progress/OrderModule.h"
#include "progress/OrderDiskData.h"

static const Supply<OrderModule> module(&NewAs<OrderModule>);

Ref<OrderTrackingTipsData> OrderModule::GetOrderTrackingTipsData() const { return OrderDiskData()->orderTrackingTipsData; }
void OrderModule::SetOrderTrackingTipsData(const Ref<OrderTrackingTipsData>& order) {
    OrderDiskData()->orderTrackingTipsData = order;
    OrderDiskData()->SetDirty();
}
