#pragma once
#include "Basics.h"

/// Who else uses this computer.
struct Neighbours {
    /// Whether the program at the other end of a local connection belongs to who runs the services.
    static bool IsOwn(const string& address, int port);
};
