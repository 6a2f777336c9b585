#pragma once
#include "config/ConfigUtil.h"

/// Who wants to know of an action's end. Complete comes first, whatever the outcome.
struct ActionCallback {
    Action<> Complete, Success, Fail;
    Action<int> Step;    // of a list: so many of its actions have ended
};

/// The base of all actions of stories and tasks: a record of a table cell that can be started. Its heirs work in OnTriggerAct
/// and end it, then or later, with ActionSuccess or ActionFail.
struct ActionObject : BaseKeyData {
    virtual void OnTriggerAct() {}
    virtual bool IsCanSkip() const { return true; }
    virtual void OnActionCompleted() {}
    virtual string GetBehaviorInfo() const { return {}; }

    void StartAct(const ActionCallback& callback = {});
    void ActionComplete();
    void ActionSuccess();
    void ActionFail();

    ActionCallback actionCallback;
    List<string> values;
};

/// Actions that run one after the other. One that fails holds up nobody.
struct BehaviorGroupData : Object {
    BehaviorGroupData();
    void StartRun(const ActionCallback& callback);
    void RunNextItem();
    void ItemComplete() { actionCallback.Step(++runEndItem); }
    bool IsComplete() const { return runEndItem >= actions.Count(); }

    int udid;
    List<Ref<ActionObject>> actions;
    int runEndItem = 0;    // how many have ended
    ActionCallback actionCallback;
};
