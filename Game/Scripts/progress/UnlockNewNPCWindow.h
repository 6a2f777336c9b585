#pragma once
#include "ui/BaseGamePopupWindow.h"

struct LocalizationLabel;

struct UnlockNewNPCParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    List<string> npcId;
    Action<> closeAction;
};
/// "小虎、贝壳！": who has just moved in.
struct UnlockNewNPCUIControl : BaseObject {
    void SetData(const List<string>& npcId);
    Ref<LocalizationLabel> nameLabel;
    Ref<VokPlayTween> playTween;
};
struct UnlockNewNPCWindow : BaseGamePopupWindow {
    static Ref<UnlockNewNPCWindow> Instance() { return InstanceOf<UnlockNewNPCWindow>(); }
    bool IsUseBlur() const override { return false; }
    float ModalAlpha() const override { return 0; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
    void CanClose() { closeIfTouchOutside = true; }
private:
    Ref<UnlockNewNPCUIControl> control;
    Action<> closeAction;
};
