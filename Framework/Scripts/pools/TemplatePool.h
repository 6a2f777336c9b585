/*
 * Moves objects between a list of lent ones and a list of idle ones. Spawn takes an idle object or
 * has CreateInstance make one, and TakeBack is the single way back for every form of Despawn.
 * Derived pools say how an instance is made and ended, and may prepare it in OnObjectSpawned and
 * OnObjectDeSpawned. Names are a second index over lent objects and are dropped when the object
 * returns.
 */
#pragma once

namespace Vokworks {

/// Lends objects and takes them back for reuse, the longest idle first. A name lends the same one again and again.
template <class T> struct TemplatePool : Object {
    using SpawnEvent = Action<Ref<T>, Ref<TemplatePool>>;
    using DespawnEvent = Action<Ref<T>, Ref<TemplatePool>>;
    SpawnEvent OnObjectSpawn;        // one was lent
    DespawnEvent OnObjectDeSpawn;    // one comes back

    virtual void OnObjectSpawned(Ref<T> object) {}
    virtual void OnObjectDeSpawned(Ref<T> object) {}
    virtual Ref<T> CreateInstance() = 0;
    virtual void DestroyInstance(Ref<T> object) = 0;

    Ref<T> Spawn() {
        // Idle objects may have been destroyed from outside; such empty references are thrown away
        // until a living one turns up.
        Ref<T> object;
        while (!object && !_despawnedObjects.IsEmpty()) object = _despawnedObjects.TakeAt(0);
        if (!object) object = CreateInstance();
        // Listed before the handlers run, so that a handler which gives the object back finds it
        // here.
        _activeObjects.AddOnce(object);
        OnObjectSpawned(object);
        OnObjectSpawn(object, this);
        return object;
    }
    Ref<T> Spawn(const string& name) {
        // A known name returns its object without a new loan: no handler runs and no event is
        // sent.
        if (auto known = _keyObjects.Get(name)) return known;
        auto object = Spawn();
        _keyObjects[name] = object;
        return object;
    }
    bool Despawn(const string& name) {
        auto* object = _keyObjects.Find(name);
        // Passes a copy of the reference, because Unbind removes the very entry that the pointer
        // looks at.
        return object && Despawn(Ref<T>(*object));
    }
    // False when the object is not lent by this pool, or is back already.
    bool Despawn(Ref<T> object, bool destroy = false) {
        CleanNullObject();
        return TakeBack(object, destroy);
    }
    // Forgets the name alone; the object stays lent, and the next Spawn of that name lends
    // another.
    void CleanKeyObject(const string& name) { _keyObjects.Remove(name); }
    bool DespawnAllActiveObjects(bool destroy = false) {
        CleanNullObject();
        while (!_activeObjects.IsEmpty())
            if (!TakeBack(_activeObjects[0], destroy)) return false;
        return true;
    }
    // With 5 idle objects and a limit of 3, the 2 that waited longest are destroyed. A limit of 0
    // or less destroys nothing; Release is there to empty the idle list.
    bool ReleaseWithLimitCount(int limit) {
        if (limit <= 0 || DeactiveCount() <= limit) return false;
        while (DeactiveCount() > limit) DestroyObject(_despawnedObjects.TakeAt(0));
        return true;
    }
    void Release() {
        while (!_despawnedObjects.IsEmpty()) DestroyObject(_despawnedObjects.TakeAt(0));
    }
    void DestroyObject(Ref<T> object) {
        Unbind(object);
        DestroyInstance(object);
    }
    void CleanNullObject() {
        _activeObjects.RemoveWhere([](auto& object) { return !object; });
    }

    bool Contains(Ref<T> object) const { return ContainsActive(object) || ContainsInactive(object); }
    bool ContainsActive(Ref<T> object) const { return _activeObjects.Contains(object); }
    bool ContainsInactive(Ref<T> object) const { return _despawnedObjects.Contains(object); }
    bool ContainsKey(const string& name) const { return _keyObjects.Contains(name); }
    const List<Ref<T>>& ActiveObjects() const { return _activeObjects; }
    int TotalCount() const { return ActiveCount() + DeactiveCount(); }
    int ActiveCount() const { return _activeObjects.Count(); }
    int DeactiveCount() const { return _despawnedObjects.Count(); }

private:
    void Unbind(const Ref<T>& object) {
        _keyObjects.RemoveWhere([&](auto&, auto& bound) { return bound == object; });
    }
    bool TakeBack(Ref<T> object, bool destroy) {
        // Comes first, so that a handler which despawns the same object again gets false and
        // cannot put it in the idle list twice.
        if (!_activeObjects.Remove(object)) return false;
        OnObjectDeSpawn(object, this);
        Unbind(object);
        // An object to be destroyed skips OnObjectDeSpawned, though listeners of OnObjectDeSpawn
        // hear of it in both cases.
        if (destroy) DestroyInstance(object);
        else {
            OnObjectDeSpawned(object);
            _despawnedObjects.Add(object);
        }
        return true;
    }
    List<Ref<T>> _activeObjects, _despawnedObjects;
    Dictionary<string, Ref<T>> _keyObjects;
};

/// Plain objects.
template <class T> struct ClassPool : TemplatePool<T> {
    Ref<T> CreateInstance() override { return New<T>(); }
    // Plain objects need no step to end them; the pool just lets go of its reference.
    void DestroyInstance(Ref<T>) override {}
};

}    // namespace Vokworks
