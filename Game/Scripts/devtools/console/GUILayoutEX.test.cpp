/*
 * Draws a panel through a ConsolePart of its own, presses buttons by name with ConsoleHand and
 * checks which names Console::Find() still knows. Two shorter tests cover VokDebugger's figures
 * and a layout component that copies sizes.
 */
#include "devtools/console/GUILayoutEX.h"
#include <gtest/gtest.h>
#include <imgui.h>
#include "Tests/ConsoleHand.h"
#include "Tests/HeardLog.h"
#include "devtools/console/VokDebugger.h"
#include "ui/LayoutSizeFollows.h"
#include "ui/RectTransform.h"

// While this is empty the panel isn't drawn, so other tests don't see it.
static PerGame<std::function<void()>> drawPanel;
static const ConsolePart panelPart([] { return bool(drawPanel.Get()); }, [] {
    if (Console::Begin("panel", {100, 100, 900, 800})) drawPanel.Get()();
    ImGui::End();
});

static string Seen(const List<string>& names) {
    return Join(names.Where([](auto& name) { return bool(Console::Find(name)); }), " ");
}

TEST(GUILayoutEX, OpensOneThingAtATime) {
    const List<string> sizes{"a", "b", "c", "d", "e"};
    int chosen = 1;
    auto group = New<GUIContentGroup>();
    group->AddItem("size", {nullptr, [&] { chosen = GUILayoutEX::Popup(chosen, sizes); }});
    group->AddItem("cells", {nullptr, [] { GUILayoutEX::GridGUIShow(3, 7, [](int cell) { Console::Button(Text(cell)); }); }});
    drawPanel = [&] { group->OnGUI(); };
    Frame::Step();
    EXPECT_EQ(Seen(sizes), "");
    ConsoleHand::Press("size");
    // The closed drop-down shows its current choice, index 1. Pressing that opens it, and the next
    // press both chooses and closes.
    EXPECT_EQ(Seen(sizes), "b");
    ConsoleHand::Press("b");
    EXPECT_EQ(Seen(sizes), "a b c d e");
    EXPECT_EQ(Console::Find("a")->y, Console::Find("d")->y);
    // Heights count from the bottom, so the fifth choice in the second row has the smaller y.
    EXPECT_GT(Console::Find("a")->y, Console::Find("e")->y) << "four in a row";
    ConsoleHand::Press("e");
    EXPECT_EQ(Seen(sizes), "e");
    EXPECT_EQ(chosen, 4);
    ConsoleHand::Press("cells");
    EXPECT_EQ(Seen(sizes), "");
    // Seven cells are numbered 0 to 6. In rows of three, 0, 3 and 6 begin a row, hence the equal x
    // below.
    EXPECT_EQ(Seen({"0", "6", "7"}), "0 6");
    EXPECT_EQ(Console::Find("0")->x, Console::Find("6")->x);
    ConsoleHand::Press("cells");
    EXPECT_EQ(Seen({"0"}), "");

    const HeardLog log{"Popup err:-1"};
    drawPanel = [&] {
        // Skips to a slot that the sections above haven't used, so the list of slots has to grow
        // by more than one.
        GUILayoutEX::PopupIndex = 3;
        GUILayoutEX::Popup(-1, sizes);
    };
    Frame::Step();
    EXPECT_EQ(Seen(sizes), "");
    // The function holds references to locals of this test and must be gone before they are.
    drawPanel = nullptr;
    Frame::Step();
}

TEST(VokDebugger, CountsFrames) {
    // 59 / 1.02 is about 57.8; the fraction is cut off, not rounded.
    EXPECT_EQ(VokDebugger::FrameRate(59, 1.02), 57);
    // A sole level is both the lowest and the highest, and is called the lowest.
    EXPECT_EQ(VokDebugger::QualityText(0, {"Low"}), "Low [最低]");
    EXPECT_EQ(VokDebugger::QualityText(2, {"Low", "Medium", "High"}), "High [最高]");
}

TEST(LayoutSizeFollows, TakesWhatItIsTold) {
    auto own = New<Entity>("own"), other = New<Entity>("other");
    RectTransform::Of(own)->Size({10, 20});
    auto follows = own->AddComponent<LayoutSizeFollows>();
    follows->owner = own->rect;
    Frame::Step();
    EXPECT_EQ(own->rect->Size(), Vector2(10, 20));
    RectTransform::Of(other)->Size({30, 40});
    follows->follow = other->rect;
    // Width stays at its own 10 while height takes the other's 40.
    follows->followWidth = false;
    Frame::Step();
    EXPECT_EQ(own->rect->Size(), Vector2(10, 40));
}
