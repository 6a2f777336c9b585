/*
 * Checks EventCenter with listeners that write what they hear into one string, so that order,
 * repeats and failures show in a single comparison. The cases cover failing and one-time
 * listeners, changes during a post, values of different types, news for scripts and dirty posts,
 * and at the end EventProcess on a dispatcher.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "events/EventCenter.h"
#include "script/Eyes.h"

namespace {
struct Ear : Object {
    void Hear() { said += "0 "; }
    void HearNumber(int number) { said += Text(number) + " "; }
    void HearAny(Value value) {
        // A 5 is written as "5 ", an empty value as "none ", and a Vector2, being neither number
        // nor text, as "thing ".
        said += (value.IsNull() ? "none" : value.IsNumber() || value.IsText() ? value.ToText() : "thing") + " ";
    }
    void HearTwo(bool flag, int number) { said += Format("{0}{1} ", flag, number); }
    void Fail() {
        said += "fail ";
        throw Error("broken");
    }
    void FailAny(Value) { Fail(); }
    string said;
};
constexpr Event<> Rang = "Rang";
constexpr Event<int> Moved = "Moved";
constexpr Event<Value> Anything = "Anything";
}    // namespace

TEST(EventCenter, TellsEachListenerAndLogsWhoFails) {
    auto center = New<EventCenter>();
    auto ear = New<Ear>();
    HeardLog log;
    center->AddListener(Rang, {ear, &Ear::Fail});
    center->AddListener(Rang, {ear, &Ear::Hear});
    center->AddListener(Rang, {ear, &Ear::Hear});
    center->PostEvent(Rang);
    EXPECT_EQ(ear->said, "fail 0 0 ");
    EXPECT_EQ(log.Count("broken"), 1);
    center->RemoveListener(Rang, {ear, &Ear::Fail});
    // Hear was added twice and one removal takes away one of them, so the last post below adds a
    // single 0.
    center->RemoveListener(Rang, {ear, &Ear::Hear});
    center->AddListenerOnce(Moved, {ear, &Ear::HearNumber});
    // Posts 7 and 8, but the listener was added for one post and hears just the 7.
    for (int i = 7; i < 9; ++i) center->PostEvent(Moved, i);
    center->PostEvent(Rang);
    EXPECT_EQ(ear->said, "fail 0 0 7 0 ");
}

TEST(EventCenter, ChangesCountFromTheNextPost) {
    auto center = New<EventCenter>();
    auto ear = New<Ear>();
    // Removes the other listener and then the whole event while both are being told. The first
    // post still reaches ear, because it works on a copy; the second finds no entry.
    center->AddListener(Rang, {nullptr, [&] {
        center->RemoveListener(Rang, {ear, &Ear::Hear});
        center->RemoveEvent(Rang);
    }});
    center->AddListener(Rang, {ear, &Ear::Hear});
    center->PostEvent(Rang);
    center->PostEvent(Rang);
    EXPECT_EQ(ear->said, "0 ");
}

TEST(EventCenter, AnyValueAndWrongKinds) {
    auto center = New<EventCenter>();
    auto ear = New<Ear>();
    center->AddListener(Anything, {ear, &Ear::HearAny});
    // The explicit conversion keeps the name and changes only what is carried, so all three posts
    // find the same listener for Value.
    center->PostEvent(Event<int>(Anything), 5);
    center->PostEvent(Event<>(Anything));
    center->PostEvent(Event<Vector2>(Anything), {1, 2});
    EXPECT_EQ(ear->said, "5 none thing ");

    const Event<bool, int> two("Rang");
    center->AddListener(Rang, {ear, &Ear::Hear});
    EXPECT_THROW(center->AddListener(two, {ear, &Ear::HearTwo}), Error);
    EXPECT_THROW(center->RemoveListener(two, {ear, &Ear::HearTwo}), Error);
    // With several values a wrong type is thrown at the caller; with one value, as in the post
    // below, it is only logged.
    EXPECT_THROW(center->PostEvent(two, true, 1), Error);
    HeardLog log;
    center->PostEvent(Event<int>(Rang), 1);
    EXPECT_EQ(log.Count("事件Rang包含着不同类型的委托"), 1);
    center->RemoveListener(Rang, {ear, &Ear::Hear});
    center->AddListener(two, {ear, &Ear::HearTwo});    // nobody is left: another kind may come
    center->PostEvent(two, true, 3);
    EXPECT_EQ(ear->said, "5 none thing True3 ");
}

TEST(EventCenter, ScriptsHearEachPostOnce) {
    ScriptNews::isWanted = true;
    auto center = New<EventCenter>();
    // Nobody listens here, and none is needed: the news is told before the listeners are looked
    // up.
    center->PostEvent(Rang);
    center->PostEvent(Moved, 1);
    ScriptNews::isWanted = false;
    for (auto* name : {"Rang", "Moved"}) {
        EXPECT_TRUE(Eyes::HasHeard(name)) << name;
        // The first question has used the news up, so a second yes would mean that the post was
        // told twice.
        EXPECT_FALSE(Eyes::HasHeard(name)) << name;
    }
}

TEST(EventCenter, DirtyPostsComeOnceAtTheEndOfTheFrame) {
    const HeardLog log{"PostAtEndOfFrame: broken"};
    auto center = New<EventCenter>();
    auto ear = New<Ear>();
    center->AddListener(Rang, {ear, &Ear::Hear});
    center->AddListener(Anything, {ear, &Ear::FailAny});
    for (int frame = 0; frame < 2; ++frame) {
        // Three requests in one frame make one post, so each frame adds one 0.
        for (int i = 0; i < 3; ++i) center->PostEventDirty(Rang);
        center->PostEventDirty(Event<>(Anything));    // fails each time, and is heard again all the same
        // Before Step the string holds only what earlier frames brought: nothing at first, then
        // one round.
        EXPECT_EQ(ear->said, frame ? "0 fail " : "");
        Frame::Step();
    }
    EXPECT_EQ(ear->said, "0 fail 0 fail ");
}

TEST(EventProcess, HearsOneEventOrAllUntilItsEnd) {
    auto bell = New<EventDispatcher>();
    int once = 0, always = 0;
    // No reference is kept here, so the listener that the process registers for itself has to keep
    // it alive.
    New<EventProcess<int>>(bell, "Rung", Action<int>{nullptr, [&](int times) { once += times; }}, true);
    auto ear = New<EventProcess<int>>(bell, "Rung", Action<int>{nullptr, [&](int times) { always += times; }}, false);
    // The first process hears 2 and destroys itself; the second adds 2 and 3 to 5. The 4 comes
    // after its Destroy and changes neither sum.
    for (int times : {2, 3}) bell->DispatchEvent(Event<int>("Rung"), times);
    ear->Destroy();
    bell->DispatchEvent(Event<int>("Rung"), 4);
    EXPECT_EQ(once, 2);
    EXPECT_EQ(always, 5);
}
