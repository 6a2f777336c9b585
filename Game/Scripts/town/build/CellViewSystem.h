#pragma once
#include "town/grid/CellObject.h"

struct BuildingObjectSceneInfoVO;

/// What a tap on something of the island is about.
ENUM(BuildingViewType, None = 0, Farm = 1, Combine_Produce = 2, Ships = 4, ConstructionSite = 8, Store = 16, Order = 32,
    Obstacle = 64, Combine_Processing = 128, Combine = 130, Others = 256, SelectedFrame = 395, Signboard = 512, Fountain = 1024,
    Tent = 2048, Stadium = 4096, CleanObstacle = 8192, Fishing = 16384, ExpeditionFlag = 32768, WishBoard = 65536,
    FishingPool = 131072, Institute = 262144, IsInRest = 430247, Guild = 524288, Campfire = 1048576, CustomWindow = 2097152,
    NavSurface = 4194304, WishBuilding = 8388608, GachaBuilding = 16777216, Campfire_Main = 33554432);
/// What happens to an open view of another kind: nothing, it closes and that was it, it makes room.
ENUM(JumpingType, None, CheckCloseJump, CloseAndJumpTo);

/// Decides what a tap on a building does: a window, a notice, a work that ends, or the panels around the chosen building.
struct CellViewSystem : Object, ModuleControl {
    /// False when the tap is refused, or only closed what was open.
    bool JumpToBuildingObject(const Ref<CellObject>& object, JumpingType jumpingType, bool isJumpTo, Action<> onJumpComplete = {},
        bool useScreenEffect = true);
    bool CanJumpToBuilding(
        const Ref<CellObject>& object, JumpingType jumpingType, string& buildingUId, BuildingViewType& viewType);
    bool ShouldShowView(const Ref<CellObject>& object, BuildingViewType viewType, bool& shouldJump);
    void ShowBuildingView(const Ref<CellObject>& object, BuildingViewType viewType, const string& buildingUId);
    void UpdateSelectionState(const Ref<CellObject>& object, BuildingViewType viewType, const string& buildingUId);

    BuildingViewType CheckBuildingViewType(const Ref<CellObject>& object);    // as it is built
    BuildingViewType GetCellViewType(const Ref<CellObject>& object);          // as it counts now
    BuildingViewType GetCellViewType() { return GetCellViewType(selectingCellObject_UI); }
    bool IsCellViewType(BuildingViewType type) { return (int(GetCellViewType()) & int(type)) != 0; }
    bool IsFarmView() { return IsCellViewType(BuildingViewType::Farm); }
    bool HasCellView() const { return bool(selectingCellObject_UI); }
    Ref<CellObject> GetSelectingCellObject_UI() const { return selectingCellObject_UI; }     // whose view is open
    Ref<CellObject> GetSelectingCellObject() const { return selectingCellObject_Select; }    // tapped last
    void Close();
    void CloseByUserControl() { Close(); }
    void ClearViewTypeCache(const string& buildingUId) {
        if (!buildingUId.empty()) viewTypeCache.Remove(buildingUId);
    }
    void ClearAllViewTypeCache() { viewTypeCache.Clear(); }

    bool IsObstacle(const CellObject& object) const { return object.IsObstacle(); }
    bool CheckObstacleCanShow(const Ref<CellObject>& object, bool& shouldJump);
    void CheckConstructionSite(const string& buildingUId);
    void CheckCleanObstacleSite(const string& buildingUId);
    bool CheckFishingUnlock(const string& buildingUId);
    void CheckRemoveObstacle(const string& buildingUId);
    void PlayOpenViewAudio(const Ref<CellObject>& object, const string& buildingUId);

private:
    BuildingViewType ViewTypeOf(const CellObject& object) const;
    void Open(const char* windowName);
    Ref<CellObject> selectingCellObject_UI, selectingCellObject_Select;
    bool hasView = false;
    BuildingViewType lastViewType = BuildingViewType::None;
    Dictionary<string, BuildingViewType> viewTypeCache;
};

/// The sign over an island that is still closed.
struct MapUnlockTips : BaseObject, IOptionalUnit {
    Point2D WholeSize() const override { return Point2D::One; }
    ::OptionalUnitType OptionalUnitType() const override { return ::OptionalUnitType::MapTips; }
    Ref<CellObject> CellObjectSelf() const override { return nullptr; }
    Ref<Entity> Transform() const override { return entity; }
    void ClickMapUnlockTips();
};

/// Effects that the scene throws out.
NAMES(InjectId, ClickEffect_Scene, ClickEffect_UI, FishBloodEffect_Scene, FishingUpdateBait_Scene);
