#pragma once
#include "core/Core.h"

struct BuildingSaveData;

/// Layouts that come from other players, or from long ago.
struct SharedLayout {
    /// Its buildings, its ground and its version, as far as this game knows them and an island can hold them. Whatever
    /// else it brings stays outside.
    static Ref<BuildingSaveData> CopyWhatFits(const BuildingSaveData& layout);
    /// The same with its ruins, to be looked at.
    static Ref<BuildingSaveData> CopyIsland(const BuildingSaveData& layout);
    static bool IsSound(Vector2 value);    // a number, and no larger than an island
    static bool IsSmallPicture(string_view png);
    static constexpr int MostObjects = 5000;
    static constexpr size_t LongestUId = 12;
};
