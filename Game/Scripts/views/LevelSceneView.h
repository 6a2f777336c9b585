#pragma once
#include "ui/VokView.h"

/// The town.
struct LevelSceneView : VokView {
    static Ref<LevelSceneView> Instance() { return InstanceOf<LevelSceneView>(); }
};
