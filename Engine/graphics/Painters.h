#pragma once
#include "core/Core.h"

/// Threads that paint pictures. There are none before something is to be painted.
struct Painters {
    /// `deliver` runs on the main thread, before a picture is drawn: of those that are ready the highest first, which
    /// packs them well.
    static void Add(std::function<void()> paint, std::function<void()> deliver, int height = 0);
    static int Pending();
    /// Delivers what is ready; waits for all, at most so many seconds.
    static void Finish(optional<float> most = {});
};
