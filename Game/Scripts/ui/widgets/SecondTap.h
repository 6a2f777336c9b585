#pragma once
#include "core/Core.h"

/// Where a list moves up once something in it is done, a quick second tap meets the next entry, but is meant for the first.
struct SecondTap {
    static void Expect() { *end = double(Frame::time) + 0.5; }
    static bool Is() { return double(Frame::time) < *end; }

private:
    static inline PerGame<double> end;
};
