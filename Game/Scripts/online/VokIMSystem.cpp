/*
 * Holds one WebSocket to the services and carries questions, answers and news over it. Ask files a
 * callback in waitReceive under a fresh number, and OnReceiveMessage uses the number in a reply to
 * find it. StartLink sets off two loops: HoldLink reopens a broken line, ReceiveLoopMessageCheck
 * looks for new messages. Both remember the period they began in and end once StopLink or another
 * StartLink has raised it, which is why they compare it again after waiting. Events told by the
 * services wait in EvenDataList and are confirmed one by one.
 */
#include "online/VokIMSystem.h"
#include <random>
#include "account/login/AccountLoginSettings.h"
#include "account/service/Asker.h"
#include "account/service/UserModule.h"
#include "frame/TestDebugLog.h"
#include "frame/Visitor.h"
#include "guild/GuildModule.h"
#include "modules/ModuleControl.h"
#include "online/NetModule.h"
#include "online/VokLCIMConversation.h"
#include "online/VokLCIMMessage.h"
#include "player/PlayerModule.h"
#include "social/FriendModule.h"
#include "social/chat/ChatModule.h"
#include "social/mail/EmailModule.h"

using WendleGameService::AccountLoginSettings, WendleGameService::EVENTMESSAGEType, WendleGameService::FailResponse,
    WendleGameService::IMAPINetBaseData;
using WendleGameService::NetDataEvenResult, WendleGameService::NoAnswer, WendleGameService::RequestManager,
    WendleGameService::RowMap;

constexpr float LongestSilence = 20, LongestPause = 10;    // seconds: until an answer; between two tries to open the line

/// Not from the game's dice, which would fall otherwise then.
string VokIMSendData::NewNumber() {
    static std::mt19937_64 source{std::random_device{}()};
    // Writes 16 hex digits with leading zeros and keeps the last ones: part(4) starts at place 12.
    // The shift by one bit keeps the number from turning negative as a long long.
    const auto part = [](int digits) { return Format("{0:x16}", (long long)(source() >> 1)).substr(16 - digits); };
    // The fixed 4 and a give it the form of a random UUID, version 4.
    return Format("{0}-{1}-4{2}-a{3}-{4}", part(8), part(4), part(3), part(3), part(12));
}

string VokIMSendData::GetSendData() const {
    return ToJson(RowMap{{"event", NameOf(Event)}, {"requestId", requestId}, {"body", Body}});
}

// ---- the line

bool VokIMSystem::IsLinked() const { return clientWebSocket && clientWebSocket->IsOpen(); }

Task<> VokIMSystem::StartLink() {
    co_await StopLink();
    Log("初始化IM系统");
    runingConversations.Clear();
    EvenDataList.Clear();
    isRuning = true;
    // Raised here as well, because StopLink returns early when nothing was running.
    const int current = ++period;
    co_await Connect();
    // Connect may wait for seconds. If the line was stopped or started anew meanwhile, going on
    // would leave loops of an old period beside the new ones. Whether the try succeeded doesn't
    // matter here, as HoldLink deals with both.
    if (current != period) co_return;
    HoldLink(current);
    ReceiveLoopMessageCheck(current);
}

Task<> VokIMSystem::StopLink() {
    if (!isRuning) co_return;
    isRuning = false;
    // Raised before the line closes, so the loops take this for their end and not for a break to
    // mend.
    ++period;
    // The member is emptied before Close, so IsLinked is already false for whatever closing sets
    // off.
    if (clientWebSocket) std::exchange(clientWebSocket, nullptr)->Close();
    // Lets go of everybody who still waits for an answer. With isRuning false it logs no warning.
    OnBroken("客户端关闭连接");
}

Task<bool> VokIMSystem::Connect() {
    const string url = RequestManager::ServerUrl();
    if (!url.starts_with("http")) co_return false;
    // Cutting off four letters turns "http:" into "ws:" and "https:" into "wss:". The local keeps
    // the socket alive through Open, since StopLink may empty the member in the meantime.
    const auto socket = clientWebSocket = New<WebSocket>(RequestManager::CombineUrl("ws" + url.substr(4),
        Format("im/ws?projectName={0}&token={1}", Web::Escape(AccountLoginSettings::Instance()->projectName),
            Web::Escape(Visitor::user->Token()))));
    socket->patience = LongestPause;
    socket->onText = {Weak(this), &VokIMSystem::OnReceiveMessage};
    socket->onClosed = {Weak(this), &VokIMSystem::OnBroken};
    const bool isOpen = co_await socket->Open();
    if (!isOpen) LogWarning("IM系统初始化失败: {0}", socket->error);
    co_return isOpen;
}

// Sleeps while the line is open and tries to reopen it when it breaks. The pauses run 1, 2, 4, 8
// and then 10 seconds, and start from 1 again after a success.
Task<> VokIMSystem::HoldLink(int ofPeriod) {
    for (float pause = 1;;) {
        if (IsLinked()) {
            pause = 1;
            co_await Until([this, ofPeriod] { return !IsLinked() || ofPeriod != period; });
        }
        if (ofPeriod != period) co_return;
        co_await RealSeconds(pause);
        if (ofPeriod != period) co_return;
        // Noted before the pause doubles. LookWhy then runs once in an outage, after the first
        // failed try, and not at every later one.
        const bool isFirstTry = pause == 1;
        pause = std::min(pause * 2, LongestPause);
        const bool isOpen = co_await Connect();
        if (ofPeriod != period) co_return;
        if (isOpen) OnLinkedAgain();
        else if (isFirstTry) LookWhy();
    }
}

/// Where the services answer and yet open no line, another device may have signed in.
Task<> VokIMSystem::LookWhy() {
    const auto net = ModuleControl::NetModule.Get();
    if (co_await net->TestLink()) co_await net->LookWhetherStillHere();
    else net->TellOutage();
}

// Waits as long as the period lasts until the line is open. False means the caller belongs to a
// period that is over and should give up.
Task<bool> VokIMSystem::Linked(int ofPeriod) {
    if (ofPeriod == period && !IsLinked()) co_await Until([this, ofPeriod] { return IsLinked() || ofPeriod != period; });
    co_return ofPeriod == period;
}

/// Nobody waits for an answer on a line that is gone.
void VokIMSystem::OnBroken(const string& reason) {
    if (isRuning) LogWarning("连接已断开: {0}", reason);
    // The map is emptied before the callbacks run, so none of them meets a half-cleared one. The
    // null wakes Ask at once, which throws NoAnswer instead of waiting out its 20 seconds.
    for (auto& [id, answer] : std::exchange(waitReceive, {})) answer(nullptr);
}

// ---- questions and answers

bool VokIMSystem::Send(Ref<VokIMSendData> data) { return IsLinked() && clientWebSocket->Send(data->GetSendData()); }

// Sends a question and waits for the reply with its number. It throws NoAnswer if the line is
// shut, breaks or stays silent too long. A refusal is still a reply and is returned; Request is
// what turns it into an exception.
Task<Ref<IMAPINetBaseData>> VokIMSystem::Ask(Ref<VokIMSendData> data, bool showLog) {
    const WendleGameService::Asker asker;
    data->requestId = VokIMSendData::NewNumber();
    // Has three states: empty while nothing has come, null when the line broke, and otherwise the
    // reply.
    const auto answer = std::make_shared<optional<Ref<IMAPINetBaseData>>>();
    // Filed before sending, so that even the quickest reply finds it.
    waitReceive[data->requestId] = {nullptr, [answer](const Ref<IMAPINetBaseData>& reply) { *answer = reply; }};
    if (showLog) TestDebugLog::IMLog([&] { return "SendAwait: " + data->GetSendData(); });
    const double end = Frame::unscaledTime + LongestSilence;
    if (Send(data)) co_await Until([answer, end] { return *answer || Frame::unscaledTime > end; });
    // Needed after a timeout or a failed send. A reply that comes later finds no entry and is
    // dropped.
    waitReceive.Remove(data->requestId);
    asker.MustBeHere();
    if (!*answer && IsLinked()) {    // a dead line may look open for hours
        // An open line without a reply counts as dead. It is closed, the others waiting on it are
        // released too, and HoldLink opens a new one.
        clientWebSocket->Close();
        OnBroken("no answer");
        LookWhy();
    }
    if (!*answer || !**answer) throw NoAnswer("no answer to {0}", NameOf(data->Event));
    if (showLog) TestDebugLog::IMLog([&] { return "ReceiveMessage: " + (**answer)->ownerData.ToText(); });
    co_return **answer;
}
Ref<FailResponse> VokIMSystem::RefusalIn(const Ref<IMAPINetBaseData>& answer) {
    if (RequestManager::IsSuccess(answer)) return nullptr;
    auto refusal = New<FailResponse>();
    refusal->code = answer->code;
    refusal->message = answer->message;
    return refusal;
}
// Sorts refusals by what a caller can do: 403 becomes Forbidden, a final one becomes Error, and
// the rest become NoAnswer, like silence. The 403 is tested first, so it stays Forbidden even if
// it counts as final.
Task<Ref<IMAPINetData>> VokIMSystem::Request(Ref<VokIMSendData> data, bool showLog) {
    auto reply = co_await SendAwait<IMAPINetData>(data, showLog);
    const auto refusal = RefusalIn(reply);
    if (!refusal) co_return reply;
    const string problem = Format("{0}: {1} {2}", NameOf(data->Event), refusal->code, refusal->message);
    if (refusal->code == "403") throw Forbidden("{0}", problem);
    if (refusal->IsFinal()) throw Error("{0}", problem);
    throw NoAnswer("{0}", problem);
}

void VokIMSystem::OnReceiveMessage(const string& text) {
    if (text.empty()) return LogError("收到空消息");
    try {
        // Read twice: first only as the base, to learn the kind, then as the type that holds the
        // data of that kind.
        Ref<IMAPINetBaseData> reply = FromJson<Ref<IMAPINetBaseData>>(text);
        const auto type = ValueOf<VokIMEventTypeEnum>(reply->eventType);
        if (!type) throw Error("{0} is no kind of message", reply->eventType);
        switch (*type) {
        case VokIMEventTypeEnum::EVENT_MESSAGE: {
            auto news = FromJson<Ref<NetDataEvenResult>>(text);
            // Done before the look into waitReceive, because news comes unasked and mostly has
            // nobody waiting for its number.
            for (auto& event : news->data) AddEvenId(event);
            reply = news;
            break;
        }
        case VokIMEventTypeEnum::QUERY_CONTACT_LIST: reply = FromJson<Ref<IMAPINetDatas>>(text); break;
        default: reply = FromJson<Ref<IMAPINetData>>(text);
        }
        const auto answer = waitReceive.Get(reply->requestId);
        if (!answer) return;    // somebody has lost patience
        // Removed before the call, so a number is answered once even if the services repeat the
        // reply.
        waitReceive.Remove(reply->requestId);
        reply->ownerData = text;
        answer(reply);
    } catch (const std::exception& error) {
        LogError("解析消息失败: {0}", text);
        LogException(error);
    }
}

// ---- what is new in the channels

Task<> VokIMSystem::ReceiveLoopMessageCheck(int ofPeriod) {
    const OnNewMessage tell{this, [this](const Ref<VokLCIMConversation>& conversation, const Ref<VokLCIMMessage>& message) {
        TestDebugLog::IMLog([&] { return "收到消息: " + ToJson(message); });
        OnMessage(conversation, message);
    }};
    while (true) {
        co_await RealSeconds(1);
        Dictionary<string, string> newest;
        if (ofPeriod == period && IsLinked()) newest = co_await QueryContactListAsync();
        // Goes through a copy, since conversations may be set or removed while QueryMessages is
        // awaited.
        for (auto& [name, conversation] : Dictionary(runingConversations)) {
            const auto* last = newest.Find(conversation->ChannelId);
            // Skipped only if the services named its newest message, its first load is done and
            // that message is known already. When the list of contacts failed, newest is empty and
            // each conversation is asked by itself.
            const bool isQuiet = last && conversation->isInitMessage && *last <= conversation->GetLastNewMessage();
            // Looked at for each conversation, as the query before it may have outlasted the line
            // or the period.
            if (!isQuiet && ofPeriod == period && IsLinked()) co_await conversation->QueryMessages(tell);
        }
        if (ofPeriod != period) co_return;
    }
}

Task<Dictionary<string, string>> VokIMSystem::QueryContactListAsync() {
    Dictionary<string, string> newest;
    try {
        const auto chat = ModuleControl::ChatModule.Get();
        const auto reply = co_await SendAwait<IMAPINetDatas>(New<VokIMSendData>(VokIMEventTypeEnum::QUERY_CONTACT_LIST));
        ModuleControl::NetModule->TellEndOfOutage();    // an open line alone may still be silent
        for (auto& row : reply->data) {
            const string id = row.Get("id").ToText();
            // A channel without this entry stays out of the result, so the loop queries it to be
            // sure.
            if (row.Contains("newest")) newest[id] = row.Get("newest").ToText();
            if (!chat->IsWaitingChatChannel(id) && !chat->IsOpenChannel(id)) continue;
            const int count = row.Get("count").To<int>(), read = chat->GetChannelMessageCount(id);
            // With 9 read and 3 already counted as new, a count of 12 posts nothing, while 13
            // does. A count no higher than what was read is passed over.
            if (count > read && count != read + chat->GetNewMessageCount(id)) chat->CheckPostNewMessage(id, count);
        }
    } catch (const NoAnswer& silence) {
        // Silence is no failure for the caller: it gets what was gathered so far, which is nothing
        // if no reply came.
        LogWarning("获取消息数量错误: {0}", silence.what());
    } catch (const std::exception& error) { LogException(error, "获取消息数量错误"); }
    co_return newest;
}

void VokIMSystem::SetConversation(const Ref<VokLCIMConversation>& conversation) {
    // Filed by name, so a second conversation of the same name takes the place of the first.
    runingConversations[conversation->ChannelName] = conversation;
}
void VokIMSystem::RemoveConversation(const Ref<VokLCIMConversation>& conversation) {
    if (runingConversations.Get(conversation->ChannelName) == conversation)
        runingConversations.Remove(conversation->ChannelName);    // he may be back already
}
Ref<VokIMQuery> VokIMSystem::GetQuery() const { return New<VokIMQuery>(); }
// Asks the services nothing; the conversation has only its name so far.
Task<Ref<VokLCIMConversation>> VokIMSystem::CreateConversation(string channelName) {
    auto conversation = New<VokLCIMConversation>();
    conversation->ChannelName = channelName;
    co_return conversation;
}

// ---- news

Task<> VokIMSystem::SendChatToEvent(string userId, string toFriendId, string ChatChannelId) {
    co_await SendAwait<IMAPINetBaseData>(New<VokIMSendData>(VokIMEventTypeEnum::EVENT_MESSAGE,
        RowMap{{"eventType", EVENTMESSAGEType::EVENT_ChatTo}, {"targetUseridList", Value::Items{toFriendId}},
            {"params", RowMap{{"SenderId", userId}, {"SendToId", toFriendId}, {"ChatChannelId", ChatChannelId}}}}));
}
Task<> VokIMSystem::SendEmailEvent(List<string> userIdList) {
    co_await SendAwait<IMAPINetBaseData>(New<VokIMSendData>(VokIMEventTypeEnum::EVENT_MESSAGE,
        RowMap{{"eventType", EVENTMESSAGEType::EVENT_Email},
            {"targetUseridList", Value::Items(userIdList.Select([](auto& id) { return Value(id); }))},
            {"params", RowMap{{"Email", "Test"}}}}));
}

// Works through the queue while the line is open. An exception ends the round, and the events
// behind the failed one stay queued for the next call.
Task<> VokIMSystem::CheckConfermEventAsync() {
    try {
        while (IsLinked() && !EvenDataList.IsEmpty()) co_await ConfermEventAsync();
    } catch (const NoAnswer& silence) {
        LogWarning("确认事件发生错误: {0}", silence.what());    // the services tell it again on the next line
    } catch (const std::exception& error) { LogException(error, "确认事件发生错误"); }
}

/// A letter has come, or somebody would like to be a friend or a member.
static Task<> LookWhoAsks() {
    using Modules = ModuleControl;
    Modules::EmailModule->CheckEmailRedPoint(true, true);
    Modules::FriendModule->CheckFriendRequestRedPoint();
    Modules::FriendModule->LoadIsWateredFarm();
    Modules::GuildModule->PostNewFriendInterview();
    // Without guild data in the cache the right side isn't evaluated, so a player without it costs
    // no request.
    if (Modules::GuildModule->GetCacheInfoData() && co_await Modules::GuildModule->GetLcGuildItemInfo(false))
        Modules::GuildModule->PostNewMemberVerificationChange();
}
Task<> VokIMSystem::ConfermEventAsync() {
    const auto event = EvenDataList.First();
    // Taken out before anything is awaited, as more events may join the list meanwhile. If the
    // confirmation then fails, this one is no longer in the queue.
    EvenDataList.RemoveAt(0);
    if (event->eventType == EVENTMESSAGEType::EVENT_ChatTo) {
        const string receiver = event->params.Get("SendToId").ToText();
        // Only the receiver opens the channel, and he does so before confirming: should that
        // throw, the event stays unconfirmed.
        if (receiver == ModuleControl::PlayerModule->GetWendleGameUserId())
            ModuleControl::ChatModule->CheckCreateChannelConversation(
                event->params.Get("SenderId").ToText(), receiver, event->params.Get("ChatChannelId").ToText());
    }
    co_await SendAwait<IMAPINetData>(New<VokIMSendData>(VokIMEventTypeEnum::EVENT_CONFIRM, RowMap{{"eventId", event->eventId}}));
    if (event->eventType == EVENTMESSAGEType::EVENT_Email)
        co_await LookWhoAsks();    // only now: whoever asks from here on is told anew
}
