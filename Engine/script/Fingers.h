#pragma once
#include "script/Step.h"

/// Plays the steps of a script through the same input that a window feeds.
struct Fingers {
    /// Done when the step has succeeded; fails when it never can. It goes on at the end of each frame.
    static Task<> Play(ScriptStep step);
    /// Before each frame: presses what the player always presses, whatever step is under way.
    static void Follow(const List<ScriptTarget>& wanted);
};
