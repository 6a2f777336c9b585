/*
 * Fills one row in the guild's list of help requests and carries out the taps on it. A newly
 * loaded row hides, fetches the sender and then the request named in its message, and appears once
 * the request has arrived. A row can be given other data while an answer is awaited, so the
 * fetches compare IData with the data they started from before they touch it. Events about the
 * same request run the fetch again.
 */
#include "guild/help/GuildHelpSelectUI.h"
#include "animals/AnimalModule.h"
#include "guild/help/ChatItemHelpUI.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "online/VokLCIMMessage.h"
#include "social/HelpItems.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(GuildHelpSelectItemUI, PlaySelectItemUI, avatarHead, propIcon, progressImage, nameText, propInfoText, hasCountText,
    receiveText, progressText, progressObj, otherShow, selfShow, completeShow, itemHelpBtn, shipHelpBtn, HelpedTip, OnClickHelp,
    OnClickReceive);
DESCRIBE(GuildHelpSelectUI, BaseScrollSelectUIAT);

void GuildHelpSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    // Both events carry the help id and share one handler, so a change is fetched anew whichever
    // module reports it.
    Listen(
        SocialModule->SocialEvent, SocialEventName::HelpItemStateChange, {this, &GuildHelpSelectItemUI::OnHelpItemStateChange});
    Listen(ChatModule->ChatEvent, ChatEventName::HelpMessageStateChanged, {this, &GuildHelpSelectItemUI::OnHelpItemStateChange});
    Listen(ChatModule->ChatEvent, ChatEventName::HideMessage, {this, &GuildHelpSelectItemUI::OnHideMessage});
}
void GuildHelpSelectItemUI::OnHelpItemStateChange(string helpId) {
    // The message's value is the help id, while OnHideMessage compares the message's own id; the
    // two must not be mixed up.
    if (IData && IData->message->Value() == helpId) TellSilence(UpdateHelpItemData(IData));
}
void GuildHelpSelectItemUI::OnHideMessage(string messageId) {
    if (IData && IData->message->id == messageId) entity->SetActive(false);
}
bool GuildHelpSelectItemUI::IsForShip() const { return IData->message->MessageType() == LCMessageType::ItemHelp_Ship; }

/// It comes into sight when it is known what it is about.
void GuildHelpSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    entity->SetActive(false);
    TellSilence(UpdateShowData(IData));
}
Task<> GuildHelpSelectItemUI::UpdateShowData(Ref<GuildHelpSelectData> data) {
    // The sender comes first because UpdateHelpItemData makes the row visible; the other way round
    // it could show the previous name and face for a while.
    co_await UpdatePlayerInfo(data);
    co_await UpdateHelpItemData(data);
}
Task<> GuildHelpSelectItemUI::UpdatePlayerInfo(Ref<GuildHelpSelectData> data) {
    const string id = data->message->senderId;
    const auto user = co_await NetModule->FindUserDataBySystemId(id);
    if (IData != data) co_return;
    const string name = user ? user->PlayerName() : "";
    nameText->ChangeText(name.empty() ? id : name);
    avatarHead->sprite = AnimalModule->GetAvatarByAvatarId(user ? user->PlayerAvatarId() : "");
}
Task<> GuildHelpSelectItemUI::UpdateHelpItemData(Ref<GuildHelpSelectData> data) {
    const string id = data->message->Value();
    Ref<HelpItems> request;
    if (data->message->MessageType() == LCMessageType::ItemHelp_Ship) request = co_await SocialModule->GetItemData_Ship(id);
    else request = co_await SocialModule->GetItemData(id);
    if (IData != data) co_return;
    if (!request) {
        LogWarning("找不到帮助物品数据: {0}", id);
        co_return entity->SetActive(false);
    }
    // Set only past the IData check, so it belongs to the message in IData, which IsForShip and
    // the cast in OnClickHelp rely on.
    helpItems = request;
    entity->SetActive(true);
    UpdateUIDisplay();
}

// What has been given but not yet collected: 7 given and 4 received leave 3. A request for a ship
// has nothing to collect here.
int GuildHelpSelectItemUI::ReceiveableCount() const { return IsForShip() ? 0 : helpItems->helpCount - helpItems->receiveCount; }

void GuildHelpSelectItemUI::UpdateUIDisplay() {
    // The player's own request stays open after it is complete until it is received: 10 of 10
    // given with 6 received is not done, and selfShow offers the other 4. While there is nothing
    // to collect, his open request shows none of the three groups.
    const bool isForShip = IsForShip(), isOwn = HelpDeeds::IsOwn(*helpItems),
               isDone = helpItems->isComplete && (isForShip || !isOwn || helpItems->isReceived);
    const int missing = helpItems->itemCount - helpItems->helpCount;
    propIcon->sprite = ItemModule->GetItemIcon(helpItems->itemId);
    propInfoText->ChangeText(
        isForShip ? Format(Localized("需要{0}个"), helpItems->itemCount) : Format(Localized("还差{0}个"), missing));
    hasCountText->ChangeText(Localized("拥有：", "UI_Chat_HasItemCount") + Text(ItemModule->GetItemCount(helpItems->itemId)));
    progressObj->SetActive(!isForShip);
    progressText->ChangeText(Format("{0}/{1}", helpItems->helpCount, helpItems->itemCount));
    // The divisor is at least 1, so an itemCount of 0 does not divide by zero; 4 of 10 fills 0.4.
    progressImage->Fill(float(helpItems->helpCount) / float(std::max(helpItems->itemCount, 1)));
    itemHelpBtn->SetActive(!isForShip);
    shipHelpBtn->SetActive(isForShip);
    HelpedTip->SetActive(HelpDeeds::HasHelped(*helpItems));
    receiveText->ChangeText(Format(Localized("{0}个待领取"), ReceiveableCount()));
    completeShow->SetActive(isDone);
    selfShow->SetActive(!isDone && isOwn && ReceiveableCount() > 0);
    otherShow->SetActive(!isDone && !isOwn);
}

void GuildHelpSelectItemUI::OnClickHelp() {
    if (!busy.IsDone()) return;
    busy = TellSilence(
        IsForShip() ? HelpDeeds::Load(Cast<HelpItems_Ship>(helpItems), {Weak(this), &GuildHelpSelectItemUI::UpdateUIDisplay})
                    : ClickHelp(helpItems));
}
Task<> GuildHelpSelectItemUI::ClickHelp(Ref<HelpItems> request) {
    if (!co_await HelpDeeds::GiveOne(request)) co_return;
    // The row may hold another request by now, so it is redrawn only for the one that was helped;
    // the chat is told in either case.
    if (request == helpItems) UpdateUIDisplay();
    ChatModule->OnUpdateShowDataEnd();
}

void GuildHelpSelectItemUI::OnClickReceive() {
    if (ReceiveableCount() < 1) return TopMiddleMessage::Show("暂无可领取的道具");
    if (busy.IsDone()) busy = TellSilence(Receive(helpItems));
}
Task<> GuildHelpSelectItemUI::Receive(Ref<HelpItems> request) {
    const auto data = IData;
    co_await SocialModule->AddHelpItems(request, ReceiveableCount());
    // Fetched again rather than just redrawn, and only if the row still stands for the same
    // message.
    if (IData == data) co_await UpdateHelpItemData(data);
    ChatModule->OnUpdateShowDataEnd();
}
