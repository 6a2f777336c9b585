/*
 * Checks the list, number, string, text and dictionary helpers, mostly with small tables of input
 * and wanted result. The cases lean on the edges: indexes out of range, missing weights, empty
 * text, zero durations and bytes in other encodings.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "localization/LocalizationManager.h"
#include "util/DictionaryEx.h"
#include "util/FloatEx.h"
#include "util/GameUtils.h"
#include "util/ListEx.h"
#include "util/StringEx.h"
#include "util/TextUtil.h"

TEST(ListEx, PicksByWeight) {
    const HeardLog log{"索引为负或超出长度: 3/2"};
    const List<string> list{"a", "b", "c"};
    // The weights reach up to 2 for "a" and up to 5 for "b". The third is not given, so "c" takes
    // the rest up to 10.
    for (auto& [target, wanted] : {std::pair(0, "a"), {2, "a"}, {5, "b"}, {6, "c"}, {10, "c"}})
        EXPECT_EQ(ListEx::GetRandom(list, {nullptr, [target = target](int, int) { return target; }}, 10, {2, 3}), wanted)
            << target;
    // Here each item has its weight, and 7 lies beyond their sum of 2: nothing is picked.
    EXPECT_EQ(ListEx::GetRandom(List<string>{"a", "b"}, {nullptr, [](int, int) { return 7; }}, 10, {1, 1}), "");
    // Asking for 9 of 3 gives each item once; sorting takes out the chance in their order.
    auto drawn = ListEx::GetRandoms(list, 9);
    EXPECT_EQ(drawn.Sort(), list);
    EXPECT_EQ(ListEx::GetValueByIndexToCount(list, 1, 5), (List<string>{"b", "c"}));
    EXPECT_EQ(ListEx::GetJsonLog(List<Ref<Object>>{nullptr}), "{[null]}");
    EXPECT_EQ(ListEx::GetValueByIndex(list, 3), "");
}

TEST(FloatEx, Durations) {
    // At most the two largest units are shown, and a zero is not replaced by a smaller one: 86460
    // is a day and a minute, but shows only the day. With byHour, 125 seconds already show as one
    // hour.
    auto two = [](float seconds, bool byHour = false) {
        return FloatEx::GetTimeStringLimitFirstOfTwo(seconds, "天", "时", "分", "秒", byHour);
    };
    const std::pair<string, const char*> cases[] = {{two(90061), "1天1时"}, {two(86460), "1天"}, {two(3720), "1时2分"},
        {two(125), "2分5秒"}, {two(59.9f), "59秒"}, {two(0), "0秒"}, {two(125, true), "1时"},
        {FloatEx::GetTimeStringAuto(90061, "天", "时", "分", "秒"), "01天01时01分01秒"},
        {FloatEx::GetTimeStringAuto(0.5f, "天", "时", "分", "秒"), ""},
        {FloatEx::GetTimeStringH(360000, "时", "分"), "100时00分"}, {DoubleEx::GetTimeStringM(3725, "分", "秒"), "62分5秒"},
        {FloatEx::ToDisplayString(2.1256f), "2.13"}, {FloatEx::ToDisplayString(2.001f), "2"},
        {FloatEx::ToDisplayString(3.7f, true), "3"}};
    for (auto& [given, wanted] : cases) EXPECT_EQ(given, wanted);
}

TEST(FloatEx, BringsItsOwnWordsInTheLanguageShown) {
    auto texts = LocalizationManager::Instance();
    texts->Init(LanguageId::Chinese, LanguageId::None, LanguageId::English);
    // The caller gives only the words for day and hour; the one for minutes comes from the
    // language shown.
    EXPECT_EQ(FloatEx::GetTimeStringLimitFirstOfTwoByHour(3720, "天", "时"), "1时2分");
    texts->ChangeLanguage(LanguageId::English);
    EXPECT_EQ(FloatEx::GetTimeStringLimitFirstOfTwoByHour(3720, "d ", "h "), "1h 2m");
    // The manager comes from Instance(), so another language would carry over into later tests.
    texts->ChangeLanguage(LanguageId::Chinese);
}

TEST(StringEx, ReadsAndCuts) {
    // ToInt answers -1 for what is no number. SubstringByLength counts letters, not bytes, and
    // adds the ending only when it cuts.
    const std::pair<string, const char*> cases[] = {{Text(StringEx::ToInt(" +12 ")), "12"}, {Text(StringEx::ToInt("abc")), "-1"},
        {Text(StringEx::ToInt("")), "-1"}, {StringEx::GetDateTimeByStamp("0").ToText(), "1970-01-01 00:00:00"},
        {StringEx::SubstringByLength("小岛风平", 3, "~"), "小岛风~"}, {StringEx::SubstringByLength("abc", 3, "~"), "abc"},
        {StringEx::GetRemoveIndexOf("a.b.c", '.'), "a"}, {StringEx::GetRemoveIndexOf("abc", '.'), "abc"},
        {StringEx::GetRemoveLastPreLastIndexOf("a/b/c", "/"), "c"}, {StringEx::GetFileLastPath("a\\b/c.txt"), "a\\b"}};
    for (auto& [given, wanted] : cases) EXPECT_EQ(given, wanted);
}

TEST(GameUtils, WrapsAndScales) {
    const HeardLog log{"不存在该颜色"};
    EXPECT_EQ(GameUtils::LoopIndex(-1, 5), 4);
    // For floats the upper end itself stays as it is and doesn't wrap to 0.
    EXPECT_EQ(GameUtils::LoopIndex(5.0f, 5.0f), 5);
    EXPECT_EQ(GameUtils::LoopIndex(5, 1, 3), 3);
    EXPECT_EQ(GameUtils::LoopIndex(7, 0), 0);
    // 15 is halfway between 10 and 20, yet 25 is wanted and not 50: the scale is not linear.
    EXPECT_EQ(GameUtils::Remap(15, 10, 20, 0, 100), 25);
    EXPECT_THROW(GameUtils::ColorTool::GetCollectHeavy({Color(0.5f, 0.5f, 0.5f)}), Error);
}

TEST(TextUtil, KnowsEncodings) {
    EXPECT_EQ(TextUtil::GuessStreamEncoding("AB"), EncodingType::UTF8);
    // These two bytes are a letter in GBK but no valid UTF-8, as the second can't follow the first
    // there.
    EXPECT_EQ(TextUtil::GuessStreamEncoding("\xC4\xE3"), EncodingType::Unknown);
    EXPECT_EQ(TextUtil::Decode("\xC4\xE3\xBA\xC3", EncodingType::GBK), "你好");
    // The length is given because the text holds a zero byte. The mark FF FE at its start wins
    // over the GBK asked for.
    EXPECT_EQ(TextUtil::Decode(string_view("\xFF\xFE"
                                           "a\0",
                                   4),
                  EncodingType::GBK),
        "a");
}

TEST(DictionaryEx, CheckListTellsWhoCameAndWent) {
    struct Mark : Component {};
    auto a = New<Entity>("a"), b = New<Entity>("b");
    a->AddComponent<Mark>();
    b->AddComponent<Mark>();
    DictionaryCheckList<Mark> seen;
    string told;
    seen.onCheckListChange = {nullptr,
        [&](Ref<Mark> mark, DictionaryCheckType type) { told += mark->Name() + (type == DictionaryCheckType::Add ? "+" : "-"); }};
    // The doubled object is told once. In the next call it is missing, so it is told as gone,
    // while the other one stays silent.
    seen.CheckList(List<Ref<Entity>>{a, a, b});
    seen.CheckList(List<Ref<Entity>>{b});
    EXPECT_EQ(told, "a+b+a-");
}
