/*
 * Runs lessons, page windows, fishing steps and injects against small tables written into each
 * test, and checks the states and side effects they leave. The fixture fills a four-step lesson T
 * that most cases share; the last two cases fill further tables of their own. A lesson's progress
 * is read back as one number: 0 before it begins, 1 to 4 while it runs, 5 once it is over.
 */
#include <gtest/gtest.h>
#include "config/progress/TutorialCfg.h"
#include "config/settings/InjectCfg.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/TutorialPages.h"
#include "progress/tutorial/TutorialStateTips.h"
#include "scene/injects/BaseInject.h"
#include "sound/PlayAudio.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "units/StaticObject.h"

namespace {
// GoogleTest builds a new fixture for each test, so these tables are filled again before every
// case.
struct Lessons : testing::Test, ModuleControl {
    Lessons() {
        // T_2 and T_4 both have IsStep set, and the tests expect different things of them: T_2 is
        // passed over on the way from 1 to 3, while T_4 is shown because it is the last. T_3 alone
        // names a trigger, Hook.
        FillTable<TutorialCfg>("TutorialId,Description,Index,Npc,ResetOnBroken,TutorialBaseId,TriggerType,UnlockButton,"
                               "PageWindowId,IsStep,NotToNext\n"
                               "T_1,a,1,,,T,,,,,\nT_2,b,2,,,T,,Bell,,1,\nT_3,c,3,,,T,Hook,Horn,,,\nT_4,d,4,,,T,,,,1,\n");
        // ResetOnBroken and PauseTime are both 1 for T; the clock test needs both of them.
        FillTable<TutorialResetCfg>("TutorialId,TutorialName,ResetOnBroken,PauseTime,UnSkippable,ForbidAutoHideUI\nT,t,1,1,,\n");
    }
    int At(const string& id = "T") { return TutorialModule->GetTutorialIndex(id); }
};
}    // namespace

TEST_F(Lessons, GoStepByStepToTheirEnd) {
    int ends = 0;
    TutorialModule->StartTutorial("T");
    TutorialModule->StartTutorial("T");    // a second touch begins nothing
    EXPECT_EQ(At(), 1);
    // From 1 this lands on 3, so Horn of T_3 is unlocked while Bell of the passed-over T_2 stays
    // locked.
    TutorialModule->TriggerTutorial("T", "Hook");
    EXPECT_EQ(At(), 3) << "the second step is passed over";
    EXPECT_TRUE(ObjectStateModule->IsUnlock("Horn"));
    EXPECT_FALSE(ObjectStateModule->IsUnlock("Bell"));
    // The listener leaves callBackOnFinished at false, yet the skip below still calls it.
    TutorialModule->ShowTutorial("T", false, {nullptr, [&ends] { ++ends; }});
    EXPECT_EQ(At(), 4) << "the last one is always shown";
    EXPECT_EQ(TutorialModule->GetRunningTutorials(), List<string>{"T"});
    TutorialModule->SkipTutorial("T");
    // A second skip must neither call the listener again nor push the index beyond 5.
    TutorialModule->SkipTutorial("T");
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(At(), 5);
    TutorialModule->ShowTutorial("T");
    EXPECT_EQ(At(), 5);
}

TEST_F(Lessons, TellTheirEndToWhoeverWaits) {
    int ends = 0;
    // Here callBackOnFinished is true, so the listener is told when the lesson runs out by itself:
    // 1, 3, 4, then 5.
    TutorialModule->ShowTutorial("T", false, {nullptr, [&ends] { ++ends; }}, true);
    TutorialModule->TriggerTutorial("T", "Hook");
    EXPECT_EQ(At(), 3);
    TutorialModule->TriggerTutorial("T", "Hook");    // the last step waits for nothing
    EXPECT_EQ(At(), 4);
    EXPECT_EQ(ends, 0);
    // The listener given with the first call must outlive later calls that bring none. The call
    // after this one finds the lesson over and must not report it twice.
    TutorialModule->ShowTutorial("T");    // the player has tapped the last one away, and passed no listener
    TutorialModule->ShowTutorial("T");
    EXPECT_EQ(ends, 1);
}

TEST_F(Lessons, StopTheClockOnlyWhileTheyAreSeen) {
    // Step 3 stands for a session that broke off; Init takes it back to 1, not to 0, so the lesson
    // is running again.
    ObjectStateModule->ChangeState("T", 3);    // thrown out in the middle
    TutorialModule->Init();
    EXPECT_EQ(At(), 1);
    EXPECT_EQ(Frame::timeScale, 1) << "nothing would ripen, nothing be saved";
    TutorialModule->SetOnScreen("T", true);
    EXPECT_EQ(Frame::timeScale, 0);
    TutorialModule->SetOnScreen("T", false);    // a window lies over it
    EXPECT_EQ(Frame::timeScale, 1);
    TutorialModule->SetOnScreen("T", true);
    // The lesson is still on the screen here, so leaving has to give the clock back by itself.
    TutorialModule->OnPlayerLeft();
    EXPECT_EQ(Frame::timeScale, 1);
    // The clock already stands when the lesson appears, so hiding the lesson must leave it
    // standing.
    TimeModule->PauseTime();    // somebody else's pause is his
    TutorialModule->SetOnScreen("T", true);
    TutorialModule->SetOnScreen("T", false);
    EXPECT_EQ(Frame::timeScale, 0);
}

TEST_F(Lessons, GoOnWhenTheirPageOfHelpIsClosed) {
    TutorialModule->ShowTutorial("T");
    TutorialModule->OpenWindowInTutorial("T", "Rest");
    EXPECT_EQ(At(), 1);
    EXPECT_TRUE(TutorialModule->IsPageWindowUnlocked("Rest"));
    TutorialPageWindow::Instance()->Control()->OnClickConfirm();
    Frame::Run(1);
    // Closing the page leads to 3 although T_3 names the trigger Hook: a trigger does not hold
    // back this way of going on.
    EXPECT_EQ(At(), 3);
}

TEST_F(Lessons, StepsOfTheFishingWindowsBelongToTheirStates) {
    // The first two rows belong to one state although their ids end differently; Fishing_X must
    // not be counted with them.
    FillTable<FishingTutorialCfg>("TutorialId,TutorialName,StepIndex,StepName,StepDescription,UnlockButton,DelayStep,NPCAvatar\n"
                                  "Fishing_Check_Rod_Quest,,0,A,,,,\nFishing_Check_Rod_2,,1,B,,Reel,1,\nFishing_X,,0,A,,,,\n");
    const string rod = "Tutorial_Fishing_Check_Rod";
    EXPECT_EQ(FishingTutorialCfg::Instance()->FindEqualsStateIdVOs(rod).Count(), 2);
    EXPECT_EQ(FishingTutorialCfg::Instance()->FindEqualsIndexVO(rod, 1)->StepName, "B");
    TutorialModule->ShowNextTutorial(rod, 3);    // it is not there
    EXPECT_EQ(At(rod), 0);
    TutorialModule->ShowNextTutorial(rod, 0);
    // StepIndex counts from 0 and the state from 1, so showing step 0 leaves the state at 1.
    EXPECT_EQ(At(rod), 1);
    EXPECT_TRUE(ObjectStateModule->IsUnlock("Reel"));
    TutorialModule->RunningDelayStep(rod, 1);
    EXPECT_EQ(At(rod), 2);
    TutorialModule->ResetTutorial(rod);
    // A reset takes back the unlocked button along with the progress.
    EXPECT_EQ(At(rod), 0);
    EXPECT_FALSE(ObjectStateModule->IsUnlock("Reel"));
}

TEST_F(Lessons, AnInjectEndsOnceAndIsUsedAgain) {
    // Both rows name the same FileName, which lets the second shot take the object that the first
    // has given back.
    FillTable<InjectCfg>("InjectId,Note,InjectType,FileName,ShootAudioId,InjectFollowType,InjectRotateWithDirType,SpeedX,SpeedY,"
                         "SpeedZ,DeadType,DeadParam,LinkAnimationEnd,OffsetZ,NextFrameShoot\n"
                         "Far,,1,ClickEffect_Scene,,,1,2,,,2,3,,,\nBrief,,1,ClickEffect_Scene,Effect_Coins,,,,,,1,0.1,,,\n");
    auto owner = New<Entity>("thrower")->AddComponent<StaticObject>();
    auto inject = InjectCreaterUtil::Instance()->ShootInject("Brief", owner, {5, 0, 0});
    EXPECT_EQ(FindAllInScene<PlayAudio>().Count(), 1);
    // The two runs lie on either side of the 0.1 in Brief's row: after 0.05 it still flies, after
    // 0.25 in all it is gone.
    Frame::Run(0.05f);
    EXPECT_TRUE(inject->entity->IsActive());
    Frame::Run(0.2f);
    EXPECT_FALSE(inject->entity->IsActive());
    auto second = InjectCreaterUtil::Instance()->ShootInject("Far", owner, {0, 0, 0}, {9, 0, 0}, nullptr);
    EXPECT_EQ(second, inject);
    // The reused object must not bring along a changed scale.
    EXPECT_EQ(second->entity->localScale.x, 1);
    owner->ClearInjects();
    // Clearing again with nothing left in flight must do no harm.
    owner->ClearInjects();
    EXPECT_FALSE(second->entity->IsActive());
}
