/*
 * Checks the encounters through the module and through the window a player would tap. Most tests
 * load a small table of their own, enter the scene, let enough frames pass for curtain and
 * walking, and then compare strength, items and counters. The draw is random, so the tables are
 * built to give the same outcome whichever events come up.
 */
#include "minigames/adventure/AdventureModule.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "graphics/Camera.h"
#include "graphics/VirtualCamera.h"
#include "items/ItemModule.h"
#include "minigames/adventure/AdventureDiskData.h"
#include "minigames/adventure/AdventureScene.h"
#include "minigames/adventure/AdventureWindow.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "ui/WindowManager.h"

namespace {
struct Encounters : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        // A main camera with a brain has to exist before a test enters, as no scene of the game is
        // loaded here that would bring one.
        auto camera = New<Entity>("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
        camera->AddComponent<CameraBrain>();
    }
    static void Enter() {
        // The curtain needs time before the scene and its window are there, hence the run of 3.
        AdventureModule->EnterAdventureScene();
        Frame::Run(3);
    }
    /// "Cave0 Well0"
    static string Waiting() {
        // Idle places are left out, and the names are sorted because the draw may bring them in
        // any order.
        List<string> places;
        for (auto& event : AdventureModule->GetAdventureEventItemDatas())
            if (event->isActiveAdventureEvent) places.Add(string(NameOf(event->adventureType)) + Text(event->adventureEventID));
        places.Sort();
        return Join(places, " ");
    }
    // Replaces the whole table. A row needs 14 columns like the heading, which is why the short
    // ones end in ten commas.
    static void SetTable(const string& rows) {
        AdventureEventItemCfg::Instance()->LoadCSV(
            *New<CSV>("T", "ID,AdventureType,UnlockLevels,MaxTriggerCount,Title,Desc,Options_A,Options_B,Desc_A,Desc_B,"
                           "Subsequent_A,Subsequent_B,Reward_A,Reward_B\n" +
                               rows));
    }
    static int Strength() { return BuiltInGameModule->GetCurrentVitality(BuiltInGameId::Expedition); }
    static Ref<AdventureUI> UI() { return AdventureWindow::Instance()->Control(); }
};
}    // namespace

TEST_F(Encounters, AreThoseThatHisLevelHasReached) {
    const int level = PlayerModule->GetLevel();
    // In the last table the second cave is one level too high. The two others both come, since at
    // least two are drawn, and the third keeps number 2 although the second is missing.
    struct {
        string rows, waiting;
    } tables[] = {
        {"", ""},    // signing in and looking around work all the same
        {Format("C1,Cave,{0},0,,,,,,,,,,\n", level + 1), ""},
        {Format("C1,Cave,1,0,,,,,,,,,,\nC2,Cave,{0},0,,,,,,,,,,\nC3,Cave,1,0,,,,,,,,,,\n", level + 1),
            "Cave0 Cave2"},    // places are those of the table
    };
    for (auto& [rows, waiting] : tables) {
        SetTable(rows);
        // Clears the places of the table before; otherwise Enter would find them and not draw
        // again.
        AdventureModule->Init();
        Enter();
        EXPECT_EQ(Waiting(), waiting);
        // Leaving ends the visit, so the next Enter is not taken for a second tap.
        Visitor::Window->CloseAll(false);
        Frame::Run(1);
    }
}

/// With the answer, and only with it: all of it at once.
TEST_F(Encounters, ArePaidOnce) {
    // All three rows pay 5001#80 for the first answer, so 80 coins are right whichever event
    // stands in front. Shells could come only from the second answer.
    SetTable(
        "C1,Cave,1,0,,,in,out,,,,,5001#80,5002#3\nC2,Cave,1,0,,,in,out,,,,,5001#80,5002#3\nW1,Well,1,0,,,look,,,,,,5001#80,\n");
    Enter();
    const int strength = Strength(), price = BuiltInGameModule->GetReduceVitality(BuiltInGameId::Expedition),
              coins = ItemModule->GetItemCount(ItemId::Coin);
    // Keeps the object itself. Finding the same one after coming back proves that nothing was
    // drawn anew.
    const auto first = AdventureModule->GetAdventureEventItemDatas()[0];
    UI()->ClickAdventureEventItem(0);
    UI()->ClickAdventureEventItem(1);    // a second finger
    Visitor::Window->CloseAll(false);    // he leaves on the way: nothing was lost, and all wait for him
    Frame::Run(1);
    EXPECT_EQ(Strength(), strength);
    Enter();
    EXPECT_EQ(AdventureModule->GetAdventureEventItemDatas()[0], first);

    UI()->ClickAdventureEventItem(0);
    Frame::Run(4);
    // Three taps on the answers, of which the first one counts: one price, 80 coins and no shells.
    UI()->ClickChooseA();
    UI()->ClickChooseA();
    UI()->ClickChooseB();
    EXPECT_EQ(Strength(), strength - price);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Coin), coins + 80);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 0);
    EXPECT_EQ(AdventureModule->GetAdventureCount(), 1);
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::Adventure), 1);
    EXPECT_FALSE(AdventureModule->CompleteAdventureEvent(first, true)) << "it is over";
    UI()->ClickEndAdventureEventBtn();
    // A second tap on the end must not disturb the way back, or the next event could not be
    // chosen.
    UI()->ClickEndAdventureEventBtn();
    Frame::Run(3);
    UI()->ClickAdventureEventItem(0);    // and the next one
    Frame::Run(4);
    UI()->ClickChooseA();
    EXPECT_EQ(AdventureModule->GetAdventureCount(), 2);
}

TEST_F(Encounters, EndWithTheDay) {
    Enter();
    // Set by hand to one below the limit, so that a single encounter leads from allowed to
    // refused.
    BaseModule::AdventureDiskData()->currentAdventureCount = 99;
    EXPECT_TRUE(AdventureModule->CheckIsCanStart());
    EXPECT_TRUE(AdventureModule->CompleteAdventureEvent(AdventureModule->GetAdventureEventItemDatas()[0], false));
    EXPECT_FALSE(AdventureModule->CheckIsCanStart());
    BaseModule::AdventureDiskData()->currentAdventureCount = 0;
    // The count starts at 0 again, so that strength can run out first. The assertion also keeps
    // the loop finite: an encounter that fails changes nothing, and the check would go on saying
    // yes.
    while (AdventureModule->CheckIsCanStart())
        ASSERT_TRUE(AdventureModule->CompleteAdventureEvent(AdventureModule->GetAdventureEventItemDatas()[0], true));
    // CompleteAdventureEvent does not look at the count, so this refusal shows that it was
    // strength that ran out.
    EXPECT_FALSE(AdventureModule->CompleteAdventureEvent(AdventureModule->GetAdventureEventItemDatas()[0], true))
        << "there is nothing left to eat";
}

/// What comes once a day comes once a day.
TEST_F(Encounters, MayBeRare) {
    // The first cave may come once, the other two rows without limit. Two are therefore left for
    // each draw, and the first place is active throughout.
    SetTable("C1,Cave,1,1,,,,,,,,,,\nC2,Cave,1,0,,,,,,,,,,\nW1,Well,1,0,,,,,,,,,,\n");
    int times = 0;
    Enter();
    for (int i = 0; i < 6; i++) {
        // Looks at six draws, the first of them from entering. The rare cave may also stay away
        // altogether, so the bound is at most 1.
        times += Waiting().find("Cave0") != string::npos;
        ASSERT_TRUE(AdventureModule->CompleteAdventureEvent(AdventureModule->GetAdventureEventItemDatas()[0], true));
    }
    EXPECT_LE(times, 1);
}
