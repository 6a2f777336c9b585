/*
 * Shows a remaining time in a label and lowers it with the clock event of the game. Each event
 * either asks the owner for the time or takes off one second, and at zero the events are ignored.
 */
#include "ui/widgets/TimeCountdownUI.h"
#include "frame/Visitor.h"
#include "progress/TimeModule.h"
#include "ui/LocalizationLabel.h"
#include "util/FloatEx.h"

DESCRIBE(BaseTimeShow, BaseObject, (timeLabel));
DESCRIBE(NeedTimeUI, BaseTimeShow);
DESCRIBE(TimeCountdownUI, BaseTimeShow);

void BaseTimeShow::SetTimeRemainderTime(double seconds) {
    // 59.2 becomes 60, and anything below zero becomes 0.
    remainderTime = float(std::ceil(std::max(seconds, 0.0)));
    UpdateShowData();
}
void BaseTimeShow::UpdateShowData() {
    UpdateShowDataText();
    OnUpdateShowData();
}
void BaseTimeShow::UpdateShowDataText() {
    if (timeLabel) timeLabel->ChangeText(FloatEx::ShortTime(remainderTime));
}

void TimeCountdownUI::OnEnable() {
    BaseTimeShow::OnEnable();
    if (Visitor::IsReady())
        Listen(ModuleControl::TimeModule->TimeEvent, TimeEventName::OrderTimeCountdown,
            {Weak(this), &TimeCountdownUI::OnTimeCountdown});
}
void TimeCountdownUI::AskOwner() {
    if (!owner) return;
    // An owner who tells nothing leaves this zero standing, and it is shown below.
    remainderTime = 0;
    owner();
    if (remainderTime <= 0) UpdateShowData();
}
void TimeCountdownUI::OnTimeCountdown() {
    if (remainderTime <= 0) return;
    if (owner) AskOwner();
    else SetTimeRemainderTime(double(remainderTime) - 1);
}
