#pragma once
#include "Database.h"
#include <chrono>
#include <future>
#include <thread>

/// Both databases, copied each day on which somebody plays. A week of them is kept, in the folder "copies". Whoever goes back to
/// one finds there, too, what stood in its place.
struct Copies {
    Copies(const string& folder, const vector<Database*>& databases) : folder(folder), databases(databases) {}
    ~Copies() { Finish(); }

    void Look();    // after something was written: today's may still be missing
    bool IsAtWork() const { return !copying.empty(); }
    void Go();                         // goes on with it, for a moment
    void Finish();                     // waits until it is there
    std::function<void()> onNewDay;    // before its copy is made

    static vector<string> Days(const string& folder);        // "2026-05-01", the latest first
    static vector<string> Replaced(const string& folder);    // "2026-05-01T10:30:00": when somebody went back, the latest first
    static string Restore(const string& folder,
        const string& which);                        // of either kind. Under which name the present one is kept
    static string Waiting(const string& folder);     // why that is not among the copies yet; mostly nothing
    static void CheckWhole(const string& folder);    // refuses to go on with half a world, and says how to go back

private:
    void End();
    void Keep(bool isWhole);

    string folder;
    vector<Database*> databases;
    vector<std::unique_ptr<Database::Copy>> copying;
    string day;      // that is being copied
    string lived;    // the last day on which something was written
    string tried;    // the hour of the last try
    using Time = std::chrono::steady_clock;
    Time::time_point next;         // when it goes on
    int unsettled = 0;             // pages
    std::future<void> settling;    // on the disk
    std::thread worker;
};
