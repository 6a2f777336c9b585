#pragma once
#include "account/anti/AntiGUIControl.h"
#include "account/anti/AntiSetting.h"

struct Image;
struct SkeletonGraphic;

/// A notice about play time or payments. One is shown at a time: false when another is still open.
struct AddictionWarningWindow : AntiWindow {
    static constexpr const char* WINDOW_NAME = "AntiAddictionWarningWindow";
    static bool Open(WarningType type);
    static bool IsOpen() { return AntiGUIControl::IsWindowShow(WINDOW_NAME); }
    static string TextOf(WarningType type);

    void OnShowIng(Ref<Object> arg) override;
    void OnClosed() override;
    void ClickClose() { CloseScreen(); }

    Ref<SdfText> contentText;
    Ref<Image> land;    // the owl's picture
    Ref<SkeletonGraphic> owl;
private:
    WarningType warningType = WarningType::warning;
};

/// Tells in general what minors may do.
struct AddictionKindTipsWindow : AntiWindow {
    static constexpr const char* WINDOW_NAME = "AddictionKindTipsWindow";
    static bool Open(KindTipsType type, const Action<>& onClose);
    static bool IsOpen() { return AntiGUIControl::IsWindowShow(WINDOW_NAME); }

    void OnShowIng(Ref<Object> arg) override;
    void OnClosed() override { std::exchange(_onclose, {})(); }
    void ClickClose() { CloseScreen(); }

    Ref<SdfText> contentText;
private:
    Action<> _onclose;
};
