#include "fishing/sea/SceneTriggers.h"
#include "tweens/VokPlayTween.h"

DESCRIBE(FishingHook, Component);
DESCRIBE(FishingWater, BaseObject, fishingWaterTag);
DESCRIBE(FishingGround, BaseObject);
DESCRIBE(FishingShipStorage, BaseObject);
DESCRIBE(FishingDockingTrigger, BaseObject);
DESCRIBE(FishingChest, BaseObject, (chestId), getTween);
DESCRIBE(FishingHouse, SceneObjCollider2D);
