/*
 * Passes on the switching of scene objects as events, and lets SceneObjectPool listen to them just
 * while an object is lent.
 */
#include "pools/EngineObjectPool.h"

DESCRIBE(PoolSceneObject, BaseObject, Destroy);

void PoolSceneObject::OnEnable() {
    BaseObject::OnEnable();
    enableEvent(this);
}
void PoolSceneObject::OnDisable() {
    BaseObject::OnDisable();
    disableEvent(this);
}

void SceneObjectPool::OnObjectSpawned(Ref<Entity> object) {
    EngineObjectPool::OnObjectSpawned(object);
    object->GetOrAdd<PoolSceneObject>()->disableEvent += {Weak(this), &SceneObjectPool::Recycle};
    object->SetActive(true);
}
void SceneObjectPool::OnObjectDeSpawned(Ref<Entity> object) {
    EngineObjectPool::OnObjectDeSpawned(object);
    // TakeBack has already removed the object from the active ones, so a Recycle set off by this
    // finds nothing to take back.
    object->SetActive(false);
    object->GetOrAdd<PoolSceneObject>()->disableEvent -= {Weak(this), &SceneObjectPool::Recycle};
}
void SceneObjectPool::Recycle(Ref<PoolSceneObject> object) { Despawn(Ref<Entity>(object->entity)); }
