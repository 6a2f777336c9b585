/*
 * Lends copies of a template and takes them back switched off, so that they can be used again.
 * CachePool holds the items and reaches them through IPoolObject, while an item reaches its pool
 * through ICachePool. A component derived from PoolObject can therefore recycle itself without
 * knowing the pool's type. CachePoolManager keeps pools by template for callers that have none of
 * their own.
 */
#pragma once
#include "ui/BaseObject.h"
#include "util/VokTool.h"

struct ICachePool;

/// Something that is switched off and used again, in place of an end and a new one.
struct IPoolObject {
    virtual ~IPoolObject() = default;
    virtual void TurnOn() = 0;
    virtual void TurnOff() = 0;
    virtual void SetObject(Ref<Entity> object) = 0;
    virtual void SetOwner(Ref<ICachePool> pool) = 0;
    virtual void DestroySelf() = 0;
    virtual bool IsTurnOn() const = 0;
    // Sets the mark alone in PoolObject: neither the entity nor the handlers are touched.
    virtual void IsTurnOn(bool value) = 0;
};
struct ICachePool {
    virtual ~ICachePool() = default;
    virtual void RecycleBy(Ref<IPoolObject> item) = 0;
    virtual void RemoveBy(Ref<IPoolObject> item) = 0;
};

/// Copies of one template. What has been free for the longest time is used first.
template <class T> struct CachePool : Object, ICachePool {
    CachePool(Ref<Entity> prefab, Ref<Entity> parent) : prefab(prefab), parent(parent) {}

    // With autoTurnOn false the caller can place the item before TurnOn, as CachePoolManager does.
    Ref<T> GetOrCreateOne(bool autoTurnOn = true) {
        auto item = GetFree();
        if (!item) item = cacheItems.Add(CreateItem());
        if (autoTurnOn) item->TurnOn();
        return item;
    }
    /// By its place among all, whether it is free or not; beyond the end comes one more.
    Ref<T> GetOrCreateOne(int index, bool autoTurnOn) {
        // With 3 items, index 1 gives the second, and index 3 or 7 alike adds a single item at
        // place 3. So ask for the places in rising order without gaps.
        auto item = index < cacheItems.Count() ? cacheItems[index] : cacheItems.Add(CreateItem());
        if (autoTurnOn) item->TurnOn();
        return item;
    }
    void Recycle(Ref<T> item) {
        if (!item.pointer) return;
        // PoolObject::TurnOff has no check of its own, so without this one a second Recycle would
        // run OnTurnOffHandle again.
        if (item->IsTurnOn()) item->TurnOff();
        // An item the pool did not make itself is taken in here and counts from then on.
        cacheItems.AddOnce(item);
        SetFree(item);
    }
    // Suits a list filled by index: after places 0 to 2 are used, RecycleFrom(3) frees the rest.
    // Items already off are passed over.
    void RecycleFrom(int index) {
        for (auto& item : cacheItems.Range(index, cacheItems.Count()))
            if (item->IsTurnOn()) {
                item->TurnOff();
                SetFree(item);
            }
    }
    void Remove(Ref<T> item) {
        cacheItems.Remove(item);
        freeItems.Remove(item);
    }
    void RecycleBy(Ref<IPoolObject> item) override { Recycle(Cast<T>(item)); }
    void RemoveBy(Ref<IPoolObject> item) override { Remove(Cast<T>(item)); }
    bool Contains(const Ref<T>& item) const { return cacheItems.Contains(item); }
    void DestroyAll() {
        freeItems.Clear();
        // The list is emptied before the items end, so a Remove that comes from an item's
        // OnDestroy cannot change the list being walked.
        for (auto& item : std::exchange(cacheItems, {}))
            if (item) item->DestroySelf();
    }
    // Takes from the front while SetFree adds at the back, which keeps the order of waiting.
    Ref<T> GetFree() { return freeItems.IsEmpty() ? nullptr : freeItems.TakeAt(0); }
    void SetFree(Ref<T> item) { freeItems.AddOnce(item); }
    Ref<T> CreateItem() {
        auto object = VokTool::Instance(prefab, parent);
        Ref<T> item;
        // An interface or component type is looked up on the copy. Any other T is made as an
        // object of its own and receives the copy through SetObject.
        if constexpr (__is_same(T, IPoolObject) || Core::Is<T, Component>) item = object->template GetComponent<T>();
        else item = New<T>();
        if (!item) throw Error("the template {0} has nothing that a pool can take back", prefab->name);
        item->SetOwner(Ref<ICachePool>(this));
        item->SetObject(object);
        return item;
    }
    void SetParent(Ref<T> item, Ref<Entity> place) {
        // Items that are not components stay where they are.
        if (auto component = As<Component>(item)) component->entity->SetParent(place);
    }
    // Lent and free items together, as the free ones stay in cacheItems.
    int TotalCount() const { return cacheItems.Count(); }
    template <class F> int FindIndex(F test) const { return cacheItems.FindIndex(test); }

    Ref<Entity> prefab, parent;
    List<Ref<T>> cacheItems, freeItems;    // all, and those that wait
};

/// One pool for each template.
struct CachePoolManager {
    static Ref<CachePool<IPoolObject>> GetCachePool(Ref<Entity> prefab);
    static void DestroyPool(Ref<Entity> prefab);
    static void DestroyAll();
    template <class T> static Ref<T> GetOne(Ref<Entity> prefab, Ref<Entity> parent) {
        auto item = Take(prefab, parent);
        return item ? Cast<T>(item) : nullptr;
    }
    static void RecycleOne(Ref<IPoolObject> item);
    static void Remove(Ref<IPoolObject> item);
private:
    static Ref<IPoolObject> Take(Ref<Entity> prefab, Ref<Entity> parent);
};

/// The base of components that go back to their pool.
struct PoolObject : BaseObject, IPoolObject {
    void TurnOn() override;
    void TurnOff() override;
    void SetObject(Ref<Entity>) override {}
    void SetOwner(Ref<ICachePool> pool) override { _cachePool = pool; }
    // Ends the whole entity, not just this component; OnDestroy then takes the item out of its
    // pool.
    void DestroySelf() override { Ref<Entity>(entity)->Destroy(); }
    bool IsTurnOn() const override { return isTurnOn; }
    void IsTurnOn(bool value) override { isTurnOn = value; }
    virtual void OnTurnOnHandle() {}
    virtual void OnTurnOffHandle() {}
    void Recycle();
    void LookAtDirection(Vector2 direction, float zOffset = 0) { LookAtDirection(entity, direction, zOffset); }
    static void LookAtDirection(Ref<Entity> target, Vector2 direction, float zOffset = 0);
    void OnAwake() override;
    void OnDestroy() override;
private:
    // Weak, because the pool already holds its items: a strong reference back would keep both
    // alive.
    Weak<ICachePool> _cachePool;
    bool isTurnOn = false;
};
