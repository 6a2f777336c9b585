#pragma once
#include "modules/BaseModule.h"

enum class AnimalAttributeType : int;
enum class RankType : int;

/// The friends' races. So far nobody runs.
struct AnimalSportsMeetingModule : BaseModule {
    void Init() {}
    bool InSportGame() const { return false; }
    ::RankType RankType() const { return {}; }           // his league
    int IntegralValue() const { return 0; }              // his points
    static string GetAttributesName(AnimalAttributeType tagType);    // "速度型"
    static Color GetAttributesColor(AnimalAttributeType type);
};
