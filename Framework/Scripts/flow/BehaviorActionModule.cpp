/*
 * Turns requests to run a callback later into routines on the driver. Scaled waits are also noted
 * in WaitDelayMap by callback and start time, and a routine that no longer finds its note ends
 * without calling. Cooldowns and delayed exits are kept by name and measured on the frame clocks.
 */
#include "flow/BehaviorActionModule.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"

Ref<BehaviorActionModule> BehaviorActionModule::Instance() { return InstanceOf<BehaviorActionModule>(); }

/// Once the game ends nothing comes later.
static void Later(Routine routine) {
    if (auto driver = Visitor::Driver()) driver->StartOneRoutine(std::move(routine));
}

void BehaviorActionModule::NextFrame(Action<> completed) { Later(INextFrame(completed)); }
void BehaviorActionModule::WaitForEndOfFrame(Action<> completed) { Later(IWaitForEndOfFrame(completed)); }
void BehaviorActionModule::WaitDelay(float time, Action<> completed) {
    // Thrown here, the error reaches whoever asked and not a routine that ends later.
    if (!completed) throw Error("nothing to run after {0} s", time);
    Later(WaitRun(time, completed));
}
void BehaviorActionModule::WaitRealTimeDelay(float time, Action<> completed) {
    if (!completed) throw Error("nothing to run after {0} s", time);
    Later(WaitRealTimeRun(time, completed));
}

// These routines take their callback by value, so that it lives in the coroutine across the wait.
Routine BehaviorActionModule::INextFrame(Action<> completed) {
    // Without the colons the member of the same name would be found first.
    co_await ::NextFrame();
    completed();
}
Routine BehaviorActionModule::IWaitForEndOfFrame(Action<> completed) {
    co_await EndOfFrame();
    completed();
}
Routine BehaviorActionModule::WaitRun(float delay, Action<> endCall) {
    const double startTime = Frame::time;
    // Equal callbacks begun at the same frame time share one note.
    WaitDelayMap[endCall].AddOnce(startTime);
    if (delay != 0) co_await Seconds(delay);
    auto* waits = WaitDelayMap.Find(endCall);
    // Begun at 10, stopped, and begun again at 12: the first routine finds only 12 and ends, the
    // second makes the call.
    if (!waits || !waits->Contains(startTime)) co_return;    // taken back, perhaps to wait anew
    // Removes the note after the call even if it throws.
    struct Release {
        BehaviorActionModule& module;
        const Action<>& endCall;
        double startTime;
        ~Release() { module.RemoveStopWaitDelay(endCall, startTime); }
    } release{*this, endCall, startTime};
    endCall();
}
Routine BehaviorActionModule::WaitRealTimeRun(float delay, Action<> endCall) {
    if (delay != 0) co_await RealSeconds(delay);
    endCall();
}

void BehaviorActionModule::StopWaitDelay(Action<> onWaitEnd) { RemoveStopWaitDelay(onWaitEnd); }
void BehaviorActionModule::RemoveStopWaitDelay(Action<> onWaitEnd, double time) {
    auto* times = WaitDelayMap.Find(onWaitEnd);
    if (!times) return;
    // -1 means no particular start: all waits of the callback go. Otherwise one goes, and the key
    // follows with the last.
    if (time != -1) times->Remove(time);
    if (time == -1 || times->IsEmpty()) WaitDelayMap.Remove(onWaitEnd);
}

bool BehaviorActionModule::CheckCD(const string& cdId, float cd) {
    const double now = Frame::unscaledTime;
    auto* last = cdCheckList.Find(cdId);
    // With a cd of 2 and a pass at 10, a call at 11 is refused and leaves the mark at 10, so one
    // at 12 passes.
    if (last && *last + cd > now) return false;
    cdCheckList[cdId] = now;
    return true;
}

void BehaviorActionModule::CheckEnterAndDelayExit(const string& checkActionName, Action<> action, float exitTime) {
    auto entry = checkEnterAndDelayExitDatas.Get(checkActionName);
    if (exitTime != -1) {
        // Entered at 10, an exit of 1 s asked for at 10.5 is checked near 11.5 and goes through.
        // Another enter at 11 would move the limit to about 12, and the entry stays.
        return WaitDelay(exitTime, {this, [=, this] {
            if (!entry || !entry->IsExit(exitTime)) return;
            action();
            checkEnterAndDelayExitDatas.Remove(checkActionName);
        }});
    }
    if (!entry) {
        entry = checkEnterAndDelayExitDatas[checkActionName] = New<EnterAndDelayExitData>();
        action();
    }
    // Repeated enters come here too, and the newer time is what holds off an exit that already
    // waits.
    entry->ResetEnterTime();
}
