#pragma once
#include "config/KeyRecords.h"
#include "save/BaseDiskData.h"

/// Never filled; stored records have it.
struct BPRewardValue : Object {
    string rewardId;
    Ref<ItemCount> primaryReward;
    List<Ref<ItemCount>> advancedRewards;
};
/// How far the player is in each season, and what he has taken in this one.
struct BattlePassDiskData : BaseDiskData {
    Dictionary<string, int> passExpMap;                      // by season
    int weekExpMap = 0;                                      // of this week's tasks
    Dictionary<string, List<int>> rewardIndexMap;            // of this season: 0 is the free gift of a row
    Dictionary<string, Ref<BPRewardValue>> rewardValueMap;
    string seasonId;                                         // which one that is; empty in old saves
    int week = 0;                                            // Mondays since 1900; 0 in old saves
};
