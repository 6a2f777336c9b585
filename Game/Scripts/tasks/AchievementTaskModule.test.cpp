/*
 * Plays the harvest achievements through two runs on two different days. The first run completes
 * steps and checks their dates and successors; the second makes sure that an old date survives and
 * that a collected reward does not undo the completion. A separate test covers resetting the
 * progress kept by the platform.
 */
#include <gtest/gtest.h>
#include "config/tasks/AchievementCfg.h"
#include "frame/SocialManager.h"
#include "frame/Visitor.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TimeModule.h"
#include "tasks/AchievementModule.h"
#include "tasks/AchievementTaskModule.h"

namespace {
struct Album : testing::Test, ModuleControl {
    static void Harvest(int all) {
        // The number is the total so far, not an addition, and is set before the event so that the
        // tasks are checked against it.
        GameStatisticsModule->SetNumber(GameStatisticsKey::Harvest, "1101", all);
        AchievementTaskModule->TriggerTaskEvent(TaskEventType::Harvest, {"1101", EventActionType::Complete});
    }
    static void Today(int day) { TimeModule->SetOverwriteTime(DateTime(2026, 5, day, 10)); }
};
}

TEST_F(Album, PlatformsKnowItsStamps) {
    const string id = AchievementCfg::Instance()->ConfigList()[0]->AchievementId;
    // Gives the reset something to clear.
    Visitor::Social()->SetAchieveProgress(id, 40);
    Visitor::Social()->ResetAllAchievement();
    EXPECT_EQ(Visitor::Social()->GetAchieveProgress(id), 0);
}

TEST_F(Album, EachStepIsDatedOnceAndTheNextOneBegins) {
    Today(1);
    AchievementTaskModule->Init();
    EXPECT_EQ(AchievementTaskModule->GetRunningTaskEventByTagId("Farm"), "ATFarm1");
    Harvest(20);
    EXPECT_EQ(AchievementModule->GetAchievementTime("ATFarm1"), "26-05-01");
    EXPECT_EQ(AchievementTaskModule->GetRunningTaskEventByTagId("Farm"), "ATFarm2");    // the first one's reward still waits
    Harvest(200);                                                                       // and with the same ear the wheat's
    for (auto& id : {"ATFarm2", "ATWheat1"}) EXPECT_EQ(AchievementModule->GetAchievementTime(id), "26-05-01") << id;

    // On another day a second dating would show, as "26-05-02".
    Today(2);
    Frame::Step();
    // This forgets what was announced, so at 201 only the stored date keeps ATFarm1 from being
    // dated again.
    AchievementTaskModule->OnPlayerLeft();    // another run
    AchievementTaskModule->Init();
    Harvest(201);
    EXPECT_EQ(AchievementModule->GetAchievementTime("ATFarm1"), "26-05-01");
    AchievementTaskModule->CollectTaskEventReward("ATFarm1");
    EXPECT_EQ(AchievementModule->GetAllCompletedAchievements(), (List<string>{"ATFarm1", "ATFarm2", "ATWheat1"}));
    EXPECT_GT(AchievementTaskModule->GetAchievementProgressByTagGroupId("Land"), 0);
    // An unknown group has no tasks and so takes the way that avoids dividing by zero.
    EXPECT_EQ(AchievementTaskModule->GetAchievementProgressByTagGroupId("nowhere"), 0);
}
