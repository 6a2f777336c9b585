/*
 * Plays the watering through with two players on one set of services, and checks that each is paid
 * once even when answers are lost. Meet has to come first, as it makes them friends and fills in
 * the ids that the other steps use. Visit then builds Slate's island for the current player, Pour
 * waters and settles, and GoHome returns to his own map. The harvest needs a Change to Slate, and
 * the fetching of the share a Change back to Russet.
 */
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "items/ItemModule.h"
#include "online/LCUserData.h"
#include "outings/BuiltInGameDiskData.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "social/FriendModule.h"
#include "social/FriendWindow.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"

using WendleGameService::NoAnswer;

namespace {
/// Russet waters Slate's wheat.
struct Watering : Online {
    void Meet() {
        SignUp(Russet);
        SignUp(Slate);
        Change(Slate);
        slate = NetModule->SystemId();
        Change(Russet);
        russet = NetModule->SystemId();
        EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
        Change(Slate);
        OwnServices::Get(FriendModule->AcceptFriendRequest(russet));
        Change(Russet);
        // Accepting changes only Slate's own list. Russet's follows here, when he catches up with
        // the answer.
        OwnServices::Get(FriendModule->GetFriendDataList());
    }
    void Visit() {
        auto production = New<::SLGDiskData>();
        for (auto* field : {"1", "2", "3"}) production->AddFarmItem(field, "1101", {});
        // The host has to be set and the map loaded before CheckFriendWateredFarm, which does
        // nothing outside friend mode.
        FriendModule->visitFriendData = OwnServices::Get(NetModule->ReFindUserData(slate));
        SLGModule->LoadFriendSLGData(production);
        SceneBuildModule->LoadMapByFriendMode(New<BuildingSaveData>(), true);
        OwnServices::Get(FriendModule->CheckFriendWateredFarm());
    }
    void GoHome() {
        SceneBuildModule->ReLoadMapByPlayer();
        SLGModule->LoadFriendSLGData(nullptr);
    }
    // Fields that are not thirsty are passed over, so a list may name watered or empty ones.
    static void Pour(const List<string>& fields) {
        for (auto& field : fields)
            if (FriendModule->IsThirsty(field)) FriendModule->DepletionPhysicalStrengthAsync(field);
        FriendModule->CheckWateringFarmItems();
        Play(2);
    }
    static int Coins() { return ItemModule->GetItemCount(ItemId::FriendShipCoin); }
    string russet, slate;
};
}    // namespace

TEST_F(Watering, IsPaidOnceAndSharedAtTheHarvest) {
    const HeardLog log{"保存数据失败", "JSON解析失败"};
    Meet();
    Visit();
    const int coins = Coins(), water = FriendModule->CurWateringStrength();
    // Three fields at 5 coins make 15. Nothing is planted in 4, so IsThirsty turns it down and it
    // costs no strength.
    Pour({"1", "2", "3", "4"});
    EXPECT_EQ(Coins(), coins + 15) << "nothing grows in the fourth";
    EXPECT_EQ(FriendModule->CurWateringStrength(), water - 3);
    Visit();    // on the next day
    // The marks now come from the services, so none of the three is thirsty and nothing more is
    // paid.
    Pour({"1", "2", "3"});
    EXPECT_EQ(Coins(), coins + 15);
    GoHome();

    Change(Slate);
    PlayerModule->OnAddBuildingObject(BuildingObjectId::Store, "store");
    PlayerModule->CompleteBuilding("store");
    const auto own = BaseModule::SLGDiskData();
    const auto reap = [&] {
        for (auto* field : {"1", "2"}) {
            own->AddFarmItem(field, "1101", {});
            own->GetFarmData(field)->IsComplete(true);
            SLGModule->MarkHarvestFarmItemAsync(field, nullptr);
        }
        SLGModule->CheckHarvestFarmItemsAsync();
        Play(2);
        return ItemModule->GetItemCount("1101");
    };
    EXPECT_EQ(FriendModule->GetWateredUserByFarmId("2"), russet);
    const int wheat = ItemModule->GetItemCount("1101");
    // The first harvest brings 6, three from each watered field. The second brings 4, two from
    // each, because the marks went with the first.
    EXPECT_EQ(reap(), wheat + 6);
    EXPECT_EQ(reap(), wheat + 10) << "it was for one harvest";

    Change(Russet);
    const int before = ItemModule->GetItemCount("1101");
    Fault("garble", "insert");    // it is done, and nobody hears of it
    EXPECT_THROW(OwnServices::Get(FriendModule->TakeWaterRewards({slate})), NoAnswer);
    EXPECT_TRUE(Contains(Stored(Russet, "GameSaveData", "DataFactory_BuiltInGameDiskData"), "\"fetchedWater\":{\"" + slate))
        << "if the game ends here, the next one goes on";
    EXPECT_EQ(ItemModule->GetItemCount("1101"), before);
    // The row is empty by now, so the goods come from the record: 2 wheat for each of two fields.
    // The call after it finds neither row nor record and gives false.
    EXPECT_TRUE(OwnServices::Get(FriendModule->TakeWaterRewards({slate})));
    EXPECT_FALSE(OwnServices::Get(FriendModule->TakeWaterRewards({slate})));
    EXPECT_EQ(ItemModule->GetItemCount("1101"), before + 4);
    Visit();
    // Reaping took 1 out of the row, so it can be watered again.
    EXPECT_TRUE(FriendModule->IsThirsty("1"));
    EXPECT_FALSE(FriendModule->IsThirsty("3")) << "nobody has reaped there";
}

TEST_F(Watering, IsSharedOnceThoughAnswersWereLost) {
    const HeardLog log{"保存数据失败", "JSON解析失败"};
    Meet();
    Visit();
    Pour({"1"});
    GoHome();
    Change(Slate);
    // Slate's record, which has to show one friend still owed after each lost answer.
    const auto owed = BaseModule::BuiltInGameDiskData();
    ASSERT_TRUE(IsSaved());
    FriendModule->RewardWatering("1", "1101");
    for (int answers = 0; answers < 2; ++answers) {    // that the field is free again, and that the friend has his share
        Fault("garble", "insert");
        if (answers == 0) OwnServices::Get(FriendModule->RemoveMarkWatering({"1"}));
        else FriendModule->CheckWateringFarmItems();
        Play(1);
        EXPECT_EQ(owed->owedShares.Count(), 1);
    }
    FriendModule->CheckWateringFarmItems();
    Play(1);
    EXPECT_EQ(owed->owedShares.Count(), 0);
    ASSERT_TRUE(IsSaved());

    Change(Russet);
    const int wheat = ItemModule->GetItemCount("1101");
    EXPECT_TRUE(OwnServices::Get(FriendModule->TakeWaterRewards({slate})));
    // The share was sent again after its answer was lost, yet only the 2 wheat of one field
    // arrive.
    EXPECT_EQ(ItemModule->GetItemCount("1101"), wheat + 2);
    EXPECT_TRUE(IsSaved());
}

// The goods lie in Russet's own user data and not in the friendship, so the window still has to
// offer them after the friend is deleted.
TEST_F(Watering, WhatAFormerFriendHasLeftIsThere) {
    Meet();
    const string left = Format(R"([{"fromUserId":"{0}","itemCounts":[{"ItemId":"1101","Count":2}]}])", slate);
    Store(Russet, "UserData", "WaterRewardItems", left);
    OwnServices::Get(FriendModule->DeleteFriend(slate));
    const int wheat = ItemModule->GetItemCount("1101");
    ObjectStateModule->SetUnlock("FriendButton", true);
    FriendWindow::Instance()->Show();
    const auto control = FriendWindow::Instance()->Control();
    ASSERT_TRUE(Wait([&] { return control->waterRewardClickBtn->IsActive(); }));
    control->GetWaterRewardTipClick();
    EXPECT_TRUE(Wait([&] { return !control->waterRewardClickBtn->IsActive(); }));
    EXPECT_EQ(ItemModule->GetItemCount("1101"), wheat + 2);
}

TEST_F(Watering, IsPaidOnceThoughTheAnswerWasLost) {
    const HeardLog log{"保存数据失败", "JSON解析失败"};
    Meet();
    Visit();
    const int coins = Coins();
    Pour({"1"});
    Fault("garble", "insert", 9);    // it is done, and nobody hears of it
    Pour({"2", "3"});
    // Only field 1 is paid so far. 2 and 3 stay noted in the save, and after the restart they
    // bring the other 10; the last check finds nothing noted and pays nothing.
    EXPECT_EQ(Coins(), coins + 5);
    Fault("garble", "insert", 0);
    GoHome();
    Change(Russet);    // the game was started again
    FriendModule->CheckWateringFarmItems();
    Play(2);
    EXPECT_EQ(Coins(), coins + 15);
    FriendModule->CheckWateringFarmItems();
    Play(2);
    EXPECT_EQ(Coins(), coins + 15);
}

TEST_F(Watering, WhoIsTurnedAwayKeepsHisWater) {
    const HeardLog log{"保存数据失败"};
    Meet();
    Visit();
    // Being blocked is a final refusal: MarkWatering gives 0, and the strength for both fields
    // comes back.
    Store(Slate, "UserData", "BlockedList", ToJson(List{russet}));
    const int coins = Coins(), water = FriendModule->CurWateringStrength();
    Pour({"1", "2"});
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(FriendModule->CurWateringStrength(), water);
}
