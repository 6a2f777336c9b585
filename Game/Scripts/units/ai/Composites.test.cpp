/*
 * Builds small trees from text, runs them and compares the letters that their leaves wrote into a
 * journal. Play puts the composite and a "+" into a seq, and that beside a "-" in an any, so the
 * outcome shows up in the journal as well. It empties the journal as it returns, so one call
 * doesn't see the letters of another.
 */
#include "behaviour/BehaviorTree.h"
#include "progress/ObjectStateModule.h"

namespace {
PerGame<string> journal;

/// Writes its letter down; a capital one fails.
struct Say : BehaviorAction {
    TaskStatus OnUpdate() override {
        journal.Get() += name;
        // "+" and "-" are no capitals and so succeed. The cast is needed because isupper is
        // undefined for negative char values.
        return std::isupper((unsigned char)name[0]) ? TaskStatus::Failure : TaskStatus::Success;
    }
    string name;
};

/// What children do in so many runs of a tree, and its outcome: "aB+" succeeded, "aB-" failed, "aB" still runs.
string Play(const string& composite, const string& children, int runs = 1) {
    string text = "any\n seq\n  " + composite + "\n";
    for (char child : children) text += Format("   Say name={0}\n", string(1, child));
    auto asset = New<ExternalBehavior>();
    asset->Read(text + "  Say name=+\n Say name=-");
    auto tree = New<Entity>("tree")->AddComponent<BehaviorTree>();
    tree->startWhenEnabled = false;
    tree->External(asset);
    // The runs share one tree component with one loaded asset, so a bag that a node keeps between
    // runs lasts over them.
    for (int i = 0; i < runs; ++i) {
        tree->EnableBehavior();
        Frame::Step();
        tree->DisableBehavior();
    }
    return std::exchange(journal.Get(), {});
}
string Sorted(string text) {
    std::ranges::sort(text);
    return text;
}
}    // namespace
DESCRIBE(Say, BehaviorAction, name);

TEST(Composites, RunAllWhateverBecomesOfThem) {
    // The last case has no checkSuccessCount, which leaves it at 0: that fails although three
    // children succeeded.
    const List<std::tuple<string, string, string>> cases{{"ForceSequence", "ABc", "ABc+"}, {"ForceSequence", "ABC", "ABC-"},
        {"ForceSequenceForChild checkSuccessCount=2", "aBc", "aBc+"},
        {"ForceSequenceForChild checkSuccessCount=2", "aBC", "aBC-"}, {"ForceSequenceForChild", "abc", "abc-"}};
    for (auto& [composite, children, expected] : cases) EXPECT_EQ(Play(composite, children), expected) << composite;
}

TEST(Composites, OneSequenceRunsOnceInALife) {
    EXPECT_EQ(Play("OneSequence runtimeId=feast", "aBc"), "aBc+");
    EXPECT_TRUE(ModuleControl::ObjectStateModule->HasMark("feast"));
    // A new tree with the same id finds the mark. It runs no child and gives no outcome either,
    // hence not even a "-".
    EXPECT_EQ(Play("OneSequence runtimeId=feast", "aBc"), "");
}

TEST(Composites, TheBagGivesEachChildItsTurns) {
    // The bag holds a twice, b not at all and c once by default, which is just enough for three
    // runs. Sorting takes the lot out of the comparison.
    EXPECT_EQ(Sorted(Play("RandomNextSequence runNumbers=2,0", "abc", 3)), Sorted("aac+++"));
    EXPECT_EQ(Sorted(Play("RandomNextSequence", "abcd", 8)), Sorted("aabbccdd++++++++"));
    // With an empty bag no child can run, and the composite counts as failed.
    EXPECT_EQ(Play("RandomNextSequence runNumbers=0", "a"), "-");
}

TEST(Composites, SomeByLotUntilOneFails) {
    for (int i = 0; i < 8; ++i) {
        // The draw from 1 to below 3 gives 1 or 2, and one child more than that runs.
        const string played = Play("RandomSequenceByNumber randomNumberMin=1 randomNumberMax=3", "abcde");
        EXPECT_TRUE(played.size() == 3 || played.size() == 4) << played;    // two or three children, and the outcome
        EXPECT_TRUE(played.ends_with("+")) << played;
    }
    // Up to five children could run here, but the first one fails: one letter and the "-" make
    // two.
    EXPECT_EQ(Play("RandomSequenceByNumber randomNumberMin=4 randomNumberMax=5", "ABCDE").size(), 2u);
}
