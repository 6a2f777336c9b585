/*
 * Moves flat bodies with Box2D and finds which colliders touch, lie under a point or are met by a
 * ray. Enabled colliders, bodies and hinges enter themselves in one World2D, and a raised version
 * makes the next step build the Box2D bodies anew. In a physics step, Prepare carries the objects'
 * state into Box2D, the world advances, the results go back to the objects, and Meet compares the
 * touching pairs with those of the step before to call the listeners. Point and ray queries work
 * on the outlines without Box2D, so they find triggers too.
 */
#include "physics/Physics2D.h"
#include "core/Shapes.h"
#include "graphics/Camera.h"
#include "ui/Canvas.h"
#include <box2d/box2d.h>

DESCRIBE(Collider2D, Component, offset, isTrigger);
DESCRIBE(BoxCollider2D, Collider2D, size);
DESCRIBE(CircleCollider2D, Collider2D, radius);
DESCRIBE(PolygonCollider2D, Collider2D, points);
DESCRIBE(Rigidbody2D, Component, velocity, drag, gravityScale, freezeRotation);
DESCRIBE(HingeJoint2D, Component, (connectedBody), anchor, connectedAnchor);

/// Box2D moves nothing further than 2 of its units in a step: with smaller ones a hook may fly 400 units a second.
static constexpr float Scale = 0.25f;
// Lengths, velocities and gravity enter Box2D through In and come back through Out: 8 units are 2
// of Box2D's. Angles are not scaled.
static b2Vec2 In(Vector2 point) { return {point.x * Scale, point.y * Scale}; }
static Vector2 Out(b2Vec2 point) { return Vector2(point.x, point.y) / Scale; }

List<Vector2> BoxCollider2D::LocalOutline() const {
    // Goes round from the lower left corner: a size of (2, 1) gives (-1, -0.5), (1, -0.5), (1,
    // 0.5), (-1, 0.5).
    const Vector2 half = size * 0.5f;
    return {-half, {half.x, -half.y}, half, {-half.x, half.y}};
}
List<Vector2> CircleCollider2D::LocalOutline() const {
    List<Vector2> points;
    // Sixteen corners, 0.3927 radians or 22.5 degrees apart. Queries and Box2D both see this
    // polygon, whose sides lie up to 2 percent of the radius inside the true circle.
    for (int i = 0; i < 16; ++i) points.push_back(Vector2(std::cos(float(i) * 0.3927f), std::sin(float(i) * 0.3927f)) * radius);
    return points;
}
List<Vector2> PolygonCollider2D::LocalOutline() const { return points; }

List<Vector2> Collider2D::Outline() const {
    auto outline = LocalOutline();
    const Matrix4 matrix = entity->Matrix();
    // The offset is added before the matrix, so it turns and grows with the object.
    for (auto& point : outline) point = Vector2(matrix * Vector4(point + offset, 0, 1));
    return outline;
}
Rect Collider2D::WorldBounds() const {
    const auto outline = Outline();
    if (outline.empty()) return {};
    Vector2 low = outline[0], high = low;
    for (auto point : outline) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
// Counts the sides that a line from the point to the right crosses: an odd number means inside. In
// the square from (0, 0) to (1, 1), the point (0.5, 0.5) crosses just the side at x = 1. Comparing
// the y values first also keeps a level side from dividing by zero. With an empty outline j wraps
// round, but the loop never runs.
static bool IsInside(const List<Vector2>& outline, Vector2 point) {
    bool inside = false;
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        const Vector2 a = outline[i], b = outline[j];
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
    }
    return inside;
}
bool Collider2D::OverlapPoint(Vector2 point) const { return IsInside(Outline(), point); }

/// The shape in the world, as pieces that Box2D can compare.
static std::vector<b2PolygonShape> ShapesOf(const Collider2D& collider) {
    std::vector<b2PolygonShape> shapes;
    auto add = [&](const auto& points) {
        b2Vec2 corners[b2_maxPolygonVertices];
        int count = 0;
        for (auto point : points) corners[count++] = In(point);
        // Twice the signed area. Pieces of next to nothing are left out, as Set needs a real
        // polygon: a box of 0.004 by 0.004 units has sides of 0.001 in Box2D and sums up to
        // 0.000002.
        float area = 0;
        for (int i = 0; i < count; ++i) area += b2Cross(corners[i], corners[(i + 1) % count]);
        if (std::abs(area) > 1e-5f) shapes.emplace_back().Set(corners, count);
    };
    const auto outline = collider.Outline();
    // A Box2D polygon is convex and has few corners, so just a box goes in whole. Other outlines,
    // even those with four corners, are cut into triangles.
    if (outline.size() <= 4 && dynamic_cast<const BoxCollider2D*>(&collider)) add(outline);
    else {
        const auto corners = Shapes::Triangles(outline);
        for (int i = 0; i < corners.Count(); i += 3)
            add(std::array{outline[corners[i]], outline[corners[i + 1]], outline[corners[i + 2]]});
    }
    return shapes;
}

struct World2D {
    using Pair = std::pair<Ref<Collider2D>, Ref<Collider2D>>;
    struct Meeting {
        Pair pair;
        bool isSolid;
        // As isSolid is compared too, the same two colliders meeting as a trigger and as solid
        // ones are two meetings, each with its own enter and exit.
        bool operator==(const Meeting&) const = default;
    };

    std::unique_ptr<b2World> world = std::make_unique<b2World>(In(Physics2D::Gravity));
    World2D() { world->SetAllowSleeping(false); }    // gravity and drag change at any time
    List<Collider2D*> colliders;
    List<Rigidbody2D*> bodies;
    List<HingeJoint2D*> hinges;
    std::map<Collider2D*, b2Body*> fixed;    // solid ones without a body of their own
    std::vector<Meeting> meetings;
    int version = 1;    // of the set of colliders

    static World2D& Get() {
        static PerGame<World2D> world;
        return world;
    }

    static Ref<Rigidbody2D> BodyOf(const Collider2D& collider) { return collider.FindComponentAbove<Rigidbody2D>(); }

    static void Fill(b2Body& body, Collider2D& collider, bool isMoving) {
        for (auto& shape : ShapesOf(collider)) {
            b2PolygonShape own = shape;
            b2Vec2 corners[b2_maxPolygonVertices];
            // The shapes come in world coordinates, but a fixture is kept in those of its body.
            // For an unturned body at (2, 0) the corner (3, 1) becomes (1, 1).
            for (int i = 0; i < shape.m_count; ++i) corners[i] = b2MulT(body.GetTransform(), shape.m_vertices[i]);
            own.Set(corners, shape.m_count);
            b2FixtureDef form;
            form.shape = &own;
            form.density = isMoving ? 1 : 0;
            form.userData.pointer = uintptr_t(&collider);
            body.CreateFixture(&form);
        }
    }

    void Drop(Rigidbody2D& owner) {
        if (!owner.body) return;
        // Box2D destroys the joints of a body along with it. The hinges must let go first, or they
        // would keep pointers to joints that are gone.
        for (auto* hinge : hinges)
            if (hinge->GetComponent<Rigidbody2D>() == &owner || hinge->connectedBody == &owner) Loosen(*hinge);
        world->DestroyBody(std::exchange(owner.body, nullptr));
    }
    void Loosen(HingeJoint2D& hinge) {
        if (hinge.joint) world->DestroyJoint(std::exchange(hinge.joint, nullptr));
    }

    void Prepare() {
        // Bodies raise the version too, since the colliders they own do not belong in this map.
        // Old keys may point to colliders that are gone, so the map is emptied before a key is
        // used.
        if (version != fixedVersion) {
            fixedVersion = version;
            for (auto& [collider, body] : fixed) world->DestroyBody(body);
            fixed.clear();
            for (auto* collider : colliders)
                if (!collider->isTrigger && !BodyOf(*collider)) fixed[collider] = nullptr;
        }
        for (auto& [collider, body] : fixed) {
            const Vector2 place(collider->entity->Position());
            // Scale is a power of two, so a place comes back from Box2D unchanged and may be
            // compared exactly. A collider whose object has moved gets a new body there.
            if (body && Out(body->GetPosition()) == place) continue;
            if (body) world->DestroyBody(body);
            b2BodyDef form;
            form.position = In(place);
            body = world->CreateBody(&form);
            Fill(*body, *collider, false);
        }
        for (auto* owner : bodies) {
            const Vector3 place = owner->entity->Position();
            const float turn = glm::radians(owner->entity->Rotation().z);
            if (owner->version != version) Drop(*owner);
            // A body is built with all its solid colliders at once. Later its object's place is
            // compared with the one the last step wrote: if they differ, other code has moved the
            // object, and the body jumps after it.
            if (!owner->body) {
                b2BodyDef form;
                form.type = b2_dynamicBody;
                form.position = In(Vector2(place));
                form.angle = turn;
                form.bullet = true;
                form.fixedRotation = owner->freezeRotation;
                owner->body = world->CreateBody(&form);
                owner->version = version;
                for (auto* collider : colliders)
                    if (!collider->isTrigger && BodyOf(*collider) == owner) Fill(*owner->body, *collider, true);
            } else if (place != owner->written) owner->body->SetTransform(In(Vector2(place)), turn);
            // Set before each step, so code may change these fields at any time. Step writes the
            // velocity back afterwards, with what gravity and bumps made of it.
            owner->body->SetLinearVelocity(In(owner->velocity));
            owner->body->SetLinearDamping(owner->drag);
            owner->body->SetGravityScale(owner->gravityScale);
        }
        // Comes last, because a joint needs the bodies of both sides, already in their places.
        for (auto* hinge : hinges) Hold(*hinge);
    }

    void Hold(HingeJoint2D& hinge) {
        constexpr float Slack = 0.5f;
        const auto own = hinge.GetComponent<Rigidbody2D>();
        // A body that is not enabled has no Box2D body, and Drop has already loosened its joint.
        if (!own || !own->body) return;
        const auto& other = hinge.connectedBody;
        const Vector3 one = hinge.entity->ToWorld({hinge.anchor, 0});
        const Vector3 two = other ? other->entity->ToWorld({hinge.connectedAnchor, 0}) : Vector3(hinge.connectedAnchor, 0);
        // Measured in the world's units, not Box2D's: points 0.4 apart are joined, while at 0.6
        // the hinge stays slack or lets go.
        const bool isNear = glm::distance(Vector2(one), Vector2(two)) < Slack && (!other || other->body);
        // A joint keeps the anchors it was made with. If connectedAnchor has changed, the old
        // joint goes, and a new one is made below if the points are near.
        if (!isNear || hinge.heldAt != hinge.connectedAnchor) Loosen(hinge);
        if (isNear && !hinge.joint) {
            hinge.heldAt = hinge.connectedAnchor;
            b2BodyDef form;
            // An unmoving body at the origin without any shape; it is the other side of hinges
            // that hang in the world.
            if (!ground) ground = world->CreateBody(&form);
            b2RevoluteJointDef joint;
            joint.bodyA = other ? other->body : ground;
            joint.bodyB = own->body;
            joint.localAnchorA = joint.bodyA->GetLocalPoint(In(Vector2(two)));
            joint.localAnchorB = joint.bodyB->GetLocalPoint(In(Vector2(one)));
            hinge.joint = world->CreateJoint(&joint);
        }
    }

    void Step() {
        if (bodies.IsEmpty() && colliders.IsEmpty()) return;
        Prepare();
        // Without bodies nothing can move, but Meet still has to compare the triggers.
        if (!bodies.IsEmpty()) world->Step(Frame::FixedStep, 8, 3);
        for (auto* owner : bodies) {
            const Vector2 place = Out(owner->body->GetPosition());
            if (Vector2(owner->entity->Position()) != place) owner->entity->Position({place, owner->entity->Position().z});
            if (!owner->freezeRotation) owner->entity->Rotation({0, 0, glm::degrees(owner->body->GetAngle())});
            // Read back from the object instead of taken from Box2D: rounding on the way through
            // its parents must not look like a move by other code in the next Prepare.
            owner->written = owner->entity->Position();
            owner->velocity = Out(owner->body->GetLinearVelocity());
        }
        Meet();
    }

    /// Triggers also meet where nothing falls, which Box2D passes over: they are compared here.
    void Meet() {
        std::vector<Meeting> now;
        std::vector<std::vector<b2PolygonShape>> shapes;
        std::vector<Rect> places;
        for (auto* collider : colliders) {
            shapes.push_back(ShapesOf(*collider));
            places.push_back(collider->WorldBounds());
        }
        // The shapes already lie in the world, so both sides are compared with a transform that
        // changes nothing.
        const b2Transform here(b2Vec2(0, 0), b2Rot(0));
        auto touch = [&](int a, int b) {
            for (auto& one : shapes[size_t(a)])
                for (auto& two : shapes[size_t(b)])
                    if (b2TestOverlap(&one, 0, &two, 0, here, here)) return true;
            return false;
        };
        // Takes each pair once, and none on the same object. The bounds are compared first, to
        // spare most pairs the test piece by piece.
        for (int a = 0; a < colliders.Count(); ++a)
            for (int b = a + 1; b < colliders.Count(); ++b)
                if ((colliders[a]->isTrigger || colliders[b]->isTrigger) && colliders[a]->entity != colliders[b]->entity &&
                    places[size_t(a)].Overlaps(places[size_t(b)]) && touch(a, b))
                    now.push_back({{colliders[a], colliders[b]}, false});
        for (auto* contact = world->GetContactList(); contact; contact = contact->GetNext()) {
            if (!contact->IsTouching()) continue;
            auto collider = [](b2Fixture* fixture) { return reinterpret_cast<Collider2D*>(fixture->GetUserData().pointer); };
            const Meeting met{{collider(contact->GetFixtureA()), collider(contact->GetFixtureB())}, true};
            // Colliders made of several triangles can have several contacts with each other, but
            // count as one meeting.
            if (std::find(now.begin(), now.end(), met) == now.end()) now.push_back(met);
        }
        // From here on just these two lists are walked, so a hook may enable or disable colliders
        // without disturbing the loops. Exits are told before enters and stays.
        const auto before = std::exchange(meetings, now);
        auto has = [](const std::vector<Meeting>& list, const Meeting& met) {
            return std::find(list.begin(), list.end(), met) != list.end();
        };
        using L = ContactListener2D;
        for (auto& met : before)
            if (!has(now, met)) Tell(met, met.isSolid ? &L::OnCollisionExit2D : &L::OnTriggerExit2D);
        for (auto& met : now) {
            if (has(before, met)) Tell(met, met.isSolid ? &L::OnCollisionStay2D : &L::OnTriggerStay2D);
            else Tell(met, met.isSolid ? &L::OnCollisionEnter2D : &L::OnTriggerEnter2D);
        }
    }
    /// Those on the collider's object, and on that of its body.
    static void Tell(const Meeting& met, void (ContactListener2D::*hook)(Ref<Collider2D>)) {
        // Each side is told of the other. A hook may have done away with a collider in the
        // meantime, hence the test of own.
        for (auto& [own, other] : {met.pair, Pair(met.pair.second, met.pair.first)}) {
            if (!own) continue;
            auto listeners = own->entity->GetComponents<ContactListener2D>();
            // A body on the collider's own object is passed over, or its listeners would be told
            // twice.
            if (auto body = BodyOf(*own); body && body->entity != own->entity)
                listeners.AddRange(body->entity->GetComponents<ContactListener2D>());
            for (auto& listener : listeners) Guard([&] { ((*listener).*hook)(other); });
        }
    }

    int fixedVersion = 0;
    b2Body* ground = nullptr;
};
static const Core::InFrame steps(Phase::Physics, [] { World2D::Get().Step(); });

void Collider2D::OnEnable() {
    World2D::Get().colliders.Add(this);
    ++World2D::Get().version;
}
// The pair is missing from the next comparison in Meet, which then tells the exit.
void Collider2D::OnDisable() {
    World2D::Get().colliders.Remove(this);
    ++World2D::Get().version;
}
void Rigidbody2D::OnEnable() {
    place.Begin(entity.Get());
    World2D::Get().bodies.Add(this);
    ++World2D::Get().version;
}
// Drop needs the hinges to be still listed. The raised version lets the colliders that stay
// enabled go over to fixed, or to a body further up.
void Rigidbody2D::OnDisable() {
    place.End();
    World2D::Get().Drop(*this);
    World2D::Get().bodies.Remove(this);
    ++World2D::Get().version;
}
// No new version is needed: Prepare looks at each hinge in every step.
void HingeJoint2D::OnEnable() { World2D::Get().hinges.Add(this); }
void HingeJoint2D::OnDisable() {
    World2D::Get().Loosen(*this);
    World2D::Get().hinges.Remove(this);
}

List<Ref<Collider2D>> Physics2D::OverlapPoint(Vector2 point, int mask) {
    List<Ref<Collider2D>> found;
    // The mask has one bit for each layer: layer 3 is found with a mask of 8, and -1 finds them
    // all.
    for (auto* collider : World2D::Get().colliders)
        if (mask >> collider->entity->layer & 1 && collider->OverlapPoint(point)) found.Add(collider);
    return found;
}

List<Ref<Collider2D>> Physics2D::Raycast(Vector2 origin, Vector2 direction, float distance, int mask) {
    if (glm::length(direction) < 1e-6f) return OverlapPoint(origin, mask);
    // With a length of 1, along is a distance in the world and can be compared with the limit.
    direction = glm::normalize(direction);
    std::vector<std::pair<float, Ref<Collider2D>>> met;
    for (auto* collider : World2D::Get().colliders) {
        if (!(mask >> collider->entity->layer & 1)) continue;
        const auto outline = collider->Outline();
        float nearest = IsInside(outline, origin) ? 0 : std::numeric_limits<float>::infinity();
        for (size_t i = 0; i < outline.size(); ++i) {
            const Vector2 start = outline[i], side = outline[(i + 1) % outline.size()] - start;
            const float slope = Shapes::Cross(direction, side);
            if (std::abs(slope) < 1e-9f) continue;
            // Solves origin + direction * along = start + side * across. From (0, 0) along (1, 0),
            // the side from (2, -1) to (2, 1) gives along 2 and across 0.5: a hit 2 units away, in
            // the middle of the side.
            const float along = Shapes::Cross(start - origin, side) / slope,
                        across = Shapes::Cross(start - origin, direction) / slope;
            if (along >= 0 && across >= 0 && across <= 1) nearest = std::min(nearest, along);
        }
        // The second test is needed because the usual limit is infinity itself, which a collider
        // that was not met would pass.
        if (nearest <= distance && nearest < std::numeric_limits<float>::infinity()) met.emplace_back(nearest, collider);
    }
    std::sort(met.begin(), met.end(), [](auto& a, auto& b) { return a.first < b.first; });
    List<Ref<Collider2D>> found;
    for (auto& [away, collider] : met) found.Add(collider);
    return found;
}

// Lets colliders be picked on the screen. Each is tested where the camera's ray meets the plane of
// its own object, since a slanting ray has another x and y at each depth.
static const UIRaycast::PickerEntry shapes([](Vector2 point, List<UIHit>& hits) {
    const auto camera = Camera::Main();
    if (!camera || World2D::Get().colliders.IsEmpty()) return;
    const Ray ray = camera->ScreenRay(point);
    for (auto* collider : World2D::Get().colliders) {
        const auto distance =
            camera->mask >> collider->entity->layer & 1 ? ray.Meets(collider->entity->Position(), {0, 0, 1}) : std::nullopt;
        if (!distance) continue;
        const Vector3 place = ray.At(*distance);    // each lies as deep as its object
        if (collider->OverlapPoint(Vector2(place))) hits.Add({collider->entity, nullptr, place, *distance});
    }
});
