/*
 * Checks in a running town that click tips come back by themselves: after friend mode ends, and,
 * for a tip tied to a building, after that building has been recycled and another of its kind
 * placed.
 */
#include "town/links/TaskClickTips.h"
#include "Tests/Town.h"
#include "progress/ObjectStateModule.h"
#include "tasks/TaskModule.h"
#include "town/grid/CellObject.h"

TEST(TaskClickTips, ComeBackWhenNobodyTellsThatTheWayIsFree) {
    ModuleControl::ObjectStateModule->Mark(StateMarkId::StartGameBehavior);    // nobody talks
    Town::Enter();
    for (const Ref<BaseTaskClickTips>& tips : List<Ref<BaseTaskClickTips>>{
             FindInScene<SceneBuildClickTips>(), FindInScene<SceneUnitClickTips>(), FindInScene<NextStepTips>()}) {
        // UpdateIsActive is called by hand only to hide the tips. Their return has to come from
        // the frames of the next 0.1 s, with no call or event to help.
        ModuleControl::SceneBuildModule->isFriendMode = true;
        tips->UpdateIsActive();
        EXPECT_FALSE(tips->parent->IsActive());
        ModuleControl::SceneBuildModule->isFriendMode = false;
        Frame::Run(0.1f);
        EXPECT_TRUE(tips->parent->IsActive());
    }
}

TEST(TaskClickTips, GoWithTheBuildingIntoTheStoreAndBack) {
    constexpr const char *House = "1119", *Task = "M423";
    ModuleControl::ObjectStateModule->Mark(StateMarkId::StartGameBehavior);
    Town::Enter();
    auto& town = ModuleControl::SceneBuildModule;
    const auto place = [&](Point2D cell) {
        const auto house = town->CreateDynamicCellObject(House, "", cell, "");
        town->AddSceneCellObject(house);
        return house;
    };
    const auto tips = FindInScene<SceneBuildClickTips>();
    // The building stands before the task starts, so its tip is expected at once, without a frame
    // in between.
    const auto first = place({58, 32});
    ModuleControl::TaskModule->StartTaskEvent(Task, false, false);
    ASSERT_TRUE(tips->_buildingClickTips.Get(Task));
    // The task is not ended here, so the tip can only go because its building has gone.
    town->RecycleCellObject(first, false);
    Frame::Run(0.1f);
    EXPECT_FALSE(tips->_buildingClickTips.Get(Task));
    const auto second = place({50, 32});
    Frame::Run(0.1f);
    ASSERT_TRUE(tips->_buildingClickTips.Get(Task));
    EXPECT_EQ(tips->_buildingClickTips.Get(Task)->GetLinkBuilding(), second);
    EXPECT_NEAR(tips->_buildingClickTips.Get(Task)->entity->Position().x, second->entity->Position().x, 3);
}
