#pragma once
#include "minigames/match/MatchThreeGridData.h"

/// Cells of the board in the order in which they came, each once.
struct MatchCells {
    using Mask = unsigned __int128;    // a bit for each cell
    MatchCells() = default;
    MatchCells(std::initializer_list<int> cells) {
        for (int cell : cells) Add(cell);
    }
    explicit MatchCells(Mask mask);

    bool Has(int cell) const { return bool(mask >> cell & 1); }
    void Add(int cell);
    void Add(const MatchCells& cells) {
        for (int cell : cells) Add(cell);
    }
    void Remove(int cell);
    int Shared(const MatchCells& other) const;    // how many are in both
    const unsigned char* begin() const { return cells; }
    const unsigned char* end() const { return cells + count; }

    Mask mask = 0;
    int count = 0;
    unsigned char cells[81]{};
};

/// The pieces of a walk, nine rows of nine, and which of them make a line. A rim of holes lies around them, so no rule
/// asks where the board ends.
struct MatchThreeGridDataGroup {
    static constexpr int Up = -10, Down = 10, Left = -1, Right = 1;    // to the next cell
    static constexpr MatchThreeGridType Empty{-1};                     // waits for a piece
    static int CellOf(MatchIndex index);                               // of the rim, if it is none of the board
    static MatchIndex IndexOf(int cell) { return {cell / 10 - 1, cell % 10 - 1}; }
    static MatchCells Area(int top, int left, int bottom, int right);    // as much of it as the board has

    MatchThreeGridType GetGridType(int cell) const { return grids[cell].gridType; }
    const MatchThreeGridData& GetGridData(int cell) const { return grids[cell]; }
    void Put(int cell, const MatchThreeGridData& piece);
    MatchThreeGridData Take(int cell);
    void ChangeIndexElement(int a, int b);

    MatchCells CheckAllMatchThree() const;    // all that stand in lines, the rows first
    bool CanFormMatchBySwap() const;          // or a line stands already
    List<int> FindSwap() const;               // who moves, where to, and the two who wait there; none: there is none
    MatchCells Friends() const {
        return MatchCells(friends[1] | friends[2] | friends[3] | friends[4]);
    }    // all of their pieces, the only ones that make lines
    MatchCells Friends(MatchThreeGridType type) const { return MatchCells(friends[int(type)]); }
    MatchCells GetSameTypeMaxCountList() const;        // of the friend with most pieces
    int GetFarGrid(int start, int rankIndex) const;    // barriers that break come first; 0: none
    int GetToolItem() const;                           // the first one; 0: none
private:
    MatchThreeGridData grids[112];
    MatchCells::Mask friends[5]{};    // the places of each friend's pieces
};
