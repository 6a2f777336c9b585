/*
 * Loads the vitality picture of a small game by its GameId; a row without an id has none.
 */
#include "config/minigames/VitalityCfg.h"
#include "graphics/Sprite.h"

DESCRIBE(VitalityVO, Object, GameId, GameName, VitalityName, MaxVitality, ReduceVitality, RecoverTime, RecoverItem, AddValue,
    InitialDiamond, IncreaseCount, IncreaseDiamond, Limit, Desc);
DESCRIBE(VitalityCfg, BaseConfig);

Ref<Sprite> VitalityVO::GetIcon() const { return GameId.empty() ? nullptr : Load<Sprite>("Icon/Vitality/" + GameId); }
