#pragma once
#include "core/Core.h"

/// A moment of Frame::time has come. As floats, ten frames of 0.04 s are a little shorter than 0.4 s.
inline bool IsTimeFor(double moment) { return Frame::time >= moment - 1e-4; }

/// What the running scene has to do in a frame.
struct SceneLoop {
    static SceneLoop& Get();
    ~SceneLoop();

    void RunStarts();
    void RunUpdates(int kind);    // 0 fixed, 1 each frame, 2 late
    void RunInvokes();
    void RunDestruction();
    void ForgetTheDead();                // those of the frame before
    void Enter(Component& component);    // into the lists of its updates
    void Leave(Component& component);
    void Clear(bool alsoSurvivors);

    struct Call {
        Ref<Component> component;
        string method;
        double time;
        float repeat;
        int number;
    };
    struct LateEnd {
        Ref<Object> object;
        double time;
    };

    List<Ref<Entity>> roots;
    std::vector<Component*> updates[3];
    bool hasGaps[3] = {};    // somebody has left them
    std::vector<Ref<Component>> newcomers;
    std::vector<Call> calls;
    std::vector<Ref<Object>> dying;
    std::vector<LateEnd> dyingLater;
    std::vector<Ref<Object>> dead;    // destroyed in this frame: late calls still find them
    int liveCount = 0;
    int nextId = 1;
    int nextCall = 1;
    bool isClearing = false;
};

/// Coroutines that wait, and the workers.
struct RoutineLoop {
    static RoutineLoop& Get();
    void RunFrame();
    void RunEndOfFrame();
    void RunFinishedWork();
    void FinishWork();    // waits for the workers, also for what their results make them do next
    void EndAll();

    struct Waiting {
        Ref<Core::Strand> strand;
        std::coroutine_handle<> innermost;
        Core::WaitKind kind;
        int since;    // the frame in which it began to wait
        double until;
        std::function<bool()> condition;
        bool IsDue() const;
    };
    std::vector<Waiting> waiting, ends;
    Core::Strand* first = nullptr;    // all that are under way
};
