#include "util/VokTool.h"
#include "graphics/Camera.h"
#include "physics/Physics.h"
#include "physics/Physics2D.h"

static Ref<Camera> Or(const Ref<Camera>& camera) { return camera ? camera : Camera::Main(); }

Ref<Entity> VokTool::PickObject(Vector2 point, Ref<Camera> camera, int mask) {
    camera = Or(camera);
    auto hit = camera ? Physics::Raycast(camera->ScreenRay(point), Physics::Endless, mask) : std::nullopt;
    return hit ? Ref<Entity>(hit->collider->entity) : nullptr;
}
List<Ref<Entity>> VokTool::PickObjects(Vector2 point, Ref<Camera> camera, int mask) {
    return Physics::RaycastAll(Or(camera)->ScreenRay(point), Physics::Endless, mask).Select([](auto& hit) {
        return Ref<Entity>(hit.collider->entity);
    });
}
Ref<Entity> VokTool::PickObject2D(Vector2 point, Ref<Camera> camera, int mask) {
    auto objects = PickObjects2D(point, camera, mask);
    return objects.IsEmpty() ? nullptr : objects[0];
}
List<Ref<Entity>> VokTool::PickObjects2D(Vector2 point, Ref<Camera> camera, int mask) {
    camera = Or(camera);
    if (!camera) return {};    // nothing of the scene is seen
    const Ray ray = camera->ScreenRay(point);
    return Physics2D::Raycast(Vector2(ray.origin), Vector2(ray.direction), Physics::Endless, mask).Select([](auto& collider) {
        return Ref<Entity>(collider->entity);
    });
}
Ref<Entity> VokTool::GetPickByFinger(Vector2 point, int mask) {
    auto object = PickObject2D(point, nullptr, mask);
    return object ? object : PickObject(point, nullptr, mask);
}
List<Ref<Entity>> VokTool::GetPicksByFinger(Vector2 point, int mask) {
    auto objects = PickObjects2D(point, nullptr, mask);
    objects.AddRange(PickObjects(point, nullptr, mask));
    return objects;
}

Bounds VokTool::GetRendersBounds(const List<Ref<Renderer>>& renderers) {
    return CombineBounds(renderers.Select([](auto& renderer) { return renderer ? renderer->WorldBounds() : Bounds(); }));
}
Bounds VokTool::GetCollider2DBounds(const List<Ref<Collider2D>>& colliders) {
    return CombineBounds(colliders.Select([](auto& collider) {
        if (!collider) return Bounds();
        const Rect area = collider->WorldBounds();
        const float z = collider->entity->Position().z;
        return Bounds{{area.Min(), z}, {area.Max(), z}};
    }));
}
Bounds VokTool::GetRendersBounds(const Ref<Entity>& parent, bool includeInactive) {
    auto renderers = parent->FindComponents<Renderer>(includeInactive);
    auto colliders = parent->FindComponents<Collider2D>(includeInactive);
    if (colliders.IsEmpty()) return GetRendersBounds(renderers);
    if (renderers.IsEmpty()) return GetCollider2DBounds(colliders);
    return CombineBounds({GetRendersBounds(renderers), GetCollider2DBounds(colliders)});
}

void VokTool::SetColliderTrigger(const Ref<Entity>& object, bool isTrigger, bool includeChildren) {
    object->GetComponent<Collider2D>()->isTrigger = isTrigger;
    if (includeChildren)
        for (auto& collider : object->FindComponents<Collider2D>()) collider->isTrigger = isTrigger;
}
