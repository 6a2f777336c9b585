#pragma once
#include "Basics.h"

/// The rules for minors: when they may play, what they may spend, and the texts about it.
struct Rules {
    static json::value All(const string& url, bool asksRealNames, const string& contact);    // where these services answer
    /// Whether minors may play today, and what time it is here.
    static json::value Today(const string& folder);
    /// They are announced a year before; later ones are a guess. The keepers' own list in this folder takes the place of ours.
    struct Holidays {
        explicit Holidays(const string& folder);
        vector<std::pair<string, string>> days;    // the first and the last
        string problem;                            // a line that can't be read, if there is one
    };
    static const char* Privacy();
};
