#pragma once
#include "events/EventCenter.h"

/// On NetModule.NetEvent.
struct NetEventName {
    static constexpr Event<> OnLoginSuccess = "OnLoginSuccess", OnLoginOut = "OnLoginOut";
};
