/*
 * Announces an unlocked function in a window and then plays a highlight forward and, after a
 * delay, backward. The steps are chained by callbacks: the window's end starts the tween, the
 * tween's end starts the delay, and the delay starts the way back.
 */
#include "views/hud/FocusFrame.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "progress/UnlockFunctionTipWindow.h"

DESCRIBE(FocusFrame, BaseObject, unlockEffectTween);

void FocusFrame::UnlockPlayEffectTween(const string& unlockId) {
    // Without a row there is nothing to announce, so the highlight starts at once.
    if (!ObjectUnlockCfg::Instance()->HasData(unlockId)) return OnWindowShowEnd();
    auto row = ObjectUnlockCfg::Instance()->GetData(unlockId);
    auto param = New<UnlockFunctionTipUIParam>();
    param->funcName = row->GetDescription();
    param->funcDesc = row->Description;
    param->icon = row->GetIcon();
    param->onShowEnd = {this, &FocusFrame::OnWindowShowEnd};
    UnlockFunctionTipWindow::Instance()->Show(param);
}
void FocusFrame::OnWindowShowEnd() {
    if (!unlockEffectTween) return;
    unlockEffectTween->SetOnFinished({this, &FocusFrame::OnShown});
    unlockEffectTween->entity->SetActive(true);
    unlockEffectTween->PlayForward(true);
}
void FocusFrame::OnShown() {
    // The way back would otherwise end in OnShown again and start another round.
    unlockEffectTween->RemoveAllOnFinished();
    BehaviorActionModule::Instance()->WaitDelay(1, {this, &FocusFrame::PlayBack});
}
void FocusFrame::OnDisable() {
    BaseObject::OnDisable();
    if (unlockEffectTween) unlockEffectTween->SetupToBeginning();    // stopped after its way back, it would begin at its end
}
