/*
 * Tests what runs over several frames: the driver's callbacks, the main thread queue, delayed
 * actions, queued actions and node actions. Frames are stepped by hand, so the tests decide how
 * much time passes. Most of them let callbacks write letters into a Diary and compare the text,
 * which shows both what ran and in which order.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include <thread>
#include "flow/BehaviorActionModule.h"
#include "flow/NodeAction.h"
#include "frame/DriverManager.h"
#include "frame/MainThreadManager.h"
#include "frame/Visitor.h"
#include "util/CheckActionList.h"

namespace {
struct Diary : Object {
    void A() { text += "a"; }
    void B() { text += "b"; }
    void Fail() {
        text += "!";
        throw Error("broken");
    }
    string text;
};
}    // namespace

TEST(Driver, AFailureSkipsTheRestOfThatFrame) {
    const HeardLog log{"_DriverManager_: broken"};
    auto diary = New<Diary>();
    for (auto& handler :
        {Action<>{diary, &Diary::A}, Action<>{diary, &Diary::A}, Action<>{diary, &Diary::Fail}, Action<>{diary, &Diary::B}})
        Visitor::Driver()->AddFrameUpdate(handler);
    Frame::Step();
    Visitor::Driver()->RemoveFrameUpdate({diary, &Diary::A});
    Visitor::Driver()->RemoveFrameUpdate({diary, &Diary::Fail});
    Frame::Step();
    // The first frame writes "aa!" and never reaches B. Removing A takes away one of its two
    // entries, so the second frame writes "ab".
    EXPECT_EQ(diary->text, "aa!ab");
    Scene::Clear(true);
    EXPECT_FALSE(Visitor::Driver());    // late callers find none, and make none
    EXPECT_EQ(Scene::Count(), 0);
}

TEST(MainThread, RunsWhatIsFinished) {
    const HeardLog log{"broken"};
    auto diary = New<Diary>();
    auto late = New<MainThreadDelegete>(Action<>{diary, &Diary::B});
    auto queue = Visitor::MainThread();
    queue->AddThread(late);
    // Added twice on purpose: the single b at the end shows that it runs once.
    queue->AddThread(late);
    queue->RunAction({diary, &Diary::A});
    queue->RunAction({diary, &Diary::Fail});
    queue->RunAction({diary, &Diary::A});
    Frame::Step();
    // The failure in the middle does not keep the third action from running, and late still waits
    // for its flag.
    EXPECT_EQ(diary->text, "a!a");
    // The flag is set from another thread; release makes that thread's earlier writes visible to a
    // reader that acquires it.
    std::thread([&] { late->isFinish.store(true, std::memory_order_release); }).join();
    Frame::Step();
    // One more frame, to show that a finished entry does not run again.
    Frame::Step();
    EXPECT_EQ(diary->text, "a!ab");
    EXPECT_TRUE(queue->delegeteList.IsEmpty());
}

TEST(BehaviorAction, WaitsAndTakesBack) {
    auto diary = New<Diary>();
    auto later = Visitor::BehaviorActionModule();
    const Action<> a{diary, &Diary::A}, b{diary, &Diary::B};
    later->WaitDelay(0, a);
    // A delay of 0 runs within the call, without waiting for a frame.
    EXPECT_EQ(diary->text, "a");
    later->NextFrame(b);
    later->WaitDelay(0.001f, a);
    EXPECT_EQ(diary->text, "a");
    Frame::Step();
    EXPECT_EQ(diary->text, "aba");
    later->WaitDelay(1, a);
    later->WaitDelay(1, a);    // one callback, one frame: one run
    later->WaitDelay(1, b);
    Frame::Run(0.5f);
    later->StopWaitDelay(b);
    Frame::Run(1);
    // Of the three waits one run is left: the two for a count as one, and b was taken back after
    // half a second.
    EXPECT_EQ(diary->text, "abaa");
    Frame::timeScale = 0;
    later->WaitRealTimeDelay(0.1f, b);
    later->WaitDelay(0.1f, a);
    Frame::Run(0.3f);
    // With timeScale at 0 scaled time stands still, so only the real-time wait for b comes due.
    EXPECT_EQ(diary->text, "abaab");
}

TEST(BehaviorAction, CoolDownsAndDelayedExits) {
    auto later = Visitor::BehaviorActionModule();
    string passed;
    for (int i = 0; i < 4; ++i) {
        passed += later->CheckCD("tip", 1.9f) ? '1' : '0';
        Frame::Run(1);
    }
    // Asked at 0, 1, 2 and 3 seconds: the first passes, 1 is within 1.9, 2 passes and starts the
    // time anew, and 3 is again too early.
    EXPECT_EQ(passed, "1010");
    auto diary = New<Diary>();
    auto enter = [&] { later->CheckEnterAndDelayExit("door", {diary, &Diary::A}); };
    auto leave = [&] { later->CheckEnterAndDelayExit("door", {diary, &Diary::B}, 0.5f); };
    leave();    // nobody is in
    enter();
    leave();
    Frame::Run(0.2f);
    // 0.2 seconds is less than the delay of 0.5, so this takes the exit back; it also does not
    // count as a new entry, hence a single "a".
    enter();    // back in time
    Frame::Run(1);
    EXPECT_EQ(diary->text, "a");
    leave();
    Frame::Run(1);
    EXPECT_EQ(diary->text, "ab");
    enter();
    leave();
    for (int frame = 0; frame < 60; ++frame) {    // as on a player's screen
        Frame::Step(1 / 60.0f);
        if (frame == 0) enter();
    }
    // The last a is the entry on line with the door open again; coming back after one frame of
    // 1/60 second cancels the exit, so no b follows in the remaining 59.
    EXPECT_EQ(diary->text, "aba");
}

TEST(CheckActionList, OneAfterTheOtherForEachKey) {
    const HeardLog log{"a queued action: broken"};
    auto diary = New<Diary>();
    List<CheckActionEnd> ends;
    // Writes its name and keeps its end in ends, so the test decides when each action is over. The
    // index is the order of running: 1, x, now, 2, 3, 4.
    auto waits = [&](const char* name) {
        return Action<CheckActionEnd>{nullptr, [&, name](CheckActionEnd end) {
            diary->text += name;
            ends.Add(end);
        }};
    };
    CheckActionList::AddAction("tips", waits("1"));
    CheckActionList::AddAction("tips", waits("2"));
    CheckActionList::AddAction("tips", {nullptr, [&](CheckActionEnd) { diary->Fail(); }});    // must not block its key
    CheckActionList::AddAction("tips", {Weak(New<Diary>()), waits("gone")});    // nor must one whose object has gone
    CheckActionList::AddAction("tips", waits("3"));
    CheckActionList::AddAction("tasks", waits("x"));
    // With false it does not queue but runs at once, beside the 1 that is still open.
    CheckActionList::AddAction("tips", waits("now"), false);
    EXPECT_EQ(diary->text, "1xnow");
    ends[0]();
    EXPECT_EQ(diary->text, "1xnow");    // the one that did not wait still runs
    ends[2]();
    // The end of 1 is called a second time and must not count as the end of 2, which runs by now.
    ends[0]();
    EXPECT_EQ(diary->text, "1xnow2");
    ends[3]();
    // Ending 2 starts the failing action, which writes "!"; the one without an object is passed
    // over, and 3 begins.
    EXPECT_EQ(diary->text, "1xnow2!3");
    CheckActionList::CleanAction("tips");
    // After CleanAction the key is still busy, as 3 has not ended. CleanActionImmediately frees
    // it, so 4 starts right away.
    EXPECT_FALSE(CheckActionList::CheckActionEnd("tips"));
    CheckActionList::CleanActionImmediately("tips");
    CheckActionList::AddAction("tips", waits("4"));
    EXPECT_EQ(diary->text, "1xnow2!34");
}

TEST(NodeAction, SequencesEndOrFailOnce) {
    auto diary = New<Diary>();
    string reason;
    auto run = [&](Ref<NodeAction> node) {
        // Listeners go on before Start, because some nodes end inside it.
        node->AddListener(EventName::COMPLETE, {diary, &Diary::A});
        node->AddListener(Event<string>(EventName::FAIL), {nullptr, [&](const string& why) { reason += why; }});
        node->Start();
    };
    struct Broken : NodeAction {
        void OnStartImplement() override { Fail("no"); }
    };
    auto steps = New<SequenceAction>();
    steps->AddAction(New<DelayAction>(0.0f));
    steps->AddAction(New<DelayAction>(0.2f));
    run(steps);
    // Even with a first delay of 0, the second needs its 0.2 seconds, so nothing is complete yet.
    EXPECT_FALSE(steps->IsComplete());
    Frame::Run(0.4f);
    EXPECT_EQ(diary->text, "a");
    auto never = New<DelayAction>(0.0f);
    auto broken = New<SequenceAction>();
    // LogAction ends in its own Start, Broken then fails in its own, and never is not started at
    // all.
    for (auto& node : List<Ref<NodeAction>>{New<LogAction>("one"), New<Broken>(), never}) broken->AddAction(node);
    run(broken);
    run(New<ParallelAction>());
    Frame::Run(0.2f);
    // One a is from steps and one from the empty ParallelAction, which completes at once; broken
    // adds only its reason.
    EXPECT_EQ(diary->text, "aa");
    EXPECT_EQ(reason, "no");
    EXPECT_FALSE(never->IsFinished());
}
