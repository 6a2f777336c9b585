#pragma once
#include "minigames/match/MatchThreeGridDataGroup.h"

/// A whole walk on the board, as numbers. Same seed and swaps, same end.
struct MatchThreeRound : Object {
    /// values: what a piece of each friend is worth. Stars two and three: for so many supplies left.
    void Start(const List<MatchThreeGridType>& board, const List<int>& values, int stepCount, int goal, unsigned long long seed,
        int twoStars = 0, int threeStars = 0);
    bool Swap(MatchIndex from, MatchIndex to);    // plays on until all is calm, bonus included; false: nothing was spent
    bool UseGridToolItemAt(MatchIndex at);        // the same
    bool UseToolItem(MatchThreeToolType tool, MatchIndex at, MatchIndex to = {});    // the item itself: the window pays
    List<MatchIndex> Hint() const;    // who moves, where to, and the two who wait there; none: there is only a tool to tap

    List<MatchThreeGridData> GetDataToList() const;    // all 81 cells as they are now, row by row. Holes have no id
    Vector2 mapOffset() const;                         // brings them to the middle of the window
    int GetGridTypeScore(MatchThreeGridType type, int medicines) const;    // what a piece is worth after so many medicines
    int GetGridScore(MatchThreeGridType type) const { return scores[int(type)]; }    // what a friend's pieces have brought
    int CurrentScore() const { return currentScore; }
    int Goal() const { return goal; }
    int RemainingStep() const { return remainingStep; }
    int MapToolScore() const { return MapCount / 3 * (goal / 10); }    // of it, for maps
    int ScoreBeforeBonus() const { return isBonus ? scoreBeforeBonus : currentScore; }
    bool GameEnd() const { return remainingStep <= 0 || GameSuccess(); }
    bool GameSuccess() const { return currentScore >= goal; }
    List<bool> StarStates() const { return starStates; }

    List<MatchThreeStep> steps;    // not shown yet: the window takes them from the front
    Dice dice;
private:
    using Board = MatchThreeGridDataGroup;
    using Type = MatchThreeGridType;
    struct Tool {
        int cell;
        Type type;
    };
    struct Bounce {
        int from, to;
        Type carries;
    };

    void EndTurn();    // until all is calm, and there is a way on
    void EndBeat();
    void Bonus();
    bool HasWayOn() const { return board.CanFormMatchBySwap() || board.GetToolItem(); }
    bool CanExchange(MatchIndex a, MatchIndex b) const;    // neighbours that nothing holds

    // What stands in line, and the tools that lines leave behind: .Matches.cpp
    void RemoveMatched(const MatchCells& matched);
    List<Tool> CheckRemovedCanGnerateTool(
        const MatchCells& matched, int dragStart = 0, int dragEnd = 0);    // before they go. The player's own swap, if it is one
    void CreateGneratedTools(const List<Tool>& tools);

    // What goes off, and what it hits: .Tools.cpp
    void UseToolAt(int cell, Type type, bool isTriggered = false,
        Type friendType = Type::OutRange);    // a light ball: none is whoever has most pieces
    void UseTogether(int dragged, int partner);
    void PlayOut();    // until nothing flies any more
    void ShootBounceBomb(int from, int rankIndex, Type carries = Type::OutRange);
    void Land(const Bounce& bounce);
    void ShootToolEffect(Type tool, int from, const MatchCells& cells, bool isTriggered = false, Type carries = Type::OutRange);
    void Sweep(const MatchCells& area, MatchCells& range, MatchCells& gone);
    void CelarDatas(const MatchCells& cells,
        const MatchCells& own = {});    // they bring their points. Tools among them go off next, but for the own ones
    void CostBarrierHp(int cell, Type removeByType, int hp = 1, bool forceCost = false);
    void HitAround(int cell, Type removeByType);

    // What comes after: .Falls.cpp
    void Settle();
    void SkinDownGrids();
    MatchThreeGridData GetSkinDownGridDataFromUp(int cell);
    MatchThreeGridData CreateNewGridData(int cell);
    bool FullObstructedGrid();    // past barriers, a step each time; false: nothing moves any more
    bool ClearBeforReBuild();     // all friends' pieces anew, until two can change places; false: no luck

    Board board;
    List<int> values;
    int goal = 0, currentScore = 0, scoreBeforeBonus = 0, remainingStep = 0, MapCount = 0, MedicineCount = 0;
    int twoStars = 0, threeStars = 0, lowestRow = 0;
    int scores[16]{};    // by type
    List<bool> starStates{false, false, false};
    bool isBonus = false;

    MatchThreeStep beat;    // the one that is being played
    int lastId = 0;
    MatchCells removed, obstructed;    // empty cells: since the last fall, and those that a barrier shields
    List<Tool> triggered, placed;      // go off now, and with the next beat
    List<Bounce> bounces;              // are in the air
};
