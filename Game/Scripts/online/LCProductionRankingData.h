#pragma once
#include "online/BaseVokLCObject.h"
#include "online/RankingData.h"

NAMES(ProductionRankingDataKey, SystemUserName, ProductionPoints);

/// Points of a season, apart from their row.
struct ProductionRankingData : Object {
    string systemUserName;
    int productionPoints = 0;
};

/// What a player's workshops have brought in this season.
struct LCProductionRankingData : BaseVokLCObject {
    LCProductionRankingData() : BaseVokLCObject(LCClassName::ProductionRankingData) {}
    static Task<Ref<LCProductionRankingData>> Own();    // of the player; a new one when there is none

    COLUMNS(string, SystemUserName);
    COLUMNS(int, ProductionPoints);
    void LoadProductionRankingData(const Ref<ProductionRankingData>& data);
    Ref<ProductionRankingData> ToProductionRankingData() const;
};
