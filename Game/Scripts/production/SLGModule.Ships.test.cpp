/*
 * Tests the ships through a whole trade: loading, sailing, coming home and collecting, along with
 * closing berths, friends' help and the order of loading. The fixture opens one berth and stocks
 * two goods, and time passes by moving a ship's start back instead of waiting.
 */
#include "Tests/HeardLog.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingTypes.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "progress/ObjectStateModule.h"

namespace {
/// One berth is open, and its ship wants wheat and bread.
struct Ships : testing::Test, ModuleControl {
    // Level 3 is the lowest at which ships ask for goods. Five of each good leave enough to see
    // exactly what a loading takes.
    void SetUp() override {
        OpenBerths(1);
        PlayerModule->SetLevel(3);
        ItemModule->AddItem("1101", 5);
        ItemModule->AddItem("1301", 5);
    }
    static void OpenBerths(int count) {
        auto& levels = GlobalSettingCfg::Instance()->GetGlobalSettingData()->UnlockShipLevels;
        // A threshold of 0 is met by any comfort from 0 up, and one of 1000000 is out of reach, so
        // exactly the first berths open.
        for (int i = 0; i < levels.Count(); ++i) levels[i] = i < count ? 0 : 1000000;
        SLGModule->CheckShipsCount();
    }
    static Ref<ShipData> First() { return SLGModule->GetShipDataByIndex(0); }
    // The countdown check has to follow, since a ship comes home in that check and not by the time
    // alone.
    static void LetPass(double seconds) {
        First()->startTime -= seconds;
        SLGModule->CheckAllProduceCountdownTime();
    }
};
}

TEST_F(Ships, LoadedItSailsAndPaysOnce) {
    ASSERT_EQ(First()->needItems.Count(), 2);
    EXPECT_TRUE(SLGModule->ShipFillProp(0, 0));
    EXPECT_FALSE(SLGModule->ShipFillProp(0, 0));    // a second tap takes nothing
    EXPECT_FALSE(SLGModule->ShipFillProp(0, 9));
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 4);
    EXPECT_FALSE(First()->isTransporting);
    EXPECT_TRUE(SLGModule->ShipFillProp(0, 1));
    EXPECT_TRUE(First()->isTransporting);
    // The first trade takes 2 minutes, turned into seconds when the ship sails.
    EXPECT_EQ(First()->needTime, 120);
    EXPECT_FALSE(SLGModule->RecycleShipProduct(0, 0));
    LetPass(60);
    EXPECT_TRUE(First()->isTransporting);
    // Together with the 60 before, 121 of the 120 seconds have passed.
    LetPass(61);
    EXPECT_FALSE(First()->isTransporting);
    // The products may be collected in any order, each of them once.
    EXPECT_TRUE(SLGModule->RecycleShipProduct(0, 1));
    EXPECT_FALSE(SLGModule->RecycleShipProduct(0, 1));
    EXPECT_TRUE(SLGModule->RecycleShipProduct(0, 0));
    EXPECT_EQ(ItemModule->GetItemCount("5105"), 1);
    EXPECT_EQ(First()->tradeSubmitIndex, 1);    // it wants the next goods
    EXPECT_EQ(First()->needItems.Count(), 3);
    // Minutes again, since this ship hasn't been loaded yet.
    EXPECT_EQ(First()->needTime, 8);
}

TEST_F(Ships, WhatIsHomeStaysHomeWhenACharmEnds) {
    const HeardLog log{"TopMiddleMessage == null"};
    ObjectStateModule->SetUnlock("Lab_Boat", true);
    for (int place : {0, 1}) EXPECT_TRUE(SLGModule->ShipFillProp(0, place));
    SLGModule->JumpShipTimeEnd(0);
    // Without the buff the voyage would be longer. The ship must count as home all the same,
    // because its start was moved back on arrival.
    BuffModule->RemoveBuff("Lab_Boat");
    EXPECT_TRUE(SLGModule->RecycleShipProduct(0, 0));
}

TEST_F(Ships, WithLessComfortAShipWaitsWithItsCargo) {
    OpenBerths(2);
    ASSERT_EQ(SLGModule->GetShipDatas().Count(), 2);
    ItemModule->AddItem("1102", 1);
    auto second = SLGModule->GetShipDataByIndex(1);
    ASSERT_TRUE(SLGModule->ShipFillProp(1, 0));
    OpenBerths(1);
    EXPECT_EQ(SLGModule->GetShipDatas().Count(), 1);
    // Index 1 lies outside the open berths now, so the slot is refused although the ship still
    // exists.
    EXPECT_FALSE(SLGModule->ShipFillProp(1, 1));
    OpenBerths(2);
    // The very same ship comes back, not a new one with an empty hold.
    EXPECT_EQ(SLGModule->GetShipDataByIndex(1), second);
    EXPECT_TRUE(second->needItems[0]->isPuted);
}

/// The first boat wants wheat and bread, the second one berries, bread and a muffin.
TEST_F(Ships, ScarceGoodsGoToTheBoatThatTheyFill) {
    OpenBerths(2);
    EXPECT_EQ(SLGModule->GetShipsToLoad(), (List{0, 1}));
    // Without wheat the first boat is short, while the second has all three of its goods and moves
    // ahead.
    ItemModule->RemoveAllItem("1101");
    ItemModule->AddItem("1102", 1);
    ItemModule->AddItem("1302", 1);
    EXPECT_EQ(SLGModule->GetShipsToLoad(), (List{1, 0}));
    // Without bread both are short: the first wants 2 goods and the second 3.
    ItemModule->RemoveAllItem("1301");
    EXPECT_EQ(SLGModule->GetShipsToLoad(), (List{0, 1})) << "it lacks less";
}

TEST_F(Ships, AFriendsGoodCostsNothing) {
    First()->MarkNeedPropHelp(0);
    First()->MarkExistItemHelp(0, "friend");
    EXPECT_EQ(First()->GetPropHelpState(0), ShipPropHelpType::ExistHelp);
    EXPECT_TRUE(SLGModule->ShipFillProp(0, 0, true));
    // The friend's good filled the slot, so all five of the player's own are still there.
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 5);
    First()->MarkUsedHelp(0);
    // The state of the help and the helper's id have to survive saving and loading.
    auto saved = FromJson<Ref<ShipData>>(ToJson(First()));
    EXPECT_EQ(saved->GetPropHelpState(0), ShipPropHelpType::UsedHelp);
    EXPECT_EQ(saved->GetHelpUserId(0), "friend");
    EXPECT_EQ(saved->GetPropHelpState(1), ShipPropHelpType::None);
}

TEST_F(Ships, AllThatRunsCanEndAtOnce) {
    SLGModule->ShipFillProp(0, 0);
    SLGModule->ShipFillProp(0, 1);
    SLGModule->CompleteAllProduction();
    EXPECT_TRUE(SLGModule->IsCanRecycleByShipIndex(0));
}

/// Later trades want what the player can make, and bring something for each good.
TEST_F(Ships, AfterTheFirstTradesGoodsAreDrawn) {
    const auto ship = First();
    ship->Clear();
    // A number past the end of the table of first trades, so the goods are drawn.
    ship->tradeSubmitIndex = 40;
    SLGModule->InitShipData(ship);
    EXPECT_GT(ship->needItems.Count(), 0);
    EXPECT_LE(ship->needItems.Count(), 4);
    EXPECT_GE(ship->GetProductItems().Count(), ship->needItems.Count());
    // The time is still open; it is drawn when the last slot is filled.
    EXPECT_EQ(ship->needTime, -1);
}
