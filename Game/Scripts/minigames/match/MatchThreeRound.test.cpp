/*
 * Pins down the rules of the match-three board by playing hand-made boards and the walks' own
 * boards through MatchThreeRound. A test has Begin start a round with a fixed seed, makes a move
 * and reads what it left in round->steps: pieces removed, changed, created and fallen, with score
 * and supplies. Cells are {row, column} from 0. In a board list a cell is row * 9 + column, but in
 * a string with blanks between the rows it is row * 10 + column. The later tests play whole games
 * and replay their steps in a MatchView, which must end up like the board.
 */
#include "Tests/MatchPlayers.h"
#include "config/minigames/ExpeditionCfg.h"
#include "graphics/Sprite.h"
#include "minigames/match/MatchThreeGround.h"
#include "minigames/match/MatchThreeStartGameDataPrefab.h"

namespace {

MatchBoard BoardOfWalk(int walk) {
    return LoadTemplate(Format("MiniGame/MatchThree/Board_{0}", walk))
        ->GetComponent<MatchThreeStartGameDataPrefab>()
        ->GetStartGridDatas();
}

// The default goal of a million keeps a game from being won while a test looks at a single move,
// and with 10 for all four friends a score is ten times the number of their pieces. The fixed seed
// makes a failure repeatable.
Ref<MatchThreeRound> Begin(const MatchBoard& board, int stepCount = 20, int goal = 1000000,
    const List<int>& values = {10, 10, 10, 10}, unsigned long long seed = 7) {
    auto round = New<MatchThreeRound>();
    round->Start(board, values, stepCount, goal, seed, 6, 9);
    return round;
}

// No two neighbours are alike and there is no 1, so the 1s that a test puts in are the only line
// on the board.
constexpr auto WithoutOnes = "232323232 343434343 232323232 343434343 232323232 343434343 232323232 343434343 232323232";

/// What has gone before anything falls, as cells.
List<MatchIndex> GoneAtFirst(const MatchThreeRound& round) {
    List<MatchIndex> gone;
    for (auto& step : round.steps) {
        // A step lists its removals together with the falls that follow them, so removed is read
        // before the break below. Later steps are left out because by then other pieces stand in
        // the cells.
        for (auto& piece : step.removed) gone.AddOnce(piece.index);
        if (!step.fallen.IsEmpty()) break;
    }
    return gone;
}

}    // namespace

TEST(Match, TheFirstBoard) {
    auto round = Begin(BoardOfWalk(1), 18, 1050, {1, 20, 3, 4});
    ASSERT_TRUE(round->Swap({4, 1}, {4, 2}));
    auto& first = round->steps.First();
    // Five pieces at 20, the second of the four values, make 100, and one of the 18 supplies is
    // spent.
    EXPECT_EQ(first.removed.Count(), 5);
    EXPECT_EQ(first.currentScore, 100);    // the second friend's pieces
    EXPECT_EQ(first.remainingStep, 17);
    ASSERT_EQ(first.created.Count(), 1);
    EXPECT_EQ(first.created[0].gridType, MatchGrid::ToolLightBall);
    // The tool appears in the cell that the swap went to: (4,2) here, (2,3) on the second board.
    EXPECT_EQ(first.created[0].index, (MatchIndex{4, 2}));

    round = Begin(BoardOfWalk(1));
    ASSERT_TRUE(round->Swap({3, 3}, {2, 3}));
    ASSERT_EQ(round->steps.First().created.Count(), 1);
    EXPECT_EQ(round->steps.First().created[0].gridType, MatchGrid::ToolVerticalBomb);
    EXPECT_EQ(round->steps.First().created[0].index, (MatchIndex{2, 3}));
}

TEST(Match, WhatToolsClear) {
    // On the calm board the friend of 1 has most pieces, in even rows and columns
    struct Case {
        string what;
        // A partner of 0 means that the tool goes off where it stands in (4,4). Otherwise it is
        // swapped onto the partner in (4,5).
        char tool, partner;
        bool (*isGone)(int row, int column);
    };
    // After a swap the tool stands in (4,5) and its partner in (4,4), so pairs clear around column
    // 5 and not around column 4. Two range bombs reach four cells: from column 5 that is 1 to 9,
    // which leaves only column 0. A light ball swapped with a 2 takes the odd columns of the even
    // rows, and also (4,4), where that 2 has gone. A row with a bounce clears the cross around
    // (4,5) and then the row in which the bounce lands, row 0.
    for (auto& [what, tool, partner, isGone] :
        std::vector<Case>{{"column", 'V', 0, [](int, int column) { return column == 4; }},
            {"row", 'H', 0, [](int row, int) { return row == 4; }},
            {"range", 'R', 0, [](int row, int column) { return std::abs(row - 4) <= 2 && std::abs(column - 4) <= 2; }},
            {"bounce, and the farthest piece", 'B', 0,
                [](int row, int column) { return std::abs(row - 4) + std::abs(column - 4) <= 1 || (!row && !column); }},
            {"light ball", 'L', 0, [](int row, int column) { return row % 2 == 0 && column % 2 == 0; }},
            {"light ball onto a friend's piece", 'L', '2',
                [](int row, int column) { return (row % 2 == 0 && column % 2 == 1) || (row == 4 && column == 4); }},
            {"column onto a piece", 'V', '2', [](int, int column) { return column == 5; }},
            {"light balls", 'L', 'L', [](int, int) { return true; }},
            {"column and row", 'V', 'H', [](int row, int column) { return row == 4 || column == 5; }},
            {"row and row", 'H', 'H', [](int row, int column) { return row == 4 || column == 5; }},
            {"ranges", 'R', 'R', [](int, int column) { return column > 0; }},
            {"range and row", 'R', 'H', [](int row, int column) { return std::abs(row - 4) <= 1 || std::abs(column - 5) <= 1; }},
            {"column and range", 'V', 'R',
                [](int row, int column) { return std::abs(row - 4) <= 1 || std::abs(column - 5) <= 1; }},
            {"row and bounce", 'H', 'B',
                [](int row, int column) { return std::abs(row - 4) + std::abs(column - 5) <= 1 || !row; }},
            {"bounces", 'B', 'B',
                [](int row, int column) {
        // Seen from (4,5), the corners (0,0) and (8,0) are farthest, with 16 + 25 = 41 as squared
        // distance. (1,0) and (7,0) tie for third with 34, and the earlier cell is taken.
        return std::abs(row - 4) + std::abs(column - 5) <= 1 || (!column && (row < 2 || row == 8));
    }},
            {"light ball and column", 'L', 'V', [](int row, int column) { return column % 2 == 0 || (row == 4 && column == 5); }},
            {"row and light ball", 'H', 'L', [](int row, int column) { return row % 2 == 0; }}}) {
        auto round = Begin(partner ? CalmBoardWith({{{4, 4}, tool}, {{4, 5}, partner}}) : CalmBoardWith({{{4, 4}, tool}}));
        ASSERT_TRUE(partner ? round->Swap({4, 4}, {4, 5}) : round->UseGridToolItemAt({4, 4})) << what;
        const auto gone = GoneAtFirst(*round);
        // All 81 cells are asked, so one cell too many fails just like a missing one.
        for (int i = 0; i < 81; i++)
            EXPECT_EQ(gone.Contains({i / 9, i % 9}), isGone(i / 9, i % 9)) << what << " at " << i / 9 << "," << i % 9;
    }
}

TEST(Match, WhatLinesLeaveBehind) {
    // The player swaps (3,4) and (4,4). Gloves do the same, but it isn't his own move then: as in a cascade
    struct Case {
        string what;
        // Where the 1s stand before the move. (3,4) is the one that comes down into (4,4) and
        // closes the line.
        List<MatchIndex> ones;
        // Letters of the tools that are made. For the player's own swap the cell follows, if there
        // is just one tool.
        string his, others;
    };
    // In the T the row from (4,2) to (4,5) would be enough for a V, but the crossing column of
    // three decides: one range bomb and nothing else. Two rows of three leave a bounce only when
    // it isn't the player's own swap. A full row of nine makes two light balls, so no cell is
    // compared there.
    for (auto& [what, ones, his, others] : std::vector<Case>{{"three", {{3, 4}, {4, 3}, {4, 5}}, "", ""},
             {"four in a row", {{3, 4}, {4, 2}, {4, 3}, {4, 5}}, "V 4,4", "V"},
             {"four in a column", {{3, 4}, {5, 4}, {6, 4}, {7, 4}}, "H 4,4", "H"},
             {"five", {{3, 4}, {4, 2}, {4, 3}, {4, 5}, {4, 6}}, "L 4,4", "L"},
             {"corner", {{3, 4}, {4, 5}, {4, 6}, {5, 4}, {6, 4}}, "R 4,4", "R"},
             {"a T, whose row has four", {{3, 4}, {4, 2}, {4, 3}, {4, 5}, {5, 4}, {6, 4}}, "R 4,4", "R"},
             {"two rows of three", {{3, 4}, {4, 5}, {4, 6}, {5, 4}, {5, 5}, {5, 6}}, "", "B"},
             {"nine", {{3, 4}, {4, 0}, {4, 1}, {4, 2}, {4, 3}, {4, 5}, {4, 6}, {4, 7}, {4, 8}}, "LL", "LL"}}) {
        auto board = BoardOf(WithoutOnes);
        for (auto& index : ones) board[index.indexX * 9 + index.indexY] = MatchGrid::Type1;
        for (bool isHis : {true, false}) {
            auto round = Begin(board);
            ASSERT_TRUE(
                isHis ? round->Swap({3, 4}, {4, 4}) : round->UseToolItem(MatchThreeToolType::ChangeGridPosition, {3, 4}, {4, 4}))
                << what;
            string made;
            auto& created = round->steps.First().created;
            // The letter is found by the distance from ToolLightBall, so the five tool types have
            // to follow each other in MatchGrid in just this order.
            for (auto& tool : created) made += "LVHRB"[int(tool.gridType) - int(MatchGrid::ToolLightBall)];
            if (isHis && created.Count() == 1) made += Format(" {0},{1}", created[0].index.indexX, created[0].index.indexY);
            EXPECT_EQ(made, isHis ? his : others) << what;
            // A swap costs one supply, gloves cost none.
            EXPECT_EQ(round->RemainingStep(), isHis ? 19 : 20);
        }
    }
}

TEST(Match, WhatHitsBreak) {
    // A line goes right above it, a hammer comes down on it, a range bomb goes off beside it
    struct Case {
        char there;
        // What becomes of the piece in (5,4): gone, cracked, refused if the move itself isn't
        // allowed, or empty if nothing happens to it.
        string what, byLine, byHammer, byBomb;
    };
    for (auto& [there, what, byLine, byHammer, byBomb] :
        std::vector<Case>{{'5', "thin ice", "gone", "gone", "gone"}, {'6', "thick ice", "cracked", "cracked", "cracked"},
            {'7', "rock", "", "refused", ""}, {'8', "bag", "", "refused", ""}, {'9', "map", "gone", "gone", "gone"},
            {'+', "medicine", "gone", "gone", "gone"}, {'2', "friend's piece", "", "gone", "gone"}}) {
        string signs(WithoutOnes);
        // Places in the string: 34, 43 and 45 are the 1s, and swapping (3,4) with (4,4) closes row
        // 4 from column 3 to 5. 54 lies right below the middle of that line. The R in (6,6)
        // reaches two cells each way, so rows and columns 4 to 8, with (5,4) among them.
        for (auto [place, sign] : {std::pair(34, '1'), {43, '1'}, {45, '1'}, {54, there}, {66, 'R'}})
            signs[size_t(place / 10 * 10 + place % 10)] = sign;
        for (int way = 0; way < 3; way++) {
            auto round = Begin(BoardOf(signs));
            // The id is taken before the move, since the piece may stand elsewhere afterwards. The
            // list has no blanks: place 54 of the string is 5 * 9 + 4 = 49 here.
            const int id = round->GetDataToList()[5 * 9 + 4].id;
            const bool isDone = way == 0   ? round->Swap({3, 4}, {4, 4})
                                : way == 1 ? round->UseToolItem(MatchThreeToolType::RemoveOneGrid, {5, 4})
                                           : round->UseGridToolItemAt({6, 6});
            const auto isIt = [id](auto& piece) { return piece.id == id; };
            // A refused move is sorted out first, so the steps are only read after a move that was
            // really made.
            const string outcome = !isDone                                  ? "refused"
                                   : round->steps.First().removed.Any(isIt) ? "gone"
                                   : round->steps.First().changed.Any(isIt) ? "cracked"
                                                                            : "";
            EXPECT_EQ(outcome, way == 0 ? byLine : way == 1 ? byHammer : byBomb) << what << ", " << way;
        }
    }
    auto round = Begin(CalmBoardWith({{{4, 4}, '6'}}));
    ASSERT_TRUE(round->UseToolItem(MatchThreeToolType::RemoveCrossGrid, {4, 4}));
    EXPECT_EQ(round->steps.First().changed.Count(), 1) << "row and column meet on thick ice: it cracks";

    // The 1s in (0,0) and (0,2) stand on both sides of the thick ice in (0,1). None of the four
    // cells next to the thin ice in (3,3) holds a 1, so just one barrier goes.
    round = Begin(CalmBoardWith({{{4, 4}, 'L'}, {{3, 3}, '5'}, {{0, 1}, '6'}}));
    ASSERT_TRUE(round->UseGridToolItemAt({4, 4}));    // its friends' neighbours are hit, too: thick ice from both sides
    EXPECT_EQ(round->steps.First().removed.Where([](auto& piece) { return IsBarrier(piece.gridType); }).Count(), 1);
}

TEST(Match, WhatIsGatheredCountsAtOnce) {
    // A bag on the last supply: it stands in the lowest row as soon as the piece below it is gone
    string signs(WithoutOnes);
    // Place 74 is (7,4), right above the piece that the hammer takes. The hammer costs nothing, so
    // the 6 supplies at the end are the one from the start and five from the bag.
    signs[74] = '8';
    auto round = Begin(BoardOf(signs), 1);
    ASSERT_TRUE(round->UseToolItem(MatchThreeToolType::RemoveOneGrid, {8, 4}));
    EXPECT_EQ(round->RemainingStep(), 6);
    EXPECT_FALSE(round->GameEnd());

    // A row of three maps and a medicine: a tenth of the goal, and 5 % more for each piece from now on
    signs = WithoutOnes;
    // Places 30 to 36 are all in row 3, so the cross set off in (3,8) takes the maps and the
    // medicine in one step. The maps need not touch each other to count as a row.
    for (int place : {30, 32, 34}) signs[size_t(place)] = '9';
    signs[36] = '+';
    round = Begin(BoardOf(signs), 9, 5100, {37, 100});
    ASSERT_TRUE(round->UseToolItem(MatchThreeToolType::RemoveCrossGrid, {3, 8}));
    const auto& first = round->steps.First();
    EXPECT_EQ(first.MapCount, 3);
    EXPECT_EQ(first.MedicineCount, 1);
    EXPECT_EQ(first.remainingStep, 9);
    // The tenth of the goal, 5100 / 10 = 510, comes once on top of what the pieces themselves
    // bring.
    EXPECT_EQ(first.currentScore, first.removed.Sum([](auto& piece) { return piece.score; }) + 510);
    EXPECT_GE(round->MapToolScore(), 510);
    // The second argument says how many times the 5 % are added: 37 and 15 % make 42.55, and the
    // fraction is dropped.
    EXPECT_EQ(round->GetGridTypeScore(MatchGrid::Type1, 3), 42);
    EXPECT_EQ(round->GetGridTypeScore(MatchGrid::Type2, 1), 104);
    EXPECT_EQ(round->GetGridTypeScore(MatchGrid::Type3, 1), 0);    // a team of two
}

TEST(Match, TheLastSupplyCanWin) {
    // A light ball reaches the goal: stars, supplies that turn into bombs, and nothing can be done any more
    struct Case {
        int stepCount;
        List<bool> stars;
    };
    // The ball costs one supply, and what is left decides against the 6 and 9 that Begin hands
    // over: 6 supplies leave 5 and one star, 7 leave 6 and two stars, 10 leave 9 and all three.
    for (auto& [stepCount, stars] : std::vector<Case>{
             {1, {true, false, false}}, {6, {true, false, false}}, {7, {true, true, false}}, {10, {true, true, true}}}) {
        // Of the 25 cells with even row and column the ball holds one. The other 24 pieces at 10
        // make 240, so the goal is met exactly, and that is enough to win.
        auto round = Begin(CalmBoardWith({{{4, 4}, 'L'}}), stepCount, 240);    // 24 pieces
        ASSERT_TRUE(round->UseGridToolItemAt({4, 4}));
        EXPECT_TRUE(round->GameEnd() && round->GameSuccess());
        EXPECT_EQ(round->StarStates(), stars) << stepCount;
        EXPECT_EQ(round->steps.First().currentScore, 240);
        EXPECT_EQ(round->RemainingStep(), 0);
        // A bonus step that changes pieces and removes none is a supply turning into a bomb. There
        // must be one for each supply that the ball left over.
        const auto turned =
            round->steps.Where([](auto& step) { return step.isBonus && step.removed.IsEmpty() && !step.changed.IsEmpty(); });
        ASSERT_EQ(turned.Count(), stepCount - 1);
        for (int i = 1; i < turned.Count(); i++)
            EXPECT_EQ(turned[i].currentScore - turned[i - 1].currentScore, 40);    // what all four are worth
        // At least this much, because what the bombs clear afterwards may add to it.
        EXPECT_GE(round->CurrentScore(), round->ScoreBeforeBonus() + 40 * (stepCount - 1));
        EXPECT_FALSE(round->Swap({0, 0}, {0, 1}) || round->UseToolItem(MatchThreeToolType::RemoveOneGrid, {0, 0}));
    }
    auto lost = Begin(CalmBoardWith({{{4, 4}, 'L'}}), 1, 100000);
    lost->UseGridToolItemAt({4, 4});
    EXPECT_TRUE(lost->GameEnd() && !lost->GameSuccess());
    EXPECT_EQ(lost->StarStates(), (List<bool>{false, false, false}));
}

TEST(Match, WhatBarriersHoldSlidesPastThem) {
    // Ice in row 3 above an emptied place: what is left below it falls, the neighbour on the right slides in, and the
    // new piece comes in over there
    auto round = Begin(BoardOf("000234000 000342000 000423000 000253000 000342000 000423000 000234000 000000000 000000000"));
    ASSERT_TRUE(round->UseToolItem(MatchThreeToolType::RemoveOneGrid, {5, 4}));
    const auto movesOf = [](const MatchThreeStep& step) {
        List<string> moves;
        for (auto& piece : step.fallen)
            moves.Add(Format("{0},{1} to {2},{3} after {4:0.0}", piece.from.indexX, piece.from.indexY, piece.index.indexX,
                piece.index.indexY, piece.moveDownDelay));
        return moves;
    };
    // The piece between ice and hammer falls first, which leaves (4,4) empty with nothing to come
    // from above. So (3,5) slides in from the side in the next step and column 5 closes up behind
    // it. A move from (0,5) to (0,5) is the new piece.
    EXPECT_EQ(movesOf(round->steps[0]), (List<string>{"4,4 to 5,4 after 0.0"}));
    EXPECT_EQ(movesOf(round->steps[1]), (List<string>{"3,5 to 4,4 after 0.0", "2,5 to 3,5 after 0.0", "1,5 to 2,5 after 0.0",
                                            "0,5 to 1,5 after 0.0", "0,5 to 0,5 after 0.0"}));

    // New ones come in below a hole, too, the lowest one first
    string signs(WithoutOnes);
    // The 0 turns (2,0) into a hole. The other places are the 1s in (6,0), (7,0) and (8,1); the
    // swap brings the last one to (8,0), and column 0 loses its rows 6 to 8.
    for (auto [place, sign] : {std::pair(20, '0'), {60, '1'}, {70, '1'}, {81, '1'}}) signs[size_t(place)] = sign;
    round = Begin(BoardOf(signs));
    ASSERT_TRUE(round->Swap({8, 1}, {8, 0}));
    // The three new pieces all start in (3,0), the cell below the hole, so each sets out 0.2 after
    // the one before it.
    EXPECT_EQ(movesOf(round->steps[0]), (List<string>{"5,0 to 8,0 after 0.0", "4,0 to 7,0 after 0.0", "3,0 to 6,0 after 0.0",
                                            "3,0 to 5,0 after 0.0", "3,0 to 4,0 after 0.2", "3,0 to 3,0 after 0.4"}));
}

TEST(Match, ADeadBoardIsMadeAnew) {
    auto round = Begin(BoardOf(CalmBoard));    // nothing to swap: not even the first sight of it is dead
    EXPECT_EQ(round->Hint().Count(), 4);
    round = Begin(CalmBoardWith({{{4, 4}, 'V'}}), 20, 1000000, {10, 10, 10, 10}, 3);
    ASSERT_TRUE(round->UseGridToolItemAt({4, 4}));
    EXPECT_EQ(round->Hint().Count(), 4);

    string ice(81, '6');
    // This string has no blanks, so place 40 is 4 * 9 + 4, the cell (4,4).
    ice[40] = 'V';
    round = Begin(BoardOf(ice));    // nobody can ever move here: the walk is over
    ASSERT_TRUE(round->UseGridToolItemAt({4, 4}));
    EXPECT_TRUE(round->GameEnd() && !round->GameSuccess());
}

namespace {

/// What a window shows that does nothing but play the steps.
struct MatchView {
    explicit MatchView(const MatchThreeRound& round) {
        for (auto& piece : round.GetDataToList())
            if (piece.id) places[piece.id] = piece.index;
    }
    // The steps start from the board after the swap, so this has to come before Play. Each piece
    // is moved at most once in a single pass; two passes would carry the first piece back again.
    void Move(MatchPlayer::Move move) {
        for (auto& [id, place] : places) place = place == move.from ? move.to : place == move.to ? move.from : place;
    }
    // The order of the loops matters: created tools must be in places before fallen is read, since
    // they may fall in the same step and are then checked against from. A fallen piece with an
    // unknown id is a new one and is just put in.
    void Play(const MatchThreeStep& step) {
        // Contains is asked first, so an unknown id is never looked up, and Remove only runs if
        // the piece stood where the step says.
        for (auto& piece : step.removed)
            EXPECT_TRUE(places.Contains(piece.id) && places[piece.id] == piece.index && places.Remove(piece.id))
                << NameOf(piece.gridType);
        for (auto& piece : step.changed)
            if (places.Contains(piece.id)) EXPECT_EQ(places[piece.id], piece.index);
        for (auto& piece : step.created) places[piece.id] = piece.index;
        for (auto& piece : step.fallen) {
            if (places.Contains(piece.id)) EXPECT_EQ(places[piece.id], piece.from);
            places[piece.id] = piece.index;
        }
    }
    // Cell of each piece by its id. An id of 0 means that the cell holds no piece.
    Dictionary<int, MatchIndex> places;
};

}    // namespace

TEST(Match, StepsLeadToTheBoardAndThereIsAlwaysASwap) {
    for (int walk = 1; walk <= 24; walk++) {
        const auto board = BoardOfWalk(walk);
        auto round = Begin(board, 25, 2500), again = Begin(board, 25, 2500);
        MatchPlayer player;
        MatchView view(*round);
        while (!round->GameEnd()) {
            List<MatchPlayer::Move> plain, tools;
            MatchPlayer::FindMoves(*round, plain, tools);
            const auto hint = round->Hint();
            ASSERT_TRUE(!plain.IsEmpty() || !tools.IsEmpty()) << walk;
            ASSERT_EQ(hint.Count(), plain.IsEmpty() ? 0 : 4) << walk;
            // The first two cells of a hint are a swap. It is tried on a copy, so the game goes on
            // as if nobody had asked.
            if (!plain.IsEmpty()) EXPECT_TRUE(New<MatchThreeRound>(*round)->Swap(hint[0], hint[1]));

            const auto move = player.Next(*round);
            ASSERT_TRUE(MatchPlayer::Do(*round, move) && MatchPlayer::Do(*again, move));
            // steps is emptied after each move, so both limits are for a single move with its
            // cascades.
            EXPECT_LT(round->steps.Where([](auto& step) { return !step.isBonus; }).Count(), 40);
            EXPECT_LT(round->steps.Count(), 120);
            view.Move(move);
            for (auto& step : round->steps) view.Play(step);
            round->steps.Clear();
            // Counts the pieces that the view shows in the right cell. If that equals all it
            // shows, none is left over and none is out of place.
            int pieces = 0;
            for (auto& piece : round->GetDataToList())
                if (piece.id) pieces += view.places.Get(piece.id) == piece.index;
            ASSERT_EQ(pieces, view.places.Count()) << walk;
        }
        EXPECT_EQ(again->CurrentScore(), round->CurrentScore());    // same seed and swaps, same end
    }
}

/// Tools that go again in the beat in which they came.
TEST(Match, NobodyStaysBehind) {
    // The view comes by value, so the replay changes a copy. The boards here have no holes, so 81
    // pieces at the end mean that none was lost and none is shown twice.
    const auto expectAll = [](const MatchThreeRound& round, MatchView view, MatchPlayer::Move move) {
        view.Move(move);
        for (auto& step : round.steps) view.Play(step);
        EXPECT_EQ(view.places.Count(), 81);
    };
    // A corner and a row of four share a cell, and now and then both choose it
    auto lines = BoardOf(WithoutOnes);
    // The corner is row 0 up to column 2 with column 0 down to row 2. The row of four is row 2
    // from column 0 to 3, and the two meet in 18, the cell (2,0).
    for (int place : {0, 1, 2, 9, 18, 19, 20, 21}) lines[place] = MatchGrid::Type1;
    for (unsigned seed = 0; seed < 100; seed++) {
        auto round = Begin(lines, 20, 1000000, {10, 10, 10, 10}, seed);
        const MatchView view(*round);
        // The gloves swap two pieces in row 8, far from the lines, so neither line has a swapped
        // cell in which its tool would have to appear.
        ASSERT_TRUE(round->UseToolItem(MatchThreeToolType::ChangeGridPosition, {8, 7}, {8, 8}));
        expectAll(*round, view, {{8, 7}, {8, 8}});
    }
    // Two tools make nine new ones, and a bomb that they have caught takes some of those along
    auto round = Begin(CalmBoardWith({{{4, 4}, 'R'}, {{4, 5}, 'H'}, {{3, 5}, 'V'}}));
    const MatchView view(*round);
    ASSERT_TRUE(round->Swap({4, 4}, {4, 5}));
    expectAll(*round, view, {{4, 4}, {4, 5}});
}

TEST(Match, WalksAreWonAsOftenAsPlanned) {
    struct Case {
        int walk, poor;
    };    // of 100 games, with the strength that the walk asks for
    for (auto& [walk, poor] : std::vector<Case>{{1, 90}, {9, 81}, {24, 75}}) {
        const auto row = ExpeditionLevelCfg::Instance()->GetData(Format("{0}", walk));
        const auto board = BoardOfWalk(walk);
        // The strength asked for is that of the whole team, so each of the four gets a quarter,
        // rounded down.
        const int value = row->TeamAttExpectation / 4;
        for (bool isSensible : {false, true}) {
            const int games = isSensible ? 20 : 400;
            int won = 0;
            for (int game = 0; game < games; game++) {
                // The game's number seeds both the board and the player's dice, so the share of
                // wins is the same in each run.
                auto round = Begin(
                    board, row->StepCount, row->DemandIntegral, {value, value, value, value}, (unsigned long long)(game + 1));
                MatchPlayer player{.isSensible = isSensible, .dice = {(unsigned long long)(game + 1)}};
                while (!round->GameEnd()) player.Play(*round);
                won += round->GameSuccess();
            }
            // Five points either way: for 90 of 100 that is 340 to 383 wins in 400 games. The
            // sensible player may lose one of his 20 games, as 19 won still make 95.
            EXPECT_NEAR(won * 100 / games, isSensible ? 100 : poor, 5) << walk;
        }
    }
}

TEST(Match, TheGroundIsAsWideAsTheBoard) {
    auto round = Begin(BoardOfWalk(7));    // its upper right corner is missing
    EXPECT_EQ(round->mapOffset(), Vector2(0));
    auto painting = GenerateSprite(round);
    Frame::Run(1);
    auto ground = painting.Result()->Texture();
    EXPECT_EQ(ground->Height(), 1125);
    // A cell is 115 wide and the margin 40, so this is the middle of cell (0,0). The pixel asked
    // for next, 100 from the top at 1015, lies in (0,8), the missing corner, and has to be
    // transparent.
    EXPECT_EQ(ground->GetPixel(40 + 115 / 2, 1125 - 40 - 115 / 2), Pixel(0xFB, 0xE7, 0xC8));    // a cell; rows from below
    EXPECT_EQ(ground->GetPixel(1115 - 100, 1125 - 100).a, 0);
    // Without columns 0 and 1 the middle of the board is column 5 instead of 4. The offset brings
    // it back by one cell, 115 to the left.
    EXPECT_EQ(
        Begin(BoardOf("002312341 003421432 001234123 004123214 002341321 001432143 003214314 004321432 001234123"))->mapOffset(),
        Vector2(-115, 0));
}
