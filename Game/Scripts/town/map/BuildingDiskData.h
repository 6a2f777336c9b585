#pragma once
#include "save/BaseDiskData.h"
#include "town/map/BuildingSaveData.h"

/// The island, in slot 0, and the player's blueprints of it.
struct BuildingDiskData : BaseDiskData {
    Ref<BuildingSaveData> CheckInitBuildingSaveData(int slot);
    Ref<BuildingSaveData> GetBuildingSaveData(int slot = 0) { return CheckInitBuildingSaveData(slot); }
    void SetBuildingSaveData(int slot, const Ref<BuildingSaveData>& record);
    string CreateBuildUId() { return Text(buildUId++); }
    void SetCellRecycleCellObject(const string& uid);    // no longer stands on the island
    void RemoveDynamicCellObjectSaveData(const string& uid) { GetBuildingSaveData()->dynamicCellObjectSaveDatas.Remove(uid); }
    int GetGroundCornerRotate(Point2D cell) { return GetBuildingSaveData()->GetGroundCornerRotate(cell); }
    void SetGroundCornerRotate(Point2D cell, int turns);
    void SetBuildingDataIsShare(int slot, bool isShare);
    /// Ends the saving of a blueprint: takes its picture from the scene's camera.
    Task<bool> SaveBuildingSaveDataAsync(int slot, Action<bool> completed = {});
    void SaveBuildingSaveData(int slot) { SaveBuildingSaveDataAsync(slot); }

    void OnLoadAfterHandle() override;
    void OnSaveDataBeforeHandle() override;

    Dictionary<int, Ref<BuildingSaveData>> buildingSaveDatas;
    int buildUId = 0;
};
