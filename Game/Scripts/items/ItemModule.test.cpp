#include "items/ItemModule.h"
#include <gtest/gtest.h>
#include "items/BuffModule.h"
#include "items/ItemDiskData.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"

namespace {
struct ItemStock : testing::Test, ModuleControl {};
}

TEST_F(ItemStock, AreCountedAndNeverLessThanNone) {
    List<string> heard;
    ItemModule->ItemEventCenter->AddListener(ItemEventName::PropChanged, {nullptr, [&heard](string id) { heard.Add(id); }});
    ItemModule->AddItem("1101", 3);
    ItemModule->RemoveItem("1101", 10);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 0);
    EXPECT_EQ(heard, (List<string>{"1101", "1101"}));
    ItemModule->AddItem("1101", 0);
    ItemModule->AddItem("1101", -4);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 0);
    EXPECT_TRUE(ItemModule->ItemEnough({ItemCount::Of("1101", 0)}));
    EXPECT_FALSE(ItemModule->ItemEnough({ItemCount::Of("1101", 1)}));

    auto record = New<::ItemDiskData>();
    record->AddItem("5001", 480);
    EXPECT_EQ(ToJson(record).find("480"), string::npos);                     // nobody finds his coins by their number
    EXPECT_EQ(FromJson<Ref<::ItemDiskData>>(ToJson(record))->GetItemCount("5001"), 480);
}

TEST_F(ItemStock, WithAnUpperLimitStopThere) {
    auto limited = ItemCfg::Instance()->GetData("1101");
    limited->UpperLimit = 5;
    ItemModule->AddItem("1101", 4);
    ItemModule->AddItem("1101", 2);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 4);
    ItemModule->AddItem("1101", 1);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 5);
    limited->UpperLimit = 0;
}

/// What a value becomes when these buffs are on: flat ones first, then percentages together; times get shorter, the rest is rounded up.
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
    EXPECT_EQ(BuffModule->GetBuffValueByType(BuffType::Income, 9.5f), 9.5f);
    on("BuildingBuff_2021", BuffType::Income, 5, false);
    on("BuildingBuff_2022", BuffType::Income, 10, true);
    EXPECT_EQ(BuffModule->GetBuffValueByType(BuffType::Income, 100), 116);
    on("BuildingBuff_2023", BuffType::Accelerate_Farm, 20, true);
    on("BuildingBuff_2024", BuffType::Accelerate_Farm, 10, true, {"2021"});
    EXPECT_NEAR(BuffModule->GetBuffValueByType(BuffType::Accelerate_Farm, 600), 420, 0.1);
    EXPECT_NEAR(BuffModule->GetBuffValueByType(BuffType::Accelerate_Farm, 600, {"2010"}), 480, 0.1);
    on("BuildingBuff_2031", BuffType::Accelerate_Farm, 200, true);
    EXPECT_EQ(BuffModule->GetBuffValueByType(BuffType::Accelerate_Farm, 600), 0);
    for (auto& [buff, before] : asTheyWere) *buff = before;
}
