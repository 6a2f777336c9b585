#pragma once
#include "Tables.h"

/// Friends water each other's fields. Whoever reaps there owes them a share of it.
struct Fields {
    static void ReapRipples(Tables& tables);    // each morning: she never does it herself, so each guest waters them for himself
};
