#pragma once
#include "ui/WindowOf.h"

/// What a walk of the day is.
struct ExpeditionLevelInfoWindow : WindowOf<ExpeditionLevelInfoWindow> {
    bool UnUseCloseTween() const override { return true; }
};
