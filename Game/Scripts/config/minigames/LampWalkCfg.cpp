/*
 * Turns the written rows of a lamp walk into the flat list of cells and the column count that its
 * board is made from.
 */
#include "config/minigames/LampWalkCfg.h"
#include "minigames/lamps/GameF0A.h"

DESCRIBE(LampWalkVO, Object, WalkId, WalkName, Desc, Rows, Reward);
DESCRIBE(LampWalkCfg, BaseConfig);

GameF0ACfg LampWalkVO::Layout() const {
    // The first row sets the width, so there must be one, and the others must be as long for the
    // cells to fall into their columns.
    GameF0ACfg layout{.columns = int(Rows[0].size())};
    for (auto& row : Rows)
        for (char cell : row)
            layout.itemTypes.Add(cell == '@'   ? StateF0AItemType::full
                                 : cell == '.' ? StateF0AItemType::empty
                                               : StateF0AItemType::disable);
    return layout;
}
