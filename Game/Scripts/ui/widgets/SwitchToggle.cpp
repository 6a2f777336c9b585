/*
 * Shows the state of a Toggle by sliding a handle between its first place and the mirrored one,
 * blending two colours on the way. The Toggle holds the state: its onChange starts a glide and
 * tells the listeners, while SetToggle and enabling jump there at once. Both ways draw through
 * ShowAt, which keeps the share in shown.
 */
#include "ui/widgets/SwitchToggle.h"
#include "flow/BehaviorActionModule.h"
#include "text/Label.h"
#include "tweens/VokTweenMath.h"
#include "util/Glide.h"

DESCRIBE(SwitchToggle, BaseObject, handleRectTransform, _handleActiveColor, _backgroundActiveColor, _duration, (textLabel),
    resetOnEnabled);

void SwitchToggle::OnAwake() {
    BaseObject::OnAwake();
    _toggle = GetComponent<Toggle>();
    _handleImage = handleRectTransform->GetComponent<Image>();
    _backgroundImage = handleRectTransform->entity->Parent()->GetComponent<Image>();
    _handleColor = _handleImage->color;
    _backgroundColor = _backgroundImage->color;
    _handlePosition = handleRectTransform->AnchoredPosition();
    _toggle->onChange += {this, &SwitchToggle::OnSwitch};
    Snap();
}
void SwitchToggle::OnEnable() {
    BaseObject::OnEnable();
    if (resetOnEnabled) _toggle->IsOn(false);
    // Also ends the glide that the reset above may have begun through OnSwitch.
    Snap();
}
void SwitchToggle::OnDestroy() {
    if (_toggle) _toggle->onChange -= {this, &SwitchToggle::OnSwitch};
    BaseObject::OnDestroy();
}

void SwitchToggle::SetToggle(bool isOn) {
    BehaviorActionModule::Instance()->WaitForEndOfFrame({this, [this, isOn] {
        _toggle->IsOn(isOn);
        Snap();
        Tell(isOn);
    }});
}
void SwitchToggle::OnSwitch(bool isOn) {
    Glide::KillAll(this);
    // The glide starts from shown, so a switch turned back halfway returns from where the handle
    // stands.
    Glide::Start(this, shown, isOn ? 1 : 0, _duration, {this, &SwitchToggle::ShowAt});
    Tell(isOn);
}
void SwitchToggle::Tell(bool isOn) {
    onToggleSwitched(isOn, {this, [this](const string& caption) {
        if (textLabel) textLabel->text = caption;
    }});
}
void SwitchToggle::Snap() {
    Glide::KillAll(this);
    ShowAt(_toggle->IsOn() ? 1 : 0);
}
void SwitchToggle::ShowAt(float share) {
    shown = share;
    // A handle that rests at x = -20 stands at 0 for a share of 0.5 and at 20 for a share of 1.
    handleRectTransform->AnchoredPosition(_handlePosition * (1 - 2 * share));
    _handleImage->color = VokTweenMath::GetValueFromFactor(_handleColor, _handleActiveColor, share);
    _backgroundImage->color = VokTweenMath::GetValueFromFactor(_backgroundColor, _backgroundActiveColor, share);
}
