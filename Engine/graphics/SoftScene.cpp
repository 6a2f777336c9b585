#include "graphics/Screen.h"
#include "ui/Canvas.h"

/// Makes the scene soft behind a window, as far as its own group is seen.
struct SoftScene : Component {
    float full = 0.3f;    // the group's alpha at which it is as soft as it gets

    void OnEnable() override { Follow(); }
    void LateUpdate() override { Follow(); }
    void OnDisable() override { Screen::SceneBlur(0); }
    void Follow() {
        auto group = FindComponentAbove<Group>(true);
        Screen::SceneBlur(group ? group->alpha / full : 1);
    }
};
DESCRIBE(SoftScene, Component, full);
