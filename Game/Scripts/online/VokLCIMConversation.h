#pragma once
#include "online/VokLCQuery.h"

struct VokLCIMConversation;
struct VokLCIMMessage;

using OnNewMessage = Action<Ref<VokLCIMConversation>, Ref<VokLCIMMessage>>;

/// A channel in which players talk, with what this device has heard of it.
struct VokLCIMConversation : BaseVokLCObject {
    VokLCIMConversation() : BaseVokLCObject(LCClassName::IMConversation) {}

    /// Asks for what is new. The first time it fetches what was said before, later each new message is told to
    /// `newMessageAction`.
    /// Without it, and unless forced, what comes is not kept here. Empty also when no answer came.
    Task<List<Ref<VokLCIMMessage>>> QueryMessages(OnNewMessage newMessageAction = {}, bool forceAddNewMessage = false);
    /// Ends when the services have it. True: it arrived, once, whatever the line went through. False: they don't want it.
    Task<bool> Send(Ref<VokLCIMMessage> message);
    Task<> AddMembers(string userSystemId, bool needRuning);    // the player joins; `needRuning`: and listens
    Task<> RemoveMembers(string userSystemId);                  // he leaves
    Task<> DeleteChannel();
    void CheckHideMessages();    // takes out what somebody has hidden

    void AddMessages(const List<Ref<VokLCIMMessage>>& messages) { vokLCIMMessage.AddRange(messages); }
    void AddMessages(const Ref<VokLCIMMessage>& message) { vokLCIMMessage.Insert(0, message); }
    void AddHideMessages(const List<Ref<VokLCIMMessage>>& messages) { vokLCIMMessage_Hide.AddRange(messages); }
    void AddHidMessages(const Ref<VokLCIMMessage>& message) { vokLCIMMessage_Hide.Add(message); }
    const string& GetLastNewMessage() const { return lastNewMessage; }

    string ChannelName, ChannelId;
    int MessageCount = 0;     // of all that were ever sent
    string lastNewMessage;    // the id of the newest that was fetched
    bool isInitMessage = false;
    List<Ref<VokLCIMMessage>> vokLCIMMessage;         // to be seen, the newest first
    List<Ref<VokLCIMMessage>> vokLCIMMessage_Hide;    // the game's own, as they came
};

ENUM(VokLCQueryConditionType, EqualTo = 0);
struct VokLCQueryCondition {
    string Key;
    ::Value Value;
    VokLCQueryConditionType type = VokLCQueryConditionType::EqualTo;
};

/// Looks for a channel by its name:
/// co_await VokIMSystem::Intance()->GetQuery()->WhereEqualTo(VokConversationKey::conversationId, name)->Find();
struct VokIMQuery : VokLCQuery<VokLCIMConversation> {
    VokIMQuery() : VokLCQuery(LCClassName::IMConversation) {}
    Query WhereEqualTo(const string& key, const Value& value) override;
    Task<Rows> Find() override;    // one, or none; it throws when no answer came

    bool UnNeedRuningOnFinded = false;    // else whoever finds it also listens to it
    List<VokLCQueryCondition> Conditions;
};
struct VokConversationKey {
    static constexpr const char* conversationId = "conversationId";
};
struct VokConversationName {
    static constexpr const char* World = "World";
};
