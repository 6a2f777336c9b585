#pragma once
#include "Basics.h"

/// The rules for minors: when they may play, what they may spend, and the texts about it.
struct Rules {
    static json::value All(const string& url, bool asksRealNames, const string& contact);    // where these services answer
    static json::value Today();    // whether minors may play today, and what time it is here
    static const char* Privacy();
};
