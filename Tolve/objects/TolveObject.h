#pragma once
#include "Tolve/hub/ServiceHub.h"
#include "Tolve/objects/ObjectState.h"
#include "Tolve/objects/TaskQueue.h"
#include "Tolve/wire/Conversion.h"

struct ITolveFieldOperation;
struct OperationSet;
struct TolveACL;

/// One row of the store with its pending changes. Three layers: what the store has confirmed, the changes since then,
/// and what both give together.
/// Changes collect in the last set of the queue; a save takes that set away, and gives it back if it fails.
struct TolveObject : Object {
    static const TolveObjectClass Declared;
    static constexpr const char* AutoClassName = "_Automatic";    // the one that its class declares
    static inline bool CreatingPointer = false;                   // the next one made is a mere reference, without data

    explicit TolveObject(
        string className, const Ref<IServiceHub>& hub = nullptr);    // without a hub: that of the publicised client
    explicit TolveObject(const Ref<IServiceHub>& hub = nullptr) : TolveObject(AutoClassName, hub) {}
    void Created() override;
    template <class T> static Ref<T> Create() {
        try {
            return New<T>();
        } catch (const std::exception&) { throw Error("Error when Creating tolve Object.."); }
    }
    Ref<TolveObject> Bind(const Ref<IServiceHub>& hub) {
        Services = hub;
        return this;
    }
    virtual const TolveObjectClass& Type() const { return Declared; }

    string ClassName() const { return State->ClassName; }
    string ObjectId() const { return State->ObjectId; }    // empty until it is saved
    void ObjectId(const string& objectId);
    optional<DateTime> CreatedAt() const { return State->CreatedAt; }
    optional<DateTime> UpdatedAt() const { return State->UpdatedAt; }
    bool IsNew() const { return State->IsNew; }
    void IsNew(bool isNew);
    Ref<TolveACL> ACL() const;
    void ACL(const Ref<TolveACL>& rights);
    bool HasSameId(const Ref<TolveObject>& other) const {
        return other && ClassName() == other->ClassName() && ObjectId() == other->ObjectId();
    }

    // ---- fields

    virtual Value Item(const string& key) const;
    virtual void Item(const string& key, const Value& value);
    bool ContainsKey(const string& key) const { return EstimatedData.Contains(key); }
    List<string> Keys() const { return EstimatedData.Keys(); }
    template <class T> T Get(const string& key) const {
        if (!ContainsKey(key)) throw Error("The key '{0}' was not found in the object.", key);
        try {
            return Conversion::To<T>(Item(key));
        } catch (const std::exception& error) { throw Error("Error converting value for key '{0}'", key).Because(error); }
    }
    template <class T> optional<T> TryGetValue(const string& key) const {
        return ContainsKey(key) ? Conversion::As<T>(Item(key)) : std::nullopt;
    }
    /// The field that the class declares for this property.
    template <class T> T GetProperty(const string& propertyName) const {
        return TryGetValue<T>(FieldOf(propertyName)).value_or(T());
    }
    template <class T> T GetProperty(const T& otherwise, const string& propertyName) const {
        return TryGetValue<T>(FieldOf(propertyName)).value_or(otherwise);
    }
    void SetProperty(const Value& value, const string& propertyName) { Item(FieldOf(propertyName), value); }
    template <class T> Ref<TolveRelation<T>> GetRelation(const string& key) {
        if (const auto known = TryGetValue<Ref<TolveRelation<T>>>(key)) return *known;
        return New<TolveRelation<T>>(Ref<TolveObject>(this), key);
    }
    template <class T> Ref<TolveRelation<T>> GetRelationProperty(const string& propertyName) {
        return GetRelation<T>(FieldOf(propertyName));
    }

    void Set(const string& key, const Value& value);    // also what only the store may change
    void SetIfDifferent(const string& key, const Value& value);
    void Add(const string& key, const Value& value);    // only a new field
    virtual void Remove(const string& key);
    void Increment(const string& key, const Value& amount = 1);
    void AddToList(const string& key, const Value& value) { AddRangeToList(key, {value}); }
    void AddRangeToList(const string& key, const List<Value>& values);
    void AddUniqueToList(const string& key, const Value& value) { AddRangeUniqueToList(key, {value}); }
    void AddRangeUniqueToList(const string& key, const List<Value>& values);
    void RemoveAllFromList(const string& key, const List<Value>& values);
    void PerformOperation(const string& key, const Ref<ITolveFieldOperation>& operation);
    void Revert();    // forgets the changes since the last save

    // ---- what is not saved yet

    bool IsDirty() const { return CheckIsDirty(true); }
    void IsDirty(bool isDirty);
    bool CheckIsDirty(bool considerChildren) const;
    bool IsKeyDirty(const string& key) const;
    bool HasDirtyChildren() const;
    List<Ref<TolveObject>> FindUnsavedChildren() const;
    bool CanBeSerialized() const;    // all that it refers to has an id
    bool IsDataAvailable() const { return Fetched; }
    bool IsSaving() const { return OperationSetQueue.Count() > 1; }
    Ref<OperationSet> CurrentOperations() const { return OperationSetQueue.Last(); }

    // ---- exchange with the store: TolveObject.Saving.cpp

    Task<> SaveAsync();    // a failed one logs why, and leaves the object dirty
    Task<Ref<TolveObject>> FetchAsync();
    Task<Ref<TolveObject>> FetchIfNeededAsync();
    Task<> DeleteAsync();
    virtual Task<Ref<TolveObject>> FetchAsyncInternal();
    Task<Ref<TolveObject>> FetchIfNeededAsyncInternal();    // behind all that is queued

    Ref<OperationSet> StartSave();    // the changes to send; new ones collect in a new set
    virtual void HandleSave(const Ref<IObjectState>& serverState);
    void HandleFailedSave(
        const Ref<OperationSet>& operationsBeforeSave);    // gives them back, beneath newer ones. Does nothing after HandleSave
    virtual void HandleFetchResult(const Ref<IObjectState>& serverState) { MergeFromServer(serverState); }
    virtual void MergeFromServer(const Ref<IObjectState>& serverState);
    void MergeFromObject(const Ref<TolveObject>& other);
    Value::Fields ServerDataToJSONObjectForSerialization() const;

    void MutateState(const std::function<void(MutableObjectState&)>& mutator);
    void SetObjectIdInternal(const string& objectId);

    ::TaskQueue TaskQueue;
    Weak<IServiceHub> Services;    // the client may end before it
    Ref<IObjectState> State;
    Value::Fields EstimatedData;
    bool Fetched = true;
    List<Ref<OperationSet>> OperationSetQueue;           // the last one collects, those before it are being saved
    Action<Ref<TolveObject>, string> PropertyChanged;    // with the property's name

protected:
    virtual Task<> SaveAsync(Task<> toAwait);
    virtual void OnSettingValue(string& key, Value& value);    // may refuse or replace both
    virtual void SetDefaultValues() {}
    virtual bool CheckKeyMutable(const string&) const { return true; }
    void CheckKeyIsMutable(const string& key) const;
    void OnPropertyChanged(const string& propertyName);
    string FieldOf(const string& propertyName) const;

private:
    void RebuildEstimatedData();
    void OnFieldsChanged(const string& key = {});    // none: all
    Dictionary<string, Ref<TolveObject>> CollectFetchedObjects() const;
    void PutBeneath(OperationSet& newer, const OperationSet& older) const;
    bool Dirty = true;
};

/// One save of one object: however it ends without success, also by being cancelled, the changes come back.
struct TolveSaveAttempt : Object {
    explicit TolveSaveAttempt(Ref<TolveObject> object) : object(std::move(object)), operations(this->object->StartSave()) {}
    ~TolveSaveAttempt() override { object->HandleFailedSave(operations); }
    const Ref<TolveObject> object;
    const Ref<OperationSet> operations;
};
