/*
 * Passes requests to move to a building or a point on to InputControlModule, which does the work.
 * No state is kept here, and Town fetches the module anew at each call.
 */
#include "town/build/JumpTo.h"
#include "config/town/BuildingObjectCfg.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"

static InputControlModule& Town() { return *ModuleControl::InputControlModule.Get(); }

bool JumpTo::Building(const string& buildingId, Action<> onArrived) {
    return Town().JumpToBuildingObject(buildingId, std::move(onArrived));
}
void JumpTo::BuildingOrTell(const string& buildingId) {
    // The jump is tried first; the check follows just when it returned false.
    if (!Building(buildingId)) Town().CheckJumpToBuildingObject(buildingId);
}
void JumpTo::Building(const Ref<CellObject>& building, Action<> onArrived) {
    Town().JumpToBuildingObject(building, std::move(onArrived));
}
void JumpTo::Any(BuildingObjectType type) { Town().JumpToBuildingObjectByType(type); }
void JumpTo::Point(Vector3 point, bool useTween) { Town().FocusToPoint(point, useTween); }
