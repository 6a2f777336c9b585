/*
 * Plays whole calls of wishes against the module and the save behind it, with the network replaced
 * by one that answers a fixed time. The fixture selects the house banner and counts uploads and
 * shown results. A test sets the scene by writing counters, dice or cards, calls Wish, and reads
 * back results, cards and records. A call waits for the time before it pays, so frames have to run
 * before its outcome can be checked. The odds test skips all that: it calls DrawNext and Count
 * directly, and so needs neither cards nor frames.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "animals/AnimalModule.h"
#include "config/items/BannerCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "frame/Visitor.h"
#include "items/GachaDiskData.h"
#include "items/GachaModule.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemModule.h"
#include "items/fountain/BannerRollWindow.h"
#include "items/fountain/GachaCGScene.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "save/DataFactory.h"
#include "town/grid/CellObject.h"
#include "ui/AlertWindow.h"
#include "ui/WindowManager.h"
#include "units/SceneUnit.h"

namespace {
constexpr const char *Houses = "Wish_House", *Friends = "Wish_Friend";

// Holds the answer back for a frame, so that a test can act while a call is still on its way, and
// gives one fixed time that the records can be compared with.
struct CountingNet : ::NetModule {
    Task<DateTime> GetNetWorkTime() override {
        co_await NextFrame();    // the answer takes its time
        co_return DateTime(2026, 5, 1, 20, 14);
    }
    Task<> UploadPlayerSaveData(bool) override {
        ++uploads;
        co_return;
    }
    int uploads = 0;
};

struct Wishing : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        Visitor::IsReady(true);
        // Put in both places: the module finds it under NetModule, and the tests read the number
        // of uploads through the typed net.
        NetModule = net = New<CountingNet>();
        GachaModule->GachaEvent->AddListener(GachaEventName::OnClickRoll, {nullptr, [this] { ++shows; }});
        GachaModule->ChangePool(Houses);
    }
    static Ref<::GachaDiskData> Save() { return DataFactory::Instance()->GachaDiskData; }
    // Clears the stock first, so count is what the player has afterwards and not what is added to
    // it. Zero just leaves it empty.
    static void Have(const string& itemId, int count) {
        ItemModule->RemoveAllItem(itemId);
        if (count > 0) ItemModule->AddItem(itemId, count);
    }
    // Rolls and lets enough frames pass for the delayed time to arrive. The ids come from
    // GetResults, in the order of the draws.
    static List<string> Wish(int times) {
        GachaModule->Roll(times);
        Frame::Run(0.2f);
        return GachaModule->GetResults().Select([](auto& result) { return result->rewardId; });
    }
    // Sets the rolls since the last gold and the sum of all rolls alike. With 59, the next wish of
    // the banner is its sixtieth.
    static void Count(const string& bannerId, int rolls) { Save()->rollsDic[bannerId] = Save()->sumRollsDic[bannerId] = rolls; }
    Ref<CountingNet> net;
    int shows = 0;
};
}    // namespace

/// What the window of odds promises, for each banner: the chances, and the longest way to a blue and to a golden one.
TEST_F(Wishing, KeepsItsPromises) {
    constexpr int Wishes = 100'000;
    for (auto& banner : BannerCfg::Instance()->ConfigList()) {
        SCOPED_TRACE(banner->BannerId);
        const auto rewards = GachaModule->GetBannerRewards(banner->BannerId);
        EXPECT_EQ(rewards.Where([](auto& reward) { return reward->AsFirstReward; }).Count(), 1);
        // Fixed dice make the long row of draws the same in each run, so a chance deviation can't
        // fail the test now and then.
        Save()->dice = 5;
        int free = 0, sinceGold = 0, sinceBlue = 0, longestToGold = 0, longestToBlue = 0;
        Dictionary<Rarity, int> drawn;
        Dictionary<string, int> byReward;
        for (int i = 0; i < Wishes; ++i) {
            // The number this wish will have, counted from the last gold. It is read before the
            // draw because Count changes it at the end of the loop.
            const int number = Save()->GetRollTimes(banner->BannerId) + 1;
            const auto draw = GachaModule->DrawNext(*banner);
            ASSERT_TRUE(draw.reward);
            const auto rarity = draw.reward->Rarity;
            // Only wishes left to chance may be measured against the odds. The first has a fixed
            // reward, and the promised ones would push blue and gold above their percentage. With
            // maxima of 60 and 10, numbers 10, 20 and so on up to 60 are left out.
            if (i > 0 && number != banner->Maximum_UR && number % banner->Maximum_SSR != 0) {
                ++free;
                ++drawn[rarity];
            }
            // The first reward is certain, so counting it would tip the balance between rewards of
            // equal rarity. Promised wishes do count here, as they too must choose evenly within
            // their rarity.
            if (i == 0) EXPECT_TRUE(draw.reward->AsFirstReward);
            else ++byReward[draw.reward->RewardId];
            longestToGold = std::max(longestToGold, ++sinceGold);
            longestToBlue = std::max(longestToBlue, ++sinceBlue);
            if (rarity == Rarity::Gold) sinceGold = 0;
            // A golden one also fulfils the promise of a blue one, so it ends both waits.
            if (rarity >= Rarity::Blue) sinceBlue = 0;
            GachaModule->Count(*banner, draw);
        }
        EXPECT_LE(longestToGold, banner->Maximum_UR);
        EXPECT_GT(longestToGold, banner->Maximum_UR - 5);    // the promise is needed now and then
        EXPECT_LE(longestToBlue, banner->Maximum_SSR);
        // Allows four and a half standard deviations of a binomial count. Of 90,000 wishes at 2
        // percent, 1,800 are expected with a deviation of 42, so anything less than 189 away
        // passes.
        const auto isNear = [](int seen, int of, double chance) {
            return std::abs(seen - of * chance) < 4.5 * std::sqrt(of * chance * (1 - chance));
        };
        for (auto& odds : banner->Odds) {
            EXPECT_TRUE(isNear(drawn[odds->rarity], free, odds->percent / 100))
                << NameOf(odds->rarity) << " " << drawn[odds->rarity] << " of " << free;
            const auto equals = rewards.Where([&](auto& reward) { return reward->Rarity == odds->rarity; });
            const int all = equals.Sum([&](auto& reward) { return byReward[reward->RewardId]; });
            // Rewards of one rarity share it equally. Where there is just one, its chance would be
            // 1 and the allowed distance 0, which the strict comparison in isNear can't pass, so a
            // billionth is taken off.
            for (auto& reward : equals)
                EXPECT_TRUE(isNear(byReward[reward->RewardId], all, 1.0 / equals.Count() - (equals.Count() == 1 ? 1e-9 : 0)))
                    << reward->RewardId << " " << byReward[reward->RewardId] << " of " << all;
        }
    }
}

TEST_F(Wishing, TenWishesAndASecondTapArePaidOnce) {
    // Enough for both calls together. If the second tap got through, no card would be left instead
    // of one.
    Have(ItemId::BuildingCard, 11);
    GachaModule->RollTenTimes();
    GachaModule->RollOnce();    // while the first call is on its way
    // Nothing has been paid yet, as the first call still waits for the time.
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BuildingCard), 11);
    Frame::Run(0.2f);
    const auto results = GachaModule->GetResults();
    ASSERT_EQ(results.Count(), 10);
    EXPECT_EQ(results[0]->rewardId, "W1");
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BuildingCard), 1);
    EXPECT_EQ(shows, 1);
    // The ten wishes go up together, in one upload.
    EXPECT_EQ(net->uploads, 1);
    EXPECT_EQ(GameStatisticsModule->GetDefaultNumber(GameStatisticsKey::Gacha), 10);
    EXPECT_EQ(Save()->GetDailyRollTimes(), 10);
    EXPECT_EQ(GachaModule->GetRecords().Count(), 10);
    EXPECT_EQ(GachaModule->GetRecords()[9]->Time(), DateTime(2026, 5, 1, 20, 14));
    for (auto& result : results) {
        // Buildings go to the player's storage and the rest to the items, so each kind has to be
        // looked for in its own place.
        if (result->iconData->rewardsVO->Type == RewardType::Building)
            EXPECT_GT(PlayerModule->GetStorageBuildingObjectCount(result->parameter), 0) << result->name;
        else EXPECT_GT(ItemModule->GetItemCount(result->parameter), 0) << result->name;
    }
    // The call that has ended no longer blocks the next one, and the last card pays for it.
    EXPECT_EQ(Wish(1).Count(), 1);
    EXPECT_EQ(shows, 2);
}

/// Whoever quits before the save has arrived, begins again where it stood, and gets the same.
TEST_F(Wishing, LuckIsNoOtherAfterQuitting) {
    const auto factory = DataFactory::Instance();
    const string before = ToJson(Save());
    // Only the wishing data is put back later, not the cards, so there must be enough for both
    // calls.
    Have(ItemId::BuildingCard, 20);
    const auto first = Wish(10);
    factory->GachaDiskData = FromJson<Ref<::GachaDiskData>>(before);
    factory->GachaDiskData->OnLoadAfter();
    // Loading must change nothing by itself. Otherwise a difference in the draws could come from
    // the way the save is read.
    EXPECT_EQ(ToJson(Save()), before);
    EXPECT_EQ(Wish(10), first);
}

TEST_F(Wishing, CountsTheWayToGold) {
    // Each row starts one wish before a promise: the sixtieth must be gold, the tenth and the
    // fiftieth blue.
    const struct {
        int rolls;
        const char* reward;
        Rarity rarity;
        int rollsAfter;
    } cases[] = {{59, "W4", Rarity::Gold, 1}, {9, "", Rarity::Blue, 10}, {49, "", Rarity::Blue, 50}};
    for (auto& [rolls, reward, rarity, rollsAfter] : cases) {
        SCOPED_TRACE(rolls);
        Save()->dice = 5;    // a green one, if nothing were promised
        Count(Houses, rolls);
        Have(ItemId::BuildingCard, 1);
        const auto got = Wish(1);
        ASSERT_EQ(got.Count(), 1);
        EXPECT_EQ(GachaModule->GetResults()[0]->rarity, rarity);
        if (*reward) EXPECT_EQ(got[0], reward);
        // Gold starts the count again, with the golden wish leaving it at 1 and 59 remaining. Blue
        // doesn't touch it: after the tenth wish 50 remain, after the fiftieth 10.
        EXPECT_EQ(GachaModule->GetRollTimes(), rollsAfter);
        EXPECT_EQ(GachaModule->GetRemainRollToUR(), 60 - rollsAfter);
    }
}

TEST_F(Wishing, OnlyTheFirstHouseOfItsKindIsNew) {
    Town::Load();
    for (const bool isNew : {true, false}) {
        // Both rounds stand one wish before the promised gold, so that the pavilion can be won
        // twice.
        Count(Houses, 59);
        Have(ItemId::BuildingCard, 1);
        Wish(1);
        BannerRollWindow::Instance()->Show();
        EXPECT_EQ(BannerRollWindow::Instance()->Control()->bannerRollSelectUI->GetListAT()[0]->newIcon->IsActive(), isNew);
        BannerRollWindow::Instance()->Close(false);
        // In the second round the first pavilion stands in the town, and that has to count as
        // having it.
        const string pavilion = PlayerModule->GetStorageBuildingObjectUId("4604");    // it is put up before the next wish
        SceneBuildModule->AddSceneCellObject(SceneBuildModule->CreateDynamicCellObject("4604", pavilion, {54, 33}, ""));
    }
}

TEST_F(Wishing, FriendsMoveInOnce) {
    GachaModule->ChangePool(Friends);
    const struct {
        int rolls;
        int stones;
    } cases[] = {{59, 20}, {9, 5}};
    for (auto& [rolls, stones] : cases) {
        for (bool isKnown : {false, true}) {
            SCOPED_TRACE(Format("{0} {1}", rolls, isKnown));
            // The second draw may bring another friend than the first, so all of them are made
            // known.
            if (isKnown) AnimalModule->UnlockAllAnimal();
            Count(Friends, rolls);
            Have(ItemId::CharacterCard, 1);
            // Starting from none, the number found afterwards is just what this wish has brought:
            // 20 for a known golden friend, 5 for a blue one.
            Have(ItemId::AnimalStone, 0);
            ASSERT_EQ(Wish(1).Count(), 1);
            const auto result = GachaModule->GetResults()[0];
            EXPECT_TRUE(AnimalModule->CheckIsUnlockAnimal(result->parameter));
            EXPECT_EQ(result->isNew, !isKnown);
            EXPECT_EQ(ItemModule->GetItemCount(ItemId::AnimalStone), isKnown ? stones : 0);
        }
        // Sends the banner's friends away again, or the first wish of the next case would find
        // them known.
        for (auto& reward : GachaModule->GetBannerRewards(Friends))
            if (reward->Type == RewardType::Character) AnimalModule->LockAnimal(reward->Parameter);
    }
}

/// A crate with nothing new in it becomes stones.
TEST_F(Wishing, NoCrateStaysClosedForGood) {
    const auto crate = BannerRewardsCfg::Instance()->GetRewardVOByParam("5503");
    const auto contents = RandomItemRulesCfg::Instance()->GetRuleUseItems("5503");
    ResultsData result;
    // As many crates as there are things inside. All of them are there afterwards only if no
    // opening repeats one.
    for (int i = 0; i < contents.Count(); ++i) {
        GachaModule->Deliver(*crate, result);
        EXPECT_EQ(result.stones, 0);
        ItemModule->OnUseUniqueRandomPackItem("5503", 1);
    }
    EXPECT_TRUE(contents.All([](auto& content) { return ItemModule->HasItem(content->ItemId); }));
    GachaModule->Deliver(*crate, result);
    EXPECT_EQ(result.stones, 5);
    EXPECT_EQ(ItemModule->GetItemCount("5503"), 0);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::AnimalStone), 5);
    ItemModule->AddItem("5503", 2);    // they were closed, and all that was in them came from elsewhere
    ItemModule->OnUseUniqueRandomPackItem("5503", 2);
    EXPECT_EQ(ItemModule->GetItemCount("5503"), 0);
    // Two closed crates with nothing new bring 5 stones each, on top of the 5 from before.
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::AnimalStone), 15);
}
/// Of each building there is one. Whoever gives another plan gives stones, and no letter stays closed for it.
TEST_F(Wishing, APlanTooManyBecomesStones) {
    const auto plan = ItemCount::Of("9501", 1);
    // The first round gives the plan to a player without it and expects no stones. The second
    // gives it again and expects the price of a golden repeat.
    for (int stones : {0, GachaModule->GetRepeatedTurnToStoneCount(Rarity::Gold)}) {
        EXPECT_TRUE(ItemModule->HasRoomFor({plan}));
        // Asked before the plan is added, because the answer depends on what the player has at
        // that moment.
        const auto shown = ItemModule->WhatTheyBring({plan})[0];
        EXPECT_EQ(shown->ItemId, stones ? string(ItemId::AnimalStone) : plan->ItemId);
        ItemModule->AddItem(plan);
        EXPECT_EQ(ItemModule->GetItemCount(plan->ItemId), 1);
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::AnimalStone), stones);
    }
    // Nothing is added in between, so the second plan can only be recognised by counting the first
    // one of the same list.
    const auto two = ItemModule->WhatTheyBring({ItemCount::Of("9504", 1), ItemCount::Of("9504", 1)});
    EXPECT_EQ(two[0]->ItemId + " " + two[1]->ItemId, string("9504 ") + ItemId::AnimalStone);
}

TEST_F(Wishing, NothingIsTakenWhenItCantBe) {
    Have(ItemId::BuildingCard, 20);
    // 45 and 10 would make 55, above the limit, while 45 and 1 stay below it. The refusal must
    // therefore cost nothing and leave a single wish possible.
    Save()->dailyRolls = 45;
    EXPECT_TRUE(Wish(10).IsEmpty());    // fifty a day
    EXPECT_TRUE(AlertWindow::Instance()->IsOpen());
    AlertWindow::Instance()->Close(false);
    EXPECT_EQ(Wish(1).Count(), 1);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BuildingCard), 19);

    // Cards can be had for shells: all that lack, and then the wish goes on
    Save()->dailyRolls = 0;
    // Two cards are lacking for ten wishes, and the shells are just enough for two.
    Have(ItemId::BuildingCard, 8);
    const int price = ToInt(ItemModule->GetConversionRatio(ItemId::Shell, ItemId::BuildingCard)) * 2;
    Have(ItemId::Shell, price);
    Wish(10);
    ASSERT_TRUE(ItemConversionWindow::Instance()->IsOpen());
    // The window only offers the exchange. Until it is confirmed, the cards stay as they were.
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BuildingCard), 8);
    ItemConversionWindow::Instance()->Control()->OnConfirm();
    Frame::Run(0.5f);
    EXPECT_EQ(GachaModule->GetResults().Count(), 10);
    // The 8 cards and the 2 exchanged ones are spent by the same confirmation, without another
    // call to Roll.
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BuildingCard), 0);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 0);
}

TEST_F(Wishing, RemembersTheLastEighty) {
    for (int i = 0; i < 100; ++i) {
        auto record = New<RecordsListData>();
        record->num = i;
        GachaModule->SaveRecord(record);
    }
    const auto records = GachaModule->GetRecords();
    ASSERT_EQ(records.Count(), 80);
    // Of 0 to 99 the last 80 begin with 20, so the oldest go first and the order is kept.
    EXPECT_EQ(records[0]->num, 20);
    EXPECT_EQ(Save()->recordsDatas[0]->records.Count(), 80) << "and keeps no others";
    EXPECT_TRUE(GachaModule->GetRecordsById(Friends).IsEmpty());
}

/// Friends who stand far from the town are brought home. The one on the stage stays there.
TEST_F(Wishing, TheStageShowsTheBestOfEachBanner) {
    Town::Load();
    for (auto& banner : BannerCfg::Instance()->ConfigList()) {
        SCOPED_TRACE(banner->BannerId);
        // Runs a second first, so that whatever was started can finish. Friends and buildings are
        // held in different places, so the type of the banner decides which one must be visible
        // and on its spot.
        const auto isOnStage = [&] {
            Frame::Run(1);
            const Ref<Entity> shown = banner->BannerType == BannerType::Character ? GachaModule->CGSceneUnit()->entity
                                                                                  : GachaModule->CGSceneBuilding()->entity;
            return shown->IsActiveInScene() &&
                   glm::distance(shown->Position(), GachaModule->cgScene->rewardTransform->Position()) < 0.1f;
        };
        GachaModule->EnterCGView(banner, true);
        EXPECT_TRUE(isOnStage());
        GachaModule->EnterCGView(banner, false);
        EXPECT_TRUE(isOnStage());
        GachaCGWindow::Instance()->Close(true);
        GachaModule->EnterCGView(banner, true);    // the panel is back before the window has gone
        EXPECT_TRUE(isOnStage());
    }
}
