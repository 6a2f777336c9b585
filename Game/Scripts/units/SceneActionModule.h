#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct SceneActionEventName {
    static constexpr Event<> InitedMap = "InitedMap", UnlockNewNPCPerformanceStateChanged = "UnlockNewNPCPerformanceChanged", OnSkip = "OnSkip";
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
    void MapInited();
    Task<> CheckStartGame();
    bool CheckDailyRefresh() const;                      // a new day has begun
    Task<bool> CheckWeeklyRefresh();
    Task<bool> CheckMonthlyRefresh();

    // The stage is not there yet: who waits for the end of a performance goes on at once
    void PlayScenePerformance(const string& performanceId, const Ref<ScenePerformanceParam>& param, const Action<>& success, const Action<>& fail = {},
                              const Action<>& skip = {}) { success(); }
    void RunUnlockNewNPCPerformance(const List<string>& unitIds, const string& buildingUId, const Action<>& ended, const Action<>& failed) { ended(); }
    void ShowSkipWindowOnEnterStoryMode() {}
    void PlayWishPerformance(const string& sceneUnitId) {}

    Ref<EventCenter> SceneActionEvent = New<EventCenter>();

private:
    void BeforeCheckStartGame();
    void ExecuteDailyRefresh();
    void ExecuteWeeklyRefresh();
    void ExecuteMonthlyRefresh();
    void CheckBehaviorOnStartGame();
    void CheckUnlockAnimalOnStartGame();
    void CheckTaskStateOnStartGame();
    void RepairCompletedTaskChain();
    void RepairLevelTasksByCurrentLevel();
    void ExecuteDailyRefreshRewards();
};
