#pragma once
#include "Clock.h"

/// The periods that all players share. When they end is computed here: no clock of a player can stop or prolong them.
struct Seasons {
    struct Season {
        int64_t start = 0, end = 0;
    };
    static optional<Season> Now(const string& id);    // none for an id that the design table doesn't know
    static string Text(int64_t time);    // as its column holds it
    static optional<int64_t> Read(const string& text);
};
