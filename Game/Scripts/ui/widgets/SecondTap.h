#pragma once
#include "core/Core.h"

/// Where something else lies under the finger once a thing is done, a quick second tap meets it, but is meant for the first.
struct SecondTap {
    static void Expect() { *end = Frame::unscaledTime + 0.5f; }
    static bool Is() { return Frame::unscaledTime < *end; }

private:
    static inline PerGame<double> end;
};
