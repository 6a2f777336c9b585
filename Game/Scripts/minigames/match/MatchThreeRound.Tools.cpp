/*
 * Sets tools off and deals out what they hit. A blast is gathered by Sweep, which hits barriers at
 * once and lists the other pieces for CelarDatas; that scores them and queues any tools among them
 * in triggered. PlayOut drives the chain: triggered tools go off within the same beat, while
 * placed tools and flying bounces wait for the next one. Nothing falls meanwhile, so cells stay
 * valid until the caller settles the board.
 */
#include "minigames/match/MatchThreeRound.h"

static MatchCells BlastOf(MatchThreeGridType tool, int cell) {
    using Board = MatchThreeGridDataGroup;
    const auto [row, column] = Board::IndexOf(cell);
    switch (tool) {
    case MatchThreeGridType::ToolVerticalBomb: return Board::Area(0, column, 8, column);
    case MatchThreeGridType::ToolHorizontalBomb: return Board::Area(row, 0, row, 8);
    case MatchThreeGridType::ToolRangeBomb: return Board::Area(row - 2, column - 2, row + 2, column + 2);
    default: return {cell, cell + Board::Up, cell + Board::Down, cell + Board::Left, cell + Board::Right};
    }
}

void MatchThreeRound::UseToolAt(int cell, MatchThreeGridType type, bool isTriggered, MatchThreeGridType friendType) {
    MatchCells range, gone;
    if (type == Type::ToolLightBall) {
        // Without a friend to go by, the ball takes the kind with the most pieces.
        range = IsMatchThreeType(friendType) ? board.Friends(friendType) : board.GetSameTypeMaxCountList();
        gone = {cell};
        gone.Add(range);
    } else {
        // The target is chosen before the blast changes the board. The shot itself is recorded by
        // Land, a beat later.
        if (type == Type::ToolBounceBomb) ShootBounceBomb(cell, 0);
        Sweep(BlastOf(type, cell), range, gone);
    }
    if (type != Type::ToolBounceBomb) ShootToolEffect(type, cell, range, isTriggered);
    // Its own cell is passed as well, or the tool would trigger itself again.
    CelarDatas(gone, {cell});
    if (type == Type::ToolLightBall)
        for (int taken : gone) HitAround(taken, type);
}

void MatchThreeRound::UseTogether(int start, int end) {
    const auto dragged = board.GetGridType(end), partner = board.GetGridType(start);    // they have changed places
    // Sorting the two makes it irrelevant which was dragged. The tests below rest on the order of
    // the tool types and on their own order.
    const auto less = std::min(dragged, partner), more = std::max(dragged, partner);
    const auto [row, column] = Board::IndexOf(end);
    MatchCells range, gone{start, end};
    List<Tool> made;
    if (more == Type::ToolLightBall) {
        Sweep(Board::Area(0, 0, 8, 8), range, gone);
        ShootToolEffect(more, end, range, true);
    } else if (less == Type::ToolLightBall) {    // a friend's pieces become what the ball was brought to
        range = board.GetSameTypeMaxCountList();
        gone.Add(range);
        for (int cell : range) made.Add({cell, more});
        ShootToolEffect(less, dragged == less ? end : start, range);
    } else if (more == Type::ToolBounceBomb) {
        Sweep(BlastOf(more, end), range, gone);
        // With another tool, one flight carries it to the target, where Land sets it down. Two
        // bounce bombs send three flights, to the targets of rank 0, 1 and 2.
        if (less != more) ShootBounceBomb(end, 0, less);
        else
            for (int rank : {0, 1, 2}) ShootBounceBomb(end, rank);
    } else if (less == Type::ToolRangeBomb) {
        Sweep(Board::Area(row - 4, column - 4, row + 4, column + 4), range, gone);
        ShootToolEffect(less, end, range, false, more);
    } else if (more == Type::ToolRangeBomb) {    // three rows and three columns
        MatchCells corners, sides;
        Sweep({end, end + Board::Up + Board::Left, end + Board::Up + Board::Right, end + Board::Down + Board::Left,
                  end + Board::Down + Board::Right},
            range, corners);
        Sweep({end + Board::Up, end + Board::Down, end + Board::Left, end + Board::Right}, range, sides);
        // Around row 4, column 4, the horizontal bombs stand in rows 3, 4 and 5 and the vertical
        // ones in columns 3, 4 and 5. Barriers and holes get none, as Sweep leaves them out of
        // corners and sides.
        for (int cell : corners) made.Add({cell, Type::ToolHorizontalBomb});
        for (int cell : sides) made.Add({cell, Type::ToolVerticalBomb});
        gone.Add(corners);
        gone.Add(sides);
    } else {
        for (auto type : {Type::ToolVerticalBomb, Type::ToolHorizontalBomb}) {
            MatchCells beam;
            Sweep(BlastOf(type, end), beam, gone);
            ShootToolEffect(type, end, beam);
        }
    }
    // Clearing comes first, or it would take the new tools too. Being in placed, they are seen for
    // a beat before they go off.
    CelarDatas(gone, {start, end});
    CreateGneratedTools(made);
    placed.AddRange(made);
}

bool MatchThreeRound::UseToolItem(MatchThreeToolType tool, MatchIndex at, MatchIndex to) {
    const int cell = Board::CellOf(at);
    const auto type = board.GetGridType(cell);
    if (GameEnd() || tool == MatchThreeToolType::None) return false;
    if (tool == MatchThreeToolType::ChangeGridPosition) {
        if (!CanExchange(at, to)) return false;
        board.ChangeIndexElement(cell, Board::CellOf(to));
    } else {
        // Hits that are not forced do nothing to the last two, so the item is refused rather than
        // wasted.
        if (type == Board::Empty || type == Type::OutRange || type == Type::FreezeBarrierInfinity || type == Type::Bag)
            return false;
        MatchCells range, gone;
        if (tool == MatchThreeToolType::RemoveOneGrid) Sweep({cell}, range, gone);
        else
            for (auto bomb : {Type::ToolVerticalBomb, Type::ToolHorizontalBomb}) {
                auto area = BlastOf(bomb, cell);
                // Sweep costs a barrier one hit per call, so a barrier at the crossing would
                // otherwise lose two.
                if (bomb == Type::ToolHorizontalBomb) area.Remove(cell);    // where both cross they hit once
                MatchCells beam;
                Sweep(area, beam, gone);
                ShootToolEffect(bomb, cell, beam);
            }
        CelarDatas(gone);
    }
    PlayOut();
    EndTurn();
    return true;
}

void MatchThreeRound::PlayOut() {
    for (;;) {
        // Going off may trigger more tools. Each round works on a list taken out beforehand, so
        // the new ones can be added meanwhile.
        while (!triggered.IsEmpty())
            for (auto& tool : std::exchange(triggered, {})) UseToolAt(tool.cell, tool.type, true);
        if (placed.IsEmpty() && bounces.IsEmpty()) return;
        EndBeat();
        // Taken out before the placed tools go off: bounces that those send up land a beat later,
        // not in this one.
        const auto flying = std::exchange(bounces, {});
        for (auto& tool : std::exchange(placed, {}))    // one that another has caught goes off by that
            if (board.GetGridType(tool.cell) == tool.type) UseToolAt(tool.cell, tool.type);
        for (auto& bounce : flying) Land(bounce);
    }
}
void MatchThreeRound::ShootBounceBomb(int from, int rankIndex, MatchThreeGridType carries) {
    if (const int to = board.GetFarGrid(from, rankIndex)) bounces.Add({from, to, carries});
}
void MatchThreeRound::Land(const Bounce& bounce) {
    ShootToolEffect(Type::ToolBounceBomb, bounce.from, {bounce.to}, false, bounce.carries);
    MatchCells range, gone;
    Sweep({bounce.to}, range, gone);
    CelarDatas(gone);
    if (bounce.carries == Type::OutRange) return;
    // The target may have been emptied during the flight; the carried tool is set down all the
    // same.
    CreateGneratedTools({{bounce.to, bounce.carries}});
    placed.Add({bounce.to, bounce.carries});
}
void MatchThreeRound::ShootToolEffect(
    MatchThreeGridType tool, int from, const MatchCells& cells, bool isTriggered, MatchThreeGridType carries) {
    beat.shots.Add(
        {tool, carries, Board::IndexOf(from), List<int>(cells.begin(), cells.end()).Select(&Board::IndexOf), isTriggered});
}

void MatchThreeRound::Sweep(const MatchCells& area, MatchCells& range, MatchCells& gone) {
    for (int cell : area) {
        const auto type = board.GetGridType(cell);
        if (type == Board::Empty || type == Type::OutRange) continue;
        // range is what the shot shows, barriers included; gone is only what is to be cleared.
        // Both are added to, so several sweeps can share them.
        range.Add(cell);
        if (CostHpType(type)) CostBarrierHp(cell, Type::ToolLightBall);
        else gone.Add(cell);
    }
}
void MatchThreeRound::CelarDatas(const MatchCells& cells, const MatchCells& own) {
    for (int cell : cells) {
        auto piece = board.Take(cell);
        // Cells that are already empty are passed over, so overlapping blasts score a piece once.
        if (!piece.id) continue;
        piece.score = GetGridTypeScore(piece.gridType, MedicineCount);
        currentScore += piece.score;
        scores[int(piece.gridType)] += piece.score;
        if (IsToolType(piece.gridType) && !own.Has(cell)) triggered.Add({cell, piece.gridType});
        beat.removed.Add(piece);
        removed.Add(cell);
    }
}
void MatchThreeRound::HitAround(int cell, MatchThreeGridType removeByType) {
    for (int step : {Board::Up, Board::Down, Board::Left, Board::Right})
        if (CostHpType(board.GetGridType(cell + step))) CostBarrierHp(cell + step, removeByType);
}
void MatchThreeRound::CostBarrierHp(int cell, MatchThreeGridType removeByType, int hp, bool forceCost) {
    auto piece = board.GetGridData(cell);
    if (!forceCost && (piece.gridType == Type::FreezeBarrierInfinity || piece.gridType == Type::Bag)) return;
    // A barrier hit twice in a beat is listed once, with its last state, and not at all as changed
    // if it goes.
    beat.changed.RemoveWhere([&](auto& other) { return other.id == piece.id; });
    piece.barrierHp -= hp;
    if (piece.barrierHp > 0) {
        piece.gridType = Type::FreezeBarrierOne;
        board.Put(cell, piece);
        beat.changed.Add(piece);
        return;
    }
    piece.removedBy = removeByType;
    board.Take(cell);
    beat.removed.Add(piece);
    removed.Add(cell);
    if (piece.gridType == Type::Bag) remainingStep += 5;
    if (piece.gridType == Type::Medicine) ++MedicineCount;
    // Only maps raise the count, and each third one pays: with a goal of 54300, that is 5430.
    // MapToolScore works out the same sum and has to agree.
    if (piece.gridType == Type::Map && ++MapCount % 3 == 0) currentScore += goal / 10;
}
