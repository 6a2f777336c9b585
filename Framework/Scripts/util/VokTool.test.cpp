/*
 * Checks the utility helpers by plain values: durations and texts, bits and pages, entity trees,
 * JSON dictionaries, external commands and screen shapes. Each test stands alone, and the entities
 * and lists it needs are made inside it. The command test starts real programs such as sh and
 * printf, so it needs a Unix-like machine.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "util/JsonUtil.h"
#include "util/VokTool.h"
#include "util/VokUtils.h"

// The text shows two units at most: 3661 gives "1h 1m " and drops its second. With the last
// argument true a begun minute counts whole and may carry into the hour: 3599 is 59m 59s, so it
// becomes 1 hour and 0 minutes.
TEST(VokTool, Durations) {
    const struct {
        int seconds;
        const char* text;
        int hours, minutes, ceilHours, ceilMinutes;
    } cases[] = {{0, "0s", 0, 0, 0, 0}, {59, "59s", 0, 0, 0, 1}, {61, "1m 1s", 0, 1, 0, 2}, {3599, "59m 59s", 0, 59, 1, 0},
        {3600, "1h ", 1, 0, 1, 0}, {3601, "1h 1s", 1, 0, 1, 1}, {3661, "1h 1m ", 1, 1, 1, 2}, {-10, "", 0, 0, 0, 0}};
    for (auto& c : cases) {
        int hours, minutes;
        EXPECT_EQ(VokTool::IntToTime(c.seconds), c.text);
        VokTool::SecondsToTime(c.seconds, hours, minutes, false);
        EXPECT_EQ(std::pair(hours, minutes), std::pair(c.hours, c.minutes)) << c.seconds;
        VokTool::SecondsToTime(c.seconds, hours, minutes, true);
        EXPECT_EQ(std::pair(hours, minutes), std::pair(c.ceilHours, c.ceilMinutes)) << c.seconds;
    }
}

TEST(VokTool, TextsFlagsAndPages) {
    EXPECT_EQ(VokTool::FillZero(7, 3), "007");
    // The padding goes before the sign, as the text "-5" is filled up to three characters.
    EXPECT_EQ(VokTool::FillZero(-5, 3), "0-5");
    EXPECT_EQ(VokTool::RemoveRichTags("<color=#FF0000>Red</color> <b>x</b>"), "Red x");
    EXPECT_EQ(VokTool::RemoveRichTags("<size=3>two words</size>"), "<size=3>two words</size>");
    // Bits count from 1: 5 is 101 in binary, so bits 1 and 3 are set and bit 2 is not.
    EXPECT_TRUE(VokTool::BitCheck(5, 3) && !VokTool::BitCheck(5, 2));
    // Position 33 wraps round to the first bit of a 32-bit number.
    EXPECT_EQ(VokTool::BitAdd(0, 33), 1);
    EXPECT_TRUE(VokTool::IsValueInMask(6, 0) && !VokTool::IsValueInMask(6, 3));
    EXPECT_EQ(VokTool::RandomRange(0, 1000000, 42), VokTool::RandomRange(0, 1000000, 42));
    List<int> numbers;
    for (int i = 0; i < 25; ++i) numbers.Add(i);
    // Pages count from 0, so page 2 starts at index 20 and the 25 numbers leave five for it.
    EXPECT_EQ(VokTool::GetListFromPage(numbers, 2, 10), (List<int>{20, 21, 22, 23, 24}));
    EXPECT_TRUE(VokTool::GetListFromPage(numbers, 3, 10).IsEmpty());
    EXPECT_EQ(VokTool::GetListFromPage(numbers, -1, 10).Count(), 10);
    // Asking for more than there is gives every number exactly once, in some order.
    EXPECT_EQ(VokTool::GetRandomValuesFromList(numbers, 99).Sort(), numbers);
}

TEST(VokTool, ObjectsOnAndOff) {
    auto root = New<Entity>("A");
    auto child = New<Entity>("B", root), last = New<Entity>("C", child);
    for (auto& object : {root, child, last}) object->SetActive(false);
    VokTool::SetActive(root, true);
    // All three were switched off one by one, so this holds only if SetActive reaches every
    // descendant.
    EXPECT_TRUE(last->IsActiveInScene());
    EXPECT_EQ(VokTool::GetHierarchy(last), "A\\B\\C");
    EXPECT_EQ(VokTool::GetUIHierarchy(last, root), "B/C");
    EXPECT_TRUE(VokTool::IsChild(root, root) && VokTool::IsChild(root, last) && !VokTool::IsChild(last, root));
    VokTool::CleanChildren(root);
    EXPECT_EQ(root->ChildCount(), 0);
    // The children leave their parent at once but live until the frame has stepped.
    EXPECT_TRUE(child);
    Frame::Step();
    EXPECT_FALSE(child);
}

TEST(JsonUtil, PairsAndComplaints) {
    const HeardLog log{"this is no valid JSON"};
    using Pairs = CustomDictionaryConverter<string, int>;
    const Dictionary<string, int> map{{"a", 1}, {"b", 2}};
    EXPECT_EQ(JsonUtil::ToJson(map), R"({"a":1,"b":2})");
    EXPECT_EQ(Pairs::WriteJson(map), R"([{"Key":"a","Value":1},{"Key":"b","Value":2}])");
    EXPECT_EQ(Pairs::ReadJson(Pairs::WriteJson(map)), map);
    EXPECT_THROW(Pairs::ReadJson(R"([{"Key":"a","Value":1},{"Key":"a","Value":2}])"), Error);
    // The extra parentheses keep the comma between the template arguments from splitting the
    // macro's arguments.
    EXPECT_THROW((JsonUtil::FromJson<Dictionary<string, int>>("{\"a\":")), Error);
}

TEST(VokTool, CommandsMaySayMuchOnEitherStream) {
    const HeardLog log{"CMD 执行出错: nobody"};
    List<string> lines;
    // Each of the 20000 lines has 10 digits and a line break, 220000 bytes together. That is more
    // than a pipe usually holds, so a runner that read one stream to its end before the other
    // would hang.
    const string much = "for i in $(seq 20000); do echo 0123456789 >&2; done; echo ' first'; printf second";
    const auto [output, errors] = VokTool::ProcessCommandWithRealtimeOutput(
        "sh", {"-c", much}, {nullptr, [&](string line) { lines.Add(line); }}, {}, "/tmp");
    // The returned output is trimmed at both ends, while the callback below gets " first" with its
    // space, and also the last line, which has no line break.
    EXPECT_EQ(output, "first\nsecond");
    EXPECT_EQ(errors.size(), 20000u * 11 - 1);
    EXPECT_EQ(Join(lines, "|"), " first|second");
    EXPECT_EQ(
        VokTool::ProcessCommandWithOutput("printf", {"%s", "潮栖岛; echo $HOME"}), "潮栖岛; echo $HOME");    // no shell reads it
    // These octal bytes, B3 and B1, are not valid UTF-8; the expected text is what they mean in
    // GBK.
    EXPECT_EQ(VokTool::ProcessCommandWithOutput("printf", {"\\263\\261"}), "潮");
    EXPECT_EQ(VokTool::ProcessCommandWithOutput("sh", {"-c", "echo here; echo 'svn: warning: old' >&2"}), "here");
    EXPECT_EQ(VokTool::ProcessCommandWithOutput("sh", {"-c", "pwd; echo nobody >&2"}, "/"), "/");
    EXPECT_THROW(VokTool::ProcessCommandWithOutput("no_such_program", {}), Error);
}

TEST(VokTool, ScreensAreFullByTheirShape) {
    // The longer side is divided by the shorter, so turning the screen changes nothing: 2340 /
    // 1080 is about 2.17 and 1920 / 1080 about 1.78, on either side of the limit 1.86.
    for (auto& [size, isFull] : {std::pair(Vector2(2340, 1080), true), {{1080, 2340}, true}, {{1920, 1080}, false}})
        EXPECT_EQ(VokUtils::IsFullDisplay(size), isFull);
    EXPECT_FALSE(VokUtils::IsIPhoneX());
}
