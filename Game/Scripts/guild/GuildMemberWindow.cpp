/*
 * Puts two faces on the member list of the base class: one to look at members and act on a single
 * one, the other to tick several and send them away. The base loads, sorts and redraws; it calls
 * OnLoaded after each load and OnSelect for each tap. Ticks live in the members' data, from which
 * the removal gathers its ids.
 */
#include "guild/GuildMemberWindow.h"
#include "guild/GuildDeed.h"
#include "guild/GuildModule.h"
#include "player/ProfileWidgets.h"
#include "ui/AlertWindow.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(GuildMemberUI, BaseGuildMembersUI, KickBtn, flBtns, OnTouchFlBtnMask, OnClickKickBtn, OnClickInviteFriends);
DESCRIBE(GuildRemoveMemberUI, BaseGuildMembersUI, nullTip, sendAway, OnClickConfirnBtn);

void GuildMemberUI::OnEnable() {
    BaseGuildMembersUI::OnEnable();
    flBtns->Close();
}
// Asked again after each load, since his own post may have changed meanwhile.
void GuildMemberUI::OnLoaded() { KickBtn->SetActive(GuildModule->UserIsGuildPresident() || GuildModule->UserIsAdmin()); }
void GuildMemberUI::OnSelect(Ref<GuildMemberItem> item) {
    const auto member = item->GetIData();
    if (member->membersID == GuildModule->UserSystemId()) BaseFlBtnsGroup::ShowPlayerInfo(member->membersID);
    else flBtns->Show(item->avatarHeadUI->entity->Position(), member);
}
void GuildMemberUI::OnClickKickBtn() { GuildRemoveMemberWindow::Instance()->Show(); }
void GuildMemberUI::OnClickInviteFriends() { UIExtensionModule->ShowWindow("GuildInviteFriendWindow"); }

// ---- sending somebody away

void GuildRemoveMemberUI::Open() {
    nullTip->SetActive(false);    // nobody knows yet
    BaseGuildMembersUI::Open();
}
void GuildRemoveMemberUI::OnLoaded() {
    // The base has filled the list by now, so the count is that of the members who may be sent
    // away.
    const bool isAnybody = guildemberItemSelectUI->Count() > 0;
    nullTip->SetActive(!isAnybody);
    sendAway->SetActive(isAnybody);
}
List<string> GuildRemoveMemberUI::Ticked() const {
    return members.Where([](auto& member) { return member->isTicked; }).Select([](auto& member) { return member->membersID; });
}
void GuildRemoveMemberUI::OnClickConfirnBtn() {
    if (Ticked().IsEmpty()) return;
    AlertWindow::Show({.content = "是否将选择的成员请离公会？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this] {
        // The ticks are read again on confirming: the list may have been reloaded while the
        // question was open, and somebody ticked may have left.
        if (const auto ids = Ticked(); !ids.IsEmpty()) GuildDeed(GuildModule->RemoveGuildMember(ids));
    }}});
}
