#include "ui/layout/InstanceList.h"
#include "util/VokTool.h"

DESCRIBE(BaseInstanceList, BaseObject, hCount, vCount, size, space, (prefab), autoCreate, (UpdateNow));
DESCRIBE(InstanceList, BaseInstanceList);

void BaseInstanceList::OnStart() {
    BaseObject::OnStart();
    if (autoCreate) ReCreat();
}
void BaseInstanceList::Update() { if (std::exchange(UpdateNow, false)) ReCreat(); }

void BaseInstanceList::ReCreat() {
    ReadyCreat();
    VokTool::CleanChildren(entity);
    cells.assign(size_t(std::max(hCount, 0) * std::max(vCount, 0)), nullptr);
    for (int row = 0; row < vCount; ++row) for (int column = 0; column < hCount; ++column) OnCreat(column, row);
    CreatComplete();
    On_CreateCompleteHandle();
}
void BaseInstanceList::OnCreat(int column, int row) {
    if (!prefab) return;
    auto cell = VokTool::Instance(prefab, entity);
    cell->name = Format("{0}_{1}", column, row);
    cell->localPosition = GetLocalPosition(column, row);
    cells[row * hCount + column] = cell;
    IsCreated(cell, column, row);
}
Ref<Entity> BaseInstanceList::CellAt(int column, int row) const {
    const int place = row * hCount + column;
    return CheckOutSide(column, row) || place >= cells.Count() ? nullptr : cells[place];
}
