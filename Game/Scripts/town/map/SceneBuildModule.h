#pragma once
#include "config/town/BuildingTypes.h"
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "town/grid/Point2D.h"

struct BaseCellObject;
struct BuildingLevelUpTipsParam;
struct BuildingSaveData;
struct CellLayout;
struct CellObject;
struct DynamicCellObjectSaveData;
struct GridSystem;
struct GroundObjectBlendSaveData;
struct GroundObjectMap;
struct GroundObjectSaveData;
struct StaticCellObjectSaveData;

struct SceneBuildEventName {
    static constexpr Event<> ChangeBlueprint = "ChangeBlueprint";    // another layout is shown: everything builds anew
    static constexpr Event<> GroundMapInited = "GroundMapInited";
    static constexpr Event<> UpdateGroundCellObject = "UpdateGroundCellObject";
};

/// The island as a map: which layout is shown, what stands in it and where something may stand.
/// The grid and the ground build themselves from it, and write back what has changed.
struct SceneBuildModule : BaseModule {
    // The map
    Ref<::GridSystem> GridSystem() const;
    Ref<GroundObjectMap> GroundMap() const;
    bool IsFriendMode() const { return isFriendMode; }
    bool IsFriend() const { return isFriend; }
    bool IsVisitorFriend() const { return isFriendMode && isFriend; }
    bool IsLoadingMap() const;
    Ref<CellLayout> GetCellLayout(BuildingType type) const;
    Point2D GetMapSize() const;
    Point2D GetMapCellOffset() const;    // the cell in the middle of the world
    Vector3 GetCellSize() const { return cellSize; }
    static constexpr float SplitSize = 0.5f;
    static float CheckCellStepRound(float value) { return float(RoundToInt(value * 2)) * 0.5f; }    // to the nearest half
    static float CheckStepCeil(float value) { return std::ceil(value * 2) * 0.5f; }
    Vector3 WorldPositionToPoint(BuildingType type, Vector3 position) const;

    // The layout that is shown
    Ref<BuildingSaveData> GetBuildingSaveData() const;
    const List<Ref<GroundObjectSaveData>>& GetGroundSaveData() const;
    const Dictionary<string, Ref<DynamicCellObjectSaveData>>& GetDynamicCellObjectSaveDatas() const;
    Ref<StaticCellObjectSaveData> GetStaticCellObjectSaveData(const string& uid) const;
    void SetStaticCellObjectSaveData(const string& uid, const Ref<StaticCellObjectSaveData>& record);
    Ref<DynamicCellObjectSaveData> GetDynamicCellObjectSaveData(const string& uid) const;
    void SetDynamicCellObjectSaveData(const string& uid, const Ref<DynamicCellObjectSaveData>& record);
    void SetDynamicCellObjectSaveDatas(const Dictionary<string, Ref<DynamicCellObjectSaveData>>& records);
    void SetStaticCellObjectSaveDatas(const Dictionary<string, Ref<StaticCellObjectSaveData>>& records);
    void SetGroundSaveData(const List<Ref<GroundObjectSaveData>>& records);
    Ref<BuildingSaveData> GetBuildingBlueprintData(int index) const;
    Ref<BuildingSaveData> CopyBuildingSaveData(int index) const;
    int GetGroundCornerRotate(Point2D point) const;
    void SetGroundCornerRotate(Point2D point, int rotation);
    void SaveSceneBuildData();    // the island has changed
    void OnPlayerLeft() override;

    // What stands in the scene goes into it. Who calls CheckSave says SaveSceneBuildData afterwards
    void CheckSave();
    void CheckSave(const Ref<BaseCellObject>& object);
    void CheckStaticCellObjectSaveData(const Ref<BaseCellObject>& object);

    void LoadMapByFriendMode(const Ref<BuildingSaveData>& record, bool isFriend);
    void ReLoadMapByPlayer();
    void PutTownAway();                                  // hand empty, sickle done, all that stands saved on this device
    bool CheckMapData();                                 // the first time: the founders' island. False: it can't be read
    Ref<BuildingSaveData> LoadDefaultMapData() const;    // none when it is missing
    void SaveToDefaultMap(const string& path);           // only with the tools of developers
    void OnGroundMapInited();
    string GetWendleGameUserId() const;    // of whoever's island is shown
    string GetPlayerName() const;

    void CheckFillGroundObject(Vector3 cellPosition, const string& groundId);
    string GetOverrideGround(const string& groundId, Point2D point) const;
    List<string> GetBlendGroundIds(int x, int y) const;
    List<Ref<GroundObjectBlendSaveData>> GetBlendGroundDatas(Point2D point) const;
    bool HasNeedGroundObstacle(Point2D point) const;

    // Older layouts: SceneBuildModule.Upgrades.cpp
    Ref<BuildingSaveData> CheckUpdateMapVer(Ref<BuildingSaveData> record) const;
    void CheckUpdateMapVer();
    static Ref<BuildingSaveData> UpdateMapVer1(Ref<BuildingSaveData> record);    // a finer grid
    static Ref<BuildingSaveData> UpdateMapVer2(Ref<BuildingSaveData> record);    // nothing overlaps
    static Ref<BuildingSaveData> UpdateMapVer3(Ref<BuildingSaveData> record);    // the ground is painted anew
    static Ref<BuildingSaveData> UpdateMapVer4(Ref<BuildingSaveData> record);    // ruins stand elsewhere

    // Layouts: the island as it was, or as somebody else has arranged his: SceneBuildModule.Layouts.cpp
    Task<bool> SaveBuildingBlueprintData(int slot, Action<> callback = {});    // false: saved without its picture
    bool LoadBuildingBlueprintData(int slot);                                  // false for one that was never saved
    /// Puts the player's own things where the layout has them, and its ground on his island. The rest goes into
    /// storage. Nothing is new, and ruins stay.
    Task<> LoadBlueprint(Ref<BuildingSaveData> record);
    void LoadNetWorkBlueprint(const Ref<BuildingSaveData>& record) { LoadBlueprint(record); }
    void SetBuildingBlueprintDataIsShare(int slot, bool isShare);

    // Buildings come and go: SceneBuildModule.Buildings.cpp
    Ref<CellObject> CreateBuildingObject(
        const string& buildingId, const string& uid, const Ref<Entity>& parent = nullptr, const string& skinId = {});
    Ref<CellObject> CreateDynamicCellObject(
        const string& buildingId, const string& uid, Point2D cell, const string& skinId, optional<Vector2> offset = {});
    string CreateBuildUId();
    Ref<CellObject> CreateBuildingObjectAndPickUp(const string& buildingId, const string& uid);
    Ref<CellObject> CreateBuildingObjectAndPickUp(const string& buildingId, const string& uid, Vector3 mapPosition);
    Ref<CellObject> CreateBuildingObjectAndPickUpMove(const string& buildingId, const string& uid, bool isAutoMoveToInputPoint);
    void TriggerPickUpCellObject(const Ref<CellObject>& object);
    void TriggerPickUpCellObjectAndStartMove(const Ref<CellObject>& object);
    void AddSceneCellObject(const Ref<CellObject>& object);
    void RemoveSceneCellObject(const Ref<CellObject>& object);
    void UpdatePickUpBuilding(const Ref<CellObject>& object);
    void UpdatePickUpBuilding(const Ref<CellObject>& object, Vector3 position, bool isObsLock, bool isUpdateTips);
    void AutoMoveToPosition(const Ref<CellObject>& object);
    void AutoMoveToPositions(const List<Ref<CellObject>>& objects) {
        for (auto& object : List(objects)) AutoMoveToPosition(object);
    }
    void PickUpBuilding(const Ref<CellObject>& object);
    void UpdateGroundByCellObject(const Ref<CellObject>& object, bool forceUpdate);
    List<Point2D> GetCellObjectPointsAndOutlineArea(const Ref<CellObject>& object, int width) const;
    Ref<CellObject> ReplaceBuildingObject(
        const Ref<CellObject>& old, const string& newBuildingId, const string& newSkinId, bool triggerEvent, bool saveAndAdd);
    void RecycleCellObject(const Ref<CellObject>& object, bool isPlayClip);    // back into the player's stock
    void SetCellRecycleCellObject(const string& uid);

    void AddStaticCellObject(const Ref<CellObject>& object) { staticCellObjects.Add(object); }
    void RemoveStaticCellObject(const Ref<CellObject>& object) { staticCellObjects.Remove(object); }
    const List<Ref<CellObject>>& GetStaticCellObjects() const { return staticCellObjects; }
    BuildingType GetBuildingTypeByUId(const string& uid) const;
    Ref<CellObject> GetCellObjectByUId(const string& uid) const;
    Ref<CellObject> GetCellObjectByUId(const string& uid, BuildingType type) const;
    List<Ref<CellObject>> GetCellObjects(const string& buildingId) const;
    Ref<CellObject> GetCellObject(const string& buildingId) const;    // the first of them; none
    List<Ref<CellObject>> GetCellObjects(BuildingType type = BuildingType::SceneObject) const;
    List<Ref<CellObject>> FindCellObjects(const std::function<bool(const Ref<CellObject>&)>& test, BuildingType type) const;

    const List<Ref<CellObject>>& GetConstructingBuildings() const { return constructingBuildings; }
    void AddConstructingBuilding(const string& uid);
    void RemoveConstructingBuilding(const string& uid);
    void ClearConstructingBuildings() { constructingBuildings.Clear(); }
    void RebuildConstructingBuildingsCache();
    void SetNavBuildingObsIsActive(bool isActive);
    bool HasWorking(const string& uid, const string& buildingId) const;
    void SetIsBuildingNeedUnlock(const string& buildingId, bool isNeeded) { unlockBuildingDic[buildingId] = isNeeded; }
    bool GetIsBuildingNeedUnlock(const string& buildingId) const { return unlockBuildingDic.Get(buildingId, true); }
    void BuildingLevelUp(const string& buildingId, int lastLevel, int currentLevel, const Action<>& callback = {});
    void ShowBuildingLevelUpWindow(const Ref<BuildingLevelUpTipsParam>& param);

    // May it stand there, and what does? SceneBuildModule.Places.cpp
    bool IsCanPlaceBuilding(const Ref<CellObject>& object) const;
    bool IsCanPlaceBuilding(int x, int y, float offsetX, float offsetY, float sizeX, float sizeY) const;
    bool IsCanPlaceBuildings(const List<Ref<CellObject>>& objects) const;    // all of them, also beside each other
    bool CheckPlacement(Vector2 min, Vector2 max, const List<Ref<CellObject>>& temporaryBuildings) const;
    List<Ref<CellObject>> GetOtherObstacles(const Ref<CellObject>& object) const;    // the last test met them
    List<Ref<CellObject>> GetNearObjects(const Ref<CellObject>& object) const;
    bool HasBlock(const Ref<CellObject>& object) const;
    bool HasBlock(Point2D point, Point2D size) const;
    bool IsBlock(Point2D point) const { return HasBlock(point, Point2D::One); }
    bool HasObstacle(const Ref<CellObject>& object) const;
    bool IsObstacle(Point2D point) const;
    bool IsMapOut(int x, int y) const;
    bool IsMapOutOrObstacle(int x, int y) const { return IsMapOut(x, y) || IsObstacle({x, y}); }
    bool IsMapOutOrObstacle(Point2D point) const { return IsMapOutOrObstacle(point.x, point.y); }
    bool IsMapOutOrObstacleByOwnerState(int x, int y) const;
    bool HasCellObject(Point2D point) const;

    Ref<CellObject> GetCellObjectByPoint(Point2D point, BuildingType type = BuildingType::SceneObject) const;
    List<Ref<CellObject>> GetCellObjectsByPoint(Point2D point) const;
    List<Ref<CellObject>> GetCellObjectsByPoints(BuildingType type, const List<Point2D>& points) const;
    List<Point2D> GetCellObjectPoints(const Ref<CellObject>& object) const;
    List<Point2D> GetCellObjectAroundPoint(const Ref<CellObject>& object, bool includeCorner, BuildingType type) const;
    List<Point2D> GetCellObjectAroundPointByInArea(
        const Ref<CellObject>& object, bool includeCorner, BuildingType type, int areaIndex) const;
    List<Point2D> GetCanPoints(Vector3 worldPosition, int maxRadius) const;
    Vector3 FindRandomWalkablePoint(float radius, Vector3 worldPosition) const;
    Ref<CellObject> GetCellObjectByScreenPosition(Vector2 screenPosition, BuildingType type) const;
    List<Ref<CellObject>> GetCellObjectsByScreenPosition(Vector2 screenPosition, BuildingType type) const;
    static bool IsPointAreaOverlapping(Vector2 originMin, Vector2 originMax, Vector2 targetMin, Vector2 targetMax);
    static bool IsBuildingOverlapping(const List<Ref<CellObject>>& buildings, const Ref<CellObject>& target);
    void MoveMapAllObject(Point2D offset);

    // Ruins are cleared in an order: SceneBuildModule.Obstacles.cpp
    bool IsCanRemoveObstacleByConfigUId(const string& uid);
    List<string> GetUnlockObstacleUIds();
    string CheckCurrentCleanObstacleUId();
    string CheckNextCleanObstacleUId();
    string GetCurrentCleanObstacleUId();
    string GetNextCleanObstacleUId();
    Ref<CellObject> GetCurrentCleanObstacle();
    Ref<CellObject> GetNextCleanObstacle();
    void ClearCleanObstacleCache();
    List<Ref<CellObject>> GetUnlockObstacles();
    const List<Ref<CellObject>>& GetRemovingObstacles() const { return removingObstacles; }
    void AddRemovingObstacle(const string& uid);
    void RemoveRemovingObstacle(const string& uid);
    void ClearRemovingObstacles();
    void RebuildRemovingObstaclesCache();
    void OnRemoveObstacleEnd(const Ref<CellObject>& ruin);

    Ref<EventCenter> SceneBuildEvent = New<EventCenter>();
    List<string> LightFilterRules{"Light", "light", "光"},
        ShadowFilterRules{"Shadow", "投影", "阴影"};    // in the names of materials
    Vector3 cellSize{2.56f, 2.56f, 0};
    static constexpr int CurrentMapVer = 4;
    static constexpr int LayoutBefore = 4;    // the slot of the island as it stood before a layout was put up
    bool isFriendMode = false, isFriend = false;
    Ref<BuildingSaveData> friendBuildingSaveData;

private:
    void StoreWhatOverlaps();
    Ref<BuildingSaveData> KeepLayout(int slot);
    void StoreWhatCanBeMoved();
    string TakeBuildings(const BuildingSaveData& plan);
    void TakeGround(const BuildingSaveData& plan, const std::unordered_set<Point2D>& staying);

    List<Ref<CellObject>> constructingBuildings, removingObstacles, staticCellObjects;
    Dictionary<string, bool> unlockBuildingDic;
    string currentCleanObstacleUId, nextCleanObstacleUId;
    int currentCheckFrame = -1, nextCheckFrame = -1;
};
