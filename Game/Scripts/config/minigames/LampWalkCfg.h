#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct GameF0ACfg;

/// An evening's board of the lamp walk.
struct LampWalkVO : Object {
    GameF0ACfg Layout() const;
    string WalkId, WalkName, Desc;
    List<string> Rows;              // from the top down: @ the first lamp, . the others, # stones
    List<Ref<ItemCount>> Reward;    // for the first time
};
struct LampWalkCfg : CSVConfig<LampWalkVO, LampWalkCfg> {
    static constexpr const char* File = "Config/MiniGame/LampWalk";
};
