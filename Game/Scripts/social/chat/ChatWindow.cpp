/*
 * Runs the chat window: the list of channels, the messages of the chosen one and the line being
 * written. A choice ends in OnSelectIndex, which notes the channel and calls ReLoadData;
 * LoadChannel then fills messageCacheList, and LodaOldMessage puts it on screen page by page. Old
 * and new messages both pass through OnMessage, which drops doubles. Loading and sending wait for
 * the network while the player goes on clicking, so they copy the channel first and compare after
 * the wait. loadingMessages and scrollbarNew together decide where the list scrolls.
 */
#include "social/chat/ChatWindow.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/service/NetDataModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "frame/Visitor.h"
#include "guild/GuildMainWindow.h"
#include "guild/GuildModule.h"
#include "guild/help/GuildItemHelpWindow.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCIMConversation.h"
#include "player/profile/PlayerInfoWindow.h"
#include "progress/TimeModule.h"
#include "social/FriendModule.h"
#include "social/chat/ChatHeadItem.h"
#include "social/chat/ChatMessageItem.h"
#include "social/chat/ChatModule.h"
#include "social/chat/FriendChatSelectWindow.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/ShortcutExtensions.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"

DESCRIBE(FriendChatView, BaseObject);
DESCRIBE(ChatControl, BaseObject, titleInfo, SendButtonLabel, inputField, scrollbar, guildInfoClick, friendInfoClick, emptyTip,
    board, chatMessageSelectUI, chatHeadSelectUI, friendChatView, OnClickSendInfo, OnClickGuildInfo, OnClickGuildHelp,
    OnClickFriendInfo, OnClickOpenAddChatFriend);

constexpr int MessagesAtOnce = 10, SecondsBetweenLines = 5;

static int LongestLine() { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->ChatInputCount; }

// It tells the refusal itself, so a caller only has to stop on false. The border is inclusive: at
// 12 he may talk, at 11 he gets the alert.
bool ChatWindow::MayTalk() {
    constexpr int Youngest = 12;
    if (AntiAddictionSystem::Instance()->CurrentAge() >= Youngest) return true;
    AlertWindow::Tell(Localized("未满12周岁，无法使用该功能", "UI_Chat_AgeLimit"));
    return false;
}
void ChatWindow::ShowChannel(const string& channelId) {
    auto param = New<ChatOpenParam>();
    param->channelId = channelId;
    Instance()->Show(param);
}

// The old friend is signed off before the new one is signed on, so this view never listens to two.
// The same id again ends and renews it.
void FriendChatView::ReloadFriendChatLog(const string& id) {
    if (!friendId.empty()) ChatModule->SetFriendQueryMessages(friendId, false);
    friendId = id;
    if (!friendId.empty()) ChatModule->SetFriendQueryMessages(friendId, true);
    ChatModule->ChatingFriendId = friendId;
}

// ---- opening

void ChatControl::OnAwake() {
    BaseObject::OnAwake();
    inputField->limit = LongestLine();
    chatHeadSelectUI->OnChangedIndex = {Weak(this), &ChatControl::OnSelectIndex};
}
void ChatControl::OnEnable() {
    BaseObject::OnEnable();
    const auto news = ChatModule->ChatEvent;
    Listen(news, ChatEventName::ReceiveMessage, {this, &ChatControl::OnReceiveMessage});
    Listen(news, ChatEventName::ChatHeadListChanged, {this, &ChatControl::OnChatHeadListChanged});
    Listen(news, ChatEventName::AddNewChat, {this, &ChatControl::OnAddNewChat});
    Listen(news, ChatEventName::UpdateShowDataEnd, {this, &ChatControl::UpdateLayout});
    Listen(ChatWindow::Instance()->OnLoadMessaged, {this, &ChatControl::OnLoadMessage});
    Listen(GuildModule->GuildEventCenter, GuildEvevName::KickedOutGuild, {this, &ChatControl::OnKickedOutGuild});
    Listen(TimeModule->TimeEvent, TimeEventName::TimeCountdown, {this, &ChatControl::OnTimeCountdown});
    Listen(scrollbar->onChange, {this, &ChatControl::OnScroll});
    Listen(inputField->onChange, {this, &ChatControl::OnTyped});
    Listen(inputField->onSubmit, {this, [this](const string&) { SendInfo(); }});
    ChatModule->IsChating = true;
}
void ChatControl::OnDisable() {
    // This ends the friend query but leaves currentFriendId as it is. The next opening listens
    // again because Show leads through OnSelectIndex.
    friendChatView->ReloadFriendChatLog("");
    ChatModule->IsChating = false;
    BaseObject::OnDisable();
}

Task<> ChatControl::OpenShow(Ref<ChatOpenParam> param) {
    const int opening = ++openings;
    // A line that was begun belongs to those for whom it was meant
    const bool isWriting = param->channelId == ChatChannelId::IsLand && !inputField->Text().empty();
    // Only an opening for the island, which is also the default, gives way to a begun line. Who
    // asks for the guild or a friend gets that channel.
    const int last = isWriting ? GetHeads().FindIndex([this](auto& head) { return head->channelId == currentChannelId; }) : -1;
    const int known = last >= 0 ? last : GetIndex(param->channelId);    // then it needs no answer
    if (known >= 0) Show(known);
    const string seen = currentChannelId;
    try {
        co_await ChatModule->JoinMissing();
        co_await GuildModule->CheckIsInGuild(false);
    } catch (const WendleGameService::NoAnswer& silence) { LogWarning("{0}", silence.what()); }
    // A later opening has taken over, or the window was closed during the wait. Opened twice in a
    // row, the first call holds 1 while openings is 2, so it ends here and leaves the list to the
    // second.
    if (opening != openings || !IsActiveAndEnabled()) co_return;
    const bool hasChosen = !seen.empty() && currentChannelId != seen;    // he was faster
    const bool isThere = GetHeads().Any([this](auto& head) { return head->channelId == currentChannelId; });
    // When the right channel is already on screen, or he picked another during the wait, only the
    // list is refreshed, since Show would load all messages again. Otherwise the wish is looked up
    // once more; if it is still unknown, Show turns the -1 into the first channel.
    if ((known >= 0 || hasChosen) && isThere) CheckHeadListShow();
    else Show(GetIndex(param->channelId));
    if (isMissing && ChatModule->GetConversation(currentChannelType, currentFriendId)) ReLoadData();
}
void ChatControl::Show(int index) {
    // Without this OnSelectIndex would take the same channel for the current one and return early.
    // Emptied, it loads the messages again.
    currentChannelId = "";
    CheckHeadListShow();
    chatHeadSelectUI->SetSelectIndex(std::max(0, index));
    chatHeadSelectUI->UpdateScrollbarValue();    // he may stand far below
    UpdateLayout();
}

// ---- the channels

List<Ref<ChatHeadSelectData>> ChatControl::GetHeads() const {
    // The order is fixed: island, guild, friends. Island and guild are left out while their data
    // is not there, so an index can shift during a wait and has to be looked up again afterwards.
    List<Ref<ChatHeadSelectData>> heads;
    if (const auto island = ChatModule->GetConversation(HeadChannelType::Island))
        heads.Add(ChatHeadSelectData::Of(HeadChannelType::Island, island->ChannelId));
    const auto guild = GuildModule->GetCacheInfoData();
    if (guild && ChatModule->vokConversation)
        heads.Add(
            ChatHeadSelectData::Of(HeadChannelType::Guild, ChatModule->vokConversation->ChannelId, guild->guildAvatarItemID));
    for (auto& [friendId, channelId] : ChatModule->GetChatList())
        heads.Add(ChatHeadSelectData::Of(HeadChannelType::Friend, channelId, friendId));
    return heads;
}
// Takes the names used for opening, which are a ChatChannelId or a friend's id. They are not the
// ChannelId of a conversation, with which currentChannelId is compared.
int ChatControl::GetIndex(const string& channelId) const {
    return GetHeads().FindIndex([&](auto& head) {
        return head->channelType == HeadChannelType::Friend
                   ? head->friendId == channelId
                   : channelId == (head->channelType == HeadChannelType::Guild ? ChatChannelId::Guild : ChatChannelId::IsLand);
    });
}
void ChatControl::CheckHeadListShow() {
    const auto heads = GetHeads();
    chatHeadSelectUI->Open(heads);
    if (heads.IsEmpty()) return TopMiddleMessage::Show("聊天暂时连不上，连上后再来看看。");
    // For the channel already shown this only restores the mark: OnSelectIndex returns early and
    // nothing is loaded.
    chatHeadSelectUI->SetSelectIndex(heads.FindIndex([this](auto& head) { return head->channelId == currentChannelId; }));
}
void ChatControl::OnChatHeadListChanged(const string&) {
    CheckHeadListShow();
    // A changed list can mean that the connection is back, so a load that got no answer is tried
    // again.
    if (currentChannelId.empty()) chatHeadSelectUI->SetSelectIndex(0);
    else if (isMissing) ReLoadData();
}
void ChatControl::OnAddNewChat() { chatHeadSelectUI->SetSelectIndex(chatHeadSelectUI->Count() - 1); }
void ChatControl::OnSelectIndex(Ref<ChatHeadSelectItemUI> item) {
    const auto head = item ? item->GetIData() : nullptr;
    if (!head || head->channelId == currentChannelId) return;
    // This has to be asked before the current type and friend are overwritten below. In all other
    // cases the begun line stays in the field when he changes the channel.
    const bool isGone = currentChannelType == HeadChannelType::Friend  ? !ChatModule->GetChatList().Contains(currentFriendId)
                        : currentChannelType == HeadChannelType::Guild ? !GuildModule->GetCacheInfoData()
                                                                       : false;
    if (isGone) inputField->Text("");    // what was meant for them is for nobody else
    currentChannelType = head->channelType;
    // The channel must be complete before ReLoadData, because LoadChannel copies these fields as
    // it starts.
    ChatModule->CurrentChannelId = currentChannelId = head->channelId;
    currentFriendId = head->channelType == HeadChannelType::Friend ? head->friendId : "";
    guildInfoClick->SetActive(head->channelType == HeadChannelType::Guild);
    friendInfoClick->SetActive(head->channelType == HeadChannelType::Friend);
    board->SetActive(head->channelType == HeadChannelType::Guild);
    friendChatView->ReloadFriendChatLog(currentFriendId);
    scrollbarNew = true;
    ReLoadData();
}

// ---- its messages

Task<> ChatControl::ReLoadData() {
    // Set before the check below, so a call during a running load just leaves a note for the loop.
    // If A is loading while B and then C are chosen, both calls return at once and a single
    // further round loads C.
    isChannelNew = true;
    if (std::exchange(isReLoading, true)) co_return;
    const ShortLoadJob waiting(ShortLoadKey::ChatList, "加载中……");
    while (std::exchange(isChannelNew, false)) {    // another channel may be chosen meanwhile
        isMissing = false;
        try {
            co_await LoadChannel();
        } catch (const WendleGameService::NoAnswer& silence) {
            LogWarning("重新加载聊天数据失败 => {0}", silence.what());
            // Kept for OpenShow and OnChatHeadListChanged, which load again when they see it. Each
            // round clears it first, so the last one counts. Other errors are logged and ask for
            // no repeat.
            isMissing = true;
        } catch (const std::exception& error) { LogException(error, "重新加载聊天数据失败"); }
    }
    if (isMissing) TopMiddleMessage::Show("暂时看不到大家说了什么，连上后会自动出现。");
    emptyTip->SetActive(!isMissing && cannelMessagesCache.IsEmpty());
    isReLoading = false;
}
Task<> ChatControl::LoadChannel() {
    const auto type = currentChannelType;
    const string friendId = currentFriendId, channelId = currentChannelId;
    chatMessageSelectUI->Open(List<Ref<ChatMessageSelectData>>());
    cannelMessagesCache.Clear();
    messageCacheList.Clear();
    showMessageCount = loadingMessages = 0;
    lcFriendDataCache = nullptr;
    string title = Localized("当前小岛");
    if (type == HeadChannelType::Guild) {
        const auto guild = GuildModule->GetCacheInfoData();
        title = guild ? guild->guildName : "";
    } else if (type == HeadChannelType::Friend) {
        const auto user = co_await NetModule->FindUserDataBySystemId(friendId, true);
        title = user ? user->PlayerName() : Localized("未知好友");
        if (channelId == currentChannelId) lcFriendDataCache = user;
    }
    titleInfo->ChangeText(title);
    const auto messages = co_await ChatModule->QueryMessages(type, friendId);
    // He has chosen another channel meanwhile. These messages must not get into its list; the next
    // round of ReLoadData fetches the right ones.
    if (channelId != currentChannelId) co_return;
    messageCacheList = messages;
    // A message that arrived during the wait may already be on screen. If it is also among these,
    // OnMessage drops the second one.
    LodaOldMessage();
}

/// The next ones above those that are seen.
void ChatControl::LodaOldMessage() {
    const auto conversation = ChatModule->GetConversation(currentChannelType, currentFriendId);
    // With 23 messages the pages are 0 to 9, 10 to 19 and 20 to 22. After that start equals end
    // and nothing more is added.
    const int start = showMessageCount, end = std::min(start + MessagesAtOnce, messageCacheList.Count());
    if (!conversation) return;
    ++loadingMessages;    // until all are asked for: some have their size at once
    for (int i = start; i < end; ++i) {
        const auto message = messageCacheList[i];
        const bool isBeforeVisit = currentChannelType == HeadChannelType::Island && SceneBuildModule->IsFriendMode() &&
                                   !FriendModule->CheckMessageShowable(message);
        if (!isBeforeVisit) OnMessage(conversation, message, 0);
    }
    // Messages hidden by isBeforeVisit count too, otherwise the next page would begin with them
    // again.
    showMessageCount = std::max(start, end);
    // The count is 0 here only if every size came during the loop. Otherwise the last
    // OnLoadMessage clears scrollbarNew.
    if (--loadingMessages == 0) scrollbarNew = false;
}
void ChatControl::OnMessage(const Ref<VokLCIMConversation>& conversation, const Ref<VokLCIMMessage>& message, int position) {
    // The id is noted before the type is checked, so a message of an unknown kind is reported once
    // and not at every page.
    if (!cannelMessagesCache[conversation->ChannelId].AddOnce(message->id)) return;
    auto entry = New<ChatMessageSelectData>();
    entry->message = As<VokLCIMTextMessage>(message);
    if (!entry->message) return LogError("尚未识别此消息类型: {0}", Class::Of(*message).name);
    entry->isNew = position < 0;
    ++loadingMessages;
    emptyTip->SetActive(false);
    // New messages go to the bottom. Old ones come newest first and each is put on top of the one
    // before, so the list reads from old to new.
    if (position < 0) chatMessageSelectUI->Add(entry);
    else chatMessageSelectUI->Insert(0, entry);
}
void ChatControl::OnReceiveMessage(const Ref<ReceiveMessageData>& data) {
    if (data->conversation->ChannelId != currentChannelId) return;
    OnMessage(data->conversation, data->message);
    ChatModule->ReadMessage();
}

void ChatControl::UpdateLayout() { chatMessageSelectUI->hasGrown = true; }
void ChatControl::OnLoadMessage() {
    UpdateLayout();
    // Messages of a channel just left may still report their size after LoadChannel has set the
    // count to 0, hence the lower bound.
    loadingMessages = std::max(0, loadingMessages - 1);
    const float value = scrollbar->Value();
    // Taken before scrollbarNew is cleared below, so the last message of a load still scrolls
    // down. At 0 he follows the newest, at 1 or above he stays with the oldest, and at 0.4 nothing
    // moves.
    const bool isNewest = scrollbarNew || value <= 0 || scrollbar->size >= 1;    // so far there was room for all
    if (!isNewest && value < 1) return;                                          // he reads something in between
    if (loadingMessages == 0) scrollbarNew = false;
    TweenToShortCutExtensions::TweenValueTo(scrollbar, 0.2f, isNewest ? 0 : 1);
}

// ---- writing

Task<> ChatControl::SendInfo() {
    if (std::exchange(isSending, true)) co_return TopMiddleMessage::Show("上一句还在路上，请稍等。");
    // Whatever he chooses while he waits, it goes where he has written it
    const string text = inputField->Text(), friendId = currentFriendId;
    const auto type = currentChannelType;
    // Compared again after the content check: if he has lost the guild or the friend meanwhile,
    // nothing is sent and his text stays in the field.
    const auto channel = ChatModule->GetConversation(type, friendId);
    bool isSent = false;
    try {
        const bool isClean = co_await CheckContent(text);
        if (isClean && isCountDown) TopMiddleMessage::Show("发送频率过快，请稍后再试");
        else if (isClean && ChatModule->GetConversation(type, friendId) == channel) {
            // The pause begins before the answer is there, so a failed sending has to wait as
            // well.
            refSecount = SecondsBetweenLines;
            isCountDown = true;
            SendButtonLabel->ChangeText(Text(refSecount) + "s");
            isSent = co_await ChatModule->SendMessageText(text, LCMessageType::Text, type, friendId);
        }
    } catch (const std::exception& error) { LogException(error); }
    // Reached after an exception too, otherwise one failure would block all further lines.
    isSending = false;
    if (!isSent) co_return;
    scrollbarNew = true;
    if (inputField->Text() == text) inputField->Text("");    // he may write the next one already
    if (IsActiveAndEnabled()) inputField->Activate();
}
Task<bool> ChatControl::CheckContent(string text) {
    // Only a text that comes back unchanged passes; one altered character refuses the whole line.
    if (co_await NetModule->CheckSendsitiveWordV2(text) == text) co_return true;
    TopMiddleMessage::Show("输入内容不可用");
    co_return false;
}
void ChatControl::OnTyped(const string& text) {
    // The hint comes on reaching the limit, not on passing it. A sign outside the basic plane,
    // such as most emoji, counts as two.
    if (Utf16Length(text) >= LongestLine()) TopMiddleMessage::Show(Format(Localized("输入内容过长超过{0}"), LongestLine()));
}
void ChatControl::OnTimeCountdown() {
    if (!isCountDown) return;
    // The old value is tested before it is lowered. From 5 the ticks show 4s, 3s, 2s, 1s and 0s,
    // and the sixth brings the send label back and allows the next line.
    isCountDown = refSecount > 0;
    SendButtonLabel->ChangeText(isCountDown ? Text(--refSecount) + "s" : Localized("发送"));
}

// ---- ways out

void ChatControl::OnClickGuildInfo() {
    ChatWindow::Instance()->Close();
    GuildMainWindow::Instance()->Show();
}
void ChatControl::OnClickGuildHelp() { GuildItemHelpWindow::Instance()->Show(); }
void ChatControl::OnClickFriendInfo() {
    // While the friend's data is still loading, or was not found, the plain id has to do.
    PlayerInfoWindow::ShowCard(lcFriendDataCache ? lcFriendDataCache->WendleGameSystemId() : currentFriendId);
}
void ChatControl::OnClickOpenAddChatFriend() { FriendChatSelectWindow::Instance()->Show(); }
void ChatControl::OnKickedOutGuild() { Visitor::Window->CloseAll(true); }
