/*
 * Runs a walk from the first board to the bonus. A move is checked, played out by the tools and
 * settled, and EndTurn makes sure that another move exists or the walk ends. All of it happens at
 * once; EndBeat cuts it into steps that are shown later, each with what was shot, removed,
 * changed, created and fallen. The draws come from the one seeded dice, so changing their number
 * or order changes every later result for a seed.
 */
#include "minigames/match/MatchThreeRound.h"

// Expects a fresh round: the board, the scores and the counts are not cleared here.
void MatchThreeRound::Start(const List<MatchThreeGridType>& grids, const List<int>& friendValues, int stepCount, int demandScore,
    unsigned long long seed, int stepsForTwo, int stepsForThree) {
    if (grids.Count() != 81) throw Error("a board has 81 cells, not {0}", grids.Count());
    values = friendValues;
    goal = demandScore;
    remainingStep = stepCount;
    twoStars = stepsForTwo;
    threeStars = stepsForThree;
    dice = {seed};
    static constexpr int Hits[16]{0, 0, 0, 0, 0, 1, 2, 3, 3, 1, 1};
    for (int i = 0; i < 81; i++) {
        const MatchIndex index{i / 9, i % 9};
        if (grids[i] == Type::OutRange) continue;
        board.Put(Board::CellOf(index), {.id = ++lastId, .barrierHp = Hits[int(grids[i])], .gridType = grids[i], .index = index});
        // The cells come row by row, so the last one that is no hole sets the lowest row.
        lowestRow = index.indexX;
    }
    if (!HasWayOn()) ClearBeforReBuild();
    // Still needed though its step is dropped: it gives rebuilt pieces their index and starts a
    // clean beat.
    EndBeat();
    steps.Clear();    // the window begins with what stands there
}

bool MatchThreeRound::Swap(MatchIndex from, MatchIndex to) {
    const int start = Board::CellOf(from), end = Board::CellOf(to);
    const auto dragged = board.GetGridType(start), partner = board.GetGridType(end);
    if (GameEnd() || !CanExchange(from, to)) return false;

    board.ChangeIndexElement(start, end);
    // The swap is made on trial; if it brings no line and moves no tool, it is undone and costs
    // nothing.
    const auto matched = board.CheckAllMatchThree();
    const bool isTool = IsToolType(dragged), isBoth = isTool && IsToolType(partner);
    if (!matched.count && !isTool && !IsToolType(partner)) {
        board.ChangeIndexElement(start, end);
        return false;
    }
    --remainingStep;
    const auto made = CheckRemovedCanGnerateTool(matched, start, end);
    RemoveMatched(matched);
    if (isBoth) UseTogether(start, end);
    else if (isTool) UseToolAt(end, dragged, false, matched.count ? Type::OutRange : partner);
    else if (IsToolType(partner)) UseToolAt(start, partner, false, matched.count ? Type::OutRange : dragged);
    PlayOut();
    // The new tools come only after everything has gone off, so this move's blasts cannot catch
    // them.
    CreateGneratedTools(made);
    EndTurn();
    return true;
}
bool MatchThreeRound::UseGridToolItemAt(MatchIndex at) {
    const int cell = Board::CellOf(at);
    if (GameEnd() || !IsToolType(board.GetGridType(cell))) return false;
    --remainingStep;
    UseToolAt(cell, board.GetGridType(cell));
    PlayOut();
    EndTurn();
    return true;
}
bool MatchThreeRound::CanExchange(MatchIndex a, MatchIndex b) const {
    const auto isMoveable = [this](MatchIndex index) {
        const auto type = board.GetGridType(Board::CellOf(index));
        return IsMatchThreeType(type) || IsNewToolType(type) || IsToolType(type);
    };
    // Side by side gives 1; a diagonal gives 2 and is refused.
    return std::abs(a.indexX - b.indexX) + std::abs(a.indexY - b.indexY) == 1 && isMoveable(a) && isMoveable(b);
}
List<MatchIndex> MatchThreeRound::Hint() const { return board.FindSwap().Select(&Board::IndexOf); }

void MatchThreeRound::EndTurn() {
    Settle();
    while (!GameEnd() && !HasWayOn()) {
        // Zero steps end the loop. Settle still runs, as the new pieces need their beat and may
        // already stand in line.
        if (!ClearBeforReBuild()) remainingStep = 0;    // barriers hold all: nobody can go on
        Settle();
    }
    if (GameSuccess()) Bonus();
}
void MatchThreeRound::EndBeat() {
    int lowest[112]{};    // the first of those that enter at a cell
    // From the bottom up, so the first new piece found for an entry is the one that falls
    // furthest. Landing in rows 4, 3 and 2, three of them wait 0, 0.2 and 0.4.
    for (int cell = 99; cell > 10; cell--) {
        auto piece = board.GetGridData(cell);
        if (!piece.id || piece.index == Board::IndexOf(cell)) continue;
        piece.moveDownDelay = 0;
        if (piece.index == MatchIndex()) {
            int& first = lowest[Board::CellOf(piece.from)];
            if (!first) first = cell;
            piece.moveDownDelay = float(first / 10 - cell / 10) * 0.2f;
        } else piece.from = piece.index;
        piece.index = Board::IndexOf(cell);
        board.Put(cell, piece);
        beat.fallen.Add(piece);
    }
    // The loop runs over a copy, as created shrinks within it.
    for (auto& piece : List(beat.created)) {    // who comes and goes within a beat is never seen
        const auto isIt = [&](auto& other) { return other.id == piece.id; };
        if (beat.removed.RemoveWhere(isIt)) beat.created.RemoveWhere(isIt);
    }
    const bool isIdle = beat.shots.IsEmpty() && beat.removed.IsEmpty() && beat.changed.IsEmpty() && beat.created.IsEmpty() &&
                        beat.fallen.IsEmpty();
    if (isIdle && beat.remainingStep == remainingStep) return;
    beat.currentScore = currentScore;
    beat.remainingStep = remainingStep;
    beat.MapCount = MapCount;
    beat.MedicineCount = MedicineCount;
    beat.isBonus = isBonus;
    // The next beat starts from the present step count, so that a spent step alone is enough to
    // make it count.
    steps.Add(std::exchange(beat, {.remainingStep = remainingStep}));
}

void MatchThreeRound::Bonus() {
    scoreBeforeBonus = currentScore;
    starStates = {true, remainingStep >= twoStars, remainingStep >= threeStars};
    isBonus = true;
    // Goes round again because settling may bring a bag home, and its five steps are played out
    // too.
    for (;;) {
        while (const int tool = board.GetToolItem()) {
            UseToolAt(tool, board.GetGridType(tool));
            PlayOut();
            Settle();
        }
        if (remainingStep <= 0) return;
        auto free = board.Friends();
        while (remainingStep > 0) {
            --remainingStep;
            for (auto type : {Type::Type1, Type::Type2, Type::Type3, Type::Type4})
                currentScore += GetGridTypeScore(type, MedicineCount);
            // With no friend left to turn into a bomb, the step still brings its points.
            if (free.count) {
                const int cell = free.cells[dice.Roll(0, free.count)];
                free.Remove(cell);
                auto piece = board.GetGridData(cell);
                piece.gridType = dice.Roll(0, 2) ? Type::ToolHorizontalBomb : Type::ToolVerticalBomb;
                board.Put(cell, piece);
                beat.changed.Add(piece);
                placed.Add({cell, piece.gridType});
            }
            EndBeat();
        }
        PlayOut();
        Settle();
    }
}

int MatchThreeRound::GetGridTypeScore(MatchThreeGridType type, int medicines) const {
    const int place = int(type) - 1;
    // Each medicine adds 5 percent, and fractions are dropped: 129 after two medicines is 141.9,
    // so 141.
    return IsMatchThreeType(type) && place < values.Count() ? int(float(values[place]) * (1 + 0.05f * float(medicines))) : 0;
}
List<MatchThreeGridData> MatchThreeRound::GetDataToList() const {
    List<MatchThreeGridData> all;
    for (int cell : Board::Area(0, 0, 8, 8)) {
        const auto& piece = board.GetGridData(cell);
        all.Add(piece.id ? piece : MatchThreeGridData{.index = Board::IndexOf(cell)});
    }
    return all;
}
Vector2 MatchThreeRound::mapOffset() const {
    constexpr float Cell = 115;
    MatchIndex least{8, 8}, most{0, 0};
    for (int cell : Board::Area(0, 0, 8, 8)) {
        if (board.GetGridType(cell) == Type::OutRange) continue;
        const auto [row, column] = Board::IndexOf(cell);
        least = {std::min(least.indexX, row), std::min(least.indexY, column)};
        most = {std::max(most.indexX, row), std::max(most.indexY, column)};
    }
    // A full board stays put. If only columns 0 to 6 are used, 8 - 0 - 6 = 2 half cells move it
    // right by 115.
    return Vector2(8 - least.indexY - most.indexY, least.indexX + most.indexX - 8) * (Cell / 2);
}
