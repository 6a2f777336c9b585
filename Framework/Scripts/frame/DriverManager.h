#pragma once

/// Frame callbacks and a home for routines, for whatever is no component. It survives level changes.
struct DriverManager : Component {
    static Ref<DriverManager> Instance();    // none once the game ends
    void AddFrameUpdate(Action<> handler) { updateHandle += handler; }
    void RemoveFrameUpdate(Action<> handler) { updateHandle -= handler; }
    void AddLateUpdate(Action<> handler) { lateUpdateHandle += handler; }
    void RemoveLateUpdate(Action<> handler) { lateUpdateHandle -= handler; }
    void AddFixedUpdate(Action<> handler) { fixedUpdateHandle += handler; }
    void RemoveFixedUpdate(Action<> handler) { fixedUpdateHandle -= handler; }
    RunningRoutine StartOneRoutine(Routine routine);
    void StopOneRoutine(const RunningRoutine& routine) { routine.Stop(); }

    // Each runs in the order of registration. An exception skips the rest of that list in this frame.
    Action<> updateHandle, lateUpdateHandle, fixedUpdateHandle;

    void Awake() override;
    void Update() override { updateHandle(); }
    void LateUpdate() override { lateUpdateHandle(); }
    void FixedUpdate() override { fixedUpdateHandle(); }
    void OnDestroy() override;
};
