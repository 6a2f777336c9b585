/*
 * Declares one counted cache of material copies and two static fronts for it, one for renderers
 * and one for graphics. The fronts check their component and supply its material as the pattern;
 * the counting is left to the shared type.
 */
#pragma once
#include "graphics/Material.h"

struct Graphic;
struct Renderer;

/// Copies of materials that all who want the same settings share, by a key that names those settings.
struct BaseMaterialCacheTool {
    // Runs init just once per copy, when the key is new; later callers get the copy as it is, so
    // the key must name every setting that init makes.
    Ref<Material> CheckMaterial(
        const string& key, const Ref<Object>& component, const Ref<Material>& pattern, Action<Ref<Material>> init);
    void CheckRemove(const Ref<Object>& component, const char* kind);
    void ClearAll();
    void DebugProperties(const char* kind) const;

    Dictionary<string, Ref<Material>> materialCache;
    // Linked components per key, not calls.
    Dictionary<string, int> materialRefCount;
    // A component has one key at a time; a new key replaces the old one.
    Dictionary<Ref<Object>, string> componentLinkMaterialKey;
private:
    void Release(const string& key);
};

/// For what stands in the scene.
struct MaterialCacheTool {
    static BaseMaterialCacheTool& Cache();
    static Ref<Material> CheckMaterial(const string& key, const Ref<Renderer>& renderer, Action<Ref<Material>> init = {});
    static Ref<Material> CheckAndApplyMaterial(const string& key, const Ref<Renderer>& renderer, Action<Ref<Material>> init = {});
    static void CheckRemove(const Ref<Renderer>& renderer);
    static void ClearAll() { Cache().ClearAll(); }
    static void DebugProperties() { Cache().DebugProperties("Renderer"); }
};

/// For what stands in windows.
struct GraphicMaterialCacheTool {
    static BaseMaterialCacheTool& Cache();
    static Ref<Material> CheckMaterial(const string& key, const Ref<Graphic>& graphic, Action<Ref<Material>> init = {});
    static Ref<Material> CheckAndApplyMaterial(const string& key, const Ref<Graphic>& graphic, Action<Ref<Material>> init = {});
    static void ApplyMaterial(const Ref<Graphic>& graphic, const Ref<Material>& material);
    static void CheckRemove(const Ref<Graphic>& graphic);
    static void ClearAll() { Cache().ClearAll(); }
    static void DebugProperties() { Cache().DebugProperties("Graphic"); }
};
