/*
 * Keeps the box that covers a building on the grid, and the plan tip drawn over its footprint. The
 * resting centre, size and position are taken once as the object wakes, from its BoxCollider or
 * else from its renderers. OnStart builds the navigation obstacle from them, and
 * ResetSizeInFoundationMode swaps them for a flat box and back. The tip is filled by UpdateTip,
 * then shows or hides itself on events from the level view and the building input.
 */
#include "town/grid/CellObjectInput.h"
#include "config/town/BuildingObjectCfg.h"
#include "graphics/Renderer.h"
#include "graphics/Sprite.h"
#include "navigation/Navigation.h"
#include "physics/Physics.h"
#include "town/build/BuildEvents.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LocalizationLabel.h"
#include "views/LevelSceneView.h"

DESCRIBE(CellObjectInput, BaseObject, cellObject, manualSize, addNavObstacle, changeObSize, sizeOffset);
DESCRIBE(FoundationEditTip, BaseObject, (cellObject), showChild, typeIcon, tipPanel, buildingNameLabel);

void CellObjectInput::OnReadyAwake() {
    BaseObject::OnReadyAwake();
    boxCollider = GetComponent<BoxCollider>();
    initialPos = entity->localPosition;
    if (boxCollider) {
        initialCenter = boxCollider->center;
        initialSize = boxCollider->size;
        return;
    }
    // Without a collider the renderers' bounds are merged corner by corner. The optional tells
    // "nothing found yet" from a real box at the origin, which would otherwise stretch the result.
    optional<Bounds> all;
    for (auto& renderer : FindComponents<Renderer>()) {
        const Bounds one = renderer->WorldBounds();
        if (!all) all = one;
        else {
            all->Include(one.min);
            all->Include(one.max);
        }
    }
    // With no renderer either, the defaults stay: centre 0 and size 1.
    if (!all) return;
    initialCenter = (all->min + all->max) / 2.0f;
    initialSize = all->max - all->min;
}

void CellObjectInput::OnStart() {
    BaseObject::OnStart();
    entity->layer = Scene::LayerOf("InputArea");
    if (addNavObstacle) {
        auto obstacle = GetOrAdd<NavMeshObstacle>();
        obstacle->center = initialCenter;
        // The offset may be larger than the side it shrinks: 2 with an offset of -3 gives -1,
        // which abs turns into 1, so no side is negative.
        obstacle->size = glm::abs(initialSize + (changeObSize ? sizeOffset : Vector3(0)));
    }
    if (!cellObject) LogError("cellObject is null. => {0}", entity->Path());
}

Vector3 CellObjectInput::GetBoxColliderCenter() const {
    if (boxCollider) return boxCollider->center;
    LogError("BoxCollider component not found. => {0}", cellObject);
    return Vector3(0);
}

Vector3 CellObjectInput::GetBoxColliderCoordinates(float x, float y, float z) const {
    const Vector3 center = GetBoxColliderCenter();
    if (!boxCollider) return center;
    const Vector3 size = glm::abs(boxCollider->size);
    // 0.5 on each axis is the centre. On a box 4 wide, x = 0 gives -2 and x = 1 gives +2 from
    // there; z runs the other way, so 0 is the side with the higher z.
    return center + Vector3((x - 0.5f) * size.x, (y - 0.5f) * size.y, (0.5f - z) * size.z);
}

void CellObjectInput::ResetSizeInFoundationMode() {
    const bool isPlan = BuildingNow::IsFoundationMode();
    // The position is switched even when there is no collider, so this has to stay above the
    // return.
    entity->localPosition = isPlan ? Vector3(0) : initialPos;
    if (!boxCollider) return;
    const Point2D size = WholeSize();
    const Vector3 cell = SceneBuildModule->cellSize;
    // The plan box is one unit deep around z = -0.5, so it reaches from -1 to 0, in front of or
    // behind nothing else than that slice. Its width and height follow the footprint in cells.
    boxCollider->center = isPlan ? Vector3(0, 0, -0.5f) : initialCenter;
    boxCollider->size = isPlan ? Vector3(cell.x * float(size.x), cell.y * float(size.y), 1) : initialSize;
}

void FoundationEditTip::UpdateTip(Ref<CellObject> owner) {
    cellObject = owner;
    entity->localPosition = entity->localRotation = Vector3(0);
    const Vector2 size = owner->Size();
    const Vector3 cell = SceneBuildModule->cellSize;
    tipPanel->entity->localScale = {2 * cell.x, 2 * cell.y, 1};
    tipPanel->size = size;
    typeIcon->sprite = owner->ConfigData()->GetFoudationIcon();
    // A footprint of a single cell shows its icon without the name.
    isShowBuildingName = owner->WholeSize() != Point2D::One;
    buildingNameLabel->ChangeText(isShowBuildingName ? owner->ConfigData()->BuildingName : "");
}

void FoundationEditTip::UpdateIsShow() {
    isActive =
        BuildingNow::IsBuildingMode() && BuildingNow::IsFoundationMode() && cellObject && cellObject->IsCanTurnToFoundation();
    showChild->SetActive(isActive);
}

void FoundationEditTip::OnEnable() {
    BaseObject::OnEnable();
    // Hidden at first: the mode is not asked here, so the plan appears with the next of the events
    // below or a direct call of UpdateIsShow.
    showChild->SetActive(false);
    Listen(LevelSceneView::Instance()->OnFoundationModeStateChanged, {this, &FoundationEditTip::UpdateIsShow});
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, {this, &FoundationEditTip::UpdateIsShow});
    Listen(
        BuildingNow::Events(), InputControlEventName::PickUpBuildingChanged, {this, &FoundationEditTip::OnPickUpBuildingChanged});
    Listen(BuildingNow::Events(), InputControlEventName::OnPickDownBuilding, {this, &FoundationEditTip::OnPickDownBuilding});
}
void FoundationEditTip::OnPickUpBuildingChanged() {
    UpdateIsShow();
    // UpdateIsShow has just set isActive and shown the child by mode alone; a building that is in
    // hand is then hidden again.
    if (isActive) showChild->SetActive(!BuildingNow::GetPickUpCellObjects().Contains(cellObject));
}
void FoundationEditTip::OnPickDownBuilding(Ref<CellObject> object) {
    // Other buildings being put down change nothing for this tip. Its own one comes back if the
    // modes still allow it.
    if (object == cellObject) UpdateIsShow();
}
