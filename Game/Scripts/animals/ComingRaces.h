/*
 * Adds an attribute's short name and its icon to the static lookups inherited from
 * AnimalSportsMeetingModule.
 */
#pragma once
#include "animals/AnimalSportsMeetingModule.h"
#include "config/animals/AnimalInfoCfg.h"

/// What the races' module will say itself about attributes: their names and pictures.
struct ComingRaces : AnimalSportsMeetingModule {
    static string GetAttributesText(AnimalAttributeType type) {
        using enum AnimalAttributeType;
        switch (type) {
            case Power: return Localized("力量");
            case Speed: return Localized("速度");
            case Skill: return Localized("技巧");
            case Produce: return Localized("生产");
            case Expedition: return Localized("综合能力");
            case Vitality: return Localized("体力");
            // A type without a word here, such as ThrowDistance, gets an empty string.
            default: return {};
        }
    }
    // The path ends in what NameOf gives for the type, so the pictures must be named to match.
    static Ref<Sprite> GetAttributesIcon(AnimalAttributeType type) { return Load<Sprite>("Icon/MainAttributesIcon/" + string(NameOf(type))); }
};
