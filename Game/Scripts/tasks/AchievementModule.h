#pragma once
#include "modules/BaseModule.h"

/// What the player has achieved, by pages. So far there is none.
struct AchievementModule : BaseModule {
    List<string> GetAchievementsByTagId(const string& tagId) const { return {}; }
};
