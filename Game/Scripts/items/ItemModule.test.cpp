/*
 * Drives the item and buff modules through their public calls and checks what the player then
 * holds. Expected counts begin from a stock without these items. Rows of the configuration tables
 * are shared objects, so a test that changes one undoes it at its end. The second buff test also
 * sets the clock of TimeModule, by which a running buff is measured.
 */
#include "items/ItemModule.h"
#include "Tests/HeardLog.h"
#include <gtest/gtest.h>
#include "config/fishing/FishCfg.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "guild/GuildModule.h"
#include "items/BuffModule.h"
#include "items/ItemDiskData.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "save/DataFactory.h"

namespace {
struct ItemStock : testing::Test, ModuleControl {};
}

TEST_F(ItemStock, AreTakenTogetherOrNotAtAll) {
    const HeardLog log{"数量不能小于等于0"};
    List<string> heard;
    ItemModule->ItemEventCenter->AddListener(ItemEventName::PropChanged, {nullptr, [&heard](string id) { heard.Add(id); }});
    ItemModule->AddItem("1101", 3);
    ItemModule->AddItem("1102", 1);
    const auto some = [](const char* id, int count) { return ItemCount::Of(id, count); };
    // The cases run in this order on one stock of three 1101 and one 1102. Two and two are each
    // covered by three, but four are not, so lines with the same id must be added up. With one
    // 1102 too few, the 1101 in the same list stays as well. Zero succeeds and takes nothing. One
    // and two empty the stock, so that case comes last.
    const struct {
        List<Ref<ItemCount>> items;
        bool isTaken;
        int left;
    } cases[] = {{{some("1101", 10)}, false, 3}, {{some("1101", 2), some("1101", 2)}, false, 3},
        {{some("1101", 1), some("1102", 2)}, false, 3}, {{some("1101", 0)}, true, 3},
        {{some("1101", 1), some("1101", 2)}, true, 0}};
    for (auto& [items, isTaken, left] : cases) {
        EXPECT_EQ(ItemModule->RemoveItem(items), isTaken);
        EXPECT_EQ(ItemModule->GetItemCount("1101"), left);
    }
    // Two adds and one removal. Refused lists and the zero are silent, and one and two of the same
    // item are told once, as a single change.
    EXPECT_EQ(heard, (List<string>{"1101", "1102", "1101"}));
    ItemModule->AddItem("1101", 0);
    ItemModule->AddItem("1101", -4);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 0);
    EXPECT_TRUE(ItemModule->ItemEnough({ItemCount::Of("1101", 0)}));
    EXPECT_FALSE(ItemModule->ItemEnough({ItemCount::Of("1101", 1)}));

    auto record = New<::ItemDiskData>();
    record->AddItem("5001", 480);
    EXPECT_EQ(ToJson(record).find("480"), string::npos);    // nobody finds his coins by their number
    EXPECT_EQ(FromJson<Ref<::ItemDiskData>>(ToJson(record))->GetItemCount("5001"), 480);
}

/// They are kept as seconds, five minutes each.
TEST_F(ItemStock, SandglassesAreCountedToo) {
    ItemModule->AddItem(ItemId::JumpTime, 3);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::JumpTime), 3);
    // Three are 900 seconds; 890 remain, which is two whole ones and a rest of 290 that isn't
    // counted.
    ItemModule->CostItemTime(ItemId::JumpTime, 10);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::JumpTime), 2);
}

/// Saves, letters and others in the guild bring it. Nothing of it is a white square.
TEST_F(ItemStock, OfANewerGameIsStillWrappedUp) {
    constexpr const char* Unknown = "ofTomorrow";
    const auto parcel = ItemModule->GetItemIcon(Unknown);
    EXPECT_TRUE(parcel);
    EXPECT_EQ(FishUnitCfg::RowOf(Unknown)->GetIcon(), parcel);
    EXPECT_EQ(BuildingObject_CombineCfg::RowOf(Unknown)->GetProductionIcon(), parcel);
    EXPECT_TRUE(GuildModule->GetGuildAvatar(Unknown));
    EXPECT_EQ(ItemCfg::RowOf(Unknown)->Name, "神秘包裹");
    EXPECT_FALSE(ItemModule->GetItemIcon("")) << "an empty place stays empty";
}

/// An older game didn't know this plan when it opened the letter.
TEST_F(ItemStock, PlansThatWereKeptAsThingsBecomeBuildings) {
    const HeardLog log{"获得建筑物道具潮汐亭图纸"};
    // Written straight into the saved record, past AddItem, so that the plan lies there as a
    // thing.
    DataFactory::Instance()->ItemDiskData->AddItem("9501", 1);
    // The second start finds the work done and must not give a second building.
    for (int start = 0; start < 2; ++start) {
        ItemModule->HandOverBuildings();
        EXPECT_EQ(ItemModule->GetItemCount("9501"), 1);
    }
}

TEST_F(ItemStock, WithAnUpperLimitStopThere) {
    auto limited = ItemCfg::Instance()->GetData("1101");
    limited->UpperLimit = 5;
    ItemModule->AddItem("1101", 4);
    // Four and two would be six: nothing is added, not even the one that still fits.
    ItemModule->AddItem("1101", 2);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 4);
    ItemModule->AddItem("1101", 1);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 5);
    // The row outlives this test, and a limit left in it would stop others.
    limited->UpperLimit = 0;
}

/// What a value becomes when these buffs are on: flat ones first, then percentages together; times get shorter, the
/// rest is rounded up.
TEST_F(ItemStock, BuffsChangeValues) {
    List<std::pair<Ref<BuffVO>, BuffVO>> asTheyWere;
    const auto on = [&](const char* id, BuffType type, float value, bool isPercent, List<string> targets = {}) {
        auto buff = BuffCfg::Instance()->GetData(id);
        asTheyWere.Add({buff, *buff});
        buff->BuffType = type;
        buff->PerValue = value;
        buff->IsPercent = isPercent;
        buff->IsDynamic = false;
        buff->TargetBuildingId = targets;
        ObjectStateModule->SetUnlock(id, true);
    };
    // With no such buff on, nothing is rounded: 9.5 stays 9.5.
    EXPECT_EQ(BuffModule->GetBuffValueByType(BuffType::Income, 9.5f), 9.5f);
    on("BuildingBuff_2021", BuffType::Income, 5, false);
    on("BuildingBuff_2022", BuffType::Income, 10, true);
    // (100 + 5) * 1.1 is 115.5, rounded up to 116; the percentage first would give 115.
    EXPECT_EQ(BuffModule->GetBuffValueByType(BuffType::Income, 100), 116);
    on("BuildingBuff_2023", BuffType::Accelerate_Farm, 20, true);
    on("BuildingBuff_2024", BuffType::Accelerate_Farm, 10, true, {"2021"});
    // Without a building the targeted buff counts too: 20 and 10 take 30 percent off 600.
    EXPECT_NEAR(BuffModule->GetBuffValueByType(BuffType::Accelerate_Farm, 600), 420, 0.1);
    // 2010 isn't a target of the second buff, so only 20 percent go.
    EXPECT_NEAR(BuffModule->GetBuffValueByType(BuffType::Accelerate_Farm, 600, {"2010"}), 480, 0.1);
    on("BuildingBuff_2031", BuffType::Accelerate_Farm, 200, true);
    // 230 percent would make the time negative; it stops at 0.
    EXPECT_EQ(BuffModule->GetBuffValueByType(BuffType::Accelerate_Farm, 600), 0);
    for (auto& [buff, before] : asTheyWere) *buff = before;
}

/// A study of an hour: ten minutes before its end another one makes it longer. It ends by the clock of the services,
/// whatever this device believes.
TEST_F(ItemStock, BuffsBeginGrowAndEnd) {
    const HeardLog log{"TopMiddleMessage == null"};
    const string id = "BuildingBuff_2021";
    auto row = BuffCfg::Instance()->GetData(id);
    const BuffVO asItWas = *row;
    row->Duration = 60;
    row->IsTimeAdditive = row->IsDynamic = true;
    const DateTime noon = DateTime::Now().AddDays(-400);
    const auto at = [&](int minutes) {
        TimeModule->SetOverwriteTime(noon.AddMinutes(minutes));
        Frame::Step();
    };
    // At minute 50 ten are left of the first hour; another sixty make 70, so the end moves to
    // minute 120.
    const struct {
        int minute, stage, left;
    } upgrades[] = {{0, 1, 60}, {50, 2, 70}};
    for (auto& [minute, stage, left] : upgrades) {
        at(minute);
        BuffModule->UpgradeBuff(id, 1);
        Frame::Step();
        EXPECT_EQ(BuffModule->GetBuffStage(id), stage);
        EXPECT_NEAR(BuffModule->GetBuffRemainTime(id), left * 60, 1);
    }
    at(119);
    BuffModule->CheckTempBuffTimeCountdown();
    EXPECT_TRUE(BuffModule->GetBuffIsUnlock(id));
    at(121);
    BuffModule->CheckTempBuffTimeCountdown();
    EXPECT_FALSE(BuffModule->GetBuffIsUnlock(id));
    at(119);    // only the clock was wrong
    // Back at minute 119 the buff is on again, so ending it must not wipe out when it ends.
    BuffModule->CheckTempBuffTimeCountdown();
    EXPECT_TRUE(BuffModule->GetBuffIsUnlock(id));
    at(121);
    BuffModule->CheckTempBuffTimeCountdown();

    row->Duration = 0;    // a lasting one grows to its last stage
    row->MaxStage = 2;
    for (int i = 0; i < 3; ++i) {
        BuffModule->UpgradeBuff(id, 1);
        Frame::Step();
    }
    EXPECT_EQ(BuffModule->GetBuffStage(id), 2);
    *row = asItWas;
}
