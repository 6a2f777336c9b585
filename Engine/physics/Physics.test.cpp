/*
 * Checks rays, overlaps, pointer picking and triggers in the scene, then bodies, hinges and
 * polygons of the flat physics. The tests build small scenes from Box and Flat, move time on with
 * Frame::Step or Frame::Run, and compare positions or the text that a TestEar has gathered.
 * Expected numbers follow from the sizes and places given in each scene.
 */
#include "physics/Physics.h"
#include "physics/Physics2D.h"
#include "ui/Canvas.h"
#include <gtest/gtest.h>

namespace {

// The default size of 2 reaches 1 to each side, so a box at z = 10 has its near face at z = 9.
Ref<Entity> Box(const string& name, Vector3 at, Vector3 size = Vector3(2), int layer = 0, Ref<Entity> parent = nullptr) {
    auto object = New<Entity>(name, parent);
    object->localPosition = at;
    object->layer = layer;
    object->AddComponent<BoxCollider>()->size = size;
    return object;
}

// Writes all events into one string, so a comparison checks their order and number at once. Flat
// stays are only counted, since their number depends on the steps taken.
struct TestEar : Component, TriggerListener, ContactListener2D {
    void OnTriggerEnter(Ref<Collider> other) override { heard += "in " + other->Name() + ";"; }
    void OnTriggerExit(Ref<Collider> other) override { heard += "out " + other->Name() + ";"; }
    void OnTriggerEnter2D(Ref<Collider2D> other) override { heard += "in " + other->entity->tag + ";"; }
    void OnTriggerStay2D(Ref<Collider2D>) override { ++stays; }
    void OnTriggerExit2D(Ref<Collider2D> other) override { heard += "out " + other->entity->tag + ";"; }
    void OnCollisionEnter2D(Ref<Collider2D> other) override { heard += "hit " + other->entity->tag + ";"; }
    string heard;
    int stays = 0;
};

/// Its step ends where it was seen, and takes it away.
struct TestGoer : Component {
    void FixedUpdate() override {
        entity->Position(last);
        entity->SetActive(false);
    }
    Vector3 last{0};
};

template <class T> Ref<T> Flat(const string& tag, Vector2 at, bool isTrigger) {
    auto object = New<Entity>(tag);
    object->tag = tag;
    object->localPosition = {at, 0};
    auto collider = object->AddComponent<T>();
    collider->isTrigger = isTrigger;
    return collider;
}

}    // namespace

TEST(Physics, Rays) {
    Box("far", {0, 0, 20});
    Box("near", {0, 0, 10});
    Box("glass", {0, 0, 5}, Vector3(2), 3);
    Box("beside", {4, 0, 10});
    auto frame = New<Entity>("frame");    // turned and scaled by what carries it
    frame->localRotation = {90, 0, 0};
    frame->localScale = Vector3(0.5f);
    Box("high", {0, 30, -8}, {4, 4, 16}, 4, frame);
    // The direction has length 3 on purpose: distances must still come out in world units.
    const Ray ray{{0, 0, -5}, {0, 0, 3}};
    const int mask = 1 << 0;
    // "glass" is on layer 3, which the mask leaves out, and "beside" covers x from 3 to 5, which
    // the ray at x = 0 misses.
    EXPECT_EQ(Physics::RaycastAll(ray, 1000, mask).Select([](auto& hit) { return hit.collider->Name(); }),
        (List<string>{"near", "far"}));
    EXPECT_EQ(Physics::Raycast(ray)->collider->Name(), "glass");
    // From z = -5 to the near face at z = 9.
    EXPECT_NEAR(Physics::Raycast(ray, 1000, mask)->distance, 14, 1e-4f);
    EXPECT_FALSE(Physics::Raycast(ray, 13, mask));
    EXPECT_EQ(Physics::Raycast({{0, 0, 10}, {0, 0, 1}}, 1000, mask)->collider->Name(), "far");    // it starts inside another
    // The frame's turn and half scale bring local y = 30 to z = 15, and local z = -8 to y = 4, so
    // the ray comes down on the box from above.
    const auto high = Physics::Raycast({{0, 20, 15}, {0, -1, 0}}, 1000, 1 << 4);
    ASSERT_TRUE(high);
    EXPECT_NEAR(high->point.y, 8, 1e-4f);    // 4 up, and half of 16 / 2 more
    // Covers x from 2 to 4 and so touches only "beside"; "near" ends at x = 1.
    EXPECT_EQ(Physics::OverlapBox({3, 0, 10}, Vector3(1), -1, 1).Count(), 1);
    EXPECT_TRUE(Physics::OverlapBox({3, 0, 14}, Vector3(1)).IsEmpty());
}

TEST(Physics, APointerFindsColliders) {
    auto object = New<Entity>("camera");
    object->tag = "MainCamera";
    object->localPosition = {0, 0, -10};
    object->AddComponent<Camera>()->isOrthographic = true;
    Box("house", {0, 0, 5});
    auto button = New<Entity>("button");
    button->AddComponent<BoxCollider2D>()->isTrigger = true;
    const Vector2 middle = Camera::Main()->PixelSize() * 0.5f;
    // The button at z = 0 comes before the house, whose near face is at z = 4: flat and solid
    // colliders share one order.
    EXPECT_EQ(UIRaycast::InScene(middle).Select([](auto& hit) { return hit.object->name; }), (List<string>{"button", "house"}));
    EXPECT_TRUE(UIRaycast::InScene({1, 1}).IsEmpty());
}

TEST(Physics, TriggersInTheScene) {
    auto area = Box("area", {0, 0, 0});
    area->GetComponent<BoxCollider>()->isTrigger = true;
    auto ear = area->AddComponent<TestEar>();
    auto guest = Box("guest", {10, 0, 0});
    Frame::Step();
    // Now the guest covers x from 0 to 2 and the area -1 to 1. However many steps follow, the
    // enter may be heard only once.
    guest->localPosition.x = 1;
    Frame::Run(0.2f);
    // Disabling takes the collider out of the list, which has to count as leaving.
    guest->SetActive(false);
    Frame::Run(0.2f);
    EXPECT_EQ(ear->heard, "in guest;out guest;");
}

TEST(Physics2D, AHookIsCastAndSinks) {
    auto water = Flat<BoxCollider2D>("Water", {30, -10}, true);
    water->size = {100, 2};
    auto ear = water->AddComponent<TestEar>();
    auto bottom = Flat<BoxCollider2D>("Bottom", {30, -20}, false);
    bottom->size = {100, 2};
    auto hook = Flat<CircleCollider2D>("FishingHook", {0, 0}, false);
    auto hookEar = hook->AddComponent<TestEar>();
    auto body = hook->AddComponent<Rigidbody2D>();
    body->gravityScale = 5;
    // A throw at 45 degrees lands speed * speed / gravity away, so this speed gives 20 whatever
    // the gravity is.
    const float gravity = -Physics2D::Gravity.y * body->gravityScale, speed = std::sqrt(20 * gravity);
    body->velocity = Vector2(speed * 0.7071f);    // 45 degrees: back at its height after 20 units
    float furthest = 0;
    // Ends with the first step below the starting height, hence the tolerance of 1 below; the
    // count stops a hook that never comes down.
    for (int i = 0; i < 200 && hook->entity->Position().y >= 0; ++i) {
        Frame::Step(Frame::FixedStep);
        furthest = hook->entity->Position().x;
    }
    EXPECT_NEAR(furthest, 20, 1);
    Frame::Run(3);
    // The water spans y from -11 to -9 and the ground's top is at -19, so the hook must pass right
    // through before it lands.
    EXPECT_EQ(ear->heard, "in FishingHook;out FishingHook;");
    EXPECT_GT(ear->stays, 1);
    EXPECT_NEAR(hook->entity->Position().y, -18.5f, 0.1f);    // it lies on the ground
    EXPECT_TRUE(Contains(hookEar->heard, "hit Bottom;"));

    body->velocity = {150, 0};    // faster than a step of the solver's own units
    body->gravityScale = 0;
    const float start = hook->entity->Position().x;
    Frame::Run(0.2f);
    // 150 units per second for 0.2 seconds make 30; the tolerance is about 0.023 seconds of
    // flight.
    EXPECT_NEAR(hook->entity->Position().x - start, 30, 3.5f);
}

TEST(Physics2D, ABodyGlidesBetweenItsStepsButNotToWhereItIsSet) {
    auto hook = New<Entity>("hook");
    auto body = hook->AddComponent<Rigidbody2D>();
    body->gravityScale = 0;
    body->velocity = {10, 0};
    Frame::Run(0.1f);
    // Uneven frames, a long one and one of no length: the visible place must move by 10 * seconds
    // each time, so 3 units for 0.3 and none for 0.
    for (float seconds : {1 / 144.0f, 1 / 60.0f, 0.007f, 0.3f, 0.0f, 0.04f, 0.001f}) {
        const float before = hook->Position().x;
        Frame::Step(seconds);
        EXPECT_NEAR(hook->Position().x - before, 10 * seconds, 1e-3f) << seconds;
    }
    hook->Position({50, 0, 0});
    Frame::Step(0.015f);
    // Gliding must start from the new place, not blend back towards the old one.
    EXPECT_GE(hook->Position().x, 50);

    Frame::Step(0.03f);
    const Vector3 seen = hook->Position();
    // The object is placed and switched off within a physics step; the gliding must not move it
    // afterwards, so the places are compared exactly.
    hook->AddComponent<TestGoer>()->last = seen;
    Frame::Step();
    EXPECT_EQ(hook->Position(), seen);
}

TEST(Physics2D, AHingeIsSlackUntilItsBodyIsNear) {
    auto hook = Flat<BoxCollider2D>("FishingHook", {0, -8}, false);
    auto body = hook->AddComponent<Rigidbody2D>();
    body->drag = 5;
    auto hinge = hook->AddComponent<HingeJoint2D>();
    Frame::Run(0.5f);
    EXPECT_LT(hook->entity->Position().y, -8);    // it sinks on
    hook->entity->Position({0, 0, 0});            // the code takes it back
    Frame::Run(1);
    EXPECT_NEAR(hook->entity->Position().y, 0, 0.1f);    // now it hangs there
    // Without the hinge nothing holds the body, and it sinks again.
    hinge->Enabled(false);
    Frame::Run(0.5f);
    EXPECT_LT(hook->entity->Position().y, -0.3f);
}

TEST(Physics2D, ShipAndChestMeetWithoutABody) {
    auto ship = Flat<PolygonCollider2D>("FishingShip", {0, 0}, true);
    // The mast covers x from 0 to 1 and y up to 2. The chest's centre at {2, 1.6} is beside it yet
    // within the ship's bounds, so comparing bounds alone would report a touch.
    ship->points = {{-3, 0}, {-2, -1}, {2, -1}, {3, 0}, {1, 0}, {1, 2}, {0, 2}, {0, 0}};    // with a mast
    auto ear = ship->AddComponent<TestEar>();
    auto chest = Flat<BoxCollider2D>("Chest", {2, 1.6f}, true);
    Frame::Run(0.1f);
    EXPECT_EQ(ear->heard, "");    // beside the mast
    // Moves the mast to x from 1 to 2, up to the middle of the chest.
    ship->entity->localPosition.x = 1;
    Frame::Run(0.1f);
    EXPECT_EQ(ear->heard, "in Chest;");
    EXPECT_EQ(Physics2D::OverlapPoint({1.5f, 1.5f}).Count(), 2);
    // A ray without a direction finds nothing.
    EXPECT_EQ(Physics2D::Raycast({-9, 1.5f}, {0, 0}).Count(), 0);
    // At this height the ray passes over the deck and meets the mast at x = 1, before the chest.
    EXPECT_EQ(Physics2D::Raycast({-9, 1.5f}, {1, 0}).Select([](auto& met) { return met->entity->tag; }),
        (List<string>{"FishingShip", "Chest"}));
}
