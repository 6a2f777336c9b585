#pragma once
#include "events/EventCenter.h"

/// On NetModule.NetEvent.
struct NetEventName {
    static constexpr Event<> OnLoginSuccess = "OnLoginSuccess", OnLoginOut = "OnLoginOut";
    static constexpr Event<> OnLoadFailed = "OnLoadFailed";    // the player is signed in, but his game could not be read
};
