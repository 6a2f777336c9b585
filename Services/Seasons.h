#pragma once
#include "Clock.h"

struct Tables;

/// The periods that all players share. When they end is computed here, and what follows from it: no clock of a player can stop
/// or prolong them.
struct Seasons {
    struct Season {
        int64_t start = 0, end = 0;
        int number = 0;    // 0: they aren't counted
    };
    static optional<Season> At(const string& id, int64_t time);    // none for an id that the services don't keep
    static optional<Season> Now(const string& id) { return At(id, Clock::Milliseconds()); }
    static void End(Tables& tables, const string& id);    // a new period has begun: points go back to 0
    static string Text(int64_t time);                     // as its column holds it
    static optional<int64_t> Read(const string& text);
};
