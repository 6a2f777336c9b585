#pragma once
#include "ui/BaseGamePopupWindow.h"

struct SkipBtnUIParam : Object, IUIParam {
    Action<> onClickSkip;
};
struct SkipBtnUIControl : BaseObject {
    void Show(Ref<SkipBtnUIParam> shown) { param = shown; }
    void OnClickSkip() { if (param) param->onClickSkip(); }
    Ref<SkipBtnUIParam> param;
};
/// The button that ends a performance.
struct SkipBtnWindow : BaseGamePopupWindow {
    static Ref<SkipBtnWindow> Instance();            // above all other windows
    bool IsModal() const override { return false; }
    bool IsUseBlur() const override { return false; }
    bool IsUseTween() const override { return false; }
    void OnShowing(Ref<IUIParam> param) override;
};

struct ForbidClickingOnPerformancingUIControl : BaseObject {};
/// Lies over the screen during a performance, so that no touch disturbs it.
struct ForbidClickingOnPerformancingWindow : BaseGamePopupWindow {
    static Ref<ForbidClickingOnPerformancingWindow> Instance() { return InstanceOf<ForbidClickingOnPerformancingWindow>(); }
    bool IsModal() const override { return false; }
    bool CanBackScreen() const override { return false; }
    bool IsUseTween() const override { return false; }
};
