/*
 * Brings the board to rest after pieces have gone: the rest drop straight down, then slide past
 * barriers step by step, and what then stands in line is removed, until a pass removes nothing.
 * Two sets feed the falls: removed holds cells emptied since the last one, obstructed those that a
 * barrier cuts off from above. A moving piece keeps its old index, by which EndBeat later tells
 * that it fell.
 */
#include "minigames/match/MatchThreeRound.h"

void MatchThreeRound::Settle() {
    for (;;) {
        SkinDownGrids();
        EndBeat();
        while (FullObstructedGrid()) EndBeat();
        const auto matched = board.CheckAllMatchThree();
        const auto made = isBonus ? List<Tool>() : CheckRemovedCanGnerateTool(matched);    // or it would feed itself for minutes
        RemoveMatched(matched);
        // Start gives no piece more than 3 hits, so a forced 3 takes a bag at once. This comes
        // before the test of removed, so a bag that leaves without any line still causes another
        // fall.
        for (int cell : Board::Area(lowestRow, 0, lowestRow, 8))    // a bag has arrived
            if (board.GetGridType(cell) == Type::Bag) CostBarrierHp(cell, Type::ToolLightBall, 3, true);
        if (!removed.count) return;
        CreateGneratedTools(made);
    }
}

void MatchThreeRound::SkinDownGrids() {
    auto cells = std::exchange(removed, {});
    cells.Add(std::exchange(obstructed, {}));
    // Filling a cell opens one further up, so the walk climbs until it meets a cell that is not
    // empty.
    for (int cell : cells)
        for (; board.GetGridType(cell) == Board::Empty; cell += Board::Up) {
            if (const auto piece = GetSkinDownGridDataFromUp(cell); piece.id) board.Put(cell, piece);
            else obstructed.Add(cell);
        }
}
MatchThreeGridData MatchThreeRound::GetSkinDownGridDataFromUp(int cell) {
    for (;; cell += Board::Up) {
        const auto above = board.GetGridType(cell + Board::Up);
        if (above == Type::OutRange) return CreateNewGridData(cell);
        if (IsBarrier(above)) return {};
        if (above != Board::Empty) return board.Take(cell + Board::Up);
    }
}
/// Comes in at the top. While the walk goes on, it leaves a swap that is worth something, if luck allows.
MatchThreeGridData MatchThreeRound::CreateNewGridData(int cell) {
    MatchThreeGridData piece{.id = ++lastId, .from = Board::IndexOf(cell)};
    // Up to eleven draws, the last kept whatever it is. Each is tried at the entry cell, not where
    // the piece will land.
    for (int redraws = GameEnd() ? 0 : 10;; redraws--) {
        piece.gridType = Type(dice.Roll(1, 5));
        board.Put(cell, piece);
        if (!redraws || board.CanFormMatchBySwap()) break;
    }
    return board.Take(cell);
}

bool MatchThreeRound::FullObstructedGrid() {
    const auto slideInto = [this](int cell, const MatchCells& but) {    // from where something came; 0: from nowhere
        for (int from : {cell + Board::Up, cell + Board::Up + Board::Right, cell + Board::Up + Board::Left}) {
            const auto type = board.GetGridType(from);
            if ((!IsMatchThreeType(type) && !IsToolType(type)) || but.Has(from)) continue;
            board.Put(cell, board.Take(from));
            return from;
        }
        return 0;
    };
    List<int> cells(obstructed.begin(), obstructed.end());
    // The highest sum of row and column goes first: 55 before 54 and 45.
    cells.SortBy([](int cell) { return -(cell / 10 + cell % 10); });
    MatchCells path;    // nothing goes back to where it has just come from
    bool isMoved = false;
    for (int i = 0; i < cells.Count(); i++) {    // who leaves a cell may add it
        if (board.GetGridType(cells[i]) != Board::Empty) continue;
        int cell = slideInto(cells[i], path);
        if (!cell) continue;
        isMoved = true;
        path.Add(cells[i]);
        // The gap climbs from source to source. At the top a new piece closes it; elsewhere it
        // joins cells and gets its own turn.
        while (board.GetGridType(cell + Board::Up) != Type::OutRange) {
            path.Add(cell);
            const int from = slideInto(cell, {});
            if (!from) break;
            cell = from;
        }
        path.Add(cell);
        if (board.GetGridType(cell + Board::Up) == Type::OutRange) board.Put(cell, CreateNewGridData(cell));
        else cells.AddOnce(cell);
    }
    obstructed = {};
    for (int cell : cells)
        if (board.GetGridType(cell) == Board::Empty) obstructed.Add(cell);
    return isMoved;
}

bool MatchThreeRound::ClearBeforReBuild() {
    const auto friends = board.Friends();
    for (int cell : friends) beat.removed.Add(board.Take(cell));
    for (int draws = 0; draws < 1000 && !board.CanFormMatchBySwap(); draws++)
        for (int cell : friends) {
            int entry = cell;
            while (board.GetGridType(entry + Board::Up) != Type::OutRange) entry += Board::Up;
            // With index unset and from at the top of the column, EndBeat shows the piece as a new
            // one falling in.
            board.Put(cell, {.id = ++lastId, .gridType = Type(dice.Roll(1, 5)), .from = Board::IndexOf(entry)});
        }
    return board.CanFormMatchBySwap();
}
