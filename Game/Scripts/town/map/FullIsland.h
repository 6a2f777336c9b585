#pragma once
#include "core/Core.h"

struct BuildingSaveData;

/// The island of somebody who has played for years: all ruins cleared, and something on every free spot. For stories
/// and measurements.
struct FullIsland {
    /// Houses stand at every `apart`th cell, as far as they fit and until `most` things stand there.
    static void Fill(BuildingSaveData& island, List<string> houses, int apart, int most = INT_MAX);
    /// Records that the player owns all of it.
    static void Own(const BuildingSaveData& island);
};
