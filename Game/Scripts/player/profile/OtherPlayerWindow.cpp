/*
 * Shows another player's details, with buttons to befriend, visit, delete or report him. Open
 * hides the content and starts Load, which runs ShowInfo and closes the window if nothing came of
 * it. The window can be opened for somebody else during a request, so both compare their own id
 * with playerId after waiting. Following, visiting and deleting go through Begin, which runs one
 * at a time.
 */
#include "player/profile/OtherPlayerWindow.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/ProfileWidgets.h"
#include "social/FriendModule.h"
#include "town/build/InputControlModule.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(OtherPlayerUI, BaseObject, content, avatarHeadUI, nameText, playerUId, levelText, followButton, deleteFriendButton,
    OnClickCopyId, OnClickFollow, OnClickVisit, OnClickDeleteFriend, OnClickReport);

void OtherPlayerUI::Open(Ref<OtherPlayerData> param) {
    playerId = param->playerId;
    for (auto& part : {content, followButton}) part->SetActive(false);
    Load(playerId, param->userData);
}
Task<> OtherPlayerUI::Load(string id, Ref<LCUserData> user) {
    co_await TellSilence(ShowInfo(id, user));
    // Content still hidden means that ShowInfo failed or found nobody. The id is compared so that
    // an old request does not close the window on a newer player.
    if (id == playerId && !content->IsActive()) OtherPlayerWindow::Instance()->Close();    // it would stay empty
}
Task<> OtherPlayerUI::ShowInfo(string id, Ref<LCUserData> user) {
    if (!user) user = co_await NetModule->FindUserData(id);
    if (!user) co_return TopMiddleMessage::Show(Format(Localized("该账号信息已过期： {0}"), id));
    const bool isFriend = co_await FriendModule->IsFriend(id);
    const string number = co_await user->GetUIDNumber();
    // The last wait is over here, so the widgets below are all filled for the same player. Content
    // is switched on at the end, which also tells Load that it worked.
    if (id != playerId) co_return;    // somebody else is shown by now
    uidNumber = number;
    avatarHeadUI->SetHeadImage(user->PlayerAvatarId(), id, user, "");
    nameText->ChangeText(user->PlayerName());
    playerUId->ChangeText(Localized("编号：", "UI_Friend_UIDNumber") + number);
    levelText->ChangeText(Format(Localized("等级 {0}"), user->Level()));
    followButton->SetActive(!isFriend);
    deleteFriendButton->SetActive(isFriend);
    content->SetActive(true);
}

template <class F> void OtherPlayerUI::Begin(F deed) {
    // While a request runs, a further press is dropped, not queued.
    if (busy.IsDone()) busy = TellSilence(deed());
}
void OtherPlayerUI::OnClickCopyId() { FriendModule->CopyNumberId(uidNumber); }
void OtherPlayerUI::OnClickFollow() {
    Begin([&] { return FriendModule->RequestAddFriend(playerId); });
}
void OtherPlayerUI::OnClickVisit() {
    Begin([&] { return FriendModule->RequestVisitFriend(playerId); });
}
void OtherPlayerUI::OnClickDeleteFriend() {
    // The id is copied when the question is asked, so the answer concerns that player even if
    // playerId has changed since.
    AlertWindow::Show({.content = Localized("确定删除好友？", "UI_OtherPlayer_DeleteFriend"),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, id = playerId] { Begin([&] { return Delete(id); }); }}});
}
Task<> OtherPlayerUI::Delete(string id) {
    // If the deletion throws, the window stays open.
    co_await ModuleControl::FriendModule->DeleteFriend(id);
    OtherPlayerWindow::Instance()->Close();
}
void OtherPlayerUI::OnClickReport() { InputControlModule->ShowReportInput(playerId); }
