/*
 * Makes objects and queries by class name, walks through nested values, and saves, fetches or
 * deletes many objects together. Saving first collects the changed objects below a value, then
 * sends them in waves, so that an object goes out only when those it refers to have ids. Fetching
 * and deleting line up in the task queue of each object concerned, and so keep their order with
 * other work on it. The traversal in the middle serves saving as well as the check whether a value
 * can be sent.
 */
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/extras/TolveFile.h"
#include "Tolve/objects/FieldOperations.h"
#include "Tolve/objects/ObjectController.h"
#include "Tolve/users/TolveUser.h"

Ref<TolveQuery<TolveObject>> ObjectServiceExtensions::GetQuery(const Ref<IServiceHub>& hub, const string& className) {
    if (hub->ClassController()->GetType(className))
        throw Error("Use the class-specific query properties for class {0}", className);
    return New<TolveQuery<TolveObject>>(hub, className);
}

// ---- classes, and objects of them

Ref<TolveObject> ObjectServiceExtensions::CreateObjectWithoutData(const Ref<TolveObjectClassController>& classController,
    const string& className, const string& objectId, const Ref<IServiceHub>& hub) {
    // The destructor puts the flag back even if Instantiate throws; left on, it would also apply
    // to objects made later. It stays set until this function returns.
    struct Pointing {
        Pointing() { TolveObject::CreatingPointer = true; }
        ~Pointing() { TolveObject::CreatingPointer = false; }
    } pointing;
    const auto object = classController->Instantiate(className, hub);
    object->SetObjectIdInternal(objectId);
    // The mark is cleared first, so what still makes the object dirty must be a change from its
    // constructor. A reference has to start without any.
    object->IsDirty(false);
    if (object->IsDirty())
        throw Error("A TolveObject subclass default constructor must not make changes to the object that cause it to be dirty.");
    return object;
}
Ref<TolveObject> ObjectServiceExtensions::FromState(const Ref<TolveObjectClassController>& classController,
    const Ref<IObjectState>& state, const string& defaultClassName, const Ref<IServiceHub>& hub) {
    if (!state) throw Error("The state cannot be null.");
    // The state's own class name goes before the default, which only fills in for an empty one.
    const string className = state->ClassName.empty() ? defaultClassName : state->ClassName;
    if (className.empty())
        throw Error("Both state.ClassName and defaultClassName are null or empty. Unable to determine class name.");
    const auto object = classController->Instantiate(className, hub);
    object->HandleFetchResult(state);
    return object;
}
string ObjectServiceExtensions::GetFieldForPropertyName(
    const Ref<IServiceHub>& hub, const string& className, const string& propertyName) {
    // No hub gives an empty name and no error, even if the other arguments are empty too.
    // Everything else that is missing throws.
    if (!hub) return "";
    if (className.empty()) throw Error("ClassName cannot be null or empty.");
    if (propertyName.empty()) throw Error("PropertyName cannot be null or empty.");
    const auto classController = hub->ClassController();
    if (!classController) throw Error("ClassController is null.");
    const auto mappings = classController->GetPropertyMappings(className);
    if (auto* field = mappings.Find(propertyName)) return *field;
    throw Error("Property '{0}' not found in class '{1}'.", propertyName, className);
}

// ---- what lies inside a value

namespace {

// Walks depth first: Visit shows a value to the callback and then goes below it, and a false from
// the callback ends the whole walk. It keeps the callback by reference and values by address, so
// it must not outlive the call that made it.
struct Traversal {
    bool Below(const Value& root) {
        if (auto* items = std::get_if<std::shared_ptr<const Value::Items>>(&root.content))
            return (*items)->All([&](auto& item) { return Visit(item); });
        if (auto* fields = std::get_if<std::shared_ptr<const Value::Fields>>(&root.content)) return Below(**fields);
        // Without traverseTolveObjects an object is a leaf: it is visited, but its fields are not.
        const auto object = traverseTolveObjects ? root.To<Ref<TolveObject>>() : nullptr;
        return !object || Below(object->EstimatedData);
    }
    bool Below(const Value::Fields& fields) {
        for (auto& [key, value] : fields)
            if (!Visit(value)) return false;
        return true;
    }
    // A value met before counts as true, so it is skipped and the walk goes on.
    bool Visit(const Value& value) { return !IsNews(value) || (visit(value) && Below(value)); }
    // Lists, field maps and objects are known by their address, which is what ends a walk through
    // objects that refer to each other. Plain values have none and are always news: both items of
    // [1,1] are visited.
    bool IsNews(const Value& value) {
        const void* identity = value.To<Ref<Object>>().Get();
        if (auto* items = std::get_if<std::shared_ptr<const Value::Items>>(&value.content)) identity = items->get();
        if (auto* fields = std::get_if<std::shared_ptr<const Value::Fields>>(&value.content)) identity = fields->get();
        return !identity || seen.Add(identity, true);
    }
    const bool traverseTolveObjects;
    const std::function<bool(const Value&)>& visit;
    Dictionary<const void*, bool> seen{};
};

}    // namespace

bool ObjectServiceExtensions::TraverseObjectDeep(
    const Value& root, bool traverseTolveObjects, bool yieldRoot, const std::function<bool(const Value&)>& visit) {
    Traversal traversal{traverseTolveObjects, visit};
    // The root is noted even if it isn't shown itself, so a child that refers back to it doesn't
    // bring it up again.
    traversal.IsNews(root);
    return (!yieldRoot || visit(root)) && traversal.Below(root);
}
List<Ref<TolveObject>> ObjectServiceExtensions::ObjectsIn(const Value& root) {
    List<Ref<TolveObject>> objects;
    TraverseObjectDeep(root, false, false, [&](const Value& value) {
        if (const auto object = value.To<Ref<TolveObject>>()) objects.Add(object);
        return true;
    });
    return objects;
}
// The value itself counts too. Objects are not entered, since only a reference to them is sent,
// and for that an id is enough.
bool ObjectServiceExtensions::CanBeSerializedAsValue(const Value& value) {
    return TraverseObjectDeep(value, false, true, [](const Value& inner) {
        const auto object = inner.To<Ref<TolveObject>>();
        return !object || !object->ObjectId().empty();
    });
}

// ---- saving

Value::Fields ObjectServiceExtensions::GenerateJSONObjectForSaving(const Ref<IServiceHub>& hub, const OperationSet& operations) {
    // Only fields with a pending operation appear; an object without any gives {}.
    Value::Fields body;
    for (auto& [key, operation] : operations.operations)
        body[key] = PointerOrLocalIdEncoder::Instance.Encode(operation->Value(), hub);
    return body;
}

namespace {

/// All that has to be saved below a value, or is being saved; what others refer to comes first.
struct DirtyChildren {
    void Collect(const Value& node, const List<const TolveObject*>& path) {
        for (auto& child : ObjectServiceExtensions::ObjectsIn(node)) {
            const bool isNew = child->ObjectId().empty();
            // This has to come before the check for seen ones: an object on the path has been seen
            // already, and the circle would be skipped in silence.
            if (isNew && path.Contains(child.Get())) throw Error("Found a circular dependency while saving");
            if (!seen.Add(child.Get(), true)) continue;
            // The path holds only objects without an id. A stored one begins an empty path,
            // because others can refer to it before it is saved, so a circle through it can be
            // resolved.
            List<const TolveObject*> childPath;
            if (isNew) {
                childPath = path;
                childPath.Add(child.Get());
            }
            // Children are added to the list before the object itself. Those being saved are
            // listed too, so that DeepSaveAsync can wait for them.
            Collect(child->EstimatedData, childPath);
            if (child->CheckIsDirty(false) || child->IsSaving()) found.Add(child);
        }
    }
    List<Ref<TolveObject>> found;
    Dictionary<const TolveObject*, bool> seen;
};

}    // namespace

/// Together; each gets what the store says of it, or its changes back.
static Task<> SaveWave(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects, string sessionToken) {
    const auto states = objects.Select([](auto& object) { return object->State; });
    const auto attempts = objects.Select([](auto& object) { return New<TolveSaveAttempt>(object); });
    const auto saves = hub->ObjectController()->SaveAllAsync(
        states, attempts.Select([](auto& attempt) { return attempt->operations; }), sessionToken, hub);
    std::exception_ptr error;
    // States, attempts and saves share the order of the objects. An error is kept until every save
    // has been awaited; otherwise objects after the failed one would never learn the ids they were
    // given. The first error in that order is thrown.
    for (int i = 0; i < saves.Count(); ++i) {
        try {
            objects[i]->HandleSave(co_await saves[i]);
        } catch (const std::exception&) {
            if (!error) error = std::current_exception();
        }
    }
    if (error) std::rethrow_exception(error);
}

Task<> ObjectServiceExtensions::DeepSaveAsync(Ref<IServiceHub> hub, Value target, string sessionToken, Ref<TolveObject> parent) {
    DirtyChildren children;
    // A circle of new objects throws here, before any request is sent.
    children.Collect(target, {});
    List<Task<>> files;
    // This walk enters objects as well, so files in the fields of children are found. All are
    // awaited before the first object goes out.
    TraverseObjectDeep(target, true, false, [&](const Value& value) {
        const auto file = value.To<Ref<TolveFile>>();
        if (file && file->IsDirty()) files.Add(FileServiceExtensions::SaveFileAsync(hub, file));
        return true;
    });
    co_await WaitForAll(files);

    for (auto remaining = children.found;;) {
        // Others may have saved some of these while this task was waiting.
        remaining.RemoveWhere([](auto& object) { return !object->IsSaving() && !object->CheckIsDirty(false); });
        if (remaining.IsEmpty()) co_return;
        // A wave is what can be sent now. For a Pond that lists a new Fish, next to a new Boat,
        // the first wave is Fish and Boat; then the Fish has its id and the Pond follows in the
        // second.
        const auto current = remaining.Where([](auto& object) { return !object->IsSaving() && object->CanBeSerialized(); });
        // With no wave possible, a parent that can be sent goes first and the rest is left.
        // Otherwise, if another object is being saved, its id may come, so this looks again next
        // frame. The parent doesn't count there, since it is what this save goes ahead of. If
        // nothing is under way either, no id will ever come, and it throws.
        if (!current.IsEmpty()) {
            co_await SaveWave(hub, current, sessionToken);
            remaining.RemoveWhere([&](auto& object) { return current.Contains(object); });
        } else if (parent && parent->CanBeSerialized()) co_return;    // the rest can follow it
        else if (remaining.Any([&](auto& object) { return object->IsSaving() && object != parent; })) co_await NextFrame();
        else throw Error("Unable to save a TolveObject with a relation to a cycle.");
    }
}
Task<> ObjectServiceExtensions::SaveObjectsAsync(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects) {
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    // The list is the target, so the objects in it lie below it and are saved themselves.
    co_await DeepSaveAsync(hub, List<Value>(objects), sessionToken);
}

// ---- fetching and deleting

/// Behind all that is queued for any of them, and before all that comes later.
template <class T> static Task<T> EnqueueForAll(
    const List<Ref<TolveObject>>& objects, const std::function<Task<T>(Task<>)>& taskStart) {
    // The tails are read before the task joins the queues; the other way round it would wait for
    // itself. What is queued later then waits for this one shared task.
    const auto task =
        taskStart(ObjectServiceExtensions::WaitForAll(objects.Select([](auto& object) { return object->TaskQueue.Tail; })));
    for (auto& object : objects) object->TaskQueue.template Enqueue<T>({nullptr, [task](Task<>) { return task; }});
    return task;
}

static Task<List<Ref<TolveObject>>> FetchAllInternalAsync(
    Ref<IServiceHub> hub, List<Ref<TolveObject>> objects, bool force, Task<> toAwait) {
    co_await toAwait;
    // Checked only after the wait, since a save queued earlier may have brought the id or the
    // data.
    if (objects.Any([](auto& object) { return object->ObjectId().empty(); }))
        throw Error("You cannot fetch objects that haven't already been saved.");
    const auto objectsToFetch = objects.Where([&](auto& object) { return force || !object->IsDataAvailable(); });
    Dictionary<string, List<Value>> idsByClass;
    // One query for each class, however many objects it has.
    for (auto& object : objectsToFetch) idsByClass[object->ClassName()].Add(object->ObjectId());
    Dictionary<string, Task<List<Ref<TolveObject>>>> findsByClass;
    for (auto& [className, ids] : idsByClass)
        findsByClass[className] = New<TolveQuery<TolveObject>>(hub, className)->WhereContainedIn("objectId", ids)->FindAsync();
    co_await ObjectServiceExtensions::WaitForAll(findsByClass.Values());
    for (auto& object : objectsToFetch) {
        const auto found =
            findsByClass[object->ClassName()].Result().Find([&](auto& other) { return other->ObjectId() == object->ObjectId(); });
        // A row the store doesn't return leaves its object as it was, without an error.
        if (!found) continue;
        while (object->IsSaving()) co_await NextFrame();
        object->MergeFromObject(found);
        object->Fetched = true;
    }
    co_return objects;
}
Task<List<Ref<TolveObject>>> ObjectServiceExtensions::FetchAll(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects, bool force) {
    // Capturing by reference works because EnqueueForAll calls this before it returns, and the
    // coroutine copies its arguments.
    return EnqueueForAll<List<Ref<TolveObject>>>(
        objects, [&](Task<> before) { return FetchAllInternalAsync(hub, objects, force, before); });
}

static Task<> DeleteAllInternalAsync(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects, Task<> toAwait) {
    co_await toAwait;
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    // The states are taken after the wait, so ids from saves queued earlier are included.
    const auto states = objects.Select([](auto& object) { return object->State; });
    co_await ObjectServiceExtensions::WaitForAll(hub->ObjectController()->DeleteAllAsync(states, sessionToken));
    // Reached only if every deletion succeeded. What the objects hold is then no longer in the
    // store.
    for (auto& object : objects) object->IsDirty(true);
}
Task<> ObjectServiceExtensions::DeleteObjectsAsync(Ref<IServiceHub> hub, List<Ref<TolveObject>> objects) {
    List<Ref<TolveObject>> uniqueObjects;
    // An object named twice would otherwise be deleted twice.
    for (auto& object : objects)
        if (object) uniqueObjects.AddOnce(object);
    return EnqueueForAll<void>(uniqueObjects, [&](Task<> before) { return DeleteAllInternalAsync(hub, uniqueObjects, before); });
}
