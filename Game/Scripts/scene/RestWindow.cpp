#include "scene/RestWindow.h"
#include "figures/Animator.h"

DESCRIBE(RestUIControl, BaseObject, anim, OnAnimationPlayEnd);

void RestUIControl::Open(Ref<RestWindowUIParam> shown) {
    param = shown;
    anim->Enabled(true);
    Log("param.isToDay: {0}", param->isToDay);
    anim->Play(param->isToDay ? "ToDay" : "ToNight");
}
void RestUIControl::OnAnimationPlayEnd() {
    const auto played = std::exchange(param, nullptr);
    RestWindow::Instance()->Close();
    if (played) played->onPlayEnd();
}
