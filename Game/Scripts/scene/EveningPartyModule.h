#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct EveningPartyEventName {
    static constexpr Event<> OnChangeRestState = "OnChangeRestState";
};

/// The party in the evening, and the rest after it. So far everybody stays awake.
struct EveningPartyModule : BaseModule {
    bool GetIsInRestState() const { return false; }
    bool GetIsInEveningPartyState() const { return false; }
    void ShowInRestStateTips_Order() {}
    void ResetRestAndPartyState() {}

    List<string> EveningPartyAnimals;
    Ref<EventCenter> EveningPartyEvent = New<EventCenter>();
};
