#pragma once
#include "Basics.h"

/// The time. In scripted play it stands in a file that the conductor writes; it may go back.
struct Clock {
    static void Follow(const string& file);
    static int64_t Milliseconds();                // since 1970, UTC
    static int64_t Worked();                      // microseconds of this thread: what others do at this computer costs nobody
    static void BeWrong(int64_t milliseconds);    // so far ahead, or behind
    static string Now() { return Text(Milliseconds()); }
    static string Text(int64_t milliseconds);                                            // 2026-05-01T02:00:00.040Z
    static optional<int64_t> Read(const string& text);                                   // also with an offset, or none for UTC
    static string LocalText(const char* form, int64_t milliseconds = Milliseconds());    // as the clock on the wall says it
    static optional<int64_t> ReadLocal(const string& text);                              // 2026-05-02, also with 08:30 behind it

    static constexpr int64_t Second = 1000, Minute = 60 * Second, Day = 24 * 60 * Minute;
};
