#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseGamePopupWindow.h"

struct Image; struct LocalizationLabel; struct Sprite;

struct UnlockFunctionTipUIParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    string funcName, funcDesc;
    Ref<Sprite> icon;
    Action<> onShowEnd;
};
/// A feature is new: for three seconds it introduces itself.
struct UnlockFunctionTipUIControl : BaseWindowController {
    void LoadData(const Ref<UnlockFunctionTipUIParam>& param);
    Ref<LocalizationLabel> nameLabel, descLabel;
    Ref<Image> iconImage;
    Ref<VokPlayTween> playTween;
};
struct UnlockFunctionTipWindow : BaseGamePopupWindow {
    static Ref<UnlockFunctionTipWindow> Instance() { return InstanceOf<UnlockFunctionTipWindow>(); }
    bool PlayNormalOpenClick() const override { return false; }
    bool CanBackScreen() const override { return false; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
private:
    Ref<UnlockFunctionTipUIControl> control;
    Action<> onShowEnd;
};
