#pragma once
#include "ui/VokLogic.h"

/// Makes logic objects with their templates, and keeps one for each class and path.
struct LogicManager : Object {
    template <class T> Ref<T> Instance() {
        auto logic = New<T>();
        logic->Ready();
        return logic;
    }
    template <class T> Ref<T> Instance(Ref<Entity> asset) {
        auto logic = Instance<T>();
        logic->SetAsset(asset);
        return logic;
    }
    template <class T> Ref<T> Instance(const string& path, bool instantiate, Ref<Entity> parent = nullptr) {
        auto logic = Instance<T>();
        LoadAsset(path, logic, instantiate, parent);
        return logic;
    }
    template <class T> Ref<T> Instantiate(const string& path, Ref<Entity> parent) { return Instance<T>(path, true, parent); }
    /// The one of this key and path; a new one after that was destroyed.
    template <class T> Ref<T> Multiton(
        const string& key, const string& path, bool instantiate = false, Ref<Entity> parent = nullptr) {
        return Cast<T>(Multiton(key, path, &Core::MakeObject<T>, instantiate, parent));
    }
    Ref<VokLogic> Multiton(
        const string& key, const string& path, Ref<Object> (*make)(), bool instantiate = false, Ref<Entity> parent = nullptr) {
        auto logic = Registered(key + path);
        return logic ? logic : Register(key, path, instantiate, parent, make);
    }
    template <class T> Ref<T> Singleton(const string& path, bool instantiate = false, Ref<Entity> parent = nullptr) {
        return Multiton<T>(Class::NameOf(typeid(T)), path, instantiate, parent);
    }

    void LoadAsset(const string& path, Ref<VokLogic> logic, bool instantiate, Ref<Entity> parent);
    void AssetPrefabLoaded(Ref<VokLogic> logic, Ref<Entity> prefab, bool instantiate, Ref<Entity> parent);
    void CreateAsset(Ref<VokLogic> logic, Ref<Entity> prefab, Ref<Entity> parent);
    void BindAsset(Ref<VokLogic> logic, Ref<Entity> asset) { logic->SetAsset(asset); }

    /// The registered one whose template lies there; none when there is none.
    Ref<VokLogic> FindByPath(const string& path) const;
    /// The object itself, or the one that has its place since it was destroyed.
    Ref<VokLogic> Successor(const Ref<VokLogic>& logic);

private:
    struct Entry {
        Ref<VokLogic> logic;
        string key, path;
        Ref<Object> (*make)() = nullptr;
    };
    Ref<VokLogic> Registered(const string& fullKey) const;
    Ref<VokLogic> Register(const string& key, const string& path, bool instantiate, Ref<Entity> parent, Ref<Object> (*make)());
    Dictionary<string, Entry> _logicDic;
};
