#pragma once
#include "core/Core.h"

/// Short secrets, in the desktop's own safe. Where none answers, a file that only its owner can read holds tokens,
/// which the services can end at any time, but no passwords. Tests have that file for all. Each write lasts at once.
struct Credentials {
    static bool Store(
        const string& name, const string& secret, bool isToken = false);    // the empty text deletes; false: it is not remembered
    static string Read(const string& name);                                 // one that lies in the preferences moves here first
    static void Delete(const string& name) { Store(name, {}); }
};
