#pragma once
#include "config/animals/RankType.h"

struct LCUserData;
struct Sprite;

/// One place of a ranking.
struct RankingData : Object {
    string GetRankName() const;    // of his league in the races
    Ref<Sprite> GetRankIcon() const;
    Ref<LCUserData> userData;
    int playerRank = 0;    // from 1; 0: not among the best
    string playerName, playerAvatar;
    int playerScore = 0;
    bool isCurrentPlayerData = false;
    RankType rankType = RankType::None;
    string systemUserName;
};
