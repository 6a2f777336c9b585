#pragma once
#include "Players.bench.h"

/// A world as it is after years, written straight into its files: 100,000 people, 2,000 guilds of 50, 300,000 letters.
struct Crowd {
    static void Settle(const string& folder);

    static constexpr int SignedIn = 3000;    // the first of them
    static string IdOf(int number);
    static string GuildOf(int number);
    static string TokenOf(int number) { return "token-of-" + std::to_string(number); }
};
