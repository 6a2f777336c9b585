#pragma once
#include "resources/Resources.h"

ENUM(LevelMode, Single = 0, Additive = 1);

/// A level on its way. Nobody has to watch: it arrives all the same.
struct LevelLoad : Object {
    string name;
    bool isDone = false;    // also when it has failed
    float progress = 0;
    string error;    // why it failed; empty: it did not

    struct Awaiter {
        bool await_ready() const { return load->isDone; }
        template <class P> void await_suspend(std::coroutine_handle<P> handle) {
            handle.promise().strand->Wait(handle, Core::WaitKind::Condition, 0, [load = load] { return load->isDone; });
        }
        void await_resume() const {}
        Ref<LevelLoad> load;
    };
};
inline LevelLoad::Awaiter operator co_await(const Ref<LevelLoad>& load) { return {load}; }

/// The levels: Levels/NAME.xml. A single one takes the place of all that does not survive levels.
struct Level {
    /// A single one that is asked for later takes its place.
    static Ref<LevelLoad> Load(const string& name, LevelMode mode = LevelMode::Single);
    /// Within the call; throws when there is no such level. The program's start does so with "Start".
    static void LoadNow(const string& name, LevelMode mode = LevelMode::Single);
    static const string& Current();    // the last one that was loaded alone
    static bool Exists(const string& name);
};

/// Runs once in each game, after its first level has come: static const AfterFirstLevel tips(&AddTips);
struct AfterFirstLevel {
    explicit AfterFirstLevel(void (*work)());
    void (*work)();
    AfterFirstLevel* next;
};
