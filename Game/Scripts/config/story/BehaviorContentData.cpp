/*
 * Turns a table record into a story action and back. The first part of the record gives the type,
 * ClassNameOf derives a class name from it, and CreateData makes that class and hands it the other
 * parts, joined again with #. StartAct runs the action, or answers the callback at once if there
 * is none.
 */
#include "config/story/BehaviorContentData.h"
#include "flow/BehaviorActionModule.h"

namespace {
/// One whose class comes with a later story: it keeps its values, and whoever waits for its end goes on.
struct ComingAction : ActionObject {
    void OnTriggerAct() override { ActionSuccess(); }
};
}
DESCRIBE(ComingAction, ActionObject);
DESCRIBE(BehaviorContentData, BaseKeyData, (actionObjectType), (action));

/// ActionDialogue for Dialogue; none for a type that nothing does.
static string ClassNameOf(ActionObjectType type) {
    // None has to be caught before the naming rule below, which would make ActionNone of it.
    if (type == ActionObjectType::None) return "ActionSetItem";
    if (type == ActionObjectType::InteractWithBuilding) return "ActionInteractBuilding";
    if (type == ActionObjectType::AddSleepScenePerformance || !NamesOfEnum(type).Find(int(type))) return {};
    const string name = NameOf(type);
    // ActionShowTutorial has the prefix already and stays as it is, while OpenWindow becomes
    // ActionOpenWindow.
    return name.starts_with("Action") ? name : "Action" + name;
}

Ref<ActionObject> BehaviorContentData_CheckNewType::CreateData(ActionObjectType type, const List<string>& values) {
    const string text = Join(values, "#"), name = ClassNameOf(type);
    if (name.empty()) {
        LogError("行为未解析：{0}", text);
        return nullptr;
    }
    const Class* known = Class::Find(name);
    auto action = known ? Cast<ActionObject>(known->make()) : Ref<ActionObject>(New<ComingAction>());
    action->Init(text);
    return action;
}
ActionObjectType BehaviorContentData_CheckNewType::GetDataType(const Ref<ActionObject>& action) {
    if (!action) return ActionObjectType::None;
    // None and SetItem share one class, so None is passed over and such an action is told as
    // SetItem. A ComingAction matches no type and ends as None.
    for (auto type : ValuesOf<ActionObjectType>())
        if (const Class* known = type == ActionObjectType::None ? nullptr : Class::Find(ClassNameOf(type));
            known && ClassOf(action).Is(*known))
            return type;
    return ActionObjectType::None;
}

void BehaviorContentData::OnInit(const List<string>& texts) {
    // An empty record keeps type None and no action.
    if (texts.IsEmpty()) return;
    actionObjectType = ConfigUtil::ToStringEnum<::ActionObjectType>(texts[0]);
    CreateNewData(texts.Range(1, texts.Count()));
}
void BehaviorContentData::CreateNewData(const List<string>& values) {
    action = BehaviorContentData_CheckNewType::CreateData(actionObjectType, values);
}
void BehaviorContentData::OnWrite() {
    WriteData(actionObjectType);
    // An action without values writes its type alone, with no empty part behind it.
    if (const string text = action ? action->GetTableStringData() : string(); !text.empty()) WriteData(text);
}
void BehaviorContentData::StartAct(const ActionCallback& callback) {
    if (action) return action->StartAct(callback);
    callback.Complete();    // its fault has been told; the list goes on
    callback.Fail();
}

void BehaviorActionModule::StartBehaviorActions(const string& behaviorContent, const ActionCallback& callback) {
    StartBehaviorActions(ConfigUtil::ParserToKeyDatas<BehaviorContentData>(behaviorContent), callback);
}
