#pragma once
#include "config/town/BuildingTypes.h"

struct CellObject;

/// Leads the player to a place on the island. For all who need to know no more of building than this.
struct JumpTo {
    static bool Building(const string& buildingId, Action<> onArrived = {});    // false when none stands there
    static void BuildingOrTell(const string& buildingId);                       // else the player hears what is missing
    static void Building(const Ref<CellObject>& building, Action<> onArrived = {});
    static void Any(BuildingObjectType type);
    static void Point(Vector3 point, bool useTween = true);
};
