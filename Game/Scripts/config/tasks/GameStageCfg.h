#pragma once
#include "config/tasks/TaskEventCfg.h"

/// A chapter of the island's story: its goals, and what they bring together.
struct GameStageVO : Object {
    int GameStageID = 0;
    string MainName;
    List<string> TargetList;    // rows of GameStageEventCfg
    List<Ref<ItemCount>> RewardItemList;
};
struct GameStageCfg : CSVConfig<GameStageVO, GameStageCfg> {
    static constexpr const char* File = "Config/Task/GameStage";
    void OnParserEndHandle() override;
    int GetMaxStageId() const { return maxStageId; }
    int maxStageId = 1;
};

struct GameStageEventVO : BaseTaskEventVO {};
struct GameStageEventCfg : BaseTaskEventCfg<GameStageEventVO, GameStageEventCfg> {
    GameStageEventCfg();
    Ref<GameStageEventVO> GetGameStageInfo(const string& id) const { return csvData.Find(id); }    // none when there is none
};

struct GameStageCleanObstacleEventVO : BaseTaskEventVO {};
/// Goals about clearing ruins.
struct GameStageCleanObstacleEventCfg : BaseTaskEventCfg<GameStageCleanObstacleEventVO, GameStageCleanObstacleEventCfg> {
    GameStageCleanObstacleEventCfg();
};
