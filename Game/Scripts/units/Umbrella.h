#pragma once
#include "ui/BaseObject.h"

/// Held over a friend while it rains. It has the colour of his name.
struct Umbrella : BaseObject {
    static void Hand(const Ref<Entity>& holder, const string& sceneUnitId);
};
