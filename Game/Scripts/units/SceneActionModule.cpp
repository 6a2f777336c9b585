/*
 * Runs what follows once the island's map is built: it holds back the story queue, opens the new
 * day, week and month, and brings animals, unlocks and tasks into line with the player's progress.
 * MapInited starts the chain and CheckStartGame fixes its order, while OnTick turns the periods
 * again as long as the town stays open. Both routes meet in CountDay and StartDay, which depend on
 * the daily mark that ExecuteDailyRefresh sets. Notices that need the player at home wait in
 * waitingForHome until TellWhatWaited runs them.
 */
#include "units/SceneActionModule.h"
#include "animals/AnimalModule.h"
#include "config/progress/LevelCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/BehaviorContentData.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "fishing/FishingModule.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "guild/GuildModule.h"
#include "items/GachaModule.h"
#include "items/shop/ShopModule.h"
#include "online/AnalyticsModule.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/OrderModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "progress/TutorialModule.h"
#include "scene/DayNightModule.h"
#include "scene/EveningPartyModule.h"
#include "social/FriendModule.h"
#include "social/SocialModule.h"
#include "tasks/BattlePassModule.h"
#include "tasks/LinkedTaskModules.h"
#include "tasks/TaskModule.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LoadingWindow.h"
#include "ui/UIExtensionModule.h"
#include "ui/ViewManager.h"
#include "util/CheckActionList.h"

SUPPLY(SceneActionModule);

// The countdown event may fire before a map is built; isTownOpen is still false then, so OnTick
// returns at once.
void SceneActionModule::Created() {
    BaseModule::Created();
    TimeModule->TimeEvent->AddListener(TimeEventName::OrderTimeCountdown, {Weak(this), &SceneActionModule::OnTick});
}
void SceneActionModule::MapInited() {
    isTownOpen = true;
    // Must come before CheckStartGame, which starts stories and may add a gift window to the same
    // TaskList queue: the wait has to stand ahead of them.
    KeepStoriesForHome();
    if (!SceneBuildModule->IsFriendMode()) CheckStartGame();    // days, talks and lessons begin at home
    SceneActionEvent->PostEvent(SceneActionEventName::InitedMap);
}

static Task<> WaitForHome(CheckActionEnd end) {
    co_await Until([] {
        // A missing grid ends the wait as well, so the queue is not held for a town that is gone,
        // and the grid is not asked when it is null.
        const auto grid = GridSystem::Instance();
        return !grid || !(ModuleControl::SceneBuildModule->IsFriendMode() || grid->IsInitingCellObject());
    });
    LoadingWindow::WhenGone({nullptr, [end] {
        static constexpr float Courtesy = 0.1f;    // who welcomes him speaks first
        BehaviorActionModule::Instance()->WaitDelay(Courtesy, end);
    }});
}
// Holds the current wait, so that a map built while it still runs, as on the way back from a
// friend, does not queue a second one. It is set when the queue reaches the action, not when the
// action is added.
static PerGame<Task<>> homecoming;
void SceneActionModule::KeepStoriesForHome() {
    if (homecoming->IsDone())
        CheckActionList::AddAction(
            CheckActionKey::TaskList, {nullptr, [](CheckActionEnd end) { *homecoming = WaitForHome(end); }}, false);
}

/// Every feature takes its state of the day from here, so the order is fixed.
void SceneActionModule::CheckStartGame() {
    BeforeCheckStartGame();
    AnalyticsModule->RecordDeviceLogin();
    // Asked once and handed on: ExecuteDailyRefresh sets the mark this answer comes from, so a
    // second question after StartDay would get a different answer.
    const bool isNewDay = CountDay();
    EveningPartyModule->Init();
    DayNightModule->Init();
    TaskModule->Init();
    StartDay(isNewDay);
    TellWhatWaited();    // gifts first, then friends talk and teach
    CheckBehaviorOnStartGame();
    CheckUnlockAnimalOnStartGame();
    CheckTaskStateOnStartGame();
}

void SceneActionModule::BeforeCheckStartGame() {
    if (Visitor::IsReady()) Visitor::View->CleanCache();
    BeginPeriods();
}

// ---- days, weeks, months

void SceneActionModule::BeginPeriods() {
    // Has to run before CountDay, which asks this module whether the day has turned. TurnPeriods
    // calls Turn in its place.
    PeriodicRefreshModule->Init();
    GuildModule->CheckGuildTaskInit();
}
// Counts the login day but does not mark it as handled. A true result must be followed by
// StartDay, as both callers do, or the same day would be counted again at the next question.
bool SceneActionModule::CountDay() {
    const bool isNewDay = CheckDailyRefresh();
    if (isNewDay) {
        Log("检测到需要每日刷新");
        GameStatisticsModule->AddNumber(GameStatisticsKey::Login_Days, 1);
    }
    Log("刷新标志 - 每日:{0}", isNewDay);
    return isNewDay;
}
/// Each hands over what was earned in the old period before it begins the new one.
void SceneActionModule::StartDay(bool isNewDay) {
    // These three are initialised on a repeated start of the same day too, with false; just the
    // daily reset and its rewards are left out then.
    DailyActivityModule->InitWithRefreshFlag(isNewDay);
    DailyLoginActivityModule->InitWithRefreshFlag(isNewDay);
    FishingActivityModule->InitWithRefreshFlag(isNewDay);
    GuildModule->CheckGuildItemHelp();
    FriendModule->CheckWateringFarmItems();
    SocialModule->CheckSelfShipHelp();
    if (isNewDay) ExecuteDailyRefresh();
    // The season is settled before the weekly refresh below calls BeginWeek on the same module.
    BattlePassModule->CheckSeason();
    PeriodicRefreshModule->CheckRefresh(PeriodicID::RefreshWeek, "", {this, &SceneActionModule::ExecuteWeeklyRefresh});
    PeriodicRefreshModule->CheckRefresh(PeriodicID::RefreshMonth, "", {this, &SceneActionModule::ExecuteMonthlyRefresh});
    if (isNewDay) ExecuteDailyRefreshRewards();
}
/// Whoever leaves the island open overnight finds the new day there, too, and the new week of his pass.
void SceneActionModule::OnTick() {
    if (!isTownOpen || SceneBuildModule->IsFriendMode()) return;
    TurnPeriods();
    // TurnPeriods is not awaited, so it may still be pending here. A gift it adds later is told on
    // a following tick.
    if (IsHome()) TellWhatWaited();
}
// The town and friend checks from OnTick are made again after the await, because the player may
// have left while Turn was pending.
Task<> SceneActionModule::TurnPeriods() {
    if (!co_await PeriodicRefreshModule->Turn() || !isTownOpen || SceneBuildModule->IsFriendMode())
        co_return;    // he finds it when he comes back
    GuildModule->CheckGuildTaskInit();
    SLGModule->CheckResetProductionPoints();
    if (CountDay()) StartDay(true);
}

// Stricter than the test in OnTick: during an outing or a long loading the periods still turn, but
// notices stay in the list.
bool SceneActionModule::IsHome() const {
    return isTownOpen && !SceneBuildModule->IsFriendMode() && !Outing::IsAway() && !UIExtensionModule->HasLongLoading();
}
void SceneActionModule::TellWhatWaited() {
    // The list is emptied before its actions run, so one that calls WhenHome again adds to the
    // fresh list, not to the one being walked.
    for (auto& action : std::exchange(waitingForHome, {})) action();
}

bool SceneActionModule::CheckDailyRefresh() const {
    return PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshDailyLogin, PeriodicID::RefreshDailyLogin_Module);
}

void SceneActionModule::ExecuteDailyRefresh() {
    Log("执行每日刷新逻辑");
    OrderModule->ResetSubmitOrderCount();
    OrderModule->ResetDailyOrder();
    GachaModule->ResetDailyRollTimes();
    BuiltInGameModule->ResetExchangeCount();
    AnimalModule->ResetCostGiftCount();
    FishingModule->ResetAnimalHelpedTimes();
    PlayerModule->RefreshDaily();
    // Uses the same two ids as CheckDailyRefresh and closes the day; without it the next tick
    // could take the same day for a new one.
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::RefreshDailyLogin, PeriodicID::RefreshDailyLogin_Module);
    GameStatisticsModule->AddNumber(GameStatisticsKey::Login, 1);
}
void SceneActionModule::ExecuteWeeklyRefresh() {
    Log("执行每周刷新逻辑");
    BattlePassModule->BeginWeek();
    FishingModule->ResetWeeklyReward();    // first: it looks at the score
    BuiltInGameModule->ResetWeeklyScore();
}
void SceneActionModule::ExecuteMonthlyRefresh() {
    Log("执行每月刷新逻辑");
    PlayerModule->ClearRenameCount();
    GuildModule->ReSetReNameCount();
}
void SceneActionModule::ExecuteDailyRefreshRewards() {
    // The reward is handled at once and just its window waits: first for home, then for its turn
    // in the TaskList queue.
    if (ShopModule->GiveDailyCardReward())
        WhenHome({this, [this] {
            CheckActionList::AddAction(CheckActionKey::TaskList, {this, [](CheckActionEnd end) {
                // The window is given end to call. If it did not open, end is called here, or the
                // queue would stop at this action.
                if (!ModuleControl::UIExtensionModule->ShowWindow("MonthlyCardGetDailyRewardWindow", end)->IsOpen()) end();
            }});
        }});
    // The check for a long absence has to come before SetLoginToday records the present login.
    PlayerModule->CheckIsLongTimeNoLogin();
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::RefreshLongTimeNoLogIn, "");
    PlayerModule->SetLoginToday();
}

// ---- once in a life

/// The tasks that these behaviours start.
static List<string> StartedTasks(const List<Ref<BehaviorContentData>>& behaviors) {
    // Behaviours of other kinds and those with an empty subject drop out: a dialogue, a start of
    // "A" and a start of "" give just "A".
    return behaviors
        .Where([](auto& behavior) {
        return behavior->actionObjectType == ActionObjectType::StartTaskEvent && !behavior->Subject().empty();
    }).Select([](auto& behavior) { return behavior->Subject(); });
}
/// A lesson ends the arrival. If the game went off before it, friends say once more what they had to say; gifts come once.
static void RepeatArrival(const List<Ref<BehaviorContentData>>& first) {
    const auto lessons =
        first.Where([](auto& behavior) { return behavior->actionObjectType == ActionObjectType::ActionShowTutorial; });
    // One started task in a state other than Running is enough to count the arrival as over.
    const bool isLate = StartedTasks(first).Any(
        [](auto& task) { return ModuleControl::TaskModule->GetTaskEventState(task) != TaskEventState::Running; });
    if (isLate ||
        !lessons.Any([](auto& lesson) { return ModuleControl::TutorialModule->IsFirstStartTutorial(lesson->Subject()); }))
        return;
    // Of a dialogue, a gift, a task start and a lesson, the dialogue and the lesson are played
    // again; the gift and the task start are not.
    BehaviorActionModule::Instance()->StartBehaviorActions(first.Where(
        [&](auto& behavior) { return behavior->actionObjectType == ActionObjectType::Dialogue || lessons.Contains(behavior); }));
}
void SceneActionModule::CheckBehaviorOnStartGame() {
    const auto& first = GlobalSettingCfg::Instance()->GetGlobalSettingData()->StartGameBehavior;
    if (ObjectStateModule->HasMark(StateMarkId::StartGameBehavior)) return RepeatArrival(first);
    BehaviorActionModule::Instance()->StartBehaviorActions(first);
    // Marked once the behaviours have been started, not when they have ended. That gap is what
    // RepeatArrival covers on a later start.
    ObjectStateModule->Mark(StateMarkId::StartGameBehavior);
}

void SceneActionModule::CheckUnlockAnimalOnStartGame() {
    const auto unlock = [](const List<string>& friends) {
        auto& animals = ModuleControl::AnimalModule;
        // Animals already unlocked are passed over, so this can run at each start.
        for (auto& id : friends)
            if (!animals->CheckIsUnlockAnimal(id)) animals->UnlockAnimal(id);
    };
    unlock(GlobalSettingCfg::Instance()->GetGlobalSettingData()->InitialAnimals);
    const auto ofThisLevel = BuildingObject_UnlockCfg::Instance()->GetUnlockBuildingIdListByLevel(PlayerModule->GetLevel());
    // The list holds uids of placed buildings; the config tables go by building id, so each uid is
    // translated first.
    for (auto& uid : PlayerModule->GetBuildingCompleteList())
        if (const string buildingId = PlayerModule->GetLinkBuildingId(uid); ofThisLevel.Contains(buildingId))
            unlock(BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->LinkSceneUnit);
}

// ---- tasks that an interrupted run left behind

static bool IsUntouched(const string& taskId) {
    // The repairs start a task just in this state, which lets them run at each start without
    // touching tasks under way.
    return ModuleControl::TaskModule->GetTaskEventState(taskId) == TaskEventState::None;
}

void SceneActionModule::CheckTaskStateOnStartGame() {
    Log("开始检查任务状态异常情况");
    ResumeShows();
    // Comes before the level repair, which judges by whether a task's followers have been started,
    // and this step may start some. The auto-complete refresh comes last and so sees what both
    // repairs began.
    RepairCompletedTaskChain();
    RepairLevelTasksByCurrentLevel();
    TaskModule->RefreshAutoCompleteTask();
}

/// What the last run still had to show. What this one has begun waits in its queue.
void SceneActionModule::ResumeShows() {
    // Reads the old flag and sets it in one step: the first call goes on, and a later one, as
    // after a visit to a friend, returns.
    if (std::exchange(hasResumed, true)) return;
    PlayerModule->ResumeClipPerformances();
    AnimalModule->ResumeIntroductions();
    PlayerModule->CheckLevelUpBehaviors();
    TutorialModule->ResumeWaiting();
}

void SceneActionModule::RepairCompletedTaskChain() {
    auto tasks = TaskEventCfg::Instance();
    // Walks a copy, so that starting tasks inside the loop cannot change the list under it.
    for (auto& ended : List(TaskModule->GetEndTaskEvents())) {
        if (!tasks->HasData(ended)) continue;
        for (auto& next : StartedTasks(tasks->GetData(ended)->CompletionBehavior)) {
            // If ended task A should start B and C, and B is running while C is None, just C is
            // started.
            if (!IsUntouched(next)) continue;
            LogWarning("[任务链修复] {0} -> {1}", ended, next);
            TaskModule->StartTaskEvent(next, true, true);
        }
    }
}

void SceneActionModule::RepairLevelTasksByCurrentLevel() {
    auto tasks = TaskEventCfg::Instance();
    for (int level = 1; level <= PlayerModule->GetLevel(); ++level) {
        // A level without a row is passed over whole, its object unlocks at the end of the loop
        // included.
        if (!LevelCfg::Instance()->HasData(Text(level))) continue;
        for (auto& taskId : LevelCfg::Instance()->GetData(Text(level))->GetLevelStartTaskList()) {
            if (TaskModule->GetEndTaskEvents().Contains(taskId) || !IsUntouched(taskId) || !tasks->HasData(taskId)) continue;
            // Say level task A leads to B. With A at None and B already running, A is started and
            // its reward collected at once, so it does not come up as a new task; with B at None
            // too, A is started as usual below.
            if (StartedTasks(tasks->GetData(taskId)->CompletionBehavior).Any([](auto& next) { return !IsUntouched(next); })) {
                TaskModule->StartTaskEvent(taskId, false, true);    // the story is past it
                TaskModule->CollectTaskEventReward(taskId);
                continue;
            }
            LogWarning("[等级任务修复] Level {0} Task {1}", level, taskId);
            TaskModule->StartTaskEvent(taskId, true, true);
        }
        for (auto& row : ObjectUnlockCfg::Instance()->GetUnlockObjectByLevel(level))
            ObjectStateModule->SetUnlock(row->UnlockId, row->IsUnlocked());
    }
    // The opening tasks are repaired at level 1 alone; from level 2 on the method ends here.
    if (PlayerModule->GetLevel() != 1) return;
    for (auto& taskId : StartedTasks(GlobalSettingCfg::Instance()->GetGlobalSettingData()->StartGameBehavior)) {
        if (!IsUntouched(taskId)) continue;
        LogWarning("[开始游戏任务修复] {0}", taskId);
        TaskModule->StartTaskEvent(taskId, true, true);
    }
}
