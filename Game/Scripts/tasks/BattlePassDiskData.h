#pragma once
#include "config/KeyRecords.h"
#include "save/BaseDiskData.h"

/// Never filled; stored records have it.
struct BPRewardValue : Object {
    string rewardId;
    Ref<ItemCount> primaryReward;
    List<Ref<ItemCount>> advancedRewards;
};
/// What he had in a season that is over: should the clock have been wrong, he finds it again.
struct EndedPass : Object {
    Dictionary<string, List<int>> rewardIndexMap;
    List<string> passes;
};
/// How far the player is in each season, and what he has taken in this one.
struct BattlePassDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }

    Dictionary<string, int> passExpMap;              // by season
    int weekExpMap = 0;                              // of this week's tasks
    Dictionary<string, List<int>> rewardIndexMap;    // of this season: 0 is the free gift of a row
    Dictionary<string, Ref<BPRewardValue>> rewardValueMap;
    string seasonId;    // its number; no number in saves of the time when one season lasted for years
    Dictionary<string, Ref<EndedPass>> endedPasses;    // by season
    int week = 0;                                      // no longer used; stored records have it
};
