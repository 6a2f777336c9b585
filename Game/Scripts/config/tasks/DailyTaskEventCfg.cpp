/*
 * Ties the daily tasks and the login tasks to the modules that run them, hides the daily ones, and
 * works out the highest score that brings a reward.
 */
#include "config/tasks/DailyTaskEventCfg.h"
#include "tasks/BaseTaskEventModule.h"
#include "tasks/LinkedTaskModules.h"

DESCRIBE(DailyTaskEventVO, BaseTaskEventVO, DailyActivity);
DESCRIBE(DailyTaskEventCfg, BaseConfig);
DESCRIBE(DailyTaskEventRewardVO, Object, RewardId, DailyActivity, Reward);
DESCRIBE(DailyTaskEventRewardCfg, BaseConfig);
DESCRIBE(DailyLoginTaskEventVO, BaseTaskEventVO, Day, Activity);
DESCRIBE(DailyLoginTaskEventCfg, BaseConfig);
DESCRIBE(DailyLoginTaskEventRewardVO, Object, RewardId, Activity, Reward);
DESCRIBE(DailyLoginTaskEventRewardCfg, BaseConfig);

DailyTaskEventCfg::DailyTaskEventCfg()
    : BaseTaskEventCfg(
          "Config/Task/DailyTaskEvent", [] { return Ref<BaseTaskEventModule>(ModuleControl::DailyActivityModule.Get()); }) {}
Ref<DailyTaskEventVO> DailyTaskEventCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = BaseTaskEventCfg::OnDecodeCSVHandle(line, key);
    // Set after the row is read, so a value in the table can't bring the task back into view.
    row->HideTask = true;
    return row;
}
void DailyTaskEventRewardCfg::OnParserEndHandle() {
    // Starting again from zero drops the maximum of an earlier load. Rows of 20, 100 and 60 give
    // 100, an empty table gives 0.
    maxDailyActivity = 0;
    for (auto& row : ConfigList()) maxDailyActivity = std::max(maxDailyActivity, row->DailyActivity);
}
DailyLoginTaskEventCfg::DailyLoginTaskEventCfg()
    : BaseTaskEventCfg("Config/Task/DailyLoginTaskEvent",
          [] { return Ref<BaseTaskEventModule>(ModuleControl::DailyLoginActivityModule.Get()); }) {}
