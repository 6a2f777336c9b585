/*
 * Supplies TemplatePool with ways to make, switch and end objects of the scene and logic objects.
 * Spawn and Despawn of the base decide when; the overrides here decide how. SceneObjectPool and
 * ComponentPool also listen to each object they lend, so the object can start its own return.
 */
#pragma once
#include "frame/Visitor.h"
#include "pools/TemplatePool.h"
#include "ui/BaseObject.h"
#include "ui/LogicManager.h"
#include "util/VokTool.h"

namespace Vokworks {

/// Copies of a template: objects of the scene, or one of their components.
template <class T> struct EngineObjectPool : TemplatePool<T> {
    explicit EngineObjectPool(Ref<Entity> prefab, Ref<Entity> parent = nullptr) : _prefab(prefab), _parent(parent) {
        // Only logged here; the pool exists, and CreateInstance throws at the first copy.
        if (!prefab) LogError("prefab不能为空");
    }
    // Counts for later copies; those already made keep their parent.
    void UpdateParent(Ref<Entity> parent) { _parent = parent; }
    Ref<Entity> Parent() const { return _parent; }
    Ref<Entity> Prefab() const { return _prefab; }
    Ref<T> CreateInstance() override {
        if (!_prefab) throw Error("this pool has no template to copy");
        if constexpr (__is_same(T, Entity)) return VokTool::Instance(_prefab, _parent);
        else return VokTool::Instance<T>(_prefab, _parent);
    }
    void DestroyInstance(Ref<T> object) override {
        // A component is ended together with the entity that carries it.
        if constexpr (Core::Is<T, Component>) Ref<Entity>(object->entity)->Destroy();
        else object->Destroy();
    }
private:
    Ref<Entity> _prefab, _parent;
};

/// Tells when its object is switched on and off.
struct PoolSceneObject : BaseObject {
    // Switches off in place of an end. For an object lent by SceneObjectPool, that brings it back
    // to the pool.
    virtual void Destroy() { entity->SetActive(false); }
    void OnEnable() override;
    void OnDisable() override;
    Action<Ref<PoolSceneObject>> enableEvent, disableEvent;
};

/// Objects that are back in the pool as soon as anybody switches them off.
struct SceneObjectPool : EngineObjectPool<Entity> {
    using EngineObjectPool<Entity>::EngineObjectPool;
    void OnObjectSpawned(Ref<Entity> object) override;
    void OnObjectDeSpawned(Ref<Entity> object) override;
private:
    void Recycle(Ref<PoolSceneObject> object);
};

/// Logic objects with their interface.
template <class T> struct ComponentPool : TemplatePool<T> {
    ComponentPool(string prefabPath, Ref<Entity> parent) : _prefabPath(std::move(prefabPath)), _parent(parent) {}
    ComponentPool(Ref<Entity> prefab, Ref<Entity> parent) : _parent(parent), _prefab(prefab) {}
    Ref<T> CreateInstance() override {
        auto logics = Visitor::Logic.Get();
        // An empty path means that the pool was built from a prefab, so the asset can be created
        // at once.
        if (_prefabPath.empty()) {
            auto logic = logics->Instance<T>();
            logics->CreateAsset(logic, _prefab, _parent);
            return logic;
        }
        auto logic = logics->Instance<T>(_prefabPath, false);
        // A prefab that is still loading is waited for through UI_LOAD_COMPLETE. The logic is
        // returned meanwhile, so a caller may hold one whose asset does not exist yet.
        if (logic->IsPrefabComplete()) logics->CreateAsset(logic, logic->Prefab(), _parent);
        else
            New<EventProcess<>>(logic, string(EventName::UI_LOAD_COMPLETE.text),
                Action<>{
                    logic, [logics, parent = _parent,
                               logic = logic.pointer] { logics->CreateAsset(Ref<VokLogic>(logic), logic->Prefab(), parent); }},
                true);
        return logic;
    }
    void DestroyInstance(Ref<T> logic) override { logic->Destroy(); }
    void OnObjectSpawned(Ref<T> logic) override {
        TemplatePool<T>::OnObjectSpawned(logic);
        // Added at each loan and removed at each return, so that a logic object lent many times is
        // not heard more than once.
        logic->AddListener(Event<Ref<PoolComponent>>(EventName::RECYCLE), {Weak(this), &ComponentPool::OnRecycle});
        logic->SetActive(true);
    }
    void OnObjectDeSpawned(Ref<T> logic) override {
        TemplatePool<T>::OnObjectDeSpawned(logic);
        logic->SetActive(false);
        logic->RemoveListener(Event<Ref<PoolComponent>>(EventName::RECYCLE), {this, &ComponentPool::OnRecycle});
    }
private:
    // A second RECYCLE for the same loan does nothing, since Despawn returns false for what is no
    // longer active.
    void OnRecycle(Ref<PoolComponent> logic) { this->Despawn(As<T>(logic)); }
    string _prefabPath;
    Ref<Entity> _parent, _prefab;
};

}    // namespace Vokworks
