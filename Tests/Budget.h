#pragma once
#include <algorithm>
#include <benchmark/benchmark.h>
#include <ctime>
#include <utility>

/// What this thread has worked, while others use the machine, too.
inline double ThreadSeconds() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return double(used.tv_sec) + double(used.tv_nsec) * 1e-9;
}

/// Milliseconds that something takes this thread.
template <class Work> double WorkOf(const Work& work) {
    const double before = ThreadSeconds();
    work();
    return (ThreadSeconds() - before) * 1000;
}

/// The longest frame of the calmest round: whatever else the machine does only makes a frame longer.
struct LongestFrame {
    template <class Work> void Measure(const Work& work) { longest = std::max(longest, WorkOf(work)); }
    void EndRound() { calmest = std::min(calmest, std::exchange(longest, 0)); }
    double longest = 0, calmest = 1000;
};

/// A figure that ./bench measures, and what it has to keep. One kind each, beside the measured code in a .bench.cpp:
///
///   static void Post(benchmark::State& state) { for (auto _ : state) center->PostEvent(WellEventName::CoinsChanged, 3); }
///   static Budget posting{"event posted to 8 listeners", {.work = Post, .rival = PostSignal, .times = 3}};   // 3 times as fast
///   static Budget frame{"a frame of the full town", {.work = TownFrame, .seconds = 0.001}};                  // each round
///   static Budget calls{"draw calls of the scene", {.figure = CountDrawCalls, .most = 15}};    // whatever it returns
struct Budget {
    using Work = void (*)(benchmark::State&);
    struct Limits {
        Work work = nullptr;
        double seconds = 0;
        Work rival = nullptr;
        double times = 1;
        double (*figure)() = nullptr;
        double most = 0;
    };
    Budget(const string& what, const Limits& limits);
};
