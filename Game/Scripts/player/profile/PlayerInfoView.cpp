/*
 * Shows who a player is and carries out the buttons of his card. OnInit picks the panels and
 * buttons by the relation to him and fills in what is already known; LoadRest then adds what has
 * to be asked for. The buttons that wait for an answer go through Begin, which lets one deed run
 * at a time and shares busy among them. Since the card can pass to another player during a wait,
 * LoadRest and Like compare their user with userData before they draw.
 */
#include "player/profile/PlayerInfoView.h"
#include "account/service/NetDataModule.h"
#include "frame/Visitor.h"
#include "guild/GuildModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/PlayerModule.h"
#include "player/ProfileWidgets.h"
#include "player/card/PlayerCustomizationWindow.h"
#include "player/profile/AvatarSelectWindow.h"
#include "player/profile/PlayerInfoWindow.h"
#include "social/FriendModule.h"
#include "social/chat/ChatModule.h"
#include "social/chat/ChatWindow.h"
#include "town/build/InputControlModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"

DESCRIBE(PlayerInfoView, BaseObject, userIdLabel, playerNameLabel, guildNameLabel, levelLabel, expLabel, livabilityLabel,
    signatureLabel, likesLabel, blockLabel, likeTween, playerEditButtons, deleteFriendBtn, chatBtn, addFriendBtn, more,
    selfShowPanel, visotorShowPanel, visitorDetailPanel, avatarHeadUI, ClickEditName, ClickAvatar, ClickCopyNumberId,
    ClickSignature, ClickLike, ClickDetail, ClickCustomization, ClickVisit, ClickChat, ClickAddFriend, ClickDelete, ClickReport,
    ClickBlock);

void PlayerInfoView::OnEnable() {
    BaseObject::OnEnable();
    const auto& events = PlayerModule->PlayerEvent;
    // A changed name or signature redraws just these two texts, without a new OnInit.
    Listen(events, PlayerEventName::OnPlayerNameChanged, {this, &PlayerInfoView::ShowWords});
    Listen(events, PlayerEventName::OnSignatureChanged, {this, &PlayerInfoView::ShowWords});
    visitorDetailPanel->SetActive(false);
}
void PlayerInfoView::OnInit(const Ref<LCUserData>& user, PlayerInfoType type) {
    userData = user;
    infoType = type;
    // Friends get the delete and chat buttons, strangers the one for adding a friend. Another type
    // that isn't Self gets the visitor's panel with none of these three.
    const bool isSelf = type == PlayerInfoType::Self;
    for (auto& button : playerEditButtons) button->SetActive(isSelf);
    selfShowPanel->SetActive(isSelf);
    visotorShowPanel->SetActive(!isSelf);
    more->SetActive(!isSelf);
    visitorDetailPanel->SetActive(false);
    deleteFriendBtn->SetActive(type == PlayerInfoType::Friends);
    chatBtn->SetActive(type == PlayerInfoType::Friends);
    addFriendBtn->SetActive(type == PlayerInfoType::Strangers);

    ShowWords();
    // The number at hand stands here until LoadRest has asked for it.
    userIdLabel->ChangeText(user->UIDNumber());
    // His own level and livability come from PlayerModule, those of others from their record.
    levelLabel->ChangeText(isSelf ? PlayerModule->GetLevel() : user->Level());
    expLabel->entity->SetActive(isSelf);
    if (isSelf) expLabel->ChangeText(ExpText());
    livabilityLabel->ChangeText(isSelf ? PlayerModule->GetLivability() : user->Livability());
    ShowLikes();
    avatarHeadUI->SetHeadImage(user->PlayerAvatarId(), user->WendleGameSystemId(), user, "");
    avatarHeadUI->isPlayerHead = isSelf;    // then it changes with him
    // Stays if LoadRest gets no answer or an empty guild name.
    guildNameLabel->ChangeText("——");
    LoadRest(user);
}
void PlayerInfoView::ShowWords() {
    // The events are listened to from OnEnable on, so one may come before the first OnInit has set
    // a user.
    if (!userData) return;
    playerNameLabel->ChangeText(userData->PlayerName());
    signatureLabel->ChangeText(OneLine(userData->Signature(), 30));
}
// With 40 of 100 points this gives （40/100）; at the highest level there is no next goal, so the
// words for it stand in place of the numbers.
string PlayerInfoView::ExpText() const {
    return PlayerModule->IsMaxLevel()
               ? Localized("（已满级）")
               : Format(Localized("（{0}/{1}）"), PlayerModule->GetExp(), PlayerModule->GetLevelUpNeedExp());
}
void PlayerInfoView::ShowLikes() {
    likesLabel->ChangeText(userData->Likes());
    // Sets the tween to the state that fits today, so that Like can later play it forward from its
    // beginning.
    PlayerModule->IsTodayLiked(userData->WendleGameSystemId()) ? likeTween->SetupToEnd() : likeTween->SetupToBeginning();
}
// OnInit doesn't wait for this. Without an answer the card keeps what OnInit has put there, and
// the silence goes to the log.
Task<> PlayerInfoView::LoadRest(Ref<LCUserData> user) {
    try {
        const string number = co_await user->GetUIDNumber(), guild = co_await GuildModule->GetGuildName(user->JoinGuildId());
        // For his own card the && stops before the co_await, so nobody is asked whether he has
        // blocked himself.
        const bool isBlocked = infoType != PlayerInfoType::Self && co_await PlayerModule->IsBlocked(user->WendleGameSystemId());
        // The answers belong to the user this was started for; if the card has passed to another
        // by now they are dropped.
        if (user != userData) co_return;
        userIdLabel->ChangeText(number);
        if (!guild.empty()) guildNameLabel->ChangeText(guild);
        blockLabel->ChangeText(Localized(isBlocked ? "取消拉黑" : "拉黑"));
    } catch (const WendleGameService::NoAnswer& silence) { LogWarning("{0}", silence.what()); }
}

// ---- his own card

void PlayerInfoView::ClickEditName() { InputControlModule->ShowRenameInput({this, &PlayerInfoView::ShowWords}, userData); }
// The input gets ShowWords as its callback, just as the one for the name does, so the label can
// follow the new text.
void PlayerInfoView::ClickSignature() { InputControlModule->ShowSignatureInput(userData, {this, &PlayerInfoView::ShowWords}); }
void PlayerInfoView::ClickAvatar() { AvatarSelectWindow::Instance()->Show(); }
void PlayerInfoView::ClickCustomization() { PlayerCustomizationWindow::Instance()->Show(); }
// Takes the text on the label, so what is copied is the number he sees, be it from OnInit or from
// LoadRest.
void PlayerInfoView::ClickCopyNumberId() { FriendModule->CopyNumberId(userIdLabel->CurrentText()); }

// ---- somebody else's

template <class F> void PlayerInfoView::Begin(F deed) {
    // While a deed is under way a further tap is ignored, not queued: of three quick taps on the
    // like button the first one counts. The deed is called right here, so lambdas that capture by
    // reference are fine as long as the coroutine they start takes its arguments by value.
    if (busy.IsDone()) busy = TellSilence(deed());
}
void PlayerInfoView::ClickLike() {
    Begin([&] { return Like(); });
}
Task<> PlayerInfoView::Like() {
    // A copy of the reference, because userData may point to someone else after the wait.
    const auto user = userData;
    // Nothing moves on the card unless the like was accepted. The new number is then read from the
    // record, not counted up here.
    if (!co_await PlayerModule->AddLikes(infoType, user) || user != userData) co_return;
    likesLabel->ChangeText(user->Likes());
    likeTween->PlayForward(true);
}
void PlayerInfoView::ClickDetail() { visitorDetailPanel->SetActive(!visitorDetailPanel->IsActive()); }
void PlayerInfoView::ClickVisit() {
    Begin([&] { return FriendModule->RequestVisitFriend(userData->WendleGameSystemId()); });
}
void PlayerInfoView::ClickAddFriend() {
    Begin([&] { return FriendModule->RequestAddFriend(userData->WendleGameSystemId()); });
}
void PlayerInfoView::ClickChat() {
    if (ChatWindow::MayTalk()) Begin([&] { return Chat(userData->WendleGameSystemId()); });
}
// Static, with its own copy of the id, so it needs nothing of the view after CloseAll. The channel
// comes first: if creating it throws, the windows stay as they are.
Task<> PlayerInfoView::Chat(string id) {
    co_await ChatModule->CreateChannelWithFriendAsync(id, false);
    Visitor::Window->CloseAll(true);
    auto param = New<ChatOpenParam>();
    param->channelId = id;
    ChatWindow::Instance()->Show(param);
}

void PlayerInfoView::ClickDelete() {
    // The id is fixed when the question is asked, so the friend named in it is the one deleted,
    // even if the card shows another by the time he confirms.
    AlertWindow::Show({.content = Format(Localized("确认要删除{0}好友吗？"), userData->PlayerName()),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, id = userData->WendleGameSystemId()] { Begin([&] { return Delete(id); }); }}});
}
Task<> PlayerInfoView::Delete(string id) {
    // The card closes after the deletion has gone through; if that throws, it stays open.
    co_await FriendModule->DeleteFriend(id);
    PlayerInfoWindow::Instance()->Close();
}
void PlayerInfoView::ClickReport() { InputControlModule->ShowReportInput(userData->WendleGameSystemId()); }
void PlayerInfoView::ClickBlock() {
    Begin([&] { return PlayerModule->CheckBlockPlayer(userData->WendleGameSystemId(), userData->PlayerName()); });
}
