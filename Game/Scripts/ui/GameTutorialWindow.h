#pragma once
#include "ui/WindowOf.h"

struct LocalizationLabel;

/// The title and the picture of a lesson.
struct GameTutorialUI : BaseObject {
    void PlayTutoriaAnim(const string& desc, const string& name);
    Ref<Entity> content;
    Ref<LocalizationLabel> title;
    Ref<Entity> tutorialAnim;
};
struct GameTutorialWindow : WindowOf<GameTutorialWindow> {
    void OnClosed() override;
    Action<> closedWindiw;
};
