#pragma once
#include "flow/ActionObject.h"

/// From the first enter of a check until its exit.
struct EnterAndDelayExitData : Object {
    void ResetEnterTime() { enterTime = Frame::time; }
    /// A wait may end a little early, but never a whole frame: who is back in the next one stays.
    bool IsExit(float delayTime) const { return Frame::time > enterTime + delayTime - 1e-3; }
    double enterTime = 0;
};

/// Runs callbacks later, whatever happens to the object that asked.
struct BehaviorActionModule : Object {
    static Ref<BehaviorActionModule> Instance();
    static void Init() { Instance()->runingBehaviorGroupDatas.Clear(); }
    void StopAll();    // story actions that run have nothing after them

    void NextFrame(Action<> completed);
    void WaitForEndOfFrame(Action<> completed);
    /// Scaled seconds; 0 runs it at once. StopWaitDelay with an equal callback takes it back.
    void WaitDelay(float time, Action<> completed);
    void WaitRandomDelay(float minTime, float maxTime, Action<> completed) { WaitDelay(Random(minTime, maxTime), completed); }
    void StopWaitDelay(Action<> onWaitEnd);
    void RemoveStopWaitDelay(Action<> onWaitEnd, double time = -1);
    void WaitRealTimeDelay(float time, Action<> completed);
    /// True at most once in so many unscaled seconds for each id.
    bool CheckCD(const string& cdId, float cd);
    /// Without a time an enter, whose action runs for the first of them only; with one an exit, unless somebody enters
    /// again until then.
    void CheckEnterAndDelayExit(const string& checkActionName, Action<> action, float exitTime = -1);

    // Story actions one after the other: of records that have an `action` each, or of a text such as
    // "OpenWindow#ShopWindow;SetUnlock#Fishing"
    template <class T> void StartBehaviorActions(const List<Ref<T>>& contents, const ActionCallback& callback = {}) {
        StartActions(contents.Select([](auto& content) { return Ref<ActionObject>(content->action); }), callback);
    }
    template <class T> void StartBehaviorActions(const Ref<T>& content) { StartBehaviorActions(List<Ref<T>>{content}); }
    void StartBehaviorActions(const string& behaviorContent, const ActionCallback& callback = {});
    template <class T> static Ref<T> CreateAction() { return New<T>(); }

    List<Ref<BehaviorGroupData>> runingBehaviorGroupDatas;
private:
    void StartActions(const List<Ref<ActionObject>>& actions, const ActionCallback& callback);
    Routine INextFrame(Action<> completed);
    Routine IWaitForEndOfFrame(Action<> completed);
    Routine WaitRun(float delay, Action<> endCall);
    Routine WaitRealTimeRun(float delay, Action<> endCall);
    Dictionary<Action<>, List<double>> WaitDelayMap;
    Dictionary<string, double> cdCheckList;
    Dictionary<string, Ref<EnterAndDelayExitData>> checkEnterAndDelayExitDatas;
};
