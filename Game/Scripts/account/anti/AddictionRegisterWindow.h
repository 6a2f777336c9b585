#pragma once
#include "account/anti/AntiGUIControl.h"

struct Button;
struct Group;

namespace WendleGameService::UserLogin {
struct InputTextItem;
}

/// Asks for the player's real name and identity number. There is no way around it but to leave the game.
struct AddictionRegisterWindow : AntiWindow {
    static constexpr const char *WINDOW_NAME = "AntiAddictionRegister", *RESOURCE_NAME = "AntiAddictionRegisterWindow";
    static void Open() { AntiGUIControl::OpenWindow(WINDOW_NAME); }
    static bool IsOpen() { return AntiGUIControl::IsWindowShow(WINDOW_NAME); }
    static void Internal_RequestRegister(const string& cardName, const string& cardNum, const string& ai, const string& userId);

    void OnShowIng(Ref<Object> arg) override;
    void OnBackScreenHandle() override {}
    void ClickConfirmBtn();
    void ClickCancelBtn();
    void ShowError(const string& content);    // for two seconds
    void CloseError();
    void SetLoading(bool show);
    Task<> StartRequestRegister(string cardName, string cardNum, string ai, string userId);

    Ref<WendleGameService::UserLogin::InputTextItem> nameInputField, idInputField;
    Ref<SdfText> registerTipText, errorText;
    Ref<Entity> loading;
    Ref<Group> canvasGroup;
private:
    Task<bool> IsKnownAlready();
};
