/*
 * Tests the motion system on a fox with a real skeleton, moving time on by hand through Frame.
 * Each test builds its own Fox, which joins a logging unit, a figure and the system under test.
 * Callbacks and OnCheckDo write into the same log, so one string shows what was called and in
 * which order.
 */
#include "units/TumbroAnimationSystem.h"
#include "Tests/HeardLog.h"
#include "animation/BoneFollowers.h"
#include "frame/DriverManager.h"
#include "units/StaticObject.h"

namespace {
struct Walker : StaticObject {
    void OnCheckDo() override { log += "look;"; }
    string log;
};
DESCRIBE(Walker, StaticObject);

/// A fox on the meadow.
struct Fox {
    // The names run, startMove and endMove stay empty, so a test that needs one of these motions
    // sets it itself.
    Fox() {
        DriverManager::Instance();
        unit = New<Entity>("fox")->AddComponent<Walker>();
        auto figure = New<Entity>("avatar", unit->entity)->AddComponent<SkeletonAnimation>();
        figure->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
        figure->Initialize();
        body->idle = "normal_idle";
        body->move = "normal_walk";
        body->Init(unit, figure);
        Frame::Step(0);
    }
    string Shown() const {
        auto entry = body->skAnim->state->Current(0);
        return entry ? entry->animation->name : "";
    }
    float Pace() const { return body->skAnim->state->Current(0)->timeScale; }
    // The note holds a bare pointer to this fox, so the fox must outlive every callback still
    // waiting.
    Action<> Note(const string& word) {
        return {nullptr, [this, word] { unit->log += word + ";"; }};
    }
    // Empties the log as it hands it over, so each check sees only what came since the one before.
    string Take() { return std::exchange(unit->log, {}); }
    Ref<Walker> unit;
    Ref<TumbroAnimationSystem> body = New<TumbroAnimationSystem>();
};
}    // namespace

TEST(TumbroAnimationSystem, StandsWalksAndRuns) {
    Fox fox;
    auto& body = *fox.body;
    body.SetAction(AvatarActionType::Move);
    EXPECT_EQ(fox.Shown(), "normal_walk");
    fox.unit->isRunMode = true;
    body.SetAction(AvatarActionType::Run);
    EXPECT_EQ(fox.Shown(), "normal_walk");    // he has no motion for it: he walks faster
    EXPECT_FLOAT_EQ(fox.Pace(), 1.5f);
    body.run = "normal_run_normal";
    body.SetAction(AvatarActionType::Run);
    EXPECT_EQ(fox.Shown(), "normal_run_normal");

    body.SetAction(AvatarActionType::Move);
    body.SetOverwriteAnimation(AvatarActionType::Move, "normal_carry");
    EXPECT_EQ(fox.Shown(), "normal_carry");    // at once
    body.SetOverwriteAnimation(AvatarActionType::Move, "");
    EXPECT_EQ(fox.Shown(), "normal_walk");

    body.endMove = "act_greet";
    // The last action was a walk, so the way to idle leads through endMove. After 1.7 seconds the
    // greeting is over and its callback has set the idle motion.
    body.SetAction(AvatarActionType::Idle);
    EXPECT_EQ(fox.Shown(), "act_greet");
    Frame::Run(1.7f);
    EXPECT_EQ(fox.Shown(), "normal_idle");
    EXPECT_FLOAT_EQ(fox.Pace(), 1);
}

TEST(TumbroAnimationSystem, OneActionAtATime) {
    Fox fox;
    fox.body->PlayActionAnimation("act_greet", fox.Note("greeted"));
    // The first callback comes within this call, before any frame has run, and without a look.
    fox.body->PlayActionAnimation("act_click1", fox.Note("hopped"));
    EXPECT_EQ(fox.Take(), "greeted;");    // the earlier one counts as done
    Frame::Run(0.7f);
    // An action that runs to its end calls OnCheckDo first and its callback afterwards.
    EXPECT_EQ(fox.Take(), "look;hopped;");
    fox.body->PlayActionAnimation("act_greet", fox.Note("sent away"));
    fox.body->CheckStopPlacActionAnimation();
    // The second stop finds nothing left to end, so the callback is heard just once.
    fox.body->CheckStopPlacActionAnimation();
    EXPECT_EQ(fox.Take(), "sent away;");
    EXPECT_EQ(fox.Shown(), "normal_idle");

    HeardLog log{"设置动画失败：fly", "has no animation \"fly\"", "的动画 fly 不存在，直接回调"};
    fox.body->PlayActionAnimation("fly", fox.Note("done"));
    // A missing motion still calls back at once, so whoever waits for it is not held up.
    EXPECT_EQ(fox.Take(), "look;done;");
}

TEST(TumbroAnimationSystem, AnAttackKeepsItsOwnPace) {
    Fox fox;
    auto& body = *fox.body;
    body.SetAnimationSpeed(2);
    body.PlayAnimation("act_greet", false, {}, true);
    EXPECT_FLOAT_EQ(fox.Pace(), 1);
    body.PlayAnimation("act_click1", false, {}, false);
    EXPECT_FLOAT_EQ(fox.Pace(), 2);
    // The mark from the first call stays with act_greet: it keeps pace 1 although this call passes
    // false, while act_click1 took the speed of 2.
    body.PlayAnimation("act_greet", false, {}, false);
    EXPECT_FLOAT_EQ(fox.Pace(), 1);
}

TEST(TumbroAnimationSystem, AFigureMadeAnewIsHeardOnce) {
    Fox fox;
    int ends = 0;
    fox.unit->StaticObjectEvent->AddListener(StaticObjectEventName::OnAnimationEnd, {nullptr, [&](string) { ++ends; }});
    fox.body->AddEventListener({nullptr, [](Ref<AnimEventData>) {}});
    // The walk cuts off the idle, which makes one end. The count is zeroed as it is returned, so
    // each call reports its own ends.
    const auto endOne = [&] {
        fox.body->SetAnimation(0, "normal_idle", true);
        fox.body->SetAnimation(0, "normal_walk", true);
        Frame::Step(0.1f);
        return std::exchange(ends, 0);
    };
    EXPECT_EQ(endOne(), 1);
    fox.body->ReloadAnimation(Ref<SkeletonData>());
    Frame::Step(0);
    // If the reload left an old listener beside the new one, this would be 2.
    EXPECT_EQ(endOne(), 1);

    fox.unit->Enabled(false);
    fox.body->ReloadAnimation(Ref<SkeletonData>());
    Frame::Step(0);
    EXPECT_EQ(endOne(), 0);    // he is away
    fox.unit->Enabled(true);
    // Takes up the listening again after a reload that happened while he was disabled.
    fox.body->CheckRegister();
    EXPECT_EQ(endOne(), 2);    // the walk of the last look, too
}

TEST(TumbroAnimationSystem, ThingsHangOnItsBones) {
    Fox fox;
    auto bubble = fox.body->GetTargetTransform(SpineBoneName::HeadEffect);
    // Asking twice gives the same entity, not a second follower on the bone.
    EXPECT_EQ(fox.body->GetTargetTransform(SpineBoneName::HeadEffect), bubble);
    EXPECT_FALSE(fox.body->GetTargetTransform("wing"));
    EXPECT_NEAR(bubble->localPosition.y, 3, 0.1f);    // over his ears

    auto pinned = fox.body->SetOverwriteBonePoint("head", {0, 0});
    for (auto [turn, expected] : {std::pair(90.0f, 90.0f), {-90.0f, 270.0f}}) {
        pinned->entity->localRotation.z = turn;
        Frame::Step(0.1f);
        // The bone's angle is expected between 0 and 360, so a turn of -90 reads as -90 + 360 =
        // 270.
        EXPECT_FLOAT_EQ(fox.body->skAnim->skeleton->FindBone("head")->rotation, expected);
    }
    fox.body->ClearOverwriteBonePoint("head");
    // Even after clearing, and at another point, the bone gets its earlier object back.
    EXPECT_EQ(fox.body->SetOverwriteBonePoint("head", {1, 0}), pinned);
}
