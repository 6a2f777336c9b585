#pragma once
#include "ui/VokView.h"

/// Shows nothing, while the game starts.
struct EmptyView : VokView {
    static Ref<EmptyView> Instance() { return InstanceOf<EmptyView>(); }
};
