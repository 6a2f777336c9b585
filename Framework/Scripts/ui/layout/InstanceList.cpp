/*
 * Fills a grid with copies of a prefab and converts between cells and places. ReCreat clears the
 * children, empties the slots, makes the cells row by row and then tells its listeners; it runs at
 * the start with autoCreate, or in the update after UpdateNow is set.
 */
#include "ui/layout/InstanceList.h"
#include "ui/widgets/VokNavigation.h"
#include "util/VokTool.h"

DESCRIBE(BaseInstanceList, BaseObject, hCount, vCount, size, space, (prefab), autoCreate, (UpdateNow));
DESCRIBE(InstanceList, BaseInstanceList);

void BaseInstanceList::OnStart() {
    BaseObject::OnStart();
    if (autoCreate) ReCreat();
}
void BaseInstanceList::Update() {
    if (std::exchange(UpdateNow, false)) ReCreat();
}

void BaseInstanceList::ReCreat() {
    ReadyCreat();
    VokTool::CleanChildren(entity);
    // The slots must exist before the loops, because SetCellObject writes by index. A negative
    // count gives no slots and no cells.
    instances.assign(size_t(std::max(hCount, 0) * std::max(vCount, 0)), nullptr);
    for (int row = 0; row < vCount; ++row)
        for (int column = 0; column < hCount; ++column) OnCreat(column, row);
    CreatComplete();
    On_CreateCompleteHandle();
}
void BaseInstanceList::OnCreat(int column, int row) {
    if (!prefab) return;
    auto cell = VokTool::Instance(prefab, entity);
    cell->name = Format("{0}_{1}", column, row);
    SetLocalPosition({column, row}, cell);
    SetCellObject(cell, column, row);
    IsCreated(cell, column, row);
}
Vector3 BaseInstanceList::GetLocalPosition(VokPoint2 cell, bool fixOutSide) const {
    const Vector2 place = fixOutSide ? FixIndex(cell) : cell;
    // Rows go down, so y is negated: with size 1 and space 0.1, cell {2,1} lies at (2.2, -1.1).
    return {place * (size + space) * Vector2(1, -1), 0};
}
VokPoint2 BaseInstanceList::GetFloatIndexByPosition(Vector3 world, bool fixIndex) const {
    const Vector2 place = Vector2(entity->ToLocal(world)) * Vector2(1, -1) / (size + space);
    return fixIndex ? Fix(place) : place;
}
VokPoint2 BaseInstanceList::GetIndexByPosition(Vector3 world, bool fixIndex) const {
    // The fraction is taken unclamped and floored, so a place just left of the grid gives column
    // -1, not 0.
    const Vector2 cell = glm::floor(GetFloatIndexByPosition(world, false));
    return fixIndex ? Fix(cell) : cell;
}
VokPoint2 BaseInstanceList::GetPointByDirection(VokPoint2 cell, VokDirection direction) const {
    switch (direction) {
    case VokDirection::left: return GetLeft(cell);
    case VokDirection::right: return GetRight(cell);
    case VokDirection::up: return GetUp(cell);
    case VokDirection::down: return GetDown(cell);
    default: return {};
    }
}
Ref<Entity> BaseInstanceList::CellAt(int column, int row) const {
    const int place = row * hCount + column;
    // The column is checked as well as the index: with three columns, {-1,1} would otherwise find
    // slot 2, the end of row 0.
    return CheckOutSide({column, row}) || place >= instances.Count() ? nullptr : instances[place];
}
