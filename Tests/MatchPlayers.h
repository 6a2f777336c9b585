/*
 * Writes boards as text and plays rounds without any interface, as a careless or a sensible
 * player. Next collects the possible moves with FindMoves and picks one, by dice or, for a
 * sensible player, through Best, which tries moves on copies of the round. Do then carries the
 * choice out on the real round. Boards are 9 by 9 and stored row by row, with indexX as the row
 * and indexY as the column. All choices draw from the one dice member, so its state decides how a
 * game goes.
 */
#pragma once
#include "minigames/match/MatchThreeRound.h"

using MatchGrid = MatchThreeGridType;
using MatchBoard = List<MatchGrid>;

/// As in the tables, with tools: L a light ball, V and H clear a column and a row, R a range, B bounces.
inline MatchBoard BoardOf(string_view signs) {
    MatchBoard board;
    for (char sign : signs) {
        if (sign == ' ') continue;
        // The place in this string is the tool's number above 10: L is at 1 and becomes 11, B is
        // at 5 and becomes 15. The order must therefore match the enum. A digit stands for its own
        // value.
        const auto tool = string_view("+LVHRB").find(sign);
        board.Add(tool == string_view::npos ? MatchGrid(sign - '0') : MatchGrid(10 + int(tool)));
    }
    return board;
}
/// Nobody stands in line here, and nobody can.
constexpr auto CalmBoard = "121212121 343434343 121212121 343434343 121212121 343434343 121212121 343434343 121212121";
inline MatchBoard CalmBoardWith(std::initializer_list<std::pair<MatchIndex, char>> others) {
    string signs;
    for (char sign : string_view(CalmBoard))
        if (sign != ' ') signs += sign;
    // Works only because the spaces are gone: row 2, column 3 is sign 2 * 9 + 3 = 21.
    for (auto& [index, sign] : others) signs[size_t(index.indexX * 9 + index.indexY)] = sign;
    return BoardOf(signs);
}

/// Two who play the walks. A poor one takes any line that he sees, and now and then taps a tool. A sensible one tries
/// most of what he could do in his head.
struct MatchPlayer {
    struct Move {
        MatchIndex from, to;
    };    // a tap, if both are one

    bool Play(MatchThreeRound& round) { return Do(round, Next(round)); }    // false: there is nothing to do
    Move Next(const MatchThreeRound& round) {
        List<Move> plain, tools;
        FindMoves(round, plain, tools);
        // The empty move has equal ends, so Do makes it a tool tap at the default index and Play
        // returns the round's answer to that.
        if (plain.IsEmpty() && tools.IsEmpty()) return {};
        if (isSensible) return Best(round, plain, tools);
        // Without plain moves a tool is certain; with both, a tool comes in 30 of 100 turns.
        const bool isToolsTurn = !tools.IsEmpty() && (plain.IsEmpty() || dice.Roll(0, 100) < 30);
        auto& moves = isToolsTurn ? tools : plain;
        // The upper bound of Roll is left out, so it can serve as an index. Half of the plain
        // turns take the first line found, the others any of them: with four lines the first is
        // taken 5 times in 8. Tools are drawn evenly.
        return moves[!isToolsTurn && dice.Roll(0, 2) ? 0 : dice.Roll(0, moves.Count())];
    }
    static bool Do(MatchThreeRound& round, Move move) {
        return move.from == move.to ? round.UseGridToolItemAt(move.from) : round.Swap(move.from, move.to);
    }

    static void FindMoves(const MatchThreeRound& round, List<Move>& plain, List<Move>& tools) {
        const auto data = round.GetDataToList();
        MatchThreeGridType grids[9][9];
        // Entry 13 is row 1, column 4. A piece with id 0 counts as outside the board, so no move
        // touches it.
        for (int i = 0; i < 81; i++) grids[i / 9][i % 9] = data[i].id ? data[i].gridType : MatchThreeGridType::OutRange;
        const auto isHeld = [](MatchThreeGridType type) { return type == MatchThreeGridType::OutRange || IsBarrier(type); };
        for (int row = 0; row < 9; row++)
            for (int column = 0; column < 9; column++) {
                auto& grid = grids[row][column];
                if (isHeld(grid)) continue;
                if (IsToolType(grid)) tools.Add({{row, column}, {row, column}});
                // Looking only right and down meets each pair of neighbours once.
                for (auto [nextRow, nextColumn] : {std::pair(row, column + 1), std::pair(row + 1, column)}) {
                    if (nextRow > 8 || nextColumn > 8 || isHeld(grids[nextRow][nextColumn])) continue;
                    auto& next = grids[nextRow][nextColumn];
                    const Move move{{row, column}, {nextRow, nextColumn}};
                    // A swap with a tool needs no line, so it is listed unchecked.
                    if (IsToolType(grid) || IsToolType(next)) {
                        tools.Add(move);
                        continue;
                    }
                    // Tried on the local copy and swapped back below, or the following cells would
                    // be judged on a changed board. Either end may make the line.
                    std::swap(grid, next);
                    if (IsInLine(grids, row, column) || IsInLine(grids, nextRow, nextColumn)) plain.Add(move);
                    std::swap(grid, next);
                }
            }
    }

    bool isSensible = false;
    Dice dice;
private:
    static bool IsInLine(const MatchThreeGridType (&grids)[9][9], int row, int column) {
        const auto type = grids[row][column];
        if (!IsMatchThreeType(type)) return false;
        const auto reach = [&](int rows, int columns) {
            int length = 0;
            for (int r = row + rows, c = column + columns; r >= 0 && r < 9 && c >= 0 && c < 9 && grids[r][c] == type;
                r += rows, c += columns)
                length++;
            return length;
        };
        // The piece itself is not counted, so two equal neighbours make three in line: two on the
        // left and none on the right are enough, and so is one on each side.
        return reach(0, -1) + reach(0, 1) > 1 || reach(-1, 0) + reach(1, 0) > 1;
    }
    static float WorthOfTools(const MatchThreeRound& round) {
        return round.GetDataToList().Sum([](auto& piece) -> float {
            switch (piece.gridType) {
            case MatchThreeGridType::ToolLightBall: return 9;
            case MatchThreeGridType::ToolRangeBomb: return 7;
            case MatchThreeGridType::ToolVerticalBomb:
            case MatchThreeGridType::ToolHorizontalBomb: return 5;
            case MatchThreeGridType::ToolBounceBomb: return 4;
            default: return 0;
            }
        });
    }
    Move Best(const MatchThreeRound& round, List<Move>& moves, const List<Move>& tools) {
        // This lengthens the caller's list of plain moves too.
        moves.AddRange(tools);
        const float had = WorthOfTools(round);
        Move best = moves[0];
        float most = -1e9f;
        for (auto& move : moves) {
            // The first move is always tried, since most is still at its start; each later one is
            // passed over in 55 of 100 cases.
            if (most > -1e8f && dice.Roll(0, 100) < 55) continue;    // nobody sees everything
            auto trial = New<MatchThreeRound>(round);
            trial->dice = {dice.Roll()};    // nor what comes next
            Do(*trial, move);
            // Counts the gain in scores of one basic piece: 300 points at 100 each are 3. The max
            // guards against dividing by zero.
            const float points = float(trial->ScoreBeforeBonus() - round.CurrentScore()) /
                                 float(std::max(1, round.GetGridTypeScore(MatchThreeGridType::Type1, 0)));
            // A gain of 5 that also makes a range bomb is worth 5 + 7 = 12 while more than three
            // steps remain, and 5 + 2.8 = 7.8 after that. Using a tool up costs its worth in the
            // same way, and each step spent costs 3.
            const float value = points + (WorthOfTools(*trial) - had) * (round.RemainingStep() > 3 ? 1 : 0.4f) +
                                3 * float(trial->RemainingStep() - round.RemainingStep());
            if (value > most) most = value, best = move;
        }
        return best;
    }
};
