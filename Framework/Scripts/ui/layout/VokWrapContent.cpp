/*
 * Scrolls an endless strip with few items. A drag moves the view, the view shifts its clip offset
 * the opposite way and tells onClipMove, and the strip answers by moving items that are too far
 * from the centre to the other end. Each moved item is reported with its new index, so its content
 * can be filled in again.
 */
#include "ui/layout/VokWrapContent.h"
#include "ui/layout/VokGrid.h"
#include "util/VokTool.h"

DESCRIBE(VokWrapView, BaseObject, clipOffset, clipCenter, clipSize);
DESCRIBE(VokWrapContent, BaseObject, itemSize, cullContent, hideInactive, isHorizontal);
DESCRIBE(VokWrapDragArea, VokDragInput, movement, (wrapView));

// ---- the view

std::array<Vector3, 4> VokWrapView::WorldCorners() const {
    const Vector2 low = clipOffset + clipCenter - clipSize * 0.5f, high = low + clipSize;
    return {entity->ToWorld({low, 0}), entity->ToWorld({low.x, high.y, 0}), entity->ToWorld({high, 0}),
        entity->ToWorld({high.x, low.y, 0})};
}
void VokWrapView::LocalPosition(Vector3 value) {
    const Vector3 move = value - entity->localPosition;
    if (glm::dot(move, move) < 1e-10f) return;
    entity->localPosition = value;
    // The position is written first, because listeners compute the corners from both values. At x
    // = -250 the offset is 250, which keeps the seen rectangle in place below the parent.
    ClipOffset(-Vector2(value));
}
void VokWrapView::ClipOffset(Vector2 value) {
    // Changes of up to 0.001 on both axes are dropped, and listeners are not called.
    if (std::abs(value.x - clipOffset.x) <= 0.001f && std::abs(value.y - clipOffset.y) <= 0.001f) return;
    clipOffset = value;
    onClipMove(this);
}

// ---- the strip

bool VokWrapContent::FindView() { return mWrapView || (mWrapView = VokTool::FindInParents<VokWrapView>(entity)); }

void VokWrapContent::OnStart() {
    BaseObject::OnStart();
    SortBasedOnWrapViewMovement();
    // While mFirstTime is set, this pass reports every item, wrapped or not; later passes report
    // only those that wrap.
    WrapContent();
    if (mWrapView) mWrapView->onClipMove += {this, &VokWrapContent::OnMove};
    mFirstTime = false;
}
void VokWrapContent::OnDestroy() {
    // The view can outlive the strip, and must not go on calling it.
    if (mWrapView) mWrapView->onClipMove -= {this, &VokWrapContent::OnMove};
    BaseObject::OnDestroy();
}
void VokWrapContent::TakeChildren(int (*compare)(const Ref<Entity>&, const Ref<Entity>&)) {
    if (!FindView()) return;
    // The list is taken here and not renewed while scrolling, so children added later join only at
    // the next sort.
    mChildren = entity->Children().Where([this](auto& child) { return !hideInactive || child->IsActiveInScene(); });
    mChildren.SortCompare(compare);
    ResetChildPositions();
}
void VokWrapContent::SortBasedOnWrapViewMovement() {
    TakeChildren(isHorizontal ? &VokGrid::SortHorizontal : &VokGrid::SortVertical);
}
void VokWrapContent::SortAlphabetically() { TakeChildren(&VokGrid::SortByName); }
void VokWrapContent::ResetChildPositions() {
    for (int i = 0; i < mChildren.Count(); ++i) {
        const float place = itemSize * float(i);
        // Vertical strips run downwards, so their items are reported as 0, -1, -2 and so on.
        mChildren[i]->localPosition = isHorizontal ? Vector3(place, 0, 0) : Vector3(0, -place, 0);
        UpdateItem(mChildren[i], i);
    }
}

void VokWrapContent::WrapContent() {
    if (!FindView()) return;
    const auto corners = mWrapView->WorldCorners();
    const int axis = Axis();
    // The corners are brought into the strip's own space, where the items' positions are measured.
    const float low = entity->ToLocal(corners[0])[axis], high = entity->ToLocal(corners[2])[axis], centre = (low + high) / 2;
    const float extents = itemSize * float(mChildren.Count()) / 2;
    for (int i = 0; i < mChildren.Count(); ++i) {
        auto& item = mChildren[i];
        if (!item) continue;
        const float away = item->localPosition[axis] - centre;
        // An item more than half the strip from the centre moves by the whole length: five items
        // of 100 wrap beyond 250, by 500.
        const float wrap = away < -extents ? 2 * extents : away > extents ? -2 * extents : 0;
        item->localPosition[axis] += wrap;
        if (wrap != 0 || mFirstTime) UpdateItem(item, i);
        if (!cullContent) continue;
        const float place = item->localPosition[axis];
        // One item size of margin on both sides keeps an item active until it is fully out of
        // sight.
        item->SetActive(place > low - itemSize && place < high + itemSize);
    }
}
void VokWrapContent::UpdateItem(const Ref<Entity>& item, int index) {
    // Rounding absorbs small float errors: 499.99 with items of 100 is still index 5.
    onInitializeItem(item, index, RoundToInt(item->localPosition[Axis()] / itemSize));
}

// ---- the finger

void VokWrapDragArea::OnDragBeginHandle(Vector2 finger, Vector2 start) {
    VokDragInput::OnDragBeginHandle(finger, start);
    // Finger and view are remembered together, and each move is measured from them, so errors of
    // single steps do not add up.
    cacheDragPos = GetWorldPos(finger);
    if (wrapView) cacheWrapPos = wrapView->LocalPosition();
    WrapDragBegin();
}
void VokWrapDragArea::OnDragMoveHandle(Vector2 finger, Vector2 delta) {
    VokDragInput::OnDragMoveHandle(finger, delta);
    Vector3 move = GetWorldPos(finger) - cacheDragPos;
    // The other axis is cleared in world space, before the parent's transform is applied.
    move[movement == Movement::Horizontal ? 1 : 0] = 0;
    if (wrapView) {
        auto place = wrapView->entity->Parent();    // the strip keeps to the finger, however large the screen shows it
        // ToLocal converts points, so the parent's own offset is subtracted to get a pure
        // movement: below a parent scaled by 2, a move of 10 becomes 5.
        wrapView->LocalPosition(cacheWrapPos + (place ? place->ToLocal(move) - place->ToLocal(Vector3(0)) : move));
    }
    // Passes on the world movement since the drag began, not the last step.
    WrapDragMove(Vector2(move));
}
