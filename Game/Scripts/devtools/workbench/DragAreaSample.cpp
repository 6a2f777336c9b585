/*
 * Lets items be dragged onto areas that hold one item each. On a drop, the item takes the area
 * below it, or a ship the grid cell at its position, and asks whether it is free. If so, MoveIn
 * links area and item to each other; if not, the item returns to where the drag began.
 */
#include "devtools/workbench/DragAreaSample.h"
#include "ui/LocalizationLabel.h"
#include "util/ListEx.h"

DESCRIBE(DragAreaSample, BaseObject, areaType, textMesh, (putAnchor));
DESCRIBE(DragItemSample, VokDragAndDrop);
DESCRIBE(ShipInstaceList, BaseInstanceList, typeList);
DESCRIBE(InstanceExample, BaseObject, shipInstanceList);
DESCRIBE(ShipItemExample, DragItemSample, (example));

void DragAreaSample::UpdateProperty() { textMesh->ChangeText(areaType == AreaType::AirPort ? "飞机场" : "禁停区"); }
void DragAreaSample::MoveIn(const Ref<DragItemSample>& item) {
    if (!IsAllowIn()) return;
    // The former area has to let go first, or it would still count as occupied and refuse other
    // items.
    item->OwnerMoveOut();
    inItem = item;
    item->SetOwner(this);
}
void DragAreaSample::MoveOut() {
    if (auto item = std::exchange(inItem, nullptr)) item->MoveOut();
}

void DragItemSample::DragBegin(Ref<Entity> object) {
    VokDragAndDrop::DragBegin(object);
    cachePos = entity->Position();
}
void DragItemSample::DragEnd(Ref<Entity>, Ref<Entity> below) {
    auto area = below ? below->GetComponent<DragAreaSample>() : nullptr;
    // An item dropped on the area it already stands in finds it occupied, by itself, and goes back
    // to its old place.
    if (area && area->IsAllowIn()) area->MoveIn(this);
    else ResetPos();
}
void DragItemSample::SetOwner(const Ref<DragAreaSample>& area) {
    owner = area;
    entity->Position(Vector3(Vector2((area->putAnchor ? area->putAnchor : Ref<Entity>(area->entity))->Position()), 0));
}
void DragItemSample::OwnerMoveOut() {
    if (auto area = owner.Lock()) area->MoveOut();
}

void ShipInstaceList::IsCreated(const Ref<Entity>& cell, int, int) {
    auto area = cell->GetComponent<DragAreaSample>();
    // Cells take their kinds in the order they are created, and ReadyCreat sets the count back to
    // 0.
    area->areaType = ListEx::GetValueByIndex(typeList, curIndex++);
    area->UpdateProperty();
}
void InstanceExample::OnDragEnd(const Ref<DragItemSample>& ship) {
    const auto index = shipInstanceList->GetIndexByPosition(ship->entity->Position(), false);
    Log("当前触发索引：{0},{1}", index.x, index.y);
    auto area = shipInstanceList->GetCellObject(index.IntX(), index.IntY());
    if (area && area->IsAllowIn()) area->MoveIn(ship);
    else ship->ResetPos();
}
