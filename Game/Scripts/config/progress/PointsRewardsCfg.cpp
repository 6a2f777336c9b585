/*
 * Finds the next harvest reward to take: the first row that SLGModule doesn't report as collected,
 * whatever its DemandPoints.
 */
#include "config/progress/PointsRewardsCfg.h"
#include "production/SLGModule.h"

DESCRIBE(BasePointsRewardsVO, Object, RewardsID, DemandPoints, GetItem);
DESCRIBE(ProductionPointsRewardsVO, BasePointsRewardsVO);
DESCRIBE(ProductionPointsRewardsCfg, BaseConfig);

string ProductionPointsRewardsCfg::GetNextId() {
    for (auto& row : ConfigList())
        if (!ModuleControl::SLGModule->IsCollectReward(row->RewardsID)) return row->RewardsID;
    return {};
}
