/*
 * Tests the way from stones to a finished fossil through MiniGameModule. The first test opens
 * stones and checks the pieces, the statistics and the task that counts them. The second fills the
 * board of one fossil twice, following what the last piece sets off: the event, the stored
 * building, the manual and the livability.
 */
#include "Tests/Tests.h"
#include "config/minigames/MuseumPuzzleCfg.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/MiniGameModule.h"
#include "player/LivabilityWindow.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskModule.h"

namespace {
struct Museum : testing::Test, ModuleControl {
    static Ref<MuseumPuzzleVO> Ammonite() { return MuseumPuzzleCfg::Instance()->GetData("MP1"); }
    static string Place(int index) { return Format("PuzzlePanelUI_{0}", index); }
};
}    // namespace

TEST_F(Museum, OpensAsManyStonesAsThereAre) {
    TaskModule->StartTaskEvent("M823", false, false);    // it asks for three
    ItemModule->AddItem("10011", 3);
    // Ten are asked for and three are owned, so three are opened.
    const auto pieces = MiniGameModule->IdentifyFossils("10011", 10);
    EXPECT_EQ(pieces.Sum([](auto& piece) { return piece->Count; }), 3);
    for (auto& piece : pieces) {
        EXPECT_TRUE(Ammonite()->PuzzleItems.Contains(piece->ItemId)) << "a stone holds its own fossil";
        EXPECT_EQ(ItemModule->GetItemCount(piece->ItemId), piece->Count);
    }
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::IdentificationFossils), 3) << "each stone counts";
    EXPECT_EQ(TaskModule->GetTaskEventState("M823"), TaskEventState::Complete);
    EXPECT_EQ(ItemModule->GetItemCount("10011"), 0);
    EXPECT_TRUE(MiniGameModule->IdentifyFossils("10011", 1).IsEmpty());
}

TEST_F(Museum, TheLastPieceGivesTheFossilAtOnce) {
    string whole;
    EXPECT_EQ(LivabilityWindow::LivabilityOf("3007"), 0) << "an empty one";
    // The listener appends each id, so the final string shows both how often the event fired and
    // for which fossil.
    MiniGameModule->MiniGameEventCenter->AddListener(
        MiniGameEventName::PuzzleCompleted, {nullptr, [&](string id) { whole += id; }});
    // The second round proves that a finished fossil can be put together again.
    for (int round = 1; round <= 2; round++) {
        for (auto& id : Ammonite()->PuzzleItems) ItemModule->AddItem(id, 1);
        // Places run from 0 to 5.
        EXPECT_FALSE(MiniGameModule->PutItemInPuzzle("MP1", "PuzzlePanelUI_6")) << "there is no such place";
        for (int i = 0; i < 6; i++) {
            EXPECT_TRUE(MiniGameModule->PutItemInPuzzle("MP1", Place(i)));
            // The last piece empties the board, so the checks for a filled place and a running
            // puzzle no longer hold.
            if (i == 5) continue;
            EXPECT_FALSE(MiniGameModule->PutItemInPuzzle("MP1", Place(i))) << "filled";
            EXPECT_TRUE(MiniGameModule->IsPuzzling("MP1"));
        }
        EXPECT_FALSE(MiniGameModule->PutItemInPuzzle("MP1", Place(0))) << "no piece is left";
        EXPECT_FALSE(Ammonite()->HasPuzzleItem());
        EXPECT_FALSE(MiniGameModule->IsPuzzling("MP1")) << "the board is empty again";
        // The stored count grows with the rounds, while the manual keeps one entry and the
        // livability stays at 15.
        EXPECT_EQ(PlayerModule->GetStorageBuildingObjectCount("4701"), round);
        EXPECT_EQ(MiniGameModule->GetUnlockPuzzleManual(), List<string>{"MP1"});
        EXPECT_EQ(LivabilityWindow::LivabilityOf("3007"), 15);
    }
    EXPECT_EQ(whole, "MP1MP1");
}
