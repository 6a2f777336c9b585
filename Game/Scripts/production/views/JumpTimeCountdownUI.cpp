/*
 * Lets the player pay to end a running countdown at once. A press enters OnClickJump, which opens
 * a confirm window or goes straight to OnJumpCheck; there the time is charged, the panel's
 * jumpEvent runs, and tasks and first-use marks are told. SetJumpTips has to come first, since all
 * of these read the target from linkJumpTipsPoint.
 */
#include "production/views/JumpTimeCountdownUI.h"
#include "config/tasks/TaskEventCfg.h"
#include "items/ItemModule.h"
#include "items/JumpTimeWindow.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/SecondTap.h"

DESCRIBE(JumpTimeCountdownUI, TimeCountdownUI, (jumpEvent), (tipsPoint), OnClickJump);

void LinkJumpTipsPoint::UpdateTipsPoint() {
    if (tipsPoint) tipsPoint->SetActive(TaskModule->HasRunningJumpStep(jumpStepType, targetId));
}

void JumpTimeCountdownUI::SetJumpTips(JumpStepType jumpStepType, const string& targetId, float most) {
    remainderTimeMax = most;
    linkJumpTipsPoint->tipsPoint = tipsPoint;
    linkJumpTipsPoint->targetId = targetId;
    linkJumpTipsPoint->jumpStepType = jumpStepType;
    linkJumpTipsPoint->UpdateTipsPoint();
}
void JumpTimeCountdownUI::OnUpdateShowData() {
    TimeCountdownUI::OnUpdateShowData();
    // The price is the remaining time itself: with 90 left, PayTime is asked for 90.
    jumpNeedItemCount = remainderTime;
}

void JumpTimeCountdownUI::OnClickJump() {
    if (SecondTap::Is()) return;    // paid already
    AskOwner();
    if (remainderTime <= 0) return;
    if (!TimeModule->isJumpTimeTipsShow) return OnJumpCheck();
    auto param = New<JumpTimeWindowParam>();
    param->OnClickJump = {this, &JumpTimeCountdownUI::OnJumpCheck};
    param->panel = Weak(this);
    param->jumpTarget = linkJumpTipsPoint->targetId;
    param->jumpStepType = linkJumpTipsPoint->jumpStepType;
    JumpTimeWindow::Instance()->Show(param);
}

void JumpTimeCountdownUI::OnJumpCheck() {
    Log("OnJumpCheck");
    // The confirm window may have stood open for a while, so the remaining time is tested again
    // before anything is charged.
    AskOwner();
    if (remainderTime <= 0) return;
    if (!SLGModule->UnlimitedJumpTime() && !ItemModule->PayTime(jumpNeedItemCount, {this, &JumpTimeCountdownUI::OnClickJump}))
        return;
    // Reached only when the time is paid for or unlimited; after a refused payment the countdown
    // stays as it was.
    remainderTime = 0;
    SecondTap::Expect();
    jumpEvent.Execute();
    OnTriggerJumpTime();
    TaskModule->TriggerTaskEvent(TaskEventType::JumpStep, {int(linkJumpTipsPoint->jumpStepType), linkJumpTipsPoint->targetId});
    AudioModule->PlayEffect("Effect_Accelerate");
    TopMiddleMessage::Show("加速成功！");
    MarkFirstSpeedUp();
}

void JumpTimeCountdownUI::MarkFirstSpeedUp() {
    // The name of the step type doubles as the mark, so only the four kinds compared below ever
    // leave one.
    const string mark = NameOf(linkJumpTipsPoint->jumpStepType);
    const bool hasMark = mark == FirstSpeedUpType::Build || mark == FirstSpeedUpType::Production ||
                         mark == FirstSpeedUpType::Expand || mark == FirstSpeedUpType::Shipyard;
    if (hasMark && !ObjectStateModule->HasMark(mark)) ObjectStateModule->Mark(mark);
}
