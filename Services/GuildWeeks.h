#pragma once
#include "Tables.h"

/// Guilds are compared week by week, and each season ends with a letter to all their members. Nobody has to be there for it:
/// whoever comes first afterwards finds it done.
struct GuildWeeks {
    static void CatchUp(Tables& tables);    // before any call that reads or writes guilds or periods
    static json::value DrawGroup(Tables& tables, const string& guild, const string& tier);    // with whom it is compared
};
