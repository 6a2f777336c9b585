#include "town/links/TaskClickTips.h"
#include "Tests/Town.h"
#include "progress/ObjectStateModule.h"

TEST(TaskClickTips, ComeBackWhenNobodyTellsThatTheWayIsFree) {
    ModuleControl::ObjectStateModule->Mark(StateMarkId::StartGameBehavior);          // nobody talks
    Town::Enter();
    for (const Ref<BaseTaskClickTips>& tips : List<Ref<BaseTaskClickTips>>{FindInScene<SceneBuildClickTips>(), FindInScene<SceneUnitClickTips>(), FindInScene<NextStepTips>()}) {
        ModuleControl::SceneBuildModule->isFriendMode = true;
        tips->UpdateIsActive();
        EXPECT_FALSE(tips->parent->IsActive());
        ModuleControl::SceneBuildModule->isFriendMode = false;
        Frame::Run(0.1f);
        EXPECT_TRUE(tips->parent->IsActive());
    }
}
