#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct Sprite;

/// What each of the small games needs to be played, and how that comes back.
struct VitalityVO : Object {
    Ref<Sprite> GetIcon() const;
    string GameId, GameName, VitalityName;
    int MaxVitality = 0, ReduceVitality = 0;
    int RecoverTime = 0;    // seconds for one
    Ref<ItemCount> RecoverItem;
    int AddValue = 0;    // of one exchange for diamonds; the first of a day, every how many, so many more
    int InitialDiamond = 0, IncreaseCount = 0, IncreaseDiamond = 0;
    int Limit = 0;    // exchanges a day
    string Desc;
};
struct VitalityCfg : CSVConfig<VitalityVO, VitalityCfg> {
    static constexpr const char* File = "Config/BuiltInGames/Vitality";
};
