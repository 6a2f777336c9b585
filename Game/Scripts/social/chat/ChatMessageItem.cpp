/*
 * Fills the lines of the message list and folds those out of sight. Load keeps an entry inactive
 * until Refresh has gathered its data, then shows it and reports to ChatWindow; OnEnable and the
 * help events only refresh it again. Entries are reused while requests are under way, so after a
 * wait the code compares IData with what it began with and drops late answers.
 * ChatMessageSelectUI::LateUpdate deactivates distant lines and gives their height to the layout's
 * margins, which keeps the scroll position steady.
 */
#include "social/chat/ChatMessageItem.h"
#include "account/service/NetDataModule.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "guild/help/ChatItemHelpUI.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "player/ProfileWidgets.h"
#include "player/profile/PlayerInfoWindow.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"
#include "social/chat/ChatWindow.h"
#include "tweens/ShortcutExtensions.h"
#include "ui/Layout.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIServices.h"

DESCRIBE(ChatMessageSelectItemUI, PlaySelectItemUI, avatarHeadUI, nameText, messageTimeText, chatObj, messageUI, chatItemHelpUI,
    chatItemHelpUI_Ship, chatInfoObj, infoMessageTimeText, sendByLabel, infoMessageA, sendToLabel, infoMessageB, selfFlip,
    headFlip, nameFlip, timeFlip, messageFlip, messageBgFlip, helpFlip, chatInfo, ownLook, updateLayoutRectTrans, ClickHead);
DESCRIBE(ChatMessageSelectUI, BaseGameSelectUIAT);

// ---- loading

void ChatMessageSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    Listen(
        SocialModule->SocialEvent, SocialEventName::HelpItemStateChange, {this, &ChatMessageSelectItemUI::OnHelpItemStateChange});
    Listen(
        ChatModule->ChatEvent, ChatEventName::HelpMessageStateChanged, {this, &ChatMessageSelectItemUI::OnHelpItemStateChange});
    // The flag is false while Load runs, which does its own refreshing. A loaded line that is
    // enabled again brings its names and its time up to date.
    if (isLoadEndData) Refresh();
}
Task<> ChatMessageSelectItemUI::Load(Ref<ChatMessageSelectData> data) {
    PlaySelectItemUIAT::OnLoadData();
    isLoadEndData = false;
    // A room left from the entry's former message would make Room report a height for a line that
    // isn't shown yet.
    foldedRoom = 0;
    entity->SetActive(false);
    while (!co_await Refresh()) co_await RealSeconds(2);
    if (IData != data) co_return;    // the entry shows another one by now
    // isLoadEndData is still false here, so an OnEnable set off by this activation starts no
    // second Refresh.
    entity->SetActive(!data->isHidden);
    ChatWindow::Instance()->OnLoadMessage();    // nobody waits for a hidden one any more, either
    if (data->isHidden) co_return;
    isLoadEndData = true;
    // The mark is cleared as it is read: the same message loaded again appears without the effect.
    if (!std::exchange(data->isNew, false)) co_return;
    Visitor::UI()->PlayEffect("Effect_Bubblingpopmark-full");
    ShortcutExtensions::TweenScale(messageUI, 0.2f, 0.6f, 1.0f)->SetEasyType(EaseMethod::easeOutBack);
}
Task<> ChatMessageSelectItemUI::UpdateAgain() {
    co_await NextFrame();
    co_await Refresh();
}
// Turns a missing answer into false, upon which Load tries again after 2 seconds. OnEnable and
// UpdateAgain ignore the result and make no second attempt. Other exceptions pass through.
Task<bool> ChatMessageSelectItemUI::Refresh() {
    try {
        co_await UpdateShowData();
        co_return true;
    } catch (const WendleGameService::NoAnswer& silence) { LogWarning("{0}", silence.what()); }
    co_return false;
}
void ChatMessageSelectItemUI::OnHelpItemStateChange(const string& helpId) {
    if (IData && IData->message->Value() == helpId) UpdateAgain();
}

Task<> ChatMessageSelectItemUI::UpdateShowData() {
    const auto message = IData->message;
    const int type = message->MessageType();
    // These waits come before any label is written, so a missing answer up to here leaves the
    // former texts standing.
    const auto user = co_await FindSender(message->senderId);
    const string time = co_await GetTimeText();
    co_await CheckFlip(message->senderId);
    if (IData->message != message) co_return;

    const string name = user ? user->PlayerName() : "";
    nameText->ChangeText(name.empty() ? Localized("管理员") : name);
    messageTimeText->ChangeText(time);
    infoMessageTimeText->ChangeText(time);
    chatInfoObj->SetActive(type == LCMessageType::OperationNotify);
    chatObj->SetActive(type != LCMessageType::OperationNotify);
    messageUI->SetActive(type == LCMessageType::Text);
    chatItemHelpUI->SetActive(type == LCMessageType::ItemHelp);
    chatItemHelpUI_Ship->SetActive(type == LCMessageType::ItemHelp_Ship);
    if (type == LCMessageType::OperationNotify)
        co_await FormatOperationNotifyText(ConfigUtil::ParserToKeyData<ChatInfoMessage>(message->Value()));
    else if (type == LCMessageType::ItemHelp || type == LCMessageType::ItemHelp_Ship) {
        const auto card =
            (type == LCMessageType::ItemHelp ? chatItemHelpUI : chatItemHelpUI_Ship)->GetComponent<ChatItemHelpUI>();
        // A card that can't be loaded hides the whole line. Refresh still returns true then, so
        // Load stops repeating and finds isHidden set.
        if (!co_await card->Load(message->Value()) && IData->message == message) co_return Hide();
    } else
        SetData(message->content.starts_with("UI_Guild_") ? Localized(message->content)
                                                          : message->content);    // a guild's first greeting
    if (IData->message != message) co_return;

    avatarHeadUI->SetHeadImage(user ? user->PlayerAvatarId() : "", message->senderId, user, "");
    avatarHeadUI->isPlayerHead = message->senderId == PlayerModule->GetWendleGameUserId();
    // The sizes depend on the texts and cards set above, so the layout is rebuilt last.
    for (auto& part : updateLayoutRectTrans) LayoutTool::Rebuild(part->entity);
    BehaviorActionModule::Instance()->WaitDelay(0.1f, {ChatModule.Get(), &::ChatModule::OnUpdateShowDataEnd});
}
// The id is tried as a system id first, then through the other lookup. If both find nothing the
// result is null, and the caller falls back to a general name.
Task<Ref<LCUserData>> ChatMessageSelectItemUI::FindSender(string senderId) {
    auto user = co_await NetModule->FindUserDataBySystemId(senderId);
    co_return user ? user : co_await NetModule->FindUserData(senderId);
}
Task<string> ChatMessageSelectItemUI::GetTimeText() {
    const auto sent = DateTime::Parse(IData->message->createTime);
    const string justNow = Localized("刚刚", "UI_Chat_LastTime_Just");
    if (!sent) co_return justNow;
    const auto now = co_await NetModule->GetNetWorkTime();
    // Whole units, rounded down: 1500 minutes are 25 hours and 1 day, shown as 1 day ago. From 8
    // days on the date is shown. A time less than a minute old, or ahead of the network's clock,
    // counts as just now.
    const int minutes = ToInt(now.MinutesSince(sent->ToLocal())), hours = minutes / 60, days = hours / 24;
    if (days >= 8) co_return sent->ToLocal().ToText("yyyy-MM-dd");
    if (days >= 1) co_return Text(days) + Localized("天前", "UI_Chat_LastTime_Days");
    if (hours >= 1) co_return Text(hours) + Localized("小时前", "UI_Chat_LastTime_Hours");
    if (minutes >= 1) co_return Text(minutes) + Localized("分钟前", "UI_Chat_LastTime_Minutes");
    co_return justNow;
}

/// The line is turned around as a whole, and what must stay readable is turned back.
Task<> ChatMessageSelectItemUI::CheckFlip(string senderId) {
    const auto own = co_await NetModule->GetPlayerLC();
    if (IData->message->senderId != senderId) co_return;
    const bool isOwn = own && senderId == own->WendleGameSystemId();
    // A part inside the turned line gets -1 × -1 = 1 and reads normally. The scale is set outright
    // in both cases, so a reused entry turns back for somebody else's message.
    for (auto& part : {selfFlip, headFlip, nameFlip, timeFlip, messageFlip, messageBgFlip, helpFlip, chatInfo})
        part->localScale = {isOwn ? -1 : 1, 1, 1};
    ownLook->SetActive(isOwn);
}

void ChatMessageSelectItemUI::ClickHead() {
    PlayerInfoWindow::ShowCard(avatarHeadUI->isPlayerHead ? PlayerModule->GetWendleGameUserId() : IData->message->senderId);
}

// ---- out of sight

float ChatMessageSelectItemUI::Room() const {
    // A folded line is inactive but still answers with its remembered height. A hidden or loading
    // one has none and gives 0, by which LateUpdate passes it over.
    return foldedRoom > 0 ? foldedRoom : entity->IsActive() ? RectTransform()->Size().y : 0;
}
void ChatMessageSelectItemUI::Fold(bool isFolded) {
    if (isFolded == foldedRoom > 0) return;
    // The height must be taken before the entity is deactivated, since Room gives 0 for an
    // inactive line without a remembered one.
    foldedRoom = isFolded ? Room() : 0;
    entity->SetActive(!isFolded);
}
void ChatMessageSelectItemUI::Hide() {
    // The mark is kept in the data, not the entry, so the message stays hidden when Load shows it
    // again.
    IData->isHidden = true;
    foldedRoom = 0;
    entity->SetActive(false);
}
void ChatMessageSelectUI::OnEnable() {
    GameSelectUIAT::OnEnable();
    Listen(ModuleControl::ChatModule->ChatEvent, ChatEventName::HideMessage, {this, &ChatMessageSelectUI::OnHideMessage});
}
void ChatMessageSelectUI::OnHideMessage(const string& messageId) {
    for (auto& line : GetListAT())
        if (line->GetIData()->message->id == messageId) line->Hide();
}
void ChatMessageSelectUI::LateUpdate() {
    GameSelectUIAT::LateUpdate();
    // This has to come before the page is measured, or the new lines would be missing from its
    // height.
    if (std::exchange(hasGrown, false)) LayoutTool::Rebuild(selectButtonUiContainer.Parent());
    const auto content = ::RectTransform::Of(selectButtonUiContainer.parent);
    const Rect page = content->Rect(), window = content->ParentRect()->Rect();
    // How much of the page lies above the window's upper edge.
    const float passed = content->entity->localPosition.y + page.Max().y - window.Max().y;
    // With a window 800 high, scrolling by less than 400 changes nothing. A full 800 was made
    // ready on each side, so at least 400 of it is left when the lines are sorted anew.
    if (page.height == lastHeight && std::abs(passed - lastPassed) < window.height / 2) return;
    lastHeight = page.height;
    lastPassed = passed;
    // What may come into sight soon stands ready: a window's height above and below. The margins keep the room of all others
    const auto layout = content->GetComponent<Layout>();
    float place = 0;
    Padding folded;
    for (auto& line : GetListAT()) {
        const float room = line->Room();
        if (room <= 0) continue;
        const float end = place + room + layout->spacing;
        // With a window of 800 and passed at 2000, the window shows 2000 to 2800. Lines ending
        // before 1200 or beginning after 3600 are folded.
        const bool isFar = end < passed - window.height || place > passed + 2 * window.height;
        line->Fold(isFar);
        // The spacing goes into the margin together with the room: three folded lines of 50 with a
        // spacing of 10 give 180. Without it the page would shrink and the text would jump.
        if (isFar) (place < passed ? folded.top : folded.bottom) += end - place;
        place = end;
    }
    if (folded != layout->Margins()) layout->Margins(folded);
}

// ---- notices

void ChatMessageSelectItemUI::ShowNotice(const string& who, const string& a, const string& toWhom, const string& b) {
    sendByLabel->ChangeText(who);
    infoMessageA->ChangeText(a);
    sendToLabel->ChangeText(toWhom);
    sendToLabel->entity->Parent()->SetActive(!toWhom.empty());
    infoMessageB->ChangeText(b);
    infoMessageB->entity->SetActive(!b.empty());
}
Task<> ChatMessageSelectItemUI::FormatOperationNotifyText(Ref<ChatInfoMessage> notice) {
    const auto message = IData->message;
    const string ownId = co_await NetModule->GetUserSystemId();
    // Both names are fetched before anything is shown, since the entry may be given another
    // message during the waits.
    const string who = co_await GetUserDisplayName(notice->operatorId, ownId),
                 toWhom = co_await GetUserDisplayName(notice->targetId, ownId);
    if (IData->message != message) co_return;    // the entry shows another line by now
    switch (notice->operationType) {
    case ChatInfoType::VisitIsland: co_return ShowNotice(who, Localized("前来拜访"));
    case ChatInfoType::LeaveIsland: co_return ShowNotice(who, Localized("离开小岛"));
    case ChatInfoType::JoinGuild: co_return ShowNotice(who, Localized("加入公会"));
    case ChatInfoType::LeaveGuild: co_return ShowNotice(who, Localized("离开公会"));
    case ChatInfoType::AppointAdmin:
        co_return ShowNotice(who, Localized("将", "UI_Chat_Appoint"), toWhom, Localized("设置为管理员"));
    case ChatInfoType::RemoveAdmin:
        co_return ShowNotice(who, Localized("将", "UI_Chat_Dismiss"), toWhom, Localized("管理员职位移除"));
    case ChatInfoType::TransferLeader: co_return ShowNotice(who, Localized("将会长职位移交给"), toWhom);
    case ChatInfoType::KickMembers: {
        // extraData holds the number of those removed, of whom only targetId is named. "3" gives
        // the wording for three people; 1, or text that is no number, gives the plain one.
        const int count = ParseNumber<int>(notice->extraData).value_or(1);
        co_return ShowNotice(who, Localized("将", "UI_Chat_Kick"), toWhom,
            count > 1 ? Format(Localized("等{0}个人请离公会"), count) : Localized("请离公会"));
    }
    }
    // Reached by an operation type without a case above, such as one this client doesn't know.
    ShowNotice(Localized("系统"), Localized("未知操作通知"));
}
Task<string> ChatMessageSelectItemUI::GetUserDisplayName(string userId, string ownId) {
    if (userId.empty()) co_return "";
    // Compared before the lookup, so the player's own name costs no request.
    if (userId == ownId) co_return Localized("我");
    const auto user = co_await NetModule->FindUserDataBySystemId(userId);
    co_return user ? user->PlayerName() : Localized("未知用户");
}
