/*
 * Shows the channels in which the player can chat, as entries with a picture, a name and a counter
 * of new messages. OnLoadData fills an entry according to its channel type; a friend's name and
 * picture come later through ShowFriend, which must check that the entry still belongs to him. The
 * counter is read from ChatModule on loading and after each count event.
 */
#include "social/chat/ChatHeadItem.h"
#include "account/service/NetDataModule.h"
#include "graphics/Sprite.h"
#include "guild/GuildModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "social/chat/ChatModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(ChatHeadSelectItemUI, PlaySelectItemUI, headIcon, typeImage, guildHeadSprite, guildTypeSprite, friendTypeSprite,
    closeChatBtn, newMessageTip, selectShow, newMessageCount, OnClickRemoveChat);
DESCRIBE(ChatHeadSelectUI, BaseScrollSelectUIAT);

Ref<ChatHeadSelectData> ChatHeadSelectData::Of(HeadChannelType type, const string& channelId, const string& friendId) {
    auto head = New<ChatHeadSelectData>();
    head->channelType = type;
    head->channelId = channelId;
    head->friendId = friendId;
    return head;
}

void ChatHeadSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    Listen(ChatModule->ChatEvent, ChatEventName::ChatMessageCountChanged, {this, &ChatHeadSelectItemUI::CheckNewMessageShow});
    // An entry can be enabled before it has data; OnLoadData draws the counter then.
    if (IData) CheckNewMessageShow();
}
void ChatHeadSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const bool isFriend = IData->channelType == HeadChannelType::Friend;
    closeChatBtn->SetActive(isFriend);
    typeImage->sprite = isFriend ? friendTypeSprite : guildTypeSprite;
    if (isFriend) {
        // The name is emptied first, so that a reused entry doesn't show its former name while
        // ShowFriend waits.
        SetData("");
        ShowFriend(IData->friendId);
    } else if (IData->channelType == HeadChannelType::Guild) {
        headIcon->sprite = GuildModule->GetGuildAvatar(IData->friendId);
        const auto guild = GuildModule->GetCacheInfoData();
        SetData(guild ? guild->guildName : "");
    } else {
        headIcon->sprite = guildHeadSprite;
        SetData(Localized("当前小岛"));
    }
    CheckNewMessageShow();
}
// Nobody awaits this, so it deals with a missing answer itself. The id is taken by value: it must
// outlive the wait, during which IData may be replaced.
Task<> ChatHeadSelectItemUI::ShowFriend(string friendId) {
    Ref<LCUserData> user;
    try {
        user = co_await NetModule->FindUserDataBySystemId(friendId);
    } catch (const WendleGameService::NoAnswer& silence) {
        LogWarning("{0}", silence.what());
        co_return;    // the list is filled again when the services are back
    }
    if (IData->friendId != friendId) co_return;    // the entry shows another one by now
    headIcon->sprite = PlayerModule->GetPlayerAvatar(user);
    SetData(user ? user->PlayerName() : Localized("未知好友"));
}
void ChatHeadSelectItemUI::CheckNewMessageShow() {
    const int count = ChatModule->GetNewMessageCount(IData->channelId);
    newMessageTip->SetActive(count > 0);
    // 99 is shown as "99", 100 as "99+".
    newMessageCount->ChangeText(count > 99 ? "99+" : ::Text(count));
}
void ChatHeadSelectItemUI::OnChangeIndex(int index) {
    PlaySelectItemUIAT::OnChangeIndex(index);
    selectShow->SetActive(IsSelect());
}
// In a guild's entry friendId holds the picture instead, so this fits only the entries for which
// OnLoadData shows the close button.
void ChatHeadSelectItemUI::OnClickRemoveChat() { ChatModule->RemoveAtChatList(IData->friendId); }
