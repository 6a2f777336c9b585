/*
 * Finds the last stage of the story and ties the two kinds of stage goals to the modules that run
 * them.
 */
#include "config/tasks/GameStageCfg.h"
#include "tasks/BaseTaskEventModule.h"
#include "tasks/LinkedTaskModules.h"

DESCRIBE(GameStageVO, Object, GameStageID, MainName, TargetList, RewardItemList);
DESCRIBE(GameStageCfg, BaseConfig);
DESCRIBE(GameStageEventVO, BaseTaskEventVO);
DESCRIBE(GameStageEventCfg, BaseConfig);
DESCRIBE(GameStageCleanObstacleEventVO, BaseTaskEventVO);
DESCRIBE(GameStageCleanObstacleEventCfg, BaseConfig);

void GameStageCfg::OnParserEndHandle() {
    // Starts from a real row rather than from 1, so the result is an id of the table whenever it
    // has rows: 3, 7 and 5 give 7. An empty table gives 1.
    maxStageId = ConfigList().IsEmpty() ? 1 : ConfigList()[0]->GameStageID;
    for (auto& row : ConfigList()) maxStageId = std::max(maxStageId, row->GameStageID);
}
GameStageEventCfg::GameStageEventCfg()
    : BaseTaskEventCfg(
          "Config/Task/GameStageEvent", [] { return Ref<BaseTaskEventModule>(ModuleControl::GameStageModule.Get()); }) {}
GameStageCleanObstacleEventCfg::GameStageCleanObstacleEventCfg()
    : BaseTaskEventCfg("Config/Task/GameStageCleanObstacleEvent",
          [] { return Ref<BaseTaskEventModule>(ModuleControl::GameStageCleanObstacleEventModule.Get()); }) {}
