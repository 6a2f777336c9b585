#pragma once
#include "core/Core.h"

struct BuildingSaveData;

/// Layouts that come from other players. What this game doesn't know, or no island could hold, is left out.
struct SharedLayout {
    enum class Cells { OfTheMap, FromCorner };               // of a design they count from its own corner, and may be negative
    static void KeepWhatIsSound(BuildingSaveData& layout, Cells cells = Cells::OfTheMap);
    static bool IsSound(Vector2 value);                      // a number, and no larger than an island
    static bool IsSmallPicture(string_view png);
    static constexpr int MostObjects = 5000;
};
