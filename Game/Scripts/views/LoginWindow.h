#pragma once
#include "ui/BaseGamePopupWindow.h"

namespace WendleGameService::UserLogin {
struct ALWindow;
}

/// The place of the account service's own windows. It is gone with the last of them.
struct LoginWindow : BaseGamePopupWindow {
    static Ref<LoginWindow> Instance() { return InstanceOf<LoginWindow>(); }
    static void Show();
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosing() override;
    bool CanBackScreen() const override { return false; }
    void StartLoginAndAnti();
    void OnClosedHandle(Ref<WendleGameService::UserLogin::ALWindow> window);
    void On_WindowChangeHandle();
    static void ClearBirtday();
    static void ResaveBirtday(const string& birthday);
};
