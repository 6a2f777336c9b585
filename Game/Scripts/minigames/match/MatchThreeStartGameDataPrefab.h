#pragma once
#include "minigames/match/MatchThreeGridData.h"
#include "ui/BaseObject.h"

/// How a walk's board begins: "MiniGame/MatchThree/Board_1".
struct MatchThreeStartGameDataPrefab : BaseObject {
    List<MatchThreeGridType> GetStartGridDatas() const;    // 81, row by row
    string DataString;                                     // a sign for each, with blanks between the rows; + is medicine
};
