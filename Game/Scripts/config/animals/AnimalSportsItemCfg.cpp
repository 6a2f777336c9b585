/*
 * Binds the columns of the races' table and gathers a race's attributes, leaving out None, so the
 * list has two at most.
 */
#include "config/animals/AnimalSportsItemCfg.h"
#include "config/animals/AnimalInfoCfg.h"

DESCRIBE(AnimalSportsItemItemVO, Object, SportsItemEnum, Name, RunningTrack, RunningType, Attribute1, Attribute2, ClimateId);
DESCRIBE(AnimalSportsItemCfg, BaseConfig);

List<AnimalAttributeType> AnimalSportsItemItemVO::GetAttributes() const {
    return List{Attribute1, Attribute2}.Where([](auto type) { return type != AnimalAttributeType::None; });
}
