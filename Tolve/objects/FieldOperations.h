#pragma once
#include "Tolve/wire/TolveValues.h"

/// A change of one field that the store has not confirmed yet. It never changes itself.
struct ITolveFieldOperation : Object, IJsonConvertible {
    virtual Ref<ITolveFieldOperation> MergeWithPrevious(
        const Ref<ITolveFieldOperation>& previous) = 0;                                 // one that does what both do
    virtual optional<::Value> Apply(const ::Value& oldValue, const string& key) = 0;    // none: the field goes
    virtual ::Value Value() const = 0;                                                  // what a save sends
    void ApplyTo(::Value::Fields& fields, const string& key);
};

/// The changes that travel with one save. An object, so that a failed save finds its own again.
struct OperationSet : Object {
    Dictionary<string, Ref<ITolveFieldOperation>> operations;
};

struct TolveSetOperation : ITolveFieldOperation {
    explicit TolveSetOperation(::Value value) : value(std::move(value)) {}
    Ref<ITolveFieldOperation> MergeWithPrevious(const Ref<ITolveFieldOperation>&) override { return this; }
    optional<::Value> Apply(const ::Value&, const string&) override { return value; }
    ::Value Value() const override { return value; }
    ::Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;
private:
    const ::Value value;
};

struct TolveDeleteOperation : ITolveFieldOperation {
    Ref<ITolveFieldOperation> MergeWithPrevious(const Ref<ITolveFieldOperation>&) override { return this; }
    optional<::Value> Apply(const ::Value&, const string&) override { return {}; }
    ::Value Value() const override { return {}; }
    ::Value ConvertToJSON(const Ref<IServiceHub>&) const override { return ::Value::Fields{{"__op", "Delete"}}; }
};

struct TolveIncrementOperation : ITolveFieldOperation {
    explicit TolveIncrementOperation(::Value amount) : Amount(std::move(amount)) {}
    Ref<ITolveFieldOperation> MergeWithPrevious(const Ref<ITolveFieldOperation>& previous) override;
    optional<::Value> Apply(const ::Value& oldValue, const string& key) override;
    ::Value Value() const override { return Amount; }
    ::Value ConvertToJSON(const Ref<IServiceHub>&) const override {
        return ::Value::Fields{{"__op", "Increment"}, {"amount", Amount}};
    }
    const ::Value Amount;
private:
    static ::Value Add(const ::Value& first, const ::Value& second);
};

/// What the three changes of lists share. Each item counts once.
struct TolveListOperation : ITolveFieldOperation {
    explicit TolveListOperation(const List<::Value>& items);
    Ref<ITolveFieldOperation> MergeWithPrevious(const Ref<ITolveFieldOperation>& previous) override;
    ::Value Value() const override { return Data; }
    const List<::Value> Data;
protected:
    virtual Ref<ITolveFieldOperation> Again(const List<::Value>& items) const = 0;    // the same change with other items
    virtual Ref<ITolveFieldOperation> AfterDelete(const Ref<ITolveFieldOperation>&) { return New<TolveSetOperation>(Data); }
    virtual ::Value AfterSet(const ::Value& value) { return *Apply(value, ""); }
};
struct TolveAddOperation : TolveListOperation {
    using TolveListOperation::TolveListOperation;
    optional<::Value> Apply(const ::Value& oldValue, const string& key) override;
    ::Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;
protected:
    Ref<ITolveFieldOperation> Again(const List<::Value>& items) const override { return New<TolveAddOperation>(items); }
    ::Value AfterSet(const ::Value& value) override;
};
/// An object takes the place of an older copy of itself.
struct TolveAddUniqueOperation : TolveListOperation {
    using TolveListOperation::TolveListOperation;
    optional<::Value> Apply(const ::Value& oldValue, const string& key) override;
    ::Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;
protected:
    Ref<ITolveFieldOperation> Again(const List<::Value>& items) const override { return New<TolveAddUniqueOperation>(items); }
};
struct TolveRemoveOperation : TolveListOperation {
    using TolveListOperation::TolveListOperation;
    optional<::Value> Apply(const ::Value& oldValue, const string& key) override;
    ::Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;
protected:
    Ref<ITolveFieldOperation> Again(const List<::Value>& items) const override { return New<TolveRemoveOperation>(items); }
    Ref<ITolveFieldOperation> AfterDelete(const Ref<ITolveFieldOperation>& previous) override { return previous; }
    ::Value AfterSet(const ::Value& value) override;
};

/// Objects, by their ids, that come into a relation or leave it.
struct TolveRelationOperation : ITolveFieldOperation {
    TolveRelationOperation(Ref<TolveObjectClassController> classController, const List<Ref<TolveObject>>& additions,
        const List<Ref<TolveObject>>& removals);
    TolveRelationOperation(
        Ref<TolveObjectClassController> classController, List<string> additions, List<string> removals, string targetClassName);
    Ref<ITolveFieldOperation> MergeWithPrevious(const Ref<ITolveFieldOperation>& previous) override;
    optional<::Value> Apply(const ::Value& oldValue, const string& key) override;
    ::Value Value() const override { return List<::Value>(Additions); }
    ::Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;

    const Ref<TolveObjectClassController> ClassController;
    const string TargetClassName;
    const List<string> Additions, Removals;
};

struct TolveFieldOperations {
    static bool AreEqual(const Value& a, const Value& b);               // lists, dictionaries and objects only to themselves
    static bool TolveObjectComparer(const Value& a, const Value& b);    // also two copies of one stored object
    static string TypeName(const Value& value);
    [[noreturn]] static Ref<ITolveFieldOperation> Decode(const Value::Fields& data) {
        throw Error("no reply brings changes: {0}", data.Get("__op"));
    }
};
