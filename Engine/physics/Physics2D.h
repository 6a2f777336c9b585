#pragma once
#include "core/Core.h"
#include "physics/SteppedPlace.h"

struct b2Body;
struct b2Joint;
struct b2Shape;
struct Rigidbody2D;

/// A flat shape in the world's x and y.
struct Collider2D : Component {
    void OnEnable() override;
    void OnDisable() override;
    Rect WorldBounds() const;
    bool OverlapPoint(Vector2 point) const;
    /// Its outline in the world, one corner after another.
    List<Vector2> Outline() const;
    virtual List<Vector2> LocalOutline() const = 0;

    Vector2 offset{0};
    bool isTrigger = false;    // others pass through it
};
struct BoxCollider2D : Collider2D {
    List<Vector2> LocalOutline() const override;
    Vector2 size{1};
};
struct CircleCollider2D : Collider2D {
    List<Vector2> LocalOutline() const override;
    float radius = 0.5f;
};
struct PolygonCollider2D : Collider2D {
    List<Vector2> LocalOutline() const override;
    List<Vector2> points;    // of any simple outline
};

/// Falls, flies and bumps into solid colliders. Its object may also be moved by code.
struct Rigidbody2D : Component {
    void OnEnable() override;
    void OnDisable() override;
    Vector2 velocity{0};    // units a second
    float drag = 0;
    float gravityScale = 1;
    bool freezeRotation = true;
private:
    friend struct World2D;
    SteppedPlace place;
    b2Body* body = nullptr;
    Vector3 written{0};    // where the last step put the object
    int version = 0;       // of the colliders that it was made from
};

/// Holds its body at a point of another one, or of the world. As long as the two are far apart it is slack.
struct HingeJoint2D : Component {
    void OnEnable() override;
    void OnDisable() override;
    Ref<Rigidbody2D> connectedBody;    // none: the world
    Vector2 anchor{0};                 // on its own object
    Vector2 connectedAnchor{0};        // on the other one, or in the world
private:
    friend struct World2D;
    Vector2 heldAt{0};    // the connectedAnchor of the joint
    b2Joint* joint = nullptr;
};

/// Told of the colliders of its object: with triggers, and with solid ones. Enter and exit come once, stay with every step.
struct ContactListener2D {
    virtual ~ContactListener2D() = default;
    virtual void OnTriggerEnter2D(Ref<Collider2D> other) {}
    virtual void OnTriggerStay2D(Ref<Collider2D> other) {}
    virtual void OnTriggerExit2D(Ref<Collider2D> other) {}
    virtual void OnCollisionEnter2D(Ref<Collider2D> other) {}
    virtual void OnCollisionStay2D(Ref<Collider2D> other) {}
    virtual void OnCollisionExit2D(Ref<Collider2D> other) {}
};

struct Physics2D {
    static constexpr Vector2 Gravity{0, -9.81f};
    static List<Ref<Collider2D>> OverlapPoint(Vector2 point, int mask = -1);
    /// All that a ray meets, from near to far. Without a direction: what lies at its start.
    static List<Ref<Collider2D>> Raycast(
        Vector2 origin, Vector2 direction, float distance = std::numeric_limits<float>::infinity(), int mask = -1);
};
