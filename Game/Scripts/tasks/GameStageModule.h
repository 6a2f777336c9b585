#pragma once
#include "tasks/BaseTaskEventModule.h"

struct GameStageEventVO;
struct GameStageVO;

struct GameStageEventName {
    static constexpr Event<int> CompleteGameStage = "CompleteGameStage";    // which one
};

/// The chapters of the island: each has a few targets, and a gift when all of them are reached.
struct GameStageModule : BaseTaskEventModule {
    void OnInit() override;
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;

    int GetGameStage() const;                   // from 1; after the last one it stays there
    bool IsAllComplete() const;                 // the last gift has been taken
    Ref<GameStageVO> GetGameStageVO() const;    // none: the table has no such stage
    List<Ref<GameStageEventVO>> GetGameStageEventVOs() const;
    int stageTargetCount() const { return GetGameStageEventVOs().Count(); }
    const List<bool>& GetGameStageTargetState() const { return gameStageTargetState; }
    int GetGameStageFinishTargetCount() const;
    void UpdateGameStageTargetState();
    bool IsCanCompleteStage();
    bool CompleteGameStage();    // pays, and goes on to the next; false: not reached yet, no room for the gift, or no stage left
    int GetCleanObstacleCount() const;    // ruins in the player's whole life

    List<bool> gameStageTargetState;
private:
    void StartTargets();
};
