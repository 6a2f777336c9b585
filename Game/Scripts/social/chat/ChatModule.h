#pragma once
#include "modules/BaseModule.h"
#include "social/chat/ChatMessages.h"

struct VokLCIMConversation;

/// A message that has just arrived.
struct ReceiveMessageData : Object {
    Ref<VokLCIMConversation> conversation;
    Ref<VokLCIMMessage> message;
};

struct ChatEventName {
    static constexpr Event<Ref<ReceiveMessageData>> ReceiveMessage = "ReceiveMessage";
    static constexpr Event<> UpdateShowDataEnd = "UpdateShowDataEnd", AddNewChat = "AddNewChat",
                             ChatMessageCountChanged = "ChatMessageCountChanged";
    static constexpr Event<string> ChatHeadListChanged = "ChatHeadListChanged";            // a friend, or the empty text
    static constexpr Event<string> HelpMessageStateChanged = "HelpMessageStateChanged";    // a request for help
    static constexpr Event<string> HideMessage = "HideMessage";                            // a message
};

/// The player's channels: his island, the one he visits, his guild, and one for each friend with whom he chats.
/// A channel is found by its name; everything here is kept by the id that the services gave it. Players are known by
/// their system ids.
struct ChatModule : BaseModule {
    Task<> Init();
    Task<> UnInit();
    Task<> ReloadVokLCIMMessage();    // one channel that fails does not keep the others away
    Task<> JoinMissing();             // those that could not be reached before
    void OnPlayerLeft() override;

    // His island and the one he visits
    static string CombineIslandChatID(const string& userSystemId) { return "Island_" + userSystemId; }
    Task<> CheckIslandChatChannel();
    Task<> ExitIslandChatChannel();
    Task<> DeleteIslandChannel();
    Task<> CheckFriendIslandChatChannel(string friendUserId);
    Task<> ExitFriendIslandChatChannel();
    Task<Ref<VokLCIMConversation>> GetIslandConversation() { co_return islandConversation; }
    Task<Ref<VokLCIMConversation>> GetFriendIslandConversation() { co_return friendIslandConversation; }
    bool IsVisitingFriend() const { return bool(friendIslandConversation); }

    // The guild
    static string CombineGuildChatID(const string& guildID) { return "Guild_" + guildID; }
    Task<> CheckGuildChatChannel();
    Task<> CheckGuildChatChannel(string guildID);    // he has joined it
    Task<> ExitGuildChatChannel(string guildID);
    Task<> DeleteChannel();    // the guild is gone

    // Friends
    Task<> CreateChannelWithFriendAsync(string friendUserId, bool showTip);
    Task<> CheckFriendChatChannel();
    Task<> CheckCreateChannelConversation(string friendUserId, string userSystemId, string friendChatChannelId);
    Ref<VokLCIMConversation> GetFriendConversation(const string& friendUserId) const {
        return FriendsConversationsCache.Get(friendUserId);
    }
    string GetFriendByConversationId(const string& channelId) const { return FriendsConversationsIdCache.Get(channelId); }
    bool IsOpenChannel(const string& channelId) const;                      // of an island or the guild
    void ForgetFriend(const string& friendUserId);                          // he is none any more: nobody hears of what he writes
    void SetFriendQueryMessages(const string& friendUserId, bool isAdd);    // listens to him, or no longer
    Ref<VokLCIMConversation> GetConversation(HeadChannelType channelType, const string& isFriendTypeId = {}) const;

    // With whom he chats, and what he has not read
    const Dictionary<string, string>& GetChatList() const;    // friend -> channel
    void RemoveAtChatList(const string& friendUserId);
    bool IsWaitingChatChannel(const string& channelId) const;     // its messages are counted
    int GetChannelMessageCount(const string& channelId) const;    // those that he has read
    void SetChannelMessageCount(const string& channelId, int count);
    int GetNewMessageCount(const string& channelId) const { return ChannelNewMessageCountCache.Get(channelId); }
    int CountNewMessages() const;    // in all channels where he can chat
    void SenNewMessageCache(const string& channelId, int messageCount) {
        ChannelNewMessageCountCache[channelId] = std::abs(messageCount);
    }
    void RemoveCannelNewMessageCache(const string& channelId) { ChannelNewMessageCountCache.Remove(channelId); }
    void CheckPostNewMessage(const string& channelId, int messageCount);    // the channel has so many now
    void ReadMessage() { OnReadMessage(); }
    void PostHeadListChanged(const string& friendUserId) {
        ChatEvent->PostEvent(ChatEventName::ChatHeadListChanged, friendUserId);
    }
    void PostNewMessageCountChange() { ChatEvent->PostEvent(ChatEventName::ChatMessageCountChanged); }
    void PostAddNewChat() { ChatEvent->PostEvent(ChatEventName::AddNewChat); }
    void OnUpdateShowDataEnd() { ChatEvent->PostEvent(ChatEventName::UpdateShowDataEnd); }

    // Messages: ChatModule.Messages.cpp
    /// True once the services have it. Else the player knows why, if it was a line that he has typed (messageType -1).
    Task<bool> SendMessageText(string text, int messageType, HeadChannelType chatType, string isFriendId = {});
    void OnMessage(Ref<VokLCIMConversation> conversation, Ref<VokLCIMMessage> message);
    /// What is to be seen in a channel, the newest first. It counts as read from then on.
    Task<List<Ref<VokLCIMMessage>>> QueryMessages(HeadChannelType channelType, string isFriendTypeId = {});
    // The same without reading them
    Task<List<Ref<VokLCIMMessage>>> QueryGuildMessages();
    Task<List<Ref<VokLCIMMessage>>> QueryIslandMessages();
    Task<List<Ref<VokLCIMMessage>>> QueryFriendIslandMessages();

    Ref<EventCenter> ChatEvent = New<EventCenter>();
    string CurrentChannelId;    // the chat window shows it
    bool IsChating = false;     // the chat window is open
    Ref<VokLCIMConversation> friendIslandConversation, islandConversation;
    Ref<VokLCIMConversation> vokConversation;    // of the guild
    bool IsNeedReLoadData = false;               // he has changed his guild
    Action<> OnReadMessage;
    Dictionary<string, Ref<VokLCIMConversation>> FriendsConversationsCache;    // friend -> his channel
    Dictionary<string, string> FriendsConversationsIdCache;                    // channel -> friend
    Dictionary<string, int> ChannelNewMessageCountCache;                       // channel -> messages not read
    string ChatingFriendId;                                                    // whose chat the window shows
private:
    void OnLinkedAgain() { JoinAgain(); }
    Task<> JoinAgain();
    Task<bool> SendTo(Ref<VokLCIMMessage> message, HeadChannelType chatType, string isFriendId);
    void ReadOwnMessage(const string& channelId);
    Task<> ReloadWatered();
};
