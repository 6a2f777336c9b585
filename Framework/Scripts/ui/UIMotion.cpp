/*
 * Plays the opening and closing motions of a screen. Play needs a component from SetAsset, marks
 * the motion as running and lets the derived type start its glides. The glide that carries the
 * motion ends in Finish, which lets go of the component and sends COMPLETE, while Stop ends it
 * without that event.
 */
#include "ui/UIMotion.h"
#include "graphics/Screen.h"
#include "ui/Canvas.h"
#include "util/Glide.h"

void BaseUIMotion::Play(bool forward) {
    // A call during a running motion is ignored, even one in the other direction; Stop or Finish
    // has to come first.
    if (_running) return;
    _running = true;
    OnPlayHandle(forward);
}
void BaseUIMotion::Stop() {
    if (!_running) return;
    _running = false;
    // Comes before the component is let go, since the handlers reach their glides through it.
    OnStopHandle();
    _component = nullptr;
}
void BaseUIMotion::Finish() {
    // The state is cleared before COMPLETE goes out, so a listener can set a component and play
    // again at once.
    _running = false;
    _component = nullptr;
    Complete();
}

static void Fade(Ref<CanvasGroup> group, bool forward, float seconds, Action<> completed) {
    group->alpha = forward ? 0.0f : 1.0f;
    Glide::Start(group, group->alpha, forward ? 1.0f : 0.0f, seconds,
        {group, [group = group.pointer](float alpha) { group->alpha = alpha; }}, completed);
}

void FadeUIMotion::OnPlayHandle(bool forward) {
    auto group = _component->GetComponent<CanvasGroup>();
    if (group) return Fade(group, forward, 0.5f, {this, &FadeUIMotion::Finish});
    Log("未找到CanvasGroup，无法播放Tween");
    // There is nothing to fade, but whoever waits for COMPLETE must still get it.
    Finish();
}
void FadeUIMotion::OnStopHandle() {
    if (auto group = _component->GetComponent<CanvasGroup>()) Glide::KillAll(group);
}

void FallUIMotion::OnPlayHandle(bool forward) {
    auto place = _component->transform();
    // The fade runs alongside with no action at its end; only the fall calls Finish, so COMPLETE
    // is sent once.
    if (auto group = _component->GetComponent<CanvasGroup>()) Fade(group, forward, _duration, {});
    // With a screen height of 1080 the way is 2160: opening falls from 2160 to 0, closing from the
    // present height to -2160.
    const float way = 2.0f * float(Screen::Height());
    if (forward) place->localPosition = {0, way, 0};
    Glide::Start(place, place->localPosition.y, forward ? 0 : -way, _duration,
        {place, [place = place.pointer](float y) { place->localPosition.y = y; }}, {this, &FallUIMotion::Finish});
}
void FallUIMotion::OnStopHandle() { Glide::KillAll(_component->transform()); }

void PopUpUIMotion::OnPlayHandle(bool forward) {
    auto place = _component->transform();
    const float start = forward ? 0.0f : 1.0f;
    place->localScale = Vector3(start);
    // The goal is the opposite of the start: 0 grows to 1 on opening, 1 shrinks to 0 on closing.
    Glide::Start(place, start, 1 - start, _duration,
        {place, [place = place.pointer](float scale) { place->localScale = Vector3(scale); }}, {this, &PopUpUIMotion::Finish},
        {.ease = forward ? GlideEase::OutElastic : GlideEase::OutCubic});
}
void PopUpUIMotion::OnStopHandle() { Glide::KillAll(_component->transform()); }
