#pragma once
#include "resources/Resources.h"
#include "town/grid/Point2D.h"

/// A ruin of the island: its look, its cells, and which ones touch it.
struct ObstacleInfo : Object {
    int UnlockIndex() const;
    string path;
    Point2D position;
    V2D size;
    string uId;
    List<string> neighborUIds;
};
/// SceneObstacleConfig.asset: all ruins of the island.
struct SceneObstacleConfig : SettingsAsset {
    static Ref<SceneObstacleConfig> Instance();
    void Initialize();
    void SortByObstacleId();
    Ref<ObstacleInfo> GetObstacleInfo(const string& uId) const { return obstacleDict.Get(uId); }
    bool HasObstacle(const string& uId) const { return obstacleDict.Contains(uId); }
    const List<Ref<ObstacleInfo>>& GetAllObstacles() const { return obstacleInfoList; }
    const List<Ref<ObstacleInfo>>& GetSortedObstacles() const {
        return sortedObstacleList;
    }    // the first to be cleared come first
    List<string> GetNeighborUIds(const string& uId) const;

    List<Ref<ObstacleInfo>> obstacleInfoList, sortedObstacleList;
    Dictionary<string, Ref<ObstacleInfo>> obstacleDict;
};
