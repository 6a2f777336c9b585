#pragma once
#include "ui/BaseObject.h"

struct LocalizationLabel;
struct Sprite;

/// How an entry looks as the chosen one of its list, and else: its sheet and the colour of its text, or a frame around it.
/// Lists show it by themselves; for two or three buttons that are one choice their window does.
struct ChosenLook : Component {
    void Show(bool isChosen);
    Ref<Sprite> chosen, usual;
    Color chosenColor, usualColor;
    Ref<LocalizationLabel> textUI;
    Ref<Entity> chosenFrame;
};
