#pragma once
#include "ui/WindowOf.h"

struct SkipBtnUIParam : Object, IUIParam {
    Action<> onClickSkip;
};
struct SkipBtnUIControl : BaseObject {
    void Open(Ref<SkipBtnUIParam> shown) { param = shown; }
    void OnClickSkip() { param->onClickSkip(); }
    Ref<SkipBtnUIParam> param;
};
/// The button that ends a performance.
struct SkipBtnWindow : WindowOf<SkipBtnWindow, SkipBtnUIControl, SkipBtnUIParam> {
    static Ref<SkipBtnWindow> Instance();                   // above all other windows
    void OnBack() override { Control()->OnClickSkip(); }    // the back key asks, too: the button stays
    bool IsModal() const override { return false; }
    bool IsUseBlur() const override { return false; }
    bool IsUseTween() const override { return false; }
};

/// Lies over the screen during a performance, so that no touch disturbs it.
struct ForbidClickingOnPerformancingWindow : WindowOf<ForbidClickingOnPerformancingWindow> {
    bool IsModal() const override { return false; }
    bool CanBackScreen() const override { return false; }
    bool IsUseTween() const override { return false; }
};
