#pragma once
#include "ui/BaseObject.h"

/// What fingers do on the island.
struct TumbroSceneInput : BaseObject {
    static Ref<TumbroSceneInput> Instance() { return nullptr; }
};
