#pragma once
#include "town/grid/CellObject.h"

/// One layer of the grid: who stands in which cell, and whether something else may stand there.
/// Cells are whole numbers; footprints may lie half a cell beside them and overlap a tiny bit.
struct CellLayout : BaseObject, ModuleControl {
    // Who stands where. None: nobody
    const List<Ref<ICellObject>>& GetCellObjects() const { return cellObjects; }
    List<Ref<CellObject>> GetCellObjects(const string& buildingObjectId) const;
    List<Ref<CellObject>> FindCellObjects(const std::function<bool(const Ref<CellObject>&)>& test) const;
    List<Ref<ICellObject>> GetICellObjectsByPoint(Point2D point) const;
    Ref<ICellObject> GetICellObjectByPoint(Point2D point) const;
    Ref<CellObject> GetCellObjectByPoint(Point2D point) const { return As<CellObject>(GetICellObjectByPoint(point)); }
    Ref<ICellObject> GetCellObjectByPoint(Vector3 position) const;    // in cells; only one whose rectangle holds it
    List<Ref<CellObject>> GetCellObjectsByPoint(Point2D point) const { return GetCellObjectsByPoints(List<Point2D>{point}); }
    List<Ref<CellObject>> GetCellObjectsByPoints(const List<Point2D>& points) const;
    List<Ref<CellObject>> GetCellObjectsByPoints(int x, int y, Point2D size) const;    // with a ring of one cell around
    Ref<ICellObject> GetCellObjectByUId(const string& uid) const { return _cellObjectsUIdLink.Get(uid); }
    bool HasCellObject(Point2D point) const { return bool(GetICellObjectByPoint(point)); }
    bool IsCanPickUpPoint(Point2D point) const;    // true when what stands there must stay

    // The cells of a thing
    List<Point2D> GetCellObjectPoints(const ICellObject& object) const { return GetCellObjectPointsAndOutlineArea(object, 0); }
    List<Point2D> GetCellObjectPointsAndOutlineArea(const ICellObject& object, int width) const;
    List<Point2D> GetCellObjectAroundPoint(const ICellObject& object, bool withCorners) const;

    void Add(const Ref<ICellObject>& object);
    void Remove(const Ref<ICellObject>& object);
    void PickUp(const Ref<ICellObject>& object);    // a new one was never in
    void PickDownBuilding(const Ref<ICellObject>& object) { Add(object); }
    void ClearCellObjects();
    void RecycleAll();

    // Cells and places. A position is local to the layer, a point counts cells
    Vector3 GetPoint(Vector3 localPosition, float width, float height) const;    // of the lower left corner
    Vector3 GetPoint(const ICellObject& object) const { return GetPoint(object, object.entity->localPosition); }
    Vector3 GetPoint(const ICellObject& object, Vector3 localPosition) const;
    Vector3 GetPoint(const Entity& object, Vector2 size) const {
        return GetPoint(entity->ToLocal(object.Position()), size.x, size.y);
    }
    Vector3 GetPoint(Vector3 worldPosition) const { return GetPoint(entity->ToLocal(worldPosition), 1, 1); }
    Vector3 GetCellObjectPoint(const ICellObject& object) const { return LocalToPoint(object.entity->localPosition); }
    Vector3 WorldPositionToPoint(Vector3 position) const { return LocalToPoint(entity->ToLocal(position)); }
    Vector3 GetPositionLocal(float x, float y) const;    // of a cell's lower left corner
    Vector3 GetPosition(float x, float y) const { return GetPositionLocal(x, y); }
    Vector3 GetWorldPosition(float x, float y) const { return entity->ToWorld(GetPositionLocal(x, y)); }
    Vector3 GetMaxPosistion() const;
    Vector3 GetMapRandomPosition() const;
    Vector3 GetOffsetAutoMoveToPosition(const Entity& object, float x, float y, Vector2 size, Vector2 offset) const;
    Vector3 GetAutoMoveToPosition(const ICellObject& object) const;
    Vector3 GetAutoMoveToPosition(const Entity& object, float x, float y, Vector2 size) const {
        return GetOffsetAutoMoveToPosition(object, x, y, size, {0, 0});
    }
    void AutoUpdatePoint(ICellObject& object) const;    // its cell from where it stands
    void UpdateCellMove(ICellObject& object) const { AutoUpdatePoint(object); }
    void UpdateCellObjectPosition(const Ref<ICellObject>& object) const;
    void LookToCellObjectPosition(const Ref<ICellObject>& object) const;
    Point2D LookToCellObjectPosition(const Ref<Entity>& object, Vector2 size) const;

    // Marks that all layers share
    void SetBuilding(int x, int y, int width, int height, bool value);
    void AddBuilding(int x, int y, int width, int height) { SetBuilding(x, y, width, height, true); }
    void SetObstacle(int x, int y, int width, int height, bool value);
    void AddObstacle(int x, int y, int width, int height) { SetObstacle(x, y, width, height, true); }
    void RemoveObstacle(int x, int y, int width, int height) { SetObstacle(x, y, width, height, false); }
    bool IsMapOut(int x, int y) const;
    bool IsMapOut(int x, int y, int width, int height) const;
    bool IsMapOut(int x, int y, Vector2 offset, Vector2 size) const;    // a whole footprint
    bool IsBuilding(int x, int y) const;
    bool GetBuilding(int x, int y) const { return IsBuilding(x, y); }
    bool IsObstacle(int x, int y) const;
    bool IsObstacle(int x, int y, int width, int height) const;
    bool IsObstacle(float x, float y, float width, float height) const;
    bool IsObstacleByOwnerState(int x, int y) const { return IsObstacle(x, y); }
    bool IsObstacleByAll(float x, float y, float width, float height) const;    // at all four corners
    bool HasObstacle(const ICellObject& object) const;
    bool HasNeedGroundObstacle(Point2D point) const { return IsBuilding(point.x, point.y) || IsObstacle(point.x, point.y); }
    bool GetObstacle(int x, int y) const { return HasNeedGroundObstacle({x, y}); }
    bool IsRoad(int x, int y) const;
    bool IsWater(int x, int y) const;

    // May something stand there? Who refuses notes why in the editing state's lastBlockType
    bool IsBlock(int x, int y) const;
    bool IsBlock(int x, int y, int width, int height) const;
    bool HasBlock(const ICellObject& object) const;
    bool IsBlockOther(int x, int y) const;    // buildings do not count
    bool IsBlockOther(float x, float y, float width, float height) const;
    bool HasBlockOther(const ICellObject& object) const;    // nor water under a house, nor land under a boat
    bool CheckPickDownBuilding(const ICellObject& object) const;
    bool CheckPickDownBuilding(int x, int y, int width, int height) const;
    bool IsCanPlaceBuilding(int x, int y, Vector2 offset, Vector2 size);
    bool IsCanPlaceBuilding(const ICellObject& object);
    static bool AreApart(Vector2 min, Vector2 max, const ICellObject& other);    // or overlap by next to nothing
    bool CheckPlacement(Vector2 min, Vector2 max, const List<Ref<CellObject>>& neighbours);
    bool IsCanPlaceBuildings(const List<Ref<CellObject>>& moving, const List<Ref<CellObject>>& others);
    List<Point2D> GetCanPoints(Vector3 worldPosition, int maxRadius) const;    // free cells, the nearest first

    // What the last test met
    const List<Ref<CellObject>>& GetCachedCellObjects() const { return blockBuildingCache; }
    const List<Ref<CellObject>>& GetCacheOwnerBlockObjects() const { return ownerBlockBuildingCache; }
    const List<Ref<CellObject>>& GetCacheNearbyObjects() const { return nearbyObjectsCache; }
    void SetIsCleanPointCache(bool value);

    // The ground that the things of a cell want
    string GetOverrideGround(const string& groundId, Point2D point) const;
    List<string> GetBlendGroundIds(int x, int y) const;
    List<Ref<GroundObjectBlendSaveData>> GetBlendGroundDatas(Point2D point) const;

    static int xMax();
    static int yMax();
    static int PointToIndex(Point2D point) { return point.x + point.y * xMax(); }
    static Point2D IndexToPoint(int index) { return {index % xMax(), index / xMax()}; }
    static bool IsInside(int x, int y) { return x >= 0 && y >= 0 && x < xMax() && y < yMax(); }

    Action<Ref<ICellObject>> OnAdd, OnRemove;

private:
    /// All cells that a footprint touches.
    struct Area {
        int x, y, width, height;
    };
    static Area AreaOf(const ICellObject& object);
    const List<Ref<ICellObject>>* At(Point2D point) const;    // none also beyond the map
    void Mark(const ICellObject& object, const Area& area, bool value);
    Vector3 LocalToPoint(Vector3 position) const;
    void CleanCaches();

    List<Ref<ICellObject>> cellObjects;
    Dictionary<int, List<Ref<ICellObject>>> _cellObjectsPointLink;
    Dictionary<string, Ref<ICellObject>> _cellObjectsUIdLink;
    Dictionary<string, Dictionary<string, Ref<CellObject>>> _kinds;    // by what they are and their own ids
    List<Ref<CellObject>> ownerBlockBuildingCache, blockBuildingCache, nearbyObjectsCache;
    bool isCleanPointCache = true;
};
