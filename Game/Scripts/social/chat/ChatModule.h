#pragma once
#include "modules/BaseModule.h"

/// Channels and conversations. So far all is silent.
struct ChatModule : BaseModule {
    Task<> Init() { co_return; }
    Task<> UnInit() { co_return; }
};
