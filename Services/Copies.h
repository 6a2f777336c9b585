#pragma once
#include "Database.h"
#include <thread>

/// Both databases, copied each day on which somebody plays. A week of them is kept, in the folder "copies".
struct Copies {
    explicit Copies(const string& folder) : folder(folder) {}
    ~Copies();

    void Look();    // after something was written: today's may still be missing
    void Finish();    // waits until it is there

    static vector<string> Days(const string& folder);    // "2026-05-01", the latest first
    static void Restore(const string& folder, const string& day);    // what stood there before goes into "copies/replaced"
    static void CheckWhole(const string& folder);    // refuses to go on with half a world, and says how to go back

private:
    string folder;
    string tried;    // the hour of the last try
    std::thread worker;
};
