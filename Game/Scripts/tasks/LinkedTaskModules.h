#pragma once
#include "tasks/BaseTaskEventModule.h"

// Modules whose tasks hear of everything through the story's module. Each has its table and its record; who writes its feature
// moves it into a file of its own.
struct DailyActivityModule : BaseTaskEventModule {
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
};
struct FishingActivityModule : BaseTaskEventModule {
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
};
struct GameStageModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
};
struct DailyLoginActivityModule : BaseTaskEventModule {
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
};
struct BattlePassTaskModule : BaseTaskEventModule {
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
};
struct SportSeasonStageModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
};
struct GameStageCleanObstacleEventModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
};
struct AchievementTaskModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
    List<string> GetTaskIdsByAchievementId(const string& achievementId) const;
};
