/*
 * Lays out its children in lines or snaps them to cells, then shifts them to suit the pivot. It
 * disables itself after its start and after each update, so enabling it asks for one more pass.
 * Each pass collects and sorts the children, gives them places, directly or by springs, and then
 * tells onReposition.
 */
#include "ui/layout/VokGrid.h"
#include "tweens/SpringPosition.h"

DESCRIBE(
    VokGrid, Component, offset, arrangement, sorting, pivot, maxPerLine, cellWidth, cellHeight, animateSmoothly, hideInactive);

void VokGrid::Start() {
    Reposition(false);
    Enabled(false);
}
void VokGrid::Update() {
    Reposition();
    Enabled(false);
}

List<Ref<Entity>> VokGrid::GetChildList() {
    auto items = entity->Children().Where([this](auto& child) { return child && (!hideInactive || child->IsActiveInScene()); });
    // Snapping depends on each item's own position, so the order does not matter.
    if (arrangement == Arrangement::CellSnap) return items;
    switch (sorting) {
    case Sorting::None: break;
    case Sorting::Alphabetic: items.SortCompare(&SortByName); break;
    case Sorting::Horizontal: items.SortCompare(&SortHorizontal); break;
    case Sorting::Vertical: items.SortCompare(&SortVertical); break;
    case Sorting::Custom:
        if (onCustomSort) items.SortCompare(onCustomSort);
        else Sort(items);
    }
    return items;
}
Ref<Entity> VokGrid::GetChild(int index) {
    auto items = GetChildList();
    return index >= 0 && index < items.Count() ? items[index] : nullptr;
}
void VokGrid::AddChild(const Ref<Entity>& item) {
    if (!item) return;
    item->SetParent(entity);
    ResetPosition(GetChildList());
}
bool VokGrid::RemoveChild(const Ref<Entity>& item) {
    auto items = GetChildList();
    if (!items.Remove(item)) return false;
    // Only the remaining items get new places; the removed one is still a child of the grid.
    ResetPosition(items);
    return true;
}

void VokGrid::Reposition(bool useSmoothAnimation) {
    // The passes read animateSmoothly, so it is swapped for this one and put back afterwards.
    const bool usual = std::exchange(animateSmoothly, useSmoothAnimation);
    Reposition();
    animateSmoothly = usual;
}
void VokGrid::Reposition() {
    // Init waits for the first pass in which the grid is active in the scene, and runs once.
    if (!mInitDone && entity->IsActiveInScene()) {
        mInitDone = true;
        Init();
    }
    ResetPosition(GetChildList());
    onReposition();
}

void VokGrid::ResetPosition(const List<Ref<Entity>>& items) {
    // A cell size of 0 or less leaves that coordinate as it is, which also avoids a division by
    // zero.
    const auto snap = [](float place, float cell) { return cell > 0 ? std::nearbyint(place / cell) * cell : place; };
    int x = 0, y = 0, maxX = 0, maxY = 0;
    for (auto& item : items) {
        const Vector3 from = item->localPosition;
        Vector3 place = arrangement == Arrangement::CellSnap ? Vector3(snap(from.x, cellWidth), snap(from.y, cellHeight), from.z)
                        : arrangement == Arrangement::Horizontal ? Vector3(cellWidth * float(x), -cellHeight * float(y), from.z)
                                                                 : Vector3(cellWidth * float(y), -cellHeight * float(x), from.z);
        place += Vector3(offset, 0);
        if (animateSmoothly && glm::dot(place - from, place - from) >= 0.0001f)
            SpringPosition::Begin(item, place, 15)->ignoreTimeScale = true;
        else {
            // A spring left from an earlier glide gets the new target too, or it could pull the
            // item back to its old place.
            if (auto spring = item->GetComponent<SpringPosition>()) spring->target = place;
            item->localPosition = place;
        }
        maxX = std::max(maxX, x);
        maxY = std::max(maxY, y);
        if (++x >= maxPerLine && maxPerLine > 0) {
            x = 0;
            ++y;
        }
    }
    // In columns x counts downwards, so the two extents change places before they become width and
    // height.
    if (arrangement != Arrangement::Horizontal) std::swap(maxX, maxY);
    const Vector2 share = VokMath::GetPivotOffset(pivot);
    // Measured from the first item to the last: four columns of width 10, centred, shift by -15.
    const Vector3 shift(-cellWidth * float(maxX) * share.x, cellHeight * float(maxY) * (1 - share.y), 0);
    for (auto& child : entity->Children()) {
        auto spring = child->GetComponent<SpringPosition>();
        if (spring) spring->Enabled(animateSmoothly);
        // A gliding child has its target shifted instead of its position, which would make it
        // jump.
        if (spring && animateSmoothly) spring->target += shift;
        else child->localPosition += shift;
    }
}
