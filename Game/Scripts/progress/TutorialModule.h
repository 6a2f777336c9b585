#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct TutorialEventName {
    static constexpr Event<string> TutorialChanged = "TutorialChanged", OnResetTutorial = "OnResetTutorial";
};

/// Shows the first steps. So far the player finds them himself.
struct TutorialModule : BaseModule {
    void Init() {}
    bool IsInTutorial(const string& tutorialId) const { return false; }
    void StartTutorial(const string& tutorialId) {}
    void OpenTutorialPageWindow(const string& pageId, const Action<>& onClose = {}) { onClose(); }
    void OpenTutorialPageSummaryWindow(const List<string>& pageIds) {}

    Ref<EventCenter> TutorialEvent = New<EventCenter>();
};
