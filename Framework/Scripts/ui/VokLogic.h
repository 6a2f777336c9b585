#pragma once
#include "events/EventCenter.h"

/// What a screen is opened with: struct ShopParam : Object, IUIParam { string item; };
struct IUIParam {
    virtual ~IUIParam() = default;
    /// A question, a reward or whatever must not be missed: if the window is open already, it opens again afterwards.
    virtual bool WaitsItsTurn() const { return false; }
    virtual void OnClosed() {}                    // its window has
    virtual void OnForgotten() { OnClosed(); }    // its turn will never come
    /// What it says. While one waits its turn, the same words are not asked for a second time.
    virtual string Words() const { return {}; }
};

namespace Vokworks {

/// Drives one object of the scene, its asset, which may arrive later than the first wishes.
struct VokLogic : EventDispatcher {
    virtual void OnReady() {}    // the logic manager has made it
    virtual void OnAssetComplete() {}
    virtual void OnBindAsset(Ref<Entity> asset) {}
    virtual void OnCreationComplete() {}
    virtual void OnInitialize() {}    // find your parts here
    virtual void OnActiveDisplay() {}
    virtual void OnDeActiveDisplay() {}
    virtual void OnDestroy() {}

    Ref<Entity> Asset() const { return _asset; }
    Ref<Entity> Prefab() const { return _prefab; }
    Ref<Entity> transform() const { return _asset; }
    bool IsActive() const { return _activated; }
    bool IsPrefabComplete() const { return _isPrefabComplete; }
    bool IsCreateComplete() const { return _isCreateComplete; }
    bool IsDistroyed() const { return _isDistroyed; }

    void Ready() { OnReady(); }
    void SetPrefab(Ref<Entity> prefab);
    void SetAsset(Ref<Entity> asset);
    void SetActive(bool active);
    void SetParent(Ref<Entity> parent, bool worldPositionStays = true);
    void ActiveDisplay();
    void DeactiveDisplay();
    void Destroy();

    string registeredAs;    // its key in the logic manager; empty: it has none

    // Wishes that wait for the asset
    void PushCache(const string& key, Value value) { _caches[key] = std::move(value); }
    bool HasCache(const string& key) const { return _caches.Contains(key); }
    template <class T> void AutoGetCache(const string& key, const Action<T>& handler) {
        auto* found = _caches.Find(key);
        if (!found) return;
        const T value = found->template To<T>();
        _caches.Remove(key);
        handler(value);
    }

private:
    void Complete();
    bool _activated = false, _isPrefabComplete = false, _isCreateComplete = false, _isInitComplete = false, _isDistroyed = false;
    Ref<Entity> _asset, _prefab;
    Dictionary<string, Value> _caches;
};

/// Finds components and children of its asset.
struct VokComponent : VokLogic {
    template <class T> Ref<T> GetComponent() const { return Asset()->template GetComponent<T>(); }
    template <class T> List<Ref<T>> GetComponents() const { return Asset()->template GetComponents<T>(); }
    /// Of the child at a path, "Panel/Close"; none when there is none.
    template <class T> Ref<T> GetComponent(string_view path) const {
        auto child = GetChild(path);
        return child ? child->template GetComponent<T>() : nullptr;
    }
    Ref<Component> GetComponent(string_view path, const string& typeName) const;
    Ref<Entity> GetChild(string_view path) const { return Asset()->Child(path); }
};

/// What the view and window managers show.
struct VokScreen : VokComponent {
    virtual void OnShowing(Ref<IUIParam> param) {}
    virtual void OnShowed() {}
    virtual void OnClosing() {}
    virtual void OnClosed() {}
    virtual void OnBack() {}
    virtual void OnHide() {}    // behind another window
    virtual void OnUnHide() {}
    virtual bool IsCache() const { return isCache; }
    void OnDestroy() override;

    void Internal_Init(Ref<View> view);
    void Internal_Showing(Ref<IUIParam> param);
    void Internal_Showed();
    void Internal_Closing();
    void Internal_Closed();
    void Internal_Hide();
    void Internal_UnHide();
    void Internal_Back() { OnBack(); }
    bool IsOpen() const;
    bool IsShowed() const;

    string specialKey;
    bool isCache = true;    // it outlives its closing
protected:
    Weak<View> _owner;    // from its opening until it begins to close
};

/// One that asks its pool to take it back.
struct PoolComponent : VokComponent {
    void Recycle();
};

}    // namespace Vokworks
