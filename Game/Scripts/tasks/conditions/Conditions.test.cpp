/*
 * Checks the conditions through the modules that run them. The first test fills the story's table
 * with its own rows, sends events and compares the counts. The second lets all friends grow up and
 * asks which tasks can no longer be done. The third follows the jump of the rows in three tables
 * and waits for something to happen on the screen. They set state in shared modules, so the order
 * of steps within a test matters.
 */
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/guild/GuildCfg.h"
#include "config/tasks/BattlePassCfg.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "guild/GuildModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "scene/CameraModule.h"
#include "tasks/BattlePassTaskModule.h"
#include "tasks/DailyActivityModule.h"
#include "tasks/TaskModule.h"
#include "town/build/JumpTo.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"

TEST(TaskConditions, CountWhatTheirCellSays) {
    using enum TaskEventType;
    constexpr auto Begun = EventActionType::Start, Done = EventActionType::Complete, Ever = EventActionType::Statistics;
    // One row of the table and what comes of it: the cell as it is written there, the events in
    // order, each a list of values, then the expected GetCheckValue and GetCheckMaxValue.
    struct Case {
        TaskEventType type;
        const char* cell;
        List<List<Value>> events;
        int value, whole;
    };
    // The pairs show the defaults. Friend "2" counts like "2#Complete", so only the second event
    // is taken, while AdventureStar "5" takes events that have begun and adds their stars, 2 + 1 =
    // 3. HookFish for 1101 counts "Fish_1101" but not the bare "1101", which lacks the five
    // characters in front.
    const List<Case> cases{
        {Gacha, "10", {{10}}, 10, 10},
        {Socializing_Watering, "5", {{2}, {1}, {}}, 3, 5},
        {Friend, "2#Complete", {{Begun}, {Done}}, 1, 2},
        {Friend, "2", {{Begun}, {Done}}, 1, 2},
        {Friend, "5#Statistics", {{Begun}, {Done}}, 3, 5},
        {GuildMission, "2#Complete", {{Ever}}, 0, 2},
        {ScientificResearch, "3", {{}}, 1, 3},
        {JoinTheGuild, "", {{}}, 0, 1},
        {RepairingFossils, "3#Start", {{}, {}}, 2, 3},    // the events tell nothing
        {HookFish, "1101#3", {{"Fish_1101"}, {"Fish_1102"}, {"1101"}}, 1, 3},
        {HookFish, "-1#3", {{"Fish_1101"}, {"Fish_1102"}}, 2, 3},
        {SummonFish, "1101#9#Statistics", {{"Fish_1102", Ever}}, 4, 9},
        {AdventureStar, "5#Statistics", {{2, Ever}}, 0, 5},
        {AdventureStar, "5", {{2, Begun}, {1, Begun}}, 3, 5},
        {HavingAnimals, "1#2#Statistics", {{1, Ever}}, 6, 2},
        {GiveGift, "2#Complete", {{Begun}}, 0, 2},
        {Interaction, "2", {{Begun}}, 1, 2},
        {ParticipateSport, "2", {{}, {}}, 2, 2},
    };
    auto& tasks = ModuleControl::TaskModule;
    auto& ever = ModuleControl::GameStatisticsModule;
    // The totals that the Statistics cases must find: 4 summoned fish, 3 friends, 6 grown friends.
    // AdventureStar gets none, so its case expects 0 although an event with two stars was sent.
    ever->SetNumber(GameStatisticsKey::ScientificResearch, 1);
    ever->SetNumber(GameStatisticsKey::SummonFish, 4);
    ever->SetNumber(GameStatisticsKey::Friends, 3);
    ever->SetNumber(GameStatisticsKey::HaveMaxLevelAnimal, 6);
    string rows = "TaskEventId,EventCompletionType,EventCompletionParameter\n";
    // The fifth case becomes "T4,Friend,5#Statistics". The parts of a cell are divided by #, so
    // they do not disturb the columns.
    for (int i = 0; i < cases.Count(); ++i) rows += Format("T{0},{1},{2}\n", i, cases[i].type, cases[i].cell);
    FillTable<TaskEventCfg>(rows);
    for (int i = 0; i < cases.Count(); ++i) {
        const auto& c = cases[i];
        const string id = Format("T{0}", i);
        tasks->StartTaskEvent(id, true, true);
        for (auto& event : c.events) tasks->TriggerTaskEvent(c.type, event);
        const auto condition = tasks->GetTaskValue(id)->EventCompletionParameter;
        EXPECT_EQ(condition->GetCheckValue(), c.value) << NameOf(c.type) << " " << c.cell;
        EXPECT_EQ(condition->GetCheckMaxValue(), c.whole) << NameOf(c.type) << " " << c.cell;
        // Events go out by type, so a task left running would also hear those of later cases of
        // its type.
        tasks->RemoveTaskEvent(id);
    }
}

/// Tasks come again and again, and friends grow up only once.
TEST(TaskConditions, NobodyIsAskedToFeedGrownFriends) {
    Visitor::Window.Get();
    Visitor::IsReady(true);
    const auto daily = ModuleControl::DailyActivityModule.Get();
    // Gives the ids in the order of the modules, daily, battle pass, guild, and the expected text
    // below depends on it.
    const auto outOfReach = [&] {
        List<string> ids;
        for (const Ref<BaseTaskEventModule>& module :
            List<Ref<BaseTaskEventModule>>{daily, ModuleControl::BattlePassTaskModule.Get(), ModuleControl::GuildModule.Get()})
            for (auto& row : module->GetTaskEventCfg()->GetDataList())
                if (module->IsOutOfReach(row->TaskEventId)) ids.Add(row->TaskEventId);
        return Join(ids, " ");
    };
    auto& animals = ModuleControl::AnimalModule;
    // Somebody who can still grow is needed first: if the list of unlocked friends were empty,
    // feeding would count as impossible from the start.
    animals->UnlockAnimal("XiaoHu");
    EXPECT_EQ(outOfReach(), "");
    animals->UnlockAllAnimal();
    for (auto& id : animals->GetUnlockPlayAnimList()) animals->GetAnimalData(id)->AddExp(999999, true);
    EXPECT_EQ(outOfReach(), "D12 BT21 BT22 GK25");
    // Refreshed ten times, because a single set without GK25 would prove little if the choice
    // varies.
    for (int week = 0; week < 10; ++week) {
        ModuleControl::GuildModule->RefreshGuildTaskEvent();
        EXPECT_FALSE(ModuleControl::GuildModule->GetCanAcceptGuildTasks().Contains("GK25"));
    }
    daily->StartTaskEvent("D12", true, true);
    // The record now holds enough for D12, so it must stay within reach although nobody can grow
    // any more.
    daily->SaveTaskData_Int("D12", 3);
    EXPECT_FALSE(daily->IsOutOfReach("D12")) << "its reward waits";
}

/// Also a newcomer's, who has no races, no party and no workshop yet.
TEST(TaskConditions, EveryWayLeadsSomewhereOrTheyTellWhatIsMissing) {
    const HeardLog log{"未登录，不能上传玩家存档数据"};
    ModuleControl::ObjectStateModule->Mark(StateMarkId::StartGameBehavior);    // nobody talks
    Town::Enter();
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    List<Ref<BaseTaskEventVO>> rows;
    for (const Ref<ITaskEventCfg>& table : List<Ref<ITaskEventCfg>>{
             DailyTaskEventCfg::Instance(), DailyLoginTaskEventCfg::Instance(), BattlePassTaskCfg::Instance()})
        rows.AddRange(table->GetDataList());
    List<string> gone{NameOf(TaskEventType::GiveGift),
        NameOf(TaskEventType::BuildByTag)};    // these want the town's own scene: a friend about, the build menu
    for (auto& row : rows) {
        const auto wanted = row->TaskEventValue;
        // One row is tried for each event type, but Production goes by the second part of its
        // cell, so each product gets its turn. IsCanJump is asked first; otherwise a row without a
        // jump would use up its type and hide a later one that has it.
        const bool isOfOneThing = wanted->TaskEventType == TaskEventType::Production;
        if (!wanted->IsCanJump() ||
            !gone.AddOnce(isOfOneThing ? Split(wanted->CellText(), "#")[1] : NameOf(wanted->TaskEventType)))
            continue;
        // The camera goes back and gets half a second before its position is noted, so that the
        // rest of an earlier movement is less likely to pass for a result of this jump.
        JumpTo::Point(Vector3(0), false);
        Frame::Run(0.5f);
        const Vector3 before = ModuleControl::CameraModule->MainCameraTransform()->Position();
        wanted->JumpToTarget();
        bool leads = false;
        // Up to 30 frames, ending at the first sign: a window, the building mode, a message, or a
        // camera that has moved by more than 0.1.
        for (int i = 0; i < 30 && !leads; ++i) {
            Frame::Step();
            leads = Visitor::Window->TopWindow() || LevelSceneView::Instance()->IsBuildingMode() ||
                    TopMiddleMessage::This()->IsShowing() ||
                    glm::distance(ModuleControl::CameraModule->MainCameraTransform()->Position(), before) > 0.1f;
        }
        EXPECT_TRUE(leads) << row->TaskEventId << " " << wanted->CellText();
        // Whatever this jump opened must be gone before the next row, or that row would seem to
        // lead somewhere at once. The four seconds also give a message time to go.
        Visitor::Window->CloseAll(false);
        if (LevelSceneView::Instance()->IsBuildingMode()) LevelSceneView::Instance()->ExitBuildingMode();
        Frame::Run(4);
    }
}
