/*
 * Turns the rows of the island asset into a table by y, and from it fills the lists of the grid
 * and the ground. OnEnable has to run before At can find any land.
 */
#include "town/ground/IslandLand.h"
#include "town/grid/GridSystem.h"
#include "town/ground/BaseGroundObjectMap.h"

DESCRIBE(IslandLandRow, Object, y, cells);
DESCRIBE(IslandLand, SettingsAsset, mapSize, rows);
DESCRIBE(IslandShape, BaseObject);

Ref<IslandLand> IslandLand::Instance() {
    auto land = Load<IslandLand>("Config/Scene/IslandLand");
    if (!land) LogError("没有找到小岛的地形: Config/Scene/IslandLand");
    return land;
}
void IslandLand::OnEnable() {
    // A row that the asset lacks stays empty, so At answers Sea there; of two rows with the same y
    // the later one counts.
    cells.assign(size_t(std::max(mapSize.y, 0)), string());
    for (auto& row : rows)
        if (row && row->y >= 0 && row->y < mapSize.y) cells[size_t(row->y)] = row->cells;
}
char IslandLand::At(int x, int y) const {
    if (x < 0 || y < 0 || y >= int(cells.size()) || x >= int(cells[size_t(y)].size())) return Sea;
    return cells[size_t(y)][size_t(x)];
}

void IslandShape::OnReadyAwake() {
    BaseObject::OnReadyAwake();
    auto land = IslandLand::Instance();
    if (!land) return;
    auto grid = FindComponent<GridSystem>(true);
    auto ground = FindComponent<BaseGroundObjectMap>(true);
    if (grid) grid->mapOutPoint2Ds.Clear();
    for (int y = 0; y < land->mapSize.y; ++y)
        for (int x = 0; x < land->mapSize.x; ++x) {
            const char kind = land->At(x, y);
            // One entry per cell, sea included: on a map 40 wide, cell (3, 2) is entry 83.
            if (grid) grid->mapOutPoint2Ds.Add(kind == IslandLand::Sea);
            if (!ground || kind == IslandLand::Sea) continue;
            ground->defaultGroundPointsList.Add({{x, y}, 1});
            if (kind == IslandLand::Ruins) ground->obstacleGroundPointsList.Add({{x, y}, 1});
        }
}
