#pragma once
#include "modules/ModuleControl.h"

struct CellObject;
struct ItemCount;

/// Several new buildings that go up together: a row, a design. Those in the player's stock come first, the rest is
/// bought by the rules of the build menu.
struct BuildingGroup : ModuleControl {
    explicit BuildingGroup(const List<Ref<CellObject>>& copies);
    optional<int> Coins() const;    // for all that is bought; none: nothing is
    /// Pays, and makes them part of the town. False: not now, and the player knows why. He may still say yes in a
    /// window: `onPlaced` tells.
    bool PutUp(const Action<>& onPlaced);

private:
    string WhyNot() const;
    void Place() const;

    List<Ref<CellObject>> copies;
    Dictionary<string, int> bought;    // how many of each kind
    List<Ref<ItemCount>> costs;
};
