#pragma once
#include "core/Core.h"

/// The game's end of the conductor's line: time passes only as the conductor says.
struct Turns {
    Turns(int line, const string& clockFile);
    ~Turns();
    void Play();    // until the game quits or the conductor goes
private:
    struct TurnReply Answer(const struct Turn& turn);
    void PlayFrame(long long ticks, float seconds);
    int line;
    std::atomic<long long>* clock = nullptr;    // in the file that games and services share
    long long ahead = 0;                        // ticks by which this device's own clock is wrong
    Task<> step;
};
