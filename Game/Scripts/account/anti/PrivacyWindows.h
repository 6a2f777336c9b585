#pragma once
#include "account/anti/AntiGUIControl.h"

struct AntiButtonLabel;
struct Button;
struct Toggle;

/// Asks whether the player agrees with the privacy terms. The tick is always fresh.
struct AddictionPrivacyWindow : AntiWindow {
    static constexpr const char* WINDOW_NAME = "AntiAddictionPrivacyWindow";
    static void Open() { AntiGUIControl::OpenWindow(WINDOW_NAME); }

    void OnAwake() override;
    void OnShowIng(Ref<Object> arg) override;
    void OnClickAgree();
    void OnClickDisagree();
    void OnAgreeToggle(bool) { UpdateBtnState(); }
    void UpdateBtnState();
    void ClickPrivacyBtn();

    Ref<SdfText> privacyTipText;
    Ref<Button> agreeBtn, disagreeBtn;
    Ref<Toggle> agreeToggle;
    Ref<AntiButtonLabel> agreeLabel;
};

/// A text to read, without the title that its window has already; headings stand out.
string ReadingText(const string& text);

/// The privacy terms in full.
struct PrivacyDetailWindow : AntiWindow {
    static constexpr const char* WINDOW_NAME = "AntiPrivacyDetailWindow";
    static void Open() { AntiGUIControl::OpenWindow(WINDOW_NAME); }

    void OnShowIng(Ref<Object> arg) override { Read(); }
    void OnClickClose() { CloseScreen(); }
    void ChangeDesc(const string& content) { ShowText(descText, content); }

    Ref<Button> closeBtn;
    Ref<SdfText> descText;
private:
    Task<> Read();
};
