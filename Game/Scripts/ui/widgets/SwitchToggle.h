#pragma once
#include "ui/BaseObject.h"
#include "ui/Controls.h"

/// A switch whose handle slides to the mirrored side, and changes its colours on the way. It sits beside the Toggle.
struct SwitchToggle : BaseObject {
    using Listener = Action<bool, Action<string>>;    // the new state, and who writes the caption
    void SetToggle(bool isOn);                        // at the end of the frame
    bool GetToggle() const { return _toggle->IsOn(); }
    void AddSwitchListener(const Listener& listener) { onToggleSwitched += listener; }
    void RemoveSwitchListener(const Listener& listener) { onToggleSwitched -= listener; }
    void OnAwake() override;
    void OnEnable() override;
    void OnDestroy() override;

    Ref<RectTransform> handleRectTransform;    // its parent is the background
    Color _handleActiveColor, _backgroundActiveColor;
    float _duration = 0.5f;
    Ref<SdfText> textLabel;
    bool resetOnEnabled = false;
    Listener onToggleSwitched;
private:
    void OnSwitch(bool isOn);
    void Snap();
    void Tell(bool isOn);
    void ShowAt(float share);    // 0 off, 1 on
    Ref<Toggle> _toggle;
    Ref<Image> _handleImage, _backgroundImage;
    Color _handleColor, _backgroundColor;
    Vector2 _handlePosition{0};
    float shown = 0;
};
