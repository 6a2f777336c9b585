/*
 * Asks the player for another name in an alert with an input field and two buttons. Each edit goes
 * through OnTyped, which keeps the text in newName and locks the confirm button while it is empty;
 * confirming hands newName to PlayerModule.
 */
#include "player/RenameWindow.h"
#include "localization/LocalizationManager.h"
#include "modules/ModuleControl.h"
#include "player/PlayerModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationId.h"

DESCRIBE(RenameWindow, BaseAlertWindow);

void RenameWindow::Show() { Instance()->Show(Ref<IUIParam>()); }

void RenameWindow::OnInitialize() {
    BaseAlertWindow::OnInitialize();
    inputField = Get<InputField>("inputField");
    inputField->hint->text = Localized("请输入新的名字……", LocalizationId::UI_RenameWindow_RenameInput);
    inputField->onChange += {Weak(this), &RenameWindow::OnTyped};
}
void RenameWindow::OnShowing(Ref<IUIParam>) {
    auto question = New<AlertUIParam>();
    question->content = Localized("请输入新的名字", LocalizationId::UI_RenameWindow_RenameShowAddWindow);
    question->buttonType = AlertButtonType::confirmAndCancel;
    question->confirmAction = {Weak(this), [this] { ModuleControl::PlayerModule->SetPlayerName(newName, nullptr); }};
    BaseAlertWindow::OnShowing(question);
    inputField->Text(ModuleControl::PlayerModule->GetPlayerName());
    // Called by hand, so that newName and the button match the current name even if the player
    // confirms without typing.
    OnTyped(inputField->Text());
}
void RenameWindow::OnTyped(string text) {
    newName = text;
    Get<Button>("confirmObj")->interactable = !text.empty();
}
