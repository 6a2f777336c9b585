/*
 * Turns pointer events into button behaviour: zoom, tint, repeated events while held, sounds, and
 * closing the surrounding window. BaseButton calls ButtonInit on awake and the other classes build
 * on its hooks, so the resting scale is known before the first press. Glides run on unscaled time
 * and are replaced by the next press or release. Two helpers at the end decide which graphics
 * catch pointers.
 */
#include "ui/widgets/BaseButton.h"
#include "behaviour/BehaviorTree.h"
#include "frame/Visitor.h"
#include "tweens/VokTweener.h"
#include "ui/Controls.h"
#include "ui/widgets/PointDownOutArea.h"
#include "ui/UIServices.h"
#include "ui/WindowManager.h"
#include "util/Glide.h"

DESCRIBE(BaseButton, BaseObject, (onClickEvent), (onDownEvent), (onUpEvent));
DESCRIBE(NotChangeButton, BaseButton);
DESCRIBE(CustomClickEffectsBtn, BaseButton, (continuousDownEvent), isClickZoom, isToggleColor, isContinuousDown, tweenTime,
    triggerWaitTime, performSpeed, zoomRatio, defaultColor, onDownColor, (zoomTarget), (buttonIcon), (thisImage), (shadowImage),
    (text));
DESCRIBE(CustomWindowCloseBtn, CustomClickEffectsBtn);
DESCRIBE(CloseWindowBtn, BaseObject, CloseWindow);
DESCRIBE(UIBtnScaleEffect, BaseObject, (tweenEffect));
DESCRIBE(VokButton, UIBtnScaleEffect, clickAudioId, (onClick), (behaviorTree), OnClickButton);
DESCRIBE(TransparentButtonHelper, BaseObject);
DESCRIBE(UIRaycastTargetController, BaseObject, raycastTarget, excludeGraphics);

void BaseButton::OnAwake() {
    BaseObject::OnAwake();
    ButtonInit();
}

// ---- effects

void CustomClickEffectsBtn::ButtonInit() {
    // The resting scale, to which all zoom ratios refer; a subclass that overrides OnAwake has to
    // call the base for it.
    if (isClickZoom) scale = Vector2(zoomTarget->entity->localScale);
}
void CustomClickEffectsBtn::OnStart() {
    BaseButton::OnStart();
    // The shadow is decoration and must not catch pointers meant for what lies under it.
    if (auto shadow = ShadowImage()) shadow->raycast = false;
}
Ref<Image> CustomClickEffectsBtn::ShadowImage() {
    // Searched by name among the direct children while none is set, then kept for later calls.
    if (!shadowImage)
        if (auto shadow = entity->Children().Find([](auto& child) { return Contains(child->name, "BG_投影"); }))
            shadowImage = shadow->template GetComponent<Image>();
    return shadowImage;
}
// The ratio is relative to the resting scale: with scale 2 and zoomRatio 0.8 the target shrinks to
// 1.6, and Zoom(1) brings it back to 2. The glide starts from the present scale, so a release
// halfway through the press goes on without a jump.
void CustomClickEffectsBtn::Zoom(float ratio) {
    if (!isClickZoom) return;
    const Ref<Entity> target = zoomTarget->entity;
    Glide::KillAll(target);
    Glide::Start(target, target->localScale.x / scale.x, ratio, tweenTime,
        {target, [target = target.pointer, scale = scale](float now) { target->localScale = Vector3(scale * now, 1); }}, {},
        {.ignoresTimeScale = true});
}
void CustomClickEffectsBtn::Tint(Color color) {
    if (!isToggleColor) return;
    Glide::KillAll(buttonIcon);
    // The present colour is captured once as the start; reading it anew at each step would bend
    // the blend.
    Glide::Start(buttonIcon, 0, 1, tweenTime,
        {buttonIcon, [icon = buttonIcon.pointer, from = buttonIcon->color, color](
                         float share) { icon->color = Lerp(from, color, share); }},
        {}, {.ignoresTimeScale = true});
}
void CustomClickEffectsBtn::OnDown() {
    Zoom(zoomRatio);
    Tint(onDownColor);
    if (isContinuousDown) StartRoutine(PerformWhileHeld());
    onDownEvent();
}
void CustomClickEffectsBtn::OnUp() {
    Zoom(1);
    Tint(defaultColor);
    // The routine is found by its name, so this string must change together with the method's
    // name.
    StopRoutine("PerformWhileHeld");
}
Routine CustomClickEffectsBtn::PerformWhileHeld() {
    co_await RealSeconds(triggerWaitTime);
    while (true) {
        co_await RealSeconds(performSpeed);
        continuousDownEvent();
    }
}
void CustomClickEffectsBtn::OnClick() {
    onClickEvent();
    Visitor::UI()->PlayEffect("CloseWindow");
}
void CustomClickEffectsBtn::SetState(bool isActive) {
    // The raycast flag of thisImage doubles as the stored state, so a repeated call leaves the
    // colours alone.
    if (thisImage->raycast == isActive) return;
    thisImage->raycast = isActive;
    const Color color = isActive ? Color() : Color(0.5f, 0.5f, 0.5f);
    if (buttonIcon) buttonIcon->color = color;
    if (text) text->color = color;
}

void CustomWindowCloseBtn::OnAwake() {
    CustomClickEffectsBtn::OnAwake();
    baseUIControl = FindComponentAbove<BaseUIControl>(true);
}
void CustomWindowCloseBtn::OnClick() {
    CustomClickEffectsBtn::OnClick();
    // The click listeners have run by now, so they still find the window open.
    if (baseUIControl) baseUIControl->Close();
}

void CloseWindowBtn::CloseWindow() {
    // Looks for the shown window whose asset is an ancestor of this button; windows without an
    // asset are passed over.
    const auto shown = Visitor::Window->ShowWindowList().Find(
        [this](auto& view) { return view->UI()->Asset() && entity->IsBelow(view->UI()->Asset().Get()); });
    if (shown) shown->UI()->Internal_Back();
}

void UIBtnScaleEffect::OnPointerDown(Ref<PointerEvent>) {
    if (tweenEffect) tweenEffect->PlayForward();
}
void UIBtnScaleEffect::OnPointerUp(Ref<PointerEvent>) {
    if (tweenEffect) tweenEffect->PlayReverse();
}
void VokButton::OnClickButton() {
    // An empty id makes the button silent.
    if (!clickAudioId.empty()) Visitor::UI()->PlayEffect(clickAudioId);
    onClick();
    if (behaviorTree) behaviorTree->Enabled(true);
}

// ---- who catches pointers

void TransparentButtonHelper::OnAwake() {
    BaseObject::OnAwake();
    // A graphic that is already there can catch the pointers, so none is added beside it.
    if (!GetComponent<Graphic>()) AddComponent<RaycastOnlyGraphic>();
}
void UIRaycastTargetController::OnAwake() {
    BaseObject::OnAwake();
    SetRaycastTargetIsOn();
}
void UIRaycastTargetController::SetRaycastTargetIsOn() {
    // This runs over the graphics present now; those added after awake need another call. Excluded
    // ones keep the flag they have.
    for (auto& graphic : FindComponents<Graphic>())
        if (!excludeGraphics.Contains(graphic)) graphic->raycast = raycastTarget;
}
