#pragma once
#include "modules/ModuleControl.h"
#include "social/chat/ChatMessages.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

/// A channel in which the player can chat.
struct ChatHeadSelectData : SelectItemData {
    static Ref<ChatHeadSelectData> Of(HeadChannelType type, const string& channelId, const string& friendId = {});
    string channelId;
    string friendId;    // of a guild: its picture
    HeadChannelType channelType = HeadChannelType::None;
};

struct ChatHeadSelectItemUI : PlaySelectItemUIAT<ChatHeadSelectData>, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void OnChangeIndex(int index) override;
    void OnClickRemoveChat();
    void CheckNewMessageShow();

    Ref<Image> headIcon, typeImage;
    Ref<Sprite> guildHeadSprite;                      // of an island
    Ref<Sprite> guildTypeSprite, friendTypeSprite;    // many hear it, or one
    Ref<Entity> closeChatBtn, newMessageTip, selectShow;
    Ref<LocalizationLabel> newMessageCount;
private:
    Task<> ShowFriend(string friendId);
};
struct ChatHeadSelectUI : ScrollSelectUIAT<ChatHeadSelectItemUI, ChatHeadSelectData> {};
