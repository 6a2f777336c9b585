#pragma once
// What the tables ask of modules that are not written yet: each answers as on the first morning.
// Who writes a module moves it into a file of its own and includes that here.
#include "animals/AnimalModule.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "modules/BaseModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "production/SLGModule.h"
#include "production/TownHallModule.h"
#include "production/WishModule.h"
#include "resources/Resources.h"
#include "settings/SettingsModule.h"
#include "tasks/LinkedTaskModules.h"
#include "tasks/TaskModule.h"
#include "town/ground/GroundObjectConfig.h"
#include "ui/TopMiddleMessage.h"
#include "units/SceneActionModule.h"
#include "units/SceneBuildLinkModule.h"


/// Goods of an order.
struct OrderItemData : Object {
    string itemId;
    int itemCount = 0;
};

struct AchievementModule : BaseModule {
    List<string> GetAchievementsByTagId(const string& tagId) const { return {}; }
};

// Games and events that come later: none of them is on
struct MiniGameEventName {
    static constexpr Event<> ExpeditionSceneStateChange = "ExpeditionSceneStateChange";
};
struct MiniGameModule : BaseModule {
    void Init() {}
    void ClickExpedition(Vector2 screenPoint) {}
    Ref<EventCenter> MiniGameEventCenter = New<EventCenter>();
    Ref<Object> controlCache;            // the board of match-three while it is open
    bool IsExpedition() const { return false; }
    bool IsMining() const { return false; }
    int GetLivability() const { return 0; }              // of the museum
};
struct AnimalSportsMeetingModule : BaseModule {
    void Init() {}
    bool InSportGame() const { return false; }
};
struct FishingModule : BaseModule {
    Ref<Entity> GetOrCreateScene() { return nullptr; }
    bool InFishingScene() const { return false; }
    bool isInFishingPool() const { return false; }
    int GetFishLivability() const { return 0; }
    void CheckAquariumMedalTimeCountdown() {}
    void UpdateAquariumLureTimeCountdown() {}
    void ResetAnimalHelpedTimes() {}
    void ResetWeeklyReward() {}
};
struct GachaModule : BaseModule {
    bool IsGachaShowing() const { return false; }
    void ResetDailyRollTimes() {}
};
struct BuiltInGameModule : BaseModule {
    int GetCurrentVitality(const string& vitId) const { return 0; }
    int GetMaxVIT(const string& vitId) const { return 0; }
    void CheckVitalityTimeCountdown() {}
    void ResetExchangeCount() {}
    void ResetWeeklyScore() {}
};
struct BattlePassModule : BaseModule {
    void ResetMaxExpOnMonday() {}
};
struct GuildModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    void Init() {}
    void CheckGuildTaskInit() {}
    void CheckGuildItemHelp() {}
};
struct AdventureModule : BaseModule {
    void Init() {}
};
struct EmailModule : BaseModule {
    void Init() {}
    void CheckNewAnnouncement() {}
};
struct SocialModule : BaseModule {
    void CheckJumpToHelp() {}                            // a friend has asked for help before the town was there
    Task<> CheckSelfShipHelp() { co_return; }            // what guild mates have sent to the ships
};
struct ChatModule : BaseModule {
    Task<> Init() { co_return; }
    Task<> UnInit() { co_return; }
};
struct AnalyticsModule : BaseModule {
    void RecordDeviceLogin() {}
};
struct EveningPartyEventName {
    static constexpr Event<> OnChangeRestState = "OnChangeRestState";
};
struct EveningPartyModule : BaseModule {
    bool GetIsInRestState() const { return false; }
    void ShowInRestStateTips_Order() {}
    Ref<EventCenter> EveningPartyEvent = New<EventCenter>();
};
struct TutorialEventName {
    static constexpr Event<string> TutorialChanged = "TutorialChanged", OnResetTutorial = "OnResetTutorial";
};
struct TutorialModule : BaseModule {
    void Init() {}
    bool IsInTutorial(const string& tutorialId) const { return false; }
    void StartTutorial(const string& tutorialId) {}
    void OpenTutorialPageSummaryWindow(const List<string>& pageIds) {}
    Ref<EventCenter> TutorialEvent = New<EventCenter>();
};
