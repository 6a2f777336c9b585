#pragma once
#include "scene/SceneDecorations.h"

/// What stands far behind goes along with the view by its share; what belongs to one part of the sea stands only there.
struct SeaRow : PassingRow {
    void OnAwake() override;
    void LateUpdate() override;
    float share = 0;                  // 0: it stands still, 1: it is as far away as the sky
    float from = -1e6f, to = 1e6f;    // in the world
private:
    float start = 0;
};
