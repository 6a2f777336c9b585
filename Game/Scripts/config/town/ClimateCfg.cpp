/*
 * Describes weather, its triggers and their periods to the config system by the names of their
 * members.
 */
#include "config/town/ClimateCfg.h"

DESCRIBE(Period, BaseKeyData, startTime, endTime);
DESCRIBE(ClimateVO, Object, ClimateId, ScreenEffectName, SceneEffectName);
DESCRIBE(ClimateCfg, BaseConfig);
DESCRIBE(ClimateTriggerControlVO, Object, ClimateTriggerId, Rate, Period, ClimateIdList, Overlayable);
DESCRIBE(ClimateTriggerControlCfg, BaseConfig);
