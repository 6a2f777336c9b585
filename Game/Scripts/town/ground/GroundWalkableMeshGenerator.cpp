/*
 * Keeps a mesh with one flat quad for each walkable cell, and a pool of obstacles that block water
 * cells for navigation. Initialize comes first, as it makes the mesh and the obstacle container.
 * Quads are then added or removed by cell, with gridToVertexIndex telling where the four vertices
 * of each begin, and ApplyMeshChanges passes the result on to the navigation surface. Obstacles do
 * not go through that step: they are made and destroyed at once.
 */
#include "town/ground/GroundWalkableMeshGenerator.h"
#include "graphics/Mesh.h"
#include "navigation/Navigation.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(GroundWalkableMeshGenerator, Object, targetMeshFilter);

void GroundWalkableMeshGenerator::Initialize() {
    if (!targetMeshFilter) return LogError("[GroundWalkableMeshGenerator] Initialize: targetMeshFilter未配置");
    cellLayout = SceneBuildModule->GetCellLayout(BuildingType::GroundObject);
    if (cellLayout) cellSize = SceneBuildModule->GetCellSize();
    else LogWarning("[GroundWalkableMeshGenerator] 未找到GroundObject的CellLayout，使用默认cellSize");
    walkableMesh = New<Mesh>("WalkableMesh");
    targetMeshFilter->mesh = walkableMesh;
    navigationSurface = targetMeshFilter->GetComponent<NavMeshSurface>();
    if (navigationSurface) obstacleContainer = New<Entity>("RuntimeObstacles", navigationSurface->entity);
    else LogWarning("[GroundWalkableMeshGenerator] 未找到NavMeshSurface，导航网格不会更新");
    isInitialized = true;
    Log("[GroundWalkableMeshGenerator] 初始化完成");
}

// ---- water

bool GroundWalkableMeshGenerator::IsWaterGround(Point2D cell) const {
    // No map or no link data counts as dry, which also removes an obstacle that was there.
    auto map = GroundObjectMap::Instance();
    auto link = map ? map->GetGroundLinkData(cell) : nullptr;
    return link && link->HasWater;
}
void GroundWalkableMeshGenerator::UpdateObstacleAtPosition(Point2D cell) {
    if (!isInitialized) return LogWarning("[GroundWalkableMeshGenerator] 未初始化，无法更新障碍物");
    SetObstacleAtPosition(cell, IsWaterGround(cell));
}
void GroundWalkableMeshGenerator::SetObstacleAtPosition(Point2D cell, bool needObstacle) {
    // The pool tells which cells have an obstacle, so a repeated call neither doubles nor rebuilds
    // one.
    if (needObstacle == obstaclePool.Contains(cell)) return;
    if (needObstacle) CreateObstacle(cell);
    else RemoveObstacle(cell);
}
void GroundWalkableMeshGenerator::CreateObstacle(Point2D cell) {
    if (!obstacleContainer) return LogWarning("[GroundWalkableMeshGenerator] 障碍物容器未初始化");
    auto object = New<Entity>(Format("Obstacle_{0}_{1}", cell.x, cell.y), obstacleContainer);
    // A cell's position is its corner, while the obstacle is placed by its middle: corner (6, 0,
    // 4) with cells of 2 by 2 gives (7, 0, 5). cellSize.y runs along z.
    object->Position(GetGridWorldPosition(cell) + Vector3(cellSize.x / 2, 0, cellSize.y / 2));
    object->Rotation(Vector3(0));
    object->AddComponent<NavMeshObstacle>()->size = {cellSize.x, 1, cellSize.y};
    obstaclePool[cell] = object;
}
void GroundWalkableMeshGenerator::RemoveObstacle(Point2D cell) {
    if (auto object = obstaclePool.Get(cell)) object->Destroy();
    obstaclePool.Remove(cell);
}
void GroundWalkableMeshGenerator::ClearAllObstacles() {
    for (auto& [cell, object] : obstaclePool) object->Destroy();
    obstaclePool.Clear();
    Log("[GroundWalkableMeshGenerator] 已清除所有运行时障碍物");
}

// ---- land

Vector3 GroundWalkableMeshGenerator::GetGridWorldPosition(Point2D cell) const {
    // Without a layout cells are counted from the origin: at 2 by 2, cell (3, 2) starts at (6, 0,
    // 4).
    return cellLayout ? cellLayout->GetWorldPosition(float(cell.x), float(cell.y))
                      : Vector3(cellSize.x * float(cell.x), 0, cellSize.y * float(cell.y));
}
void GroundWalkableMeshGenerator::AddOrUpdateGridQuad(Point2D cell) {
    // The old quad goes first, so a cell never has two; the new one is put at the end.
    RemoveGridQuad(cell);
    const int base = walkableMesh->vertices.Count();
    gridToVertexIndex[cell] = base;
    Vector3 corner = GetGridWorldPosition(cell);
    corner.y = 0;
    for (Vector2 share : {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(1, 1)}) {
        walkableMesh->vertices.Add(
            targetMeshFilter->entity->ToLocal(corner + Vector3(share.x * cellSize.x, 0, share.y * cellSize.y)));
        walkableMesh->uv.Add(share);
    }
    // Corners 0 and 1 lie along x, 2 and 3 one row further on z. Both triangles wind the same way
    // so that their normals point up; swapping two numbers would turn one over.
    for (int place : {0, 2, 1, 1, 2, 3}) walkableMesh->triangles.Add(base + place);
}
void GroundWalkableMeshGenerator::RemoveGridQuad(Point2D cell) {
    const int base = gridToVertexIndex.Get(cell, -1);
    if (base < 0) return;
    gridToVertexIndex.Remove(cell);
    auto& mesh = *walkableMesh;
    mesh.vertices.erase(mesh.vertices.begin() + base, mesh.vertices.begin() + base + 4);
    mesh.uv.erase(mesh.uv.begin() + base, mesh.uv.begin() + base + 4);
    mesh.triangles.RemoveWhere([base](int vertex) { return vertex >= base && vertex < base + 4; });
    // What lay behind the gap moves down by four: with quads at 0, 4 and 8, removing the one at 4
    // turns vertices 8 to 11 into 4 to 7, and the start 8 into 4. Otherwise they would point at
    // wrong corners or past the end.
    for (auto& vertex : mesh.triangles)
        if (vertex > base) vertex -= 4;
    for (auto& [other, index] : gridToVertexIndex)
        if (index > base) index -= 4;
}
// Adding and removing quads only edits the lists. Call this once after a batch, as it works over
// the whole mesh and restarts the surface.
void GroundWalkableMeshGenerator::ApplyMeshChanges() {
    if (!walkableMesh) return;
    walkableMesh->RecalculateNormals();
    walkableMesh->RecalculateBounds();
    walkableMesh->Changed();
    UpdateNavMesh();
}
/// A surface takes its mesh as it is switched on.
void GroundWalkableMeshGenerator::UpdateNavMesh() {
    if (!navigationSurface) return;
    navigationSurface->Enabled(false);
    navigationSurface->Enabled(true);
}
// Empties the quads alone: obstacles stay, and the surface is not renewed until ApplyMeshChanges.
void GroundWalkableMeshGenerator::ClearAll() {
    gridToVertexIndex.Clear();
    if (walkableMesh) walkableMesh->Clear();
}
string GroundWalkableMeshGenerator::GetMeshInfo() const {
    return Format("WalkableMesh - 格子数: {0}, 顶点数: {1}, 三角形数: {2}, 运行时障碍物: {3}", GridCount(),
        walkableMesh ? walkableMesh->vertices.Count() : 0, walkableMesh ? walkableMesh->triangles.Count() / 3 : 0,
        ObstacleCount());
}
