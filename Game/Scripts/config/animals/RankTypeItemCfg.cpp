#include "config/animals/RankTypeItemCfg.h"

DESCRIBE(RankTypeItemVO, Object, RankType, Name, RankReward);
DESCRIBE(RankTypeItemCfg, BaseConfig);
