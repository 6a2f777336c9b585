#pragma once
#include "core/Fresh.h"
#include "core/DateTime.h"

/// The time of the game. It stands still during a frame. Keep a moment as a double: after days a float misses frames.
struct Frame {
    static inline double time = 0;        // scaled seconds since the start
    static inline float deltaTime = 0;    // inside a fixed step: that step
    static inline double unscaledTime = 0;
    static inline float unscaledDeltaTime = 0;
    static inline double fixedTime = 0;
    static inline float stepShare = 0;    // how much of the next fixed step has passed, 0 to 1
    static inline float timeScale = 1;
    static inline int count = 1;
    static inline bool isFixedStep = false;
    static inline bool isVirtual =
        true;    // time is what Step says: in tests and scripts. The program that is played switches it off
    static constexpr float FixedStep = 0.02f;
    static constexpr float TestStep = 0.04f;    // a frame of a test or a script: two fixed steps

    /// Seconds on the wall since the start; in a script, the script's.
    static double RealTime();

    /// One frame that lasts so long, drawn or not.
    static void Step(float seconds = TestStep);
    /// So many seconds, frame by frame.
    static void Run(float seconds);
};

/// What the engine does in each frame, in this order.
enum class Phase {
    Input,
    Start,
    Fixed,
    Physics,
    Pose,
    Update,
    Behaviour,
    LateUpdate,
    Destruction,
    Layout,
    Cameras,
    Draw,
    EndOfFrame
};

namespace Core {
/// A part of the engine takes its place in the frame: static const Core::InFrame drawing(Phase::Draw, &Renderer::Draw);
struct InFrame {
    InFrame(Phase phase, void (*work)(), int order = 0);    // in one phase the lower order comes first
};
}

/// One shared source of random numbers, the same each time after Seed.
struct Dice {
    static void Seed(unsigned long long seed);
    static unsigned long long Next();    // 64 random bits
    unsigned long long state = 1;        // a source of its own: same seed, same values
    unsigned long long Roll();
    int Roll(int least, int below);
    float Roll(float least, float most);
};
/// From least to below it; least when they are equal.
int Random(int least, int below);
/// Both ends count.
float Random(float least, float most);
