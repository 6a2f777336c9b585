/*
 * Turns an attribute type into a display name or a colour, and registers the races' module and its
 * save record. Both lookups are static and read nothing but their argument, so a caller needs no
 * module instance.
 */
#include "animals/AnimalSportsMeetingModule.h"
#include "animals/AnimalSportsMeetingDiskData.h"
#include "config/animals/AnimalInfoCfg.h"

DESCRIBE(AnimalSportsMeetingDiskData, BaseDiskData);

static const Supply<AnimalSportsMeetingModule> module(&NewAs<AnimalSportsMeetingModule>);

using Attribute = AnimalAttributeType;

string AnimalSportsMeetingModule::GetAttributesName(AnimalAttributeType tagType) {
    // Power, Speed and Skill have a word here. Another type, such as Produce, gives an empty
    // string.
    return tagType == Attribute::Power ? Localized("力量型") : tagType == Attribute::Speed ? Localized("速度型") : tagType == Attribute::Skill ? Localized("技巧型") : string();
}
Color AnimalSportsMeetingModule::GetAttributesColor(AnimalAttributeType type) {
    switch (type) {
        case Attribute::Power:
        case Attribute::ThrowDistance:
        // ThrowDistance and TakeUpSpeed fall under Power and share its red, as Strength shares
        // Speed's blue below.
        case Attribute::TakeUpSpeed: return {1, 0.43f, 0.43f, 1};
        case Attribute::Speed:
        case Attribute::Strength: return {0.49f, 0.78f, 0.82f, 1};
        case Attribute::Skill:
        case Attribute::ShipSpeed: return {0.36f, 0.81f, 0.23f, 1};
        case Attribute::Produce: return {1, 0.6f, 0, 1};
        case Attribute::Expedition: return {0.49f, 0.49f, 1, 1};
        case Attribute::Vitality:
        case Attribute::VITTimes: return {0.73f, 0.88f, 0.22f, 1};
        // White stands for a type without a case above.
        default: return {1, 1, 1, 1};
    }
}
