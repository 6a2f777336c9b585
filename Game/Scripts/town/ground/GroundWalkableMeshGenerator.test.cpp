/*
 * Tests the walkable ground twice: alone, and inside a loaded town. The first test builds a strip
 * of 12 by 4 cells, asks the navigation about points on and beside it, then sets and lifts
 * obstacles and takes the strip apart. The second compares the navigation with the grid cell by
 * cell, and then checks that a friend standing in a ruin is moved out. Navigation answers follow
 * changes with a delay, so a refresh or a frame comes between a change and the question about it.
 */
#include "town/ground/GroundWalkableMeshGenerator.h"
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "graphics/Mesh.h"
#include "navigation/Navigation.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundObjectMap.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

TEST(GroundWalkableMeshGenerator, IsLandWithoutTheWater) {
    HeardLog log{"targetMeshFilter未配置"};
    auto land = New<GroundWalkableMeshGenerator>();
    land->Initialize();
    // Initialize had no targetMeshFilter to work with, so this update has to be refused with a
    // single message.
    land->UpdateObstacleAtPosition({0, 0});
    EXPECT_EQ(log.Count("未初始化"), 1);

    auto object = New<Entity>("land");
    land->targetMeshFilter = object->AddComponent<MeshFilter>();
    object->AddComponent<NavMeshSurface>();
    land->Initialize();
    for (int x = 0; x < 12; ++x)
        for (int y = 0; y < 4; ++y) land->AddOrUpdateGridQuad({x, y});
    // This cell is already there: adding it again must leave 48 cells, not 49.
    land->AddOrUpdateGridQuad({3, 3});
    land->ApplyMeshChanges();
    Navigation::Refresh();
    EXPECT_EQ(land->GridCount(), 48);
    // Two triangles for each square, so six indices per cell.
    EXPECT_EQ(land->walkableMesh->triangles.Count(), 48 * 6);
    EXPECT_TRUE(Navigation::Sample({6.5f, 0, 2}));
    EXPECT_FALSE(Navigation::Sample({6.5f, 0, 6}));

    // Cutting column 6 through all four rows. Each obstacle is asked for twice, yet a cell may
    // hold one at most, hence 4 and not 8.
    for (int y = 0; y < 4; ++y)
        for (int times = 0; times < 2; ++times) land->SetObstacleAtPosition({6, y}, true);
    EXPECT_EQ(land->ObstacleCount(), 4);
    Frame::Run(1);
    EXPECT_FALSE(Navigation::Sample({6.5f, 0, 2}));
    for (int y = 0; y < 4; ++y) land->SetObstacleAtPosition({6, y}, false);
    Frame::Run(1);
    EXPECT_EQ(land->ObstacleCount(), 0);
    EXPECT_TRUE(Navigation::Sample({6.5f, 0, 2}));

    land->RemoveGridQuad({0, 0});    // the others keep their corners
    for (auto vertex : land->walkableMesh->triangles) EXPECT_LT(vertex, land->walkableMesh->vertices.Count());
    for (int x = 0; x < 12; ++x)
        for (int y = 0; y < 4; ++y) land->RemoveGridQuad({x, y});
    // The loop took {0, 0} away a second time, which has to be harmless.
    EXPECT_TRUE(land->walkableMesh->vertices.IsEmpty() && land->walkableMesh->triangles.IsEmpty());
}

TEST(GroundWalkableMeshGenerator, FriendsWalkWhereNothingStands) {
    auto& town = ModuleControl::SceneBuildModule;
    Town::Load();
    const auto ground = GroundObjectMap::Instance();
    Frame::Run(2);    // each thing has to rest for a moment before it is walked around
    Navigation::Refresh();

    auto layout = town->GetCellLayout(BuildingType::SceneObject);
    string wrong;
    const Point2D map = town->GetMapSize();
    for (int y = 0; y < map.y; ++y)
        for (int x = 0; x < map.x; ++x) {
            const bool isFence =
                layout->GetCellObjectsByPoint(Point2D{x, y}).Any([](auto& object) { return object->Size().x < 1; });
            if (isFence) continue;    // there is room beside it
            const bool canWalk = bool(Navigation::Sample(layout->GetWorldPosition(float(x) + 0.5f, float(y) + 0.5f), 0.2f));
            // The two sides must differ. Both true means one can walk on a blocked or wet cell;
            // both false means a free, dry cell cannot be reached. The cells are gathered in one
            // text so that a failure shows them together.
            if (canWalk == (layout->IsBlock(x, y) || ground->walkableMeshGenerator->IsWaterGround({x, y})))
                wrong += Format("{0},{1} ", x, y);
        }
    EXPECT_EQ(wrong, "");

    // Friends come before the ruins of their island: nobody stays inside one
    auto links = ModuleControl::SceneBuildLinkModule.Get();
    links->AddNotBuildLinkSceneUnit("MaiTun", false);
    auto bear = ModuleControl::UnitModule->GetSceneUnit("MaiTun");
    const auto isInside = [&] {
        const Vector3 place = layout->WorldPositionToPoint(bear->Position());
        return layout->IsBlock(int(place.x), int(place.y));
    };
    const auto ruin = town->GetCellLayout(BuildingType::ObstacleObject)->GetCellObjects()[0];
    // Puts the friend into the first ruin on purpose; the next check makes sure that the starting
    // point is really a blocked cell.
    bear->SetPosition(ruin->entity->Position(), false);
    EXPECT_TRUE(isInside());
    // No frame runs between the event and the check, so the friend must be moved while the event
    // is being handled.
    links->SceneBuildLinkEvent->PostEvent(SceneBuildLinkEventName::InitingCellObjectEnd);
    EXPECT_FALSE(isInside());
}
