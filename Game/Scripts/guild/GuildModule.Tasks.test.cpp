/*
 * Runs the weekly guild tasks through their course and checks the window that tells of a changed
 * league. The fixture begins a new week before each of its tests; ids then move from the free list
 * to the ongoing ones, are marked as paid in the disk record or given back, and another refresh
 * shows what the week's end leaves behind. The league test needs only a guild in the record, a
 * rank from before and the flag that a tip is due.
 */
#include "config/guild/GuildCfg.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "guild/GuildTaskDiskData.h"
#include "guild/season/GuildRankTipWindow.h"
#include "ui/LocalizationLabel.h"
#include <gtest/gtest.h>

namespace {
struct GuildTasks : testing::Test, ModuleControl {
    GuildTasks() { GuildModule->RefreshGuildTaskEvent(); }
    static string Free(int place) { return GuildModule->GetCanAcceptGuildTasks()[place]; }
    // Can be called again and again because accepting takes the id off the free list, so place 0
    // holds another task next time.
    static string Take() {
        const string id = Free(0);
        GuildModule->AcceptGuildTask(id);
        return id;
    }
    static Ref<GuildTaskDiskData> Record() { return BaseModule::GuildTaskDiskData(); }
};
}    // namespace

TEST_F(GuildTasks, AreThreeAtATimeAndEightAWeek) {
    for (int done = 0; done < 8; ++done) {
        EXPECT_TRUE(GuildModule->IsCanAcceptGuildTask()) << done;
        // Marked as paid at once, so the limit of three unpaid tasks stays out of the way and the
        // loop meets only the eight of the week.
        Record()->SetTaskReward(Take());
    }
    EXPECT_FALSE(GuildModule->IsCanAcceptGuildTask()) << "the week is full";
    GuildModule->EndReceiveGuildTask(GuildModule->GetOngoingGuildTasks().Keys()[0]);
    EXPECT_EQ(GuildModule->GetOngoingGuildTasks().Count(), 8) << "what is paid can't be done again";
    GuildModule->RefreshGuildTaskEvent();
    // Three unpaid ones fill the other limit, though only 3 of the week's 8 are used.
    for (int i = 0; i < 3; ++i) Take();
    EXPECT_FALSE(GuildModule->IsCanAcceptGuildTask());
}

TEST_F(GuildTasks, BeginAfreshWhenTheyComeAgain) {
    const string first = Take(), second = Take();
    // Both get progress: the first loses it by being given back and taken again, the second by the
    // new week.
    for (auto& id : {first, second}) GuildModule->SaveTaskData_Int(id, 1000);
    EXPECT_TRUE(GuildModule->IsCompleteGuildTask(first));
    GuildModule->EndReceiveGuildTask(first);
    // What is given back goes to the end of the list, behind the tasks he hasn't touched.
    EXPECT_EQ(GuildModule->GetCanAcceptGuildTasks().Last(), first);
    GuildModule->AcceptGuildTask(first);
    EXPECT_FALSE(GuildModule->IsCompleteGuildTask(first));

    GuildModule->RefreshGuildTaskEvent();
    EXPECT_EQ(GuildModule->GetCanAcceptGuildTasks().Count(), 9);
    EXPECT_EQ(GuildModule->GetRuningTaskEventList().Count(), 0) << "a week later";
    EXPECT_EQ(GuildModule->GetTaskData_Int(second), 0);
}

TEST(GuildLeague, IsToldWhenItHasChanged) {
    const auto guild = New<GuildItemInfo>();
    BaseModule::GuildData()->UpdateGuildInfo(guild);
    const struct {
        RankType before, now;
        const char *words, *name;
        bool rises, falls;
    } cases[] = {
        {RankType::Bronze, RankType::Silver, "您的公会评级已提升！", "浪花", true, false},
        {RankType::None, RankType::Bronze, "您保持住了公会评级，", "沙滩", false, false},
        {RankType::Bronze, RankType::None, "您保持住了公会评级，", "沙滩", false, false},
        {RankType::Diamond, RankType::Platinum, "您的公会评级已下降，", "海风", false, true},
    };
    // A step from or to None counts as no change, so neither arrow shows, and None bears the same
    // name as Bronze.
    for (auto& [before, now, words, name, rises, falls] : cases) {
        guild->guildRankType = now;
        ModuleControl::GuildModule->SetNeedShowRankTip(true, before);
        ModuleControl::GuildModule->CheckShowRankTipWindow();
        const auto window = GuildRankTipWindow::Instance()->Asset();
        const auto text = [&](const char* label) {
            return window->Find(label)->GetComponent<LocalizationLabel>()->CurrentText();
        };
        EXPECT_TRUE(text("descLabel").starts_with(words)) << text("descLabel");
        EXPECT_EQ(text("rankTypeLabel"), name);
        EXPECT_EQ(window->Find("riseTipObj")->IsActive(), rises) << name;
        EXPECT_EQ(window->Find("fallTipObj")->IsActive(), falls) << name;
        GuildRankTipWindow::Instance()->Close();
        ModuleControl::GuildModule->CheckShowRankTipWindow();
        EXPECT_FALSE(GuildRankTipWindow::Instance()->IsOpen()) << "once";
    }
}

/// An older game may begin the week, which doesn't know all of them.
TEST_F(GuildTasks, OfANewerGameEndWithTheWeekToo) {
    // Put straight into the record, since the refresh must clear what stands there and not just
    // the tasks it knows.
    Record()->AddRuningTaskEvent("tomorrow");
    Record()->SaveTaskData_Int("tomorrow", 7);
    GuildModule->RefreshGuildTaskEvent();
    EXPECT_FALSE(Record()->HasRuningTaskEvent("tomorrow"));
    EXPECT_EQ(Record()->GetTaskData_Int("tomorrow"), 0);
}
