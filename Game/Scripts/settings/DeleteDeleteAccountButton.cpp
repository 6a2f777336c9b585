#include "settings/DeleteDeleteAccountButton.h"
#include "account/service/UserModule.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "sound/AudioModule.h"
#include "ui/AlertWindow.h"
#include "ui/ShortLoadWindow.h"
#include "ui/WindowManager.h"

DESCRIBE(DeleteDeleteAccountButton, BaseObject, OnClickDeleteAccount);

void DeleteDeleteAccountButton::OnEnable() {
    BaseObject::OnEnable();
    if (!Visitor::user->IsLoginOnline()) entity->SetActive(false);    // there is nobody's account
}
void DeleteDeleteAccountButton::OnClickDeleteAccount() {
    AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags);
    AlertWindow::Show(
        {.content = Localized("是否决定<color=#f00>注销账号</"
                              "color>？请注意，一旦选择注销，您的数据将在<color=#f00>15天后被永久删除</color>，且不可恢复。"
                              "但如果在接下来的15天内重新登录，您的数据将得以保留。请慎重考虑。"),
            .confirmAction = {this, [this] { ConfirmDeleteAccount(); }},
            .confirmLabelText = Localized("注销", "UI_Setting_Delete"),
            .cancleLabelText = Localized("留下来", "UI_Account_Stay")});
}

Task<> DeleteDeleteAccountButton::ConfirmDeleteAccount() {
    const ShortLoadJob waiting(ShortLoadKey::DeleteDeleteAccountButton, Localized("正在注销账号……"));
    const string token = Visitor::user->Token();
    try {
        co_await NetModule->UploadPlayerSaveData(true);
    }    // so that he finds all of it, wherever he comes back
    catch (const std::exception& error) {
        LogException(error);
    }
    if (Visitor::user->Token() != token) co_return;    // another device has thrown him out: who is here now has not asked for it
    if (!co_await NetModule->DeleteAccount()) {
        if (Visitor::user->Token() == token)
            AlertWindow::Tell(Localized("没能注销：小岛联系不上。你的账号还在，稍后再试。", "UI_Account_DeleteFailed"));
        co_return;
    }
    Visitor::Window->CloseAll(true);
    Visitor::Level()->BackToMenu();    // first: the town saves when it closes
    co_await NetModule->CheckLogOut();
}
