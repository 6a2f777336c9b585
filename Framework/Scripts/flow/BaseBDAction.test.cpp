/*
 * Runs a behaviour tree from an asset and checks that unknown names start nothing, and that a tree
 * which ends tells its callback once and is cleared away, with or without a callback.
 */
#include "flow/BaseBDAction.h"
#include "Tests/HeardLog.h"
#include "flow/BehaviorTreeUtils.h"

TEST(BehaviorTreeUtils, RunsATreeAndClearsAwayAfterIt) {
    HeardLog log{"找不到行为树: nowhere"};
    auto runner = BehaviorTreeUtils::instance();
    EXPECT_FALSE(runner->RunExternalBehavior(""));
    EXPECT_FALSE(runner->RunExternalBehavior("nowhere"));

    auto asset = New<ExternalBehavior>();
    asset->name = "short";
    asset->Read("wait 0.5");
    int ended = 0;
    auto tree = runner->RunExternalBehavior(asset, {nullptr, [&](Ref<BehaviorTree>) { ++ended; }});
    auto silent = runner->RunExternalBehavior(asset);
    EXPECT_EQ(tree->entity->name, "short");
    // 0.4 s falls short of the wait of 0.5; the next 0.3 passes it.
    Frame::Run(0.4f);
    EXPECT_EQ(ended, 0);
    Frame::Run(0.3f);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(tree);
    EXPECT_FALSE(silent);
    EXPECT_TRUE(runner->runingBehaviorTree.IsEmpty());
}
