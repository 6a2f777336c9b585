/*
 * Checks the rules for grounds painted over each other in one cell, for how long a straight road
 * must be, and for random numbers kept by key.
 */
#include <gtest/gtest.h>
#include "town/ground/GroundObjectMap.h"
#include "town/ground/RandomTool.h"

TEST(Ground, CarriesTwoLayersAtMost) {
    struct Case {
        const char *painted, *left;
    };
    // Painting goes from left to right. A third ground pushes out the lowest, one painted again
    // moves to the top, and Sand right on top of Sand takes it away.
    for (auto& [painted, left] : {Case{"Sand Road Grass", "Road Grass"}, {"Sand Road Sand", "Road Sand"}, {"Sand Sand", ""},
             {"Water Road", "Road"}, {"Road Water", "Road Water"}, {"Sand Road Water Grass", "Road Grass"}}) {
        GroundObjectSaveData cell;
        for (auto& ground : Split(painted, " ")) cell.SetBlendData(ground == "Water" ? "Water" : "Land", ground);
        EXPECT_EQ(Join(cell.BlendGroundIds(), " "), left) << painted;
    }
    auto road = GroundObjectSaveData::Make(GroundId::Default, {12, 30});
    road->SetBlendData("Path", GroundId::Road);
    EXPECT_EQ(ToJson(road),
        R"({"id":"Ground_Default","point":{"x":12,"y":30},"blendDatas":[{"layerName":"Path","groundId":"Ground_Road"}]})");
}

TEST(Ground, HasARoadWhenTenCellsLieInARow) {
    auto map = New<Entity>("Ground")->AddComponent<GroundObjectMap>();
    EXPECT_TRUE(map->NoRoad());
    for (int i = 0; i < 9; ++i) map->roadMapList.AddRange(List<Point2D>{{i + 1, 4}, {5, i + 10}});
    EXPECT_TRUE(map->NoRoad());
    // Row 4 held x 1 to 9 and column 5 held y 10 to 18, nine cells each; x 0 makes the row ten
    // long.
    map->roadMapList.Add({0, 4});
    EXPECT_FALSE(map->NoRoad());
    EXPECT_EQ(map->GetRoad({5, 10}).Count(), 9);    // the other one
    EXPECT_EQ(map->GetRoad({40, 40}), (List<Point2D>{{40, 40}}));
}

TEST(Ground, DrawsOnceForEachKey) {
    const int first = RandomTool::Range("5_7", {nullptr, [] { return 100; }}, 0, 1000);
    EXPECT_EQ(RandomTool::Range("5_7", {nullptr, [] { return 3; }}, 0, 1000), first);
    EXPECT_EQ(RandomTool::Range("other", {nullptr, [] { return -100; }}, 0, 1000), first);
}
