#include "progress/UnlockFunctionTipWindow.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"

DESCRIBE(UnlockFunctionTipUIControl, BaseObject, nameLabel, descLabel, iconImage, (playTween));

void UnlockFunctionTipUIControl::Open(Ref<UnlockFunctionTipUIParam> param) {
    nameLabel->ChangeText(param->funcName);
    descLabel->ChangeText(param->funcDesc);
    iconImage->sprite = param->icon;
    iconImage->entity->SetActive(bool(param->icon));
    if (playTween) playTween->PlayForward();
    StartRoutine(CloseSoon());
}
Routine UnlockFunctionTipUIControl::CloseSoon() {
    co_await Seconds(3);
    UnlockFunctionTipWindow::Instance()->Close(true);
}
