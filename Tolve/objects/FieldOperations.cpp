#include "Tolve/objects/FieldOperations.h"
#include "Tolve/extras/TolveFile.h"
#include "Tolve/objects/TolveObject.h"
#include "Tolve/objects/TolveRelation.h"

static constexpr const char* Misplaced = "Operation is invalid after previous operation.";

void ITolveFieldOperation::ApplyTo(::Value::Fields& fields, const string& key) {
    if (const auto value = Apply(fields.Get(key), key)) fields[key] = *value;
    else fields.Remove(key);
}

// ---- which values are the same

static Ref<Object> ObjectIn(const Value& value) { return value.To<Ref<Object>>(); }
static const Value::Items* ListIn(const Value& value) {
    auto* items = std::get_if<std::shared_ptr<const Value::Items>>(&value.content);
    return items ? items->get() : nullptr;
}

bool TolveFieldOperations::AreEqual(const Value& a, const Value& b) {
    const auto here = As<TolveGeoPoint>(ObjectIn(a)), there = As<TolveGeoPoint>(ObjectIn(b));
    return here && there ? here->Latitude == there->Latitude && here->Longitude == there->Longitude : a.content == b.content;
}
bool TolveFieldOperations::TolveObjectComparer(const Value& a, const Value& b) {
    const auto here = As<TolveObject>(ObjectIn(a)), there = As<TolveObject>(ObjectIn(b));
    return AreEqual(a, b) || (here && there && !here->ObjectId().empty() &&
                                 here->ObjectId() == there->ObjectId());    // new ones are still nobody's copy
}
string TolveFieldOperations::TypeName(const Value& value) {
    if (const auto object = ObjectIn(value)) return ClassOf(object).name;
    static constexpr const char* names[] = {
        "nothing", "bool", "integer", "double", "text", "date", "object", "list", "dictionary"};
    return names[value.content.index()];
}

static List<Value> ItemsIn(const Value& value) {
    if (auto* items = ListIn(value)) return *items;
    throw Error("{0} is no list", TolveFieldOperations::TypeName(value));
}
template <class F> static int PlaceOf(const List<Value>& items, const Value& item, F areEqual) {
    return items.FindIndex([&](auto& other) { return areEqual(other, item); });
}
template <class F> static List<Value> Distinct(const List<Value>& items, F areEqual) {
    List<Value> distinct;
    for (auto& item : items)
        if (PlaceOf(distinct, item, areEqual) < 0) distinct.Add(item);
    return distinct;
}

// ---- one value

Value TolveSetOperation::ConvertToJSON(const Ref<IServiceHub>& hub) const {
    if (!hub) throw Error("ServiceHub is required to encode the value.");
    return PointerOrLocalIdEncoder::Instance.Encode(value, hub);
}

Value TolveIncrementOperation::Add(const ::Value& first, const ::Value& second) {
    if (!first.IsNumber() || !second.IsNumber())
        throw Error("Could not add objects of type {0} and {1} to each other.", TolveFieldOperations::TypeName(first),
            TolveFieldOperations::TypeName(second));
    auto* a = std::get_if<long long>(&first.content);
    auto* b = std::get_if<long long>(&second.content);
    return a && b ? ::Value(*a + *b) : ::Value(first.To<double>() + second.To<double>());
}
optional<Value> TolveIncrementOperation::Apply(const ::Value& oldValue, const string&) {
    if (oldValue.IsText()) throw Error("Cannot increment a non-number type.");
    return Add(oldValue.IsNull() ? ::Value(0) : oldValue, Amount);
}
Ref<ITolveFieldOperation> TolveIncrementOperation::MergeWithPrevious(const Ref<ITolveFieldOperation>& previous) {
    if (!previous) return this;
    if (As<TolveDeleteOperation>(previous)) return New<TolveSetOperation>(Amount);
    if (const auto earlier = As<TolveIncrementOperation>(previous))
        return New<TolveIncrementOperation>(Add(earlier->Amount, Amount));
    if (!As<TolveSetOperation>(previous) || previous->Value().IsNull()) throw Error(Misplaced);
    return New<TolveSetOperation>(*Apply(previous->Value(), ""));
}

// ---- lists

TolveListOperation::TolveListOperation(const List<::Value>& items) : Data(Distinct(items, TolveFieldOperations::AreEqual)) {}

Ref<ITolveFieldOperation> TolveListOperation::MergeWithPrevious(const Ref<ITolveFieldOperation>& previous) {
    if (!previous) return this;
    if (As<TolveDeleteOperation>(previous)) return AfterDelete(previous);
    if (As<TolveSetOperation>(previous)) return New<TolveSetOperation>(AfterSet(previous->Value()));
    const auto& earlier = *previous;
    if (typeid(earlier) != typeid(*this)) throw Error(Misplaced);
    auto items = Cast<TolveListOperation>(previous)->Data;
    items.AddRange(Data);
    return Again(items);
}

optional<Value> TolveAddOperation::Apply(const ::Value& oldValue, const string&) {
    auto items = oldValue ? ItemsIn(oldValue) : List<::Value>();
    for (auto& item : Data)
        if (PlaceOf(items, item, TolveFieldOperations::AreEqual) < 0) items.Add(item);
    return items;
}
Value TolveAddOperation::AfterSet(const ::Value& value) {
    auto items = ItemsIn(value);
    items.AddRange(Data);
    return items;
}
optional<Value> TolveAddUniqueOperation::Apply(const ::Value& oldValue, const string&) {
    auto items = oldValue ? ItemsIn(oldValue) : List<::Value>();
    for (auto& item : Data) {
        const int place = PlaceOf(items, item, TolveFieldOperations::TolveObjectComparer);
        if (place < 0) items.Add(item);
        else items[place] = item;
    }
    return items;
}
optional<Value> TolveRemoveOperation::Apply(const ::Value& oldValue, const string&) {
    if (!oldValue) return List<::Value>();
    const auto kept =
        ItemsIn(oldValue).Where([&](auto& item) { return PlaceOf(Data, item, TolveFieldOperations::TolveObjectComparer) < 0; });
    return Distinct(kept, TolveFieldOperations::TolveObjectComparer);
}
Value TolveRemoveOperation::AfterSet(const ::Value& value) { return ListIn(value) ? *Apply(value, "") : List<::Value>(); }

/// Objects need no id here, and dates have no form.
static Value EncodeForTolve(const Value& item, const Ref<IServiceHub>& hub) {
    if (auto* items = ListIn(item)) return items->Select([&](auto& inner) { return EncodeForTolve(inner, hub); });
    if (std::holds_alternative<std::shared_ptr<const Value::Fields>>(item.content)) {
        auto fields = item.To<Value::Fields>();
        for (auto& [key, inner] : fields) inner = EncodeForTolve(inner, hub);
        return fields;
    }
    const auto object = ObjectIn(item);
    if (const auto stored = As<TolveObject>(object))
        return Value::Fields{{"__type", "Pointer"}, {"className", stored->ClassName()}, {"objectId", stored->ObjectId()}};
    if (As<TolveGeoPoint>(object) || As<TolveFile>(object) || As<TolveRelationBase>(object) || As<TolveBytes>(object))
        return As<IJsonConvertible>(object)->ConvertToJSON(hub);
    if (object || std::holds_alternative<DateTime>(item.content))
        throw Error("Unsupported type: {0}", TolveFieldOperations::TypeName(item));
    return item;
}
Value TolveAddOperation::ConvertToJSON(const Ref<IServiceHub>& hub) const {
    return ::Value::Fields{{"__op", "Add"}, {"objects", EncodeForTolve(Data, hub)}};
}
Value TolveAddUniqueOperation::ConvertToJSON(const Ref<IServiceHub>& hub) const {
    return ::Value::Fields{{"__op", "AddUnique"}, {"objects", EncodeForTolve(Data, hub)}};
}
Value TolveRemoveOperation::ConvertToJSON(const Ref<IServiceHub>& hub) const {
    return ::Value::Fields{{"__op", "Remove"}, {"objects", PointerOrLocalIdEncoder::Instance.Encode(Data, hub)}};
}

// ---- relations

static string ClassOfAll(const List<Ref<TolveObject>>& additions, const List<Ref<TolveObject>>& removals) {
    return !additions.IsEmpty() ? additions.First()->ClassName() : !removals.IsEmpty() ? removals.First()->ClassName() : "";
}
static List<string> IdsOf(const List<Ref<TolveObject>>& objects, const string& className) {
    List<string> ids;
    for (auto& object : objects) {
        if (object->ObjectId().empty()) throw Error("You can't add an unsaved TolveObject to a relation.");
        if (object->ClassName() != className)
            throw Error("Tried to create a TolveRelation with 2 different types: {0} and {1}", className, object->ClassName());
        ids.AddOnce(object->ObjectId());
    }
    return ids;
}
TolveRelationOperation::TolveRelationOperation(Ref<TolveObjectClassController> classController,
    const List<Ref<TolveObject>>& additions, const List<Ref<TolveObject>>& removals)
    : ClassController(std::move(classController)), TargetClassName(ClassOfAll(additions, removals)),
      Additions(IdsOf(additions, TargetClassName)), Removals(IdsOf(removals, TargetClassName)) {}
TolveRelationOperation::TolveRelationOperation(
    Ref<TolveObjectClassController> classController, List<string> additions, List<string> removals, string targetClassName)
    : ClassController(std::move(classController)), TargetClassName(std::move(targetClassName)), Additions(std::move(additions)),
      Removals(std::move(removals)) {}

/// The later ids, then the earlier ones that were not taken back.
static List<string> Joined(const List<string>& later, const List<string>& earlier, const List<string>& takenBack) {
    List<string> ids;
    for (auto& id : later) ids.AddOnce(id);
    for (auto& id : earlier)
        if (!takenBack.Contains(id)) ids.AddOnce(id);
    return ids;
}
Ref<ITolveFieldOperation> TolveRelationOperation::MergeWithPrevious(const Ref<ITolveFieldOperation>& previous) {
    if (!previous) return this;
    if (As<TolveDeleteOperation>(previous)) throw Error("You can't modify a relation after deleting it.");
    const auto earlier = As<TolveRelationOperation>(previous);
    if (!earlier) throw Error(Misplaced);
    if (earlier->TargetClassName != TargetClassName)
        throw Error("Related object must be of class {0}, but {1} was passed in.", earlier->TargetClassName, TargetClassName);
    return New<TolveRelationOperation>(earlier->ClassController, Joined(Additions, earlier->Additions, Removals),
        Joined(Removals, earlier->Removals, Additions), TargetClassName);
}
optional<Value> TolveRelationOperation::Apply(const ::Value& oldValue, const string& key) {
    if (Additions.IsEmpty() && Removals.IsEmpty()) return ::Value();
    if (!oldValue) return RelationServiceExtensions::CreateRelation(ClassController, nullptr, key, TargetClassName);
    const auto relation = As<TolveRelationBase>(ObjectIn(oldValue));
    if (!relation) throw Error(Misplaced);
    if (!relation->TargetClassName.empty() && relation->TargetClassName != TargetClassName)
        throw Error("Related object must be a {0}, but a {1} was passed in.", relation->TargetClassName, TargetClassName);
    relation->TargetClassName = TargetClassName;
    return relation;
}
Value TolveRelationOperation::ConvertToJSON(const Ref<IServiceHub>&) const {
    auto change = [&](const char* name, const List<string>& ids) -> ::Value {
        auto pointer = [&](auto& id) -> ::Value {
            return ::Value::Fields{{"__type", "Pointer"}, {"className", TargetClassName}, {"objectId", id}};
        };
        return ::Value::Fields{{"__op", name}, {"objects", ids.Select(pointer)}};
    };
    if (Additions.IsEmpty() && Removals.IsEmpty()) return {};
    if (Removals.IsEmpty()) return change("AddRelation", Additions);
    if (Additions.IsEmpty()) return change("RemoveRelation", Removals);
    return ::Value::Fields{
        {"__op", "Batch"}, {"ops", List<::Value>{change("AddRelation", Additions), change("RemoveRelation", Removals)}}};
}
