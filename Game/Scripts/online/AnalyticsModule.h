#pragma once
#include "modules/BaseModule.h"

/// Figures about how the game is played. So far it takes none.
struct AnalyticsModule : BaseModule {
    void RecordDeviceLogin() {}
};
