/*
 * Answers rays and box overlaps by walking one list of the enabled colliders, and tells listeners
 * about triggers once per physics phase. Both queries go through ForEach, which drops far
 * colliders with a cheap ball test and hands the others on with their world matrix for the exact
 * test. Triggers skip that walk: they compare world bounds pair by pair and find enters and exits
 * from the difference to the previous run.
 */
#include "physics/Physics.h"
#include "ui/Canvas.h"

DESCRIBE(Collider, Component, isTrigger);
DESCRIBE(BoxCollider, Collider, center, size);

// Plain pointers that own nothing: a collider must be disabled, and so removed, before it is
// destroyed.
static PerGame<List<Collider*>> colliders;

void Collider::OnEnable() { colliders.Get().Add(this); }
void Collider::OnDisable() { colliders.Get().Remove(this); }

Bounds BoxCollider::BoundsAt(const Matrix4& matrix) const {
    const Vector3 middle(matrix * Vector4(center, 1)), half = glm::abs(size) * 0.5f;
    // Each turned axis adds its share to the upright box. A cube of size 2 turned by 45 degrees
    // about z reaches 0.707 + 0.707 = 1.414 in x and y, and still 1 in z.
    const Vector3 reach =
        glm::abs(Vector3(matrix[0])) * half.x + glm::abs(Vector3(matrix[1])) * half.y + glm::abs(Vector3(matrix[2])) * half.z;
    return {middle - reach, middle + reach};
}

optional<float> BoxCollider::Meets(const Ray& ray, const Matrix4& matrix) const {
    const Vector3 x(matrix[0]), y(matrix[1]), z(matrix[2]), from = ray.origin - Vector3(matrix * Vector4(center, 1));
    const Vector3 half = glm::abs(size) * 0.5f;
    // Most boxes are far beside the ray: compare with the ball around them first
    const float along = std::max(0.0f, -glm::dot(from, ray.direction));
    const Vector3 beside = from + ray.direction * along;
    if (glm::dot(beside, beside) >
        glm::dot(x, x) * half.x * half.x + glm::dot(y, y) * half.y * half.y + glm::dot(z, z) * half.z * half.z)
        return {};
    float enter = -std::numeric_limits<float>::max(), leave = std::numeric_limits<float>::max();
    int axis = 0;
    for (const Vector3& side : {x, y, z}) {    // between each pair of sides
        const float length = std::max(glm::dot(side, side), 1e-12f);
        // Dividing by the squared length gives the box's own units: with an axis scaled by 2 and a
        // distance of 6 along it, 12 / 4 = 3. The smallest length avoids dividing by zero when an
        // axis is scaled to nothing.
        const float start = glm::dot(from, side) / length, step = glm::dot(ray.direction, side) / length, reach = half[axis++];
        // The ray runs along this pair of sides: it is either outside them for good or never
        // limited by them.
        if (std::abs(step) < 1e-9f) {
            if (std::abs(start) > reach) return {};
            continue;
        }
        const float one = (-reach - start) / step, other = (reach - start) / step;
        enter = std::max(enter, std::min(one, other));
        leave = std::min(leave, std::max(one, other));
    }
    // The ray is inside the box between the last entry and the first exit. From z = -5 towards a
    // box of size 2 at z = 10 these are 14 and 16. A negative entry means that the ray starts
    // inside or has passed the box.
    return enter >= 0 && enter <= leave ? optional(enter) : std::nullopt;
}

static float Largest(Vector3 scale) { return std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)}); }

/// Goes through the colliders of a mask with their places. Neighbours in the list mostly hang below the same object, so
/// its place is kept.
/// Most are far away: `isNear` says so by a ball around them, before their place is worked out.
template <class Near, class F> static void ForEach(int mask, Near isNear, F work) {
    // The grandparent whose matrix is in `above`. Only the last one is remembered, and objects
    // without a grandparent skip both this and the ball test.
    const Entity* shared = nullptr;
    Matrix4 above(1);
    float growth = 1;
    for (auto* collider : colliders.Get()) {
        const auto& object = *collider->entity;
        if (!(mask >> object.layer & 1)) continue;
        const Ref<Entity> parent = object.Parent(), root = parent.pointer ? parent->Parent() : nullptr;
        if (!root.pointer) {
            work(collider, object.Matrix());
            continue;
        }
        if (root.pointer != shared) {
            above = (shared = root.pointer)->Matrix();
            // An upper limit for how much the matrix can lengthen a vector; without scaling it is
            // 1.73 instead of 1. Too large only costs an exact test, too small would lose hits.
            growth = std::sqrt(glm::dot(above[0], above[0]) + glm::dot(above[1], above[1]) + glm::dot(above[2], above[2]));
        }
        // The ball is centred on the parent, so it must cover the way to the object as well as the
        // collider's own reach. A box of size {3, 3, 4} at its unscaled parent's origin reaches
        // 2.92, times 1.73 makes 5.05.
        const float reach = growth * Largest(parent->localScale) *
                            (glm::length(object.localPosition) + Largest(object.localScale) * collider->Reach());
        if (!isNear(Vector3(above * Vector4(parent->localPosition, 1)), reach)) continue;
        work(collider, above * parent->LocalMatrix() * object.LocalMatrix());
    }
}

List<RaycastHit> Physics::RaycastAll(const Ray& ray, float distance, int mask) {
    List<RaycastHit> hits;
    // With length 1, what Meets returns is a distance in world units and can be compared with
    // `distance`. The given direction may have any length but zero.
    const Ray straight{ray.origin, glm::normalize(ray.direction)};
    const auto isNear = [&](Vector3 middle, float reach) {
        const Vector3 way = middle - straight.origin,
                      beside = way - straight.direction * std::max(0.0f, glm::dot(way, straight.direction));
        return glm::dot(beside, beside) <= reach * reach;
    };
    ForEach(mask, isNear, [&](Collider* collider, const Matrix4& place) {
        if (auto met = collider->Meets(straight, place); met && *met <= distance) hits.Add({collider, straight.At(*met), *met});
    });
    std::sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
    return hits;
}
optional<RaycastHit> Physics::Raycast(const Ray& ray, float distance, int mask) {
    auto hits = RaycastAll(ray, distance, mask);
    return hits.IsEmpty() ? std::nullopt : optional(hits[0]);
}

static bool Touch(const Bounds& a, const Bounds& b) {
    // Strictly less, so boxes that merely share a face, such as 0 to 2 and 2 to 4, do not touch.
    return glm::all(glm::lessThan(a.min, b.max)) && glm::all(glm::lessThan(b.min, a.max));
}

List<Ref<Collider>> Physics::OverlapBox(Vector3 center, Vector3 halfSize, int mask, int most) {
    List<Ref<Collider>> found;
    const auto isNear = [&](Vector3 middle, float reach) {
        return glm::all(glm::lessThanEqual(glm::abs(middle - center), halfSize + reach));
    };
    ForEach(mask, isNear, [&](Collider* collider, const Matrix4& place) {
        // Compares upright bounds, so a turned box is also found by its empty corners. With a
        // limit, the first in the list are kept, not the nearest.
        if (found.Count() < most && Touch({center - halfSize, center + halfSize}, collider->BoundsAt(place))) found.Add(collider);
    });
    return found;
}

/// Triggers that somebody listens to are few, so each is compared with all.
struct TriggerPairs {
    using Pair = std::pair<Ref<Collider>, Ref<Collider>>;
    static inline PerGame<List<Pair>> inside;

    static void Tell(const Pair& pair, void (TriggerListener::*hook)(Ref<Collider>)) {
        // Both sides are told, each about the other; a side that is gone is passed over.
        for (auto& [own, other] : {pair, Pair(pair.second, pair.first)})
            if (own)
                for (auto& listener : own->entity->GetComponents<TriggerListener>()) Guard([&] { ((*listener).*hook)(other); });
    }
    static void Run() {
        List<Pair> now;
        for (auto* trigger : colliders.Get()) {
            if (!trigger->isTrigger || !trigger->GetComponent<TriggerListener>()) continue;
            const Bounds bounds = trigger->WorldBounds();
            // When two triggers both have listeners, each finds the other; the pair is noted only
            // the first time.
            for (auto* other : colliders.Get())
                if (other->entity != trigger->entity && Touch(bounds, other->WorldBounds()) && !now.Contains({other, trigger}))
                    now.Add({trigger, other});
        }
        // Stored before any hook runs. The loops below go over local copies, so hooks may enable
        // or disable colliders.
        const auto before = std::exchange(inside.Get(), now);
        for (auto& pair : before)
            if (!now.Contains(pair)) Tell(pair, &TriggerListener::OnTriggerExit);
        for (auto& pair : now)
            Tell(pair, before.Contains(pair) ? &TriggerListener::OnTriggerStay : &TriggerListener::OnTriggerEnter);
    }
};
static const Core::InFrame triggers(Phase::Physics, &TriggerPairs::Run);

/// Pointers reach colliders through the main camera.
static const UIRaycast::PickerEntry boxes([](Vector2 point, List<UIHit>& hits) {
    if (auto camera = Camera::Main())
        for (auto& hit : Physics::RaycastAll(camera->ScreenRay(point), 1000, camera->mask))
            hits.Add({hit.collider->entity, nullptr, hit.point, hit.distance});
});
