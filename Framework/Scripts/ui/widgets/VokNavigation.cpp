/*
 * Keeps one mark on an item and moves it by direction. Enabled items stand in a shared list, which
 * Get searches for the nearest fitting one when no active neighbour is named. Move asks the marked
 * item, which hands its answer to SetHover, and that tells the old item, the new one and the
 * control's listeners. An item that is disabled leaves the list first and then gives up the mark.
 */
#include "ui/widgets/VokNavigation.h"
#include "frame/Visitor.h"

DESCRIBE(VokNavigationItem, BaseObject, constraint, group, (left), (right), (up), (down));
DESCRIBE(BaseNavItem, VokNavigationItem);

Ref<VokNavigationControl> Visitor::Navigation() { return VokNavigationControl::Instance(); }

static PerGame<List<Weak<VokNavigationItem>>> items;    // all that are switched on

void VokNavigationItem::OnEnable() {
    BaseObject::OnEnable();
    items->Add(this);
}
void VokNavigationItem::OnDisable() {
    BaseObject::OnDisable();
    items->RemoveWhere([this](auto& item) { return item.pointer == this; });
    if (IsHover()) VokNavigationControl::Instance()->ExitItem(this);
}
void VokNavigationItem::HoverThis() { VokNavigationControl::Instance()->SetHover(this); }
bool VokNavigationItem::IsHover() const { return VokNavigationControl::Instance()->CurrentHoverItem() == this; }
void VokNavigationItem::Internal_Move(VokDirection direction) { VokNavigationControl::Instance()->SetHover(Get(direction)); }
void VokNavigationItem::Internal_HoverStateChanged() {
    OnNavigationChanged();
    OnHoverChangedHandle(true);
}

Ref<VokNavigationItem> VokNavigationItem::Get(VokDirection direction) const {
    // named holds a null pointer at this index, so none must leave before it is read.
    if (direction == VokDirection::none) return nullptr;
    const bool isSideways = direction == VokDirection::left || direction == VokDirection::right;
    const Ref<VokNavigationItem>* named[] = {nullptr, &left, &right, &up, &down};
    if (IsActive(*named[int(direction)])) return *named[int(direction)];
    // A named neighbour has been taken before this, so the constraint limits only the search.
    if (constraint == Constraint::Explicit || constraint == (isSideways ? Constraint::Vertical : Constraint::Horizontal))
        return nullptr;

    static constexpr float Cone = 0.707f;    // 45 degrees to each side
    const Vector3 ways[] = {Vector3(0), {-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}};
    const Vector3 place = entity->Position(),
                  way = glm::normalize(entity->ToWorld(ways[int(direction)]) - entity->ToWorld(Vector3(0)));
    Ref<VokNavigationItem> nearest;
    float least = std::numeric_limits<float>::max();
    for (auto& known : *items) {
        auto item = known.Lock();
        if (!item || item == this || item->group != group || item->constraint == Constraint::Explicit) continue;
        const Vector3 delta = item->entity->Position() - place;
        const float distance = glm::length(delta);
        // Items at the same place have no direction; leaving here also avoids a division by zero.
        if (distance <= 0.00001f || glm::dot(delta / distance, way) < Cone) continue;
        // What lies aside counts twice
        const Vector3 own = entity->ToLocal(item->entity->Position()) * (isSideways ? Vector3(1, 2, 1) : Vector3(2, 1, 1));
        // Going up, an item 5 aside and 9 ahead scores 10 * 10 + 9 * 9 = 181; on a tie the later
        // one in the list wins.
        if (const float score = glm::dot(own, own); score <= least) {
            least = score;
            nearest = item;
        }
    }
    return nearest;
}

void BaseNavItem::OnStart() {
    VokNavigationItem::OnStart();
    UpdateHover();
}
void BaseNavItem::OnEnable() {
    VokNavigationItem::OnEnable();
    if (IsStarted()) UpdateHover();
}

void VokNavigationControl::Notify(const Ref<VokNavigationItem>& item) {
    if (item) item->Internal_HoverStateChanged();
    OnNavigationChanged();
}
void VokNavigationControl::SetHover(const Ref<VokNavigationItem>& item) {
    if (!item || item == currentHoverItem) return;
    // The mark is empty while the old item is told, so its IsHover() is already false. With no old
    // item the control's listeners are still called, so they hear twice for each change.
    Notify(std::exchange(currentHoverItem, nullptr));
    currentHoverItem = item;
    Notify(item);
}
void VokNavigationControl::CleanHover() { Notify(std::exchange(currentHoverItem, nullptr)); }
void VokNavigationControl::ExitItem(const Ref<VokNavigationItem>& item) {
    // The item itself is not told, only the listeners; if another item holds the mark nothing
    // happens.
    if (!IsHover(item)) return;
    currentHoverItem = nullptr;
    OnNavigationChanged();
}
void VokNavigationControl::Move(VokDirection direction) {
    // The local copy keeps the item at hand while SetHover empties currentHoverItem.
    if (auto item = currentHoverItem) item->Internal_Move(direction);
}
void VokNavigationControl::Move(bool left, bool right, bool up, bool down) {
    Move(left    ? VokDirection::left
         : right ? VokDirection::right
         : up    ? VokDirection::up
         : down  ? VokDirection::down
                 : VokDirection::none);
}
