/*
 * Lists the player's friends so that he can pick one to chat with, and shows a hint when there are
 * none.
 */
#include "social/chat/FriendChatSelectWindow.h"
#include "guild/GuildInviteFriendItem.h"
#include "online/LCUserData.h"
#include "online/TellSilence.h"
#include "social/FriendModule.h"
#include "ui/ShortLoadWindow.h"

DESCRIBE(FriendChatSelectUI, BaseObject, guildeInviteFriendSelectUI, nullTip);

void FriendChatSelectUI::Open() { TellSilence(ShowFriends()); }
Task<> FriendChatSelectUI::ShowFriends() {
    const ShortLoadJob waiting(ShortLoadKey::ChatList, "加载中……");
    // Filled completely before the list opens, since each entry may wait for the network; until
    // then the old list stays.
    List<Ref<GuildInviteFriendItemData>> entries;
    for (auto& one : co_await ModuleControl::FriendModule->GetFriendDataList(false))
        entries.Add(co_await GuildInviteFriendItemData::Of(one));
    guildeInviteFriendSelectUI->Open(entries);
    nullTip->SetActive(entries.IsEmpty());
}
