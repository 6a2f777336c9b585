/*
 * Queues actions under string keys and runs the waiting ones of a key one after another. AddAction
 * finds or makes the key's data, and CheckAdd either lets CheckRun pick the first in line or
 * begins the new action at once. AddRuning moves it from the waiting to the running list and hands
 * it a callback, whose End takes it off again and starts the next. An action that never calls back
 * keeps the idle ones of its key waiting.
 */
#include "util/CheckActionList.h"

Ref<CheckActionList> CheckActionList::Instance() { return InstanceOf<CheckActionList>(); }

void CheckActionData::CheckAdd(Action<CheckActionEnd> action, bool isIdle) {
    checkActions.Add(action);
    if (isIdle) CheckRun();
    else AddRuning(action);
}
void CheckActionData::CheckRun() {
    if (runingActions.IsEmpty() && !checkActions.IsEmpty()) AddRuning(checkActions[0]);
}
/// It would say nothing, and never end.
static bool HasGone(const Action<CheckActionEnd>& action) {
    return !action || !Core::KeptTarget(*action.handlers.begin()).isThere;
}
void CheckActionData::AddRuning(Action<CheckActionEnd> action) {
    checkActions.Remove(action);
    // It has already left the waiting list, so this goes on to the next one and stops when none is
    // left.
    if (HasGone(action)) return CheckRun();
    // This must come before the call: an action may end at once, and End has to find it here.
    runingActions.Add(action);
    try {
        action({this, [this, action] { End(action); }});
    } catch (const std::exception& error) {    // else its key would be blocked for good
        LogException(error, "a queued action");
        End(action);
    }
}
void CheckActionData::End(const Action<CheckActionEnd>& action) {
    runingActions.Remove(action);
    CheckRun();
}

void CheckActionList::AddAction(const string& showitem, Action<::CheckActionEnd> action, bool isIdle) {
    auto& data = Instance()->actionList[showitem];
    if (!data) data = New<CheckActionData>();
    const auto kept = data;    // the action may clean its own key
    kept->CheckAdd(action, isIdle);
}
bool CheckActionList::CheckActionEnd(const string& showitem) { return !Instance()->actionList.Contains(showitem); }
void CheckActionList::CleanAction(const string& showitem) {
    if (CheckActionEnd(showitem)) CleanActionImmediately(showitem);
}
void CheckActionList::CleanActionImmediately(const string& showitem) { Instance()->actionList.Remove(showitem); }
void CheckActionList::Clear() { Instance()->Forget(); }
void CheckActionList::Forget() {
    // Something running may still hold the data, so its lists are emptied as well; a late End then
    // finds nothing to start.
    for (auto& [key, data] : std::exchange(actionList, {})) {
        data->checkActions.Clear();
        data->runingActions.Clear();
    }
}

static string NamesOf(const List<Action<CheckActionEnd>>& actions) {
    return Join(actions.Select([](auto& action) {
        auto target = action.TargetObject();
        return target ? ClassOf(target).name : string("function");
    }),
        ", ");
}
void CheckActionList::CheckActionDebug() {
    for (auto& [key, data] : Instance()->actionList) {
        Log("检查方法列表 => {0}", key);
        Log("执行中的方法: {0}", NamesOf(data->runingActions));
        Log("待执行的方法: {0}", NamesOf(data->checkActions));
    }
}
