/*
 * Plays a small .anim text on an object with one part and compares the values and the order of
 * calls. The described methods of TestShow write into `heard`, so a call that is missing, doubled
 * or out of order shows in the text.
 */
#include "figures/Animator.h"
#include "graphics/Renderer.h"
#include <gtest/gtest.h>

namespace {
struct TestShow : Component {
    void OnPlayStart() { heard += "start "; }
    void OnHit(int strength) { heard += Format("hit{0} ", strength); }
    // Starts another state from within a call, which Update has to survive.
    void Next() {
        heard += "next ";
        GetComponent<Animator>()->Play("rest");
    }
    string heard;
};
}    // namespace
DESCRIBE(TestShow, Component, OnPlayStart, OnHit, Next);

TEST(Animator, PlaysItsStates) {
    auto states = New<AnimatorStates>();
    states->Read("state intro 1\n sun pos 0:0,0,0 1:0,4,0\n sun alpha 0:0 1:1\n sun active 0:1 0.5:0 0.8:1\n @0 call "
                 "OnPlayStart\n @0.5 call OnHit 3\n @1 call Next\n"
                 "state rest 0.5 loop\n . scale 0:1 0.25:2 0.5:1\n @0.5 call OnPlayStart");
    auto object = New<Entity>("show");
    auto sun = New<Entity>("sun", object);
    auto picture = sun->AddComponent<SpriteRenderer>();
    auto show = object->AddComponent<TestShow>();
    auto animator = object->AddComponent<Animator>();
    animator->states = states;
    EXPECT_FALSE(animator->Play("nothing"));
    animator->OnEnable();
    Frame::Run(0.5f);
    // Halfway between its keys the easing gives half the way, 2 of 4.
    EXPECT_NEAR(sun->localPosition.y, 2, 0.3f);
    EXPECT_NEAR(picture->alpha, 0.5f, 0.1f);
    EXPECT_FALSE(sun->IsActive());
    EXPECT_EQ(show->heard, "start hit3 ");
    Frame::Run(1.6f);
    EXPECT_EQ(animator->StateName(), "rest");
    // About 1.1 seconds remain for "rest" after "next", enough for two rounds of 0.5.
    EXPECT_EQ(show->heard, "start hit3 next start start ");
    EXPECT_EQ(sun->localPosition.y, 4);
    animator->speed = 0.5f;
    EXPECT_TRUE(animator->Play("intro", 0, 0.6f));    // what came before stays silent
    // At half speed 0.6 seconds lead from 0.6 to 0.9, just short of the call at 1.
    Frame::Run(0.6f);
    EXPECT_EQ(show->heard, "start hit3 next start start ");
    Frame::Run(0.4f);
    EXPECT_EQ(show->heard, "start hit3 next start start next ");
}
