#pragma once
#include "Messages.h"

/// The rows that a new town needs: counters, the helper whom everybody meets first, guilds that are open to all, and
/// teams to race against.
struct Seeds {
    static void Sow(Tables& tables, Messages& messages);
    static vector<map<string, json::value>> Teams();    // of the computer, as the rows hold them
};
