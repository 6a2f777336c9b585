/*
 * Plays the animation to day or to night; its end closes the window, and closing calls onPlayEnd
 * unless the player is leaving.
 */
#include "scene/RestWindow.h"
#include "figures/Animator.h"
#include "frame/PlayerLeft.h"

DESCRIBE(RestUIControl, BaseObject, anim, OnAnimationPlayEnd);

void RestWindowUIParam::OnClosed() {
    if (!PlayerLeft::IsLeaving()) onPlayEnd();
}

void RestUIControl::Open(Ref<RestWindowUIParam> param) {
    anim->Enabled(true);
    Log("param.isToDay: {0}", param->isToDay);
    anim->Play(param->isToDay ? "ToDay" : "ToNight");
}
void RestUIControl::OnAnimationPlayEnd() { RestWindow::Instance()->Close(); }
