/*
 * Removes what stands in line and works out which tools the lines leave behind. The shapes have to
 * be read while the matched pieces are still on the board, so callers ask for the tools first,
 * then call RemoveMatched, and put the tools down last. Larger shapes are collected before smaller
 * ones, and a smaller one that shares two cells or more with them leaves nothing.
 */
#include "minigames/match/MatchThreeRound.h"

namespace {

/// Shapes that lines leave behind, of one kind: two may share a cell, no more. Each chooses a cell for its tool.
struct MatchShapes {
    struct Shape {
        MatchCells cells;
        int at;
        MatchThreeGridType tool;
    };
    void Add(const MatchCells& cells, MatchThreeGridType tool, Dice& dice) {
        // Six in a row hold two runs of five that share four cells, so the second is refused and
        // one tool comes of it. Two lines that merely cross share one cell, and both count.
        if (!cells.count || range.Shared(cells) > 1) return;
        range.Add(cells);
        List<int> free;
        for (int cell : cells)
            if (!chosen.Has(cell)) free.Add(cell);
        if (free.IsEmpty()) return;
        const int at = free[dice.Roll(0, free.Count())];
        chosen.Add(at);
        shapes.Add({cells, at, tool});
    }
    bool Covers(const MatchCells& cells) const { return range.Shared(cells) > 1; }
    MatchCells range, chosen;
    List<Shape> shapes;
};

}    // namespace

void MatchThreeRound::RemoveMatched(const MatchCells& matched) {
    // CelarDatas empties the cells, but the hits still need the type that stood there. A barrier
    // beside two matched cells is hit twice.
    const Board before = board;
    CelarDatas(matched);
    for (int cell : matched) HitAround(cell, before.GetGridType(cell));
}

List<MatchThreeRound::Tool> MatchThreeRound::CheckRemovedCanGnerateTool(const MatchCells& matched, int dragStart, int dragEnd) {
    // The smallest shape has four cells.
    if (matched.count < 4) return {};
    const auto run = [&](int cell, int step, int length) {    // so many equal ones from a cell on; else none
        MatchCells cells;
        for (const auto type = board.GetGridType(cell);
            cells.count < length && matched.Has(cell) && board.GetGridType(cell) == type; cell += step)
            cells.Add(cell);
        return cells.count == length ? cells : MatchCells();
    };
    MatchShapes fives, corners, fours, cubes;
    for (int cell : matched) {
        fives.Add(run(cell, Board::Right, 5), Type::ToolLightBall, dice);
        fives.Add(run(cell, Board::Down, 5), Type::ToolLightBall, dice);
    }
    for (int cell : matched) {
        const auto corner = [&](const MatchCells& arm, const MatchCells& bar) {
            auto both = arm;
            both.Add(bar);
            if (arm.count && bar.count) corners.Add(both, Type::ToolRangeBomb, dice);
        };
        const auto upright = run(cell + Board::Up, Board::Down, 3), level = run(cell + Board::Left, Board::Right, 3);
        for (int step : {Board::Right, Board::Left}) {
            const auto arm = run(cell, step, 3);
            for (auto& bar : {run(cell, Board::Down, 3), run(cell, Board::Up, 3), upright}) corner(arm, bar);
        }
        for (int step : {Board::Up, Board::Down}) corner(run(cell, step, 3), level);
    }
    // The bomb lies across its line: four in a row leave a vertical one, four in a column a
    // horizontal one.
    for (auto [step, tool] : {std::pair(Board::Right, Type::ToolVerticalBomb), std::pair(Board::Down, Type::ToolHorizontalBomb)})
        for (int cell : matched) fours.Add(run(cell, step, 4), tool, dice);
    for (int cell : matched) {
        const auto upper = run(cell, Board::Right, 2), lower = run(cell + Board::Down, Board::Right, 2);
        auto both = upper;
        both.Add(lower);
        // Both pairs may be of different kinds, so the left column is compared too; only then are
        // all four equal.
        if (upper.count && lower.count && run(cell, Board::Down, 2).count) cubes.Add(both, Type::ToolBounceBomb, dice);
    }

    // The larger shape has its cells to itself. What the player has made appears where he has put his finger
    const auto place = [&](const MatchCells& cells, int at) { return !dragEnd ? at : cells.Has(dragEnd) ? dragEnd : dragStart; };
    List<Tool> tools;
    for (auto* kind : {&fives, &corners}) {
        if (kind == &corners && fives.Covers(corners.range)) continue;
        // Only a single shape follows the finger. Several would all be drawn to the same cell, so
        // they keep the cells they chose.
        for (auto& shape : kind->shapes)
            tools.Add({kind->shapes.Count() == 1 ? place(kind->range, shape.at) : shape.at, shape.tool});
    }
    for (auto& shape : fours.shapes)
        if (!fives.Covers(shape.cells) && !corners.Covers(shape.cells)) tools.Add({place(shape.cells, shape.at), shape.tool});
    for (auto& shape : cubes.shapes)
        if (!dragEnd && !fives.Covers(shape.cells) && !corners.Covers(shape.cells) && !fours.Covers(shape.cells))
            tools.Add({shape.at, shape.tool});
    return tools;
}

void MatchThreeRound::CreateGneratedTools(const List<Tool>& tools) {
    for (auto& tool : tools) {
        // What still stands here leaves without points. The new piece gets its index at once, so
        // EndBeat does not take it for a falling one.
        if (auto there = board.Take(tool.cell); there.id) beat.removed.Add(there);
        const MatchThreeGridData piece{.id = ++lastId, .gridType = tool.type, .index = Board::IndexOf(tool.cell)};
        board.Put(tool.cell, piece);
        beat.created.Add(piece);
        removed.Remove(tool.cell);
    }
}
