/*
 * Lets units and buildings act in the scene for a story: units go to a point, play an animation or
 * vanish into a building, and a building plays its tween. What is needed is looked up by id first;
 * if it is missing, the action logs and fails before anything has moved. Walking, running, tweened
 * moves and unit animations pass ActionSuccess on as a callback, while the rest report at once.
 */
#include "story/actions/UnitActions.h"
#include "production/WishModule.h"
#include "town/grid/CellObject.h"
#include "town/BuildingIDObject.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

// A record finds them by these names
DESCRIBE(ActionMoveToPoint, ActionObject, moveType, objectId, pointId, followAnyAxis, followX, followY, followZ, (offset),
    (followPointOffset));
DESCRIBE(ActionUnitPlayAnimation, ActionObject, objectId, animationName);
DESCRIBE(ActionInteractBuilding, ActionObject, buildingId, (interactMode), (playForward), (npcUnits), (isInteracting),
    (interactBuildingId));

// Goes through the id object in the scene to the unit it refers to. Null stands for an unknown id
// as well as for an id object without a unit, so callers need one check.
static Ref<SceneUnit> FindUnit(const string& id) {
    auto known = ModuleControl::UnitModule->GetIdObject<SceneUnitIDObject>(id);
    return known ? known->sceneUnit : nullptr;
}

// ---- going somewhere

void ActionMoveToPoint::OnInit(const List<string>&) {
    // The seven fields outside the brackets in DESCRIBE take values 0 to 6, so offset stands at 7
    // and 8 and the id at 9. A new plain field would shift all three.
    offset = {GetFloat(7), GetFloat(8)};
    followPointOffset = GetString(9);
}
void ActionMoveToPoint::OnWrite() {
    // The base goes first, and the rest follows in the order in which OnInit reads it.
    ActionObject::OnWrite();
    WriteData(offset.x);
    WriteData(offset.y);
    WriteData(followPointOffset);
}

void ActionMoveToPoint::OnTriggerAct() {
    auto unit = FindUnit(objectId);
    // The unit whose way is measured: the one named in followPointOffset, or else the unit itself.
    auto led = followPointOffset.empty() ? unit : FindUnit(followPointOffset);
    Ref<IDObject> point =
        followPointOffset.empty() ? UnitModule->GetIdObject<IDObject>(pointId) : UnitModule->GetIdObject<ActionPoint>(pointId);
    // A missing point fails only when another unit leads. Otherwise the unit's own position takes
    // its place, so that offset alone can move him.
    if (!unit || !led || (!point && !followPointOffset.empty())) {
        LogError("ActionMoveToPoint error: idObject = {0}, actionPoint = {1}", objectId, pointId);
        return ActionFail();
    }
    const Vector3 own = unit->Position(), there = point ? point->entity->Position() : own;
    Vector3 place = there;
    if (followAnyAxis) {
        place = Vector3(0);
        if (followX) place += Vector3(there.x, own.y, own.z);
        if (followY) place += Vector3(own.x, there.y, own.z);
        if (followZ) place += Vector3(own.x, own.y, there.z);
    }
    // Replaces what the axes gave. With the leader at x 10, the unit at 7 and the point at 20, he
    // goes to 20 - 10 + 7 = 17 and stays 3 behind.
    if (!followPointOffset.empty()) place = there - led->Position() + own;
    // The second number of offset goes to z, so the height is not touched.
    place += Vector3(offset.x, 0, offset.y);
    unit->animCtl->CheckStopPlacActionAnimation();

    const Action<> success{this, &ActionMoveToPoint::ActionSuccess};
    // Moves that take time return here and report through success. The others break and reach
    // ActionSuccess below; a timed move that did so too would report twice.
    switch (moveType) {
    case ActionMoveType::Move: Log("{0} {1} MoveTo : {2}", objectId, own, place); return unit->AIMoveTo(place, success);
    case ActionMoveType::Run: return unit->AIRunTo(place, success);
    case ActionMoveType::TweenMove: return unit->MoveByPointList({place}, success);
    case ActionMoveType::Set: unit->SetPosition(place, true); break;
    case ActionMoveType::Look:
        unit->ReloadAnimation();
        unit->LookAt(place);
        break;
    case ActionMoveType::None: break;
    }
    ActionSuccess();
}

void ActionUnitPlayAnimation::OnTriggerAct() {
    auto unit = FindUnit(objectId);
    if (!unit) {
        LogError("ActionUnitPlayAnimation error: idObject = {0}", objectId);
        return ActionFail();
    }
    Log("{0} 在行为树中播放动画 {1}", unit->entity->name, animationName);
    unit->PlayAnimation(animationName, {this, &ActionUnitPlayAnimation::ActionSuccess}, false);
}

// ---- buildings

void ActionInteractBuilding::OnTriggerAct() {
    if (interactMode == BuildingInteractMode::SpineAnim) Interact();
    else if (interactMode == BuildingInteractMode::Tween) MoveBuilding();
    else ActionSuccess();
}
void ActionInteractBuilding::Interact() {
    // A shared variable that the tree may fill, so it is read when the action runs.
    const auto units = npcUnits.Get();
    if (units.IsEmpty()) {
        LogError("请检查建筑交互节点的Sceneunit配置");
        return ActionFail();
    }
    const auto building = SceneBuildModule->GetCellObject(interactBuildingId.Get());
    if (!building) {
        LogError("场景中不存在建筑 => {0}", interactBuildingId.Get());
        return ActionFail();
    }
    // Reached only when the building is found, so a failure hides nobody. Entering hides the
    // units, leaving shows them again, and empty entries are passed over.
    for (auto& unit : units)
        if (unit) unit->entity->SetActive(!isInteracting);
    if (isInteracting) WishModule->BD_SetInteract(building->buildingObjectId);
    else WishModule->BD_QuitInteract(building->buildingObjectId);
    ActionSuccess();
}
void ActionInteractBuilding::MoveBuilding() {
    // Found by buildingId among the id objects, while Interact looks for interactBuildingId among
    // the cell objects.
    auto building = UnitModule->GetIdObject<BuildingIDObject>(buildingId);
    if (!building || !building->buildingTween) {
        if (building) LogError("{0} 未设置参数buildingPlayTween", buildingId);
        else LogError("未找到id:{0} 对应的IDObject", buildingId);
        return ActionFail();
    }
    // The action ends when the tween has been started, not when it has run out.
    building->PlayTween(playForward, false);
    ActionSuccess();
}
