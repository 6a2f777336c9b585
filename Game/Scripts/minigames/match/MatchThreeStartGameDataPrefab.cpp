/*
 * Reads a board string sign by sign: digits become grid types by their value, other signs but +
 * are skipped, and the list always ends up 81 long.
 */
#include "minigames/match/MatchThreeStartGameDataPrefab.h"

DESCRIBE(MatchThreeStartGameDataPrefab, BaseObject, DataString);

List<MatchThreeGridType> MatchThreeStartGameDataPrefab::GetStartGridDatas() const {
    List<MatchThreeGridType> grids;
    for (char sign : DataString) {
        if (sign == '+') grids.Add(MatchThreeGridType::Medicine);
        else if (sign >= '0' && sign <= '9') grids.Add(MatchThreeGridType(sign - '0'));
    }
    grids.resize(81);
    return grids;
}
