#include "progress/UnlockNewNPCWindow.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"

DESCRIBE(UnlockNewNPCParam, Object);
DESCRIBE(UnlockNewNPCUIControl, BaseObject, nameLabel, (playTween));
DESCRIBE(UnlockNewNPCWindow, BaseGamePopupWindow);

void UnlockNewNPCUIControl::SetData(const List<string>& npcId) {
    const string names = Join(npcId.Select([](auto& id) { return SceneUnitCfg::Instance()->GetData(id)->SceneUnitName; }), "、");
    nameLabel->ChangeText(Format("<color=#9C5710>{0}</color>！", names));
    if (!playTween) return;
    playTween->SetupToBeginning();
    playTween->PlayForward();
}

void UnlockNewNPCWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    control = GetComponent<UnlockNewNPCUIControl>();
}
void UnlockNewNPCWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    if (auto news = As<UnlockNewNPCParam>(param)) {
        control->SetData(news->npcId);
        closeAction = news->closeAction;
    }
    closeIfTouchOutside = false;
    BehaviorActionModule::Instance()->WaitDelay(2, {Weak(this), &UnlockNewNPCWindow::CanClose});
}
void UnlockNewNPCWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    std::exchange(closeAction, {})();
}
