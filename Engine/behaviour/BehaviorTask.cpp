/*
 * Runs the nodes of a behaviour tree and fills their fields from words. Run takes a task through
 * OnStart, OnUpdate and, once it is done, OnEnd; a composite's OnUpdate runs children for as long
 * as its CanExecute allows and hands it their answers. Watched conditions stay running after their
 * answer, so that a composite can ask them again and break off a later child. Inactive as an
 * answer from Run means that the tree was stopped meanwhile, and the composite passes it on
 * without running more.
 */
#include "behaviour/BehaviorTree.h"

DESCRIBE(BehaviorTask, Object);
DESCRIBE(BehaviorAction, BehaviorTask);
DESCRIBE(BehaviorCondition, BehaviorTask);
DESCRIBE(BehaviorComposite, BehaviorTask);

Ref<Entity> BehaviorTask::Holder() const { return tree ? Ref<Entity>(tree->entity) : nullptr; }

TaskStatus BehaviorTask::Run() {
    // A callback may let go of the tree; this keeps the task alive until Run returns.
    const Ref<BehaviorTask> kept(this);
    // Watch has just had a yes from this condition, so it isn't asked twice in a row.
    if (std::exchange(isAnswered, false)) return TaskStatus::Success;
    if (!isRunning) {
        isRunning = true;
        FillLinks();
        OnStart();
        if (!isRunning) return TaskStatus::Inactive;    // it stopped its own tree
    }
    const auto status = OnUpdate();
    if (!isRunning) return TaskStatus::Inactive;
    if (status != TaskStatus::Running && !isWatched) {
        isRunning = false;
        OnEnd();
    }
    // Inactive is kept for a stopped tree, so a task that answers it itself has failed.
    return status == TaskStatus::Inactive ? TaskStatus::Failure : status;
}

void BehaviorTask::Abort() {
    isAnswered = false;
    if (std::exchange(isRunning, false)) Guard([&] { OnEnd(); });
}

void BehaviorTask::Read(const std::vector<string>& words) {
    for (auto& word : words) {
        const size_t sign = word.find('=');
        if (sign == string::npos) throw Error("{0} is no field=value", word);
        SetField(word.substr(0, sign), word.substr(sign + 1));
    }
}

void BehaviorTask::SetField(const string& name, const string& text) {
    auto& type = Class::Of(*this);
    const auto* field = type.Field(name);
    if (!field || field->offset < 0) throw Error("{0} has no field {1}", type.name, name);
    auto* place = reinterpret_cast<char*>(this) + field->offset;
    // A lone sign is plain text. Shared fields keep $, @ and # as a binding that is resolved on
    // use; references keep @ and # as links, looked up whenever the task starts.
    const bool isBound = text.size() > 1 && (text[0] == '$' || text[0] == '@' || text[0] == '#');
    if (Core::IsShared(*field->type)) {
        auto& shared = *reinterpret_cast<SharedField*>(place);
        if (isBound) shared.variable = text;
        else if (!shared.Parse(text)) throw Error("{0} of {1} can't be {2}", name, type.name, text);
    } else if (field->type->kind == ValueKind::Reference && isBound && text[0] != '$') links.push_back({field, text});
    else if (!field->type->Parse(place, text)) throw Error("{0} of {1} can't be {2}", name, type.name, text);
}

void BehaviorTask::FillLinks() {
    for (auto& link : links) {
        const Ref<Object> object = tree->FindObject(link.text);
        auto* place = reinterpret_cast<char*>(this) + link.field->offset;
        if (!link.field->type->assign(place, object)) link.field->type->assign(place, Core::FindPart(object, *link.field->type));
    }
}

void BehaviorComposite::Read(const std::vector<string>& words) {
    std::vector<string> rest;
    // The word watch is taken out first, since BehaviorTask::Read refuses what has no equals sign.
    for (auto& word : words)
        if (word == "watch") watches = true;
        else rest.push_back(word);
    BehaviorTask::Read(rest);
}

TaskStatus BehaviorComposite::OnUpdate() {
    if (watches && running) Watch();
    auto last = TaskStatus::Inactive;
    while (CanExecute()) {
        runningIndex = CurrentChildIndex();
        running = children[runningIndex];
        last = running->Run();
        if (!IsRunning()) return TaskStatus::Inactive;
        if (last == TaskStatus::Running) return last;
        running = nullptr;
        if (last == TaskStatus::Inactive) return last;
        OnChildExecuted(last);
    }
    const auto status = OverrideStatus(last);
    // The watched conditions were left running; the end of the composite is their end too.
    if (watches && status != TaskStatus::Running)
        for (auto& child : children)
            if (auto* lead = LeadOf(child.Get())) lead->Abort();
    return status;
}

void BehaviorComposite::Abort() {
    running = nullptr;
    for (auto& child : List(children)) child->Abort();    // the deepest end first
    BehaviorTask::Abort();
}

// Goes down the first children through nested composites to the leaf that is asked first. Null
// when a composite on the way is empty or that leaf is no condition.
BehaviorTask* BehaviorComposite::LeadOf(BehaviorTask* task) {
    while (auto* composite = dynamic_cast<BehaviorComposite*>(task)) {
        if (composite->children.IsEmpty()) return nullptr;
        task = composite->children[0].Get();
    }
    return dynamic_cast<BehaviorCondition*>(task);
}

/// Asks the conditions before the running child again; the first that says yes takes over.
void BehaviorComposite::Watch() {
    // With child 2 running, 0 and 1 are asked, in this order; conditions that haven't been started
    // are passed over.
    for (int i = 0; i < runningIndex; ++i) {
        const Ref<BehaviorTask> lead = LeadOf(children[i].Get());
        if (!lead.pointer || !lead->isWatched || !lead->isRunning || lead->OnUpdate() != TaskStatus::Success) continue;
        if (!IsRunning()) return;
        std::exchange(running, nullptr)->Abort();
        lead->isAnswered = true;
        OnConditionalAbort(i);
        return;
    }
}

// constinit sets it before constructors of static objects run, so words from other files can join
// in any order. New ones go in front and are found first.
static constinit const BehaviorWord* words = nullptr;
BehaviorWord::BehaviorWord(const char* word, Ref<BehaviorTask> (*make)())
    : word(word), make(make), next(std::exchange(words, this)) {}
namespace Core {
Ref<BehaviorTask> MakeTask(const string& name) {
    for (auto* known = words; known; known = known->next)
        if (name == known->word) return known->make();
    const Class* type = Class::Find(name);
    return type && type->make ? As<BehaviorTask>(type->make()) : nullptr;
}

static std::set<std::type_index>& SharedTypes() {
    static std::set<std::type_index> types;
    return types;
}
void KnowShared(const std::type_info& type) { SharedTypes().insert(type); }
bool IsShared(const ValueType& type) { return SharedTypes().contains(*type.info); }

Ref<Object> FindPart(const Ref<Object>& object, const ValueType& wanted) {
    Ref<Entity> place = As<Entity>(object);
    if (auto component = As<Component>(object)) place = component->entity;
    if (!place.pointer) return nullptr;
    // A spare value to try assign on, so the test leaves real fields alone. The entity comes
    // before its components, and among these the first that fits wins.
    const auto fitting = wanted.Make();
    if (wanted.assign(fitting.get(), place)) return place;
    for (auto& component : place->Components())
        if (wanted.assign(fitting.get(), component)) return component;
    return nullptr;
}
}    // namespace Core

Value SharedField::FromTree() const {
    if (!tree) return {};
    // $speed asks for the variable speed; other texts go to FindObject with their sign.
    return variable[0] == '$' ? tree->GetValue(variable.substr(1)) : Value(tree->FindObject(variable));
}
void SharedField::ToTree(const Value& value) const {
    if (variable[0] != '$') throw Error("{0} can't be set", variable);
    tree->SetValue(variable.substr(1), value);
}
