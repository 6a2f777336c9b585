/*
 * Runs triggers on small scenes and steps time with Frame::Run. The first test calls off a delayed
 * switch, the second drives lists of other triggers, the third watches who enters and leaves an
 * area. Several run times lie just under or just over a delay, so a changed default shows up here.
 */
#include "ui/widgets/TriggerObject.h"
#include <gtest/gtest.h>
#include "resources/Template.h"
#include "ui/widgets/ColliderArea.h"

TEST(Triggers, TheLastWishCounts) {
    auto lamp = New<Entity>("lamp"), place = New<Entity>("place");
    auto trigger = place->AddComponent<ActiveTrigger>();
    trigger->target = lamp;
    // With show false, turning on hides the target, so an active lamp means the switch has not
    // happened yet.
    trigger->show = false;
    trigger->turnOnDelay = 2;
    trigger->TurnOn();
    Frame::Run(1);
    EXPECT_TRUE(trigger->IsTurnOn() && lamp->IsActive());
    trigger->TurnOff();
    // 1 + 2 is past the delay of 2: a wait that TurnOff had not dropped would have hidden the lamp
    // by now.
    Frame::Run(2);
    EXPECT_TRUE(lamp->IsActive() && !trigger->HasTurnOn());
    trigger->Flip();
    Frame::Run(2.1f);
    EXPECT_FALSE(lamp->IsActive());
}

TEST(Triggers, TurnOthersOnInTheirOrder) {
    auto place = New<Entity>("place");
    List<Ref<TriggerObject>> lights;
    for (int i = 0; i < 3; ++i) lights.Add(New<Entity>(Text(i), place)->AddComponent<BusyTrigger>());
    const auto lit = [&] { return Join(lights.Select([](auto& light) { return string(light->IsTurnOn() ? "1" : "0"); }), ""); };
    auto sequence = place->AddComponent<SequenceTrigger>();
    sequence->triggers = lights;
    sequence->TurnOn();
    sequence->TurnOn();    // it is on: the next step needs an end first
    EXPECT_EQ(lit(), "100");
    sequence->Finish();
    sequence->multiTurnOn = true;
    for (int i = 0; i < 3; ++i) sequence->TurnOn();
    EXPECT_EQ(lit(), "111");
    EXPECT_FALSE(sequence->CanTurnOn());

    auto all = place->AddComponent<PlayTriggers>();
    all->triggers = lights;
    all->reverse = true;
    auto wait = place->AddComponent<WaitTrigger>();
    wait->triggers = {all, nullptr};
    wait->TurnOn();
    Frame::Run(0.9f);
    EXPECT_EQ(lit(), "111");
    // 0.9 + 0.2 = 1.1: the wait, left at its default, ends between the two checks.
    Frame::Run(0.2f);
    EXPECT_EQ(lit(), "000");
}

TEST(Triggers, AnAreaKnowsWhoIsInIt) {
    auto place = New<Entity>("area");
    place->AddComponent<BoxCollider>()->isTrigger = true;
    auto area = place->AddComponent<TriggerArea3D>();
    // The filter keeps this tag out: ghost stands in the area as bear does, yet is not listed.
    area->AddFilterTag("Ghost");
    int entered = 0, left = 0;
    area->enterHandles += {nullptr, [&] { ++entered; }};
    area->exitHandles += {nullptr, [&] { ++left; }};
    const auto guest = [](const char* tag) {
        auto made = New<Entity>("guest");
        made->tag = tag;
        made->AddComponent<BoxCollider>();
        return made;
    };
    auto ghost = guest("Ghost"), bear = guest("Bear");
    Frame::Run(0.2f);
    EXPECT_EQ(area->EnterObjects(), List<Ref<Entity>>{bear});
    bear->localPosition.x = 9;
    Frame::Run(0.2f);
    EXPECT_FALSE(area->IsTriggerIn());
    bear->localPosition.x = 0;
    Frame::Run(0.2f);
    area->SetValid(false);    // hidden with somebody inside: nobody has left
    // Bear came in at the start and again after its trip to x = 9; that trip is the one exit.
    EXPECT_EQ(entered, 2);
    EXPECT_EQ(left, 1);
}
