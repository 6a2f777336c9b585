/*
 * Drives the buff tables, the study window and the charm window, and reads the results back from
 * the tables, ItemModule and BuffModule. The fixture puts in a clock that answers late, so that
 * taps and countdown checks can fall between a question and its answer. The first test fills small
 * tables and checks lookups; the other two open a window, let frames run and then tap. Counts
 * carry over from step to step within a test, so a step that is added or moved changes the numbers
 * expected further down.
 */
#include <gtest/gtest.h>
#include "config/items/BuffInstituteCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "items/BuffDeviceWindow.h"
#include "items/BuffInstituteWindow.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "Tests/HeardLog.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "ui/widgets/IdUnlockBtn.h"

namespace {
/// Thinks a while before it tells the time.
struct SlowClock : NetModule {
    Task<DateTime> GetNetWorkTime() override {
        // The wait leaves a gap of 0.2 seconds in which a second tap can arrive. With an instant
        // answer the double taps below would prove nothing.
        co_await Seconds(0.2f);
        co_return DateTime::Now();
    }
};
struct Research : testing::Test, ModuleControl {
    Research() {
        Visitor::Window.Get();
        Visitor::IsReady(true);
        ModuleControl::NetModule = New<SlowClock>();
        // Level 8 lies between the levels that the second test asks for: 6 is reached, 9 is not.
        PlayerModule->SetLevel(8);
        ItemModule->AddItem(ItemId::Coin, 5000);
        // Enough for a first step of 2 points, and far too little for the second of 900.
        ItemModule->AddItem(ItemId::BuffPoint, 20);
    }
};
}    // namespace

TEST_F(Research, StudiesByBuildingAndByBuff) {
    const HeardLog log{"BuffVo is Null"};
    // A belongs to two buildings and B to one. The buff Lost, which R3 names below, has no row
    // here, so R3 must turn up under no building.
    FillTable<BuffCfg>("BuffId,TargetBuildingId,IsDynamic,MaxStage\nA,3008;3022,1,2\nB,3022,1,2\n");
    FillTable<BuffInstituteCfg>("OrderId,BuffId,UnlockCondition,NeedItems_1,NeedItems_2\nR1,A,,5009#1,5009#2;5001#3\nR2,B,A#1;A#"
                                "2,,\nR3,Lost,,,\nR4,A,,,\n");
    auto lessons = BuffInstituteCfg::Instance();
    const auto ids = [&](const char* building) {
        return Join(lessons->GetVOsByBuildingId(building).Select([](auto& row) { return row->OrderId; }), " ");
    };
    EXPECT_EQ(ids("3008") + "|" + ids("3022") + "|" + ids("none"), "R1 R4|R1 R2 R4|");
    // Both R1 and R4 study A. The lookup by buff gives the later row, while the lookup by building
    // gives both.
    EXPECT_EQ(lessons->GetBuffVOByBuffId("A")->OrderId, "R4");
    EXPECT_FALSE(lessons->GetBuffVOByBuffId("Lost"));
    // The table fills two columns, yet the list has ten places, so its length doesn't tell how
    // many stages have a price.
    EXPECT_EQ(lessons->GetData("R1")->NeedItems.Count(), 10);
    EXPECT_EQ(ConfigUtil::KeyDatasToText(lessons->GetData("R1")->GetNeedItemsByStage()), "5009#1");
    EXPECT_EQ(lessons->GetData("R2")->GetUnlockCondition(1)->Count, 2);
    FillTable<BuffResearchLabCfg>("Id,LinkBuffId\n7,B\n");
    // The lab's rows are found by LinkBuffId and not by Id: B is a key, 7 is not.
    EXPECT_TRUE(BuffResearchLabCfg::Instance()->HasData("B") && !BuffResearchLabCfg::Instance()->HasData("7"));
}

TEST_F(Research, TwoTapsAreOneStepAndOnlyWhatIsShortIsAskedFor) {
    FillTable<BuffInstituteCfg>("OrderId,BuffId,UnlockLevel,UnlockLiv,UnlockCondition,NeedItems_1,NeedItems_2\nR1,Ins_Grow,9,0,,"
                                "5009#2;5001#300,5009#3;5001#700\nR2,Ins_Farm,6,0,Ins_Grow#1,5009#2,5009#900\n");
    auto param = New<BuffInstituteDetailUIParam>();
    param->buffId = {"Ins_Grow", "Ins_Farm"};
    BuffInstituteDetailWindow::Instance()->Show(param);
    Frame::Run(0.5f);
    auto control = BuffInstituteDetailWindow::Instance()->Control();
    auto first = control->buffPanel_1, second = control->buffPanel_2;
    EXPECT_TRUE(second->entity->IsActive());
    first->OnClickUnlockBtn();     // no field, and a level too low
    second->OnClickUnlockBtn();    // the other study comes first
    // Neither tap may cost anything: the first panel wants level 9, and the second wants Ins_Grow
    // at stage 1.
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BuffPoint), 20);

    ObjectStateModule->SetUnlock("Ins_Grow", true);
    // Stage 1 of Ins_Grow meets the condition Ins_Grow#1, which opens the second panel for the
    // taps below.
    BuffModule->UpdateBuff("Ins_Grow", 1, DateTime::Now());
    BuffModule->UpgradeBuff("Ins_Grow", 1);
    EXPECT_EQ(BuffModule->GetBuffStage("Ins_Grow"), 2) << "it is paid, and doesn't wait for the clock";
    // Taps one and two come in the same frame, the third 0.2 seconds later, about when the clock
    // answers. Only one may count: 20 points less the 2 of the first stage leave 18.
    for (int taps = 0; taps < 3; ++taps) {
        second->OnClickUnlockBtn();
        if (taps > 0) Frame::Run(0.2f);
    }
    EXPECT_FALSE(RequiredItemWindow::Instance()->IsOpen()) << "he hasn't seen yet what the next step costs";
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BuffPoint), 18);
    Frame::Run(1);
    EXPECT_EQ(BuffModule->GetBuffStage("Ins_Farm"), 1);

    EXPECT_TRUE(second->unlockMask->IsLock());    // all is there but the points
    second->unlockMask->button->Click();
    Frame::Run(0.5f);
    // The second stage costs 900 points and 18 are left, so the click asks for what is short and
    // takes nothing.
    EXPECT_TRUE(RequiredItemWindow::Instance()->IsOpen());
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::BuffPoint), 18);
}

TEST_F(Research, ACharmIsPaidOnceAndEnds) {
    ItemModule->AddItem("1104", 9);
    BuffDeviceWindow::Instance()->Show();
    Frame::Run(0.5f);
    auto control = BuffDeviceWindow::Instance()->Asset()->FindComponent<BuffDeviceUIControl>(true);
    // The entry is looked up anew at each use, so no step holds on to one from before the list was
    // refilled. The same goes for slot.
    const auto charm = [&] { return control->buffResearchItemSelectUI->GetListAT()[0]; };
    const auto slot = [&](int n) { return control->slotSelectUI->GetListAT()[n]; };
    // This tap must be free. A charge here would show in the last count of item 1104.
    charm()->OnClickAddBuff();    // no place is open yet
    slot(1)->ClickAddSlot();      // a later level
    EXPECT_EQ(BuffModule->GetBuffResearchSlotCount(), 0);
    // The second tap must neither open another slot nor pay again. One slot costs 400 coins, which
    // is why 5000 end as 4600.
    for (int taps = 0; taps < 2; ++taps) slot(0)->ClickAddSlot();
    EXPECT_EQ(BuffModule->GetBuffResearchSlotCount(), 1);
    for (int taps = 0; taps < 2; ++taps) charm()->OnClickAddBuff();
    // The countdown is checked while the start time may still be on its way. The buff must survive
    // this and be unlocked once the clock has answered.
    BuffModule->CheckTempBuffTimeCountdown();    // before the clock has answered
    Frame::Run(1);
    EXPECT_TRUE(BuffModule->GetBuffIsUnlock("Lab_Farm"));
    // One use takes 4 of the 9, so 5 are left. Two payments would have left 1.
    EXPECT_EQ(ItemModule->GetItemCount("1104"), 5);
    EXPECT_EQ(ItemModule->GetCoin(), 4600);
    EXPECT_TRUE(slot(0)->runningPanel->IsActive());
    EXPECT_TRUE(charm()->unclickableBtn->IsActive());

    // Moves the start of the buff relative to now and checks the countdown at once, so an hour
    // passes without waiting for it.
    const auto begin = [](double seconds) {
        BaseModule::BuffDiskData()->GetBuffValueData("Lab_Farm")->startTime = DateTime::Now().AddSeconds(seconds);
        BuffModule->CheckTempBuffTimeCountdown();
    };
    // The buff lasts longer than 60 seconds but not 3700, so this start ends it and the next one
    // brings it back.
    begin(-3700);
    EXPECT_FALSE(BuffModule->GetBuffIsUnlock("Lab_Farm"));
    begin(-60);    // only the clock was wrong
    EXPECT_TRUE(BuffModule->GetBuffIsUnlock("Lab_Farm"));
    // Coming back must not list the buff twice.
    EXPECT_EQ(BuffModule->GetBuffResearchRunningBuffIds(), List<string>{"Lab_Farm"});
    begin(-3700);
    Frame::Run(0.5f);
    EXPECT_TRUE(slot(0)->idlePanel->IsActive());
    EXPECT_TRUE(charm()->clickableBtn->IsActive());
}
