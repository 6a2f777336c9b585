/*
 * Measures what one harvest costs while 300 tasks listen: it fills the achievement table and the
 * statistics, then times rounds of ten reports and holds the quickest to a budget.
 */
#include "Tests/Budget.h"
#include "config/tasks/AchievementCfg.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/AchievementTaskModule.h"

/// A harvest of somebody who has played for years, in microseconds.
static double AHarvestThat300TasksHear() {
    // Targets from 100000 up keep each task open through all 500 reports, and a group of its own
    // keeps it from waiting for another.
    string rows = "TaskEventId,EventCompletionType,EventCompletionParameter,TaskEventListId\n";
    for (int i = 0; i < 300; ++i)
        rows +=
            Format("T{0},Harvest,{1}#{2}#{3},G{0}\n", i, i % 3 ? "1101" : "-1", 100000 + i, i % 2 ? "Statistics" : "Complete");
    AchievementTaskEventCfg::Instance()->LoadCSV(*New<CSV>("Tasks", rows));
    for (int i = 0; i < 400; ++i)
        ModuleControl::GameStatisticsModule->SetNumber(i % 8 ? "GetItem" : GameStatisticsKey::Harvest, Text(1000 + i), i);
    const auto tasks = ModuleControl::AchievementTaskModule.Get();
    tasks->Init();
    double least = 1;
    for (int round = 0; round < 50; ++round) {
        const double begin = ThreadSeconds();
        for (int i = 0; i < 10; ++i) {
            ModuleControl::GameStatisticsModule->SetNumber(GameStatisticsKey::Harvest, "1101", round * 10 + i);
            tasks->TriggerTaskEvent(TaskEventType::Harvest, {"1101", EventActionType::Complete});
        }
        least = std::min(least, (ThreadSeconds() - begin) / 10);
    }
    // T2 counts 1101 with Complete, so it must have heard all 50 × 10 reports.
    if (tasks->GetTaskData_Int("T2") != 500) throw Error("{0} of 500 harvests were counted", tasks->GetTaskData_Int("T2"));
    return least * 1e6;
}
static Budget hearing{"µs of an event that 300 tasks listen to", {.figure = AHarvestThat300TasksHear, .most = 100}};
