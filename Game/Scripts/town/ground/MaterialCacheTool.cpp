/*
 * Hands out shared copies of materials and counts the components that use each one. CheckMaterial
 * finds or makes the copy for a key and links the component to it; a change of key or CheckRemove
 * gives the old link back, and the last link to go destroys the copy. The scene and the windows go
 * through the same code with a cache of their own, so one key can have a copy in each.
 */
#include "town/ground/MaterialCacheTool.h"
#include "graphics/Renderer.h"
#include "ui/Graphic.h"

Ref<Material> BaseMaterialCacheTool::CheckMaterial(
    const string& key, const Ref<Object>& component, const Ref<Material>& pattern, Action<Ref<Material>> init) {
    if (key.empty()) return LogError("Material key is null or empty."), nullptr;
    if (!pattern) return LogError("Default material is null."), nullptr;
    auto& material = materialCache[key];
    if (!material) {
        material = New<Material>(*pattern);
        material->path = key;
        init(material);
    }
    // Held by value, because Release below may remove another entry from the dictionary that the
    // reference points into.
    const auto found = material;
    // Without a component nothing is counted: the copy stays until ClearAll, or until the last
    // component linked to the same key lets go.
    if (!component) return found;
    auto& linked = componentLinkMaterialKey[component];
    // Asking again with the same key must not count twice, as CheckRemove gives back just one.
    if (linked == key) return found;
    // When a component moves from key A to key B, A loses one user before B gains one. If it was
    // A's last user, A's copy is destroyed here.
    if (!linked.empty()) Release(linked);
    linked = key;
    ++materialRefCount[key];
    return found;
}

void BaseMaterialCacheTool::Release(const string& key) {
    if (--materialRefCount[key] > 0) return;
    if (auto material = materialCache.Get(key)) material->Destroy();
    materialCache.Remove(key);
    materialRefCount.Remove(key);
}

void BaseMaterialCacheTool::CheckRemove(const Ref<Object>& component, const char* kind) {
    if (!component.pointer) return LogWarning("{0} is null, cannot remove material.", kind);
    // The key is copied first, since the link itself is removed afterwards. A component without a
    // link passes through unharmed.
    if (const string key = componentLinkMaterialKey.Get(component); !key.empty()) Release(key);
    componentLinkMaterialKey.Remove(component);
}

void BaseMaterialCacheTool::ClearAll() {
    for (auto& [key, material] : materialCache) material->Destroy();
    materialCache.Clear();
    materialRefCount.Clear();
    componentLinkMaterialKey.Clear();
}

void BaseMaterialCacheTool::DebugProperties(const char* kind) const {
    Log("实例化材质数量：{0}", materialCache.Count());
    Log("{0}数量：{1}", kind, componentLinkMaterialKey.Count());
    for (auto& [component, key] : componentLinkMaterialKey) {
        auto shown = As<Component>(component);
        Log("{0}: {1}, Material Key: {2}", kind, shown ? shown->Name() : string(), key);
    }
}

// ---- the scene

BaseMaterialCacheTool& MaterialCacheTool::Cache() {
    static PerGame<BaseMaterialCacheTool> cache;
    return cache.Get();
}
Ref<Material> MaterialCacheTool::CheckMaterial(const string& key, const Ref<Renderer>& renderer, Action<Ref<Material>> init) {
    if (key.empty()) return LogError("Material key is null or empty."), nullptr;
    // The renderer's present material serves as the pattern when the key has no copy yet.
    if (!renderer || !renderer->material) return LogError("Default renderer or its shared material is null."), nullptr;
    return Cache().CheckMaterial(key, renderer, renderer->material, std::move(init));
}
Ref<Material> MaterialCacheTool::CheckAndApplyMaterial(
    const string& key, const Ref<Renderer>& renderer, Action<Ref<Material>> init) {
    auto material = CheckMaterial(key, renderer, std::move(init));
    // After a failure the renderer keeps the material it had.
    if (material) renderer->OwnMaterial(material);
    return material;
}
void MaterialCacheTool::CheckRemove(const Ref<Renderer>& renderer) { Cache().CheckRemove(renderer, "Renderer"); }

// ---- windows

BaseMaterialCacheTool& GraphicMaterialCacheTool::Cache() {
    static PerGame<BaseMaterialCacheTool> cache;
    return cache.Get();
}
Ref<Material> GraphicMaterialCacheTool::CheckMaterial(
    const string& key, const Ref<Graphic>& graphic, Action<Ref<Material>> init) {
    if (!graphic) return LogError("Graphic component is null."), nullptr;
    if (!graphic->material) return LogError("Graphic component has no material."), nullptr;
    return Cache().CheckMaterial(key, graphic, graphic->material, std::move(init));
}
Ref<Material> GraphicMaterialCacheTool::CheckAndApplyMaterial(
    const string& key, const Ref<Graphic>& graphic, Action<Ref<Material>> init) {
    auto material = CheckMaterial(key, graphic, std::move(init));
    ApplyMaterial(graphic, material);
    return material;
}
void GraphicMaterialCacheTool::ApplyMaterial(const Ref<Graphic>& graphic, const Ref<Material>& material) {
    if (graphic && material) graphic->material = material;
}
void GraphicMaterialCacheTool::CheckRemove(const Ref<Graphic>& graphic) { Cache().CheckRemove(graphic, "Graphic"); }
