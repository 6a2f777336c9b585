#pragma once
#include "modules/BaseModule.h"

enum class AnimalAttributeType : int;

/// The friends' races. So far nobody runs.
struct AnimalSportsMeetingModule : BaseModule {
    void Init() {}
    bool InSportGame() const { return false; }
    static string GetAttributesName(AnimalAttributeType tagType);    // "速度型"
    static Color GetAttributesColor(AnimalAttributeType type);
};
