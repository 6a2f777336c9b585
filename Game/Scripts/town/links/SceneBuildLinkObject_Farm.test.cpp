#include "town/links/SceneBuildLinkObject_Farm.h"
#include <gtest/gtest.h>
#include "tasks/TaskModule.h"
#include "town/grid/CellObject.h"

TEST(FarmCrop, MovesTheArrowOfTheFirstLesson) {
    auto& tasks = ModuleControl::TaskModule;
    auto crop = New<Entity>("crop")->AddComponent<SceneBuildLinkObject_Farm>();
    crop->completeShow = New<Entity>("ripe", crop->entity);
    crop->unCompleteShow = New<Entity>("green", crop->entity);
    crop->ownerCellObject = New<Entity>("field")->AddComponent<CellObject>();
    int moves = 0;
    tasks->TaskEvent->AddListener(TaskEventName::ChangeTipsPointFarm, {nullptr, [&moves] { ++moves; }});
    crop->OnUpdateState();
    EXPECT_EQ(moves, 0);
    tasks->StartTaskEvent("EGuide_Farm_1", false, false);
    crop->OnUpdateState();
    EXPECT_EQ(moves, 1);
}
