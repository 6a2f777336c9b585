/*
 * Asks whether to spend held time on finishing something sooner, and keeps the figures current
 * while the question stands. Open takes them through the owner callback from the panel that asked;
 * OnUpdateShowData redraws them and closes the window once no time is left. A yes closes the
 * window and then runs the stored action.
 */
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

DESCRIBE(JumpTimeUI, JumpTimeCountdownUI, (jumpTimeFillImage), itemRemainderTimeLabel, jumpTargetLabel, jumpToggle,
    OnClickJumpByWindow, OnClickClose);

void JumpTimeUI::Open(Ref<JumpTimeWindowParam> param) {
    checkActionEnd = param->OnClickJump;
    jumpToggle->IsOn(false);
    clickedJump = false;
    // The panel refreshes its own figures before they are copied here. It is held weakly; if it
    // has gone, the last figures stay.
    owner = {Weak(this), [this, param] {
        const auto panel = param->panel.Lock();
        if (!panel) return;
        panel->AskOwner();
        JumpTimeCountdownUI::SetJumpTips(param->jumpStepType, param->jumpTarget, panel->remainderTimeMax);
        SetTimeRemainderTime(panel->remainderTime);
    }};
    AskOwner();
    static constexpr std::pair<const char*, const char*> titles[] = {{"加速", "UI_Hurry_Any"}, {"建造加速", "UI_Hurry_Build"},
        {"生产加速", "UI_Hurry_Produce"}, {"扩建加速", "UI_Hurry_Clear"}, {"航行加速", "UI_Hurry_Ship"},
        {"加速", "UI_Hurry_Any"}};
    const auto& [otherwise, key] = titles[int(param->jumpStepType)];
    jumpTargetLabel->ChangeText(Localized(otherwise, key));
}
void JumpTimeUI::UpdateRemainTime() {
    const float held = SLGModule->GetItemFloatValue(ItemId::JumpTime);
    itemRemainderTimeLabel->ChangeText(
        held <= 0
            ? Localized("无剩余", "UI_Hurry_NoneLeft")
            : Format(Localized("沙漏里有{0}", "UI_Hurry_Held"),
                  Format("<color={0}>{1}</color>", held < remainderTime ? "#B5363A" : "#2C7640", FloatEx::ShortTime(held))));
}
void JumpTimeUI::OnUpdateShowData() {
    JumpTimeCountdownUI::OnUpdateShowData();
    // With 150 of 600 seconds left the fill is (600 - 150) / 600 = 0.75.
    if (jumpTimeFillImage && remainderTimeMax > 0) jumpTimeFillImage->Fill((remainderTimeMax - remainderTime) / remainderTimeMax);
    if (remainderTime <= 0) JumpTimeWindow::Instance()->Close();
    else UpdateRemainTime();
}
void JumpTimeUI::OnTriggerJumpTime() {
    JumpTimeCountdownUI::OnTriggerJumpTime();
    if (jumpToggle->IsOn()) TimeModule->isJumpTimeTipsShow = false;
}
void JumpTimeUI::OnClickJumpByWindow() {
    // Taking the action out leaves an empty one, so a second tap can't pay again.
    const auto pay = std::exchange(checkActionEnd, {});
    if (!pay) return;    // answered already
    // Set before Close, because OnClosed keeps the toggle's choice only after a yes.
    clickedJump = true;
    JumpTimeWindow::Instance()->Close();
    pay();
}
void JumpTimeUI::OnClickClose() { JumpTimeWindow::Instance()->Close(); }
void JumpTimeUI::OnClosed() {
    if (jumpToggle->IsOn() && clickedJump) TimeModule->isJumpTimeTipsShow = false;
}

void JumpTimeWindow::OnClosed() {
    WindowOf::OnClosed();
    Control()->OnClosed();
}
