/*
 * Sends messages to the chat's channels, acts on those that arrive and fetches what was said.
 * SendMessageText checks and wraps a text, and SendTo finds the conversation and hands it over.
 * OnMessage passes visible messages on as events and carries out the hidden ones. QueryMessages
 * also marks its channel as read, which the guild and island queries don't. The read count and the
 * cached number of new messages belong together: whoever changes them here changes both, then
 * posts the change.
 */
#include "social/chat/ChatModule.h"
#include "account/service/NetDataModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "guild/GuildModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokIMSystem.h"
#include "online/VokLCIMConversation.h"
#include "player/PlayerModule.h"
#include "social/FriendModule.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

using Messages = List<Ref<VokLCIMMessage>>;

static Ref<GlobalSettingData> Settings() { return GlobalSettingCfg::Instance()->GetGlobalSettingData(); }

// ---- sending

/// Without what nobody sees.
static string Visible(string text) {
    for (auto* blank : {" ", "\t", "\n", "\u200B"}) text = Replace(text, blank, "");
    return Trim(text);
}
// Blanks don't count towards the limit: with 10 allowed, "hello world" passes with its ten
// letters. The length is in UTF-16 units, so most emoji take 2. Only the check uses the stripped
// text; what is sent keeps its blanks.
static bool CheckLine(const string& text) {
    const string visible = Visible(text);
    const int most = Settings()->ChatInputCount;
    if (visible.empty()) TopMiddleMessage::Show("请输入消息后再发送！");
    else if (Utf16Length(visible) > most) TopMiddleMessage::Show(Format(Localized("输入内容过长超过{0}"), most));
    else return true;
    return false;
}
static Ref<VokLCIMMessage> MakeMessage(const string& text, int messageType) {
    switch (messageType) {
    case LCMessageType::ItemHelp: return New<LCIMTextMessage_Tumbro_ItemHelp>(text);
    case LCMessageType::ItemHelp_Ship: return New<LCIMTextMessage_Tumbro_ItemHelp_Ship>(text);
    case LCMessageType::OperationNotify: return New<LCIMTextMessage_Tumbro_OperationNotify>(text);
    case LCMessageType::HideOperation: return New<LCIMTextMessage_Tumbro_HideOperation>(text);
    case LCMessageType::Text: break;
    // An unknown type is logged but still goes out as plain text.
    default: LogError("未知消息类型");
    }
    return New<VokLCIMTextMessage>(text);
}

Task<bool> ChatModule::SendMessageText(string text, int messageType, HeadChannelType chatType, string isFriendId) {
    const bool isTyped = messageType == LCMessageType::Text;
    if (isTyped && !CheckLine(text)) co_return false;
    // The sending starts here and isn't cancelled when the patience below runs out; its result is
    // awaited at the end.
    const auto sending = SendTo(MakeMessage(text, messageType), chatType, isFriendId);
    if (isTyped) {
        // While the services are away the player may go on: the message goes as soon as they are back
        const ShortLoadJob waiting(ShortLoadKey::SendMessageText, "发送中……");
        // Unscaled time, so the two seconds pass even while the game's own time stands still.
        const double patience = Frame::unscaledTime + 2;
        co_await Until([=] { return sending.IsDone() || Frame::unscaledTime > patience; });
        if (!sending.IsDone()) TopMiddleMessage::Show("暂时连不上，一连上就替你发出去。");
    }
    // Failures are logged and become false, so the caller needs no handling of its own.
    try {
        co_return co_await sending;
    } catch (const WendleGameService::NoAnswer& silence) {
        LogWarning("{0}", silence.what());
    } catch (const std::exception& error) { LogException(error); }
    co_return false;
}

/// It waits while the services are away.
Task<bool> ChatModule::SendTo(Ref<VokLCIMMessage> message, HeadChannelType chatType, string isFriendId) {
    const auto link = VokIMSystem::Intance();
    const int period = link->Period();
    while (chatType == HeadChannelType::Friend && co_await link->Linked(period)) {
        try {
            const auto own = co_await NetModule->GetPlayerLC(), other = co_await NetModule->ReFindUserData(isFriendId);
            if (!own || !other || FriendModule->CheckBlockState(own, other, true)) co_return false;
            break;
        } catch (const WendleGameService::NoAnswer&) {}
        // The pause stands after the handler because C++ allows no co_await inside one.
        co_await RealSeconds(1);
    }
    if (chatType == HeadChannelType::None) co_return false;
    const auto conversation = GetConversation(chatType, isFriendId);
    // SendMessageText catches this, logs it and returns false.
    if (!conversation) throw Error("there is no channel for this message");
    const string channel = conversation->ChannelId;
    // Remembered to notice whether the channel was read during the sending. If it stood at 10 and
    // QueryMessages has set it to 11 meanwhile, the own message is already included and must not
    // be added again. Hidden operations are never added.
    const int read = GetChannelMessageCount(channel);
    if (co_await conversation->Send(message)) {
        if (!message->IsHideOperation() && GetChannelMessageCount(channel) == read) ReadOwnMessage(channel);
        co_return true;
    }
    // Only for a line he typed himself is the player told of the refusal; for the others it goes
    // to the log.
    if (Cast<VokLCIMTextMessage>(message)->MessageType() == LCMessageType::Text)
        TopMiddleMessage::Show(conversation->refusal->Sentence());
    else {
        const string problem = Format("发送消息失败: {0} {1}", conversation->refusal->code, conversation->refusal->message);
        conversation->refusal->code == "403"
            ? LogWarning("{0}", problem)
            : LogError("{0}", problem);    // who has left, or blocked his host, says nothing more there
    }
    co_return false;
}

/// What he has said himself is nothing new. It may have been counted already, or be counted next: then the count is put right.
void ChatModule::ReadOwnMessage(const string& channelId) {
    SetChannelMessageCount(channelId, GetChannelMessageCount(channelId) + 1);
    // With 10 read and 1 new, where the new one is his own, this gives 11 and 0. If it wasn't
    // counted as new yet, the lower bound keeps the number from becoming -1.
    SenNewMessageCache(channelId, std::max(GetNewMessageCount(channelId) - 1, 0));
    PostNewMessageCountChange();
    OnReadMessage();
}

// ---- hearing

void ChatModule::OnMessage(Ref<VokLCIMConversation> conversation, Ref<VokLCIMMessage> message) {
    if (!message->IsHideOperation()) {
        auto data = New<ReceiveMessageData>();
        data->conversation = conversation;
        data->message = message;
        ChatEvent->PostEvent(ChatEventName::ReceiveMessage, data);
        // Somebody has come, gone or risen: who looks at the guild sees it
        const bool isNotice = message->param && message->param->MessageType == LCMessageType::OperationNotify;
        // Only notices in the guild's own channel matter here, and not those the player has caused
        // himself.
        if (isNotice && conversation == vokConversation && message->senderId != PlayerModule->GetWendleGameUserId())
            GuildModule->PostInfoChangEven();
        return;
    }
    const auto operation = ConfigUtil::ParserToKeyData<HideOperationMessage>(message->param->Value);
    const string own = PlayerModule->GetWendleGameUserId();
    switch (operation->hideOperationType) {
    case HideOperationType::HelpStateChange: ChatEvent->PostEvent(ChatEventName::HelpMessageStateChanged, operation->Text); break;
    case HideOperationType::Hide: ChatEvent->PostEvent(ChatEventName::HideMessage, operation->Text); break;
    case HideOperationType::KickOutGuild:
        // Text is a list of ids such as {u3;u9}; only a player named in it checks his membership
        // again.
        if (ConfigUtil::Parser2List(operation->Text).Contains(own)) GuildModule->CheckIsInGuild(true);
        break;
    case HideOperationType::DissolveGuild:
        // Here it is the other way round: everyone except the one named in Text checks.
        if (operation->Text != own) GuildModule->CheckIsInGuild(true);
        break;
    case HideOperationType::Watered:
        if (message->senderId != own) ReloadWatered();
        break;
    }
}
Task<> ChatModule::ReloadWatered() {
    co_await FriendModule->LoadIsWateredFarm();
    co_await FriendModule->CheckFriendWateredFarm();
}

// ---- what was said

Task<Messages> ChatModule::QueryMessages(HeadChannelType channelType, string isFriendTypeId) {
    if (IsNeedReLoadData) {
        co_await ReloadVokLCIMMessage();
        // Cleared only after the reload has finished: if that throws, the next query tries again.
        IsNeedReLoadData = false;
    }
    const auto conversation = GetConversation(channelType, isFriendTypeId);
    if (!conversation) throw WendleGameService::NoAnswer("the channel has not been reached yet");
    co_await conversation->QueryMessages({}, true);
    // Thrown before the counts are touched, so a channel that couldn't be fetched isn't marked as
    // read.
    if (!conversation->isInitMessage)
        throw WendleGameService::NoAnswer("no answer about the messages in {0}", conversation->ChannelName);
    SetChannelMessageCount(conversation->ChannelId, conversation->MessageCount);
    SenNewMessageCache(conversation->ChannelId, 0);
    PostNewMessageCountChange();
    OnReadMessage();
    auto& messages = conversation->vokLCIMMessage;
    // The reference makes this cut the conversation's own list, not a copy, down to its first
    // ChatLogCount entries. The read count was set from MessageCount before.
    if (const int most = Settings()->ChatLogCount; messages.Count() > most) messages.resize(size_t(most));
    co_return messages;
}

// Unlike QueryMessages, a missing conversation gives an empty list here instead of an exception.
static Task<Messages> MessagesOf(Ref<VokLCIMConversation> conversation) {
    if (!conversation) co_return Messages();
    co_await conversation->QueryMessages({}, true);
    co_return conversation->vokLCIMMessage;
}
Task<Messages> ChatModule::QueryGuildMessages() {
    // The channel is looked for on demand. If there is still none afterwards, the result is empty.
    if (!vokConversation) co_await CheckGuildChatChannel();
    co_return co_await MessagesOf(vokConversation);
}
Task<Messages> ChatModule::QueryIslandMessages() {
    if (!islandConversation) co_await CheckIslandChatChannel();
    co_return co_await MessagesOf(islandConversation);
}
// Makes no attempt to reach the channel first: without a conversation the list is simply empty.
Task<Messages> ChatModule::QueryFriendIslandMessages() { co_return co_await MessagesOf(friendIslandConversation); }
