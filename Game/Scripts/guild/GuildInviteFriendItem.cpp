/*
 * Turns a friend's user data into a list entry and draws it as a row that can be picked or opened
 * as a chat. Of does all the waiting beforehand, so OnLoadData can draw from the finished entry.
 */
#include "guild/GuildInviteFriendItem.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/TellSilence.h"
#include "player/ProfileWidgets.h"
#include "social/chat/ChatModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(GuildInviteFriendItem, PlaySelectItemUI, avatarHeadUI, levelText, stateText, (hereDot), (selectShow), OnClickChat);
DESCRIBE(GuildeInviteFriendSelectUI, BaseScrollSelectUIAT);

Task<Ref<GuildInviteFriendItemData>> GuildInviteFriendItemData::Of(Ref<LCUserData> user) {
    auto entry = New<GuildInviteFriendItemData>();
    entry->userData = user;
    entry->membersID = user->WendleGameSystemId();
    entry->userName = user->UserName();
    entry->playerName = user->PlayerName();
    entry->level = ::Text(user->Level());
    entry->playerAvatarId = user->PlayerAvatarId();
    // The two requests run one after the other, and the entry is handed out only once both have
    // answered; if either throws, there is no entry.
    entry->uidNumber = co_await user->GetUIDNumber();
    entry->state = co_await ModuleControl::NetModule->GetUserOnLineState(user);
    co_return entry;
}

void GuildInviteFriendItem::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    avatarHeadUI->SetHeadImage(IData->playerAvatarId, IData->membersID, IData->userData, "");
    SetData(IData->playerName);
    levelText->ChangeText(Format(Localized("等级 {0}"), IData->level));
    const bool isHere = IData->state.stateIndex == 1;
    // Only stateIndex 1 gets the green text and the dot.
    stateText->ChangeText(isHere ? "<color=#5DCF3E>" + IData->state.stateDesc + "</color>" : IData->state.stateDesc);
    if (hereDot) hereDot->SetActive(isHere);
    // The pick lives in selectShow alone, not in the entry, so loading a row again clears it.
    if (selectShow) selectShow->SetActive(false);
}
void GuildInviteFriendItem::OnClickChat() {
    // Further taps do nothing while the chat is still being opened.
    if (opening.IsDone()) opening = TellSilence(ChatModule->CreateChannelWithFriendAsync(IData->membersID, true));
}
bool GuildInviteFriendItem::SeTSelect() {
    selectShow->SetActive(!selectShow->IsActive());
    return selectShow->IsActive();
}
