#pragma once
#include "ui/BaseGamePopupWindow.h"

struct LocalizationLabel;

/// The title and the picture of a lesson.
struct GameTutorialUI : BaseObject {
    void PlayTutoriaAnim(const string& desc, const string& name);
    Ref<Entity> content;
    Ref<LocalizationLabel> title;
    Ref<Entity> tutorialAnim;
};
struct GameTutorialWindow : BaseGamePopupWindow {
    static Ref<GameTutorialWindow> Instance() { return InstanceOf<GameTutorialWindow>(); }
    void OnClosed() override;
    Action<> closedWindiw;
};
