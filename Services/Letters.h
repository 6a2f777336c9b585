#pragma once
#include "Tables.h"

/// Letters that the game itself writes. Each player reads them in his own language.
struct Letters {
    struct Letter {
        vector<string> players;
        vector<string> words;    // a sentence, and what stands in the places of its {0}, {1} ..
        string items;            // as in the design tables: "5001#100;5301#2"
    };
    static void Send(Tables& tables, const string& title, const vector<Letter>& letters, int days = 30);
    /// Also to all who are still to come.
    static void SendToAll(Tables& tables, const string& title, const vector<string>& words, const string& items, int days,
        const string& sender = "系统");
};
