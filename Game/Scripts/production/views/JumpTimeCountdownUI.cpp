#include "production/views/JumpTimeCountdownUI.h"
#include "config/tasks/TaskEventCfg.h"
#include "items/ItemModule.h"
#include "items/JumpTimeWindow.h"
#include "items/RequiredItemWindow.h"
#include "localization/LocalizationManager.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "tasks/TaskModule.h"
#include "ui/TopMiddleMessage.h"
#include "views/AudioModule.h"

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
    if (!TimeModule->isJumpTimeTipsShow) return OnJumpCheck();
    auto param = New<JumpTimeWindowParam>();
    param->OnClickJump = {this, &JumpTimeCountdownUI::OnJumpCheck};
    param->jumpTarget = linkJumpTipsPoint->targetId;
    param->jumpStepType = linkJumpTipsPoint->jumpStepType;
    param->remainderTime = remainderTime;
    param->remainderTimeMax = remainderTimeMax;
    JumpTimeWindow::Instance()->Show(param);
}

void JumpTimeCountdownUI::OnJumpCheck() {
    Log("OnJumpCheck");
    const float banked = SLGModule->GetItemFloatValue(ItemId::JumpTime);
    if (remainderTime > banked && !SLGModule->UnlimitedJumpTime()) {
        if (!ObjectStateModule->IsUnlock(UnlockId::ShopingButton))
            return TopMiddleMessage::Show(LocalizationManager::Instance()->CheckLocalization("道具不足", "UI_JumpTimeCountdownUI_NotEnough"));
        auto data = New<RequiredItemOpenData>();
        data->needProp = {ItemCount::Of(ItemId::JumpTime, std::max(ItemModule->ItemTimeToItemCount(ItemId::JumpTime, jumpNeedItemCount - banked), 1))};
        data->needTime = jumpNeedItemCount;
        data->triggerBuyAllOrOnlyOne = {this, &JumpTimeCountdownUI::OnClickJump};
        return RequiredItemWindow::Instance()->Show(data);
    }
    remainderTime = 0;
    if (!SLGModule->UnlimitedJumpTime()) ItemModule->CostItemTime(ItemId::JumpTime, jumpNeedItemCount);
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
