#include "scene/RestWindow.h"
#include "figures/Animator.h"

DESCRIBE(RestUIControl, BaseObject, anim, OnAnimationPlayEnd);
DESCRIBE(RestWindow, BaseGamePopupWindow);

void RestUIControl::PlayAnimation() {
    if (!param) return;
    anim->Enabled(true);
    Log("param.isToDay: {0}", param->isToDay);
    anim->Play(param->isToDay ? "ToDay" : "ToNight");
}
void RestUIControl::OnAnimationPlayEnd() {
    const auto played = std::exchange(param, nullptr);
    RestWindow::Instance()->Close();
    if (played) played->onPlayEnd();
}

void RestWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    control = GetComponent<RestUIControl>();
}
void RestWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    control->param = As<RestWindowUIParam>(param);
    control->PlayAnimation();
}
