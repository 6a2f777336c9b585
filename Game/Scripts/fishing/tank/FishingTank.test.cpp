/*
 * Plays the tank through its module and windows and checks the sums: time bought with tickets,
 * medals earned, fish that find room, and groups that swim. The fixture sets up a window and a
 * camera, and its helpers fill the tank, buy it time and let seconds pass. Earnings count only up
 * to the last settlement, so the tests ask for the remaining time before they read the medals.
 */
#include <gtest/gtest.h>
#include "Tests/Shots.h"
#include "config/fishing/FishCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/tank/FishingAquariumLureWindow.h"
#include "fishing/tank/FishingPoolSceneController.h"
#include "fishing/tank/FishingPoolWindow.h"
#include "frame/Visitor.h"
#include "graphics/VirtualCamera.h"
#include "items/ItemModule.h"
#include "outings/Outing.h"
#include "progress/TimeModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"

namespace {
struct Tank : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        auto camera = New<Entity>("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
        camera->AddComponent<CameraBrain>();
        TimeModule->UpdateOATime();
    }
    // The frames run first and the module's time is refreshed after them, so that a settlement
    // that follows counts the whole span.
    static void Later(float seconds) {
        Frame::Run(seconds);
        TimeModule->UpdateOATime();
    }
    /// Fish that earn so much a second.
    static void Put(const List<int>& medals) {
        // Kinds are taken in config order and their rows are changed in place: {1, 2, 3} makes a
        // tank that earns 6 a second. Each fish goes through the storage, because MoveFishToPool
        // takes it from there.
        const auto& kinds = FishUnitCfg::Instance()->ConfigList();
        for (int i = 0; i < medals.Count(); ++i) {
            kinds[i]->AquariumAddMedal = medals[i];
            FishingModule->AddStorageFish(kinds[i]->FishUnitId, 1, false);
            FishingModule->MoveFishToPool({FishValueData::Of(kinds[i]->FishUnitId, 1)});
        }
    }
    static void Buy(int tickets) {
        // The tickets must be there first, because AddAquariumLure spends them. Each one is worth
        // 60 seconds.
        ItemModule->AddItem(ItemId::AquariumTicket, tickets);
        FishingModule->AddAquariumLure(tickets);
    }
    static void Enter() {
        FishingModule->ShowFishingPool(true);
        Frame::Run(4);
    }
    static int Left() {
        // Settles before it reads. Medals() does not, so call it after this one.
        FishingModule->SettleAquarium();
        return FishingModule->GetAquariumLureRemainSeconds();
    }
    static int Medals() { return FishingModule->GetAccumulatedMedal(); }
    template <class W> static void Tap(const char* button) {
        W::Instance()->Asset()->Find(button)->template FindComponent<Button>(true)->Click();
        Frame::Run(0.5f);
    }
};
}    // namespace

TEST_F(Tank, AnEmptyOneUsesUpNoTicket) {
    Buy(5);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::AquariumTicket), 0);
    Later(60);
    // All 5 * 60 = 300 seconds are still there: without a fish the minute does not count.
    EXPECT_EQ(Left(), 300);
    Put({4});
    Later(10);
    EXPECT_EQ(Left(), 290);
    EXPECT_EQ(Medals(), 40);
    EXPECT_TRUE(FishingModule->CollectAccumulatedMedal());
    EXPECT_FALSE(FishingModule->CollectAccumulatedMedal());
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 40);
}

TEST_F(Tank, EarnsWhileNobodyLooks) {
    struct {
        float away;
        // Two tickets give 120 seconds at 6 medals each. After 50 seconds 70 are left and 300 are
        // earned; after 500 the pay has stopped with the time, at 120 * 6 = 720.
        int left, medals;
    } cases[] = {{50, 70, 300}, {500, 0, 720}};
    for (auto& [away, left, medals] : cases) {
        SCOPED_TRACE(away);
        const auto record = BaseModule::FishingDiskData();
        // SetUp runs once for both cases, so the second must not inherit fish, time or medals from
        // the first.
        record->poolFishes.Clear();
        record->aquariumLures = record->accumulatedMedal = 0;
        Put({1, 2, 3});
        Buy(2);
        Later(away);
        EXPECT_EQ(Left(), left);
        EXPECT_EQ(Medals(), medals);
    }
}

TEST_F(Tank, TakesWhatFits) {
    GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingAquariumMaxFishCount = 10;
    FishingModule->AddStorageFish("Fish_1101", 13, false);
    FishingModule->AddStorageFish("Fish_1102", 2, false);
    FishingModule->MoveFishToPool({FishValueData::Of("Fish_1101", 8)});
    // Five are asked for and two fit. The list is served in order: two of Fish_1101 go in, which
    // leaves 5 - 2 = 3, and Fish_1102 stays whole. False means that not all went.
    EXPECT_FALSE(FishingModule->MoveFishToPool({FishValueData::Of("Fish_1101", 3), FishValueData::Of("Fish_1102", 2)}));
    EXPECT_EQ(FishingModule->GetPoolFishCount(), 10);
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1101"), 3);
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1102"), 2);

    FishingModule->AddStorageFish("Fish_1103", 12, false);    // room for three
    FishingModule->PutAllPoolFishesBackToStorage();
    EXPECT_EQ(FishingModule->GetPoolFishCount(), 7);
    // A sale is all or nothing: 8 of 7 pays 0 and takes none, while the 7 bring 2 medals each.
    EXPECT_EQ(FishingModule->SellFishFromPool("Fish_1101", 8), 0) << "there are not so many";
    EXPECT_EQ(FishingModule->SellFishFromPool("Fish_1101", 7), 14);
    EXPECT_EQ(FishingModule->GetPoolFishCount(), 0);
}

/// Whoever is asked how many tickets he wants loses none of his time.
TEST_F(Tank, GuestsWaitWhileHeChooses) {
    Put({4});
    ItemModule->AddItem(ItemId::AquariumTicket, 3);
    FishingModule->AddAquariumLure(1);
    Enter();
    FishingAquariumLureWindow::Instance()->Show();
    const int left = Left(), medals = Medals();
    Later(20);
    EXPECT_EQ(Left(), left);
    Tap<FishingAquariumLureWindow>("more");
    Shots::Keep("tickets");
    // One ticket chosen: 60 seconds at 4 medals.
    EXPECT_EQ(FishingAquariumLureWindow::Instance()
                  ->Asset()
                  ->Find("canGetMedalCountLabel")
                  ->GetComponent<LocalizationLabel>()
                  ->CurrentText(),
        "240");
    const auto use = FishingAquariumLureWindow::Instance()->Control();
    // A double tap with no frame between. Just one of the two remaining tickets may go.
    for (int i = 0; i < 2; ++i) use->OnClickUseLure();
    Frame::Run(0.5f);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::AquariumTicket), 1);
    EXPECT_NEAR(Left(), left + 60, 2);
    EXPECT_NEAR(Medals(), medals, 8);
}

TEST_F(Tank, ShowsEachFish) {
    for (auto& id : {"Fish_1101", "Fish_1103", "Fish_1108", "Fish_1203", "Fish_1201"})
        FishingModule->AddStorageFish(id, 1, false);
    FishingModule->AddStorageFish("Fish_1101", 1, false);
    FishingModule->MoveFishToPool(FishingModule->GetStorageFishes());
    Buy(2);
    Enter();
    const auto tank = FishingModule->GetFishingPoolController();
    // Six fish of five kinds: both of Fish_1101 share the first group.
    ASSERT_EQ(tank->fishGroupAreas.Count(), 5);
    EXPECT_EQ(tank->fishGroupAreas[0]->fishUnits.Count(), 2);
    Frame::Run(6);
    Shots::Keep("tank");
    // Held from before the move, to show that this very fish is still there when its neighbour has
    // left.
    const auto first = tank->fishGroupAreas[0]->fishUnits[1];

    FishingPoolWindow::Instance()->Control()->fishingPoolExhibitSelectUI->GetListAT()[0]->OnClick();
    Frame::Run(0.5f);
    Shots::Keep("one");
    for (int i = 0; i < 2; ++i) Tap<FishingPoolSellWindow>("Back");
    EXPECT_EQ(FishingModule->GetPoolFishCount(), 5);
    EXPECT_EQ(tank->fishGroupAreas[0]->fishUnits.Count(), 1);
    EXPECT_TRUE(first) << "the others swim on";
    FishingPoolWindow::Instance()->Control()->OnClickBack();
    Frame::Run(4);
    EXPECT_FALSE(Outing::IsAway());
    EXPECT_FALSE(FishingModule->IsInFishingPool());
}
