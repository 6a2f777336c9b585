#pragma once
#include "modules/BaseModule.h"

/// The friends' journeys. So far all are at home.
struct AdventureModule : BaseModule {
    void Init() {}
};
