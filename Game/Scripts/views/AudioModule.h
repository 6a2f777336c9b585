#pragma once
#include "modules/BaseModule.h"

/// The game's sounds and music.
struct AudioModule : BaseModule {
    void PlayEffect(const string& audioId) {}
};
