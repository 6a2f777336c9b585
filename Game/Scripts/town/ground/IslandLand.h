#pragma once
#include "resources/Resources.h"
#include "town/grid/Point2D.h"
#include "ui/BaseObject.h"

/// A row of cells from west to east: 1 is land.
struct IslandLandRow : Object {
    int y = 0;
    string cells;
};
/// Config/Scene/IslandLand.asset: the shape of the island.
struct IslandLand : SettingsAsset {
    static constexpr char Sea = '.', Bay = 'w', Ruins = 'R';    // the open sea, water inside the island, land under ruins
    static Ref<IslandLand> Instance();
    char At(int x, int y) const;    // Sea beyond the map
    Point2D mapSize;
    List<Ref<IslandLandRow>> rows;
    void OnEnable() override;
private:
    std::vector<string> cells;    // by y
};

/// Gives the shape of the island to the grid and the ground on the same object or below, before they build.
struct IslandShape : BaseObject {
    void OnReadyAwake() override;
};
