/*
 * Makes logic objects, loads their templates and keeps the registered ones in _logicDic under key
 * plus path. Register enters an object, readies it and only then asks for its template. The
 * template is there at once or comes with the loader's COMPLETE event; both ways lead to
 * AssetPrefabLoaded, which also creates the asset if that was asked for. A destroyed object keeps
 * its entry, with all that is needed to make a successor, but lookups pass it over.
 */
#include "ui/LogicManager.h"
#include "frame/Visitor.h"
#include "load/Loaders.h"

Ref<VokLogic> LogicManager::Registered(const string& fullKey) const {
    auto* entry = _logicDic.Find(fullKey);
    return entry && !entry->logic->IsDistroyed() ? entry->logic : nullptr;
}
Ref<VokLogic> LogicManager::Register(
    const string& key, const string& path, bool instantiate, Ref<Entity> parent, Ref<Object> (*make)()) {
    auto logic = Cast<VokLogic>(make());
    logic->registeredAs = key + path;
    _logicDic[logic->registeredAs] = {logic, key, path, make};    // first: its components may ask for it while it is built
    logic->Ready();
    LoadAsset(path, logic, instantiate, parent);
    return logic;
}
Ref<VokLogic> LogicManager::FindByPath(const string& path) const {
    Ref<VokLogic> found;
    for (auto& [key, entry] : _logicDic)
        if (entry.path == path && !entry.logic->IsDistroyed()) found = entry.logic;
    return found;
}
Ref<VokLogic> LogicManager::Successor(const Ref<VokLogic>& logic) {
    if (!logic->IsDistroyed()) return logic;
    auto* entry = _logicDic.Find(logic->registeredAs);
    // Key and path are copied because Register takes them by reference and writes to _logicDic,
    // where this very entry is replaced.
    return entry ? Multiton(string(entry->key), string(entry->path), entry->make) : nullptr;
}

void LogicManager::LoadAsset(const string& path, Ref<VokLogic> logic, bool instantiate, Ref<Entity> parent) {
    auto loader = Visitor::Loader->LoadUI(path);
    if (loader->IsComplete()) return AssetPrefabLoaded(logic, loader->Asset(), instantiate, parent);
    New<EventProcess<>>(As<EventDispatcher>(loader), string(EventName::COMPLETE.text),
        Action<>{logic, [=, this, loader = Weak(loader)] { AssetPrefabLoaded(logic, loader->Asset(), instantiate, parent); }},
        true);
}
void LogicManager::AssetPrefabLoaded(Ref<VokLogic> logic, Ref<Entity> prefab, bool instantiate, Ref<Entity> parent) {
    logic->SetPrefab(prefab);
    if (instantiate) CreateAsset(logic, prefab, parent);
}
void LogicManager::CreateAsset(Ref<VokLogic> logic, Ref<Entity> prefab, Ref<Entity> parent) {
    if (!prefab) return LogError("资源缺失：{0}", ClassOf(logic).name);
    BindAsset(logic, ::Instantiate(prefab, parent));
}
