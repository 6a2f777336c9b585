/*
 * Keeps the confirmed state of single objects and decides which C++ class stands for which class
 * name of the store. A state is normally changed through MutatedClone, which alters a copy, so
 * whoever holds the old one keeps it unchanged. The controller holds one class per name: AddValid
 * settles which one, and the lookups behind Instantiate, GetClassMatch and GetPropertyMappings
 * fall back to plain TolveObject for an unknown name.
 */
#include "Tolve/objects/ObjectState.h"
#include "Tolve/device/TolveInstallation.h"
#include "Tolve/objects/FieldOperations.h"
#include "Tolve/users/TolveACL.h"
#include "Tolve/users/TolveUser.h"

void MutableObjectState::Set(const string& key, const Value& value) {
    // An equal value is neither written nor announced; otherwise the handler runs after the write
    // and already reads the new value.
    if (Get(key) == value) return;
    ServerData[key] = value;
    PropertyChanged(key);
}
void MutableObjectState::Apply(const OperationSet& operationSet) {
    for (auto& [key, operation] : operationSet.operations) {
        // The try stands inside the loop, so an operation that throws costs only its own field and
        // the rest still apply.
        try {
            operation->ApplyTo(ServerData, key);
        } catch (const std::exception&) {}
    }
}
void MutableObjectState::Apply(const IObjectState& other) {
    // IsNew is taken over even when false, unlike the id and dates below, which replace only when
    // present. ClassName and SessionToken stay as they are.
    IsNew = other.IsNew;
    if (!other.ObjectId.empty()) ObjectId = other.ObjectId;
    if (other.UpdatedAt) UpdatedAt = other.UpdatedAt;
    if (other.CreatedAt) CreatedAt = other.CreatedAt;
    // Writes past Set, so PropertyChanged stays silent. Fields are added or overwritten but none
    // is removed.
    for (auto& [key, value] : other.ServerData) ServerData[key] = value;
}
Ref<MutableObjectState> MutableObjectState::MutableClone() const {
    auto clone = New<MutableObjectState>(*this);
    clone->SessionToken.clear();
    // The handlers belong to the original; left in place, they would hear of changes made to the
    // copy.
    clone->PropertyChanged = {};
    return clone;
}
Ref<IObjectState> MutableObjectState::MutatedClone(const std::function<void(MutableObjectState&)>& mutator) const {
    auto clone = MutableClone();
    try {
        // If the mutator sets ObjectId and then throws, the returned clone has the new id and
        // lacks only what was to follow.
        mutator(*clone);
    } catch (const std::exception&) {}    // as far as it got
    return clone;
}

static bool ReadFlag(const Value& value) {
    // Text is trimmed and lowercased first, so " True " gives true, while the text "1" throws and
    // makes Decode return null.
    if (!value.IsText()) return value.To<bool>();
    const string text = ToLower(Trim(value.ToText()));
    if (text != "true" && text != "false") throw Error("\"{0}\" is neither true nor false", text);
    return text == "true";
}
Ref<MutableObjectState> MutableObjectState::Decode(const Value& data) {
    if (!std::holds_alternative<std::shared_ptr<const Value::Fields>>(data.content)) return nullptr;
    try {
        auto state = New<MutableObjectState>();
        // All fields stay in ServerData, also those that are copied into members below.
        state->ServerData = data.To<Value::Fields>();
        state->ServerData.Remove("");
        state->ClassName = state->Get("className").ToText();
        state->ObjectId = state->Get("objectId").ToText();
        state->CreatedAt = DecodeDateTime(state->Get("createdAt"));
        state->UpdatedAt = DecodeDateTime(state->Get("updatedAt"));
        state->IsNew = ReadFlag(state->Get("isNew"));
        return state;
    } catch (const std::exception&) { return nullptr; }
}
optional<DateTime> MutableObjectState::DecodeDateTime(const Value& value) {
    if (auto* date = std::get_if<DateTime>(&value.content)) return *date;
    return DateTime::Parse(value.ToText());
}

// ---- classes

bool TolveObjectClass::Is(const TolveObjectClass& other) const {
    // The walk begins with the class itself, so a class Is itself. Classes are compared by
    // address, hence the single Declared object of each.
    for (auto* place = this; place; place = place->Base)
        if (place == &other) return true;
    return false;
}
TolveObjectClass::Mappings TolveObjectClass::PropertyMappings() const {
    auto all = properties;
    // Add leaves an existing key alone, so a class that maps a property of its base to another
    // field keeps its own mapping.
    if (Base)
        for (auto& [property, field] : Base->PropertyMappings()) all.Add(property, field);
    return all;
}

TolveObjectClassController::TolveObjectClassController() { AddValid(TolveObject::Declared); }

string TolveObjectClassController::GetClassName(const TolveObjectClass& type) const {
    // TolveObject declares an empty name, which NeedClassName would refuse; the reserved name lets
    // the constructor register it.
    return &type == &TolveObject::Declared ? ReservedTolveObjectClassName : type.DeclaredName;
}
bool TolveObjectClassController::GetClassMatch(const string& className, const TolveObjectClass& type) const {
    const auto* known = GetType(className);
    // The registered class must be this very one; a base or derived class does not match.
    return &type == (known ? known : &TolveObject::Declared);
}
string TolveObjectClassController::NeedClassName(const TolveObjectClass& type) const {
    const string className = GetClassName(type);
    if (className.empty()) throw Error("{0} declares no class name", type.Name());
    return className;
}
// For one name the more derived class stays, in whichever order they come: with D derived from B,
// adding B then D replaces B, and adding D then B changes nothing. Two unrelated classes throw,
// and the first remains registered.
void TolveObjectClassController::AddValid(const TolveObjectClass& type) {
    const string className = NeedClassName(type);
    if (const auto* known = GetType(className)) {
        // Leaves without running the hook, since nothing was added.
        if (known->Is(type)) return;
        if (!type.Is(*known))
            throw Error("Tried to register both {0} and {1} as the TolveObject subclass of {2}. Cannot determine the right class "
                        "to use because neither inherits from the other.",
                known->Name(), type.Name(), className);
    }
    Classes[className] = &type;
    // Runs after the class is stored, so the hook already finds it through GetType.
    RegisterActions.Get(className)();
}
void TolveObjectClassController::AddRegisterHook(const TolveObjectClass& type, Action<> hook) {
    // One hook per class name. It is not called for a class registered earlier, only for later
    // additions.
    if (!RegisterActions.Add(NeedClassName(type), hook)) throw Error("{0} has a hook already", type.Name());
}
Ref<TolveObject> TolveObjectClassController::Instantiate(const string& className, const Ref<IServiceHub>& hub) const {
    const auto* known = GetType(className);
    // An unknown name still gives a usable object: a plain TolveObject that carries the name.
    return known ? known->Instantiate(hub)->Bind(hub) : New<TolveObject>(className, hub);
}
TolveObjectClass::Mappings TolveObjectClassController::GetPropertyMappings(const string& className) const {
    const auto* known = GetType(className);
    return (known ? *known : TolveObject::Declared).PropertyMappings();
}
void TolveObjectClassController::AddIntrinsic() {
    // The flag is set before the classes are added, so a repeated call returns at once. A class
    // derived from TolveUser that was registered under the same name beforehand survives, because
    // AddValid keeps the more derived one.
    if (std::exchange(SDKClassesAdded, true)) return;
    for (auto* type : {&TolveUser::Declared, &TolveRole::Declared, &TolveSession::Declared, &TolveInstallation::Declared})
        AddValid(*type);
}
