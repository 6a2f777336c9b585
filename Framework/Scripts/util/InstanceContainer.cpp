#include "util/InstanceContainer.h"

// The field is called "template" wherever files name it
static const Core::Description container("BaseContainer", typeid(BaseContainer), nullptr, nullptr, [](Class& type) {
    Core::AddField(type, "template", false, TypeOf<Ref<Entity>>(), __builtin_offsetof(BaseContainer, pattern));
    Core::AddField(type, "parent", false, TypeOf<Ref<Entity>>(), __builtin_offsetof(BaseContainer, parent));
});

InstancePool& InstancePool::Of(const Ref<Entity>& pattern, const Ref<Entity>& parent) {
    static PerGame<Dictionary<string, InstancePool>> pools;
    static PerGame<int> checks;
    if (!parent) throw Error("copies need a parent");
    if (!pattern) throw Error("预制体为空 ===> {0}", parent->Path());
    if (++*checks >= CHECK_INTERVAL) {
        *checks = 0;
        pools->RemoveWhere([](const string& key, const InstancePool& pool) {
            if (pool.parent && (pool.holder || !pool.hasParked)) return false;
            if (pool.hasParked) LogWarning("对象池 {0} 的隐藏父物体已被销毁，相关缓存已清除", key);
            return true;
        });
    }
    const string key = KeyOf(pattern, parent);
    auto& pool = pools.Get()[key];
    if (pool.key.empty()) pool = {.key = key, .pattern = pattern, .parent = parent, .holder = {}, .parked = {}};
    return pool;
}

Ref<Entity> InstancePool::Take(int index) {
    parked.RemoveWhere([](auto& item) { return !item; });    // they went with their holder
    auto item = parked.IsEmpty() ? ::Instantiate(pattern, parent) : parked.TakeAt(parked.Count() - 1);
    if (item->Parent() != parent.Lock()) item->SetParent(parent, false);
    item->name = Format("{0} id:{1}", key, index);
    item->SetLast();
    item->SetActive(true);
    return item;
}

void InstancePool::Park(const Ref<Entity>& item) {
    if (parked.Count() >= Most) return item->Destroy();
    if (!holder) {
        auto place = New<Entity>(key + "_ObjectPool", parent);
        place->SetActive(false);
        holder = place;
        hasParked = true;
    }
    item->SetParent(holder, false);
    parked.Add(item);
}

bool BaseContainer::IsReady() const {
    if (!parent) LogError("父级为空,请设置parent属性 {0}", Class::NameOf(typeid(*this)));
    else if (!pattern) LogError("预制体为空,请设置prefab属性 {0} Parent: {1}", Class::NameOf(typeid(*this)), parent->name);
    else return true;
    return false;
}
