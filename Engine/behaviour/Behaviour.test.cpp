/*
 * Runs small trees frame by frame and compares what their tasks wrote into a shared journal with
 * the expected text. A start adds the name and "+", an end the name and "- ", and the end of a run
 * adds "end ", so one string shows both what happened and in which order. Taking the journal
 * empties it, so each check sees only what came after the last one.
 */
#include "behaviour/BehaviorTree.h"
#include <gtest/gtest.h>

namespace {

PerGame<string> journal;

/// Writes down what happens to it; runs for some frames.
struct TestTask : BehaviorAction {
    void OnStart() override {
        journal.Get() += name + "+";
        left = frames;
    }
    TaskStatus OnUpdate() override {
        // With frames=1 the first update still runs and the second ends the task; with frames=0 it
        // ends in the frame in which it started.
        return left-- > 0 ? TaskStatus::Running : fails ? TaskStatus::Failure : TaskStatus::Success;
    }
    void OnEnd() override { journal.Get() += name + "- "; }
    string name;
    int frames = 0, left = 0;
    bool fails = false;
};

/// Needs something that is set only after the tree was enabled.
struct TestGreeter : BehaviorAction {
    void OnStart() override {
        journal.Get() +=
            (Target.Get() ? Target.Get()->Name() : "nobody") + (partner ? "&" + partner->name : "") + " " + mood.Get() + " ";
    }
    Shared<Ref<BehaviorTree>> Target;
    Shared<string> mood;
    Ref<Entity> partner;
};

struct Holder {
    explicit Holder(string_view text) {
        auto asset = New<ExternalBehavior>();
        asset->Read(text);
        // The new component has only been asked to start, so this does not end a run; the first
        // frame begins with the tree given here.
        tree->External(asset);
        tree->onBehaviorEnd += {nullptr, [](Ref<BehaviorTree>) { journal.Get() += "end "; }};
    }
    string Go(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Step();
        return std::exchange(journal.Get(), {});
    }
    Ref<Entity> object = New<Entity>("holder");
    Ref<BehaviorTree> tree = object->AddComponent<BehaviorTree>();
};

}    // namespace

DESCRIBE(TestTask, BehaviorAction, name, frames, fails);
DESCRIBE(TestGreeter, BehaviorAction, Target, mood, partner);

TEST(Behaviour, Words) {
    struct Case {
        const char* tree;
        int frames;
        const char* journal;
    };
    // In the "all" case both tasks run in frame 1. In frame 2 a still runs, then b fails and ends,
    // and a is aborted after it: "b- a- ". In the last case nobody sends Go, so the tree neither
    // reaches a nor ends.
    for (auto& [tree, frames, expected] : std::initializer_list<Case>{
             {"seq\n TestTask name=a frames=1\n TestTask name=b fails=1\n TestTask name=c", 3,
                 "a+a- b+b- end "},    // b follows in the frame in which a ends
             {"any\n TestTask name=a fails=1\n TestTask name=b\n TestTask name=c", 1, "a+a- b+b- end "},
             {"all\n TestTask name=a frames=2\n TestTask name=b frames=1 fails=1", 3, "a+b+b- a- end "},
             {"loop 2\n TestTask name=a\n TestTask name=b", 3, "a+a- b+b- a+a- b+b- end "},
             {"seq\n not\n  TestTask name=a fails=1\n wait 0.1\n TestTask name=b", 5, "a+a- b+b- end "},
             {"seq\n on Go\n TestTask name=a", 5, ""},
         }) {
        Holder holder(tree);
        EXPECT_EQ(holder.Go(frames), expected) << tree;
        holder.object->DestroyNow();
        // What the destruction wrote is dropped, so that the next case begins with an empty
        // journal.
        journal.Get().clear();
    }
}

TEST(Behaviour, WhatIsSetAfterEnablingCounts) {
    Holder holder("var mood text calm\nTestGreeter Target=$Target mood=$mood partner=@friend");
    New<Entity>("friend", holder.object);
    // Reading a variable builds the tree, though no frame has run yet.
    EXPECT_EQ(holder.tree->GetVariable<string>("mood"), "calm");
    holder.tree->SetVariable("mood", "merry");
    holder.tree->DisableBehavior();
    holder.tree->EnableBehavior();
    holder.tree->SetVariable("Target", holder.object);          // an object stands for its component
    EXPECT_EQ(holder.Go(2), "end holder&friend merry end ");    // the run that never began has ended, too
    holder.tree->EnableBehavior();                              // again from the root, with what was set
    EXPECT_EQ(holder.Go(1), "holder&friend merry end ");
}

TEST(Behaviour, DisablingEndsAllOnce) {
    Holder holder("seq\n all\n  TestTask name=a frames=9\n  TestTask name=b frames=9");
    EXPECT_EQ(holder.Go(1), "a+b+");
    holder.object->SetActive(false);
    // The inactive object has already ended its tree, so this finds nothing running and adds no
    // second "end ".
    holder.tree->DisableBehavior();
    EXPECT_EQ(holder.Go(1), "a- b- end ");
    holder.object->SetActive(true);
    EXPECT_EQ(holder.Go(1), "a+b+");
    holder.tree->External(nullptr);
    EXPECT_EQ(holder.Go(2), "a- b- end ");
}

TEST(Behaviour, AnEventTakesOver) {
    // The watched "on" fails as long as there is no event, which lets swim start. After the event
    // it succeeds, swim is aborted and bite starts in the same frame. When bite ends, the loop
    // waits a frame before its next round, and swim begins again.
    Holder holder("loop\n any watch\n  seq\n   on Bite\n   TestTask name=bite frames=1\n  TestTask name=swim frames=99");
    int heard = 0;
    holder.tree->AddEventListener("Bite", {nullptr, [&heard] { ++heard; }});
    EXPECT_EQ(holder.Go(2), "swim+");
    holder.tree->SendEvent("Bite");
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(holder.Go(1), "swim- bite+");
    EXPECT_EQ(holder.Go(3), "bite- swim+");
}

TEST(Behaviour, ABrokenTreeNamesItsLine) {
    string message;
    try {
        // Nonsense gets no node, but reading goes on; the second line at depth 0 is then found as
        // well.
        New<ExternalBehavior>()->Read("loop\n  Nonsense\nseq");
    } catch (const Error& error) { message = error.what(); }
    EXPECT_EQ(message, "line 2: there is no task Nonsense; line 3: a tree has one root");
}
