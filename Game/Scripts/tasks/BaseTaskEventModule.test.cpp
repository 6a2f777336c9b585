/*
 * Plays whole task lives through the game's own modules: each test fills the task table with a few
 * rows, starts tasks and reports to them, then looks at what runs, what was paid and what was
 * told. Several tests quit halfway and begin again, to see that the record and the marks bring
 * back just what was still owed. Coins are compared with a number taken shortly before, so it does
 * not matter how many there were.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/story/BehaviorContentData.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "save/DataFactory.h"
#include "scene/DayNightModule.h"
#include "tasks/LinkedTaskModules.h"
#include "tasks/TaskDiskData.h"
#include "tasks/TaskModule.h"
#include "ui/WindowManager.h"
#include "util/CheckActionList.h"

namespace {
struct Tasks : testing::Test, ModuleControl {
    static void Table(const string& rows) {
        // Rows give their cells in this order: the seventh holds what a task brings when it is
        // collected, the eighth what it begins with.
        FillTable<TaskEventCfg>("TaskEventId,EventCompletionType,EventCompletionParameter,TaskEventListId,PreCondition,"
                                "CompleteByAuto,CompletionBehavior,StartBehavior,RewardItemList,BuildingId,OnlyClickBuilding\n" +
                                rows);
    }
    static bool Start(const string& id) { return TaskModule->StartTaskEvent(id, true, true); }
    static void Order() { TaskModule->TriggerTaskEvent(TaskEventType::Order, {}); }
    static string Running() { return Join(TaskModule->GetRuningTaskEventList(), " "); }
    /// As after a restart: what was saved, and nothing of what waited.
    static void Restart() {
        CheckActionList::CleanActionImmediately(CheckActionKey::TaskList);
        auto& store = *DataFactory::Instance();
        // The round trip makes a new record object, so the lists by type are built anew and
        // ResumeBehaviors takes the record for one it has not seen. The marks are not reloaded;
        // they stay as they are.
        store.TaskDiskData = FromJson<Ref<TaskDiskData>>(ToJson(store.TaskDiskData));
        TaskModule->Init();
    }
    void Hear() {
        // Two letters are kept of each name, so Co stands for both CompleteTaskEvent and
        // CollectTaskEventReward; their place in the text tells them apart.
        for (auto name : {TaskEventName::StartTaskEvent, TaskEventName::CompleteTaskEvent, TaskEventName::MarkCompleteTaskEvent,
                 TaskEventName::CollectTaskEventReward})
            TaskModule->TaskEvent->AddListener(
                name, {nullptr, [this, name](const string& id) { heard += string(name.text.substr(0, 2)) + ":" + id + " "; }});
    }
    string heard;
};
}

TEST_F(Tasks, AGroupHasOneOpenTaskAtATime) {
    Table("A,Order,1,story,,,StartTaskEvent#C,\nB,Order,1,story,,,,\nC,Order,1,story,,,,\nafter,Order,1,,CompletedTaskEvent#A,,,"
          "\n");
    EXPECT_TRUE(Start("A"));
    // Both are turned away but put on a list: B waits under story, the next one under A.
    EXPECT_FALSE(Start("B"));
    EXPECT_FALSE(Start("after"));
    EXPECT_TRUE(Start("A"));    // again: it does not stand in its own way
    const auto group = TaskEventCfg::Instance()->GetData("B")->TaskGroupInfo();
    EXPECT_EQ(group->runingTaskEventId, "A");
    EXPECT_EQ(group->TaskEventIdList, List<string>{"B"});
    Order();
    EXPECT_EQ(TaskModule->GetTaskEventState("A"), TaskEventState::Complete);
    EXPECT_FALSE(Start("B"));
    // C goes to the front of the group's list and B stays behind it. The one that waited for A has
    // no group and starts as well.
    TaskModule->CollectTaskEventReward("A");
    EXPECT_EQ(Running(), "C after");    // what A brings comes before those that waited
    EXPECT_FALSE(Start("A"));
    TaskModule->CollectTaskEventReward("C");
    EXPECT_EQ(Running(), "after B");
}

TEST_F(Tasks, TellsPaysAndGoesOn) {
    Table("auto,Order,2,,,1,StartTaskEvent#next,,5001#40,,\nnext,Order,1#Statistics,,,,,,,3002,1\n");
    Hear();
    Start("auto");
    Order();
    EXPECT_EQ(TaskEventCfg::Instance()->GetData("auto")->TaskEventValue->GetCheckValue(), 1);
    // Five past orders are more than next asks for, so it is complete as it starts; its value
    // still stops at the target of 1.
    GameStatisticsModule->AddNumber(GameStatisticsKey::Order, 5);
    const int coins = ItemModule->GetCoin();
    // The second order reaches 2 of 2. Paying auto starts next before the last event goes out, so
    // the first Co:auto is the completion and the final one the collection.
    Order();
    EXPECT_EQ(ItemModule->GetCoin(), coins + 40);
    // The next one is done as soon as it begins, and waits for the player
    EXPECT_EQ(heard, "St:auto Co:auto Ma:auto St:next Ma:next Co:auto ");
    EXPECT_EQ(TaskEventCfg::Instance()->GetData("next")->TaskEventValue->GetCheckValue(), 1);
    EXPECT_EQ(TaskModule->GetOnlyClickBuildingList(), List<string>{"3002"});
    TaskModule->CollectTaskEventReward("next");
    EXPECT_TRUE(TaskModule->GetOnlyClickBuildingList().IsEmpty());
}

TEST_F(Tasks, RewardsWaitForTheEndOfAShow) {
    Table("one,Order,1,,,1,,\ntwo,Order,1,,,1,,\nlong,Order,2,,,1,,\n");
    for (auto id : {"one", "two", "long"}) Start(id);
    // All three are held, though only two are complete after one order. At the end of the show
    // long is let go with 1 of 2, and the next order pays it at once.
    TaskModule->MarkAutoDelayCompleteTask(TaskEventType::Order);
    Order();
    EXPECT_EQ(Running(), "one two long");
    TaskModule->CheckAutoDelayCompleteTaskList(TaskEventType::Order);
    EXPECT_EQ(Running(), "long");
    Order();
    EXPECT_EQ(Running(), "");
}

TEST_F(Tasks, HearOfEverythingAfterARestart) {
    Table("old,Order,2,,,,,\nnew,Order,1,,,,,\n");
    Start("old");
    Order();
    Restart();
    // The cache is empty after the restart. Were new listed alone, the cache would no longer count
    // as empty, and old would stay at 1 of 2.
    Start("new");    // before anything was reported
    Order();
    EXPECT_TRUE(TaskModule->IsCanCompleteTaskEvent("old"));
    EXPECT_TRUE(TaskModule->IsCanCompleteTaskEvent("new"));
}

TEST_F(Tasks, WhatAFinishedTaskBringsSurvivesAQuit) {
    Table("gift,Order,1,,,,SetItem#Add#5001#7;SetUnlock#BuildButton#1;StartTaskEvent#next,\nnext,Order,1,,,,,\n");
    // This action never calls its end, so what queues behind it waits until Restart empties the
    // queue.
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [](CheckActionEnd) {}});    // a window that is open
    Start("gift");
    TaskModule->CollectTaskEventReward("gift");
    const int coins = ItemModule->GetCoin();
    EXPECT_EQ(Running(), "next");
    EXPECT_FALSE(ObjectStateModule->IsUnlock(UnlockId::BuildButton));
    // The first restart runs the two queued actions and sets the mark; the second finds the mark
    // and adds no coins.
    for (int start = 0; start < 2; ++start) {    // once, however often the game starts
        Restart();
        EXPECT_TRUE(ObjectStateModule->IsUnlock(UnlockId::BuildButton));
        EXPECT_EQ(ItemModule->GetCoin(), coins + 7);
        EXPECT_EQ(Running(), "next");
    }
}

TEST_F(Tasks, WhatATaskBeginsWithSurvivesAQuit) {
    Table("gift,Order,1,,,,,SetItem#Add#5001#7;SetUnlock#BuildButton#1\n");
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [](CheckActionEnd) {}});    // somebody is still talking
    const int coins = ItemModule->GetCoin();
    Start("gift");
    EXPECT_FALSE(ObjectStateModule->IsUnlock(UnlockId::BuildButton));
    // The task is still running here, so its list is found by the begun mark and not among the
    // collected tasks.
    for (int start = 0; start < 2; ++start) {    // once, however often the game starts
        Restart();
        EXPECT_TRUE(ObjectStateModule->IsUnlock(UnlockId::BuildButton));
        EXPECT_EQ(ItemModule->GetCoin(), coins + 7);
    }
}

/// A power cut during the feast must not ripen all fields once more.
TEST_F(Tasks, AListBrokenOffGoesOnAfterItsLastAction) {
    Visitor::Window.Get();
    // The coins come at once, then the window holds the list until it is closed, so one of three
    // actions has ended when the game stops.
    Table("feast,Order,1,,,,SetItem#Add#5001#7;OpenWindow#GameTutorialWindow#ShowWaitClose;SetUnlock#BuildButton#1,\n");
    const int coins = ItemModule->GetCoin();
    Start("feast");
    TaskModule->CollectTaskEventReward("feast");
    // Each round takes the list up at the window with a count of 1: no second 7 coins, and no
    // unlock yet.
    for (int start = 0; start < 2; ++start) {
        BehaviorActionModule::Instance()->StopAll();
        Visitor::Window->CloseAll(false);
        Restart();
        EXPECT_EQ(ItemModule->GetCoin(), coins + 7);
        EXPECT_FALSE(ObjectStateModule->IsUnlock(UnlockId::BuildButton));
    }
    Frame::Run(0.5f);
    Visitor::Window->CloseTopWindow();
    Frame::Run(0.5f);
    EXPECT_TRUE(ObjectStateModule->IsUnlock(UnlockId::BuildButton));
    // The count goes when the list ends; left behind, it would make a later run of the list skip
    // actions.
    EXPECT_FALSE(ObjectStateModule->HasState("Steps_TaskComplete_feast"));
}

TEST_F(Tasks, OneThatTwoTablesBeginRunsOnce) {
    Table("wish,Order,2,,,,,SetItem#Add#5001#7\n");
    const int coins = ItemModule->GetCoin();
    EXPECT_TRUE(Start("wish"));
    Order();
    // The task stands at 1 of 2. This start answers true without repeating the start list, so the
    // 7 coins come once.
    EXPECT_TRUE(Start("wish"));
    EXPECT_EQ(ItemModule->GetCoin(), coins + 7);
    EXPECT_EQ(Running(), "wish");
}

TEST_F(Tasks, AFaultyActionHoldsUpNobody) {
    // Three actions that cannot be carried out stand before a good one; the list must still reach
    // it and set its mark.
    Table("odd,Order,1,,,,SetItem#Add#nothing#x;AddSleepScenePerformance#x;SetUnlock;SetUnlock#BuildButton#1,\n");
    Start("odd");
    TaskModule->CollectTaskEventReward("odd");
    EXPECT_TRUE(ObjectStateModule->IsUnlock(UnlockId::BuildButton));
    EXPECT_TRUE(ObjectStateModule->HasMark("TaskComplete_odd"));
    HeardLog log{"行为未解析：x", "数量不能小于等于0", "unlockId is null"};
    EXPECT_FALSE(Start("nowhere"));
    EXPECT_EQ(log.Count("该配置表不存在该任务事件：nowhere，请检查配置表：TaskEventCfg"), 1);
    EXPECT_EQ(Running(), "");
}

/// His other computer has a newer game, whose story is longer.
TEST_F(Tasks, ThoseOfANewerGameWaitForIt) {
    Table("today,Order,2,,,,,\n");
    Start("today");
    const auto record = DataFactory::Instance()->TaskDiskData;
    // The table has no row for this id. Asking by type and reporting must pass over it, and its
    // count of 7 must stay in the record.
    record->AddRuningTaskEvent("tomorrow");
    record->SaveTaskData_Int("tomorrow", 7);
    TaskModule->GetRuningTaskEventListByTaskType(TaskEventType::Build);
    Order();
    EXPECT_EQ(Running(), "today");
    EXPECT_TRUE(record->HasRuningTaskEvent("tomorrow"));
    EXPECT_EQ(record->GetTaskData_Int("tomorrow"), 7);
}

TEST_F(Tasks, OneReportReachesAllModules) {
    Table("story,Harvest,-1#5#Complete,,,,,\n");
    TaskModule->Init();
    Start("story");
    const auto daily = DailyActivityModule->GetTaskEventCfg()->GetDataList().Find(
        [](auto& row) { return row->TaskEventValue->TaskEventType == TaskEventType::Harvest; });
    ASSERT_TRUE(daily);
    DailyActivityModule->StartTaskEvent(daily->TaskEventId, true, true);
    // One call on one module reaches the other as well, and each counts it once in its own record.
    TaskModule->TriggerTaskEvent(TaskEventType::Harvest, {"1101", EventActionType::Complete});
    EXPECT_EQ(TaskModule->GetTaskData_Int("story"), 1);    // once, whoever else listens
    EXPECT_EQ(daily->TaskEventValue->GetCheckValue(), 1);
    EXPECT_EQ(DailyActivityModule->GetTaskData_Int(daily->TaskEventId), 1);
    EXPECT_EQ(TaskModule->GetTaskData_Int(daily->TaskEventId), 0);
}

TEST_F(Tasks, ANightsRestCounts) {
    Table("rest,Sleep,,,,,,\n");
    Start("rest");
    DayNightModule->SetDay(true, -1, {}, {}, false);
    Frame::Run(1.2f);
    EXPECT_TRUE(TaskModule->IsCanCompleteTaskEvent("rest"));
}

TEST_F(Tasks, ConditionsCountWhatTheyAreFor) {
    const HeardLog log{"任务事件配置错误：t"};
    using Phase = EventActionType;
    struct Case {
        const char* type;
        const char* cell;
        List<Value> values;
        int counted;
        int target;
    };
    // The 5 beside 1301 does not change the count: one report adds 1. A cell that gives 0 leaves
    // ClickUnit a target of 1, but Upgrade one of 99999.
    const List<Case> cases{
        {"Plant", "1101#4#Start", {"1101", Phase::Start}, 1, 4}, {"Plant", "1101#4#Start", {"1102", Phase::Start}, 0, 4},
        {"Plant", "1101#4#Start", {"1101", Phase::Complete}, 0, 4},
        {"Plant", "-1#4", {"1102", Phase::Start}, 1, 4},    // no phase: its begin
        {"Plant", "-1#4#Start", {}, 0, 4},                  // a report that says nothing
        {"Harvest", "-1#3#Complete", {"1102", int(Phase::Complete)}, 1, 3},
        {"Production", "1301#2#Complete", {"1301", 5, Phase::Complete}, 1, 2},
        {"Production", "1301#2#Complete", {"1301", 1, Phase::Start}, 0, 2}, {"Trade", "2#Start", {Phase::Start}, 1, 2},
        {"Trade", "2#Start", {Phase::Complete}, 0, 2},    // home again
        {"TownHelp", "2#Complete", {Phase::Start}, 0, 2}, {"TownHelp", "2#Complete", {Phase::Complete}, 1, 2},
        {"JumpStep", "Any#2", {JumpStepType::Shipyard, ""}, 1, 2}, {"JumpStep", "Shipyard#2", {JumpStepType::Shipyard}, 1, 2},
        {"JumpStep", "Build#2#2021", {JumpStepType::Build, "2022"}, 0, 2},
        {"JumpStep", "Build#2#2021", {JumpStepType::Build, "2021"}, 1, 2}, {"ClickUnit", "XiaoHu#0", {"XiaoHu"}, 1, 1},
        {"ClickUnit", "XiaoHu", {"Tumbro"}, 0, 1}, {"Upgrade", "0", {}, 1, 99999},
        {"HookFish", "1#1", {"x"}, 0, 1},    // a kind of a later season
        {"GetItem", "1", {}, 0, 1},          // nothing completes it
    };
    for (auto& one : cases) {
        Table(Format("t,{0},{1},,,,,\n", one.type, one.cell));
        // Each case uses the id t again, so the run and the count of the case before must go
        // first; a plain start would find t running and return.
        TaskModule->ReStartTaskEvent("t");
        TaskModule->TriggerTaskEvent(*ValueOf<TaskEventType>(one.type), one.values);
        auto wanted = TaskEventCfg::Instance()->GetData("t")->TaskEventValue;
        EXPECT_EQ(wanted->GetCheckValue(), one.counted) << one.type << " " << one.cell;
        EXPECT_EQ(wanted->GetCheckMaxValue(), one.target) << one.type << " " << one.cell;
    }
}
