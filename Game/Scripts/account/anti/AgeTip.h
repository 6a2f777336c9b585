#pragma once
#include "account/anti/AntiGUIControl.h"

struct Button;
struct Image;

/// For whom the game is, and when one may play.
struct AgeTipWindow : AntiWindow {
    static constexpr const char* WINDOW_NAME = "AgeTipWindow";
    static void Open() { AntiGUIControl::OpenWindow(WINDOW_NAME); }
    void OnShowIng(Ref<Object> arg) override;
    void OnClickClose() { CloseScreen(); }
    Ref<Button> closeBtn;
    Ref<SdfText> descText;
};

/// Hides its object where its notice is not needed: the rules come late, and the language may change.
struct NoticeButton : BaseObject {
    void OnAwake() override;
    void OnDestroy() override;
    virtual void Check();
protected:
    virtual bool IsWanted() const = 0;
};

/// The age that the game is for; a tap tells more.
struct AgeTipButton : NoticeButton {
    void OnStart() override;
    void Check() override;
    Ref<Image> button;
    List<Ref<Sprite>> icons;    // for 8, 12 and 16 years
protected:
    bool IsWanted() const override;
};
/// Asks once more about the privacy terms.
struct AntiPrivacyButton : NoticeButton {
    void OnClick();
protected:
    bool IsWanted() const override;
};
