#pragma once
#include "ui/widgets/VokNavigation.h"

struct LocalizationLabel;
struct VokButtonScale;

/// Arrow keys move the mark, the space bar presses what is marked.
struct ExampleVokNav : Component {
    void Start() override;
    void Update() override;
    void ClickBtn(int index);
    Ref<VokNavigationItem> firstItem;
    Ref<LocalizationLabel> messageText;
private:
    Routine Message(string text);
    RunningRoutine message;
};

/// A button that they reach. Its mark jumps out when it comes.
struct SimpleNavItem : BaseNavItem {
    void OnHoverChangedHandle(bool justNow) override;
    void OnPressDownHandle() override;
    void OnPressUpHandle() override;
    Ref<Entity> hoverItem;
    Ref<VokButtonScale> btnScale;
};

/// A text with the game's own tags, before and after.
struct ExampleRichTag : Component {
    void Test();
    Ref<LocalizationLabel> textMesh;
    string text;
};
