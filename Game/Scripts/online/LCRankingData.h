#pragma once
#include "online/BaseVokLCObject.h"

NAMES(RankingDataKey, SystemUserName, PlayerScore);

/// A player's place in a ranking: of anglers, or of racing teams.
struct LCRankingData : BaseVokLCObject {
    explicit LCRankingData(const string& className = LCClassName::FishingRankingData) : BaseVokLCObject(className) {}
    COLUMNS(string, SystemUserName);
    COLUMNS(float, PlayerScore);
};
struct LCRankingData_Sport : LCRankingData {
    LCRankingData_Sport() : LCRankingData(LCClassName::AnimalSportRankingData) {}
};
