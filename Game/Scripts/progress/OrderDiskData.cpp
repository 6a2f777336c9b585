#include "progress/OrderDiskData.h"

static const Supply<OrderModule> module(&NewAs<OrderModule>);
DESCRIBE(NPCOrderSaveData, Object, index, isInCD, needRefresh, startTime, needTime);
DESCRIBE(OrderDiskData, BaseDiskData, npcOrders);
