#pragma once
#include "Basics.h"

/// The few pages that the game opens in a browser. Only these: no file of the disk can be asked for.
struct Pages {
    static optional<string> Find(const string& path);
};
