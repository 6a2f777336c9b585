#pragma once
#include "ui/BaseGamePopupWindow.h"
#include "ui/Events.h"

struct BehaviorTree;
struct Graphic;
struct Image;
struct RectTransform;
struct SdfText;
struct VokTweener;

/// The base of the game's own buttons.
struct BaseButton : BaseObject, PointerHandler {
    virtual void ButtonInit() {}
    virtual void OnDown() {}
    virtual void OnUp() {}
    virtual void OnClick() {}
    bool Hears(PointerKind kind) const override { return kind >= PointerKind::Down && kind <= PointerKind::Click; }
    void OnPointerClick(Ref<PointerEvent>) override { OnClick(); }
    void OnPointerDown(Ref<PointerEvent>) override { OnDown(); }
    void OnPointerUp(Ref<PointerEvent>) override { OnUp(); }
    void OnAwake() override;
    EventList<> onClickEvent, onDownEvent, onUpEvent;
};
struct NotChangeButton : BaseButton {
    void OnDown() override { onDownEvent(); }
    void OnUp() override { onUpEvent(); }
    void OnClick() override { onClickEvent(); }
};

struct CustomToggleBtn : BaseButton {
    virtual void Select() {}
    virtual void CancelSelect() {}
};
/// At most one of a family is chosen: struct MoodBtn : CustomToggleBtnAT<MoodBtn> { .. };
template <class T> struct CustomToggleBtnAT : CustomToggleBtn {
    static Ref<CustomToggleBtnAT>& lastSelect() {
        static PerGame<Ref<CustomToggleBtnAT>> chosen;
        return chosen;
    }
    void Select() override {
        const auto last = lastSelect();
        if (last == this && !isCloseItself) return;
        if (last) last->CancelSelect();
        if (last != this) lastSelect() = this;
    }
    void CancelSelect() override { lastSelect() = nullptr; }
    bool isCloseItself = false;    // a second press takes the choice back
};

/// Gives way under the finger, perhaps again and again while it is held.
struct CustomClickEffectsBtn : BaseButton {
    void ButtonInit() override;
    void OnDown() override;
    void OnUp() override;
    void OnClick() override;
    void OnStart() override;
    void InvalidState() { SetState(false); }    // grey, and no touch reaches it
    void ActiveState() { SetState(true); }
    Ref<Image> ShadowImage();

    EventList<> continuousDownEvent;
    bool isClickZoom = false, isToggleColor = false, isContinuousDown = false;
    float tweenTime = 0.15f, triggerWaitTime = 0.5f, performSpeed = 0.2f, zoomRatio = 0.8f;
    Color defaultColor, onDownColor;
    Ref<RectTransform> zoomTarget;
    Ref<Image> buttonIcon, thisImage, shadowImage;
    Ref<SdfText> text;
private:
    void SetState(bool isActive);
    void Zoom(float ratio);
    void Tint(Color color);
    Routine PerformWhileHeld();
    Vector2 scale{1};
};
/// Closes the window that it stands in.
struct CustomWindowCloseBtn : CustomClickEffectsBtn {
    void OnAwake() override;
    void OnClick() override;
    Ref<BaseUIControl> baseUIControl;
};

/// Closes the window that it stands in, as the back key does.
struct CloseWindowBtn : BaseObject {
    void CloseWindow();
};

struct UIBtnScaleEffect : BaseObject, PointerHandler {
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Down || kind == PointerKind::Up; }
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnPointerUp(Ref<PointerEvent> event) override;
    Ref<VokTweener> tweenEffect;
};
/// A button that may start a behaviour tree.
struct VokButton : UIBtnScaleEffect {
    void OnClickButton();
    string clickAudioId = "Effect_Click_Button";
    EventList<> onClick;
    Ref<BehaviorTree> behaviorTree;
};

/// Lets an invisible button catch pointers.
struct TransparentButtonHelper : BaseObject {
    void OnAwake() override;
};
/// Switches whether anything here and below catches pointers.
struct UIRaycastTargetController : BaseObject {
    void OnAwake() override;
    void SetRaycastTargetIsOn();
    bool raycastTarget = false;
    List<Ref<Graphic>> excludeGraphics;
};
