/*
 * Takes a player whose features are open and puts the modules into the state that should light a
 * mark, then out of it again. The fixture sets level, unlocks and login day, starts the task
 * modules, and only then adds the listening component. Do and Harvest raise a statistic and
 * trigger the task event, while IsShown lets frames run before it reads a mark, as checks may be
 * put off to the end of a frame. The big test plays its cases with one player, so what one case
 * harvests or earns can count in the next.
 */
#include "animals/AnimalModule.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "guild/GuildTaskDiskData.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "tasks/ActivityModule.h"
#include "tasks/BattlePassModule.h"
#include "tasks/LinkedTaskModules.h"
#include "tasks/TaskModule.h"
#include "ui/redpoints/RedPointGameEventListen.h"

/// A player whose features are all open, and who has done nothing yet.
struct RedChecks : testing::Test, ModuleControl {
    RedChecks() {
        // High enough for the study Ins_Farm and too low for Ins_Post, which opens at 8; a later
        // test rests on both.
        PlayerModule->SetLevel(6);
        for (auto* id : {UnlockId::TodoList, UnlockId::Achievement, UnlockId::BattlePass, UnlockId::DynamicActivitiesButton,
                 UnlockId::AnimalEncyclopedia, UnlockId::AnimalSportsMeeting})
            ObjectStateModule->SetUnlock(id, true);
        GameStatisticsModule->SetNumber(GameStatisticsKey::Login_Days, 1);
        PeriodicRefreshModule->Init();
        TaskModule->Init();
        for (auto tasks : List<Ref<BaseTaskEventModule>>{
                 DailyActivityModule.Get(), DailyLoginActivityModule.Get(), SportSeasonStageModule.Get()})
            tasks->Init();
        SportSeasonStageModule->CheckInit();
        // Comes last, as its first pass reads the modules prepared above and lights the marks that
        // are there from day one.
        New<Entity>("marks")->AddComponent<RedPointGameEventListen>()->CheckInitRedPoint();
    }
    static bool IsShown(const string& path) {
        Frame::Run(0.1f);
        return RedPointModule::Instance()->HasRedPoint(path);
    }
    // With an id the statistic is counted for that id, with only a name it is counted as a whole,
    // and with neither just the event goes out.
    static void Do(
        TaskEventType type, int times, const List<Value>& values, const string& statistic = {}, const string& id = {}) {
        for (int i = 0; i < times; ++i) {
            if (!id.empty()) GameStatisticsModule->AddNumber(statistic, id, 1);
            else if (!statistic.empty()) GameStatisticsModule->AddNumber(statistic, 1);
            TaskModule->TriggerTaskEvent(type, values);
        }
    }
    static void Harvest(int times) {
        Do(TaskEventType::Harvest, times, {"1101", int(EventActionType::Complete)}, GameStatisticsKey::Harvest, "1101");
    }
};

TEST_F(RedChecks, MarkWhatWaitsForExactlyAsLongAsItDoes) {
    struct Case {
        const char* path;
        std::function<void()> begin, end;
        bool isThere = false;
    };    // isThere: from the first day on
    // The order matters: the cases share one player, and the mark of a later one must still be
    // dark, or lit where isThere says so, after the earlier ones.
    const List<Case> cases{
        {"InstituteBuff/Ins_Farm",
            [] {
        ItemModule->AddItem("5009", 2);
        ItemModule->AddItem("5001", 300);
    }, [] { ItemModule->RemoveItem("5009", ItemModule->GetItemCount("5009")); }},
        {"TodoList/Daily/DailyEvent/D01", [] { Harvest(6); }, [] { DailyActivityModule->CompleteDailyTaskEvent("D01"); }},
        {"TodoList/Daily/AwardReward/DR1", [] { DailyActivityModule->CompleteDailyTaskEvent("D08"); },
            [] { DailyActivityModule->CollectAwardReward("DR1"); }},
        {"TodoList/GameStage/Main",
            [] {
        // With the 6 harvests of the daily case before it, the statistic stands at 10 after these
        // 4.
        Harvest(4);
        Do(TaskEventType::Production, 3, {"1301", int(EventActionType::Complete)}, GameStatisticsKey::Production, "1301");
    }, [] { GameStageModule->CompleteGameStage(); }},
        {"TodoList/GameStage/CleanObstacle",
            [] {
        PlayerModule->OnAddBuildingObject("3008", "school");
        PlayerModule->PlayerEvent->PostEvent(PlayerEventName::CompleteBuilding, string("school"));
        Frame::Step();
        Do(TaskEventType::CleanObstacle, 3, {int(EventActionType::Start)}, GameStatisticsKey::CleanObstacle);
    }, [] { GameStageCleanObstacleEventModule->CollectTaskEventReward("GC03"); }},
        {"TodoList/Season/Sports/Task/SP1", [] { Do(TaskEventType::ParticipateSport, 3, {}); },
            [] { SportSeasonStageModule->CollectTaskEventReward("SP1"); }},
        {"UIGroup/Achievement/Land/Land/Farm/ATFarm1", [] { Harvest(10); },
            [] { AchievementTaskModule->CollectTaskEventReward("ATFarm1"); }},
        {"BattlePass/Task/Item/Weekly/BT01", [] { Harvest(10); }, [] { BattlePassTaskModule->CollectTaskEventReward("BT01"); }},
        {"BattlePass/Reward/Item", [] { BattlePassModule->AddExp(BattlePassModule->LevelUpExp(), BattlePassDateType::Season); },
            [] { BattlePassModule->CollectAllRewards(); }, true},
        {"Activity/DailyLogin/Task/1", [] {},
            [] {
        // The path ends in the day, not in a task, so the tasks of day 1 are all completed before
        // it is expected to go dark.
        for (auto& row : DailyLoginActivityModule->GetAllTasksInDay(1))
            DailyLoginActivityModule->CompleteDailyLoginTaskEvent(row->TaskEventId);
    }, true},
        {"Activity/DailyLogin/Reward/LR1",
            [] {
        DailyLoginActivityModule->AddDailyAward(30);
        GameStatisticsModule->SetNumber(GameStatisticsKey::Login_Days, 2);
        DailyLoginActivityModule->Init();
        Do(TaskEventType::Login, 1, {}, GameStatisticsKey::Login);
        DailyLoginActivityModule->CompleteDailyLoginTaskEvent("DL2");
    }, [] { DailyLoginActivityModule->CollectActivityReward("LR1"); }},
        {"Activity/SevenDayLogin/SD3",
            [] {
        // The count is set before the event, since the refresh makes the checks run again and they
        // must already find day 3.
        GameStatisticsModule->SetNumber(GameStatisticsKey::Login_Days, 3);
        PeriodicRefreshModule->PeriodicRefreshEvent->PostEvent(
            PeriodicRefreshEventName::UpdateRefreshTime);    // a new day, while he plays
    }, [] { ActivityModule->CollectReward(ActivityId::SevenDayLogin, "SD3", {}); }},
        {"HasOrderEvent",
            [] {    // five wishes bring a gift
        AnimalModule->UnlockAnimal("TanTan");
        for (int i = 0; i < 5; ++i) {
            OrderModule->CheckOrders();
            // Each round gets just what order 0 asks for, so that it can be submitted; after the
            // fifth, the gift waits under "5".
            for (auto& wish : OrderModule->GetOrder(0)->orderItemDatas) ItemModule->AddItem(wish->itemId, wish->itemCount);
            OrderModule->SubmitOrder(0, nullptr, nullptr, nullptr);
        }
    }, [] { OrderModule->CollectReward("5"); }},
        {"UIGroup/AnimalEncyclopedia/XiaoHu/StarUp",
            [] {
        ItemModule->AddItem("5001", 500);
        // Ten is just enough: taking a single one away at the end leaves 9 and puts the mark out.
        ItemModule->AddItem("5401", 10);
        AnimalModule->UnlockAnimal("XiaoHu");
    }, [] { ItemModule->RemoveItem("5401", 1); }},
        {"Guild/TaskDone/GK1",
            [] {
        // A guild, even a blank one, must be there first, for without it the check hands over no
        // tasks at all.
        BaseModule::GuildData()->UpdateGuildInfo(New<GuildItemInfo>());
        BaseModule::GuildTaskDiskData()->ResetTask({"GK1"});
        GuildModule->AcceptGuildTask("GK1");
        Harvest(60);
    },
            [] {
        BaseModule::GuildTaskDiskData()->SetTaskReward("GK1");
        // The reward is written straight into the data, and this call lets the listeners know.
        GuildModule->PostInfoChangEven();
    }},
        {"Guild/TaskRefresh", [] { GuildModule->RefreshGuildTaskEvent(); },
            [] {
        BaseModule::GuildData()->UpdateGuildInfo(nullptr);
        GuildModule->PostInfoChangEven();
    }},    // he leaves before he has looked
        {"Building/SceneObject", [] { TaskModule->StartTaskEvent("M101", false, true); },
            [] {
        TaskModule->CollectTaskEventReward("M101");
        // The building check doesn't listen for collected rewards, so a completed building is
        // announced to make it look again.
        PlayerModule->PlayerEvent->PostEvent(PlayerEventName::CompleteBuilding, string("shop"));
    }},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.path);
        EXPECT_EQ(IsShown(c.path), c.isThere);
        c.begin();
        EXPECT_TRUE(IsShown(c.path));
        c.end();
        EXPECT_FALSE(IsShown(c.path));
    }
}

TEST_F(RedChecks, NobodyIsCalledToALessonThatIsStillClosed) {
    ItemModule->AddItem("5009", 2);
    ItemModule->AddItem("5001", 300);
    EXPECT_TRUE(IsShown("InstituteBuff/Ins_Farm"));
    EXPECT_FALSE(IsShown("InstituteBuff/Ins_Post")) << "from level 8 on";
}

TEST_F(RedChecks, TheLastPointOfTheDayEndsItsOtherTasks) {
    Harvest(12);
    EXPECT_TRUE(IsShown("TodoList/Daily/DailyEvent/D05"));
    // These 90 points and those of D01 reach the day's maximum. D05 then goes dark though nobody
    // claimed it, while the reward DR5 is lit, since rewards aren't bound to that limit.
    DailyActivityModule->AddDailyAward(90);
    DailyActivityModule->CompleteDailyTaskEvent("D01");
    EXPECT_FALSE(IsShown("TodoList/Daily/DailyEvent"));
    EXPECT_TRUE(IsShown("TodoList/Daily/AwardReward/DR5"));
}

TEST_F(RedChecks, AFeatureThatOpensBringsItsMarks) {
    // A changed unlock queues all the checks, so no event of the activities themselves is needed;
    // SD1 is there because the login count is 1.
    ObjectStateModule->SetUnlock(UnlockId::DynamicActivitiesButton, false);
    EXPECT_FALSE(IsShown("Activity"));
    ObjectStateModule->SetUnlock(UnlockId::DynamicActivitiesButton, true);
    EXPECT_TRUE(IsShown("Activity/SevenDayLogin/SD1"));
}
