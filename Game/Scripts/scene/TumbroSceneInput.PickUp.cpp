/*
 * Holds buildings in the hand and drags them over the grid. InputControlModule keeps two lists,
 * the picked buildings and those that follow the finger. A hold goes from
 * SetTriggerPickUpAndStartMove through TriggerPickUp to MoveBuildStart, after which MoveBuilding
 * follows the finger; putting down, recycling or cancelling empties the hand. The offset and the
 * starting places noted at the start of a move keep a building from jumping under the finger and a
 * group in its shape.
 */
#include "scene/TumbroSceneInput.h"
#include "physics/Physics.h"
#include "player/PlayerModule.h"
#include "scene/CameraModule.h"
#include "town/build/BuildPickUpTips.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellLayout.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"

bool TumbroSceneInput::HasPickUpBuilding() const { return InputControlModule->HasPickUpCellObject(); }
bool TumbroSceneInput::HasMoveingCellObject() const { return InputControlModule->IsMoveingBuilding(); }
bool TumbroSceneInput::HasChangSkinCellObject() const { return InputControlModule->HasChangeSkinCelleObject(); }

// Keeps outlines in step with the picked list. Outside multiple editing the old outlines go off
// first, as the former buildings are about to be replaced. Both loops run over copies, so a change
// to the list on the way can't upset them.
void TumbroSceneInput::SetPickUp(const Ref<CellObject>& object) {
    if (!InputControlModule->IsMultipleEditMode())
        for (auto& picked : List(InputControlModule->pickUpCellObjects))
            if (picked) picked->SetActiveOutline(false);
    InputControlModule->SetPickUpCellObjects(object);
    for (auto& picked : List(InputControlModule->pickUpCellObjects))
        if (!picked->IsActiveOutline()) picked->SetActiveOutline(true);
}

// Unlike a long press this doesn't wait for the ring: TriggerPickUp follows at once and stops it
// again.
void TumbroSceneInput::ChangePick(const Ref<CellObject>& object) {
    if (!InputControlModule->IsMultipleSelectMode() && HasPickUpBuilding())
        InputControlModule->CheckPickDownBuildings(InputControlModule->pickUpCellObjects);
    SetPickUp(object);
    if (auto& ring = InputControlModule->buildPickUpTips) ring->StartLoading(object, 0.3f, false);
    TriggerPickUp();
}

/// Where the building's origin is on the screen.
static Vector2 ScreenPlace(const CellObject& object) {
    // The building's own z is left out, so the place measured is the one on its parent's plane.
    const Vector3 place(object.entity->localPosition.x, object.entity->localPosition.y, 0);
    auto parent = object.entity->Parent();
    return Vector2(ModuleControl::CameraModule->MainCamera()->WorldToScreen(parent ? parent->ToWorld(place) : place));
}

// Takes the ring's target into the hand if there is one, and otherwise goes on with what is
// already held. With an empty hand it does nothing. The position of the press must be known
// before, since the grip is measured from it.
void TumbroSceneInput::TriggerPickUp() {
    auto& ring = InputControlModule->buildPickUpTips;
    if (ring && ring->TipsTarget()) SetPickUp(ring->TipsTarget());
    if (!HasPickUpBuilding()) return;
    const auto object = InputControlModule->pickUpCellObjects.Last();
    // GetWorldPointByPlane adds this while something moves. With the origin at 500,300 and the
    // finger at 520,310 it is -20,-10, and a finger at 620,310 then puts the origin at 600,300.
    moveInputOffset = ScreenPlace(*object) - startClickPos;
    if (ring) ring->StopLoading();
    SceneBuildModule->PickUpBuilding(object);
    SceneBuildModule->UpdatePickUpBuilding(object);
    BuildingPickUpTipsControl::ShowPlace(object);
}

void TumbroSceneInput::SetTriggerPickUp(const Ref<CellObject>& object) {
    if (object) {
        // An object that is handed in may come without a press on the town, so the grip is
        // measured from where the finger is now.
        startClickPos = GetScreenInputPosition();
        if (auto& ring = InputControlModule->buildPickUpTips) ring->TipsTarget(object);
        else SetPickUp(object);
    }
    TriggerPickUp();
    PlayClickEffects(InputControlModule->pickUpCellObjects);
}

// With an object, that one is taken; with null, the one the ring was filling for. If neither
// exists, what is already in the hand starts to move. An object that can't be picked up is left
// alone, and just the open view closes.
void TumbroSceneInput::SetTriggerPickUpAndStartMove(const Ref<CellObject>& object) {
    auto& ring = InputControlModule->buildPickUpTips;
    const auto target = object ? object : ring ? ring->TipsTarget() : nullptr;
    if (!target || target->IsCanPickUp()) {
        SetTriggerPickUp(object);
        const Vector2 grip = moveInputOffset;    // before a new one has found its cell
        MoveBuildStart();
        // MoveBuildStart has measured the grip anew, perhaps from a building that has meanwhile
        // been set on a cell. For an object handed in, the first measure counts.
        if (object) moveInputOffset = grip;
    } else if (!object) {    // held long, but it must stay: its looks may change
        if (!HasPickUpBuilding()) OpenCellObjectSkinView(target);
        // The ring exists here: without an object, the target can have come from nowhere else.
        ring->StopLoading();
    }
    CloseSelectView();
}

// Null ends all movement. An object joins those already moving, and once at most.
void TumbroSceneInput::SetMoveing(const Ref<CellObject>& object) {
    auto moving = object ? InputControlModule->moveingCellObjects : List<Ref<CellObject>>();
    if (object) moving.AddOnce(object);
    SetMovings(moving);
}
void TumbroSceneInput::SetMovings(const List<Ref<CellObject>>& objects) { InputControlModule->SetMoveingCellObject(objects); }

void TumbroSceneInput::MoveBuildStart() {
    const auto moving = InputControlModule->pickUpCellObjects;
    if (moving.IsEmpty()) return;
    isDowning = true;    // also when the finger comes from the building menu
    InputControlModule->SetMoveingCellObject(moving);
    // The last one picked leads unless the finger lies on another of the group, which then leads
    // instead, so that the building under the finger is the one that stays there.
    auto anchor = moving.Last();
    for (auto& unit : CheckCellObjectInput(GetScreenInputPosition()))
        if (moving.Contains(unit->CellObjectSelf())) {
            anchor = unit->CellObjectSelf();
            break;
        }
    lastStartMoveCellObjPos = anchor->entity->localPosition;
    moveInputOffset = ScreenPlace(*anchor) - startClickPos;
    // In the same order as the moving list, because DragPlace finds a building's start by its
    // index there.
    startMovingPoses = moving.Select([](auto& object) { return object->entity->localPosition; });
}

// The new local position for a finger at this point. In a group each building keeps its distance
// from the leading one: if that began at 10,5 and this one at 12,5, a leader dragged to 20,8 puts
// this one at 22,8. The index matters in multiple select mode alone.
Vector3 TumbroSceneInput::DragPlace(Vector2 point, const CellObject& object, int index) const {
    const Vector3 ground = GetWorldPointByPlane(point);
    auto parent = object.entity->Parent();
    Vector3 place = parent ? parent->ToLocal(ground) : ground;
    place.z = object.entity->localPosition.z;
    if (InputControlModule->IsMultipleSelectMode()) place += startMovingPoses[index] - lastStartMoveCellObjPos;
    return place;
}

void TumbroSceneInput::MoveBuilding(Vector2 point) {
    const auto moving = InputControlModule->moveingCellObjects;
    if (moving.Count() >= 2) MoveBuildings(point, moving);
    else if (!moving.IsEmpty()) MoveBuilding(point, moving[0], 0);
}

void TumbroSceneInput::MoveBuilding(Vector2 point, const Ref<CellObject>& object, int index) {
    SceneBuildModule->UpdatePickUpBuilding(object, DragPlace(point, *object, index), true, true);
}

// The whole group is moved before the check below, so the buildings are judged at their new places
// together. Another building touched by several of them is listed once.
void TumbroSceneInput::MoveBuildings(Vector2 point, const List<Ref<CellObject>>& objects) {
    if (!InputControlModule->IsMultipleSelectMode()) return;
    auto layout = SceneBuildModule->GetCellLayout(BuildingType::SceneObject);
    List<Ref<CellObject>> others;
    for (int i = 0; i < objects.Count(); ++i) {
        SceneBuildModule->UpdatePickUpBuilding(objects[i], DragPlace(point, *objects[i], i), false, true);
        for (auto& other : layout->GetCellObjectsByPoints(objects[i]->X(), objects[i]->Y(), objects[i]->WholeSize()))
            others.AddOnce(other);
    }
    layout->IsCanPlaceBuildings(objects, others);
    const auto blocking = layout->GetCachedCellObjects(), nearby = layout->GetCacheNearbyObjects();
    BuildingPickUpTipsControl::Instance()->UpdateTips(objects, &blocking, &nearby);
}

// Ruins and buildings without other looks are passed over, and a choice already open for another
// building then stays open.
void TumbroSceneInput::OpenCellObjectSkinView(const Ref<CellObject>& object) {
    if (!object || object->buildingType == BuildingType::ObstacleObject || !object->HasSkin())
        return;    // the town's buttons make room for the choice
    InputControlModule->SetChangeSkincCellObject(object);
    isBuildingDragOut = false;
}
void TumbroSceneInput::CloseCellObjectSkinView() { InputControlModule->SetChangeSkincCellObject(nullptr); }

// ---- what the editing buttons ask for. The list is copied first: letting go empties it

void TumbroSceneInput::PutDownPicked() {
    const auto picked = InputControlModule->pickUpCellObjects;
    if (picked.IsEmpty()) return;
    // Done here because SetPickUp leaves old outlines on during multiple editing.
    for (auto& object : picked) object->SetActiveOutline(false);
    SetPickUp(nullptr);
    // The module gets the buildings when the hand is already empty, so what it sets off no longer
    // finds them held.
    InputControlModule->PickUpBuildingMoveEnd(picked);
}
void TumbroSceneInput::RecyclePicked() {
    const auto picked = InputControlModule->pickUpCellObjects;
    if (picked.IsEmpty()) return;
    SetPickUp(nullptr);
    InputControlModule->RecyclePickUpBuildings(picked);
}
void TumbroSceneInput::CancelPicked() {
    const auto picked = InputControlModule->pickUpCellObjects;
    if (picked.IsEmpty()) return;
    isDowning = false;    // the finger that held it may still be down
    SetPickUp(nullptr);
    InputControlModule->CancelPickUpBuildings(picked);
}
