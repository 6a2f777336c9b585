/*
 * Gives the test buttons their actions and a test menu its visibility. All but the redeeming
 * button play the click sound through Click, then hand the work to another part of the game.
 * Redeeming takes two steps: the click opens an input window, and the typed code comes back
 * through the confirm callback.
 */
#include "devtools/console/ActionButtons.h"
#include "devtools/console/GameDebugUI.h"
#include "player/PlayerModule.h"
#include "script/Program.h"
#include "social/mail/EmailModule.h"
#include "sound/AudioModule.h"
#include "ui/InputTextWindow.h"
#include "views/MainMenuView.h"

DESCRIBE(ActionButton, BaseObject);
DESCRIBE(QuitGameButton, ActionButton, OnClickQuit);
DESCRIBE(TestButton, ActionButton, clickNum, OnClick);
DESCRIBE(RedeemCodeButton, ActionButton, OnClick);
DESCRIBE(DeleteGameDataButton, ActionButton, OnClick);
DESCRIBE(TestToolMenu, BaseObject, child);

void ActionButton::Click() { AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags); }

void QuitGameButton::OnClickQuit() {
    Click();
    Program::Quit();
}
void TestButton::OnClick() {
    Click();
    GameDebugUI::Instance()->ClickOpen(clickNum);
}
void RedeemCodeButton::OnClick() {
    auto param = New<InputTextParam>();
    param->inputType = InputTextWindowType::RedeemCode;
    param->confirmAction = {this, &RedeemCodeButton::CheckRedeemCode};
    InputTextWindow::Instance()->Show(param);
}
void RedeemCodeButton::CheckRedeemCode(string code) { EmailModule->CheckRedeemCode(code); }
void DeleteGameDataButton::OnClick() {
    Click();
    MainMenuViewControl::AskToBeginAnew();
}

void TestToolMenu::OnEnable() {
    BaseObject::OnEnable();
    // The mode is read only here, so a change while the menu stays enabled shows at its next
    // OnEnable.
    const bool isTestMode = PlayerModule->IsTestMode();
    Log("TestToolMenu OnEnable => {0}", isTestMode ? "True" : "False");
    child->SetActive(isTestMode);
}
