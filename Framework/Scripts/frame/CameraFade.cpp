/*
 * Fades a full-screen cover by gliding the alpha of its group, and switches the cover off once it
 * is clear again.
 */
#include "frame/CameraFade.h"
#include "ui/Canvas.h"
#include "util/Glide.h"

void CameraFade::OnInitialize() {
    _canvasGroup = GetComponent<Group>();
    _canvasGroup->alpha = 0;
    ShowTarget(false);
}
void CameraFade::Play(bool show, float time, Action<> complete) {
    _isShow = show;
    ShowTarget(true);
    _completeHandle = complete;
    _isBusy = true;
    Glide::KillAll(_canvasGroup);
    // Starts from the present alpha, so a fade turned round at 0.4 goes on from there without a
    // jump.
    Glide::Start(_canvasGroup, _canvasGroup->alpha, show ? 1.0f : 0.0f, time,
        {this, [this](float alpha) { _canvasGroup->alpha = alpha; }}, {this, &CameraFade::OnPlayed});
}
void CameraFade::OnPlayed() {
    _isBusy = false;
    if (!_isShow) ShowTarget(false);
    // Copied, because the callback may start another fade, which overwrites _completeHandle.
    const auto complete = _completeHandle;
    complete();
}
void CameraFade::StopEffect() {
    if (!_isBusy) return;
    _isBusy = false;
    Glide::KillAll(_canvasGroup);
}
