/*
 * Maintains the local view of one row: EstimatedData is the confirmed State with the queued
 * operation sets applied, oldest first. Field changes end in PerformOperation, which merges them
 * into the last set and updates the estimate directly, while MutateState and Revert rebuild it
 * from the start. Listeners hear of changes through PropertyChanged, with fields translated into
 * property names by the class mappings.
 */
#include "Tolve/objects/TolveObject.h"
#include "Tolve/TolveClient.h"
#include "Tolve/objects/FieldOperations.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/users/TolveACL.h"

const TolveObjectClass TolveObject::Declared = [] {
    auto declared = TolveObjectClass::Of<TolveObject>(
        "", nullptr, {{"ACL", "ACL"}, {"CreatedAt", "createdAt"}, {"ObjectId", "objectId"}, {"UpdatedAt", "updatedAt"}});
    // The default factory would use the automatic class name, and Created() throws for that
    // because this class declares none. A fixed name avoids it.
    declared.Instantiate = [](const Ref<IServiceHub>& hub) { return New<TolveObject>("TolveObject", hub); };
    return declared;
}();

TolveObject::TolveObject(string className, const Ref<IServiceHub>& hub) : Services(hub) {
    if (!hub) {
        const auto client = TolveClient::Instance();
        if (!client) throw Error("A valid IServiceHub or TolveClient.Instance must be available to construct a TolveObject.");
        Services = client->Services;
    }
    if (Trim(className).empty()) throw Error("You must specify a Tolve class name when creating a new TolveObject.");
    // The queue needs at least one set from here on, since CurrentOperations() takes the last.
    OperationSetQueue.Add(New<OperationSet>());
    // The exchange resets CreatingPointer, so it affects a single object. A pointer begins neither
    // fetched nor dirty; other objects begin as both.
    Fetched = Dirty = !std::exchange(CreatingPointer, false);
    auto state = New<MutableObjectState>();
    state->ClassName = std::move(className);
    State = state;
}
void TolveObject::Created() {
    // Resolved here and not in the constructor, where the virtual Type() would still answer for
    // TolveObject instead of the derived class.
    if (ClassName() == AutoClassName) {
        if (Type().DeclaredName.empty()) throw Error("Unable to determine class name for TolveObject.");
        MutateState([&](auto& state) { state.ClassName = Type().DeclaredName; });
    }
    // A mere pointer gets no defaults, as they would become pending changes on a row whose data is
    // unknown.
    if (Fetched) SetDefaultValues();
}

// ---- what the store has confirmed

void TolveObject::MutateState(const std::function<void(MutableObjectState&)>& mutator) {
    // State is exchanged for a changed copy, so another object that shares the old one is not
    // affected.
    State = State->MutatedClone(mutator);
    RebuildEstimatedData();
}
void TolveObject::SetObjectIdInternal(const string& objectId) {
    MutateState([&](auto& state) { state.ObjectId = objectId; });
    OnPropertyChanged("ObjectId");
}
void TolveObject::ObjectId(const string& objectId) {
    // The id is no field operation, so the flag has to mark the change. SetObjectIdInternal by
    // itself leaves the object's dirtiness alone.
    IsDirty(true);
    SetObjectIdInternal(objectId);
}
void TolveObject::IsNew(bool isNew) {
    MutateState([&](auto& state) { state.IsNew = isNew; });
    OnPropertyChanged("IsNew");
}
Ref<TolveACL> TolveObject::ACL() const { return GetProperty<Ref<TolveACL>>("ACL"); }
void TolveObject::ACL(const Ref<TolveACL>& rights) { SetProperty(rights, "ACL"); }

void TolveObject::RebuildEstimatedData() {
    EstimatedData = State->ServerData;
    // Includes sets that are being saved: with 5 confirmed, an increment of 1 under way and one of
    // 2 collected since, the estimate is 8.
    for (auto& changes : OperationSetQueue)
        for (auto& [key, operation] : changes->operations) operation->ApplyTo(EstimatedData, key);
    OnFieldsChanged();
}

// ---- fields

string TolveObject::FieldOf(const string& propertyName) const {
    return ObjectServiceExtensions::GetFieldForPropertyName(Services, ClassName(), propertyName);
}

Value TolveObject::Item(const string& key) const {
    // Only a warning: reading goes on, and a field set locally on an unfetched object does not
    // trigger it.
    if (!Fetched && !ContainsKey(key))
        Log("Warning: TolveObject has no data for key '{0}'. Ensure FetchIfNeededAsync() is called before accessing data.", key);
    const Value value = EstimatedData.Get(key);
    // A relation may arrive without knowing where it belongs, so reading it supplies the parent
    // and key. The cast is needed because this method is const.
    if (const auto relation = value.To<Ref<TolveRelationBase>>())
        relation->EnsureParentAndKey(const_cast<TolveObject*>(this), key);
    return value;
}
void TolveObject::Item(const string& key, const Value& value) {
    CheckKeyIsMutable(key);
    Set(key, value);
}
void TolveObject::CheckKeyIsMutable(const string& key) const {
    if (!CheckKeyMutable(key)) throw Error("Cannot change the \"{0}\" property of a \"{1}\" object.", key, ClassName());
}
void TolveObject::OnSettingValue(string& key, Value&) {
    if (key.empty()) throw Error("a value needs a key");
}
// Skips the mutability check that Item makes. For a clean object whose class maps Name to name,
// setting "name" announces IsDirty, Name, Item[] and finally name.
void TolveObject::Set(const string& key, const Value& value) {
    string field = key;
    Value content = value;
    OnSettingValue(field, content);
    // Checked after OnSettingValue, so a value that an override has put in its place is validated
    // too.
    if (!TolveDataEncoder::Validate(content)) throw Error("Invalid type for value: {0}", TolveFieldOperations::TypeName(content));
    PerformOperation(field, New<TolveSetOperation>(content));
    OnPropertyChanged(field);
}
void TolveObject::SetIfDifferent(const string& key, const Value& value) {
    const Value current = EstimatedData.Get(key);
    // Compared with the estimate, so a value equal to a pending one adds no operation.
    if (current == value) return;
    // A value that tests false removes the field instead of storing it.
    if (value) Set(key, value);
    else PerformOperation(key, New<TolveDeleteOperation>());
}
void TolveObject::Add(const string& key, const Value& value) {
    // Looks at the estimate, so a field that was added but not yet saved also counts as existing.
    if (ContainsKey(key)) throw Error("Key already exists: {0}", key);
    Item(key, value);
}
void TolveObject::Remove(const string& key) {
    CheckKeyIsMutable(key);
    PerformOperation(key, New<TolveDeleteOperation>());
}
void TolveObject::Increment(const string& key, const Value& amount) {
    CheckKeyIsMutable(key);
    // Goes directly to PerformOperation, as the list changes below do, so OnSettingValue is not
    // asked.
    PerformOperation(key, New<TolveIncrementOperation>(amount));
}
void TolveObject::AddRangeToList(const string& key, const List<Value>& values) {
    CheckKeyIsMutable(key);
    PerformOperation(key, New<TolveAddOperation>(values));
}
void TolveObject::AddRangeUniqueToList(const string& key, const List<Value>& values) {
    CheckKeyIsMutable(key);
    PerformOperation(key, New<TolveAddUniqueOperation>(values));
}
void TolveObject::RemoveAllFromList(const string& key, const List<Value>& values) {
    CheckKeyIsMutable(key);
    PerformOperation(key, New<TolveRemoveOperation>(values));
}
void TolveObject::PerformOperation(const string& key, const Ref<ITolveFieldOperation>& operation) {
    auto& changes = CurrentOperations()->operations;
    const auto merged = operation->MergeWithPrevious(changes.Get(key));    // may refuse, before anything has changed
    // Applies the new operation, not the merged one, because the estimate already contains the
    // earlier ones. With 5 confirmed and 1 pending it shows 6; a further 2 merges into 3, and
    // adding only the 2 gives the right 8.
    operation->ApplyTo(EstimatedData, key);
    // Read before the insertion below, so IsDirty is announced once for each newly filled set.
    const bool isFirst = changes.IsEmpty();
    changes[key] = merged;
    if (isFirst) OnPropertyChanged("IsDirty");
    OnFieldsChanged(key);
}
void TolveObject::Revert() {
    if (CurrentOperations()->operations.IsEmpty()) return;
    // Drops the collecting set only. Changes being saved stay, and so does the Dirty flag, which
    // keeps a new object dirty.
    CurrentOperations()->operations.Clear();
    RebuildEstimatedData();
    OnPropertyChanged("IsDirty");
}

// ---- what is not saved yet

void TolveObject::IsDirty(bool isDirty) {
    Dirty = isDirty;
    OnPropertyChanged("IsDirty");
}
bool TolveObject::CheckIsDirty(bool considerChildren) const {
    // Dirty covers what no operation records, such as a new object or a changed id.
    return Dirty || !CurrentOperations()->operations.IsEmpty() || (considerChildren && HasDirtyChildren());
}
// A key whose change is under way in a save does not count unless it was changed again since.
bool TolveObject::IsKeyDirty(const string& key) const { return CurrentOperations()->operations.Contains(key); }
bool TolveObject::HasDirtyChildren() const {
    return !ObjectServiceExtensions::TraverseObjectDeep(
        EstimatedData, true, false, [](const Value& value) {    // at any depth, each once: they may refer to each other
        const auto child = value.To<Ref<TolveObject>>();
        // False stops the traversal at the first dirty child, hence the negation above. Children
        // are asked about themselves only, because the traversal reaches their own children
        // anyway.
        return !child || !child->CheckIsDirty(false);
    });
}
List<Ref<TolveObject>> TolveObject::FindUnsavedChildren() const {
    // Uses the full IsDirty(), so a child that is clean itself but refers to a dirty object is
    // listed too.
    return ObjectServiceExtensions::ObjectsIn(EstimatedData).Where([](auto& child) { return child->IsDirty(); });
}
bool TolveObject::CanBeSerialized() const { return ObjectServiceExtensions::CanBeSerializedAsValue(EstimatedData); }

// ---- who wants to hear of it

void TolveObject::OnPropertyChanged(const string& propertyName) {
    if (PropertyChanged) PropertyChanged.CallGuarded(this, propertyName);
}
void TolveObject::OnFieldsChanged(const string& key) {
    const auto hub = Services.Lock();
    // The mappings come from the hub, so once it is gone field changes are no longer announced;
    // without listeners the lookup is spared.
    if (!PropertyChanged || !hub) return;
    for (auto& [property, field] : hub->ClassController()->GetPropertyMappings(ClassName()))
        if (key.empty() || field == key) OnPropertyChanged(property);
    // Announced once per call, also for fields that no property maps to.
    OnPropertyChanged("Item[]");
}
