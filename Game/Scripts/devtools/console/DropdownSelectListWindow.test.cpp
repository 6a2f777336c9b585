/*
 * Drives the list window and the console through their public methods, without drawing input:
 * columns are read from selectGroupData, and Frame::Step() lets a waiting choice run.
 */
#include "devtools/console/GameDebugUI.h"
#include <gtest/gtest.h>

static string PathsOf(const List<Ref<DropdownSelectData>>& entries) {
    return Join(entries.Select([](auto& entry) { return entry->path; }), " ");
}

TEST(Console, GroupsEntriesAndAsksBeforeDangerousOnes) {
    string done;
    auto page = New<DebugEntries>();
    auto add = [&](const char* path) { page->Add(path, {nullptr, [&done, path] { done += path; }}); };
    // Added first, so that its place at the end of the column comes from the sorting.
    page->Dangerous("X/W", {nullptr, [&done] { done += "boom"; }});
    // "A" is both an entry and the group of three others, and must appear once.
    for (auto* path : {"A/B/1", "A/B/2", "A", "A/C", "D"}) add(path);
    DropdownSelectListWindow::Show(page->all);
    auto& list = *DropdownSelectListWindow::Instance();
    EXPECT_EQ(PathsOf(list.selectGroupData[0]), "A D X");
    EXPECT_EQ(PathsOf(list.selectGroupData[1]), "B C");
    list.Select(1, 0);
    EXPECT_EQ(PathsOf(list.selectGroupData[2]), "1 2");
    list.Select(2, 1);
    list.Choose();
    EXPECT_EQ(done, "") << "the window closes first";
    Frame::Step();
    EXPECT_EQ(done, "A/B/2");

    DropdownSelectListWindow::Show(page->all);
    EXPECT_EQ(list.selected[2], 1) << "where he was last";
    list.Select(0, 2);
    // Column 1 holds "W", whose action has moved to the child below it, so Choose() finds nothing
    // to run.
    list.Select(1, 0);
    list.Choose();
    EXPECT_TRUE(list.IsOpen()) << "it has to be confirmed";
    list.Select(2, 0);
    list.Choose();
    Frame::Step();
    EXPECT_EQ(done, "A/B/2boom");
    EXPECT_EQ(list.chosen, "X/W/确定");
}

TEST(Console, ShortensPaths) {
    EXPECT_EQ(PathTool::Shortened({"A/B/C", "A/X/Y"}), (List<string>{"B/", "X/"}));
    // With no other path, no step tells anything apart: "P" and "Q" are dropped, and "R" stays as
    // the third in a row.
    EXPECT_EQ(PathTool::Shortened({"P/Q/R"}), (List<string>{"R"}));
}

TEST(Console, OpensAfterTenQuickClicks) {
    auto console = GameDebugUI::Instance();
    // No frame passes between the clicks, so they count as quick. The first sets the counter to 0
    // and the ninth brings it to 8, one short of Threshold.
    for (int click = 0; click < 9; ++click) console->ClickOpen();
    EXPECT_FALSE(GameDebugUI::IsActive());
    console->ClickOpen();
    EXPECT_TRUE(GameDebugUI::IsActive() && GameDebugUI::IsShowDebugKey());
    Frame::Run(1);
    // Once unlocked, a single click switches the keys, however long ago the last one was.
    console->ClickOpen();
    EXPECT_TRUE(GameDebugUI::IsActive() && !GameDebugUI::IsShowDebugKey());
}
