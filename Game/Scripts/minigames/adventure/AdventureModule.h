#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct AdventureEventItemData;

struct AdventureModuleEventName {
    static constexpr Event<> ResetAdventureCount = "ResetAdventureCount";
};

/// Small encounters at a fork in the wood. Each costs as much as a walk; a day has a hundred of them.
struct AdventureModule : BaseModule {
    static constexpr int maxAdventureCount = 100;
    void Init();    // at each sign-in
    void OnPlayerLeft() override;

    void EnterAdventureScene();
    void ExitAdventureScene();

    bool CheckIsCanStart() const;    // false: the player knows why
    /// His answer. With it all is paid, given, counted and saved, and others wait at the fork. False: it is over already.
    bool CompleteAdventureEvent(const Ref<AdventureEventItemData>& event, bool isOptionA);
    const List<Ref<AdventureEventItemData>>& GetAdventureEventItemDatas() const;
    int GetAdventureCount() const;
    void CheckIsRefreshAddSchedule();
    void CheckIsRefreshLimitTriggerCount();

    Ref<EventCenter> adventureModuleEvent = New<EventCenter>();
private:
    void RandomEvent();
    Ref<Entity> adventureScene;    // from the moment when the curtain begins to fall
};
