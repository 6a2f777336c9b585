#pragma once
// Every record of the save. One whose feature does not exist yet stands here, empty under its name and with its version:
// who writes the feature moves it into a file of its own and includes that here.
#include "save/BaseDiskData.h"

/// Records of tasks.
struct BaseTaskDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }
};

struct BuildingDiskData : BaseDiskData {};
struct SLGDiskData : BaseDiskData { int NowSaveDataVer() const override { return 1; } };
struct ItemDiskData : BaseDiskData { int NowSaveDataVer() const override { return 1; } };
struct OrderDiskData : BaseDiskData {};
struct PlayerDiskData : BaseDiskData {};
struct PlayerBuildingDiskData : BaseDiskData {};
struct ObjectStateDiskData : BaseDiskData {};
struct TaskDiskData : BaseTaskDiskData {};
struct GameStageCleanObstacleTask : BaseTaskDiskData {};
struct GameStageDiskData : BaseTaskDiskData { int NowSaveDataVer() const override { return 2; } };
struct PlayGameDiskData : BaseDiskData {};
struct GachaDiskData : BaseDiskData {};
struct AnimalDiskData : BaseDiskData { int NowSaveDataVer() const override { return 2; } };
struct AnimalSportsMeetingDiskData : BaseDiskData {};
struct GuildData : BaseDiskData {};
struct GuildTaskDiskData : BaseTaskDiskData {};
struct SportSeasonStageDiskData : BaseTaskDiskData {};
struct AdventureDiskData : BaseDiskData {};
struct FishingDiskData : BaseDiskData {};
struct TimeData : BaseDiskData {};
struct BuiltInGamePointsDiskData : BaseDiskData {};
struct DailyActivityDiskData : BaseTaskDiskData {};
struct FishingActivityDiskData : BaseTaskDiskData {};
struct PeriodicRefreshDiskData : BaseDiskData {};
struct BuiltInGameDiskData : BaseDiskData {};
struct ShopDiskData : BaseDiskData {};
struct MiniGameDiskData : BaseDiskData {};
struct BuffDiskData : BaseDiskData {};
struct EveningPartyDiskData : BaseDiskData { int NowSaveDataVer() const override { return 1; } };
struct DayNightTimeDiskData : BaseDiskData {};
struct DailyLoginActivityDiskData : BaseTaskDiskData {};
struct ChatDiskData : BaseTaskDiskData {};
struct BattlePassDiskData : BaseDiskData {};
struct BattlePassTaskDiskData : BaseTaskDiskData {};
struct StatisticsDiskData : BaseDiskData {};
struct AnalyticsDiskData : BaseDiskData {};
struct WishDiskData : BaseDiskData {};
struct EmailDiskData : BaseDiskData {};
struct TownHallDiskData : BaseDiskData {};
struct AchievementDiskData : BaseTaskDiskData {};
struct LandscapingDataDiskData : BaseDiskData {};
struct ActivityDiskData : BaseDiskData {};
struct BuildingFirstSeenDiskData : BaseDiskData {};
struct CurrencyFlowDiskData : BaseDiskData {};
