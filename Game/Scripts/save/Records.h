#pragma once
// Every record of the save. One whose feature does not exist yet stands here, empty under its name and with its version:
// who writes the feature moves it into a file of its own and includes that here.
#include "items/BuffDiskData.h"
#include "items/ItemDiskData.h"
#include "player/PlayerDiskData.h"
#include "production/SLGDiskData.h"
#include "production/TownHallDiskData.h"
#include "production/WishDiskData.h"
#include "progress/ObjectStateDiskData.h"
#include "progress/OrderDiskData.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/StatisticsDiskData.h"
#include "progress/TimeModule.h"
#include "scene/DayNightModule.h"
#include "tasks/TaskDiskData.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "views/PlayGameDiskData.h"

struct GachaDiskData : BaseDiskData {};
struct AnimalDiskData : BaseDiskData { int NowSaveDataVer() const override { return 2; } };
struct AnimalSportsMeetingDiskData : BaseDiskData {};
struct GuildData : BaseDiskData {};
struct GuildTaskDiskData : BaseTaskDiskData {};
struct SportSeasonStageDiskData : BaseTaskDiskData {};
struct AdventureDiskData : BaseDiskData {};
struct FishingDiskData : BaseDiskData {};
struct BuiltInGamePointsDiskData : BaseDiskData {};
struct DailyActivityDiskData : BaseTaskDiskData {};
struct FishingActivityDiskData : BaseTaskDiskData {};
struct BuiltInGameDiskData : BaseDiskData {};
struct ShopDiskData : BaseDiskData {};
struct MiniGameDiskData : BaseDiskData {};
struct EveningPartyDiskData : BaseDiskData { int NowSaveDataVer() const override { return 1; } };
struct DailyLoginActivityDiskData : BaseTaskDiskData {};
struct ChatDiskData : BaseTaskDiskData {};
struct BattlePassDiskData : BaseDiskData {};
struct BattlePassTaskDiskData : BaseTaskDiskData {};
struct AnalyticsDiskData : BaseDiskData {};
struct EmailDiskData : BaseDiskData {};
struct AchievementDiskData : BaseTaskDiskData {};
struct LandscapingDataDiskData : BaseDiskData {};
struct ActivityDiskData : BaseDiskData {};
struct CurrencyFlowDiskData : BaseDiskData {};
