#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct BasePointsRewardsVO : Object {
    string RewardsID;
    int DemandPoints = 0;
    List<Ref<ItemCount>> GetItem;
};
struct ProductionPointsRewardsVO : BasePointsRewardsVO {};
/// The steps of the harvest season.
struct ProductionPointsRewardsCfg : CSVConfig<ProductionPointsRewardsVO, ProductionPointsRewardsCfg> {
    static constexpr const char* File = "Config/ProductionPointsRewards";
    string GetNextId();    // empty when all are taken
};
