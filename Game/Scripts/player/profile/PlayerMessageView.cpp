/*
 * Shows the messages on a player's card and lets visitors leave one. OnInit sets the owner and
 * clears the list; RefreshMessages loads the messages with their senders, from OnInit, OnEnable,
 * after a deletion and after a sent message. Sending goes from ClickSendMessage through CheckSend
 * to SendMessage, with a question in between if a message is there already. busy keeps a second
 * sending from starting meanwhile, and Load and SendMessage compare the owner with userData before
 * they touch the view.
 */
#include "player/profile/PlayerMessageView.h"
#include "account/service/NetDataModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/LCPlayerCustomization.h"
#include "player/ProfileWidgets.h"
#include "player/profile/PlayerInfoWindow.h"
#include "social/FriendModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/PointDownOutArea.h"

DESCRIBE(PlayerInfoMessageSelectItemUI, PlaySelectItemUI, dateLabel, messageLabel, deleteBtn, selfBgColor, otherBgColor, bgImage,
    avatarHeadUI, ClickDelete);
DESCRIBE(PlayerInfoMessageSelectUI, BaseGameSelectUIAT);
DESCRIBE(PlayerMessageDropdownItem, BaseDropDownItem);
DESCRIBE(PlayerMessageDropdown, BaseDropDown);
DESCRIBE(PlayerMessageView, BaseObject, messageList, selfShowPanel, visitorShowPanel, noMessageTip, messageCountLabel,
    messageInput, dropdown, ClickSendMessage);

using WendleGameService::NoAnswer;

void PlayerMessageView::OnInit(const Ref<LCUserData>& user, PlayerInfoType type) {
    // A reload of the same player keeps the half-written text; for another player it is thrown
    // away, so it can't go to the wrong one.
    if (!userData || userData->WendleGameSystemId() != user->WendleGameSystemId()) messageInput->Text("");
    userData = user;
    infoType = type;
    selfShowPanel->SetActive(type == PlayerInfoType::Self);
    visitorShowPanel->SetActive(type != PlayerInfoType::Self);
    // The old messages go at once, so those of the player before aren't seen while the new ones
    // load.
    messageList->Open(List<Ref<PlayerInfoMessageSelectData>>());
    noMessageTip->SetActive(false);
    messageCountLabel->ChangeText("");
    ShowPermission();
    // A hidden tab doesn't load; OnEnable does it when the tab is opened.
    if (IsActiveAndEnabled()) RefreshMessages();
}
void PlayerMessageView::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnMessageDeleted, {this, [this] { RefreshMessages(); }});
    // Kept in a member because OnDisable has to remove the same listener that was added here;
    // otherwise each opening would add another.
    picked = PlayerMessageDropdown::Typed({Weak(this), &PlayerMessageView::OnPermission});
    dropdown.AddListeners(picked);
    if (userData) RefreshMessages();
}
void PlayerMessageView::OnDisable() {
    dropdown.RemoveListeners(picked);
    BaseObject::OnDisable();
}

// ---- who may write

string PlayerMessageDropdownData::GetDesc() const {
    // Indexed by the value of the permission, so the order has to follow the enum.
    static constexpr const char* words[]{"所有人", "仅好友", "禁止"};
    return Localized(words[int(permission)]);
}
void PlayerMessageDropdownItem::SetData(Ref<BaseDropDownData> data, int place) {
    BaseDropDownItem::SetData(data, place);
    SetDesc(As<PlayerMessageDropdownData>(data)->GetDesc());
}
void PlayerMessageView::ShowPermission() {
    List<Ref<PlayerMessageDropdownData>> options;
    for (auto permission :
        {PlayerMessagePermission::Everyone, PlayerMessagePermission::FriendsOnly, PlayerMessagePermission::Disable})
        options.Add(New<PlayerMessageDropdownData>())->permission = permission;
    dropdown.SetDatas(options);
    // The stored value serves as the place in the list and is kept within 0 to 2: a 7 would pick
    // the last option, a -1 the first.
    dropdown.Init(std::clamp(int(userData->MessagePermission()), 0, options.Count() - 1), false);
}
void PlayerMessageView::OnPermission(Ref<PlayerMessageDropdownData> option, bool) {
    TellSilence(ChangePermission(option->permission));
}
// The dropdown already shows the new choice when this runs. If it wasn't saved, ShowPermission
// puts the stored one back, and the NoAnswer goes to TellSilence in OnPermission.
Task<> PlayerMessageView::ChangePermission(PlayerMessagePermission permission) {
    const bool isSaved = co_await PlayerModule->SetMessagePermission(permission);
    if (infoType == PlayerInfoType::Self && !isSaved) ShowPermission();    // it is as it was
    if (!isSaved) throw NoAnswer("nobody knows who may write");
}

// ---- the messages

Task<> PlayerMessageView::RefreshMessages() { return TellSilence(Load(userData)); }
// Needs both answers, messages and senders, before it draws. Silence is left to RefreshMessages,
// which wraps this in TellSilence.
Task<> PlayerMessageView::Load(Ref<LCUserData> owner) {
    const ShortLoadJob waiting(ShortLoadKey::LoadingPlayerInfoMessage, "加载留言中");
    const auto messages = co_await PlayerModule->GetPlayerMessages(owner->WendleGameSystemId());
    const auto senders = co_await NetModule->FindUsers(messages.Select([](auto& message) { return message->SenderId(); }));
    if (owner != userData) co_return;
    const bool isSelf = infoType == PlayerInfoType::Self;
    messageList->OpenEach(messages, [&](auto& message, auto& entry) {
        entry->messageData = message;
        // Stays empty if the sender wasn't found; the item then says that the account is gone.
        entry->userData = senders.Find([&](auto& user) { return user->WendleGameSystemId() == message->SenderId(); });
        entry->isOwn = message->SenderId() == NetModule->SystemId();
        // On his own card he may delete what others wrote; on somebody else's, just his own
        // message.
        entry->isDeletable = isSelf || entry->isOwn;
    });
    // One message out of at most 100 reads 留言：1/100.
    messageCountLabel->ChangeText(
        Format(Localized("留言：{0}"), Format("{0}/{1}", messages.Count(), PlayerModule::MostMessages)));
    noMessageTip->SetActive(messages.IsEmpty());
}

void PlayerInfoMessageSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto user = IData->userData;
    SetData(user ? user->PlayerName() : Localized("账号已注销"));
    // The sender's id comes from the message, since the user may be missing.
    avatarHeadUI->SetHeadImage(user ? user->PlayerAvatarId() : "", IData->messageData->SenderId(), user, "");
    avatarHeadUI->isPlayerHead = IData->isOwn;
    dateLabel->ChangeText(IData->messageData->SendTime().ToText("yyyy-MM-dd"));
    messageLabel->ChangeText(OneLine(IData->messageData->Content(), 60));
    deleteBtn->SetActive(IData->isDeletable);
    bgImage->color = IData->isOwn ? selfBgColor : otherBgColor;
}
void PlayerInfoMessageSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    // A sender whose account wasn't found has no card to open.
    if (IData->userData) PlayerInfoWindow::ShowCard(IData->messageData->SenderId());
}
void PlayerInfoMessageSelectItemUI::ClickDelete() {
    AlertWindow::Show({.content = "删除后留言将无法恢复，确认删除？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {nullptr,
            [message = IData->messageData] { TellSilence(ModuleControl::PlayerModule->DeletePlayerMessage(message)); }},
        .tipKey = "删除留言"});
}

// ---- writing one

template <class F> void PlayerMessageView::Begin(F deed) {
    // No TellSilence here, unlike in PlayerInfoView: CheckSend and SendMessage catch the NoAnswer
    // themselves and tell the player.
    if (busy.IsDone()) busy = deed();
}
void PlayerMessageView::ClickSendMessage() {
    if (messageInput->Text().empty()) return TopMiddleMessage::Show("请输入留言内容！");
    Begin([&] { return CheckSend(userData, messageInput->Text()); });
}
// Owner and text are copies from the moment of the click, so later typing or a change of card
// doesn't alter what is sent. The tests run in order: account, block, permission, earlier message.
Task<> PlayerMessageView::CheckSend(Ref<LCUserData> owner, string text) {
    try {
        const string id = owner->WendleGameSystemId();
        const auto now = co_await NetModule->ReFindUserData(id);    // he may have changed his mind
        if (!now) co_return TopMiddleMessage::Show(Format(Localized("该账号信息已过期： {0}"), id));
        if (FriendModule->CheckBlockState(co_await NetModule->GetReCachePlayerLC(), now, true)) co_return;
        if (!co_await PlayerModule->CheckHasMessagePermission(now))
            co_return TopMiddleMessage::Show(PlayerModule->GetForbidPermissionShowTip(now->MessagePermission()));
        // A first message is sent within this same deed, so busy covers the check and the sending
        // together.
        if (!co_await PlayerModule->GetMessageFromSender(id, NetModule->SystemId()))
            co_return co_await SendMessage(owner, text, false);
        // This coroutine ends with the question still open, so busy is free again and the
        // confirmation can start a deed of its own.
        AlertWindow::Show({.content = "再次留言会覆盖之前的留言，确认覆盖？",
            .buttonType = AlertButtonType::confirmAndCancel,
            .confirmAction = {this, [this, owner, text] { Begin([&] { return SendMessage(owner, text, true); }); }}});
    } catch (const NoAnswer& silence) {
        LogWarning("{0}", silence.what());
        TopMiddleMessage::Show("留言发送失败，请稍后重试！");
    }
}
Task<> PlayerMessageView::SendMessage(Ref<LCUserData> owner, string text, bool isAgain) {
    const ShortLoadJob waiting(ShortLoadKey::SendPlayerInfoMessage, "留言中...");
    try {
        // A refusal without an exception ends here, with the text still in the box.
        if (!co_await PlayerModule->SendPlayerInfoMessage(text, owner->WendleGameSystemId())) co_return;
    } catch (const NoAnswer& silence) {
        LogWarning("{0}", silence.what());
        co_return TopMiddleMessage::Show("留言发送失败，请稍后重试！");
    }
    TopMiddleMessage::Show(isAgain ? "留言更新成功！" : "留言发送成功！");
    // The message has reached its owner, but the view may show someone else by now, whose text and
    // list must be left alone.
    if (owner != userData) co_return;
    messageInput->Text("");
    co_await RefreshMessages();
}
