/*
 * Checks the rules of bite, bait and line tension as plain calculations, without a scene. Tables
 * go through fish sizes and hook states, and each row holds the results of several calls on the
 * same input. The tension test keeps one line through a row of pulls and rests, so its steps
 * depend on their order.
 */
#include "fishing/rod/HookRules.h"
#include "config/fishing/FishCfg.h"
#include "fishing/rod/LineTension.h"

TEST(Hook, AFishTakesABaitEatsItOrAttacksWhatHangsThere) {
    using enum HookState;
    constexpr auto Tiny = FishType::Small, Middle = FishType::Medium, Big = FishType::Large, Giant = FishType::Huge;
    constexpr auto Takes = FishBite::Takes, Eats = FishBite::EatsAndFlees, Attacks = FishBite::Attacks, Nothing = FishBite::None;
    // bite is the plain result, ifProtected the one with isProtected set, and ifStrict the one
    // with ignoreBait set.
    struct Case {
        FishType fish;
        HookState hook;
        FishBite bite, ifProtected, ifStrict;
    };
    // The edges lie one size apart. A middle fish takes SmallBait but eats BasicBait, and a
    // protected hook turns a tiny fish away from MediumBait but not from SmallBait. Attacks stays
    // the same in all three columns, because a hooked fish is dealt with before the bait options.
    for (auto& [size, hook, bite, ifProtected, ifStrict] :
        std::vector<Case>{{Tiny, BasicBait, Takes, Takes, Takes}, {Tiny, SmallBait, Takes, Takes, Nothing},
            {Tiny, MediumBait, Takes, Nothing, Nothing}, {Middle, BasicBait, Eats, Eats, Nothing},
            {Middle, SmallBait, Takes, Takes, Takes}, {Middle, LargeBait, Takes, Nothing, Nothing},
            {Big, SmallBait, Eats, Eats, Nothing}, {Big, MediumBait, Takes, Takes, Takes},
            {Big, HugeBait, Takes, Nothing, Nothing}, {Giant, MediumBait, Eats, Eats, Nothing},
            {Giant, LargeBait, Takes, Takes, Takes}, {Giant, HugeBait, Takes, Takes, Takes},
            {Giant, None, Nothing, Nothing, Nothing}, {Giant, Empty, Nothing, Nothing, Nothing},
            {Giant, DeadSmall, Nothing, Nothing, Nothing}, {Big, Medium, Attacks, Attacks, Attacks},
            {Middle, Medium, Nothing, Nothing, Nothing}, {Tiny, Medium, Nothing, Nothing, Nothing}}) {
        FishUnitVO fish, prey;
        fish.FishType = size;
        fish.IsAggressive = true;
        // The prey is handed over in every row, even with bait or an empty hook, where it must
        // make no difference. Big is larger than Middle and attacks, while an equal size does not.
        prey.FishType = Middle;
        const string where = NameOf(size) + " at " + NameOf(hook);
        EXPECT_EQ(BiteOf(fish, hook, &prey, false, false), bite) << where;
        EXPECT_EQ(BiteOf(fish, hook, &prey, false, true), ifProtected) << where;
        EXPECT_EQ(BiteOf(fish, hook, &prey, true, false), ifStrict) << where;
        fish.IsAggressive = false;
        EXPECT_NE(BiteOf(fish, hook, &prey, false, false), Attacks) << where;
    }
}

TEST(Hook, WhatHangsThereBecomesBait) {
    using enum HookState;
    struct Case {
        HookState hook, bait, larger, smaller, dead;
    };
    // The rows also cover states a function leaves alone: Large and Huge stay as they are in
    // AsBait, and Smaller does not touch fish, alive or dead.
    for (auto& [hook, bait, larger, smaller, dead] :
        std::vector<Case>{{None, BasicBait, None, None, None}, {Empty, BasicBait, Empty, Empty, Empty},
            {Small, SmallBait, MediumBait, Small, DeadSmall}, {Medium, MediumBait, LargeBait, Medium, DeadMedium},
            {Large, Large, HugeBait, Large, DeadLarge}, {Huge, Huge, Huge, Huge, DeadHuge},
            {BasicBait, BasicBait, SmallBait, BasicBait, BasicBait}, {SmallBait, SmallBait, MediumBait, BasicBait, SmallBait},
            {MediumBait, MediumBait, LargeBait, SmallBait, MediumBait}, {LargeBait, LargeBait, HugeBait, MediumBait, LargeBait},
            {HugeBait, HugeBait, HugeBait, LargeBait, HugeBait}, {DeadSmall, SmallBait, MediumBait, DeadSmall, DeadSmall},
            {DeadMedium, MediumBait, LargeBait, DeadMedium, DeadMedium}, {DeadLarge, LargeBait, HugeBait, DeadLarge, DeadLarge},
            {DeadHuge, DeadHuge, DeadHuge, DeadHuge, DeadHuge}}) {
        EXPECT_EQ(AsBait(hook), bait) << NameOf(hook);
        EXPECT_EQ(Larger(hook), larger) << NameOf(hook);
        EXPECT_EQ(Smaller(hook), smaller) << NameOf(hook);
        EXPECT_EQ(Dead(hook), dead) << NameOf(hook);
    }
    EXPECT_EQ(Holding(FishType::Small), Small);
    EXPECT_EQ(Holding(FishType::Huge), Huge);
}

TEST(Hook, ALineIsTightAfterALongPullAndRestsWhenHeLetsGo) {
    LineTension line;
    // 2.6 * 26 / 70 is 0.97 and holds. A tenth of a second more gives 1.003 and breaks.
    EXPECT_FALSE(line.Pull(2.6, 26, 70));    // a puffer fights
    EXPECT_TRUE(line.Pull(2.7, 26, 70));
    // 0.5 * 2 / 10 is 0.1. The new pull replaces the old tension and does not add to it.
    EXPECT_FALSE(line.Pull(0.5, 2, 10));    // a new pull, and it is calm
    EXPECT_NEAR(line.percent, 0.1f, 1e-5f);
    line.percent = 0.3f;
    line.Rest(1, 0.2f);
    EXPECT_NEAR(line.percent, 0.1f, 1e-5f);
    // 0.1 less 0.2 would be below zero, so the tension stops at exactly 0.
    line.Rest(1, 0.2f);
    EXPECT_EQ(line.percent, 0);
    // Zero over zero would be NaN, so a line of no strength has to count as broken.
    EXPECT_TRUE(line.Pull(0, 0, 0));    // there is no line
    EXPECT_TRUE(std::isfinite(line.percent));
}
