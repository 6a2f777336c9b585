#pragma once
#include "Rights.h"

/// What all members of a guild share.
struct Guilds {
    static bool IsLedBy(Tables& tables, const string& player, const string& guild);    // as president or admin
    static bool AreMates(Tables& tables, const string& one, const string& other);
    static void EndCalls(Tables& tables, const string& player);     // for goods: only mates can answer them
    static void StartWait(Tables& tables, const string& player);    // who has left one can't join another at once
    static bool IsWaiting(const string& wait);                      // what stands in his row
    static void ForgetApplicants(const Change& change);             // who is no longer at its door, and has not come in
    static void Join(
        Tables& tables, const string& player, const string& guild);    // his row says so, whatever his game hears of it
    static bool LeaveOthers(
        Tables& tables, const string& player, const string& guild);    // nobody is in two. False: he was in none
};
