#pragma once
#include "Rights.h"

/// What all members of a guild share.
struct Guilds {
    static bool IsLedBy(Tables& tables, const string& player, const string& guild);    // as president or admin
    static bool AreMates(Tables& tables, const string& one, const string& other);
    static void StartWait(Tables& tables, const string& player);    // who was removed can't join another at once
    static void LeaveOthers(Tables& tables, const string& player, const string& guild);    // nobody is in two
    /// The season is over: each guild rises, falls or stays by its place in its group, meets new ones, and begins at 0.
    static void EndSeason(Tables& tables);
};
