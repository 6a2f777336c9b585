/*
 * Keeps a coloured tint under each carried object or shape and under whatever it meets. Showing
 * makes the tint and records it in `tints` or `shapes`; UpdateTips then moves and colours it,
 * tints the neighbours and lets Sweep take away those no longer met. Hiding passes through Forget,
 * which also drops the neighbours' tints.
 */
#include "town/build/BuildingPickUpTipsControl.h"
#include "graphics/Renderer.h"
#include "scene/TweenShaderValue.h"
#include "town/grid/CellLayout.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(PickUpBuildingData, Object, parent, size, point, offset, customMaterial);

/// Things on the grid stand below a parent of half size.
constexpr float RootSize = 2;

// With cells 0.5 wide, a footprint of 3 gets a local scale of 3, which the half-size parent brings
// down to 1.5, the width of three cells.
static Vector3 ScaleOf(Vector2 size) {
    const Vector3 cell = ModuleControl::SceneBuildModule->cellSize;
    return {RootSize * cell.x * size.x, RootSize * cell.y * size.y, 1};
}

Ref<Material> BuildingPickUpTipsControl::Look(const char* name) {
    return Load<Material>(string("Materials/BuildingPickUpTips/") + name);
}

// Returns null if the prefab can't be loaded. The callers then record nothing, so the next show
// tries again.
Ref<Renderer> BuildingPickUpTipsControl::MakeTint(const Ref<Entity>& parent, Vector2 size) const {
    auto made = Load<Entity>("Prefabs/Scene/BuildingPickUpTips");
    if (!made) return nullptr;
    auto tint = Instantiate(made, parent);
    tint->localScale = ScaleOf(size);
    return tint->FindComponent<Renderer>(true);
}

void BuildingPickUpTipsControl::ShowPlace(const Ref<CellObject>& object) {
    SceneBuildModule->IsCanPlaceBuilding(object);    // else the lists tell of the place before
    UpdateTips(object, SceneBuildModule->GetOtherObstacles(object), SceneBuildModule->GetNearObjects(object));
}

void BuildingPickUpTipsControl::ShowPickUpTips(const Ref<CellObject>& object, bool isShow) {
    // Membership here protects the tint from Sweep while another object is updated.
    if (isShow) pickUpingCellObjects.AddOnce(object);
    else pickUpingCellObjects.Remove(object);
    SetIsShowTips(object, isShow);
}

void BuildingPickUpTipsControl::SetIsShowTips(const Ref<CellObject>& object, bool isShow) {
    auto* known = tints.Find(object);
    if (isShow && !known) {
        auto renderer = MakeTint(object->entity->Parent(), object->Size());
        if (!renderer) return;
        renderer->entity->localPosition = {object->entity->localPosition.x, object->entity->localPosition.y, 0};
        tints[object].renderer = renderer;
    } else if (!isShow && known) {
        // The entry leaves the dictionary before Forget runs, because Forget comes back into
        // SetIsShowTips. If A and B list each other, the call back to A finds nothing and the
        // chain ends.
        Tint tint = std::move(*known);
        tints.Remove(object);
        Forget(std::move(tint));
    }
}

void BuildingPickUpTipsControl::Forget(Tint tint) {
    if (tint.renderer) tint.renderer->entity->Destroy();
    for (auto& other : tint.obstacles) SetIsShowTips(other, false);
    for (auto& other : tint.neighbours) SetIsShowTips(other, false);
}

// Reads size, point and offset anew each time, so a shape changed in place is followed at the next
// UpdateTips.
void BuildingPickUpTipsControl::Place(const PickUpBuildingData& shape, const Entity& tint) const {
    auto& place = const_cast<Entity&>(tint);
    place.localRotation = Vector3(0);
    place.localScale = ScaleOf(shape.size);
    place.localPosition =
        SceneBuildModule->GetCellLayout(BuildingType::SceneObject)
            ->GetOffsetAutoMoveToPosition(tint, float(shape.point.x), float(shape.point.y), shape.size, shape.offset);
}

void BuildingPickUpTipsControl::ShowPickUpTips(const Ref<PickUpBuildingData>& shape, bool isShow) {
    auto* known = shapes.Find(shape);
    if (isShow && !known) {
        auto renderer = MakeTint(shape->parent, shape->size);
        if (!renderer) return;
        Place(*shape, *renderer->entity);
        renderer->material = shape->customMaterial ? shape->customMaterial : Look("CanPlace");
        shapes[shape].renderer = renderer;
    } else if (!isShow && known) {
        Tint tint = std::move(*known);
        shapes.Remove(shape);
        Forget(std::move(tint));
    }
}

void BuildingPickUpTipsControl::UpdateTips(
    const Ref<PickUpBuildingData>& shape, const Objects& otherObstacles, const Objects& nearbyObstacles) {
    auto* tint = shapes.Find(shape);
    if (!tint || !tint->renderer) return;
    Place(*shape, *tint->renderer->entity);
    // A shape with its own material is not checked against the grid; only the obstacles given
    // count. Its material stays the same either way, so just the pulse shows whether it is free.
    const bool isFree = otherObstacles.IsEmpty() &&
                        (shape->customMaterial || SceneBuildModule->IsCanPlaceBuilding(shape->point.x, shape->point.y,
                                                      shape->offset.x, shape->offset.y, shape->size.x, shape->size.y));
    tint->renderer->material = shape->customMaterial ? shape->customMaterial : Look(isFree ? "CanPlace" : "NotCanPlace");
    UpdatePickUpAlphaEffect(tint->renderer, isFree);
    ShowNeighbours(otherObstacles, nearbyObstacles);
    Objects kept = otherObstacles;
    kept.AddRange(nearbyObstacles);
    Sweep(kept);
    // The pointer is still good here: ShowNeighbours and Sweep add to and remove from `tints`,
    // while this entry lives in `shapes`.
    tint->obstacles = otherObstacles;
    tint->neighbours = nearbyObstacles;
}

void BuildingPickUpTipsControl::UpdateTips(
    const Objects& carried, const Objects* otherObstacles, const Objects* nearbyObstacles) {
    if (carried.IsEmpty()) return;
    // Both lists are needed; with one alone, each object is asked as if there were none.
    const bool hasLists = otherObstacles && nearbyObstacles;
    const Objects overlapping = SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetCacheOwnerBlockObjects();
    for (auto& object : carried) {
        auto* tint = tints.Find(object);
        if (!tint || !tint->renderer) continue;
        tint->renderer->entity->localPosition = {object->entity->localPosition.x, object->entity->localPosition.y, 0};
        // This check has to come before the two lists are fetched below, as they tell of the place
        // checked last.
        const bool isGood = SceneBuildModule->IsCanPlaceBuilding(object) && (!hasLists || otherObstacles->IsEmpty());
        tint->obstacles = hasLists ? *otherObstacles : SceneBuildModule->GetOtherObstacles(object);
        tint->neighbours = hasLists ? *nearbyObstacles : SceneBuildModule->GetNearObjects(object);
        // Once the layout reports any overlapping objects, colour depends on being among them,
        // while the pulse still follows isGood. An object outside that list can thus look green
        // and yet stay still.
        const bool looksGood = overlapping.IsEmpty() ? isGood : !overlapping.Contains(object);
        tint->renderer->material = Look(looksGood ? "CanPlace" : "NotCanPlace");
        UpdatePickUpAlphaEffect(tint->renderer, isGood);
    }
    // Without lists no neighbours are kept, so Sweep leaves the carried and the held objects
    // alone.
    Objects kept = carried;
    if (hasLists) {
        ShowNeighbours(*otherObstacles, *nearbyObstacles);
        kept.AddRange(*otherObstacles);
        kept.AddRange(*nearbyObstacles);
    }
    Sweep(kept);
}

// An object in both lists is shown as an obstacle. Tints of neighbours never pulse, which sets
// them apart from the one in the hand.
void BuildingPickUpTipsControl::ShowNeighbours(const Objects& obstacles, const Objects& neighbours) {
    auto show = [this](const Ref<CellObject>& object, const char* look) {
        SetIsShowTips(object, true);
        auto* tint = tints.Find(object);
        if (!tint || !tint->renderer) return;
        tint->renderer->material = Look(look);
        UpdatePickUpAlphaEffect(tint->renderer, false);
    };
    for (auto& object : obstacles) show(object, "NotCanPlace");
    for (auto& object : neighbours)
        if (!obstacles.Contains(object)) show(object, "NearObjects");
}

void BuildingPickUpTipsControl::Sweep(const Objects& kept) {
    for (auto& object : tints.Keys())
        if (!kept.Contains(object) && !pickUpingCellObjects.Contains(object)) SetIsShowTips(object, false);
}

// Works on the material the renderer has now, so callers assign the material first. Without an
// `_Alpha` value there is nothing to do.
void BuildingPickUpTipsControl::UpdatePickUpAlphaEffect(const Ref<Renderer>& tint, bool enableBreath) {
    if (!tint || !tint->material || !tint->material->Has("_Alpha")) return;
    if (!enableBreath) {
        // The tween has to go, or it would keep changing the alpha fixed at 0.25 in the next line.
        if (auto breath = tint->GetComponent<TweenShaderValue>()) breath->Destroy();
        tint->material->SetFloat("_Alpha", 0.25f);
        return;
    }
    // Called on each update, so a running tween is reused instead of a second one being added.
    auto breath = tint->GetOrAdd<TweenShaderValue>();
    breath->shaderName = "_Alpha";
    breath->fromValue = 0.1f;
    breath->toValue = 0.5f;
    breath->duration = 1;
    breath->SetLoopType(VokTweener::Style::PingPong);
    breath->Enabled(true);
}
