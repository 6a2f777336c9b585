/*
 * Runs fish tasks frame by frame in a small sea and checks what becomes of the hook, the line and
 * the fish. Minds puts one task at a time into a tiny tree of its own, whose "outcome" variable
 * tells how it ended; Play starts it and After lets the same tree run on. Characters instead adds
 * guests that keep their own trees, and waits for a task to turn up in them. Times and distances
 * are therefore bounds with some room, not exact values.
 */
#include "fishing/fish/FishTasks.h"
#include "Tests/HeardLog.h"
#include "Tests/SeaGround.h"
#include "behaviour/BehaviorTree.h"
#include "config/KeyRecords.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/rod/FishingSkillModule.h"
#include "physics/Physics2D.h"

namespace {

struct Minds : testing::Test, SeaGround {
    Minds() {
        FishingModule->SetLargerFishGroupIsShow(true);
        FishingModule->AddFishUnitArea("Fish_1202", 1, 8, FishState::Scene);
        Frame::Run(0.1f);
        Calm();
    }
    /// The hook lies in the water beside it, with this on it.
    void Offer(const Ref<FishUnit>& fish, HookState hook) {
        // Without its joint the hook is not drawn away from the place it is given below.
        Rod()->hingeJoint2D->Enabled(false);
        Rod()->canTakeBackHook = FishingModule->isStartFishing = FishingModule->intoOrOutOfWater = true;
        // One unit to the right of the fish.
        Rod()->rodHook->Position(fish->unitTransform->Position() + Vector3(1, 0, 0));
        FishingModule->SetHookState(hook);
    }
    void Fit(const string& itemId) { FishingModule->FishingDiskData()->AddTempItem(ItemCount::Of(itemId, 1)); }

    /// "+" when the fish has succeeded in a task after so many seconds, "-" when it has failed, "" while it is at it.
    string Play(const Ref<FishUnit>& fish, const string& task, float seconds = 0.1f) {
        const auto& tree = fish->behaviorTree;
        auto asset = New<ExternalBehavior>();
        // If the task succeeds, the inner sequence writes "+" and the outer choice is done. If it
        // fails, the sequence fails with it and the second branch writes "-". While it runs,
        // neither line is reached.
        asset->Read("any\n seq\n  " + task + "\n  set outcome +\n set outcome -");
        tree->External(asset);
        // Tasks find their fish through this variable when they start, so it is set before the
        // tree is enabled.
        tree->SetVariable("Target", Ref<StaticObject>(fish));
        tree->EnableBehavior();
        return After(fish, seconds);
    }
    // Goes on with the tree that Play started, so the times add up.
    string After(const Ref<FishUnit>& fish, float seconds) {
        Frame::Run(seconds);
        return fish->behaviorTree->GetVariable<string>("outcome");
    }
    // Flat, as the tasks measure their own way.
    static float Distance(const Ref<FishUnit>& fish, Vector3 place) {
        return glm::distance(Vector2(fish->unitTransform->Position()), Vector2(place));
    }
};

}    // namespace

TEST_F(Minds, EachTakesItsBaitAndEatsASmallerOne) {
    using enum HookState;
    // touches is the outcome the task should have, then the state the hook should be left in.
    struct Case {
        const char* fish;
        HookState hook;
        const char* touches;
        HookState then;
    };
    // A mackerel-sized Fish_1104 at the basic bait fails and leaves the hook empty, but is caught
    // with the small bait. An empty hook catches nobody.
    for (auto& [fishId, hook, touches, then] : std::vector<Case>{{"Fish_1101", BasicBait, "+", Small},
             {"Fish_1104", BasicBait, "-", Empty}, {"Fish_1104", SmallBait, "+", Medium}, {"Fish_1101", Empty, "-", Empty}}) {
        SCOPED_TRACE(Format("{0} at {1}", fishId, NameOf(hook)));
        // The comparison serves as an index: the second Fish_1101 case takes another fish than the
        // one hooked before.
        const auto fish = Fish(fishId, hook == Empty);
        Offer(fish, hook);
        EXPECT_EQ(Play(fish, "BDFishTouchHook"), touches);
        EXPECT_EQ(FishingModule->GetHookState(), then);
        EXPECT_EQ(FishingModule->GetHookedFish(), *touches == '+' ? fish : nullptr);
        // Frees the hook, or the next case would begin with this catch on it.
        FishingModule->ClearHookedFishUnit();
    }
}

TEST_F(Minds, ABarbSavesTheBait) {
    // Fitted before the hook is offered, so it is there at the first touch.
    Fit(FishingFuncItemId::Barb);
    const auto fish = Fish("Fish_1101");
    Offer(fish, HookState::BasicBait);
    bool isHurt = false;
    // Listens before the task is played, because the event comes during it.
    fish->behaviorTree->AddEventListener(BDFishEventName::OnTouchedBarb, {nullptr, [&] { isHurt = true; }});
    EXPECT_EQ(Play(fish, "BDFishTouchHook"), "-");
    EXPECT_TRUE(isHurt);
    EXPECT_EQ(FishingModule->GetHookState(), HookState::BasicBait);
    // The barb has been used up by this one touch.
    EXPECT_FALSE(FishingSkillModule->GetBarbStatus());
}

TEST_F(Minds, APufferThatIsBittenGasesAllAround) {
    // friendly is of the puffer's own kind, and the number picks another fish of the same id.
    const auto puffer = Fish("Fish_1108"), friendly = Fish("Fish_1108", 1), grouper = Fish("Fish_1202"),
               needle = Fish("Fish_1101"), far = Fish("Fish_1101", 1);
    puffer->aiDirectorTree->SetStopAI(false);
    Offer(puffer, HookState::BasicBait);
    FishingModule->FishHooked(puffer);
    Frame::Run(0.2f);
    // Two units away is within reach of the gas; the 9 given to far is beyond it.
    for (auto& fish : {friendly, needle, grouper})
        fish->unitTransform->Position(puffer->unitTransform->Position() + Vector3(2, 0, 0));
    far->unitTransform->Position(puffer->unitTransform->Position() + Vector3(9, 0, 0));
    // They must be at this task before the gas comes, as only a running task hears of a skill.
    for (auto& fish : {friendly, needle, far}) Play(fish, "BDFishSwimming", 0);
    EXPECT_EQ(Play(grouper, "BDFishTouchHook", 0.3f), "") << "it coughs";
    EXPECT_TRUE(puffer->isDied);
    EXPECT_EQ(FishingModule->GetHookState(), HookState::DeadMedium);
    // needle is reached and stops. far is out of range, and friendly is spared for its kind, not
    // for its distance.
    EXPECT_EQ(needle->FishStatus(), FishStatus::Stop);
    EXPECT_EQ(far->FishStatus(), FishStatus::Swimming);
    EXPECT_EQ(friendly->FishStatus(), FishStatus::Swimming);
    // With the 0.3 s before, this is long enough for the gas to wear off, so the grouper's task
    // has failed and needle has gone back to swimming.
    EXPECT_EQ(After(grouper, 4.2f), "-");
    EXPECT_EQ(needle->FishStatus(), FishStatus::Swimming);
}

TEST_F(Minds, AHookedOneFightsAndRestsInTurn) {
    const auto fish = Fish("Fish_1108");
    Offer(fish, HookState::BasicBait);
    FishingModule->FishHooked(fish);
    // The fight has to start without a path and make one itself.
    fish->PathController()->strugglePathPoints.Clear();
    Play(fish, "BDFishStruggle", 0);
    float fights = 0, rests = 0, longest = 0, current = 0;
    int times = 0;
    // Goes one frame at a time, so that no change between fighting and resting is missed.
    for (int i = 0; i < 1500; ++i) {
        Frame::Step();
        const bool isFighting = fish->FishStatus() == FishStatus::Struggling;
        (isFighting ? fights : rests) += Frame::deltaTime;
        // current is the length of the fight in progress. It is still 0 in a fight's first frame,
        // which is when the fight is counted, and grows only afterwards. A rest and two fighting
        // frames give one fight of two frames.
        if (!isFighting) current = 0;
        else if (current == 0) ++times;
        if (isFighting) longest = std::max(longest, current += Frame::deltaTime);
    }
    EXPECT_GE(times, 6);
    EXPECT_LE(longest, 3.1f);
    EXPECT_GT(fights, 5);
    // Every frame without the Struggling status counts as rest.
    EXPECT_GT(rests, fights);

    const auto small = Fish("Fish_1101");
    Play(small, "BDFishStruggle", 3);
    EXPECT_EQ(small->FishStatus(), FishStatus::StopStruggle) << "too small to fight";
}

TEST_F(Minds, AGuardMakesItsFriendHeavier) {
    const auto fish = Fish("Fish_1101"), guard = Fish("Fish_1104");
    Offer(fish, HookState::BasicBait);
    FishingModule->FishHooked(fish);
    // One unit off, so that it has to swim to its post.
    guard->unitTransform->Position(Rod()->rodProtectHook->Position() + Vector3(1, 0, 0));
    // Guarding has no end of its own: the task is still running.
    EXPECT_EQ(Play(guard, "BDFishProtectTarget", 1), "");
    EXPECT_EQ(FishingModule->additionalFishStrength, 22);
    EXPECT_LT(Distance(guard, Rod()->rodProtectHook->Position()), 0.5f);
    // With the line gone there is nothing to guard. The task fails and must take its added
    // strength back.
    FishingModule->LineBroken();
    EXPECT_EQ(After(guard, 0.1f), "-");
    EXPECT_EQ(FishingModule->additionalFishStrength, 0);
}

TEST_F(Minds, TheySwimWhereTheirTaskSays) {
    const auto fish = Fish("Fish_1104"), leader = Fish("Fish_1101");
    // Read before the fish is sent off, to compare with at the end.
    const Vector3 home = fish->PathController()->originPathPosition;
    // With a rotateSpeed of 1 it faces its goal from the first update.
    EXPECT_EQ(Play(fish, "BDFishRunaway rotateSpeed=1", 6), "+");
    // The sea bed's limit is left out here, so the bed must not lie noticeably higher than this
    // place.
    EXPECT_LT(Distance(fish, fish->entity->Parent()->Position() + Vector3(10, -10, 0)), 0.1f);
    // Far too short for the way home, so it shows that the task waits.
    EXPECT_EQ(Play(fish, "BDFishGoBack", 0.1f), "");
    EXPECT_EQ(After(fish, 10), "+");
    // Exact equality holds because the last step of the way copies the goal.
    EXPECT_EQ(fish->unitTransform->localPosition, home);

    EXPECT_EQ(Play(fish, "BDFishFollowTarget followTo=Fish_1101 offsetX=3 offsetY=1", 8), "");
    // Its place is at most 3 behind and 1 up or down, about 3.2 away; the rest is room for a
    // leader that swims on.
    EXPECT_LT(Distance(fish, leader->unitTransform->Position()), 5);
    EXPECT_EQ(Play(fish, "BDFishFollowTargetAround followTo=Fish_1101 range=2", 8), "");
    // The corner of a square with a range of 2 is about 2.8 from its middle.
    EXPECT_LT(Distance(fish, leader->unitTransform->Position()), 5);
    EXPECT_EQ(Play(fish, "BDFishFollowTarget followTo=Fish_1302"), "-") << "there is none";

    Play(fish, "BDFishStay");
    const Vector3 way = FishingModule->baseThrowPoint->Position() - fish->unitTransform->Position();
    // The remainder makes 359 and -1 the same heading, so the test does not fail where the angles
    // wrap.
    EXPECT_NEAR(std::remainder(fish->unitTransform->Rotation().z - glm::degrees(std::atan2(way.y, way.x)), 360.0f), 0, 1);
}

TEST_F(Minds, TheyAskAboutTheHook) {
    using enum HookState;
    const auto fish = Fish("Fish_1101"), other = Fish("Fish_1103");
    struct Case {
        const char* question;
        HookState hook;
        float away;
        const char* answer;
    };
    // The first two differ only in distance, the third only in the bait. The last expects no
    // outcome: that condition waits instead of failing.
    for (auto& [question, hook, away, answer] :
        std::vector<Case>{{"BDHasHookedFishCondition", BasicBait, 2.5f, "+"}, {"BDHasHookedFishCondition", BasicBait, 4, "-"},
            {"BDHasHookedFishCondition", Empty, 1, "-"}, {"BDHasHookedFishCondition_Whale", HugeBait, 1, "+"},
            {"BDIsInRangeCondition", Empty, 2.5f, "+"}, {"BDIsFindFollowToCondition followTo=Fish_1103", Empty, 1, "+"},
            {"BDIsFishHookedCondition targetFish=Fish_1103", Small, 1, "-"}, {"BDIsFishRisedToWaterCondition", BasicBait, 1, "-"},
            {"BDIsStopStruggleCondition", BasicBait, 1, ""}}) {
        SCOPED_TRACE(question);
        Offer(fish, hook);
        // Stopped, so that it does not swim off and change the distance being tested.
        fish->ChangeStatus(FishStatus::Stop);
        // A free entity stands in for the hook, after Offer has placed the real one, so each case
        // sets its own distance.
        FishingModule->hookedHookTransform = New<Entity>("hook");
        FishingModule->hookedHookTransform->Position(fish->unitTransform->Position() + Vector3(away, 0, 0));
        EXPECT_EQ(Play(fish, question, 0.04f), answer);
    }
    Fit(FishingFuncItemId::AttractHook);
    // With the item fitted, a hook 4.9 away still counts as in range.
    FishingModule->hookedHookTransform->Position(fish->unitTransform->Position() + Vector3(4.9f, 0, 0));
    EXPECT_EQ(Play(fish, "BDIsInRangeCondition"), "+");
    // The same question had "-" as its answer above, while other was still free.
    FishingModule->FishHooked(other);
    EXPECT_EQ(Play(fish, "BDIsFishHookedCondition targetFish=Fish_1103"), "+");
}

TEST_F(Minds, AWhaleOnlyWantsThePuffer) {
    // The first line names the columns, the second gives their types, and the rest are the fish.
    // An empty last column leaves a fish not aggressive.
    FillTable<FishUnitCfg>(
        "FishUnitId,FishUnitName,SkeletonRes,FishType,HookRange,Speed,IsAggressive\n!text,text,text,enum,int,int,flag\n"
        "Whale,鲸,Fish_1301,Huge,7,6,1\nFish_1108,河豚,Fish_1108,Medium,3,3,\nFish_1104,鲭,Fish_1104,Medium,3,9,\n");
    const auto whale = Fish("Fish_1202");
    // A living Fish_1202 takes the row's id, so no whale has to be brought into the scene.
    whale->fishUnitId = "Whale";
    auto hook = [&](const string& fishId) {
        const auto fish = Fish(fishId);
        Offer(fish, HookState::BasicBait);
        FishingModule->FishHooked(fish);
    };
    hook("Fish_1104");
    // This fails long before its waitTime of 1: the wrong catch is gone and the hook is empty.
    EXPECT_EQ(Play(whale, "BDFishTouchHook_Whale waitTime=1"), "-");
    EXPECT_EQ(FishingModule->GetHookState(), HookState::Empty);
    hook("Fish_1108");
    // At 0.9 s it still waits, though it already counts as the hooked fish. The next 0.3 s take it
    // past 1 and to success.
    EXPECT_EQ(Play(whale, "BDFishTouchHook_Whale waitTime=1", 0.9f), "");
    EXPECT_EQ(FishingModule->GetHookedFish(), whale);
    EXPECT_EQ(After(whale, 0.3f), "+");
}

// ---- those with a mind of their own, as they live in the sea

namespace {
struct Characters : Minds {
    /// A guest beside the hook, in its own tree.
    Ref<FishUnit> Guest(const string& fishId) {
        FishingModule->AddFishUnitArea(fishId, 1, 8, FishState::Scene);
        Frame::Run(0.1f);
        // The area just added is the last one, which tells the guest from fish of its kind that
        // were there before.
        return FishingModule->GetSceneFishAreas(fishId).Last()->fishUnits[0];
    }
    /// It hangs on the hook, this far from the other.
    Ref<FishUnit> Hook(const string& fishId, const Ref<FishUnit>& other, float away = 2) {
        const auto fish = Fish(fishId);
        Offer(other, HookState::BasicBait);
        // Must follow Offer, which puts the hook one unit away whatever was asked for.
        Rod()->rodHook->Position(other->unitTransform->Position() + Vector3(away, 0, 0));
        fish->unitTransform->Position(Rod()->rodHook->Position());
        fish->ChangeStatus(FishStatus::OnHook);
        FishingModule->FishHooked(fish);
        return fish;
    }
    /// Sooner or later it does this.
    static bool Comes(const Ref<FishUnit>& fish, const string& task, float seconds) {
        // Looks for the task by its class name among all nodes of the tree, and counts it only
        // while it runs.
        auto isAtIt = [&] {
            return fish->behaviorTree->Tasks().Any(
                [&](auto& node) { return node->IsRunning() && Class::Of(*node).name == task; });
        };
        // Looks before each tenth of a second, so nothing is run if the fish is already at it. The
        // last look comes after the time is up.
        for (const double end = Frame::time + seconds; Frame::time < end && !isAtIt();) Frame::Run(0.1f);
        return isAtIt();
    }
};
}    // namespace

TEST_F(Characters, TheTideKingTakesAnyCatchAndHangsOnThePuffer) {
    // The guest must be there first, since the hook is placed beside it.
    const auto king = Guest("Fish_1301");
    Hook("Fish_1104", king);
    Frame::Run(2);
    EXPECT_EQ(FishingModule->GetHookState(), HookState::Empty);
    EXPECT_FALSE(king->isHooked);
    // Also makes sure that it is not left stuck after a catch that it did not hang on to.
    EXPECT_TRUE(Comes(king, "BDFishCatchHook", 20)) << "rested, it plays with the empty hook";
    Hook("Fish_1108", king);
    Frame::Run(2);
    EXPECT_EQ(FishingModule->GetHookedFish(), king);
    EXPECT_EQ(FishingModule->GetHookState(), HookState::Huge);
    // A path for the fight shows that it was begun, even if the fish is resting at this moment.
    EXPECT_GT(king->PathController()->strugglePathPoints.Count(), 0) << "it fights";
}

TEST_F(Characters, TheTeaFlatfishHoldsOnToItsCousinAndNeverFights) {
    const auto guest = Guest("Fish_1106");
    Hook("Fish_1102", guest, 3);
    Frame::Run(2);
    EXPECT_EQ(FishingModule->additionalFishStrength, guest->FishUnitVO()->Strength);
    // What it held on to is gone, and the added strength has to go with it.
    FishingModule->BaitBeEaten();
    Frame::Run(0.1f);
    EXPECT_EQ(FishingModule->additionalFishStrength, 0);

    Offer(guest, HookState::BasicBait);
    Frame::Run(2);
    // Stops the test here if it fails, since a fish that is not hooked would pass the loop below
    // for the wrong reason.
    ASSERT_EQ(FishingModule->GetHookedFish(), guest);
    // Six seconds, looked at every tenth, because a fight might be short.
    for (int i = 0; i < 60; ++i) {
        Frame::Run(0.1f);
        ASSERT_NE(guest->FishStatus(), FishStatus::Struggling);
    }
    Pull(20);
    EXPECT_TRUE(Rod()->IsAtRest());
    EXPECT_EQ(FishingModule->FishingDiskData()->landedFish->fishId, "Fish_1106");
}
TEST_F(Characters, WhoLeavesAGuardBehindFindsHisLineAsItWas) {
    const auto guest = Guest("Fish_1106");
    Hook("Fish_1102", guest, 3);
    Frame::Run(2);
    // Without this the 0 below would prove nothing.
    ASSERT_GT(FishingModule->additionalFishStrength, 0);
    FishingModule->ExitFishingScene();
    Frame::Run(0.1f);
    EXPECT_EQ(FishingModule->additionalFishStrength, 0);
}

TEST_F(Characters, TheGrouperTrailsLampFishSnapsAtTheHookAndFleesFromGas) {
    const auto lamp = Guest("Fish_1201"), grouper = Guest("Fish_1202");
    EXPECT_TRUE(Comes(grouper, "BDFishFollowTarget", 30));
    Frame::Run(4);
    EXPECT_LT(Distance(grouper, lamp->unitTransform->Position()), 12);

    const auto prey = Hook("Fish_1103", grouper);
    Frame::Run(2);
    // The prey is bitten dead but stays on the hook, as the next line shows.
    EXPECT_TRUE(prey->isDied);
    EXPECT_EQ(FishingModule->GetHookState(), HookState::DeadSmall);

    // Swimming is the task that listens for gas and, when reached, informs the tree. Without
    // waiting for it the skill might be posted with nobody to hear it.
    ASSERT_TRUE(Comes(grouper, "BDFishSwimming", 30));
    const auto puffer = Fish("Fish_1108");
    puffer->unitTransform->Position(grouper->unitTransform->Position() + Vector3(2, 0, 0));
    // skillName keeps its default, the puffer's skill, which is the one that IsGassed looks for.
    auto gas = New<FishSkillParam>();
    gas->owner = puffer;
    // The grouper is 2 away, well within this.
    gas->range = 6;
    gas->duration = 4;
    FishSkillModule->UseSkill(gas);
    EXPECT_TRUE(Comes(grouper, "BDFishRunaway", 0.3f));
}

TEST_F(Characters, ThePearlPufferKeepsTheOthersCompany) {
    const auto pearl = Guest("Fish_1303");
    ASSERT_TRUE(Comes(pearl, "BDFishFollowTargetAround", 15));
    Frame::Run(4);
    // Five seconds of company, with the nearest puffer looked up each time because it may be
    // another one by then.
    for (int i = 0; i < 50; ++i) {
        Frame::Run(0.1f);
        EXPECT_LT(Distance(pearl, FishingModule->GetClosestFollowFish("Fish_1108", pearl->entity)->unitTransform->Position()), 8);
    }
    EXPECT_TRUE(Comes(pearl, "BDFishSwimming", 30)) << "and goes its own way again";
}
