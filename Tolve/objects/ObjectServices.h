#pragma once
#include "Tolve/queries/TolveQuery.h"
#include "Tolve/wire/TolveValues.h"

struct OperationSet;

/// The way in: whoever wants something of the store begins here.
struct ObjectServiceExtensions {
    static Ref<TolveQuery<TolveObject>> GetQuery(
        const Ref<IServiceHub>& hub, const string& className);    // not for names that have a class of their own

    // ---- classes, and objects of them

    template <class T> static void AddValidClass(const Ref<IServiceHub>& hub) { hub->ClassController()->AddValid(T::Declared); }
    template <class T> static void RemoveClass(const Ref<IServiceHub>& hub) { hub->ClassController()->RemoveClass(T::Declared); }
    static Ref<TolveObject> CreateObject(const Ref<IServiceHub>& hub, const string& className) {
        return hub->ClassController()->Instantiate(className, hub);
    }
    template <class T> static Ref<T> CreateObject(const Ref<IServiceHub>& hub) {
        return Cast<T>(CreateObject(hub, hub->ClassController()->GetClassName(T::Declared)));
    }
    template <class T> static Ref<T> CreateObjectWithData(const Ref<IServiceHub>& hub, const Value::Fields& initialData) {
        const auto object = CreateObject<T>(hub);
        for (auto& [key, value] : initialData) object->Item(key, value);
        return object;
    }
    /// A mere reference: its data can be fetched.
    static Ref<TolveObject> CreateObjectWithoutData(const Ref<TolveObjectClassController>& classController,
        const string& className, const string& objectId, const Ref<IServiceHub>& hub);
    static Ref<TolveObject> CreateObjectWithoutData(
        const Ref<IServiceHub>& hub, const string& className, const string& objectId) {
        return CreateObjectWithoutData(hub->ClassController(), className, objectId, hub);
    }
    template <class T> static Ref<T> CreateObjectWithoutData(const Ref<IServiceHub>& hub, const string& objectId) {
        return Cast<T>(CreateObjectWithoutData(hub, hub->ClassController()->GetClassName(T::Declared), objectId));
    }
    template <class T = TolveObject> static Ref<T> GenerateObjectFromState(const Ref<TolveObjectClassController>& classController,
        const Ref<IObjectState>& state, const string& defaultClassName, const Ref<IServiceHub>& hub) {
        const auto object = FromState(classController, state, defaultClassName, hub);
        if (const auto wanted = As<T>(object)) return wanted;
        throw Error("Failed to instantiate object of type {0} for class {1}.", T::Declared.Name(), object->ClassName());
    }
    template <class T = TolveObject> static Ref<T> GenerateObjectFromState(
        const Ref<IServiceHub>& hub, const Ref<IObjectState>& state, const string& defaultClassName) {
        return GenerateObjectFromState<T>(hub->ClassController(), state, defaultClassName, hub);
    }
    static string GetFieldForPropertyName(const Ref<IServiceHub>& hub, const string& className, const string& propertyName);

    // ---- many at once

    static Task<> SaveObjectsAsync(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects);    // with all that they refer to
    static Task<List<Ref<TolveObject>>> FetchObjectsAsync(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects) {
        return FetchAll(hub, objects, true);
    }
    static Task<List<Ref<TolveObject>>> FetchObjectsIfNeededAsync(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects) {
        return FetchAll(hub, objects, false);
    }
    static Task<> DeleteObjectsAsync(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects);
    /// Saves what has changed below the target, and not the target itself: those first that others refer to.
    /// With a parent: at least all that must be there before it.
    static Task<> DeepSaveAsync(Ref<IServiceHub> hub, Value target, string sessionToken, Ref<TolveObject> parent = nullptr);
    static Value::Fields GenerateJSONObjectForSaving(const Ref<IServiceHub>& hub, const OperationSet& operations);

    // ---- what lies inside a value

    /// Visits each once, until one gives false; then so does this.
    static bool TraverseObjectDeep(
        const Value& root, bool traverseTolveObjects, bool yieldRoot, const std::function<bool(const Value&)>& visit);
    static List<Ref<TolveObject>> ObjectsIn(const Value& root);    // not those inside other objects
    static bool CanBeSerializedAsValue(const Value& value);        // all objects in it have ids

    /// Waits for all, then throws what the first one threw.
    template <class T> static Task<> WaitForAll(List<Task<T>> tasks) {
        std::exception_ptr error;
        for (auto& task : tasks) {
            try {
                co_await task;
            } catch (const std::exception&) {
                if (!error) error = std::current_exception();
            }
        }
        if (error) std::rethrow_exception(error);
    }
private:
    static Ref<TolveObject> FromState(const Ref<TolveObjectClassController>& classController, const Ref<IObjectState>& state,
        const string& defaultClassName, const Ref<IServiceHub>& hub);
    static Task<List<Ref<TolveObject>>> FetchAll(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects, bool force);
};
