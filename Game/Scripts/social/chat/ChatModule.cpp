/*
 * Keeps the player's chat channels joined and works out how many messages he has not read. Init
 * joins the island, guild and friend channels and then listens to VokIMSystem; JoinAgain and
 * JoinMissing fill gaps later, and OnPlayerLeft takes everything down. Islands and the guild go
 * through OpenChannel and are held in single pointers, where null means not joined. Friends go
 * through CheckCreateChannelConversation, which fills two dictionaries that have to stay in step:
 * friend to conversation, and channel id to friend. Unread numbers are a channel's message count
 * less the read count in ChatDiskData; CheckPostNewMessage caches them and CountNewMessages adds
 * them up.
 */
#include "social/chat/ChatModule.h"
#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokIMSystem.h"
#include "online/VokLCIMConversation.h"
#include "social/FriendModule.h"
#include "social/chat/ChatDiskData.h"
#include "social/chat/FriendChatSelectWindow.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(ChatDiskData, BaseTaskDiskData, readMessageCursorId, readMessageCount, friendChatSaveDatas, channelMesageCpuntSaveDatas,
    chatFilteMessageList);

SUPPLY(ChatModule);

static Ref<VokIMSystem> Link() { return VokIMSystem::Intance(); }

// More than a lookup: a channel that is not yet known is entered with 0 read messages. Whatever it
// already holds therefore counts as unread, so 3 messages in a new channel give 3 - 0 = 3.
int ChatDiskData::GetChannelMessageCount(const string& id) {
    if (!IsWaitingChatChannel(id)) SetChannelMessage(id, 0);
    return channelMesageCpuntSaveDatas[id];
}

// ---- coming and going

/// A channel that can't be reached keeps nobody from the others.
static Task<> Try(Task<> channel) {
    try {
        // A failure of the awaited task is thrown again here and ends in one of the handlers. The
        // caller goes on as after a success, so it has to look at the channel pointer to know
        // whether the join worked.
        co_await channel;
    } catch (const WendleGameService::NoAnswer& silence) {
        // Handlers are tried in order, so the narrower one stands first: a silent service gives a
        // warning, other exceptions are logged as errors.
        LogWarning("{0}", silence.what());
    } catch (const std::exception& error) { LogException(error); }
}
Task<> ChatModule::Init() {
    // Without this a second Init would add both handlers again, and each message would be told
    // twice.
    co_await UnInit();    // the same player may sign in twice
    // Join leaves an old pointer in place until the new channel is there, so what is left of an
    // earlier sign-in has to go before the reload.
    islandConversation = vokConversation = nullptr;
    co_await ReloadVokLCIMMessage();
    // Reached even if no channel could be joined, since each check runs inside Try. The later
    // repair by OnLinkedAgain depends on that.
    Link()->OnMessage += {this, &ChatModule::OnMessage};
    Link()->OnLinkedAgain += {this, &ChatModule::OnLinkedAgain};
    Log("ChatModule Inited");
}
// Nothing in here suspends, so OnPlayerLeft can call it without awaiting it and go on with both
// handlers removed.
Task<> ChatModule::UnInit() {
    Link()->OnMessage -= {this, &ChatModule::OnMessage};
    Link()->OnLinkedAgain -= {this, &ChatModule::OnLinkedAgain};
    co_return;
}
void ChatModule::OnPlayerLeft() {
    if (NetModule->IsInited()) {    // he is at the menu, and still hears what others say
        Try(ExitFriendIslandChatChannel());
        return;
    }
    // The handlers go before the link is stopped, so that nothing the link still reports reaches a
    // module that is being emptied.
    UnInit();
    Link()->StopLink();
    friendIslandConversation = islandConversation = vokConversation = nullptr;
    IsNeedReLoadData = false;
    // CheckCreateChannelConversation skips every friend it finds in this cache. An entry left here
    // would hand the next player a conversation that was joined for the previous one.
    FriendsConversationsCache.Clear();
    FriendsConversationsIdCache.Clear();
    ChannelNewMessageCountCache.Clear();
    CurrentChannelId = ChatingFriendId = "";
}

Task<> ChatModule::ReloadVokLCIMMessage() {
    co_await Try(CheckIslandChatChannel());
    co_await Try(CheckGuildChatChannel());
    co_await Try(CheckFriendChatChannel());
}
Task<> ChatModule::JoinAgain() {
    co_await JoinMissing();
    // The empty text names no friend: listeners learn only that the list may have changed after
    // the link came back.
    PostHeadListChanged("");
}
Task<> ChatModule::JoinMissing() {
    if (!islandConversation) co_await Try(CheckIslandChatChannel());
    if (!vokConversation) co_await Try(CheckGuildChatChannel());
    // Needs no test like the two above, because friends whose conversation is already cached are
    // skipped further down.
    co_await Try(CheckFriendChatChannel());
}

// Gives null if there is no such channel. The name is taken by value since the coroutine needs it
// after it has been suspended, when a caller's temporary could be gone. The query's flag has the
// opposite sense of needRuning, hence the negation.
static Task<Ref<VokLCIMConversation>> FindChannel(string name, bool needRuning) {
    auto query = Link()->GetQuery();
    query->UnNeedRuningOnFinded = !needRuning;
    query->WhereEqualTo(VokConversationKey::conversationId, name);
    const auto found = co_await query->Find();
    co_return found.IsEmpty() ? nullptr : found.First();
}
/// Finds the channel, or makes it, and joins it.
static Task<Ref<VokLCIMConversation>> OpenChannel(string name) {
    auto conversation = co_await FindChannel(name, true);
    if (!conversation) conversation = co_await Link()->CreateConversation(name);
    // Done for a found channel as well as for a new one. The conversation is returned only after
    // the player has been added, so callers never store one that he has not joined.
    co_await conversation->AddMembers(co_await ModuleControl::NetModule->GetUserSystemId(), true);
    co_return conversation;
}

/// One that is joined once more stays in the window's list meanwhile. If it can't be reached, JoinMissing tries again.
static Task<> Join(Ref<VokLCIMConversation>* channel, string name) {
    // The assignment happens only when OpenChannel is through, which is what keeps the old channel
    // usable meanwhile. A failure clears the pointer and is passed on for Try to log. The pointer
    // leads to a member of the module, which has to outlive the task.
    try {
        *channel = co_await OpenChannel(name);
    } catch (...) {
        *channel = nullptr;
        throw;
    }
}

// ---- islands

Task<> ChatModule::CheckIslandChatChannel() {
    co_await Join(&islandConversation, CombineIslandChatID(co_await NetModule->GetUserSystemId()));
}
Task<> ChatModule::CheckFriendIslandChatChannel(string friendUserId) {
    // Cleared before the first wait, so that GetConversation falls back to his own island instead
    // of the one visited before.
    friendIslandConversation = nullptr;
    const auto island = co_await OpenChannel(CombineIslandChatID(friendUserId));
    // Opening takes time. If he goes from friend A to friend B meanwhile, A's channel arrives
    // late, is not stored over B's, and is left again.
    if (FriendModule->IsVisiting(friendUserId)) friendIslandConversation = island;
    else co_await island->RemoveMembers(co_await NetModule->GetUserSystemId());    // he has gone on meanwhile
}
Task<> ChatModule::ExitIslandChatChannel() {
    if (!islandConversation) co_return;
    co_await islandConversation->RemoveMembers(co_await NetModule->GetUserSystemId());
    // Only after the services have answered: if RemoveMembers throws, the pointer stays and
    // leaving can be tried again. ExitFriendIslandChatChannel does it the other way round.
    islandConversation = nullptr;
}
Task<> ChatModule::ExitFriendIslandChatChannel() {
    const auto island = std::exchange(friendIslandConversation, nullptr);    // first: what he says from now on is said at home
    if (island) co_await island->RemoveMembers(co_await NetModule->GetUserSystemId());
}
Task<> ChatModule::DeleteIslandChannel() {
    if (!islandConversation) co_return;
    co_await islandConversation->DeleteChannel();
    islandConversation = nullptr;
}

// ---- the guild

Task<> ChatModule::CheckGuildChatChannel() {
    const int period = Link()->Period();
    const auto guild = co_await GuildModule->GetLcGuildItemInfo(false);
    // The player may have changed during the wait. The guild that was asked for would then belong
    // to the earlier one and must not touch vokConversation.
    if (period != Link()->Period()) co_return;
    if (guild) co_await CheckGuildChatChannel(guild->guildID);
    else vokConversation = nullptr;
}
Task<> ChatModule::CheckGuildChatChannel(string guildID) {
    IsNeedReLoadData = true;
    const string name = CombineGuildChatID(guildID);
    // Join would keep the old channel until the new one is there. When he moves from guild 7 to
    // guild 9, "Guild_7" differs from "Guild_9" and is dropped at once, so nothing he says
    // meanwhile goes to the old guild.
    if (vokConversation && vokConversation->ChannelName != name) vokConversation = nullptr;
    co_await Join(&vokConversation, name);
}
Task<> ChatModule::ExitGuildChatChannel(string guildID) {
    IsNeedReLoadData = true;
    const string name = CombineGuildChatID(guildID);
    const auto found = co_await FindChannel(name, false);
    // If the services no longer know the channel, the one still held is used, provided it has this
    // guild's name. Its listening and its unread count can then be cleared all the same.
    const auto conversation = !found && vokConversation && vokConversation->ChannelName == name ? vokConversation : found;
    if (!conversation) co_return;
    Link()->RemoveConversation(conversation);    // also when it is gone with its guild
    RemoveCannelNewMessageCache(conversation->ChannelId);
    OnReadMessage();
    // Last, because it can fail: the unread count is already gone and OnReadMessage told by then.
    // Only a channel that the services have found has members to remove.
    if (found) co_await found->RemoveMembers(co_await NetModule->GetUserSystemId());
}
Task<> ChatModule::DeleteChannel() {
    if (!vokConversation) co_return;
    co_await vokConversation->DeleteChannel();
    vokConversation = nullptr;
}

// ---- friends

Task<> ChatModule::CreateChannelWithFriendAsync(string friendUserId, bool showTip) {
    if (GetChatList().Contains(friendUserId)) {
        if (showTip) TopMiddleMessage::Show("用户已在聊天列表中");
        co_return;
    }
    const ShortLoadJob waiting(ShortLoadKey::ChatList, "加载中……");
    const auto own = co_await NetModule->GetReCachePlayerLC();
    const auto other = co_await NetModule->FindUserDataBySystemId(friendUserId, true);
    if (!own || !other) throw Error("there is no player {0}", friendUserId);
    const string ownId = own->WendleGameSystemId();
    // A channel already noted for this friend comes first, since the made-up name depends on who
    // begins: player 12 would make "Friend_12_34", player 34 "Friend_34_12". The next two calls
    // pass the same name to both players' data.
    const string channel = own->HasChatChannelWithFriend(friendUserId) ? own->GetChannelIdOfFriend(friendUserId)
                                                                       : Format("Friend_{0}_{1}", ownId, friendUserId);
    co_await own->CheckFriendChatChannel(friendUserId, channel);
    co_await other->CheckFriendChatChannel(ownId, channel);
    // Either throws or leaves the conversation in the cache, and the next line relies on that when
    // it reads the ChannelId.
    co_await CheckCreateChannelConversation(friendUserId, ownId, channel);
    ChatDiskData()->AddToChatList(friendUserId, GetFriendConversation(friendUserId)->ChannelId);
    PostHeadListChanged(friendUserId);
    PostAddNewChat();
    FriendChatSelectWindow::Instance()->Close();
}

Task<> ChatModule::CheckFriendChatChannel() {
    const int period = Link()->Period();
    const auto own = co_await NetModule->GetReCachePlayerLC();
    const auto channels = own ? own->FriendChatChannels() : Dictionary<string, string>();
    if (channels.IsEmpty()) co_return;
    const auto friends = co_await FriendModule->GetFriendDataList(false);
    if (period != Link()->Period()) co_return;    // it would be the next player's chat
    List<Task<>> joining;                         // all at once: whoever has many friends would wait for each of them
    for (auto& [friendUserId, channel] : channels) {
        // The player's data may still name a channel for somebody who is no friend now. That one
        // is forgotten instead of joined.
        if (friends.Any([&](auto& one) { return one->WendleGameSystemId() == friendUserId; }))
            joining.Add(Try(CheckCreateChannelConversation(friendUserId, own->WendleGameSystemId(), channel)));
        else ForgetFriend(friendUserId);
    }
    // All of them are under way by now, so the loop takes about as long as the slowest. Try keeps
    // one failure from ending it early.
    for (auto& one : joining) co_await one;
}
void ChatModule::ForgetFriend(const string& friendUserId) {
    if (GetChatList().Contains(friendUserId)) RemoveAtChatList(friendUserId);
    // The local reference keeps the conversation alive after its removal from the cache, as its
    // ChannelId is still needed for the other two dictionaries.
    const auto conversation = GetFriendConversation(friendUserId);
    if (!conversation) return;
    Link()->RemoveConversation(conversation);
    FriendsConversationsCache.Remove(friendUserId);
    FriendsConversationsIdCache.Remove(conversation->ChannelId);
    RemoveCannelNewMessageCache(conversation->ChannelId);
}

// Can be called repeatedly: a cached friend is skipped. The entry is written only after the
// messages have been read, so a failure on the way leaves none and the next JoinMissing tries
// again.
Task<> ChatModule::CheckCreateChannelConversation(string friendUserId, string userSystemId, string friendChatChannelId) {
    if (FriendsConversationsCache.Contains(friendUserId)) co_return;
    auto conversation = co_await FindChannel(friendChatChannelId, false);
    const bool isNew = !conversation;
    if (isNew) conversation = co_await Link()->CreateConversation(friendChatChannelId);
    co_await conversation->AddMembers(userSystemId, false);
    co_await conversation->QueryMessages({}, true);
    // Without an answer MessageCount would say nothing about the channel, and the comparison with
    // the read count below would be wrong.
    if (!conversation->isInitMessage)
        throw WendleGameService::NoAnswer("no answer about the messages in {0}", friendChatChannelId);
    FriendsConversationsCache.Add(friendUserId, conversation);
    FriendsConversationsIdCache.Add(conversation->ChannelId, friendUserId);
    // The saved list may still hold another id for this friend. Unread counts are looked up by the
    // id in that list, so it has to follow the conversation.
    if (auto* listed = GetChatList().Find(friendUserId); listed && *listed != conversation->ChannelId)
        ChatDiskData()->AddToChatList(friendUserId, conversation->ChannelId);
    // What has come before this channel was known brings its friend into the list, too
    if (conversation->MessageCount != GetChannelMessageCount(conversation->ChannelId))
        CheckPostNewMessage(conversation->ChannelId, conversation->MessageCount);
    if (isNew) Link()->SendChatToEvent(userSystemId, friendUserId, friendChatChannelId);
}

void ChatModule::SetFriendQueryMessages(const string& friendUserId, bool isAdd) {
    const auto conversation = GetFriendConversation(friendUserId);
    if (!conversation) return;
    if (isAdd) Link()->SetConversation(conversation);
    else Link()->RemoveConversation(conversation);
}
// The visited island takes the place of his own as long as there is one. The result may be null
// for each type, when the channel is not joined.
Ref<VokLCIMConversation> ChatModule::GetConversation(HeadChannelType channelType, const string& isFriendTypeId) const {
    switch (channelType) {
    case HeadChannelType::Island: return friendIslandConversation ? friendIslandConversation : islandConversation;
    case HeadChannelType::Friend: return GetFriendConversation(isFriendTypeId);
    case HeadChannelType::Guild: return vokConversation;
    default: LogError("未知频道类型"); return nullptr;
    }
}

// ---- what he has not read

const Dictionary<string, string>& ChatModule::GetChatList() const { return ChatDiskData()->GetChatList(); }
bool ChatModule::IsWaitingChatChannel(const string& channelId) const { return ChatDiskData()->IsWaitingChatChannel(channelId); }
bool ChatModule::IsOpenChannel(const string& channelId) const {
    return List{vokConversation, islandConversation, friendIslandConversation}.Any(
        [&](auto& one) { return one && one->ChannelId == channelId; });
}
int ChatModule::GetChannelMessageCount(const string& channelId) const {
    return ChatDiskData()->GetChannelMessageCount(channelId);
}
void ChatModule::SetChannelMessageCount(const string& channelId, int count) {
    ChatDiskData()->SetChannelMessage(channelId, count);
}

// Friends count only if they are in the chat list; a number cached for a channel outside it is
// left out. Of the two islands only the one that GetConversation picks is counted.
int ChatModule::CountNewMessages() const {
    int sum = 0;
    for (auto& one : {GetConversation(HeadChannelType::Island), vokConversation})
        if (one) sum += GetNewMessageCount(one->ChannelId);
    for (auto& [friendUserId, channelId] : GetChatList()) sum += GetNewMessageCount(channelId);
    return sum;
}
void ChatModule::CheckPostNewMessage(const string& channelId, int messageCount) {
    // Island and guild channels have no friend, so the name is empty and the list stays as it is.
    if (const string friendUserId = GetFriendByConversationId(channelId);
        !friendUserId.empty() && !GetChatList().Contains(friendUserId)) {
        ChatDiskData()->AddToChatList(friendUserId, GetFriendConversation(friendUserId)->ChannelId);
        PostHeadListChanged(friendUserId);
    }
    // Seen means that the window is open and shows this very channel. With 3 read and 5 there now,
    // an unseen channel gets 5 - 3 = 2 unread; a seen one has its read count set to 5 and 0
    // unread.
    const bool isSeen = IsChating && channelId == CurrentChannelId;
    if (isSeen) SetChannelMessageCount(channelId, messageCount);
    SenNewMessageCache(channelId, isSeen ? 0 : messageCount - GetChannelMessageCount(channelId));
    PostNewMessageCountChange();
    OnReadMessage();
}
void ChatModule::RemoveAtChatList(const string& friendUserId) {
    ChatDiskData()->RemoveAtChatList(friendUserId);
    PostHeadListChanged("");
    // Only if the window shows the chat that has just been removed does it have to be told to
    // choose anew.
    if (ChatingFriendId == friendUserId) PostAddNewChat();
}
