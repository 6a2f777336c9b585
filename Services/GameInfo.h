#pragma once
#include "Tables.h"

/// What games hear at the start: the least version, where the newest one is, and whether the island rests.
struct GameInfo {
    static json::object Read(
        Database& world, const string& url = {});    // `url`: where the newest one is while nobody says otherwise
    static void Write(Database& world, const json::object& info);
    static constexpr const char* Name = "applicationInfo";    // among the settings
};
