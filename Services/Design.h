#pragma once
#include "Basics.h"

/// The few design tables of the game that the services need too. CMake builds a copy in.
struct Design {
    using Row = map<string, string>;
    static vector<Row> Rows(const string& table);    // by the names in its first line

    static int Setting(const char* name);        // a number of the global settings
    static vector<string> Pages();               // of Assets/UI/Announcement, that news can have of their own
    static string English(const string& key);    // a single line of the game's texts; the key itself where there is none

    static const char *const Teams,
        *const Periods, *const Mail, *const News, *const Guilds, *const Island, *const GuildSeasons,
                                                                                    *const Recipes, *const Help, *const Holidays;
    static const char* const FirstIsland;    // JSON: how everybody begins
};
