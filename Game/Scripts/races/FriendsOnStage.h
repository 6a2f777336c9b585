#pragma once
#include "core/Core.h"

/// Friends of a team in a window: each place below `stage` is a figure. Those without a friend stay empty.
struct FriendsOnStage {
    static void Show(const Ref<Entity>& stage, const List<string>& unitIds, const string& motion);
};
