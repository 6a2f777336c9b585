#pragma once
#include "Clock.h"

struct Tables;

/// The periods that all players share. When they end is computed here, and what follows from it: no clock of a player can stop
/// or prolong them.
struct Seasons {
    struct Season {
        int64_t start = 0, end = 0;
    };
    static optional<Season> Now(const string& id);    // none for an id that the design table doesn't know
    static bool IsOn(const string& id);    // between the two dates of the design table
    static void End(Tables& tables, const string& id);    // a new period has begun: points go back to 0, guilds rise and fall
    static string Text(int64_t time);    // as its column holds it
    static optional<int64_t> Read(const string& text);
};
