/*
 * Checks the arithmetic of bars with marks, the reading and writing of short config records, and
 * the replacing of a module.
 */
#include <gtest/gtest.h>
#include "config/KeyRecords.h"
#include "ui/UIExtensionModule.h"

TEST(UIExtension, BarsBetweenMarks) {
    const List<int> marks{10, 20, 30};
    const struct {
        int value;
        float share;
        int lower, upper;
    } cases[] = {{5, 0.1f, 0, 10}, {20, 0.6f, 20, 30}, {25, 0.8f, 20, 30}, {30, 1, 30, 0}, {40, 1, 30, 0}, {-1, 0, 0, 10}};
    // The first way weighs 0.5 and the whole 2.5, so the value 5 gives 0.25 / 2.5 = 0.1.
    for (auto& c : cases) {
        EXPECT_FLOAT_EQ(UIExtensionModule::CalculateFillAmountByValue(marks, c.value, 0.5f), c.share) << c.value;
        EXPECT_EQ(UIExtensionModule::FindNearestMinMaxValue(marks, c.value), std::pair(c.lower, c.upper)) << c.value;
    }
    // A single mark is too few for a bar, even when it is reached.
    EXPECT_EQ(UIExtensionModule::CalculateFillAmountByValue({5}, 5, 1), 0);
}

TEST(KeyRecords, ReadAndWrite) {
    // The empty entry between the semicolons is dropped, and a missing count is read as 0.
    auto items = ConfigUtil::ParserToKeyDatas<ItemCount>("1001#5;;1002#1;1003");
    EXPECT_EQ(items.Select([](auto& item) { return item->Count; }), (List<int>{5, 1, 0}));
    EXPECT_EQ(ConfigUtil::KeyDatasToText(items), "1001#5;1002#1;1003#0");
    // The percentage is a whole number; a fraction gives 0, not 12.
    EXPECT_EQ(ConfigUtil::ParserToKeyData<RewardOdds>("Gold#12.5")->percent, 0);
    EXPECT_EQ(ConfigUtil::ParserToKeyData<RewardOdds>("Gold#12")->rarity, Rarity::Gold);
    // The semicolon inside the braces doesn't split the record, and the text comes back unchanged.
    auto condition = ConfigUtil::ParserToKeyData<PreConditionData>("CheckGroup#{a;b}#c");
    EXPECT_EQ(condition->PreConditionType, PreConditionType::CheckGroup);
    EXPECT_EQ(condition->GetTableStringData(), "CheckGroup#{a;b}#c");
}

TEST(ModuleControl, ModulesAreMadeTogetherAndReplaced) {
    struct Fake : UIExtensionModule {};
    EXPECT_TRUE(ModuleControl::UIExtensionModule);
    auto fake = New<Fake>();
    ModuleControl::UIExtensionModule = fake;
    EXPECT_EQ(ModuleControl::UIExtensionModule.Get(), fake);
    EXPECT_FALSE(ModuleControl::FishingTaskEventModule);    // comes later
}
