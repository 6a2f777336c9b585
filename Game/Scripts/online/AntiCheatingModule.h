#pragma once
#include "modules/BaseModule.h"

/// Keeps numbers in the save from being found by their value.
struct AntiCheatingModule : BaseModule {
    int GetOffsetValue(const string& key) const { return 48271; }    // it stands in every save: never change it
};
