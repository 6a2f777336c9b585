/*
 * Checks text all the way from tags to pixels. The first two tests call Shape and Flow directly: a
 * table of texts goes in, and letters or line ends are compared. The others share a fixture with
 * one SdfText on a Canvas at 1280 x 720 and read what it gives back as quads in a DrawList,
 * character boxes, corners or a picture of the screen. Tests of typing and motion move time on
 * with Frame::Step and Frame::Run before they look. One test narrows the shared page limit and
 * must put it back.
 */
#include "text/TextBlock.h"
#include "Tests/HeardLog.h"
#include "graphics/Screen.h"
#include "text/TextMotion.h"
#include "text/Typer.h"
#include "ui/Canvas.h"
#include <gtest/gtest.h>

static string Shown(const ShapedText& text) {
    std::u32string shown;
    for (auto& letter : text.letters) shown += letter.code;
    return FromCharacters(shown);
}

TEST(Text, TagsChangeLettersAndVanish) {
    struct Case {
        const char* text;
        const char* shown;
        const char* color;
        float size;
    };
    // Colour and size are those of the first letter only. At the default size of 32, 50% gives 16
    // and +8 gives 40. An unknown tag such as item stays in the text.
    for (auto& [text, shown, color, size] :
        {Case{"<color=#ff0000>红</color>色", "红色", "#FF0000", 32}, {"<COLOR=\"green\">绿</color>", "绿", "#008000", 32},
            {"<size=50%>小</size>", "小", "", 16}, {"<size=+8>大</size>", "大", "", 40}, {"<nobr><b>粗</b></nobr>", "粗", "", 32},
            {"一<br>二", "一\n二", "", 32}, {"1 < 2 > 0", "1 < 2 > 0", "", 32},
            {"<item=5>它</item>", "<item=5>它</item>", "", 32}, {"<noparse><b></noparse>", "<b>", "", 32}, {"<", "<", "", 32},
            {"<color=red>a<size=20>b</color>c", "abc", "#FF0000", 32}, {"\xE5\xA5", "\xEF\xBF\xBD", "", 32}}) {
        const auto shaped = Shape({.text = text});
        if (text[0] != '\xE5') EXPECT_EQ(Shown(shaped), shown) << text;
        ASSERT_FALSE(shaped.letters.empty()) << text;
        auto& first = shaped.letters[0];
        EXPECT_EQ(first.color ? ToUpper(first.color->ToHex()).substr(0, 7) : "", color) << text;
        EXPECT_FLOAT_EQ(first.size, size) << text;
    }
}

TEST(Text, LinesBreakWhereReadersExpectIt) {
    struct Case {
        const char* text;
        float width;
        TextAlign align;
        const char* lines;
    };
    // Widths are counted in letters of 32: in the first row seven fit into 224, but the comma
    // would be the eighth, and since it may not begin a line, 到 goes down with it.
    for (auto& [text, width, align, lines] :
        {Case{"清晨最容易钓到，烤着吃", 7 * 32, TextAlign::Left, "清晨最容易钓|到，烤着吃"},    // no comma begins a line
            {"他说“你好”", 3 * 32, TextAlign::Left, "他说|“你|好”"},
            {"hello little town", 190, TextAlign::Left, "hello little |town"},
            {"abcdefghijklmnop", 100, TextAlign::Left, "abcde|fghijkl|mnop"}, {"一\\n二\n", 100, TextAlign::Left, "一\n|二\n|"},
            {"清晨最容易钓到，烤着吃很香。", 300, TextAlign::Middle, "清晨最容易钓到，|烤着吃很香。"},
            {"做三样东西，炉子织机都行。", 11 * 32, TextAlign::Left, "做三样东西，|炉子织机都行。"},
            {"盖一座博物馆，给很久以前的海住。", 15 * 32, TextAlign::Left, "盖一座博物馆，给很久以前|的海住。"},
            {"Watermelon pie", 220, TextAlign::Left, "Watermelon |pie"},    // words stay whole
            {"Take a pie to us", 190, TextAlign::Left, "Take a pie |to us"}}) {
        const auto shaped = Shape({.text = text});
        const auto block = Flow(shaped, {.width = width, .align = align});
        string found;
        for (size_t i = 0; i < shaped.letters.size(); ++i) {
            if (i > 0 && block.lineOf[i] != block.lineOf[i - 1]) found += "|";
            found += FromCharacters(std::u32string(1, shaped.letters[i].code));
        }
        // After a final break stands one more line without letters; no letter carries its number,
        // so the bar is added here.
        if (block.lines.back().count == 0) found += "|";
        EXPECT_EQ(found, lines);
    }
}

struct LabelTest : testing::Test {
    void SetUp() override {
        Screen::SetSize(1280, 720);
        auto root = New<Entity>("canvas");
        root->AddComponent<CanvasScaler>();
        root->AddComponent<Canvas>();
        label = New<Entity>("label", root)->AddComponent<SdfText>();
        label->Rectangle()->Size({400, 60});
        Frame::Step();
    }
    Ref<SdfText> label;
};

TEST_F(LabelTest, LettersMeetThePixels) {
    label->text = "好友 Ave 32";
    // A place off the pixel grid, so that whole corners below can only come from rounding in Draw.
    label->Rectangle()->AnchoredPosition({13.37f, -7.7f});
    DrawList list;
    Brush brush;
    brush.matrix = label->entity->Matrix();
    brush.pixels = 2.0f / 3;
    label->Draw(list, brush);
    ASSERT_EQ(list.quads.size(), 7u);
    for (size_t i = 0; i < list.quads.size(); ++i)
        for (auto& corner : list.quads[i].corners) {
            EXPECT_NEAR(corner.position.x, std::round(corner.position.x), 1e-3f);
            EXPECT_NEAR(corner.position.y, std::round(corner.position.y), 1e-3f);
        }
    for (size_t i = 0; i < list.places.size(); ++i)    // one texel for one pixel
        EXPECT_NEAR(
            list.quads[i].corners[2].position.x - list.quads[i].corners[0].position.x, float(list.places[i]->width), 1e-3f);
}

TEST_F(LabelTest, TwoDashesAreOneLine) {
    label->text = "去——吧";
    DrawList list;
    label->Draw(list, Brush());
    // Shape marks the second dash as merged into the first, so four characters give three quads.
    EXPECT_EQ(list.quads.size(), 3u);
}

TEST_F(LabelTest, EveryCharacterHasItsBox) {
    label->text = "<b>小麦</b>+1  <link=\"https://x.y\">看</link>";
    auto& all = label->Characters();
    // Tags take no place in this list: 小 and 麦 are 0 and 1, the plus sign is 2. Its index still
    // counts the bytes of the text with its tags.
    auto* plus = &all[2];
    EXPECT_EQ(plus->code, U'+');
    EXPECT_EQ(plus->index, int(label->text.find('+')));
    EXPECT_NEAR(plus->bottomLeft.x - all[0].bottomLeft.x, 64, 0.1f);
    EXPECT_FALSE(all[4].isVisible);
    const Vector2 onLink(label->entity->ToWorld(Vector3((all.Last().bottomLeft + all.Last().topRight) / 2.0f, 0)));
    EXPECT_EQ(label->LinkAt(onLink), 0);
    EXPECT_EQ(label->Links()[0].id, "https://x.y");
    EXPECT_EQ(label->LinkAt(onLink - Vector2(60, 0)), -1);

    auto& corners = label->Vertices();
    for (int i = 0; i < 4; ++i) corners[size_t(plus->firstVertex + i)].position.y += 9;
    label->Upload();
    DrawList moved, rest;
    Brush brush;
    label->Draw(moved, brush);
    label->text += " ";    // a new text begins anew
    label->Draw(rest, brush);
    EXPECT_NEAR(moved.quads[2].corners[0].position.y - rest.quads[2].corners[0].position.y, 9, 0.6f);
}

TEST_F(LabelTest, LongTextsShrinkBeforeTheyWrap) {
    label->size = 36;
    label->shrink = true;
    label->text = "一二三四五六七八九十一二三";    // 13 x 36 = 468
    label->Characters();
    EXPECT_NEAR(label->Characters().Last().bottomRight.x - label->Characters()[0].bottomLeft.x, 400, 0.5f);
    label->text += "四五六七八九十";    // 20 x 28 = 560: two lines, where there is room
    // Two lines at 28 need 2 x 28 x 1.4 = 78.4 in height with the default line height of FlowWish:
    // 60 cannot hold them, 90 can.
    EXPECT_EQ(label->Characters().Last().line, 0);
    label->Rectangle()->Size({400, 90});
    EXPECT_EQ(label->Characters().Last().line, 1);
}

TEST_F(LabelTest, LettersThatCannotBeShownComeLater) {
    const HeardLog log{"picture pages are full"};
    DrawList list;
    label->text = "\uE123麦\uE123";    // a box stands for what no font has
    label->Draw(list, {});
    EXPECT_EQ(list.quads.size(), 3u);
    EXPECT_LE(log.Count("no font has the character"), 1);

    // The limit is set to the pages there are, so no new one can open. Squares from large to small
    // then fill the gaps until Add gives nothing, and the references in full keep the places
    // taken.
    const int before = std::exchange(Pages::most, Pages::Count());
    std::vector<Ref<PagePlace>> full;
    for (int size : {500, 60, 1})
        while (auto place = Pages::Add(Picture(size, size), Pages::Glyph)) full.push_back(place);
    label->text = "鱼";
    DrawList none;
    label->Draw(none, {});
    EXPECT_TRUE(none.IsEmpty());
    EXPECT_TRUE(none.IsWaiting());
    // Giving up the places and restoring the limit makes room for the letter; the limit is shared,
    // so a later test would inherit it.
    full.clear();
    Pages::most = before;
    Frame::Run(5);
    DrawList found;
    label->Draw(found, {});
    EXPECT_EQ(found.quads.size(), 1u);
}

/// Drawn again, they are as sharp as before: 1280 x 720 shows two thirds of a unit.
TEST_F(LabelTest, LettersSurviveALostDevice) {
    label->text = "好友 32";
    Frame::Step();
    const auto before = Screen::Capture().pixels;
    Screen::LoseDevice();
    Frame::Step();
    EXPECT_TRUE(Screen::Capture().pixels == before);
    label->text = "";
    Frame::Step();
    // A changed picture proves that the capture sees the letters, so the match above was not one
    // of two empty screens.
    EXPECT_FALSE(Screen::Capture().pixels == before);
}

TEST_F(LabelTest, TypingSkipsTags) {
    auto typer = label->entity->AddComponent<Typer>();
    int ends = 0;
    typer->onPlayEnd += {nullptr, [&ends] { ++ends; }};
    typer->Skip();    // it rests: nothing
    typer->Type("<color=red>你好</color>呀", 0.1f);
    Frame::Run(0.25f);
    EXPECT_EQ(label->shown, 2);
    EXPECT_EQ(ends, 0);
    typer->speed = 100;
    Frame::Run(0.1f);
    // -1 stands for all letters: the text has run to its end, the first of the two ends counted
    // below. Skipping brings the second, and skipping once more at rest adds none.
    EXPECT_EQ(label->shown, -1);
    typer->speed = 1;
    typer->Type("再来一次");
    typer->Skip();
    typer->Skip();
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(TagReader::Symbols("a<b>好"), (List<string>{"a", "<b>", "好"}));
}

TEST_F(LabelTest, LettersComeInOneAfterAnother) {
    label->text = "上钩了";
    for (auto* tag : {"Other", "HookedTip"}) {
        auto motion = label->entity->AddComponent<TextMotion>();
        motion->tag = tag;
        motion->playsAtOnce = false;
    }
    const auto rest = label->Vertices();
    TextMotion::RestartTagged(label->entity, "HookedTip");
    Frame::Run(0.2f);
    // Four corners a letter, so 8 is the first corner of the third letter.
    EXPECT_LT(label->Vertices()[8].position.y, label->Vertices()[0].position.y);    // the last one is still on its way
    EXPECT_LT(label->Vertices()[8].color.a, 1);
    Frame::Run(0.5f);
    EXPECT_EQ(label->Vertices()[8].position, rest[8].position);

    // After 1,209,600 seconds a float clock moves in steps of 0.125, so frames of 1/60 would be
    // lost in it. The loop below finds out whether the motion still goes on.
    Frame::Step(14 * 86400.0f);    // the game stays open for two weeks
    TextMotion::RestartTagged(label->entity, "HookedTip");
    // Runs until the letter is within one unit of its rest. The assertion also ends the loop if
    // the letter stands still.
    for (float last = -1e9f, now; last < rest[0].position.y - 1; last = now) {
        Frame::Step(1 / 60.0f);
        now = label->Vertices()[0].position.y;
        ASSERT_GT(now, last) << "each frame brings it on";
    }
}
