#pragma once
#include "core/Core.h"

/// What calls the eye of a player who reads nothing, for `follow`: a point to tap, or several to draw along; empty
/// while it does not call.
/// Of several the first is followed: 1 is a talk that waits, 2 the hand of a lesson ..
struct ScriptCall {
    ScriptCall(int turn, List<Vector2> (*look)());
};
