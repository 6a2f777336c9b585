#include "tasks/LinkedTaskModules.h"
#include "config/tasks/AchievementCfg.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "config/tasks/GameStageCfg.h"
#include "fishing/FishingActivityDiskData.h"
#include "tasks/AchievementDiskData.h"
#include "tasks/BattlePassTaskDiskData.h"
#include "tasks/DailyActivityDiskData.h"
#include "tasks/DailyLoginActivityDiskData.h"
#include "tasks/SportSeasonStageDiskData.h"

DESCRIBE(SportSeasonStageDiskData, BaseTaskDiskData);
DESCRIBE(DailyActivityDiskData, BaseTaskDiskData);
DESCRIBE(FishingActivityDiskData, BaseTaskDiskData);
DESCRIBE(DailyLoginActivityDiskData, BaseTaskDiskData);
DESCRIBE(BattlePassTaskDiskData, BaseTaskDiskData);

static const Supply<DailyActivityModule> dailyActivity(&NewAs<DailyActivityModule>);
static const Supply<FishingActivityModule> fishingActivity(&NewAs<FishingActivityModule>);
static const Supply<GameStageModule> gameStage(&NewAs<GameStageModule>);
static const Supply<DailyLoginActivityModule> dailyLogin(&NewAs<DailyLoginActivityModule>);
static const Supply<BattlePassTaskModule> battlePassTask(&NewAs<BattlePassTaskModule>);
static const Supply<SportSeasonStageModule> sportSeasonStage(&NewAs<SportSeasonStageModule>);
static const Supply<GameStageCleanObstacleEventModule> gameStageCleanObstacle(&NewAs<GameStageCleanObstacleEventModule>);
static const Supply<AchievementTaskModule> achievementTask(&NewAs<AchievementTaskModule>);

Ref<BaseTaskDiskData> DailyActivityModule::C_TaskDiskData() const { return DailyActivityDiskData(); }
Ref<ITaskEventCfg> DailyActivityModule::C_TaskEventCfg() const { return DailyTaskEventCfg::Instance(); }
Ref<BaseTaskDiskData> FishingActivityModule::C_TaskDiskData() const { return FishingActivityDiskData(); }
Ref<BaseTaskDiskData> GameStageModule::C_TaskDiskData() const { return GameStageDiskData(); }
Ref<ITaskEventCfg> GameStageModule::C_TaskEventCfg() const { return GameStageEventCfg::Instance(); }
Ref<BaseTaskDiskData> DailyLoginActivityModule::C_TaskDiskData() const { return DailyLoginActivityDiskData(); }
Ref<ITaskEventCfg> DailyLoginActivityModule::C_TaskEventCfg() const { return DailyLoginTaskEventCfg::Instance(); }
Ref<BaseTaskDiskData> BattlePassTaskModule::C_TaskDiskData() const { return BattlePassTaskDiskData(); }
Ref<BaseTaskDiskData> SportSeasonStageModule::C_TaskDiskData() const { return SportSeasonStageDiskData(); }
Ref<BaseTaskDiskData> GameStageCleanObstacleEventModule::C_TaskDiskData() const { return GameStageCleanObstacleTask(); }
Ref<ITaskEventCfg> GameStageCleanObstacleEventModule::C_TaskEventCfg() const { return GameStageCleanObstacleEventCfg::Instance(); }
Ref<BaseTaskDiskData> AchievementTaskModule::C_TaskDiskData() const { return AchievementDiskData(); }
Ref<ITaskEventCfg> AchievementTaskModule::C_TaskEventCfg() const { return AchievementTaskEventCfg::Instance(); }
List<string> AchievementTaskModule::GetTaskIdsByAchievementId(const string& achievementId) const {
    return AchievementTaskEventCfg::Instance()->GetTaskIdsByAchievementId(achievementId);
}
