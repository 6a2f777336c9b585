#include "progress/OrderDiskData.h"
#include "config/KeyRecords.h"

DESCRIBE(NPCOrderSaveData, Object, index, isInCD, needRefresh, startTime, needTime);
DESCRIBE(OrderTrackingTipsData, Object, npcId, itemCounts);
DESCRIBE(OrderDiskData, BaseDiskData, npcOrders, orderTrackingTipsData);
