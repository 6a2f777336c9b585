#pragma once
#include "Rights.h"

/// How players treat each other: who is shut out, who has blocked whom, who is a friend.
struct People {
    static constexpr const char* Ripple = "GM001";    // looks after the islands: everybody's first friend, without an account
    static void CheckBan(Database& world, const string& player);    // refuses who was banned
    static void CheckBlock(Tables& tables, const string& one,
        const string& other);    // refuses where either has blocked the other
    static bool MayVisit(Tables& tables, const string& guest, const string& host);     // his island, and what is said there
    static bool IsFriendOf(Tables& tables, const string& one, const string& other);    // as the other sees it
};
