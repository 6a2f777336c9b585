/*
 * Fetches what is new in a channel, sends messages, lets the player join or leave, and finds a
 * channel by its name. Questions go out through the one VokIMSystem, and the answers end up in the
 * channel object. QueryMessages moves the cursor lastNewMessage on and sorts the news into two
 * lists, lines to be seen and hide operations; CheckHideMessages then takes out of the first what
 * the second names. Messages are asked for and sent by ChannelId, which VokIMQuery::Find or
 * AddMembers fills in beforehand.
 */
#include "online/VokLCIMConversation.h"
#include "account/service/UserModule.h"
#include "frame/TestDebugLog.h"
#include "frame/Visitor.h"
#include "online/VokIMSystem.h"
#include "social/chat/ChatMessages.h"

DESCRIBE(VokLCIMMessageData, Object, MessageType, Value);
DESCRIBE(VokLCIMMessage, Object, senderId, createTime, param, id);
DESCRIBE(VokLCIMTextMessage, VokLCIMMessage, content);

using WendleGameService::NoAnswer, WendleGameService::RowMap;
using Field = VokIMSendDataBodyKey;
using Messages = List<Ref<VokLCIMMessage>>;

constexpr const char *Channel = "CHANNEL", *Result = "result";

static Ref<VokIMSystem> Link() { return VokIMSystem::Intance(); }

// ---- messages

Ref<VokLCIMMessageData> VokLCIMMessageData::Of(int type, const string& value) {
    auto data = New<VokLCIMMessageData>();
    data->MessageType = type;
    data->Value = value;
    return data;
}
int64_t VokLCIMMessage::SentTimestamp() const {
    // The seconds are multiplied before the cast, so a fraction of a second isn't lost: 12.5
    // becomes 12500.
    const auto time = DateTime::Parse(createTime);
    return time ? int64_t(time->ToUnixSeconds() * 1000) : 0;
}

// ---- what is said in a channel

/// What was said after the message `cursor`, the oldest first.
static Task<Ref<IMAPINetData>> AskMessages(Ref<VokLCIMConversation> channel, string cursor, bool showLog) {
    return Link()->Request(New<VokIMSendData>(VokIMEventTypeEnum::QUERY_MESSAGE,
                               RowMap{{Field::conversationType, Channel}, {Field::conversationId, channel->ChannelId},
                                   {Field::channelName, channel->ChannelName}, {Field::cursorId, cursor}}),
        showLog);
}
static Messages MessagesIn(const Ref<IMAPINetData>& reply) {
    // Entries that are none are dropped here, so the loops in QueryMessages may use each message
    // unchecked.
    return Messages(reply->GetResult<List<Ref<VokLCIMTextMessage>>>(Result).Where([](auto& message) { return bool(message); }));
}

Task<Messages> VokLCIMConversation::QueryMessages(OnNewMessage newMessageAction, bool forceAddNewMessage) {
    Messages news;
    try {
        const auto reply = co_await AskMessages(this, lastNewMessage, !newMessageAction);
        // Somebody else may have asked meanwhile
        news = MessagesIn(reply).Where([this](auto& message) { return message->id > lastNewMessage; });
        // The oldest comes first, so the last one is the new cursor. It moves on even when nothing
        // is kept below: those messages are in the returned list only, and the next question
        // starts after them.
        if (!news.IsEmpty()) lastNewMessage = news.Last()->id;
        // The first answer is history: nobody is told of it, and lines without a param are left
        // out. Each line goes in at the front, so 1, 2, 3 end up as 3, 2, 1.
        if (!isInitMessage) {
            for (auto& message : news)
                if (message->IsHideOperation()) AddHidMessages(message);
            for (auto& message : news)
                if (message->param && !message->IsHideOperation()) AddMessages(message);
        } else if (newMessageAction || forceAddNewMessage) {
            const auto tell =
                newMessageAction ? newMessageAction : Link()->OnMessage;    // whoever reads them first: all hear of them
            for (auto& message : news) {
                if (message->IsHideOperation()) AddHidMessages(message);
                else AddMessages(message);
                tell(this, message);
            }
        }
        const auto additional = reply->additionalData.To<RowMap>();
        // Without a total from the services the lines kept here are counted, before the hidden
        // ones go: 10 lines of which 2 are hidden give 10.
        MessageCount =
            additional.Contains("totalmessagelount") ? additional.Get("totalmessagelount").To<int>() : vokLCIMMessage.Count();
        CheckHideMessages();
        // Set only after an answer. When none came, the next call still takes what it gets for
        // history.
        isInitMessage = true;
    } catch (const NoAnswer& silence) {
        LogWarning("{0}拉取消息失败:{1}", ChannelId, silence.what());
    } catch (const Forbidden& refused) {
        LogWarning("{0}拉取消息失败:{1}", ChannelId, refused.what());
    } catch (const std::exception& error) { LogException(error, ChannelId + "拉取消息失败"); }
    co_return news;
}

void VokLCIMConversation::CheckHideMessages() {
    // The Text of a hide operation is the id of the message that has to go. The whole hide list is
    // read each time, so it also catches lines that were fetched later. Each entry needs a param;
    // IsHideOperation has checked that before QueryMessages adds one.
    List<string> hidden;
    for (auto& message : vokLCIMMessage_Hide)
        if (const auto operation = ConfigUtil::ParserToKeyData<HideOperationMessage>(message->param->Value);
            operation->hideOperationType == HideOperationType::Hide)
            hidden.Add(operation->Text);
    if (!hidden.IsEmpty()) vokLCIMMessage.RemoveWhere([&](auto& message) { return hidden.Contains(message->id); });
}

Task<bool> VokLCIMConversation::Send(Ref<VokLCIMMessage> message) {
    RowMap body{{Field::conversationType, Channel}, {Field::conversationId, ChannelId}, {Field::channelName, ChannelName},
        {Field::number, VokIMSendData::NewNumber()}};
    if (const auto line = As<VokLCIMTextMessage>(message)) {
        body[Field::content] = line->content;
        // The param goes along with plain text, too: QueryMessages leaves lines without one out of
        // the history.
        body[Field::param] = Ref<Object>(VokLCIMMessageData::Of(line->MessageType(), line->content));
    }
    const int period = Link()->Period();
    // The history has to be fetched before sending. Otherwise the player's own line could come in
    // as part of it, and OnMessage would not tell of it.
    if (!isInitMessage) co_await QueryMessages({}, true);
    refusal = nullptr;
    // Silence leads back here, and Linked waits for the next open line. A refusal is an answer: it
    // ends the loop with false and stays in `refusal` for the caller.
    while (co_await Link()->Linked(period)) {
        try {    // again with the same number: the services may have read it before the line broke
            refusal = VokIMSystem::RefusalIn(
                co_await Link()->SendAwait<IMAPINetData>(New<VokIMSendData>(VokIMEventTypeEnum::SEND_MESSAGE, body)));
            co_return !refusal;
        } catch (const NoAnswer&) {}
    }
    throw NoAnswer("the player has left before his message arrived in {0}", ChannelName);
}

// ---- who talks there

Task<> VokLCIMConversation::AddMembers(string userSystemId, bool needRuning) {
    // Request would throw on a refusal, but here its code decides: 403 ends quietly and leaves
    // ChannelId as it was, any other code counts as no answer.
    const auto reply = co_await Link()->SendAwait<IMAPINetData>(
        New<VokIMSendData>(VokIMEventTypeEnum::JOIN_CHANNEL, RowMap{{Field::channelName, ChannelName}}));
    if (const auto refusal = VokIMSystem::RefusalIn(reply)) {
        if (refusal->code != "403") throw NoAnswer("{0}: {1} {2}", ChannelName, refusal->code, refusal->message);
        TestDebugLog::IMLog([&] { return "不再是频道成员: " + ChannelName; });    // sent away a moment ago
        co_return;
    }
    const string id = reply->GetResult<string>(Field::channelId);
    if (id.empty()) co_return;
    ChannelId = id;
    if (needRuning) Link()->SetConversation(this);
}
Task<> VokLCIMConversation::RemoveMembers(string userSystemId) {
    // Request throws on a refusal or on silence, so the game stops listening only after the
    // services have agreed.
    co_await Link()->Request(New<VokIMSendData>(VokIMEventTypeEnum::EXIT_CHANNEL, RowMap{{Field::channelId, ChannelId}}));
    Link()->RemoveConversation(this);
}
Task<> VokLCIMConversation::DeleteChannel() {
    if (ChannelId.empty()) co_return;
    co_await Link()->Request(New<VokIMSendData>(VokIMEventTypeEnum::DISBAND_CHANNEL, RowMap{{Field::channelId, ChannelId}}));
    Link()->RemoveConversation(this);
}

// ---- finding one

VokIMQuery::Query VokIMQuery::WhereEqualTo(const string& key, const Value& value) {
    // Find reads Conditions and not the SQL that the base class gathers. The base call keeps that
    // SQL in step and returns the query for chaining.
    Conditions.Add({key, value});
    return VokLCQuery::WhereEqualTo(key, value);
}
Task<VokIMQuery::Rows> VokIMQuery::Find() {
    const auto condition = Conditions.Find([](auto& one) { return one.Key == VokConversationKey::conversationId; });
    if (condition.Key.empty()) {
        TestDebugLog::IMLog([] { return "没有找到查询条件: conversationId"; });
        co_return Rows();
    }
    // The value under the key conversationId is a channel's name and is sent as one:
    // WhereEqualTo(conversationId, "World") asks for the channelName World. The id comes with the
    // reply.
    const string name = condition.Value.ToText();
    const auto reply =
        co_await Link()->Request(New<VokIMSendData>(VokIMEventTypeEnum::QUERY_CHANNEL_INFO, RowMap{{Field::channelName, name}}));
    auto conversation = New<VokLCIMConversation>();
    conversation->ChannelId = reply->GetResult<string>("id");
    conversation->ChannelName = reply->GetResult<string>("name");
    if (conversation->ChannelId.empty()) {
        TestDebugLog::IMLog([&] { return "没有找到频道: " + name; });
        co_return Rows();
    }
    if (!UnNeedRuningOnFinded) Link()->SetConversation(conversation);
    Log("初始化频道: {0} id: {1}", conversation->ChannelName, conversation->ChannelId);
    co_return Rows{conversation};
}
