/*
 * Runs jobs that end through FinishCallBack or FailCallBack, which clean up first and dispatch the
 * news last. Delays are routines on the driver, kept by id so that Dispose can stop them.
 * ParallelAction and SequenceAction listen to their children's news to learn when they themselves
 * end.
 */
#include "flow/NodeAction.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"
#include "net/Web.h"

static constexpr Event<string> Failed(EventName::FAIL);

void NodeAction::Start() {
    if (_isBusy) return;
    _isFail = _isFinished = false;
    _progress = 0;
    // Set before OnStartImplement, because a job such as LogAction ends inside it, and the Dispose
    // of that end has to come after this line.
    _isBusy = true;
    OnReadyHandle();
    OnStartImplement();
}
void NodeAction::FinishCallBack() {
    const Ref<NodeAction> kept = this;    // whoever hears the end may let go of it
    _isFinished = true;
    _progress = 1;
    OnFinishHandle();
    // Cleaned up before the news, so listeners find IsBusy false and no delay pending.
    Dispose();
    DispatchEvent(EventName::COMPLETE);
}
void NodeAction::FailCallBack(const string& reason) {
    const Ref<NodeAction> kept = this;
    _isFail = true;
    OnFailHandle();
    Dispose();
    DispatchEvent(Failed, reason);
}
void NodeAction::ProgressCallBack(float progress) {
    // An unchanged share is no news: after Start, reports of 0, 0.5 and 0.5 dispatch once.
    if (progress == _progress) return;
    _progress = progress;
    DispatchEvent(Event<float>(EventName::PROGRESS), progress);
}
void NodeAction::Dispose() {
    if (_isDisposed) return;
    _isBusy = false;
    _isDisposed = true;
    StopAllDelay();
    OnDisposeHandle();
}
void NodeAction::Clean() {
    _isBusy = false;
    StopAllDelay();
}

Routine NodeAction::Wait(int id, float delay, Action<> handle) {
    co_await Seconds(delay);
    // Taken out before handle runs. A handle that ends the job reaches StopAllDelay, which would
    // otherwise stop the very routine it runs in.
    _cacheRoutines.Remove(id);
    handle();
}
int NodeAction::Delay(float delay, Action<> handle) {
    // Ids start at 1 and are not reused within an action, so a late CancelDelay cannot hit a newer
    // delay.
    const int id = ++_counter;
    _cacheRoutines[id] = Visitor::Driver()->StartOneRoutine(Wait(id, delay, handle));
    return id;
}
void NodeAction::CancelDelay(int id) {
    const auto routine = _cacheRoutines.Get(id);
    _cacheRoutines.Remove(id);
    routine.Stop();
}
void NodeAction::StopAllDelay() {
    // The dictionary is emptied first, so nothing that Stop sets off can change it during the
    // loop.
    for (auto& [id, routine] : std::exchange(_cacheRoutines, {})) routine.Stop();
}

void LoadTextAction::OnStartImplement() { _cacheRoutine = Visitor::Driver()->StartOneRoutine(Load()); }
void LoadTextAction::OnDisposeHandle() { std::exchange(_cacheRoutine, {}).Stop(); }
Routine LoadTextAction::Load() {
    auto request = New<WebRequest>("GET", _url, "");
    auto reply = co_await request->Send();
    if (reply.IsOk()) {
        // Stored before FinishCallBack, since listeners may read TextValue while they hear
        // COMPLETE.
        _text = reply.body;
        FinishCallBack();
    } else {
        _text.clear();
        FailCallBack(reply.error);
        Log("加载错误:{0}", reply.error);
    }
}

void LogAction::OnStartImplement() {
    if (_errorType == ErrorType::Log) Log("{0}", _log);
    else if (_errorType == ErrorType::Warning) LogWarning("{0}", _log);
    else if (_errorType == ErrorType::Error) LogError("{0}", _log);
    FinishCallBack();
}

void ParallelAction::OnStartImplement() {
    // Counted before the children start, as some end inside Start. With three of those,
    // _finishCount goes 1, 2, 3 and the third ends the whole.
    _totalCount = _cacheActions.Count();
    _finishCount = 0;
    // Without children no news would come, so an empty action completes at once.
    if (_totalCount == 0) return FinishCallBack();
    for (auto& action : std::exchange(_cacheActions, {})) {
        action->AddListener(EventName::COMPLETE, {this, &ParallelAction::LoadSuccess});
        action->AddListener(Failed, {this, &ParallelAction::LoadFail});
        action->Start();
    }
}
void ParallelAction::LoadSuccess() {
    if (++_finishCount >= _totalCount) FinishCallBack();
}
void ParallelAction::OnDisposeHandle() {
    for (auto& action : std::exchange(_cacheActions, {})) {
        action->RemoveListener(EventName::COMPLETE, {this, &ParallelAction::LoadSuccess});
        action->RemoveListener(Failed, {this, &ParallelAction::LoadFail});
        action->Dispose();
    }
}

void SequenceAction::Next() {
    if (_cacheActions.IsEmpty()) return FinishCallBack();
    _currentAction = _cacheActions.TakeAt(0);
    _currentAction->AddListener(EventName::COMPLETE, {this, &SequenceAction::LoadSuccess});
    _currentAction->AddListener(Failed, {this, &SequenceAction::LoadFail});
    // A child that ends inside Start makes Next replace _currentAction; this reference keeps it
    // alive until its Start returns.
    const auto running = _currentAction;
    running->Start();
}
void SequenceAction::CleanListener() {
    _currentAction->RemoveListener(EventName::COMPLETE, {this, &SequenceAction::LoadSuccess});
    _currentAction->RemoveListener(Failed, {this, &SequenceAction::LoadFail});
}
void SequenceAction::LoadSuccess() {
    // Must come before Next, which points _currentAction at the following child.
    CleanListener();
    Next();
}
void SequenceAction::LoadFail(const string& reason) {
    CleanListener();
    FailCallBack(reason);
}
void SequenceAction::OnDisposeHandle() {
    for (auto& action : std::exchange(_cacheActions, {})) action->Dispose();
}
