/*
 * Plays the season pass through its modules and checks experience, rewards, prices and the turn of
 * weeks and seasons. A test puts a state into the stored record or the bag, acts through
 * BattlePassModule or BattlePassTaskModule, and reads the outcome from getters, item counts or the
 * events gathered in heard. Time is the shared input: the fixture starts in the middle of a week,
 * and At moves the clock and then lets the modules notice it. Setting the clock alone leaves
 * season and week as they were.
 */
#include <gtest/gtest.h>
#include "config/settings/GlobalSettingCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "tasks/BattlePassDiskData.h"
#include "tasks/BattlePassModule.h"
#include "tasks/BattlePassTaskDiskData.h"
#include "tasks/BattlePassTaskModule.h"
#include "tasks/pass/BattlePassPurchaseWindow.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"

namespace {
constexpr auto Week = BattlePassDateType::Week, Season = BattlePassDateType::Season;

struct SeasonPass : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        Visitor::IsReady(true);
        At("2026-05-06 10:00");    // a Wednesday
        for (auto& name : {BattlePassEventName::OnLevelUp, BattlePassEventName::OnAddExp, BattlePassEventName::OnBuyPass,
                 BattlePassEventName::OnCollectReward})
            BattlePassModule->BattlePassEventCenter->AddListener(
                name, {nullptr, [this, name] { heard += string(name.text) + " "; }});
    }
    /// The player comes at this time.
    static void At(const char* time) {
        // The clock has to be set first, since the modules go by it while they start. The task
        // module checks the season and starts new tasks, and after that the week's refresh decides
        // whether BeginWeek is due.
        TimeModule->SetOverwriteTime(*DateTime::Parse(time));
        PeriodicRefreshModule->Init();
        BattlePassTaskModule->Init();
        PeriodicRefreshModule->CheckRefresh(PeriodicID::RefreshWeek, "", {nullptr, [] { BattlePassModule->BeginWeek(); }});
    }
    static Ref<BattlePassDiskData> Record() { return BaseModule::BattlePassDiskData(); }
    /// So many fields are harvested already.
    static void Harvested(const string& taskId, int count) { BattlePassTaskModule->SaveTaskData_Int(taskId, count); }
    string heard;
};
}

/// 100 experience a level, 20 levels
TEST_F(SeasonPass, ExperienceBringsLevels) {
    // A level is the sum divided by 100, plus 1: 280 gives 3 and 1900 gives 20, the last. What
    // goes beyond 1900 doesn't reach the week's count either: 1850 and 120 make 1900, so the week
    // gets 50, not 120. Season experience leaves the week's count at 0.
    struct {
        int before, gain;
        BattlePassDateType type;
        int after, level, week;
        const char* heard;
    } cases[] = {{30, 50, Week, 80, 1, 50, "OnAddExp "}, {30, 250, Season, 280, 3, 0, "OnLevelUp OnAddExp "},    // told once
        {1850, 120, Week, 1900, 20, 50, "OnLevelUp OnAddExp "}, {1900, 100, Week, 1900, 20, 0, "OnAddExp "}};
    for (auto& c : cases) {
        // passExpMap keeps a sum for each pass id, while weekExpMap is a single number; both are
        // set anew for each case.
        Record()->passExpMap[BattlePassModule->BattlePassId()] = c.before;
        Record()->weekExpMap = 0;
        heard.clear();
        BattlePassModule->AddExp(c.gain, c.type);
        EXPECT_EQ(BattlePassModule->GetSumExp(), c.after) << c.before;
        EXPECT_EQ(BattlePassModule->GetLevel(), c.level) << c.before;
        EXPECT_EQ(BattlePassModule->GetWeekExp(), c.week) << c.before;
        EXPECT_EQ(heard, c.heard) << c.before;
    }
}

TEST_F(SeasonPass, GiftsAreTakenOnceAndThePassOpensMore) {
    Record()->passExpMap[BattlePassModule->BattlePassId()] = 100;    // level 2
    // At level 2 BR01 is reached, but its index 1 needs a bought pass; BR03 is refused because its
    // level isn't reached.
    EXPECT_FALSE(BattlePassModule->IsRewardCanCollect("BR01", 1));
    EXPECT_FALSE(BattlePassModule->IsRewardCanCollect("BR03", 0));
    for (int i = 0; i < 2; ++i) BattlePassModule->CollectReward("BR02", 0);
    EXPECT_EQ(ItemModule->GetItemCount("5301"), 4);
    BattlePassModule->BuyAdvancedPass();
    for (int i = 0; i < 2; ++i) BattlePassModule->CollectAllRewards();
    EXPECT_EQ(ItemModule->GetItemCount("5301"), 9);    // and five of level 1
    EXPECT_EQ(ItemModule->GetItemCount("5105"), 2);
    EXPECT_FALSE(BattlePassModule->HasCanCollectRewards());

    Record()->passExpMap[BattlePassModule->BattlePassId()] =
        1900;    // all levels; the last one has a pavilion, and he has as many as he may
    // This fills the pavilions exactly to their limit, so BR20 can't bring another one and 20
    // AnimalStone come in its place.
    ItemModule->AddItem("9501", ItemModule->GetRoomFor("9501"));
    BattlePassModule->CollectReward("BR20", 1);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::AnimalStone), 20);
    BattlePassModule->CollectAllRewards();
    EXPECT_FALSE(BattlePassModule->HasCanCollectRewards());
}

TEST_F(SeasonPass, TheBetterPassesCostWhatTheyShow) {
    // Advanced costs 20 (36 to 16), and that is taken off the price of Top: 35 - 20 = 15, which
    // leaves 1. Buying either a second time changes nothing.
    EXPECT_EQ(BattlePassModule->GetBuyPassPrice(ItemId::BattlePass_Top), 35);
    ItemModule->AddItem(ItemId::BattlePassCurrency, 36);
    for (int i = 0; i < 2; ++i) BattlePassModule->BuyPass(ItemId::BattlePass_Advanced);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BattlePassCurrency), 16);
    EXPECT_EQ(BattlePassModule->GetBuyPassPrice(ItemId::BattlePass_Top), 15);
    for (int i = 0; i < 2; ++i) BattlePassModule->BuyPass(ItemId::BattlePass_Top);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BattlePassCurrency), 1);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BattlePass_Advanced), 1);
    EXPECT_EQ(BattlePassModule->GetLevel(), 6);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Diamond), 100);
    EXPECT_TRUE(PlayerModule->HasAvatarFrame("AF2"));

    ItemModule->AddItem(ItemId::Shell, BattlePassModule->GetLevelPrice(3));
    BattlePassModule->BuyLevels(3, {});
    EXPECT_EQ(BattlePassModule->GetLevel(), 9);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 0);
}

TEST_F(SeasonPass, PromisesOnlyWhatItBrings) {
    BattlePassPurchaseWindow::Instance()->Show();
    const auto view = BattlePassPurchaseWindow::Instance()->Asset()->FindComponent<BattlePassPurchaseTopView>(true);
    const auto lines = [&] {
        view->Refresh();
        return Join(view->topDescs->GetListAT().Select([](auto& line) { return line->textUI->CurrentText(); }), "; ");
    };
    EXPECT_EQ(lines(), "直升5级; 四周里经验多一成; 潮汐框，只有这里有");
    // The two changes add up: at the highest level the line about extra experience goes, and an
    // avatar frame that is already owned takes the last line away too.
    BaseModule::PlayerDiskData()->SetLevel(GlobalSettingCfg::Instance()->GetGlobalSettingData()->LevelMax);
    EXPECT_EQ(lines(), "直升5级; 潮汐框，只有这里有");
    PlayerModule->AddAvatarFrame("AF2");    // of an earlier season
    EXPECT_EQ(lines(), "直升5级");
}

/// The services can't tell that four o'clock has passed.
TEST_F(SeasonPass, NobodyBuysAPassThatEndsAtOnce) {
    ItemModule->AddItem(ItemId::BattlePassCurrency, 35);
    // Only the clock moves here, so the modules still hold the season that ended at 04:00. The
    // purchase must be refused although 35 is the full price; once At has brought the new season,
    // the same purchase goes through.
    TimeModule->SetOverwriteTime(*DateTime::Parse("2026-05-25 05:00"));
    BattlePassModule->BuyPass(ItemId::BattlePass_Top);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BattlePassCurrency), 35);
    At("2026-05-25 05:01");
    BattlePassModule->BuyPass(ItemId::BattlePass_Top);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BattlePassCurrency), 0);
}

/// Two tasks that are done at once: one question, and the experience that has no room goes
TEST_F(SeasonPass, AFullWeekAsksOnce) {
    // There is room for 20, less than the two tasks bring together. Nothing may be collected
    // before the answer, and afterwards the sum grows by just those 20.
    Record()->weekExpMap = BattlePassModule->MaxWeekExp() - 20;
    Harvested("BT01", 30);
    Harvested("BT02", 40);
    BattlePassTaskModule->CompleteBattlePassTaskEvents({"BT01", "BT02"});
    EXPECT_FALSE(BattlePassTaskModule->IsCollect("BT01"));
    AlertWindow::Instance()->OnConfirm();
    Frame::Run(0.5f);
    EXPECT_FALSE(AlertWindow::Instance()->IsOpen());
    EXPECT_TRUE(BattlePassTaskModule->IsCollect("BT01") && BattlePassTaskModule->IsCollect("BT02"));
    EXPECT_EQ(BattlePassModule->GetWeekExp(), BattlePassModule->MaxWeekExp());
    EXPECT_EQ(BattlePassModule->GetSumExp(), 20);
}

/// Also after a long absence, when a whole week's tasks are taken for him.
TEST_F(SeasonPass, SeveralTasksTellOfOneRise) {
    Harvested("BT01", 30);
    Harvested("BT02", 40);
    // BT01 alone then reaches 100 and level 2, and BT02 adds to that. Season is used so that the
    // week's room stays whole, and heard is cleared because this call may send events itself.
    BattlePassModule->AddExp(100 - BattlePassTaskCfg::RowOf("BT01")->Exp, Season);
    heard.clear();
    BattlePassTaskModule->CompleteBattlePassTaskEvents({"BT01", "BT02"});
    EXPECT_EQ(heard, "OnLevelUp OnAddExp ");
}

TEST_F(SeasonPass, WhatJustFitsIsTakenWithoutAQuestion) {
    Record()->weekExpMap = BattlePassModule->MaxWeekExp() - BattlePassTaskCfg::RowOf("BT01")->Exp;
    Harvested("BT01", 30);
    BattlePassTaskModule->CompleteBattlePassTaskEvents({"BT01"});
    EXPECT_TRUE(BattlePassTaskModule->IsCollect("BT01"));
    EXPECT_EQ(BattlePassModule->GetWeekExp(), BattlePassModule->MaxWeekExp());
}

TEST_F(SeasonPass, WeeksAndSeasonsBeginAnew) {
    const auto prepare = [] {
        // CollectTaskEventReward marks the tasks without adding experience, so the sums below come
        // from elsewhere. The check lets prepare run again in a later week, when BT13 is still
        // collected.
        for (auto* id : {"BT01", "BT13"})
            if (!BattlePassTaskModule->IsCollect(id)) BattlePassTaskModule->CollectTaskEventReward(id);
        Harvested("BT02", 7);
        Record()->weekExpMap = 50;
        Record()->rewardIndexMap["BR01"] = {0};
    };
    prepare();
    for (auto* time :
        {"2026-05-07 10:00", "2026-05-11 03:59", "2026-05-02 10:00"}) {    // the same week, or a clock that was put back
        At(time);
        EXPECT_TRUE(BattlePassTaskModule->IsCollect("BT01")) << time;
        EXPECT_EQ(BattlePassTaskModule->GetTaskData_Int("BT02"), 7) << time;
    }

    // A week turns on Monday at 04:00; one minute earlier BT01 was still collected. The turn
    // clears weekly tasks and the week's experience, but not the season's tasks or the rewards
    // taken.
    At("2026-05-11 04:00");
    EXPECT_EQ(BattlePassTaskModule->GetTaskEventState("BT01"), TaskEventState::Running);
    EXPECT_EQ(BattlePassTaskModule->GetTaskData_Int("BT02"), 0);
    EXPECT_TRUE(BattlePassTaskModule->IsCollect("BT13"));    // of the season
    EXPECT_EQ(BattlePassModule->GetWeekExp(), 0);
    EXPECT_TRUE(BattlePassModule->IsRewardCollected("BR01", 0));

    Harvested("BT01", 30);    // done, though nobody took it: it counts for its week
    At("2026-05-18 10:00");
    // The 50 come from BT01, taken for the player when the week turned. They go to the sum, while
    // the new week starts from 0.
    EXPECT_EQ(BattlePassModule->GetSumExp(), 50);
    EXPECT_EQ(BattlePassModule->GetWeekExp(), 0);
    EXPECT_EQ(BattlePassTaskModule->GetTaskEventState("BT01"), TaskEventState::Running);

    prepare();
    ItemModule->AddItem(ItemId::BattlePass_Advanced, 1);
    ObjectStateModule->SetUnlock(UnlockId::BattlePass, true);
    // The season turns at the same hour, and the rewards still open in the old one are given.
    // Index 0 of BR01 was taken, so the 5 of 5301 come from its index 1.
    At("2026-05-25 04:00");
    EXPECT_EQ(BattlePassTaskModule->GetTaskEventState("BT13"), TaskEventState::Running);
    EXPECT_EQ(BattlePassModule->GetSumExp(), 0);
    EXPECT_FALSE(BattlePassModule->IsRewardCollected("BR01", 0));
    EXPECT_FALSE(BattlePassModule->IsPassEffective());
    EXPECT_EQ(ItemModule->GetItemCount("5301"), 5) << "he hadn't come to take it";

    // The old season's record must still be there when the clock goes back, with its 50
    // experience, its pass and its rewards marked as taken.
    At("2026-05-20 10:00");    // only the clock was wrong
    EXPECT_TRUE(BattlePassModule->IsPassEffective());
    EXPECT_EQ(BattlePassModule->GetSumExp(), 50);
    BattlePassModule->CollectAllRewards();
    EXPECT_EQ(ItemModule->GetItemCount("5301"), 5) << "nothing comes twice";
}

/// Before there were several, one season lasted for ten years.
TEST_F(SeasonPass, AnOlderPassGoesOn) {
    // The record is set up as one from the long season; the refresh must leave its sum, its
    // rewards and its pass in force.
    Record()->seasonId = "BP1";
    Record()->passExpMap = {{"BP1", 650}};
    Record()->rewardIndexMap["BR01"] = {0};
    ItemModule->AddItem(ItemId::BattlePass_Advanced, 1);
    At("2026-05-08 10:00");
    EXPECT_EQ(BattlePassModule->GetSumExp(), 650);
    EXPECT_TRUE(BattlePassModule->IsRewardCollected("BR01", 0));
    EXPECT_TRUE(BattlePassModule->IsPassEffective());
}
