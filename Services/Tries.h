#pragma once
#include "Clock.h"
#include <deque>

/// Refuses what somebody does too often. It never answers late: one thread serves all.
struct Tries {
    Tries(size_t most, int64_t window) : most(most), window(window) {}    // so many within so many milliseconds

    void Check(const string& who) {
        auto found = times.find(who);
        if (found == times.end()) return;
        auto now = Clock::Milliseconds();
        std::erase_if(
            found->second, [&](int64_t time) { return time > now || time <= now - window; });    // the clock may go back
        if (found->second.size() >= most) throw Refusal("429", "尝试次数太多，请稍后再试。");
        if (found->second.empty()) times.erase(found);
    }
    void Take(const string& who) {
        Check(who);
        Count(who);
    }
    void Count(const string& who) {
        if (times.size() > 100'000) times.clear();
        times[who].push_back(Clock::Milliseconds());
    }

private:
    size_t most;
    int64_t window;
    map<string, std::deque<int64_t>> times;
};
