#pragma once
#include "modules/ModuleControl.h"
#include "town/grid/Point2D.h"

struct CellLayout;
struct Mesh;
struct MeshFilter;
struct NavMeshSurface;

/// Keeps friends out of the water: the land of the island is walkable, without the cells that hold water now.
struct GroundWalkableMeshGenerator : Object, ModuleControl {
    void Initialize();
    /// The ground has changed there.
    void UpdateObstacleAtPosition(Point2D cell);
    void UpdateObstaclesAtPositions(const List<Point2D>& cells) {
        if (isInitialized)
            for (auto& cell : cells) UpdateObstacleAtPosition(cell);
    }
    bool IsPositionWalkable(Point2D cell) const { return !IsWaterGround(cell); }
    bool IsWaterGround(Point2D cell) const;
    void SetObstacleAtPosition(Point2D cell, bool needObstacle);
    void CreateObstacle(Point2D cell);
    void RemoveObstacle(Point2D cell);
    void ClearAllObstacles();

    // The land itself, a square for each cell. It shows after ApplyMeshChanges
    void AddOrUpdateGridQuad(Point2D cell);
    void RemoveGridQuad(Point2D cell);
    Vector3 GetGridWorldPosition(Point2D cell) const;    // its corner in the south-west
    void ApplyMeshChanges();
    void UpdateNavMesh();
    void ClearAll();

    int GridCount() const { return gridToVertexIndex.Count(); }
    int ObstacleCount() const { return obstaclePool.Count(); }
    string GetMeshInfo() const;

    Ref<MeshFilter> targetMeshFilter;
    Ref<Mesh> walkableMesh;
private:
    Ref<NavMeshSurface> navigationSurface;
    Dictionary<Point2D, int> gridToVertexIndex;    // the first of a cell's four corners
    Vector3 cellSize{1};                           // x to the east, y to the north
    Ref<CellLayout> cellLayout;
    bool isInitialized = false;
    Dictionary<Point2D, Ref<Entity>> obstaclePool;
    Ref<Entity> obstacleContainer;
};
