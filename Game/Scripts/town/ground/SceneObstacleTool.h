#pragma once
#include "modules/ModuleControl.h"
#include "town/grid/Point2D.h"
#include "ui/BaseObject.h"

struct BuildingSaveData;
struct CellObject;
struct ObstacleInfo;

struct LoadingMapIndex {
    static constexpr int InitSceneObstacleLoader = 1;
};

/// Puts the ruins of the island where they stand: first their cells, at once, then their pictures, the nearest first.
struct SceneObstacleLoader : BaseObject, ModuleControl {
    static Ref<SceneObstacleLoader> Instance();
    void InitObstacle();
    bool IsLoading() const;
    List<int> SortObstaclesByDistanceToCamera() const;
    Vector3 GetCameraCenterPoint() const;    // in cells

    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;

    Dictionary<string, Ref<CellObject>> obstacleList;    // stays when the map of the same owner is built anew

private:
    Routine LoadObstacle();
    Routine LoadObstacleSync();
    Routine LoadObstacleAsync();
    Routine LoadAllObstacles(bool showProgress);
    Routine LoadSingleObstacle(int index, int total, bool showProgress);
    void PreSetObstaclePoints();
    void FinishLoading();
    bool IsCleared(const string& uid) const;
    void HandleClearedObstacle(const string& uid);
    Ref<CellObject> GetOrCreateObstacleInstance(const Ref<Entity>& pattern, const Ref<ObstacleInfo>& info);
    void UpdateObstacleStatistics();
    Weak<BuildingSaveData> builtFor;
    bool wasCutOff = false;    // the town was hidden in the middle of it
};

/// Holds the ruins of the town.
struct SceneObstacleTool : BaseObject {
    static Ref<SceneObstacleTool> Instance();    // none while no town is loaded
    static void InitObstacleLoad();
    static void ShowBuildToParent();
    void OnAwake() override;
    Ref<Entity> buildToParent;
    string obstacleResPath = "Prefabs/Scene/Obstacle/障碍物组";
private:
    void LoadBuilding();
};

/// The pieces of a ruin, strewn over the cells that it covers.
struct RuinPieces : BaseObject {
    void OnStart() override;
    string pattern;    // a name in nature/ruins
};
