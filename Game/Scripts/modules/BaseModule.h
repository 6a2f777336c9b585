#pragma once
#include "events/EventCenter.h"
#include "modules/ModuleControl.h"

struct TownHallDiskData; struct FishingActivityDiskData; struct AnimalDiskData; struct ChatDiskData; struct WishDiskData;
struct AnimalSportsMeetingDiskData; struct LandscapingDataDiskData; struct GuildData; struct GuildTaskDiskData; struct SportSeasonStageDiskData;
struct AdventureDiskData; struct TimeData; struct PeriodicRefreshDiskData; struct BuildingDiskData; struct SLGDiskData; struct StatisticsDiskData;
struct ItemDiskData; struct OrderDiskData; struct PlayerDiskData; struct PlayerBuildingDiskData; struct ObjectStateDiskData; struct TaskDiskData;
struct GameStageCleanObstacleTask; struct GameStageDiskData; struct PlayGameDiskData; struct GachaDiskData; struct FishingDiskData;
struct BuiltInGamePointsDiskData; struct BuiltInGameDiskData; struct MiniGameDiskData; struct ShopDiskData; struct BuffDiskData;
struct EveningPartyDiskData; struct DayNightTimeDiskData; struct DailyActivityDiskData; struct DailyLoginActivityDiskData; struct BattlePassDiskData;
struct BattlePassTaskDiskData; struct EmailDiskData; struct AchievementDiskData; struct ActivityDiskData;

/// The base of every module of the game. It reaches the other modules by their names, and the records of the save.
struct BaseModule : Object, ModuleControl {
    virtual void OnAddLinkEventHandle() {}
    virtual void OnRemoveLinkEventHandle() {}
    /// The player leaves his town, or his account: whatever the module remembers of them goes.
    /// If NetModule->IsInited(), he has only gone to the menu: what just a sign-in reads, stays.
    virtual void OnPlayerLeft() {}
    void AddLinkEvent() { OnAddLinkEventHandle(); }
    void RemoveLinkEvent() { OnRemoveLinkEventHandle(); }

    static Ref<::TownHallDiskData> TownHallDiskData();
    static Ref<::FishingActivityDiskData> FishingActivityDiskData();
    static Ref<::AnimalDiskData> AnimalDiskData();
    static Ref<::ChatDiskData> ChatDiskData();
    static Ref<::WishDiskData> WishDiskData();
    static Ref<::AnimalSportsMeetingDiskData> AnimalSportsMeetingDiskData();
    static Ref<::LandscapingDataDiskData> LandscapingDataDiskData();
    static Ref<::GuildData> GuildData();
    static Ref<::GuildTaskDiskData> GuildTaskDiskData();
    static Ref<::SportSeasonStageDiskData> SportSeasonStageDiskData();
    static Ref<::AdventureDiskData> AdventureDiskData();
    static Ref<::TimeData> TimeData();
    static Ref<::PeriodicRefreshDiskData> PeriodicRefreshDiskData();
    static Ref<::BuildingDiskData> BuildingDiskData();
    static Ref<::SLGDiskData> SLGDiskData();
    static Ref<::StatisticsDiskData> StatisticsDiskData();
    static Ref<::ItemDiskData> ItemDiskData();
    static Ref<::OrderDiskData> OrderDiskData();
    static Ref<::PlayerDiskData> PlayerDiskData();
    static Ref<::PlayerBuildingDiskData> PlayerBuildingDiskData();
    static Ref<::ObjectStateDiskData> ObjectStateDiskData();
    static Ref<::TaskDiskData> TaskDiskData();
    static Ref<::GameStageCleanObstacleTask> GameStageCleanObstacleTask();
    static Ref<::GameStageDiskData> GameStageDiskData();
    static Ref<::PlayGameDiskData> PlayGameDiskData();
    static Ref<::GachaDiskData> GachaDiskData();
    static Ref<::FishingDiskData> FishingDiskData();
    static Ref<::BuiltInGamePointsDiskData> BuiltInGamePointsDiskData();
    static Ref<::BuiltInGameDiskData> BuiltInGameDiskData();
    static Ref<::MiniGameDiskData> miniGameDiskData();
    static Ref<::ShopDiskData> ShopDiskData();
    static Ref<::BuffDiskData> BuffDiskData();
    static Ref<::EveningPartyDiskData> EveningPartyDiskData();
    static Ref<::DayNightTimeDiskData> DayNightTimeDiskData();
    static Ref<::DailyActivityDiskData> DailyActivityDiskData();
    static Ref<::DailyLoginActivityDiskData> DailyLoginActivityDiskData();
    static Ref<::BattlePassDiskData> BattlePassDiskData();
    static Ref<::BattlePassTaskDiskData> BattlePassTaskDiskData();
    static Ref<::EmailDiskData> EmailDiskData();
    static Ref<::AchievementDiskData> AchievementDiskData();
    static Ref<::ActivityDiskData> ActivityDiskData();
};
