#pragma once

/// Work that the main thread runs once it is marked as finished, which any thread may do.
struct MainThreadDelegete : Object {
    explicit MainThreadDelegete(Action<> finishHandle) : finishHandle(std::move(finishHandle)) {}
    void Finished() { std::exchange(finishHandle, {})(); }
    std::atomic<bool> isFinish = false;
    Action<> finishHandle;
};

/// The main thread's queue.
struct MainThreadManager : Component {
    static Ref<MainThreadManager> Instance();
    static bool IsInit();
    void Init() {}
    void AddThread(Ref<MainThreadDelegete> entry) { delegeteList.AddOnce(entry); }
    void AddImmediatelyThread(Ref<MainThreadDelegete> entry);
    void RunAction(Action<> action) { AddImmediatelyThread(New<MainThreadDelegete>(action)); }
    void RemoveThread(Ref<MainThreadDelegete> entry) { delegeteList.Remove(entry); }
    List<Ref<MainThreadDelegete>> delegeteList;

    void Awake() override;
    void Update() override;
};
