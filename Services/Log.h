#pragma once
#include "Basics.h"

/// What happened, for whoever runs the services. Never a body, a query string, a password or a token.
struct Log {
    static void Open(const string& file, bool isThorough);
    static void Write(const string& line);
    static void Call(const string& line);    // a single call: written in scripted play only, to compare two runs
};
