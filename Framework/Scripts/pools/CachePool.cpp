/*
 * Keeps one pool per template for the running game and brings items back to the pool they came
 * from. Take lends an item, and PoolObject::Recycle returns it through its own pool while that
 * still exists, or else through a search of all pools here.
 */
#include "pools/CachePool.h"

DESCRIBE(PoolObject, BaseObject);

static PerGame<Dictionary<Ref<Entity>, Ref<CachePool<IPoolObject>>>> cachePools;

// Asks each pool in turn, so the cost grows with the pools and their items. Null when none has it.
static Ref<CachePool<IPoolObject>> PoolOf(const Ref<IPoolObject>& item) {
    for (auto& [prefab, pool] : *cachePools)
        if (pool->Contains(item)) return pool;
    return nullptr;
}

Ref<CachePool<IPoolObject>> CachePoolManager::GetCachePool(Ref<Entity> prefab) {
    auto& pool = (*cachePools)[prefab];
    if (!pool) pool = New<CachePool<IPoolObject>>(prefab, nullptr);
    return pool;
}
void CachePoolManager::DestroyPool(Ref<Entity> prefab) {
    if (auto pool = cachePools->Get(prefab)) pool->DestroyAll();
    cachePools->Remove(prefab);
}
void CachePoolManager::DestroyAll() {
    for (auto& pool : cachePools->Values()) pool->DestroyAll();
    cachePools->Clear();
}
Ref<IPoolObject> CachePoolManager::Take(Ref<Entity> prefab, Ref<Entity> parent) {
    if (!prefab) {
        LogError("预制为空");
        return nullptr;
    }
    auto pool = GetCachePool(prefab);
    auto item = pool->GetOrCreateOne(false);
    // The parent is set before the item is switched on, so a reused item's OnTurnOnHandle already
    // sees its new place.
    pool->SetParent(item, parent);
    item->TurnOn();
    return item;
}
void CachePoolManager::RecycleOne(Ref<IPoolObject> item) {
    if (auto pool = PoolOf(item)) return pool->Recycle(item);
    LogError("没有对应容器，对象{0}无法被回收", item);
    item->DestroySelf();
}
void CachePoolManager::Remove(Ref<IPoolObject> item) {
    if (auto pool = PoolOf(item)) pool->Remove(item);
}

void PoolObject::TurnOn() {
    // OnAwake and the pool both call this for a new item; the check lets OnTurnOnHandle run once.
    if (isTurnOn) return;
    isTurnOn = true;
    entity->SetActive(true);
    OnTurnOnHandle();
}
void PoolObject::TurnOff() {
    isTurnOn = false;
    entity->SetActive(false);
    OnTurnOffHandle();
}
void PoolObject::Recycle() {
    if (auto pool = _cachePool.Lock()) pool->RecycleBy(this);
    else CachePoolManager::RecycleOne(this);
}
void PoolObject::LookAtDirection(Ref<Entity> target, Vector2 direction, float zOffset) {
    VokTool::LookAtDirection(target, direction, zOffset);
}
void PoolObject::OnAwake() {
    BaseObject::OnAwake();
    TurnOn();
}
void PoolObject::OnDestroy() {
    BaseObject::OnDestroy();
    // A destroyed item has to leave its pool, or it could be lent again.
    if (auto pool = _cachePool.Lock()) pool->RemoveBy(this);
    else CachePoolManager::Remove(this);
    _cachePool = nullptr;
}
