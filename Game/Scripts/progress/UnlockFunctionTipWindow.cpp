#include "progress/UnlockFunctionTipWindow.h"
#include "flow/BehaviorActionModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"

DESCRIBE(UnlockFunctionTipUIParam, Object);
DESCRIBE(UnlockFunctionTipUIControl, BaseWindowController, nameLabel, descLabel, iconImage, (playTween));
DESCRIBE(UnlockFunctionTipWindow, BaseGamePopupWindow);

void UnlockFunctionTipUIControl::LoadData(const Ref<UnlockFunctionTipUIParam>& param) {
    nameLabel->ChangeText(param->funcName);
    descLabel->ChangeText(param->funcDesc);
    iconImage->sprite = param->icon;
    iconImage->entity->SetActive(bool(param->icon));
    if (playTween) playTween->PlayForward();
    BehaviorActionModule::Instance()->WaitDelay(3, {Weak(linkWindow), [window = linkWindow.pointer] { window->Close(true); }});
}

void UnlockFunctionTipWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    control = GetComponent<UnlockFunctionTipUIControl>();
    control->Init(this);
}
void UnlockFunctionTipWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    auto tip = As<UnlockFunctionTipUIParam>(param);
    if (!tip) return;
    onShowEnd = tip->onShowEnd;
    control->LoadData(tip);
}
void UnlockFunctionTipWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    std::exchange(onShowEnd, {})();
}
