#pragma once
#include "config/minigames/AdventureEventItemCfg.h"
#include "save/BaseDiskData.h"

/// A place at the fork in the wood, and what waits there this time.
struct AdventureEventItemData : Object {
    ::AdventureType adventureType = ::AdventureType::TreasureChest;
    int adventureEventID = 0;    // its place among those of the type
    bool isActiveAdventureEvent = false;
};

struct AdventureDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }
    int currentAdventureCount = 0;                             // encounters since the last morning
    Dictionary<::AdventureType, int> eventTriggerCountMark;    // how often those came that come only so often
    List<Ref<AdventureEventItemData>> adventureEventItemDatas;
};
