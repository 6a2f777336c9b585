#pragma once
#include "graphics/Camera.h"

/// A shape that rays meet and boxes touch. Its object's layer says who looks for it.
struct Collider : Component {
    void OnEnable() override;
    void OnDisable() override;
    Bounds WorldBounds() const { return BoundsAt(entity->Matrix()); }
    virtual Bounds BoundsAt(const Matrix4& place) const = 0;
    /// How far away a ray meets it; none when it misses, and when it starts inside.
    virtual optional<float> Meets(const Ray& ray, const Matrix4& place) const = 0;
    virtual float Reach() const = 0;    // no part of it is further from its object's origin, in the object's own units
    bool isTrigger = false;
};

struct BoxCollider : Collider {
    Bounds BoundsAt(const Matrix4& place) const override;
    optional<float> Meets(const Ray& ray, const Matrix4& place) const override;
    float Reach() const override { return glm::length(center) + glm::length(size) * 0.5f; }
    Vector3 center{0};
    Vector3 size{1};
};

struct RaycastHit {
    Ref<Collider> collider;
    Vector3 point{0};
    float distance = 0;
};

/// Told what enters the trigger colliders of its object, and what its object's colliders enter. Stay comes with every
/// physics step.
struct TriggerListener {
    virtual ~TriggerListener() = default;
    virtual void OnTriggerEnter(Ref<Collider> other) {}
    virtual void OnTriggerStay(Ref<Collider> other) {}
    virtual void OnTriggerExit(Ref<Collider> other) {}
};

/// Boxes in the scene. A mask has a bit for each layer.
struct Physics {
    static constexpr float Endless = std::numeric_limits<float>::infinity();
    static optional<RaycastHit> Raycast(const Ray& ray, float distance = Endless, int mask = -1);    // the nearest
    static List<RaycastHit> RaycastAll(const Ray& ray, float distance = Endless, int mask = -1);     // from near to far
    /// Colliders that an upright box touches, at most so many.
    static List<Ref<Collider>> OverlapBox(
        Vector3 center, Vector3 halfSize, int mask = -1, int most = std::numeric_limits<int>::max());
};
