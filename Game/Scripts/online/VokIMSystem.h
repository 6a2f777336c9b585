#pragma once
#include "account/service/NetDataModule.h"

struct VokIMQuery;
struct VokLCIMConversation;
struct VokLCIMMessage;
struct WebSocket;

/// What a message on the line is about. Most of them this game has no use for.
ENUM(VokIMEventTypeEnum, NONE, ERROR, QUERY_MESSAGE, QUERY_CONTACT_LIST, HANDLE_READ_MESSAGE, PUSH_SYSTEM_MESSAGE, CLICK_MESSAGE,
    SEND_MESSAGE, AT_MEMBER, SEND_FRIEND_REQUEST, QUERY_FRIEND_REQUEST, DELETE_FRIEND_RELATIONSHIP, ACCEPT_FRIEND_REQUEST,
    QUERY_FRIEND_RELATIONSHIP, QUERY_CHANNEL, QUERY_CHANNEL_INFO, QUERY_MEMBER_AND_STATUS, EXIT_CHANNEL, JOIN_CHANNEL,
    CHANNEL_MEMBER_STATUS_CHANGE, DISBAND_CHANNEL, EVENT_MESSAGE, EVENT_CONFIRM);

using IMAPINetData = WendleGameService::NetDataAPIResult;      // one thing
using IMAPINetDatas = WendleGameService::NetDatasAPIResult;    // several

NAMES(VokIMSendDataBodyKey, conversationType, conversationId, channelName, param, cursorId, content, channelId, number);

/// One question.
struct VokIMSendData : Object {
    explicit VokIMSendData(VokIMEventTypeEnum Event, WendleGameService::RowMap Body = {}) : Event(Event), Body(std::move(Body)) {}
    string GetSendData() const;    // as it goes over the line
    static string NewNumber();     // that nobody else has

    string requestId;
    VokIMEventTypeEnum Event;
    WendleGameService::RowMap Body;
};

/// He may not do that there: he has left, or was sent away a moment ago. No fault of the game.
struct Forbidden : Error {
    using Error::Error;
};

/// The line to the services on which players talk and on which news arrive. It is held from sign-in to sign-out: when
/// it breaks, it is opened again.
/// Once a second it asks in which channels something is new, and for that where the game listens.
struct VokIMSystem : Object {
    static Ref<VokIMSystem> Intance() { return InstanceOf<VokIMSystem>(); }
    Task<> StartLink();
    Task<> StopLink();
    bool IsLinked() const;
    int Period() const { return period; }    // another one for each sign-in
    /// Waits until the line is open. False: the player of that period has left.
    Task<bool> Linked(int ofPeriod);

    bool Send(Ref<VokIMSendData> data);
    /// The answer; a refusal is one, too, with its code. Throws NoAnswer when the line is closed, breaks or stays silent.
    template <class T> Task<Ref<T>> SendAwait(Ref<VokIMSendData> data, bool showLog = true) {
        const auto reply = co_await Ask(data, showLog);
        auto typed = As<T>(reply);
        if (!typed) throw Error("解析消息失败: {0}", reply->ownerData.ToText());
        co_return typed;
    }
    static Ref<WendleGameService::FailResponse> RefusalIn(
        const Ref<WendleGameService::IMAPINetBaseData>& answer);    // none: it is none
    /// The same for what must work. A refusal throws; where another try may help, it counts as no answer.
    Task<Ref<IMAPINetData>> Request(Ref<VokIMSendData> data, bool showLog = true);

    void SetConversation(const Ref<VokLCIMConversation>& conversation);    // listens to it
    void RemoveConversation(const Ref<VokLCIMConversation>& conversation);
    Ref<VokIMQuery> GetQuery() const;
    Task<Ref<VokLCIMConversation>> CreateConversation(string channelName);
    /// Counts the messages in each of the player's channels, and tells which one is the newest there.
    Task<Dictionary<string, string>> QueryContactListAsync();

    Task<> SendChatToEvent(string userId, string toFriendId, string ChatChannelId);
    Task<> SendEmailEvent(List<string> userIdList);
    void CheckConfermEvent() { CheckConfermEventAsync(); }
    Task<> CheckConfermEventAsync();
    void AddEvenId(const Ref<WendleGameService::EventData>& event) { EvenDataList.Add(event); }
    void OnReceiveMessage(const string& text);

    Action<Ref<VokLCIMConversation>, Ref<VokLCIMMessage>> OnMessage;     // a new message in a channel to which the game listens
    Action<> OnLinkedAgain;                                              // the line had been broken
    Dictionary<string, Ref<VokLCIMConversation>> runingConversations;    // by name: those to which it listens
    List<Ref<WendleGameService::EventData>> EvenDataList;                // news that nobody has confirmed yet
    bool isRuning = false;

private:
    using Answer = Action<Ref<WendleGameService::IMAPINetBaseData>>;
    Task<bool> Connect();
    Task<> HoldLink(int ofPeriod);
    static Task<> LookWhy();
    Task<> ReceiveLoopMessageCheck(int ofPeriod);
    Task<> ConfermEventAsync();
    Task<Ref<WendleGameService::IMAPINetBaseData>> Ask(Ref<VokIMSendData> data, bool showLog);
    void OnBroken(const string& reason);

    Ref<WebSocket> clientWebSocket;
    Dictionary<string, Answer> waitReceive;    // who waits for which answer
    int period = 0;
};
