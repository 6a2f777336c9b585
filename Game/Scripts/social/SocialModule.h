#pragma once
#include "modules/BaseModule.h"

/// Help among players. So far nobody asks for any.
struct SocialModule : BaseModule {
    void CheckJumpToHelp() {}                            // a friend has asked for help before the town was there
    Task<> CheckSelfShipHelp() { co_return; }            // what guild mates have sent to the ships
};
