#pragma once
#include "core/Core.h"

/// Short secrets, in the desktop's own safe. Where none runs nothing is remembered; tests have a plain file.
/// Each write lasts at once.
struct Credentials {
    static bool Store(const string& name, const string& secret);      // the empty text deletes; false: it is not remembered
    static string Read(const string& name);        // one that lies in the preferences moves here first
    static void Delete(const string& name) { Store(name, {}); }
};
