/*
 * Runs story actions one after the other. StartActions puts the list into a group, and RunNextItem
 * starts each action with a Complete that counts it and goes on to the next, until the end of the
 * list is reported to the caller. Groups stay in the module's list while they run; StopAll cuts
 * their callbacks.
 */
#include "flow/ActionObject.h"
#include "flow/BehaviorActionModule.h"

DESCRIBE(ActionObject, BaseKeyData);

void ActionObject::StartAct(const ActionCallback& callback) {
    actionCallback = callback;
    OnTriggerAct();
}
void ActionObject::ActionComplete() {
    ActionCallback(actionCallback).Complete();    // a copy: it may be started again in there
    OnActionCompleted();
}
void ActionObject::ActionSuccess() {
    // Taken before ActionComplete, because Complete may start this action again with another
    // callback, and the outcome belongs to the old one.
    const auto callback = actionCallback;
    ActionComplete();
    callback.Success();
}
void ActionObject::ActionFail() {
    const auto callback = actionCallback;
    ActionComplete();
    callback.Fail();
}

BehaviorGroupData::BehaviorGroupData() {
    static PerGame<int> nowUid;
    udid = nowUid.Get()++;
}
void BehaviorGroupData::StartRun(const ActionCallback& callback) {
    actionCallback = callback;
    RunNextItem();
}
void BehaviorGroupData::RunNextItem() {
    if (IsComplete()) {
        // Complete takes the group out of the module's list and may free it, so only this local is
        // used from here on.
        const auto ended = std::exchange(actionCallback, {});
        actions.Clear();    // they still hold this group by their callbacks
        return ended.Complete();
    }
    // Counts first, then starts the next: three actions report Step 1, 2 and 3. An action that
    // ends at once runs the next one inside its own StartAct.
    auto next = [this] {
        ItemComplete();
        RunNextItem();
    };
    // Remembered because an action can end and then still throw: if item 0 did, runEndItem is
    // already 1, and another next() would count an action that hasn't ended.
    const int item = runEndItem;
    const auto action = actions[item];
    if (!action) return next();    // its text was none
    try {
        action->StartAct({.Complete = {this, next}});
    } catch (const std::exception& error) {
        LogException(error, "a story action");
        if (runEndItem == item) next();    // it never ended itself
    }
}

void BehaviorActionModule::StopAll() {
    for (auto& group : std::exchange(runingBehaviorGroupDatas, {})) {
        group->actionCallback = {};
        group->actions.Clear();
    }
    WaitDelayMap.Clear();    // what should come later doesn't
}

/// What still waits when the game ends would hold itself by its callbacks for ever.
struct EndOfStories {
    ~EndOfStories() { BehaviorActionModule::Instance()->StopAll(); }
};
static PerGame<EndOfStories> endOfStories;

void BehaviorActionModule::StartActions(const List<Ref<ActionObject>>& actions, const ActionCallback& callback) {
    Log("任务数: {0}", actions.Count());
    if (actions.IsEmpty()) return callback.Complete();
    auto group = New<BehaviorGroupData>();
    group->actions = actions;
    runingBehaviorGroupDatas.Add(group);
    // Asked for only so that it exists, since its destructor is what stops the stories.
    endOfStories.Get();
    // The group stores this callback itself, so it is captured weakly; a strong reference would be
    // a cycle.
    group->StartRun({.Complete = {Weak(this),
                         [this, group = Weak(group), callback] {
        runingBehaviorGroupDatas.Remove(group);
        callback.Complete();
    }},
        .Success = callback.Success,
        .Fail = callback.Fail,
        .Step = callback.Step});
}
