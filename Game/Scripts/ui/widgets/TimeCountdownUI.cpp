#include "ui/widgets/TimeCountdownUI.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "progress/TimeModule.h"
#include "ui/LocalizationId.h"
#include "ui/LocalizationLabel.h"
#include "util/FloatEx.h"

DESCRIBE(BaseTimeShow, BaseObject, (timeLabel));
DESCRIBE(NeedTimeUI, BaseTimeShow);
DESCRIBE(TimeCountdownUI, BaseTimeShow, maxModeTime, isStop, timeScale);

void BaseTimeShow::SetTimeRemainderTime(double seconds) {
    remainderTime = float(std::ceil(seconds));
    UpdateShowData();
}
void BaseTimeShow::UpdateShowData() {
    UpdateShowDataText();
    OnUpdateShowData();
}
void BaseTimeShow::UpdateShowDataText() {
    if (!timeLabel) return;
    const auto unit = [](const char* usual, const char* key) { return Visitor::Localization()->CheckLocalization(usual, key); };
    using Id = LocalizationId;
    timeLabel->ChangeText(FloatEx::GetTimeStringLimitFirstOfTwo(remainderTime, unit("天", Id::UI_TimeShow_Day), unit("时", Id::UI_TimeShow_Hour),
        unit("分", Id::UI_TimeShow_Minute), unit("秒", Id::UI_TimeShow_Second)));
}

void TimeCountdownUI::OnEnable() {
    BaseTimeShow::OnEnable();
    if (Visitor::IsReady()) Listen(ModuleControl::TimeModule->TimeEvent, TimeEventName::OrderTimeCountdown, {Weak(this), &TimeCountdownUI::OnTimeCountdown});
}
void TimeCountdownUI::OnTimeCountdown() {
    if (isStop || remainderTime <= 0) return;
    remainderTime = maxModeTime > 0 ? std::min(maxModeTime, remainderTime + timeScale) : std::max(0.0f, remainderTime - timeScale);
    UpdateShowData();
}
