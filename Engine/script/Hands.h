#pragma once
#include "core/Core.h"

/// What disturbs a hand, and must spoil nothing: another finger, the back key, a window in front, a finger that never lifts.
struct Hands {
    static inline int pointer = -1;             // by which steps press: -1 the mouse, from 0 on a finger
    static inline bool areDisturbed = false;    // by this step's own wish
    /// What `let trouble` has named, while a pointer holds something there.
    static Task<> Disturb(Vector2 held, int pointer = Hands::pointer);
    /// Hands have a time of their own: a moment lasts one usual frame, or several that are shorter.
    static constexpr double Moment = Frame::TestStep - 0.001;
    static Task<> Rest(int moments = 1);
    /// A point of the screen that belongs to no control of these names.
    static Vector2 Anywhere(const List<string>& except);
    /// A second pair of hands, until that moment. It presses no control of these names.
    static Task<> Meddle(double end, List<string> except);
};
