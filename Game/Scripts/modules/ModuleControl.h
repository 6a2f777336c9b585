#pragma once
#include "core/Macros.h"
#include "modules/ModuleSlot.h"

/// Every module, once: MODULE(its class, its name). They are made together, in this order, when one is first asked for: their
/// constructors use none. One that has no class yet reads as none.
#define EACH_MODULE(MODULE)                                                                                                      \
    FOR_EACH(MODULE_BY_NAME, MODULE, CameraModule, PlayerModule, ItemModule, SocialModule, InputControlModule, SceneBuildModule, \
        SceneBuildLinkModule, ClimateModule, GameStageModule, AnimalModule, GuildModule, AnimalSportsMeetingModule,              \
        SportSeasonStageModule, AdventureModule, PeriodicRefreshModule, EmailModule, SceneBuildBlueprintModule,                  \
        LandscapingModule, SLGModule, TimeModule, DayNightModule, OrderModule, TipsModule, UnitModule, NetModule,                \
        NetWorkToolModule, ObjectStateModule, PlayModule, SceneActionModule, TaskModule, GameStageCleanObstacleEventModule,      \
        EffectModule, SettingsModule, AudioModule, ChatModule, FriendModule, GachaModule, FishingModule, FishingSkillModule,     \
        FishSkillModule, MessageModule, BuiltInGameModule, MiniGameModule, ActivityModule, DailyActivityModule,                  \
        FishingActivityModule, DailyLoginActivityModule, RankingModule, UIExtensionModule, ShopModule, TutorialModule,           \
        BuffModule, EveningPartyModule, BattlePassModule, BattlePassTaskModule, GameStatisticsModule, WishModule,                \
        (VokAssetModule, AssetModule), LoadingMapModule, VokDLoadItemModule, TownHallModule, AnalyticsModule,                    \
        FishingTaskEventModule, AchievementModule, AchievementTaskModule, AntiCheatingModule)
#define MODULE_BY_NAME(MODULE, name) IF_BRACKETED(name)(MODULE name)(MODULE(name, name))

#define MODULE_CLASS(T, name) struct T;
EACH_MODULE(MODULE_CLASS)
#undef MODULE_CLASS

/// How all reach them. A test puts its own in place: ModuleControl::NetModule = New<FakeNet>();
struct ModuleControl {
    template <class T> using Slot = ModuleSlot<T, ModuleControl>;
#define MODULE_SLOT(T, name) static Slot<::T> name;
    EACH_MODULE(MODULE_SLOT)
#undef MODULE_SLOT
};
