#pragma once
#include "Tables.h"

/// Friends water each other's fields. Whoever reaps there owes them a share of it.
struct Fields {
    static constexpr const char* Ripple = "GM001";    // she never reaps, so each guest waters her fields for himself
    static void ReapRipples(Tables& tables);    // each morning they are dry again
};
