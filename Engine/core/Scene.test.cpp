/*
 * Plays small scenes by hand and checks hook order, destruction, copying, world places, name
 * search, routines, tasks and errors. The tests move time on with Frame::Step and Frame::Run, so a
 * wait or a late destruction can be looked at before and after it is due. Teller writes what
 * happens to it into the shared text `told`, which is emptied before the part that a test
 * compares. Pointer and Box carry the references for copies and for circles that have to come
 * apart.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "core/Log.h"

namespace {

string told;

// The word is written before the callback runs, so whatever a callback sets off appears behind the
// hook that caused it. FixedUpdate only counts, because its number a frame depends on the length
// of the frame.
struct Teller : Component {
    void Awake() override {
        told += "awake ";
        if (onAwake) onAwake();
    }
    void OnEnable() override {
        told += "enable ";
        if (onEnable) onEnable();
    }
    void Start() override { told += "start "; }
    void FixedUpdate() override { ++fixedSteps; }
    void Update() override {
        told += "update ";
        if (onUpdate) onUpdate();
    }
    void OnDisable() override { told += "disable "; }
    void OnDestroy() override {
        told += "destroy ";
        onDestroy();
    }
    // Takes back a Ring that may be due in the very same frame; WaitsAndEnds relies on that.
    void Stop() {
        told += "stop ";
        CancelInvoke("Ring");
    }
    void Ring() { told += "ring "; }
    // Writes before it waits: the first number appears inside StartRoutine itself, and after the
    // last one there is still one more frame to wait.
    Routine Count(int to) {
        for (int i = 1; i <= to; ++i) {
            told += Text(i) + " ";
            co_await NextFrame();
        }
    }
    Routine Outer() {
        told += "( ";
        co_await Count(2);
        co_await Seconds(0.1f);
        told += ") ";
    }
    Routine Tick() {
        while (true) {
            told += "tick ";
            co_await Seconds(0.05f);
        }
    }
    Routine Fail() {
        co_await NextFrame();
        throw Error("broken");
    }
    Action<> onAwake, onEnable, onUpdate, onDestroy;
    int fixedSteps = 0;
};

struct Box : Object {
    int size = 1;
    Ref<Entity> lid;
};
struct Pointer : Component {
    Ref<Pointer> other;
    Ref<Entity> place;
    List<Ref<Entity>> places;
    Ref<Box> box = New<Box>();
    Ref<Box> shared;
    List<Ref<Box>> boxes;
    Action<> onClick;
    int clicks = 0;
    void Click() { ++clicks; }
};

}    // namespace

// Invoke looks methods up by name and a copy takes over described fields, so what a test calls by
// name or expects in a copy has to be listed here.
DESCRIBE(Teller, Component, Ring, Stop);
DESCRIBE(Box, Object, size, lid);
DESCRIBE(Pointer, Component, other, place, places, box, shared, boxes, onClick, clicks, Click);

TEST(Scene, HooksInTheirOrder) {
    told.clear();
    auto parent = New<Entity>("parent");
    auto entity = New<Entity>("lamp", parent);
    auto teller = entity->AddComponent<Teller>();
    EXPECT_EQ(told, "awake enable ");
    Frame::Step();
    EXPECT_EQ(told, "awake enable start update ");
    EXPECT_EQ(teller->fixedSteps, 2);
    parent->SetActive(false);
    Frame::Step();
    parent->SetActive(true);
    // Destruction comes late in the frame: the reference still holds here, and the next step gives
    // one more "update" before "disable destroy". Start does not come again after the object was
    // switched off and on.
    entity->Destroy();
    EXPECT_TRUE(entity);
    Frame::Step();
    EXPECT_EQ(told, "awake enable start update disable enable update disable destroy ");
    EXPECT_FALSE(entity);
    // The component can still name its object, as what was destroyed in a frame is kept until the
    // following one.
    EXPECT_EQ(teller->Name(), "lamp");
    EXPECT_EQ(parent->ChildCount(), 0);
}

TEST(Scene, HooksMayChangeTheScene) {
    told.clear();
    auto first = New<Entity>("first"), second = New<Entity>("second");
    auto teller = first->AddComponent<Teller>();
    auto other = second->AddComponent<Teller>();
    told.clear();
    // Runs in the middle of the update list. The second object must drop out before its turn, so
    // only one "update" is heard, and the third wakes at once but has its start and first update
    // in the next frame.
    teller->onUpdate = {nullptr, [&] {
        teller->onUpdate = {};
        second->DestroyNow();    // it has its place later in this frame's list
        New<Entity>("third")->AddComponent<Teller>();
        first->SetActive(false);
    }};
    Frame::Step();
    EXPECT_EQ(told, "start start update disable destroy awake enable disable ");
    told.clear();
    Frame::Step();
    EXPECT_EQ(told, "start update ");

    auto closing = New<Entity>("closing");
    closing->SetActive(false);
    auto shy = closing->AddComponent<Teller>();
    // The object is switched off from inside its own OnEnable. Each "enable" still needs its
    // "disable", and the outer SetActive must not leave the component marked as on when it
    // returns.
    shy->onEnable = {nullptr, [&] { closing->SetActive(false); }};
    told.clear();
    closing->SetActive(true);
    EXPECT_EQ(told, "awake enable disable ");
    EXPECT_FALSE(shy->IsActiveAndEnabled());
}

TEST(Scene, DisabledComponentWakesButDoesNotStart) {
    told.clear();
    auto entity = New<Entity>();
    entity->SetActive(false);
    auto teller = entity->AddComponent<Teller>();
    teller->Enabled(false);
    EXPECT_EQ(told, "");
    // Awake asks only for an active object, while OnEnable and Start also need the component's own
    // switch. Hence "awake" alone, and the rest once Enabled(true) is called.
    entity->SetActive(true);
    Frame::Step();
    EXPECT_EQ(told, "awake ");
    teller->Enabled(true);
    Frame::Step();
    EXPECT_EQ(told, "awake enable start update ");
    teller->Destroy();
    Frame::Step();
    EXPECT_TRUE(entity);
    EXPECT_FALSE(entity->GetComponent<Teller>());
    entity = nullptr;
    // Clear ends the object and the step after it lets go of the dead. `teller` keeps the
    // component alone, whose way back to its object now leads nowhere.
    Scene::Clear(true);
    Frame::Step();
    EXPECT_THROW(teller->Name(), Error);    // its object has gone, and it knows
}

TEST(Scene, NothingOutlivesItsObject) {
    Weak<Entity> parent, child, late;
    Weak<Teller> teller;
    Weak<Pointer> pointer;
    const int before = Scene::Count();
    {
        auto made = New<Entity>("parent"), below = New<Entity>("child", made);
        auto told = made->AddComponent<Teller>();
        auto back = below->AddComponent<Pointer>();
        // Strong references in circles: child to parent, a component to itself, a callback to its
        // own component. Counting alone would not free them, so destruction has to cut them.
        back->place = made;    // they refer to each other
        back->other = back;
        told->onUpdate = {told, &Teller::Ring};
        // A child born while its parent is being destroyed must end along with it, or the count
        // below would be one too high.
        told->onDestroy = {nullptr, [&late, made = made.Get()] { late = New<Entity>("smoke", made); }};
        told->StartRoutine(told->Count(100));
        parent = made, child = below, teller = told, pointer = back;
    }
    Frame::Step();
    parent.Lock()->Destroy();
    Frame::Step();
    EXPECT_EQ(Scene::Count(), before);
    // The count falls in the frame of the destruction, but the memory goes one frame later, when
    // the dead are forgotten. Without this second step the weak references could still find
    // something.
    Frame::Step();
    EXPECT_FALSE(
        parent.Lock().pointer || child.Lock().pointer || teller.Lock().pointer || pointer.Lock().pointer || late.Lock().pointer);
}

TEST(Scene, CopyPointsIntoItself) {
    Ref<Entity> original;
    {
        // Keeps the template out of the scene, so the later count rises by exactly two: the copied
        // window and its button.
        Entity::Aside aside;
        original = New<Entity>("window");
        auto child = New<Entity>("button", original);
        auto a = original->AddComponent<Pointer>();
        auto b = child->AddComponent<Pointer>();
        a->other = b;
        b->other = a;
        a->place = child;
        a->places = {child, original};
        // This box and the first of `boxes` point into the tree through their lid, so the copy
        // needs its own ones. The box in `shared` points nowhere, and both windows go on using the
        // same one.
        a->box->size = 5;
        a->box->lid = child;
        a->shared = New<Box>();
        a->boxes = {New<Box>(), a->shared};
        a->boxes[0]->lid = child;
        child->Bind(b, *Class::Of(*b).Field("onClick"), {a, Class::Of(*a).Method("Click")});
    }
    const int before = Scene::Count();
    auto copy = Instantiate(original);
    EXPECT_EQ(Scene::Count(), before + 2);
    auto a = copy->GetComponent<Pointer>(), was = original->GetComponent<Pointer>();
    auto child = copy->Child(0);
    EXPECT_EQ(copy->name, "window");
    EXPECT_TRUE(a->other == child->GetComponent<Pointer>() && a->place == child && a->places[1] == copy);
    EXPECT_TRUE(a->box != was->box && a->box->size == 5 && a->box->lid == child);
    EXPECT_TRUE(a->shared == was->shared && a->boxes[1] == a->shared);
    EXPECT_TRUE(a->boxes[0] != was->boxes[0] && a->boxes[0]->lid == child && was->boxes[0]->lid == original->Child(0));
    // The button was bound to the window's Click. In the copy it must reach the copied window: its
    // clicks go to 1, the template's stay 0.
    child->GetComponent<Pointer>()->onClick();
    EXPECT_EQ(a->clicks, 1);
    EXPECT_EQ(was->clicks, 0);
    auto again = Instantiate(copy);    // a live object can be copied as well
    again->Child(0)->GetComponent<Pointer>()->onClick();
    // `clicks` is a described field, so the second copy begins with the 1 of the first and its own
    // click makes it 2.
    EXPECT_EQ(again->GetComponent<Pointer>()->clicks, 2);
    // Window and button of the template refer to each other and nobody destroys a template, so
    // this is what sets them free.
    original->Dissolve();
}

TEST(Scene, PlacesStayWhenTheParentChanges) {
    auto frame = New<Entity>("frame"), entity = New<Entity>("house", frame), other = New<Entity>("other");
    frame->localRotation = {90, 0, 0};
    frame->localScale = Vector3(0.5f);
    frame->localPosition = {1, 2, 3};
    entity->localPosition = {4, 5, 6};
    entity->localRotation = {300, 10, 20};
    const Vector3 position = entity->Position(), rotation = entity->Rotation();
    // The world place is kept by default, so the local values have to change: under `frame` the
    // scale in the world was 1 * 0.5, and under the unscaled `other` that 0.5 becomes the local
    // scale.
    entity->SetParent(other);
    EXPECT_LT(glm::distance(entity->Position(), position), 1e-4f);
    EXPECT_LT(glm::distance(entity->Rotation(), rotation), 1e-2f);
    EXPECT_NEAR(entity->localScale.x, 0.5f, 1e-5f);
    // Now the local values stay and the world place changes: 0.5 * 0.5 = 0.25.
    entity->SetParent(frame, false);
    EXPECT_NEAR(entity->WorldScale().x, 0.25f, 1e-5f);
    // `entity` lies below `frame` again, so this would close a circle, which is refused.
    EXPECT_THROW(frame->SetParent(entity), Error);
    EXPECT_EQ(entity->Path(), "frame/house");
}

TEST(Scene, FindsTheNearestOfAName) {
    auto root = New<Entity>("root");
    // The branch over `b` is made first and its x lies three levels down, the one over `c` only
    // two. A search that went depth first would return the wrong one.
    auto deep = New<Entity>("x", New<Entity>("a", New<Entity>("b", root)));
    auto near = New<Entity>("x", New<Entity>("c", root));
    EXPECT_TRUE(root->Find("x") == near);
    EXPECT_TRUE(root->Find("b/x") == deep);
    EXPECT_FALSE(root->Find("b/c"));
    EXPECT_FALSE(root->Child("x"));
}

TEST(Routine, WaitsAndEnds) {
    told.clear();
    auto entity = New<Entity>("host");
    auto teller = entity->AddComponent<Teller>();
    teller->Enabled(false);    // only its routines speak
    told.clear();
    auto run = teller->StartRoutine(teller->Outer());
    EXPECT_EQ(told, "( 1 ");    // it runs at once up to its first wait
    Frame::Step();
    EXPECT_EQ(told, "( 1 2 ");
    Frame::Run(0.2f);
    EXPECT_EQ(told, "( 1 2 ) ");
    EXPECT_TRUE(run.IsDone());

    told.clear();
    teller->StartRoutine(teller->Count(9));
    teller->StartRoutine(teller->Outer());
    // Ends the Count(9) that was started by itself. The Count(2) that Outer awaits goes on, which
    // is why a 2 still follows.
    teller->StopRoutine("Count");
    Frame::Step();
    EXPECT_EQ(told, "1 ( 1 2 ");
    // Switching the object off ends its routines for good: switching it on again brings no ")".
    entity->SetActive(false);
    entity->SetActive(true);
    Frame::Run(1);
    EXPECT_EQ(told, "1 ( 1 2 ");

    // Due at 0.1 s and again at 0.2 s, so 0.25 s give two rings; the next one is cancelled.
    teller->Invoke("Ring", 0.1f, 0.1f);
    Frame::Run(0.25f);
    teller->CancelInvoke();
    Frame::Run(1);
    EXPECT_EQ(told, "1 ( 1 2 ring ring ");

    // Both are due together and Stop was asked for first, so the Ring it cancels must not sound
    // any more.
    teller->Invoke("Stop", 0.1f);
    teller->Invoke("Ring", 0.1f);    // due in the same frame
    Frame::Run(0.2f);
    EXPECT_EQ(told, "1 ( 1 2 ring ring stop ");
}

TEST(Routine, KeepsTimeInAGameThatStaysOpenForWeeks) {
    string young;
    // After 14 days the clock stands at 1209600 s, where neighbouring floats lie 0.125 s apart,
    // far more than a frame of 1/60 s. Ticks and rings must still fall in the same order as in a
    // young game.
    for (const float age : {0.0f, 14 * 86400.0f}) {
        Frame::Step(age);
        auto teller = New<Entity>("host")->AddComponent<Teller>();
        // Also wipes what the host of the round before may have written during the long step, as
        // its destruction comes only late in that frame.
        told.clear();
        teller->StartRoutine(teller->Tick());
        teller->Invoke("Ring", 0.03f, 0.03f);
        for (int frame = 0; frame < 60; ++frame) Frame::Step(1 / 60.0f);
        if (young.empty()) young = told;
        EXPECT_EQ(told, young);
        teller->entity->Destroy();
    }
}

namespace {
// No component, so its tasks have no scene object to live on. Count(-1) throws before its first
// wait, which lets Safe finish without a frame.
struct Shop : Object {
    Task<int> Count(int value) {
        if (value < 0) throw Error("closed");
        co_await Seconds(0.1f);
        co_return value;
    }
    Task<int> Sum() {
        const int a = co_await Count(1);
        const int b = co_await InBackground<int>({nullptr, [] { return 2; }});
        co_return a + b;
    }
    Task<> Safe() {
        try {
            co_await Count(-1);
        } catch (const Error& error) { told = error.message; }
    }
};
}

TEST(Task, GoesOnWithoutItsStarter) {
    auto shop = New<Shop>();
    auto sum = shop->Sum();
    // The running task still has to call Count on the shop, so it must keep it alive by itself.
    // Asking for the result before the end is an error.
    shop = nullptr;
    EXPECT_THROW(sum.Result(), Error);
    Frame::Run(0.3f);
    EXPECT_EQ(sum.Result(), 3);
    New<Shop>()->Safe();
    EXPECT_EQ(told, "closed");
    auto cancelled = New<Shop>()->Count(1);
    cancelled.Cancel();
    EXPECT_TRUE(cancelled.HasFailed());
}

TEST(Task, WorkBegunBeforeTheEndIsFinishedWithWhatFollowsIt) {
    struct Writer : Object {
        Task<> Write(std::shared_ptr<std::atomic<int>> pages) {
            for (int page = 0; page < 3; ++page)
                co_await InBackground<bool>({nullptr, [pages] {
                    ++*pages;
                    return true;
                }});
        }
    };
    // Shared and atomic, because the work runs on other threads and the writer is let go at once.
    const auto pages = std::make_shared<std::atomic<int>>(0);
    New<Writer>()->Write(pages);
    Frame::isVirtual = false;    // as in play, where frames wait for no worker
    // Ending the game must wait for the page in work and also for the two that are begun only
    // after it: 3 in all.
    Core::BeginFreshGame();
    Frame::isVirtual = true;
    EXPECT_EQ(*pages, 3);
}

TEST(Task, WhatItHoldsEndsOnTheMainThread) {
    // Static, because the destructor of a local class cannot reach the ordinary variables of the
    // function around it.
    static std::atomic<int> elsewhere = 0;
    struct Picture : Object {
        ~Picture() override { elsewhere += !LogSink::IsMainThread(); }
    };
    struct Painter : Object {
        Task<Ref<Picture>> Paint() {
            co_await InBackground<void>({nullptr, [] {}});
            co_return New<Picture>();
        }
    };
    auto painter = New<Painter>();
    for (int i = 0; i < 3000; ++i) {    // a worker that still held the last one would end it
        painter->Paint();
        Frame::Step(0.01f);
    }
    EXPECT_EQ(elsewhere, 0);
}

namespace {
struct Clerk : Component {
    Task<> Write() {
        co_await Seconds(0.1f);
        throw Error("no paper");
    }
};
}

TEST(Task, WhatLostItsObjectDuringAWaitIsNoFault) {
    const HeardLog log{"Write, which nobody awaits: no paper"};
    auto gone = New<Entity>("gone");
    // Both tasks throw after their wait, but one has lost its object by then. Only the other may
    // be reported, hence a count of 1.
    for (auto& object : {gone, New<Entity>("here")}) object->AddComponent<Clerk>()->Write();
    gone->DestroyNow();
    Frame::Run(0.2f);
    EXPECT_EQ(log.Count("no paper"), 1);
}

TEST(Scene, LetsTheFrameGoOnAfterAnError) {
    const HeardLog log{"missing object: Entity", "Fail: broken"};
    auto entity = New<Entity>("first");
    auto broken = entity->AddComponent<Teller>();
    // A call on an empty reference throws in the middle of the update list; the second object must
    // still get its update in that frame.
    broken->onUpdate = {nullptr, [] { Ref<Entity>()->Destroy(); }};
    told.clear();
    New<Entity>("second")->AddComponent<Teller>();
    broken->StartRoutine(broken->Fail());
    Frame::Step();
    EXPECT_EQ(told, "awake enable start start update update ");
    // One more frame has to run through after both errors.
    Frame::Step();
}
