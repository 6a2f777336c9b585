#pragma once
#include "Tables.h"

/// The rows that a new town needs: counters, the helper whom everybody meets first, and teams to race against.
struct Seeds {
    static void Sow(Tables& tables);
};
