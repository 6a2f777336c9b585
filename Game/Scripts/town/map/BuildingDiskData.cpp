/*
 * Holds the player's layouts by slot, and its setters mark the data as changed. Asking for a slot
 * creates an empty layout if there is none, so callers can chain on the result without a null
 * check.
 */
#include "town/map/BuildingDiskData.h"
#include "town/grid/CellObjectSaveData.h"

DESCRIBE(BuildingDiskData, BaseDiskData, buildingSaveDatas, buildUId);

Ref<BuildingSaveData> BuildingDiskData::CheckInitBuildingSaveData(int slot) {
    // A reference into the dictionary, so the new layout lands in the slot itself. Asking alone
    // does not mark the data as changed.
    auto& layout = buildingSaveDatas[slot];
    if (!layout) layout = New<BuildingSaveData>();
    return layout;
}
void BuildingDiskData::SetBuildingSaveData(int slot, const Ref<BuildingSaveData>& record) {
    buildingSaveDatas[slot] = record;
    SetDirty();
}
void BuildingDiskData::SetCellRecycleCellObject(const string& uid) {
    auto island = GetBuildingSaveData();
    // A static record stays and is only flagged, while a dynamic one is deleted.
    if (auto fixed = island->GetStaticCellObjectSaveData(uid)) fixed->isRecovery = true;
    else island->dynamicCellObjectSaveDatas.Remove(uid);
    SetDirty();
}
void BuildingDiskData::SetGroundCornerRotate(Point2D cell, int turns) {
    GetBuildingSaveData()->SetGroundCornerRotate(cell, turns);
    SetDirty();
}
void BuildingDiskData::SetBuildingDataIsShare(int slot, bool isShare) {
    GetBuildingSaveData(slot)->SetIsShare(isShare);
    SetDirty();
}

void BuildingDiskData::OnLoadAfterHandle() {
    BaseDiskData::OnLoadAfterHandle();
    for (auto& [slot, layout] : buildingSaveDatas)
        if (layout) layout->RemoveBrokenRecords();
}
void BuildingDiskData::OnSaveDataBeforeHandle() {
    BaseDiskData::OnSaveDataBeforeHandle();
    auto town = GetBuildingSaveData();    // one that was never entered has no ground yet either
    // Ground without a single dynamic object is only logged; the saving is not stopped.
    if (!town->groundObjectSaveDatas.IsEmpty() && town->dynamicCellObjectSaveDatas.IsEmpty())
        LogError("BuildingDiskData Not Data");
}
