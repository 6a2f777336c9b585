#pragma once
#include "online/BaseVokLCObject.h"

NAMES(RankingDataKey, SystemUserName, PlayerScore);

/// A player's place in a ranking: of anglers, or of racing teams.
struct LCRankingData : BaseVokLCObject {
    explicit LCRankingData(const string& className = LCClassName::FishingRankingData) : BaseVokLCObject(className) {}
    string SystemUserName() const { return GetString(RankingDataKey::SystemUserName); }
    void SystemUserName(const string& value) { SetString(RankingDataKey::SystemUserName, value); }
    float PlayerScore() const { return Get<float>(RankingDataKey::PlayerScore); }
    void PlayerScore(float value) { Set(RankingDataKey::PlayerScore, value); }
};
struct LCRankingData_Sport : LCRankingData {
    LCRankingData_Sport() : LCRankingData(LCClassName::AnimalSportRankingData) {}
};
