#pragma once
#include "Tolve/objects/ObjectServices.h"

/// A field that leads to many objects. They are never held here: changes travel with the parent's next save, and a
/// query reads them.
struct TolveRelationBase : Object, IJsonConvertible {
    TolveRelationBase(const Ref<TolveObject>& parent, string key, string targetClassName = {})
        : Parent(parent), Key(std::move(key)), TargetClassName(std::move(targetClassName)) {}
    void EnsureParentAndKey(const Ref<TolveObject>& parent, const string& key);
    Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;

    Weak<TolveObject> Parent;       // has this relation among its fields
    string Key, TargetClassName;    // empty: not known yet
protected:
    void Change(const List<Ref<TolveObject>>& additions, const List<Ref<TolveObject>>& removals);
    Ref<TolveObject> NeedParent() const;
};

template <class T> struct TolveRelation : TolveRelationBase {
    using TolveRelationBase::TolveRelationBase;
    void Add(const Ref<T>& object) { Change({object}, {}); }
    void Remove(const Ref<T>& object) { Change({}, {object}); }
    Ref<TolveQuery<T>> Query() const {
        const auto parent = NeedParent();
        const Ref<IServiceHub> hub = parent->Services;
        const auto query = TargetClassName.empty() ? New<TolveQuery<T>>(hub, parent->ClassName())->RedirectClassName(Key)
                                                   : New<TolveQuery<T>>(hub, TargetClassName);
        return query->WhereRelatedTo(parent, Key);
    }
};

struct RelationServiceExtensions {
    static Ref<TolveRelationBase> CreateRelation(
        const Ref<IServiceHub>& hub, const Ref<TolveObject>& parent, const string& key, const string& targetClassName) {
        return CreateRelation(hub->ClassController(), parent, key, targetClassName);
    }
    /// Of the class that stands for the target's rows.
    static Ref<TolveRelationBase> CreateRelation(const Ref<TolveObjectClassController>& classController,
        const Ref<TolveObject>& parent, const string& key, const string& targetClassName);
};

/// Each object by itself; ObjectServiceExtensions::FetchObjectsAsync asks once for all of a class.
struct TolveExtensions {
    template <class T> static Task<Ref<T>> FetchAsync(Ref<T> object) { co_return Cast<T>(co_await object->FetchAsyncInternal()); }
    template <class T> static Task<Ref<T>> FetchIfNeededAsync(Ref<T> object) {
        co_return Cast<T>(co_await object->FetchIfNeededAsyncInternal());
    }
    template <class T> static Task<List<Ref<T>>> FetchAllAsync(List<Ref<T>> objects) {
        co_await ObjectServiceExtensions::WaitForAll(objects.Select([](auto& object) { return FetchAsync(object); }));
        co_return objects;
    }
    template <class T> static Task<List<Ref<T>>> FetchAllIfNeededAsync(List<Ref<T>> objects) {
        co_await ObjectServiceExtensions::WaitForAll(objects.Select([](auto& object) { return FetchIfNeededAsync(object); }));
        co_return objects;
    }
};
