/*
 * Checks groups of story actions with steps that add their letter to a shared string: f fails, w
 * waits until the test ends it, other letters succeed at once. The callbacks add ! for Complete
 * and ? for Fail, so the string shows order and outcome.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "flow/BehaviorActionModule.h"

namespace {
string heard;
struct Step : ActionObject {
    void OnTriggerAct() override {
        heard += letter;
        if (letter == 'f') ActionFail();
        else if (letter != 'w') ActionSuccess();
    }
    char letter = 0;
};
struct Content : Object {
    Ref<ActionObject> action;
};
List<Ref<Content>> Contents(const string& letters) {
    List<Ref<Content>> all;
    for (char letter : letters) {
        auto step = New<Step>();
        step->letter = letter;
        all.Add(New<Content>());
        all.Last()->action = step;
    }
    return all;
}
}    // namespace

TEST(BehaviorGroup, EndsWithTheGame) {
    auto runner = BehaviorActionModule::Instance();
    runner->StartBehaviorActions(Contents("wb"));
    const Weak<BehaviorGroupData> group = runner->runingBehaviorGroupDatas[0];
    runner = nullptr;
    // The w never ends, so only the end of the game can let go of the group.
    Core::BeginFreshGame();
    EXPECT_FALSE(group);
}

TEST(BehaviorGroup, RunsOneAfterTheOther) {
    auto runner = BehaviorActionModule::Instance();
    const ActionCallback tell{.Complete = {nullptr, [] { heard += '!'; }}, .Fail = {nullptr, [] { heard += '?'; }}};
    heard.clear();
    runner->StartBehaviorActions(Contents("afb"), tell);
    // The f fails and b still runs; no ? appears, as an action's failure isn't passed on to the
    // group's caller.
    EXPECT_EQ(heard, "afb!");
    EXPECT_TRUE(runner->runingBehaviorGroupDatas.IsEmpty());

    heard.clear();
    auto waiting = Contents("awb");
    runner->StartBehaviorActions(waiting, tell);
    EXPECT_EQ(heard, "aw");
    EXPECT_EQ(runner->runingBehaviorGroupDatas.Count(), 1);
    // Empties the list of running groups, yet b follows once w ends: the waiting action's callback
    // still holds the group.
    BehaviorActionModule::Init();
    waiting[1]->action->ActionSuccess();
    EXPECT_EQ(heard, "awb!");

    HeardLog log;
    runner->StartBehaviorActions("", tell);
    EXPECT_EQ(log.Count("任务数: 0"), 1);
    // The empty piece between the two semicolons doesn't count as an action.
    runner->StartBehaviorActions("OpenWindow#ShopWindow;;SetUnlock#Fishing", tell);
    EXPECT_EQ(log.Count("任务数: 2"), 1);
    EXPECT_EQ(heard, "awb!!!");
}
