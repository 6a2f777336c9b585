/*
 * Checks two visible effects on the farm: the crop's update moves the lesson's arrow only while
 * that lesson runs, and the helper's basket disappears when a story begins.
 */
#include "town/links/SceneBuildLinkObject_Farm.h"
#include "Tests/Town.h"
#include "tasks/TaskModule.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkFarmNPC.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/PlayModule.h"

TEST(FarmCrop, MovesTheArrowOfTheFirstLesson) {
    auto& tasks = ModuleControl::TaskModule;
    auto crop = New<Entity>("crop")->AddComponent<SceneBuildLinkObject_Farm>();
    crop->completeShow = New<Entity>("ripe", crop->entity);
    crop->unCompleteShow = New<Entity>("green", crop->entity);
    // OnUpdateState returns early without a field or a ripe picture, so both must exist before the
    // event can be posted.
    crop->ownerCellObject = New<Entity>("field")->AddComponent<CellObject>();
    int moves = 0;
    tasks->TaskEvent->AddListener(TaskEventName::ChangeTipsPointFarm, {nullptr, [&moves] { ++moves; }});
    crop->OnUpdateState();
    // The lesson is not running yet, so this update posts nothing.
    EXPECT_EQ(moves, 0);
    tasks->StartTaskEvent("EGuide_Farm_1", false, false);
    crop->OnUpdateState();
    EXPECT_EQ(moves, 1);
}

TEST(FarmHelper, LeavesNoBasketBehindWhenHeMakesWay) {
    Town::Load();
    const auto helper = ModuleControl::SceneBuildLinkModule->farmNPCLinkObject;
    ASSERT_TRUE(helper);
    helper->WorkPropShow();
    EXPECT_TRUE(helper->propAniObject->IsActive());
    // The basket was seen to be active just before, so story mode is what hides it.
    ModuleControl::PlayModule->SetStoryMode(true);
    EXPECT_FALSE(helper->propAniObject->IsActive());
}
