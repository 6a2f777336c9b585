#pragma once
#include "tasks/AchievementTaskModule.h"
#include "tasks/BattlePassTaskModule.h"
#include "tasks/DailyActivityModule.h"
#include "tasks/DailyLoginActivityModule.h"
#include "tasks/GameStageCleanObstacleEventModule.h"
#include "tasks/GameStageModule.h"
#include "tasks/SportSeasonStageModule.h"

// All modules whose tasks hear of everything through the story's module. Who writes the last feature moves it into a file of its own.
struct FishingActivityModule : BaseTaskEventModule {
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
};
