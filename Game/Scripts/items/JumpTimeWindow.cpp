#include "items/JumpTimeWindow.h"
#include "config/tasks/TaskEventCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "production/SLGModule.h"
#include "progress/TimeModule.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "util/FloatEx.h"

DESCRIBE(JumpTimeUI, JumpTimeCountdownUI, (jumpTimeFillImage), itemRemainderTimeLabel, jumpTargetLabel, jumpToggle, OnClickJumpByWindow, OnClickClose);
DESCRIBE(JumpTimeWindow, BaseGamePopupWindow);

static string TimeText(float seconds) {
    const auto word = [](const char* otherwise, const char* key) { return LocalizationManager::Instance()->CheckLocalization(otherwise, key); };
    return FloatEx::GetTimeStringAuto(seconds, word("天", "UI_TimeShow_Day"), word("时", "UI_TimeShow_Hour"), word("分", "UI_TimeShow_Minute"), word("秒", "UI_TimeShow_Second"));
}

void JumpTimeUI::SetJumpTips(Ref<JumpTimeWindowParam> param) {
    checkActionEnd = param->OnClickJump;
    clickedJump = false;
    jumpToggle->isOn = false;
    JumpTimeCountdownUI::SetJumpTips(param->jumpStepType, param->jumpTarget, param->remainderTimeMax);
    SetTimeRemainderTime(param->remainderTime);
    static const char* words[] = {"", "建造", "生产", "扩建", "造船"};
    jumpTargetLabel->ChangeText(string(words[std::clamp(int(param->jumpStepType), 0, 4)]) + "加速");
}
void JumpTimeUI::UpdateRemainTime() {
    const float held = SLGModule->GetItemFloatValue(ItemId::JumpTime);
    itemRemainderTimeLabel->ChangeText(held > 0 ? Format("<color={0}>{1}</color>/{2}", held < remainderTime ? "#B5363A" : "#2C7640", TimeText(remainderTime), TimeText(held)) : string("无剩余"));
}
void JumpTimeUI::OnUpdateShowData() {
    JumpTimeCountdownUI::OnUpdateShowData();
    if (jumpTimeFillImage && remainderTimeMax > 0) jumpTimeFillImage->Fill((remainderTimeMax - remainderTime) / remainderTimeMax);
    if (remainderTime <= 0) JumpTimeWindow::Instance()->Close();
    else UpdateRemainTime();
}
void JumpTimeUI::OnClickJumpByWindow() {
    clickedJump = true;
    JumpTimeWindow::Instance()->Close();
    checkActionEnd();
}
void JumpTimeUI::OnClickClose() { JumpTimeWindow::Instance()->Close(); }
void JumpTimeUI::OnClosed() { if (jumpToggle->isOn && clickedJump) TimeModule->isJumpTimeTipsShow = false; }

void JumpTimeWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    if (auto data = As<JumpTimeWindowParam>(param)) GetComponent<JumpTimeUI>()->SetJumpTips(data);
}
void JumpTimeWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    GetComponent<JumpTimeUI>()->OnClosed();
}
