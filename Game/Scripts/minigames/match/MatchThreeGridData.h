#pragma once

ENUM(MatchThreeGridType, OutRange, Type1, Type2, Type3, Type4, FreezeBarrierOne, FreezeBarrierTwo, FreezeBarrierInfinity, Bag,
    Map, Medicine, ToolLightBall, ToolVerticalBomb, ToolHorizontalBomb, ToolRangeBomb, ToolBounceBomb);
ENUM(MatchThreeToolType, None, RemoveOneGrid, RemoveCrossGrid, ChangeGridPosition);

inline bool IsMatchThreeType(MatchThreeGridType type) {
    return type >= MatchThreeGridType::Type1 && type <= MatchThreeGridType::Type4;
}    // a friend's
inline bool IsBarrier(MatchThreeGridType type) {
    return type >= MatchThreeGridType::FreezeBarrierOne && type <= MatchThreeGridType::FreezeBarrierInfinity;
}    // nobody moves it
inline bool IsNewToolType(MatchThreeGridType type) {
    return type >= MatchThreeGridType::Bag && type <= MatchThreeGridType::Medicine;
}    // something to gather
inline bool IsToolType(MatchThreeGridType type) { return type >= MatchThreeGridType::ToolLightBall; }    // goes off
inline bool CostHpType(MatchThreeGridType type) { return IsBarrier(type) || IsNewToolType(type); }       // takes hits

/// Row and column, from the upper left.
struct MatchIndex {
    int indexX = -1, indexY = -1;
    bool operator==(const MatchIndex&) const = default;
};

/// A piece as it was in that beat: the round is further already. Its id stays the same; 0 is no piece.
struct MatchThreeGridData {
    int id = 0, barrierHp = 0, score = 0;
    MatchThreeGridType gridType{}, removedBy{};
    MatchIndex index, from;     // it falls from there; a new one enters there, from above
    float moveDownDelay = 0;    // of a new one, in seconds
};
/// What flies. Two range bombs are one that carries another; a bounce bomb may carry a tool to where it lands.
struct MatchThreeShot {
    MatchThreeGridType tool{}, carries{};
    MatchIndex from;
    List<MatchIndex> cells;
    bool isTriggered = false;    // by another tool
};
/// One beat: shots fly, pieces go, tools appear, the rest falls. Many beats have only some of it.
struct MatchThreeStep {
    List<MatchThreeShot> shots;
    List<MatchThreeGridData> removed, changed, created, fallen;
    int currentScore = 0, remainingStep = 0, MapCount = 0,
        MedicineCount = 0;    // from now on. Every third map brings a tenth of the goal
    bool isBonus = false;     // it is won: tools go off, supplies turn into bombs (changed)
};
