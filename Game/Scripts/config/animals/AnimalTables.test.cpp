/*
 * Fills the animal tables from short CSV texts and checks what comes out, above all for empty
 * cells, unknown units, doubled entries and unreadable values. The rows are made up so that each
 * one carries a case of its own. Where a fault should be reported, a HeardLog counts the messages.
 * The last test works on the game's own rows and switches the language, which it puts back at the
 * end.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/animals/AnimalAttributesCfg.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "localization/LocalizationManager.h"

TEST(AnimalTables, AFriendsRow) {
    // Stands before the table is filled, because unreadable cells are reported while the rows are
    // read.
    HeardLog log;
    // Fox repeats a gift and leaves PowerCoefficient empty, Owl shares his material and gives the
    // tag as a number, and Cat writes the tag in small letters.
    FillTable<AnimalInfoCfg>("NpcUnit,MaxSpeed,PowerCoefficient,StarUpSpeedMagnification,StarUpMaterial,TagType,DesiredGift\n"
                             "Fox,120,,0.25,5401,Speed,1;2;1\nOwl,,1.5,,5401,2,\nCat,,,,,speed,\n");
    auto friends = AnimalInfoCfg::Instance();
    auto fox = friends->GetData("Fox"), stranger = friends->GetData("Nobody");
    EXPECT_EQ(fox->MaxSpeed, 120);
    // There is no InitMaxSpeed column; the value comes from MaxSpeed.
    EXPECT_EQ(fox->AnimAttributes->InitMaxSpeed, 120);
    EXPECT_EQ(fox->PowerCoefficient, 0);         // an empty cell
    EXPECT_EQ(stranger->PowerCoefficient, 1);    // no row
    // 1 + 0.25 * 3, which a float holds exactly, so no tolerance is needed.
    EXPECT_EQ(fox->GetSpeedMagnificationByStarLevel(3), 1.75f);
    EXPECT_EQ(fox->DesiredGift, (List<string>{"1", "2"}));
    // The number 2 stands for Speed, counted from None as 0.
    EXPECT_EQ(friends->GetData("Owl")->TagType, AnimalAttributeType::Speed);
    EXPECT_EQ(friends->GetData("Cat")->TagType, AnimalAttributeType::None);
    // Fox and Owl both name 5401, and the later row is kept.
    EXPECT_EQ(friends->GetStarUpMaterialToNpcUnit("5401"), "Owl");
    // An unknown id becomes an empty text in its place, so the answer is as long as the question.
    EXPECT_EQ(friends->GetUnlockAnimalIdsByLink({"Fox", "X", "Owl"}), (List<string>{"Fox", "", "Owl"}));
    EXPECT_EQ(log.Count("TagType读不懂：speed"), 1);
}

TEST(AnimalTables, StarsAndStages) {
    // Fox can't buy his first star and names no NeedItem, so the item must be found in the cost of
    // the second.
    FillTable<AnimalStarLevelUpCfg>("NpcUnit,StartLevelUP1,StartLevelUP2,NeedItem,TalentSketch1,TalentType1,"
                                    "TalentParameter1\nFox,,1001#5;1002#1,,S,Attribute,0.5\nOwl,,,,,,\n");
    auto stars = AnimalStarLevelUpCfg::Instance();
    auto fox = stars->GetData("Fox");
    EXPECT_EQ(fox->startLebelUpDepletion.Keys(), List<int>{1});
    EXPECT_EQ(fox->NeedItem, "1001");
    EXPECT_EQ(stars->GetUnitId("1001"), "Fox");
    EXPECT_FALSE(stars->IsNeedItem(""));    // the owl's stars can't be bought
    // There are six talents even though the text has columns for just one of them.
    EXPECT_EQ(fox->AnimalTalents.Count(), 6);
    EXPECT_FALSE(fox->GetAnimalTalentData(6));
    EXPECT_FALSE(fox->GetAnimalTalentData(-1));
    EXPECT_EQ(fox->GetAnimalTalentData(1)->GetTalentDetails(), "S");
    EXPECT_EQ(fox->GetAnimalTalentData(1)->GetTalentParameterFloat(), 0.5f);

    FillTable<AnimalAdvancedLevelUpCfg>(
        "NpcUnit,NeedItem,AdvancedLevelUP1,AdvancedLevelUP2,AdvancedVIT0,AdvancedVIT4\nFox,5300,5321#1;5300#2,5322#1,60,37.5\n");
    auto settings = AnimalGlobalSettingCfg::Instance()->AnimalGlobalData;
    // 5300 comes from NeedItem and 5321 from the first stage. 5322 belongs to the second stage and
    // stays out.
    EXPECT_EQ(AnimalAdvancedLevelUpCfg::Instance()->advanceItemList, (List<string>{"5300", "5321"}));
    EXPECT_FALSE(settings->IsAdvanceItem("5322"));
    EXPECT_EQ(settings->GetVITMax("Fox", 0.5f), 18);
    EXPECT_EQ(settings->GetVITMax("Owl", 1), 0);
    EXPECT_TRUE(AnimalAdvancedLevelUpCfg::Instance()->GetData("Fox")->GetAdvancedLevelUP(0).IsEmpty());
    const auto levels = settings->AnimalLevelInfo();
    EXPECT_EQ(levels.Count(), settings->AnimalMaxLevel);
    // The formula has to arrive at the limit named in the settings, give or take half a point.
    EXPECT_NEAR(levels.Last()->LevelUpNeedExp, settings->LevelMaxNeedExp, 0.5f);
}

TEST(AnimalTables, TraitsHeartsAndPages) {
    HeardLog log;
    // Fox shows that spaces around the level do no harm, and Owl that a trait may be a number. The
    // other four rows each have one fault.
    FillTable<AnimalAttributesbBuffInfoCfg>("NpcUnit,AttributesbBuffUnlockLevel\nFox,5#Strong; 10 "
                                            "#Agile\nOwl,3#2\nCat,5#strong\nDog,5#Strong;5#Agile\nHen,5\nRat,x#Agile\n");
    auto traits = AnimalAttributesbBuffInfoCfg::Instance();
    const struct {
        const char* unit;
        int level;
        AttributesbBuffType type;
    } cases[] = {{"Fox", 5, AttributesbBuffType::Strong}, {"Fox", 10, AttributesbBuffType::Agile},
        {"Fox", 7, AttributesbBuffType::None}, {"Owl", 3, AttributesbBuffType::Strong}};
    for (auto& [unit, level, type] : cases) EXPECT_EQ(traits->GetUnlockAttributesbBuff(unit, level), type) << unit << level;
    // One bad item costs the whole row: Dog is missing too, though his first trait is readable.
    for (auto* unit : {"Cat", "Dog", "Hen", "Rat"}) EXPECT_FALSE(traits->HasData(unit)) << unit;
    for (auto* fault : {"\"5#strong\" is no level", "Dog has two traits", "\"5\" is no level", "\"x#Agile\" is no level"})
        EXPECT_EQ(log.Count(fault), 1) << fault;

    // The rows are out of order on purpose; a level must be found by its hearts and not by its
    // place in the table.
    FillTable<AnimalFavorabilityBonusCfg>("Level,NeedHeartCount\n3,25\n1,5\n2,10\n");
    auto bonus = AnimalFavorabilityBonusCfg::Instance();
    // 4 hearts are short of the first 5, 9.5 are still level 1, exactly 10 reach level 2, and 100
    // stay at the last level.
    const std::pair<float, int> hearts[] = {{4, 0}, {9.5f, 1}, {10, 2}, {100, 3}};
    for (auto& [count, level] : hearts) EXPECT_EQ(bonus->GetLevel(count) ? bonus->GetLevel(count)->Level : 0, level) << count;
    EXPECT_FALSE(bonus->GetNextLevel(3));

    // The first pair has an id but no name and isn't counted, so one hobby item is left.
    FillTable<AnimalArchiveCfg>("UnitIndex,NpcUnit,Item_1_Name,Item_1_Id,Item_2_Name,Item_2_Id\n7,Fox,,9,花,5332\n");
    EXPECT_EQ(AnimalArchiveCfg::Instance()->GetDataByUnitId("Fox")->HobbyItemList.Count(), 1);
    EXPECT_TRUE(AnimalArchiveCfg::Instance()->IsDesiredGift("Fox", "5332"));
    EXPECT_FALSE(AnimalArchiveCfg::Instance()->IsDesiredGift("Owl", "5332"));
    EXPECT_FALSE(AnimalArchiveCfg::Instance()->GetDataByUnitId("Owl"));
}

/// Also what stands in the records inside a row.
TEST(AnimalTables, InnerTextsFollowTheLanguage) {
    // Both records are fetched once, before the language changes, so the checks below show that
    // their texts are replaced in place.
    auto story = AnimalStoryCfg::Instance()->GetStoryVoBySceneUnitId("XiaoHu")->GetAnimalStoryDataByIndex(0);
    auto talent = AnimalStarLevelUpCfg::Instance()->GetData("XiaoHu")->GetAnimalTalentData(0);
    auto texts = LocalizationManager::Instance();
    const auto before = texts->CurrentLanguage();
    texts->Init(LanguageId::Chinese, LanguageId::None, LanguageId::Chinese);
    const string chinese = story->Story_Name;
    texts->ChangeLanguage(LanguageId::English);
    EXPECT_EQ(story->Story_Name, "The first letter");
    EXPECT_EQ(talent->TalentName, "Willing Errands");
    texts->ChangeLanguage(LanguageId::Chinese);
    EXPECT_EQ(story->Story_Name, chinese);
    EXPECT_EQ(chinese, "第一封信");
    // The manager is shared, so later tests would otherwise run in Chinese.
    texts->ChangeLanguage(before);
}
