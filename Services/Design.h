#pragma once
#include "Basics.h"

/// The few design tables of the game that the services need too. CMake builds a copy in.
struct Design {
    using Row = map<string, string>;
    static vector<Row> Rows(const char* table);    // by the names in its first line

    static int Setting(const char* name);    // a number of the global settings

    static const char *const Teams, *const Periods, *const Mail, *const News, *const Guilds, *const Island;
    static const char* const FirstIsland;    // JSON: how everybody begins
};
