#pragma once
#include "behaviour/SharedVariable.h"
#include "flow/ActionObject.h"
#include "modules/ModuleControl.h"

struct BuildingIDObject;
struct SceneUnit;

// Story actions that friends and buildings perform. They are found by their ids in the scene.

ENUM(ActionMoveType, None, Move, Set, Look, Run, TweenMove);
ENUM(BuildingInteractMode, SpineAnim, Tween);

/// "Run#U_XiaoHu#P_Well": to a point, or from where he stands if there is none of that id.
struct ActionMoveToPoint : ActionObject, ModuleControl {
    void OnInit(const List<string>& values) override;
    void OnWrite() override;
    void OnTriggerAct() override;
    string GetBehaviorInfo() const override { return Format("{0} {1} {2}", moveType, objectId, pointId); }

    ActionMoveType moveType = ActionMoveType::None;
    string objectId, pointId;
    bool followAnyAxis = false, followX = false, followY = false, followZ = false;    // only along these
    Vector2 offset{0};                                                                // along x and z
    string followPointOffset;    // he keeps his distance from this one, who goes to the point
};

struct ActionUnitPlayAnimation : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string objectId, animationName;
};

/// Friends vanish into a building, or come out; or the building itself moves.
struct ActionInteractBuilding : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string buildingId;
    // Only in a behaviour tree
    BuildingInteractMode interactMode = BuildingInteractMode::SpineAnim;
    bool playForward = true;
    Shared<List<Ref<SceneUnit>>> npcUnits;
    bool isInteracting = false;
    Shared<string> interactBuildingId;
private:
    void Interact();
    void MoveBuilding();
};
