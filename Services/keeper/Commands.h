#pragma once
#include "../Basics.h"

/// What a keeper writes, as the services understand it: `letter Storm --to all` becomes the work "letter" with its form.
struct Commands {
    struct Wish {
        string work;
        json::object form;
    };
    static Wish Read(const vector<string>& words);      // throws one sentence with the way to write it
    static vector<string> Split(const string& line);    // "in quotation marks" is one word
    static string Help();
};
