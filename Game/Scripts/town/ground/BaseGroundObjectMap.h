#pragma once
#include "modules/ModuleControl.h"
#include "town/ground/GroundChunkManager.h"
#include "ui/BaseObject.h"

struct GroundWalkableMeshGenerator;

/// The ground of the island, cell by cell: built from the saved map, painted by the player, shown by the chunk manager.
struct BaseGroundObjectMap : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void InitGroundMap();
    void InitGroundMap(const List<Ref<GroundObjectSaveData>>& records);
    void StopBuilding() {
        if (isBuilding) StopAllRoutines();
    }    // another island comes: it counts as being built until that one is
    bool IsBuilding() const { return isBuilding; }
    bool IsIndexed() const { return isIndexed; }    // all cells are known, though not all are shown yet

    Ref<GroundObjectSaveData> GetGroundObjectSaveDataByPoint(Point2D point) const { return groundObjectDataMap.Get(point); }
    string GetShowGroundId(Point2D point) const;
    static bool IsDefaultGround(const string& groundId) {
        return groundId == GroundId::Default || groundId == GroundId::Default_Obstacle;
    }
    Vector3 GetPointByScreen(Vector2 screenPoint) const;    // in cells
    static string GenerateGroundObjectPath(Point2D cell, const string& front, const string& after) {
        return Format("{0}{1}_{2}{3}", front, cell.x, cell.y, after);
    }

    // Painting
    string UseingGroundId() const;
    void UseingGroundId(const string& groundId);
    string GetGroundObjectId() const { return UseingGroundId(); }
    void SetGroundObject(const string& groundId) { UseingGroundId(groundId); }
    void CheckFillGroundObject(Point2D cell, const string& groundId);
    void CheckFillGroundObjectBatch(const List<Point2D>& cells, const string& groundId);
    void ReplaceGroundObject(Point2D cell, const string& toGroundId, bool triggerFill);
    void SetBlendGroundDatasToObstacleDefault(Point2D cell);
    void FillGroundObject(Point2D cell, const Ref<GroundObjectSaveData>& record, bool isAutoUpdateGround);
    bool FillGroundObjectDataOnly(Point2D cell, const Ref<GroundObjectSaveData>& record);
    void RestoreAllGroundDataBackups();    // the player thought better of it
    void ClearGroundDataBackups();
    int GroundChangeCount() const;    // cells, since the player began to paint

    // What is shown
    void UpdateGroundByPoint(Point2D cell);
    void UpdateGroundByPointBatch(const std::unordered_set<Point2D>& cells);
    void ClearBlendGroundDataCache(Point2D cell) { blendGroundDataCache.Remove(cell); }
    void ClearAllBlendGroundDataCache() { blendGroundDataCache.Clear(); }

    // How grounds lie on each other and go on next door: BaseGroundObjectMap.Links.cpp
    List<Ref<GroundObjectBlendSaveData>> GetBlendGroundDatas(Point2D cell);    // the lowest first
    List<string> GetBlendGroundIds(int x, int y);                              // also those that buildings bring along
    bool IsObstacle(int x, int y) const;
    static int GetMaskTurn(Point2D cell);    // by how many quarters its borders are turned, so that they differ from the next
    Ref<GroundLinkData> BuildGroundLinkData(Point2D cell, const List<Ref<GroundObjectBlendSaveData>>& grounds);
    Ref<GroundLinkData> GetGroundLinkData(Point2D cell);    // made when it is first asked for

    // Roads, and the parts of the island: BaseGroundObjectMap.Roads.cpp
    bool NoRoad() const { return !CalculateMaxConsecutive(10); }
    bool CalculateMaxConsecutive(int demandCount) const;    // a straight piece of that length
    List<Point2D> GetRoad(Point2D start) const;
    List<Vector3> GetRoadPath(Point2D start, int step, List<Point2D>& path) const;    // a walk without turning back
    Vector3 GetRandomRoadPoint(Point2D& cell) const;
    Vector3 GetWorldPos(Point2D cell) const;
    bool HasDefaultGroundPoint(Point2D cell) { return CheckAreas().defaultGroundPointsCache.contains(cell); }
    bool HasObstacleGroundPoint(Point2D cell) { return CheckAreas().obstacleGroundPointsCache.contains(cell); }
    int GetGroundPointAreaIndex(Point2D cell) { return CheckAreas().groundPointLinkAreaIndex.Get(cell, -1); }

    List<Ref<GroundObjectSaveData>> groundObjectSaveDatas;                 // what may be saved, the last changed at the end
    Dictionary<Point2D, Ref<GroundObjectSaveData>> groundObjectDataMap;    // all cells, also those that nobody has painted
    List<PointConfigData> defaultGroundPointsList, obstacleGroundPointsList;
    Ref<Entity> groundChunkRoot;
    Ref<GroundWalkableMeshGenerator> walkableMeshGenerator;    // where friends can walk
    List<Point2D> roadMapList;

private:
    Routine BuildGround(List<Ref<GroundObjectSaveData>> records);
    Routine BuildSecondaryPoints();
    void IndexGround(const List<Ref<GroundObjectSaveData>>& records);
    void UpdateWithNeighbours(const List<Point2D>& cells);
    bool Paint(Point2D cell, const string& groundId, const string& layer);
    bool FitsWhatStands(Point2D cell, const string& groundId) const;
    void BackUp(const Ref<GroundObjectSaveData>& record);
    void Exchange(const Ref<GroundObjectSaveData>& old, const Ref<GroundObjectSaveData>& now);
    void PlayFillSound(Point2D cell);
    BaseGroundObjectMap& CheckAreas();

    Dictionary<Point2D, Ref<GroundObjectSaveData>> groundDataBackupMap;
    Dictionary<Point2D, List<Ref<GroundObjectBlendSaveData>>> blendGroundDataCache;
    Dictionary<Point2D, Ref<GroundLinkData>> groundLinkDataCache;
    std::unordered_set<Point2D> defaultGroundPointsCache, obstacleGroundPointsCache;
    Dictionary<Point2D, int> groundPointLinkAreaIndex;
    List<Point2D> secondaryPoints;
    bool isBuilding = false, isIndexed = false, isPaved = false;    // what the player sees comes first, then it is paved
    bool wasCutOff = false;                                         // the town was hidden before all of it was shown
};
