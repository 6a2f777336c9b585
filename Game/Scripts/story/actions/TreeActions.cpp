// Story actions as nodes of behaviour trees, and inside texts.
#include "config/story/BehaviorContentData.h"
#include "flow/BaseBDAction.h"
#include "localization/RichTagManager.h"

namespace {

/// Runs a story action, and ends as that does. In a tree it stands as a record, as tables have it:
///   do OpenWindow#ShopWindow#ShowWaitClose
/// or with its fields, also those that a record can't give:
///   LCBDActionStoryMode isEnter=Open showSkip=0
struct LCBDAction : BaseBDAction {
    explicit LCBDAction(Ref<ActionObject> action = nullptr) : actionObject(std::move(action)) {}
    void Read(const std::vector<string>& words) override;
    void OnActionStart() override {
        for (auto* field : boundFields) field->tree = Owner().Get();
        actionObject->StartAct(
            {.Success = {Weak(this), &LCBDAction::TaskSuccess}, .Fail = {Weak(this), &LCBDAction::TaskFailure}});
    }
    Ref<ActionObject> actionObject;
private:
    void ReadField(const string& name, const string& text);
    std::vector<SharedField*> boundFields;
};

void LCBDAction::Read(const std::vector<string>& words) {
    if (!actionObject) {
        if (words.size() == 1) actionObject = ConfigUtil::ParserToKeyData<BehaviorContentData>(words[0])->action;
        if (!actionObject) throw Error("do needs one story action, such as SetUnlock#Fishing#1");
        return;
    }
    for (auto& word : words) {
        const size_t sign = word.find('=');
        if (sign == string::npos) throw Error("{0} is no field=value", word);
        ReadField(word.substr(0, sign), word.substr(sign + 1));
    }
}
void LCBDAction::ReadField(const string& name, const string& text) {
    auto& type = Class::Of(*actionObject);
    const auto* field = type.Field(name);
    if (!field || field->offset < 0) throw Error("{0} has no field {1}", type.name, name);
    void* place = reinterpret_cast<char*>(actionObject.Get()) + field->offset;
    if (!Core::IsShared(*field->type)) {
        if (!field->type->Parse(place, text)) throw Error("{0} of {1} can't be {2}", name, type.name, text);
        return;
    }
    auto* shared = static_cast<SharedField*>(place);
    if (text.find_first_of("$@#") == 0) {
        shared->variable = text;
        boundFields.push_back(shared);
    } else if (!shared->Parse(text)) throw Error("{0} of {1} can't be {2}", name, type.name, text);
}

template <size_t size> struct ClassName {
    constexpr ClassName(const char (&text)[size]) { std::copy_n(text, size, name); }
    char name[size];
};
/// None as long as nobody has written the action: then the tree says that there is no such task.
template <ClassName known> Ref<BehaviorTask> Run() {
    const Class* type = Class::Find(known.name);
    return type ? Ref<BehaviorTask>(New<LCBDAction>(Cast<ActionObject>(type->make()))) : nullptr;
}
const BehaviorWord words[]{
    {"do", [] { return Ref<BehaviorTask>(New<LCBDAction>()); }},
    {"LCBDActionChangeState", &Run<"ActionChangeState">},
    {"LCBDActionCompleteAllProduction", &Run<"ActionCompleteAllProduction">},
    {"LCBDActionDialogue", &Run<"ActionDialogue">},
    {"LCBDActionEveningPartyPerformance", &Run<"ActionEveningPartyPerformance">},
    {"LCBDActionInteractWithBuilding", &Run<"ActionInteractBuilding">},
    {"LCBDActionMoveToPoint", &Run<"ActionMoveToPoint">},
    {"LCBDActionOpenWindow", &Run<"ActionOpenWindow">},
    {"LCBDActionPlayDynamicComics", &Run<"ActionPlayDynamicComics">},
    {"LCBDActionPlayTextCG", &Run<"ActionPlayTextCG">},
    {"LCBDActionScenePerformance", &Run<"ActionScenePerformance">},
    {"LCBDActionScreenEffect", &Run<"ActionScreenEffect">},
    {"LCBDActionSetItem", &Run<"ActionSetItem">},
    {"LCBDActionSetTimeLock", &Run<"ActionSetTimeLock">},
    {"LCBDActionSetUnlock", &Run<"ActionSetUnlock">},
    {"LCBDActionShakeScreen", &Run<"ActionShakeScreen">},
    {"LCBDActionShowDialogueCGWindow", &Run<"ActionShowDialogueCGWindow">},
    {"LCBDActionStartTaskEvent", &Run<"ActionStartTaskEvent">},
    {"LCBDActionStoryMode", &Run<"ActionStoryMode">},
    {"LCBDActionUnitPlayAnimation", &Run<"ActionUnitPlayAnimation">},
    {"LCBDActionUnlockAnimal", &Run<"ActionUnlockAnimal">},
};

/// <RunAction=SetUnlock#Fishing#1>: a text that does something when it is shown, and shows nothing for it.
struct RichTag_RunAction : BaseRichTagData {
    bool IsAction() const override { return true; }
    string OnGetResult(const string&, const string& parameter) override {
        if (!parameter.empty()) BehaviorActionModule::Instance()->StartBehaviorActions(parameter);
        return "</nobr>";    // nothing to see; an empty text would leave the tag as it stands
    }
};

}    // namespace

DESCRIBE(RichTag_RunAction, BaseRichTagData);
