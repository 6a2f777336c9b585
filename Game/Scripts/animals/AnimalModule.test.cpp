#include "animals/AnimalModule.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "animals/AnimalDiskData.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "save/DataFactory.h"

namespace {
struct Friends : testing::Test, ModuleControl {
    void SetUp() override {
        AnimalModule->Init();
        AnimalModule->UnlockAnimal("XiaoHu");
        fox = AnimalModule->GetAnimalData("XiaoHu");
    }
    Ref<AnimData> fox;
};
}

TEST_F(Friends, MoveInOnceAndAreSaved) {
    HeardLog log;
    AnimalModule->UnlockAnimal("XiaoHu");
    EXPECT_EQ(AnimalModule->GetAnimalData("XiaoHu"), fox);
    AnimalModule->UnlockAnimal("Nobody");
    EXPECT_EQ(log.Count("SceneUnit表不存在动物 => Nobody"), 1);
    EXPECT_EQ(AnimalModule->GetUnlockAnimlist().Count(), 1);

    fox->AddExp(60, false);
    auto saved = FromJson<Ref<AnimalDiskData>>(ToJson(DataFactory::Instance()->animalDiskData));
    auto same = saved->GetAnimalData("XiaoHu");
    EXPECT_EQ(same->level, 2);
    EXPECT_EQ(same->exp, fox->exp);
    EXPECT_TRUE(same->ParticipateAnimal()->animData.Lock() == same);

    auto old = FromJson<Ref<AnimalDiskData>>(R"({"unlockAnimalList":[{"npcUnit":"TanTan","level":3},{"npcUnit":"TanTan","level":4}],"SaveDataVer":0})");
    old->CheckUpdateDataVer();
    EXPECT_EQ(old->GetAnimalData("TanTan")->level, 4);
    EXPECT_TRUE(old->unlockAnimalList.IsEmpty());
}

/// Experience lifts him to the limit of his stage; the rest waits there until the next one.
TEST_F(Friends, LearnUntilTheLimitOfTheirStage) {
    const auto settings = AnimalGlobalSettingCfg::Instance()->AnimalGlobalData;
    int levels = 0;
    AnimalModule->AnimalEvent->AddListener(AnimalEventName::LevelUp, {nullptr, [&levels](string) { ++levels; }});
    fox->AddExp(100000, false);
    EXPECT_EQ(fox->Level(), settings->AdvancedLevel[0]);
    EXPECT_EQ(levels, settings->AdvancedLevel[0] - 1);
    EXPECT_TRUE(fox->IsNeedAdvanced());
    EXPECT_GT(fox->exp, 0);
    fox->Advanced();
    fox->AddExp(0, true);
    EXPECT_EQ(fox->Level(), settings->AnimalMaxLevel);
    EXPECT_TRUE(fox->IsMaxLevel());

    fox->level = 99;
    fox->advancedLevel = 0;
    EXPECT_EQ(fox->Level(), settings->AdvancedLevel[0]);
    EXPECT_EQ(fox->advancedLevel, 1);
    EXPECT_EQ(AnimalModule->GetUpgradeMaxLevelNeedExp(5, 30, 5), 0);
    EXPECT_EQ(AnimalModule->GetUpgradeMaxLevelNeedExp(5, 30, 6), AnimalLevelCfg::Instance()->GetData(5)->LevelUpNeedExp - 30);
}

TEST_F(Friends, AttributesFollowLevelAndTalents) {
    const int power = fox->GetPower(), speed = fox->GetSpeed();
    EXPECT_GE(power, 1);
    EXPECT_EQ(fox->GetAttributesScores(AnimalAttributeType::Power), power);
    EXPECT_EQ(fox->GetAttributesScores({AnimalAttributeType::Power, AnimalAttributeType::Speed}), ToInt(std::sqrt(float(power * speed))));
    EXPECT_EQ(fox->GetAttributesScores({AnimalAttributeType::Level, AnimalAttributeType::Speed}), ToInt(std::sqrt(float(speed))));
    EXPECT_GE(fox->GetExpeditionByLevelAndStarLevel(-1, -1), ToInt(fox->GetAttributeValue(AnimalAttributeType::Comprehensive)));
    EXPECT_EQ(fox->GetVitality(), 60);
    fox->starLevelUPCount = 1;                            // the first star: 5 % more of all
    EXPECT_EQ(fox->GetVitality(), 63);
    EXPECT_EQ(fox->GetAnimalTalentData()->TalentParameter, "Talent_XiaoHu");
    EXPECT_GT(fox->GetMatchAnimalTalentLevelByBuilding("2021"), 0);
    EXPECT_EQ(fox->GetMatchAnimalTalentLevelByBuilding("2031"), 0);
    EXPECT_THROW(fox->GetCoefficient(AnimalAttributeType::Level), Error);
}

/// Two friends with half a heart each count as one; what the hearts bring comes and goes with them.
TEST_F(Friends, HeartsBringTheTownCloser) {
    HeardLog log;
    AnimalModule->UnlockAnimal("TanTan");
    const float heart = AnimData::FavorabilityLevelMaxNeedExp() / float(AnimData::FavorabilityMaxLevel());
    AnimalModule->AddFavorability({"XiaoHu", "TanTan"}, heart / 2, false);
    EXPECT_NEAR(AnimalModule->FavorabilityCount(), 1, 1e-4f);
    EXPECT_EQ(AnimalModule->FavorabilityLevel(), 0);
    AnimalModule->AddFavorability("XiaoHu", 100000);
    EXPECT_EQ(fox->favorabilityExp, AnimData::FavorabilityLevelMaxNeedExp());
    EXPECT_TRUE(AnimalModule->IsFavorabilityLevelToMax("XiaoHu"));
    EXPECT_EQ(AnimalModule->FavorabilityLevel(), 1);
    EXPECT_EQ(BuffModule->GetBuffStage("Favorability_AddIncome"), 2);
    fox->favorabilityExp = 0;
    AnimalModule->CheckAnimalFavorabilityLevel(false);
    EXPECT_FALSE(BuffModule->HasBuff("Favorability_AddIncome"));

    EXPECT_EQ(log.Count("赤穗更喜欢你了！"), 1);            // once, however many hearts it were
    EXPECT_EQ(log.Count("岛上的大家更亲近了！"), 1);
    EXPECT_EQ(log.Count("效果结束了"), 2);

    ItemModule->AddItem("5332", 2);
    EXPECT_TRUE(AnimalModule->GiveAnimalGift("XiaoHu", "5332"));
    EXPECT_TRUE(AnimalModule->GiveAnimalGift("XiaoHu", "5332"));
    EXPECT_FALSE(AnimalModule->GiveAnimalGift("XiaoHu", "5332"));          // there is none left
    EXPECT_EQ(fox->favorabilityExp, 24);
    EXPECT_EQ(AnimalModule->GetUnlockIdealGift("XiaoHu"), List<string>{"5332"});
    EXPECT_EQ(AnimalModule->GetGiftCount(), 1);
}

TEST_F(Friends, StarsCostWhatTheTableSays) {
    AnimalModule->LevelUpStarLevel("XiaoHu", 0);
    EXPECT_EQ(fox->StarLevel(), 0);                       // nothing to pay with
    for (auto& cost : AnimalModule->GetAnimStarLevelUPDepletion("XiaoHu", 0)) ItemModule->AddItem(cost);
    AnimalModule->LevelUpStarLevel("XiaoHu", 0);
    EXPECT_EQ(fox->StarLevel(), 1);
    EXPECT_EQ(AnimalModule->GetAnimFragment("XiaoHu"), 0);
    EXPECT_EQ(AnimalModule->GetAddLevel(1, 0, 100), 2);
}
