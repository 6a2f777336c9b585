/*
 * Checks the item, buff, recipe and unlock tables against small CSV texts. FillTable loads a text
 * into a table, and the checks then ask that table through Instance(), so parsing, the lookups
 * built after it and the calculations are tested together. The tables are shared, so a test fills
 * the ones whose rows it depends on. Rows are chosen for their edges: empty cells, equal names,
 * unknown ids and several rows for one thing.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/items/BuffCfg.h"
#include "config/items/BuffParam.h"
#include "config/items/ItemCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "production/SLGDiskData.h"
#include "progress/OrderDiskData.h"

TEST(Items, KindsAndLifetimes) {
    FillTable<BuffCfg>("BuffId,BuffType,Duration\nB,Income,60\n");
    FillTable<ItemOrderCfg>("ItemId,OrderExp,OrderCoin,ProductionPoints,BuyNeedDiamond\npack,2,10,5,0.4\nsand,1,3,7,0\n");
    FillTable<ItemCfg>(
        "ItemId,Name,Type,LinkBuff,LimitTime,IsTimeAdditive,LimitDate\npack,同名,12,,,1,\nsand,同名,9,,30,1,\nglow,灯,"
        "9,B,30,,\nfair,票,10,,,,2026-05-01 11:00\nodd,怪,,,,,\n");
    // The clock stands at 10:00, so "fair", which ends at 11:00, has exactly 3600 seconds left.
    WallClock::Set(*DateTime::Parse("2026-05-01 10:00"));
    auto items = ItemCfg::Instance();
    // Type 12 becomes 1 << 11 = 2048, RandomPackage, which is part of UseItem (2048 + 4096 + 16384
    // = 22528).
    EXPECT_TRUE(items->IsItemType("pack", ItemType::UseItem));
    EXPECT_FALSE(items->IsItemType("pack", ItemType::TimeLimited));
    // An empty Type must not pass for a package.
    EXPECT_FALSE(items->IsItemType("odd", ItemType::Package));
    // IsItemType uses what GetData returns without a check, so an unknown id must still give an
    // object.
    EXPECT_FALSE(items->IsItemType("nothing", ItemType::Package));
    const struct {
        const char* id;
        long long seconds;
    } cases[] = {{"pack", -1}, {"sand", 1800}, {"glow", 3600}, {"fair", 3600}};
    for (auto& [id, seconds] : cases) EXPECT_EQ(items->GetData(id)->GetLimitTime(), seconds) << id;
    // The column is set for "pack" too, but counts only for a time-limited type.
    EXPECT_FALSE(items->GetData("pack")->GetIsTimeAdditive());
    EXPECT_TRUE(items->GetData("sand")->GetIsTimeAdditive());
    // Both rows bear this name; "sand" comes later.
    EXPECT_EQ(items->GetDataByName("同名")->ItemId, "sand");
    EXPECT_EQ(items->GetData("pack")->GetBuyPrice(3), 2);

    auto order = [](const string& id, int count) {
        auto goods = New<OrderItemData>();
        goods->itemId = id;
        goods->itemCount = count;
        return goods;
    };
    // Experience is 3 × 2 + 1 × 1 = 7 and coins 3 × 10 + 1 × 3 = 33. The unknown item adds nothing
    // to either.
    EXPECT_EQ(ConfigUtil::KeyDatasToText(
                  ItemOrderCfg::Instance()->CheckReward({order("pack", 3), order("sand", 1), order("nothing", 9)})),
        "5003#7;5001#33");
    // 3 × 5 + 2 × 7 = 29.
    EXPECT_EQ(ItemOrderCfg::Instance()->GetPointsCount({ItemCount::Of("pack", 3), ItemCount::Of("sand", 2)}), 29);
}

TEST(Buffs, Values) {
    FillTable<BuffCfg>(
        "BuffId,BuffType,BuffSource,TargetBuildingId,PerValue,IsPercent,IsDynamic\ngrow,Income,Institute,2021,10,1,"
        "1\nsteep,Income,,,20,1,1\nflat,Income,,,5,,\n");
    auto buffs = BuffCfg::Instance();
    const struct {
        const char* id;
        float value;
        int stage;
        float result;
    } cases[] = {{"grow", 100, 3, 130}, {"steep", 50, 1, 61}, {"flat", 100, 4, 105}};
    // "grow" adds 10% for each of three stages: 100 × 1.3 = 130. "flat" is neither a percentage
    // nor dynamic, so stage 4 still adds 5 once: 105.
    for (auto& [id, value, stage, result] : cases)
        EXPECT_EQ(buffs->GetData(id)->CalculateBuffValuePerStage(value, stage), result) << id;
    // A flat buff has no percentage, whatever the stage.
    EXPECT_EQ(buffs->GetData("flat")->CalculateBuffPercentage(3), 0);
    // The building that the row names gives 2, another one 0.
    EXPECT_EQ(buffs->GetData("grow")->GetMatchBuildingLevel("2021"), 2);
    EXPECT_EQ(buffs->GetData("grow")->GetMatchBuildingLevel("2022"), 0);
    EXPECT_EQ(buffs->GetData("grow")->GetBuffSource(), "小岛学社加成");
    // The target building of the row whose source is Institute.
    EXPECT_EQ(buffs->institutes, List<string>{"2021"});
}

TEST(Buffs, ConditionsThenEffects) {
    // Must listen before the tables are read, since the wrong number in "bad" is logged while its
    // row is parsed.
    HeardLog log;
    FillTable<ItemCfg>("ItemId,Name,Type\n1101,小麦,1\n1201,面粉,1\n");
    FillTable<BuildingObject_CombineLinkCfg>("CombineLinkId,BuildingId,CombineId\nL,2031,1201\n");
    FillTable<BuildingObject_CombineCfg>("CombineId,Production,NeedTime,StuffA,StuffCountA\n1201,1201#1,5,1101,2\n");
    FillTable<BuffCfg>("BuffId,BuffType,BuffParam1_Trigger,BuffParam2_Trigger,BuffParam2_Value\n"
                       "mill,BuffParam,ProdAny,ProdTotal#1201,RawMat#2;GetItem#1201#3\nshop,BuffParam,,BuildingType#XiaoFei;"
                       "ProdAny,GoldCoin#5\nbad,BuffParam,,ProdAny,Comp#much\n"
                       "tired,BuffParam,,ProdAny,Hp#Self#Reduce#0.2;Nonsense#1\n");
    auto buffs = BuffCfg::Instance();
    EXPECT_EQ(log.Count("\"much\" is no number"), 1);
    // One wrong number costs the whole row, not just the effect.
    EXPECT_FALSE(buffs->HasData("bad"));
    auto mill = buffs->GetData("mill");
    ASSERT_EQ(mill->BuffParams.Count(), 1);    // without an effect there is no group
    // BuffParam1 has a condition but no effect and is dropped; the second group keeps index 1 and
    // does not move up.
    EXPECT_EQ(mill->BuffParams[0]->groupIndex, 1);
    // ProdTotal names 1201, which gives 2.
    EXPECT_EQ(mill->GetMatchCombineLevel("1201"), 2);
    EXPECT_EQ(mill->GetMatchCombineLevel("1101"), 0);    // nobody makes it

    BuffEvent event{.type = BuffEventType::ProduceHarvest,
        .buildUId = "u1",
        .ownerUnitId = "Owl",
        .produceSequenceData = New<BaseCombineData>()};
    // The effects need the recipe: RawMat gives back its stuff, and that of 1201 is wheat alone.
    event.produceSequenceData->combineId = "1201";
    mill->BuffParams[0]->TriggerBuffEvent("mill", event);
    // RawMat#2 gives two single pieces with a line each, while GetItem#1201#3 gives three in one
    // line.
    EXPECT_EQ(log.Count("额外获得：小麦x1"), 2);
    EXPECT_EQ(log.Count("额外获得：面粉x3"), 1);
    buffs->GetData("shop")->BuffParams[0]->TriggerBuffEvent("shop", event);
    // The mark ✗ stands in the summary of a failed run; the line logged for the condition itself
    // lacks it, so this counts 1 and not 2.
    EXPECT_EQ(log.Count("✗ 条件1[BuildingType] 建筑类型[XiaoFei] - 不满足"), 1);
    EXPECT_EQ(log.Count("条件2"), 0);    // what follows a failed one is not asked

    auto& effects = buffs->GetData("tired")->BuffParams[0]->values;
    EXPECT_EQ(effects[0]->GetEffectDetail(), "自身工作时间减少20%");
    // An unknown kind is kept as an effect without data, so the list still has two entries and
    // this one describes itself as empty.
    EXPECT_EQ(effects[1]->GetEffectDetail(), "");
}

TEST(Recipes, WhoMakesWhat) {
    FillTable<BuildingObject_TagCfg>("BuildingTag,ParentTag,BuildingType,BlendGroundMask,NotShowByRuntime\nXiaoFei,ShengChan,"
                                     "SceneObject,0,\nRoad,,GroundObject,5,\nSand,,GroundObject,2,\nHidden,,SceneObject,0,1\n");
    FillTable<ItemOrderCfg>("ItemId,ProductionPoints\n1301,4\n1101,9\n");
    FillTable<BuildingObject_CombineLinkCfg>(
        "CombineLinkId,BuildingId,CombineId\na,2010,1101\nb,2021,1301\nc,2022,1301\nd,2021,1301x\n");
    FillTable<BuildingObject_CombineCfg>(
        "CombineId,UnlockLevel,Production,NeedTime,StuffA,StuffCountA,StuffC,StuffCountC\n1101,1,"
        "1101#2,0.5,,,,\n1301,3,1301#2,2,1101,3,1202,1\n1301x,5,1301#1,9,,,,\n");
    FillTable<BuildingObjectSceneInfoCfg>(
        "BuildingId,BuildingTag,BuildingObjectType,LastLevelBuilding,LinkSceneUnit\n2010,,Farm,,Rabbit\n2021,XiaoFei,,,"
        "Bear\n2022,XiaoFei,,2021,Bear\n3003,,,,\nG1,Road,,,\nG2,Sand,,,\nH,Hidden,,,\n");
    auto recipes = BuildingObject_CombineCfg::Instance();
    auto buildings = BuildingObjectSceneInfoCfg::Instance();
    auto ids = [](auto rows) { return rows.Select([](auto& row) { return row->BuildingId; }); };
    // 4 points a piece, and the recipe makes two: 8.
    EXPECT_EQ(recipes->GetData("1301")->ProductionPoints, 8);
    EXPECT_EQ(recipes->GetData("1101")->ProductionPoints, 0);    // crops bring none
    // StuffA and StuffC are filled and there is no StuffB; the gap is passed over.
    EXPECT_EQ(ConfigUtil::KeyDatasToText(recipes->GetData("1301")->GetStuffList()), "1101#3;1202#1");
    // No recipe makes 1202. It stands only in the row of 1301, as stuff, and the answer is the
    // buildings linked to 1301.
    EXPECT_EQ(recipes->GetBuildingsIdByProduction("1202"), (List<string>{"2021", "2022"}));
    EXPECT_EQ(recipes->GetUnlockLevel("1202"), 0);
    // Two rows make 1301, at levels 3 and 5; the answer is 5.
    EXPECT_EQ(recipes->GetUnlockLevel("1301"), 5);
    // The asked level is included: 1101 comes at level 1 and 1301 at 3, while 1301x waits for 5.
    EXPECT_EQ(recipes->GetUnlockItemIds(3), (List<string>{"1101", "1301"}));
    // 1101 is made in 2010, whose type is Farm.
    EXPECT_TRUE(recipes->IsFarmProducts("1101"));
    EXPECT_EQ(ids(buildings->GetDatasByItemId("1301")), (List<string>{"2021", "2022"}));
    // Type 3 becomes 1 << 2 = 4, BuildingMaterial. That alone changes the answer to the same
    // question below.
    FillTable<ItemCfg>("ItemId,Name,Type\n1301,砖,3\n");
    EXPECT_EQ(
        ids(buildings->GetDatasByItemId("1301")), (List<string>{"3003", "2021", "2022"}));    // building material comes by boat
    // Both 2021 and 2022 name the Bear; the first is given.
    EXPECT_EQ(buildings->GetUnitLinkBuildingId("Bear"), "2021");
    // The table points backwards: 2022 names 2021 as its last level, and the next level is found
    // from that.
    EXPECT_EQ(buildings->GetNextLevelBuilding("2021"), "2022");
    EXPECT_FALSE(buildings->HasNextLevel("2022"));
    EXPECT_EQ(buildings->GetData("2021")->GetRedPointPath(), "Building/SceneObject/SceneObject/ShengChan/XiaoFei/2021");
    EXPECT_EQ(ids(buildings->GetDatasByType(BuildingType::GroundObject)), (List<string>{"G1", "G2"}));
    // The tag of H sets NotShowByRuntime, so H is left out although its type fits.
    EXPECT_FALSE(ids(buildings->GetDatasByType(BuildingType::SceneObject)).Contains("H"));
    List<string> grounds{"G1", "G2"};
    // Sorts the given list in place by the tag's BlendGroundMask: Sand with 2 comes before Road
    // with 5.
    buildings->CheckMaskSort(grounds);
    EXPECT_EQ(grounds, (List<string>{"G2", "G1"}));
}

TEST(Unlocks, TellTheFirstThingThatIsMissing) {
    FillTable<BuildingObject_UnlockCfg>(
        "TriggerId,UnlockBuildingId,UnlockLevel,UnlockLivability,UnlockBuilding,UnlockItemId\na,2021,"
        "5,50,,\nb,2021,-1,50,,\nc,3001,-1,0,,card\nd,3002,-1,0,,card\ne,1001,1,0,,\n");
    auto unlocks = BuildingObject_UnlockCfg::Instance();
    const struct {
        const char* id;
        const char* label;
    } cases[] = {{"a", "等级5"}, {"b", "宜居度50"}, {"c", "需要card"}, {"e", ""}};
    // "a" asks for level 5 and livability 50, but only the level is told. "b" has -1 for the
    // level, which asks for none, so livability is next. "e" lacks nothing and gives an empty
    // label.
    for (auto& [id, label] : cases) EXPECT_EQ(unlocks->GetData(id)->GetUnlockNameLabel(), label) << id;
    // -1 is no level to look up, although three rows carry it.
    EXPECT_TRUE(unlocks->GetUnlockBuildingIdListByLevel(-1).IsEmpty());
    // 2021 has a row with 5 and one with -1; the latter does not count as the first level.
    EXPECT_EQ(unlocks->GetFirstUnlockLevel("2021"), 5);
    EXPECT_EQ(unlocks->GetFirstUnlockLevel("9"), -1);
    // Two buildings need the card: this lookup gives the later one, the list below keeps both.
    EXPECT_EQ(unlocks->GetBuildingIdByItem("card"), "3002");
    EXPECT_EQ(unlocks->GetUnlockListByItemId("card").Count(), 2);
}
