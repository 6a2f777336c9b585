#pragma once
#include "account/screens/ScreenKit.h"

struct ScrollView;
struct SdfText;

using AntiBaseObject = BaseObject;

/// A window about the rules for minors.
struct AntiWindow : KitPanelOf<AntiWindow, KitWindow> {
protected:
    void ShowText(const Ref<SdfText>& label, const string& text);    // from its beginning
    Ref<ScrollView> Scroll() const;
};
using AntiScreen = AntiWindow;

struct AntiDarkModal : KitBackdrop {};

/// Where these windows stand, and above them play time and short messages.
struct AntiCanvas : Component {
    void Adjust(float devWidth, float devHeight);
    Ref<Entity> windowLayer, topLayer;
};

struct AntiGUIControl : ScreensOf<AntiGUIControl, AntiWindow> {
    static void Prepare(ScreenKit& kit);
    static void Internal_Init(Ref<Entity> windowLayerParent) {
        Kit().Internal_Init(windowLayerParent, "AntiDarkModal");
    }    // once
};

/// What a notice is opened with.
struct NoticeArg : Object {
    explicit NoticeArg(int warningType = 0, Action<> onClose = {}) : warningType(warningType), onClose(std::move(onClose)) {}
    int warningType;
    Action<> onClose;
};

/// A title and a few words.
struct AntiMessageBoxWindow : AntiWindow {
    static constexpr const char* WINDOW_NAME = "AntiMessageBoxWindow";
    static void Open(const string& title, const string& infomation);
    static bool IsOpen() { return AntiGUIControl::IsWindowShow(WINDOW_NAME); }
    void OnShowIng(Ref<Object> arg) override;
    void ClickClose() { CloseScreen(); }
    Ref<SdfText> title, infomation;
};

/// Gives its text the font of the settings for these windows.
struct AntiText : Component {
    void Start() override { UpdateFont(); }
    void UpdateFont();
};
