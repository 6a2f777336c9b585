#pragma once
#include "events/EventCenter.h"

/// A small job that begins, reports its progress and ends once, as news: COMPLETE, FAIL with a reason, PROGRESS with a share.
struct NodeAction : EventDispatcher {
    virtual void Dispose();
    virtual bool IsComplete() const { return _isFinished; }
    virtual void OnReadyHandle() {}
    virtual void OnFinishHandle() {}
    virtual void OnFailHandle() {}
    virtual void OnDisposeHandle() {}
    virtual void OnStartImplement() = 0;

    void Start();
    void Stop() { Dispose(); }
    void Finish() { FinishCallBack(); }
    void Fail(const string& reason) { FailCallBack(reason); }
    void FinishCallBack();
    void FailCallBack(const string& reason);
    void ProgressCallBack(float progress);
    void Clean();    // rests, and can start again

    int Delay(float delay, Action<> handle);    // scaled seconds; gives an id
    void CancelDelay(int id);
    void StopAllDelay();

    bool IsBusy() const { return _isBusy; }    // begun, and neither ended nor stopped
    bool IsFinished() const { return _isFinished; }
    bool IsFail() const { return _isFail; }
    float Progress() const { return _progress; }
private:
    Routine Wait(int id, float delay, Action<> handle);
    bool _isFail = false;
    float _progress = 0;
    bool _isBusy = false, _isDisposed = false;
    int _counter = 0;
    Dictionary<int, RunningRoutine> _cacheRoutines;
    bool _isFinished = false;
};

struct DelayAction : NodeAction {
    explicit DelayAction(float delayTime) : _delayTime(delayTime) {}
    void OnStartImplement() override { Delay(_delayTime, {this, &DelayAction::FinishCallBack}); }
private:
    float _delayTime;
};

/// Reads a text from the network.
struct LoadTextAction : NodeAction {
    explicit LoadTextAction(string url) : _url(std::move(url)) {}
    void OnStartImplement() override;
    void OnDisposeHandle() override;
    const string& TextValue() const { return _text; }
private:
    Routine Load();
    string _url, _text;
    RunningRoutine _cacheRoutine;
};

ENUM(ErrorType, Log, Warning, Error);

struct LogAction : NodeAction {
    explicit LogAction(string log, ErrorType errorType = ErrorType::Log) : _log(std::move(log)), _errorType(errorType) {}
    void OnStartImplement() override;
private:
    string _log;
    ErrorType _errorType;
};

/// All at once. It ends with the last one, or fails with the first that does.
struct ParallelAction : NodeAction {
    void AddAction(Ref<NodeAction> action) { _cacheActions.Add(action); }
    void OnStartImplement() override;
    void OnDisposeHandle() override;
private:
    void LoadSuccess();
    void LoadFail(const string& reason) { FailCallBack(reason); }
    List<Ref<NodeAction>> _cacheActions;
    int _totalCount = 0, _finishCount = 0;
};

/// One after the other. The first that fails ends it.
struct SequenceAction : NodeAction {
    void AddAction(Ref<NodeAction> action) { _cacheActions.Add(action); }
    void OnStartImplement() override { Next(); }
    void OnDisposeHandle() override;
private:
    void Next();
    void CleanListener();
    void LoadSuccess();
    void LoadFail(const string& reason);
    List<Ref<NodeAction>> _cacheActions;
    Ref<NodeAction> _currentAction;
};
