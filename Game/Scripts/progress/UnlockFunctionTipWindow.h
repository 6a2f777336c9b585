/*
 * Declares the tip for a newly opened feature: what the caller passes in, the control that shows
 * it and the window around both. When the window is closed, the parameter hands the news on to the
 * caller through onShowEnd.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;
struct Sprite;

struct UnlockFunctionTipUIParam : Object, IUIParam {
    // Several tips can be asked for at once, and each needs its own time on the screen.
    bool WaitsItsTurn() const override { return true; }
    void OnClosed() override { onShowEnd(); }
    string funcName, funcDesc;
    Ref<Sprite> icon;
    Action<> onShowEnd;
};
/// A feature is new: for three seconds it introduces itself.
struct UnlockFunctionTipUIControl : BaseObject {
    void Open(Ref<UnlockFunctionTipUIParam> param);
    Routine CloseSoon();
    Ref<LocalizationLabel> nameLabel, descLabel;
    Ref<Image> iconImage;
    Ref<VokPlayTween> playTween;
};
struct UnlockFunctionTipWindow : WindowOf<UnlockFunctionTipWindow, UnlockFunctionTipUIControl, UnlockFunctionTipUIParam> {
    // Open reads the parameter without testing it for null.
    bool NeedsParam() const override { return true; }
    bool PlayNormalOpenClick() const override { return false; }
    bool CanBackScreen() const override { return false; }
};
