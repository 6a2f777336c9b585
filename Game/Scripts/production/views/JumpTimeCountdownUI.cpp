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
    jumpNeedItemCount = remainderTime;
}

void JumpTimeCountdownUI::OnClickJump() {
    if (remainderTime <= 0 || SecondTap::Is()) return;       // done, or paid already
    if (!TimeModule->isJumpTimeTipsShow) return OnJumpCheck();
    auto param = New<JumpTimeWindowParam>();
    param->OnClickJump = {this, [this](float shown) {        // the panel below has not counted on
        SetTimeRemainderTime(shown);
        OnJumpCheck();
    }};
    param->jumpTarget = linkJumpTipsPoint->targetId;
    param->jumpStepType = linkJumpTipsPoint->jumpStepType;
    param->remainderTime = remainderTime;
    param->remainderTimeMax = remainderTimeMax;
    JumpTimeWindow::Instance()->Show(param);
}

void JumpTimeCountdownUI::OnJumpCheck() {
    Log("OnJumpCheck");
    if (remainderTime <= 0) return;
    const double end = TimeModule->GetOrderTime() + remainderTime;
    const Action<> again{this, [this, end, asked = remainderTime] {          // he has been shopping, and the hidden panel has not counted on
        if (remainderTime == asked) SetTimeRemainderTime(std::max(end - TimeModule->GetOrderTime(), 0.0));
        OnClickJump();
    }};
    if (!SLGModule->UnlimitedJumpTime() && !ItemModule->PayTime(jumpNeedItemCount, again)) return;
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
    const string mark = NameOf(linkJumpTipsPoint->jumpStepType);
    const bool hasMark = mark == FirstSpeedUpType::Build || mark == FirstSpeedUpType::Production || mark == FirstSpeedUpType::Expand || mark == FirstSpeedUpType::Shipyard;
    if (hasMark && !ObjectStateModule->HasMark(mark)) ObjectStateModule->Mark(mark);
}
