#pragma once
#include "ui/BaseObject.h"

struct InputField;
struct LocalizationLabel;

// How a game uses signing in and the rules for minors.

struct AccountLoginSystemExample : BaseObject {
    void ClickStartSystem();
    void ClickUserLogin();
    void ClickUserLoginAndAnti() { ClickUserLogin(); }
    void ClickUserRegister();
    void ClickQuit() { LogOut(); }
    void LogOut();
    void TestOpenTipMessageBOX();
};

/// Tells all that the rules for minors know of the player.
struct AntiAdictionExample : BaseObject {
    void OnStart() override;
    void OnDestroy() override;
    void Update() override;
    void ClickInitSystem();
    void ClickStartSystem();
    void ClickPay();
    void ClickClean();
    void LoginA() { LoginAs("user1"); }
    void LoginB() { LoginAs("user2"); }
    Ref<InputField> payAmountText;
    Ref<LocalizationLabel> playerInfoText;
private:
    void LoginAs(const string& account);
    void Refresh();
    int frames = 0;
};

/// Under which number a game was published.
struct PublishInformationExample : BaseObject {
    void OnAwake() override;
    void ClickRequest();
    Ref<LocalizationLabel> text;
    Ref<InputField> inputField;
};
