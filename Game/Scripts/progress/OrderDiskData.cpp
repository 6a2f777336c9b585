#include "progress/OrderDiskData.h"

DESCRIBE(NPCOrderSaveData, Object, index, isInCD, needRefresh, startTime, needTime);
DESCRIBE(OrderDiskData, BaseDiskData, npcOrders);
