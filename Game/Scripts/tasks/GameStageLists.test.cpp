/*
 * Builds two lists from markup and checks what their rows show. The first test covers the icon,
 * the button and the alert of a target whose building is missing; the second covers a reward label
 * that changes with the player's items.
 */
#include "tasks/GameStageLists.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "resources/Template.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "ui/widgets/RewardSelectUI.h"
#include <gtest/gtest.h>

TEST(GameStageLists, AGoalSaysWhyItsBuildingIsNotThere) {
    auto list = ShowControls(
        R"(<obj><GameStageTargetUI/><obj name="parent"/><proto><obj name="template"><Image/><Button target="."/><GameStageTargetItemUI buttonUI="."/>
        <body name="target"/><body name="desc"/><obj name="completionIcon"/><obj name="button"/></obj></proto></obj>)")
                    ->GetComponent<GameStageTargetUI>();
    // One entry for each flag: goals[0] is open and goals[1] is complete, so they must show
    // opposite controls.
    list->OpenEach(List<bool>{false, true}, [](bool isComplete, const Ref<GameStageTargetData>& entry) {
        entry->targetId = "3018";
        entry->target = "小屋";
        entry->isComplete = isComplete;
    });
    const auto goals = list->GetListAT();
    EXPECT_EQ(goals[0]->target->CurrentText(), "小屋");
    EXPECT_TRUE(goals[0]->button->IsActive() && !goals[0]->completionIcon->IsActive());
    EXPECT_TRUE(!goals[1]->button->IsActive() && goals[1]->completionIcon->IsActive());
    goals[0]->JumpToBuildingObject();    // it opens at level 7
    // The name in the alert comes from the building table, which is why it is longer than the
    // target text set above.
    EXPECT_TRUE(AlertWindow::Instance()->Asset()->FindComponents<LocalizationLabel>().Any(
        [](auto& label) { return label->CurrentText() == "公会小屋建筑7级后解锁"; }));
}

TEST(Rewards, FollowWhatThePlayerHasWhereTheTemplateSaysSo) {
    auto list = ShowControls(
        R"(<obj><RewardSelectUI/><obj name="parent"/><proto><obj name="template"><Image/><Button/><RewardSelectItemUI_AndItemName buttonUI="." needCheckCount="true"/>
        <body name="textUI"/><body name="itemNameLabel"/></obj></proto></obj>)")
                    ->GetComponent<RewardSelectUI>();
    list->Show({ItemCount::Of("1101", 3)});
    const auto entry = As<RewardSelectItemUI_AndItemName>(list->GetListAT()[0]);
    EXPECT_EQ(entry->textUI->CurrentText(), "3");
    EXPECT_EQ(entry->itemNameLabel->CurrentText(), "小麦");
    // Another item must leave the label alone.
    ModuleControl::ItemModule->AddItem("1102", 1);
    EXPECT_EQ(entry->textUI->CurrentText(), "3");
    // Now the label shows the 2 just added, neither the 3 of the reward nor a sum of 5.
    ModuleControl::ItemModule->AddItem("1101", 2);
    EXPECT_EQ(entry->textUI->CurrentText(), "2");
}
