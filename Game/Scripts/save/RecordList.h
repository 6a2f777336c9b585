/*
 * One macro lists the records, and whoever expands it decides through the RECORD argument what an
 * entry becomes. Here the entries become forward declarations; DataFactory.h turns the same list
 * into a Ref field for each record. The first name is the class and, through GetSaveKey, also
 * decides the key of the text, while the second is the field in the factory:
 * RECORD(AnimalDiskData, animalDiskData) gives the field animalDiskData and the key
 * DataFactory_AnimalDiskData. Renaming a class therefore changes its key, and a text saved under
 * the old key no longer belongs to that record.
 */
#pragma once
// Every record of the save, once: RECORD(its class, its name in the factory and in saves of the first games).
#define EACH_RECORD(RECORD)                                                                                                      \
    RECORD(BuildingDiskData, buildingDiskData)                                                                                   \
    RECORD(SLGDiskData, slgDiskData)                                                                                             \
    RECORD(ItemDiskData, ItemDiskData)                                                                                           \
    RECORD(OrderDiskData, orderDiskData)                                                                                         \
    RECORD(PlayerDiskData, PlayerDiskData)                                                                                       \
    RECORD(PlayerBuildingDiskData, PlayerBuildingDiskData)                                                                       \
    RECORD(ObjectStateDiskData, ObjectStateDiskData)                                                                             \
    RECORD(TaskDiskData, TaskDiskData)                                                                                           \
    RECORD(GameStageCleanObstacleTask, GameStageCleanObstacleTask)                                                               \
    RECORD(GameStageDiskData, GameStageDiskData)                                                                                 \
    RECORD(PlayGameDiskData, PlayGameDiskData)                                                                                   \
    RECORD(GachaDiskData, GachaDiskData)                                                                                         \
    RECORD(AnimalDiskData, animalDiskData)                                                                                       \
    RECORD(AnimalSportsMeetingDiskData, animalSportsMeetingDiskData)                                                             \
    RECORD(GuildData, guildData)                                                                                                 \
    RECORD(GuildTaskDiskData, guildTaskDiskData)                                                                                 \
    RECORD(SportSeasonStageDiskData, sportSeasonStageDiskData)                                                                   \
    RECORD(AdventureDiskData, adventureDiskData)                                                                                 \
    RECORD(FishingDiskData, FishingDiskData)                                                                                     \
    RECORD(TimeData, timeData)                                                                                                   \
    RECORD(BuiltInGamePointsDiskData, BuiltInGamePointsDiskData)                                                                 \
    RECORD(DailyActivityDiskData, dailyActivityDiskData)                                                                         \
    RECORD(FishingActivityDiskData, FishingActivityDiskData)                                                                     \
    RECORD(PeriodicRefreshDiskData, periodicRefreshDiskData)                                                                     \
    RECORD(BuiltInGameDiskData, builtInGameDiskData)                                                                             \
    RECORD(ShopDiskData, shopDiskData)                                                                                           \
    RECORD(MiniGameDiskData, miniGameDiskData)                                                                                   \
    RECORD(BuffDiskData, BuffDiskData)                                                                                           \
    RECORD(EveningPartyDiskData, EveningPartyDiskData)                                                                           \
    RECORD(DayNightTimeDiskData, DayNightTimeDiskData)                                                                           \
    RECORD(DailyLoginActivityDiskData, DailyLoginActivityDiskData)                                                               \
    RECORD(ChatDiskData, ChatDiskData)                                                                                           \
    RECORD(BattlePassDiskData, BattlePassDiskData)                                                                               \
    RECORD(BattlePassTaskDiskData, BattlePassTaskDiskData)                                                                       \
    RECORD(StatisticsDiskData, statisticsDiskData)                                                                               \
    RECORD(AnalyticsDiskData, analyticsDiskData)                                                                                 \
    RECORD(WishDiskData, WishDiskData)                                                                                           \
    RECORD(EmailDiskData, EmailDiskData)                                                                                         \
    RECORD(TownHallDiskData, TownHallDiskData)                                                                                   \
    RECORD(AchievementDiskData, AchievementDiskData)                                                                             \
    RECORD(LandscapingDataDiskData, LandscapingDataDiskData)                                                                     \
    RECORD(ActivityDiskData, ActivityDiskData)                                                                                   \
    RECORD(BuildingFirstSeenDiskData, BuildingFirstSeenDiskData)                                                                 \
    RECORD(CurrencyFlowDiskData, CurrencyFlowDiskData)

// Uses the class and drops the name: RECORD(TimeData, timeData) becomes "struct TimeData;". Such a
// declaration is enough for the Ref fields in DataFactory.h, so that header does not have to pull
// in the headers of all the features; code that reaches into a record includes its own header or
// Records.h. The expansion has to stay outside any namespace, because the factory names the
// classes as ::T. It needs that prefix since some fields bear the same name as their class, as in
// RECORD(ItemDiskData, ItemDiskData).
#define RECORD_CLASS(T, name) struct T;
// A new entry is declared here by itself, but it also needs a definition derived from
// BaseDiskData, which Records.h should include, and a line in Records.txt, which a test asks for.
// A class may stand in the list only once, since two entries of one class would share a key.
// Backslashes join the list into a single line before comments are removed, so a // comment
// between the entries would swallow all that follow it. The last entry has no backslash, and one
// added behind it must give the former last line its own.
EACH_RECORD(RECORD_CLASS)
#undef RECORD_CLASS
