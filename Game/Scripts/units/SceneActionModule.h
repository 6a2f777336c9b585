#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct CellObject;
struct ItemCount;
struct SceneBuildLink;
struct ScenePerformance;
struct ScenePerformanceVO;
struct UnlockNewNPCPerformance;

struct SceneActionEventName {
    static constexpr Event<> InitedMap = "InitedMap", UnlockNewNPCPerformanceStateChanged = "UnlockNewNPCPerformanceChanged",
                             OnSkip = "OnSkip";
};
NAMES(ScenePerformanceId, WishlistEnds, WishlistBegins);

/// Who performs, and where.
struct ScenePerformanceParam : Object {
    string sceneUnitId;
    bool isResetPoint = false;
    Vector3 resetPoint{0};
    List<string> notHideBuilding;
    float exitWaitTime = 0, startWaitTime = 0;
};

/// What happens when the island has been built: new days begin, friends move in, tasks go on where they stopped.
struct SceneActionModule : BaseModule {
    void Created() override;
    void MapInited();
    void KeepStoriesForHome();    // talks, lessons and new levels wait until his own island lies open before him
    void CheckStartGame();
    bool CheckDailyRefresh() const;    // a new day has begun
    /// Within a second, or as soon as he plays on his own island. Never, if he signs out before.
    /// KeepStoriesForHome stops the whole queue of stories, which has to go on at sea and in races: new levels are told there.
    void WhenHome(Action<> action) { waitingForHome.Add(action); }
    List<Ref<ItemCount>> unseenGifts;    // TreasureRewardWindow::ShowLeft tells of them

    // Shows: SceneActionModule.Shows.cpp. Whoever waits for one hears of its end in every case
    void PlayScenePerformance(const string& performanceId, Ref<ScenePerformanceParam> param, Action<> success = {},
        const Action<>& fail = {}, const Action<>& skip = {});
    void PlayScenePerformance(
        const string& performanceId, Vector3 point, const Action<>& success = {}, const Action<>& fail = {});
    Ref<ScenePerformance> GetRunningPerformanceFromQueue(const string& performanceId) const;
    void OnScenePerformanceEnd(const Ref<ScenePerformance>& performance);    // it is cleared away
    void ShowSkipWindow(Action<> skip = {});                                 // for the show that began first
    void ShowSkipWindowOnEnterStoryMode(const Action<>& skip = {});
    void SetSkipBtnWindowSibling();
    void RunUnlockNewNPCPerformance(
        const List<string>& unitIds, const string& buildingUId, const Action<>& ended, const Action<>& failed);
    string ShowMusic() const;       // of the show that goes on; empty: the town's
    void BreakOffIntroduction();    // its house is about to go
    void PlayWishPerformance(const string& sceneUnitId);
    void OnPlayerLeft() override;

    // Where evenings end
    string GetCampfireId() const;
    string GetSleepHomeId() const;
    Ref<CellObject> GetCampfireCellObject() const;

    Ref<EventCenter> SceneActionEvent = New<EventCenter>();
    Ref<ScenePerformance> runningScenePerformance;          // the one that began last
    List<Ref<ScenePerformance>> runningPerformanceQueue;    // the oldest first

private:
    void BeforeCheckStartGame();
    void BeginPeriods();
    bool CountDay();
    void StartDay(bool isNewDay);
    Task<> TurnPeriods();
    void OnTick();
    bool IsHome() const;
    void TellWhatWaited();
    void ExecuteDailyRefresh();
    void ExecuteWeeklyRefresh();
    void ExecuteMonthlyRefresh();
    void CheckBehaviorOnStartGame();
    void CheckUnlockAnimalOnStartGame();
    void CheckTaskStateOnStartGame();
    void ResumeShows();
    void RepairCompletedTaskChain();
    void RepairLevelTasksByCurrentLevel();
    void ExecuteDailyRefreshRewards();

    void RunScenePerformance(const string& performanceId, const Ref<Entity>& pattern, const Ref<ScenePerformanceParam>& param,
        const Action<>& success, const Action<>& fail);
    void LeaveQueue(const Ref<ScenePerformance>& performance);
    void OnPlayScenePerformanceEnd(const Ref<ScenePerformance>& performance);
    void PlayGroup(const Ref<ScenePerformanceVO>& group, const Action<>& success, const Action<>& fail);
    void OnClickSkip(const Ref<ScenePerformance>& performance);
    void OnClickConfirmSkipAlert(const Ref<ScenePerformance>& performance);
    Ref<Entity> Stage();
    bool isHearingWish = false, isTownOpen = false, hasResumed = false;
    List<Action<>> waitingForHome;
    int departures = 0;    // to the menu: there no show begins
    Ref<::SceneBuildLink> sceneBuildLink;
    Ref<::UnlockNewNPCPerformance> unlockNewNPCPerformance;
};
