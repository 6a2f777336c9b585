/*
 * Checks the fishing tables together with the modules that they ask: struggle speed, the reward
 * ladder, errands and goods that are bought once. The ladder and the errands are tested on small
 * tables written here, while fish and goods are looked up by their ids.
 */
#include "Tests/HeardLog.h"
#include "Tests/SeaGround.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishingQuestCfg.h"
#include "config/fishing/GearCfg.h"
#include "fishing/FishingDiskData.h"
#include "items/ItemModule.h"

using Modules = ModuleControl;

TEST(FishingTables, AFishIsSlowerOnAStrongLine) {
    const SeaGround sea;
    const auto puffer = FishUnitCfg::Instance()->GetData("Fish_1108");
    EXPECT_EQ(puffer->GetStruggleSpeed(), 9);
    sea.Rod()->isDragging = true;
    // The takeup speed is 12 and the fish's greater speed is 6. A line of 30 gives 4 / 30 * 12 =
    // 1.6, an equal one 0, one of 13 gives 13 / 26 * 6 = 3, and one of 0 the full 6.
    const std::pair<int, float> speeds[] = {{30, 1.6f}, {26, 0}, {13, 3}, {0, 6}};    // the line's strength against its 26
    for (auto& [strength, speed] : speeds) {
        Modules::FishingModule->GetFishingEquipmentStatus()->strength = strength;
        EXPECT_NEAR(puffer->GetStruggleSpeedOnPulling(), speed, 0.001f) << strength;
        EXPECT_NEAR(puffer->GetStruggleSpeed(), speed * puffer->GetStruggleParamByType(), 0.001f) << strength;
    }
}

TEST(FishingTables, PointsLeadUpALadder) {
    FillTable<FishRewardCfg>("RewardId,Level,Reward\nA,100,\nB,300,\nC,600,\n");
    const auto ladder = FishRewardCfg::Instance();
    // The points lie just below the first step, on it, just below the third, and far above the
    // last.
    const struct {
        int points, level;
        const char* reward;
    } cases[] = {{99, 0, ""}, {100, 1, "A"}, {599, 2, "B"}, {5000, 3, "C"}};
    for (auto& [points, level, reward] : cases) {
        EXPECT_EQ(ladder->GetFishingLevel(points), level);
        const auto row = ladder->GetReward(points);
        EXPECT_EQ(row ? row->RewardId : "", reward) << points;
    }
    EXPECT_EQ(ladder->GetMaxScore(), 600);
    // 620 is 120 past the second step of 250, so 130 remain to 750. The rows above play no part in
    // this.
    EXPECT_EQ(ladder->GetNextLevelScore(620), 130) << "250 for each";
}

TEST(FishingTables, ErrandsKnowWhenTheyAreDone) {
    // Row C names a quest type that does not exist, and these are the words of the error that it
    // brings.
    HeardLog log{"out of range: FishingQuestType"};
    FillTable<FishingQuestCfg>("QuestId,QuestName,QuestType,QuestParameter,Reward,UnlockButton\nA,,HookFish,Fish_1101#3,,\nB,,"
                               "BuyItem,8501#1,,\nC,,Dance,1,,\n");
    const auto fish = FishingQuestCfg::Instance()->GetData("A"), boat = FishingQuestCfg::Instance()->GetData("B");
    EXPECT_EQ(fish->GetType(), FishingQuestType::HookFish);
    EXPECT_EQ(fish->GetId(), "Fish_1101");
    EXPECT_EQ(fish->GetCount(), 3);
    EXPECT_EQ(fish->QuestValue->GetTableStringData(), "HookFish#Fish_1101#3");
    // The catches add up: the errand is still open at 0 and at 2, and the last fish brings it to
    // 3.
    for (const int more : {2, 1}) {
        EXPECT_FALSE(fish->QuestValue->QuestValue->CheckIsComplete());
        Modules::FishingModule->SetHookedFishCount("Fish_1101", more);
    }
    EXPECT_TRUE(fish->QuestValue->QuestValue->CheckIsComplete());
    EXPECT_FALSE(boat->QuestValue->QuestValue->CheckIsComplete());
    Modules::ItemModule->AddItem("8501", 1);
    EXPECT_TRUE(boat->QuestValue->QuestValue->CheckIsComplete());
}

TEST(FishingTables, SomeGoodsAreBoughtOnce) {
    for (const string id : {"8002", "8102", "8203", "8501", "8304"}) Modules::ItemModule->AddItem(id, 1);
    const auto goods = FishingShopItemCfg::Instance();
    for (const string id : {"8002", "8102", "8203", "8501"}) EXPECT_TRUE(goods->GetData(id)->IsAlreadyHave()) << id;
    // It was added like the others, so the answer comes from its tag and not from an empty stock.
    EXPECT_FALSE(goods->GetData("8304")->IsAlreadyHave()) << "it is used up";
    EXPECT_FALSE(goods->GetData("8003")->IsAlreadyHave());
    // IsCanBuy looks only at the item that must be owned first, not at whether this one is owned
    // already.
    EXPECT_TRUE(goods->GetData("8003")->IsCanBuy()) << "8002 is there";
    EXPECT_FALSE(goods->GetData("8002")->IsCanBuy()) << "8001 was never bought";
}
