#pragma once
#include "Basics.h"

/// The rules for minors: when they may play, what they may spend, and the texts about it.
struct Rules {
    static json::value All(const string& url);    // where these services answer
    static json::value Today();    // whether minors may play today
    static const char* Privacy();
};
