#pragma once
#include "account/login/ALGUIControl.h"

struct Button;
struct Group;

namespace WendleGameService::UserLogin { struct InputTextItem; }

/// Asks for the player's real name and identity number. There is no way around it but to leave the game.
struct AddictionRegisterWindow : WendleGameService::UserLogin::ALWindow {
    static constexpr const char *WINDOW_NAME = "AntiAddictionRegister", *RESOURCE_NAME = "AntiAddictionRegisterWindow";
    static void Open();
    static bool IsOpen() { return WendleGameService::UserLogin::ALGUIControl::IsWindowShow(WINDOW_NAME); }
    static void Leave() { if (IsOpen()) WendleGameService::UserLogin::ALGUIControl::CloseWindow(WINDOW_NAME); }       // nobody is signed in any more
    static void Internal_RequestRegister(const string& cardName, const string& cardNum, const string& ai, const string& userId);

    void OnShowIng(Ref<Object> arg) override;
    void OnClosed() override;
    void OnBackScreenHandle() override {}
    void ClickConfirmBtn();
    void ClickCancelBtn();
    void ShowError(const string& content);               // for two seconds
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
