#pragma once
#include "Basics.h"

/// The rules for minors: when they may play, what they may spend, and the texts about it.
struct Rules {
    static json::value All(const string& url, bool asksRealNames, const string& contact);    // where these services answer
    /// Whether minors may play today, and what time it is here. The keepers' own list of holidays lies in this folder,
    /// if there is one.
    static json::value Today(const string& folder);
    static const char* Privacy();
};
