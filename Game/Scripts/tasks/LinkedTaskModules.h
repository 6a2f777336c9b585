#pragma once
#include "fishing/FishingActivityModule.h"
#include "tasks/AchievementTaskModule.h"
#include "tasks/BattlePassTaskModule.h"
#include "tasks/DailyActivityModule.h"
#include "tasks/DailyLoginActivityModule.h"
#include "tasks/GameStageCleanObstacleEventModule.h"
#include "tasks/GameStageModule.h"
#include "tasks/SportSeasonStageModule.h"

// All modules whose tasks hear of everything through the story's module.
