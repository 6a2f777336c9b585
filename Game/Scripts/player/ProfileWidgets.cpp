/*
 * Fills the small parts of a profile: the picture with its frame, the experience, level and
 * comfort, the name, the player number and the way back to the menu. Each part reads its values
 * when it is enabled, and some also listen for events and show themselves again. A tap on a
 * picture leads to a window that depends on whose picture it is. The number comes from the
 * network, so it is filled in later by a task, and what was true before the wait may have changed
 * after it.
 */
#include "player/ProfileWidgets.h"
#include "account/service/NetDataModule.h"
#include "account/service/UserModule.h"
#include "animals/AnimalModule.h"
#include "config/progress/PlayerInfoCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/PlayerModule.h"
#include "player/profile/AvatarSelectWindow.h"
#include "player/profile/OtherPlayerWindow.h"
#include "player/profile/PlayerInfoWindow.h"
#include "social/FriendModule.h"
#include "town/build/InputControlModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"
#include "ui/LocalizationId.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"

DESCRIBE(AvatarHeadUI, BaseObject, headImage, (frameImage), (isPlayerHead), (showPlayerId), enableClick, (clickBtn),
    OnClickToInfoWindow, OnClickSelectHead);
DESCRIBE(PlayerHeadUI, AvatarHeadUI);
DESCRIBE(PlayerExpUI, BaseObject, (expLabel), (expImage));
DESCRIBE(PlayerLevelUI, BaseObject, levelLabel);
DESCRIBE(PlayerLiveUI, BaseObject, liveLabel);
DESCRIBE(PlayerNameShowUI, BaseObject, nameLabels);
DESCRIBE(
    PlayerNameUI, BaseObject, (editorObj), (notEditorObj), (nameInputRect), (nameInput), (nameLabel), OnClickEditor, OnClickSave);
DESCRIBE(UserPlayNumberUI, BaseObject, playNumber, (userNumberId), ClickCopy);
DESCRIBE(PlayerIdCheckShow, BaseObject, child, idLabel);
DESCRIBE(PlayerInfoUI, BaseObject, OnClickReturnMainMenu);

string OneLine(const string& words, int longest) { return Utf16Cut(Replace(Replace(words, "\\n", " "), "\n", " "), 0, longest); }

// ---- the picture

void AvatarHeadUI::MakeClickable() {
    // Runs from OnEnable and again from Become, which copies enableClick and headImage only after
    // the component has been added. An existing button is used again, so a second call adds none.
    if (!enableClick) return;
    headImage->raycast = true;
    clickBtn = headImage->entity->GetOrAdd<Button>();
    Listen(clickBtn->onClick, {this, &AvatarHeadUI::OnClickToInfoWindow});
}
void AvatarHeadUI::OnEnable() {
    BaseObject::OnEnable();
    MakeClickable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnChangeAvatar, {this, &AvatarHeadUI::OnChangeAvatar});
}

// Without a frame the whole entity is hidden, not just left without a sprite. A head that has no
// place for a frame is left as it is.
static void ShowFrame(const Ref<Image>& place, const Ref<Sprite>& frame) {
    if (!place) return;
    place->entity->SetActive(bool(frame));
    place->sprite = frame;
}
// For somebody whose row is at hand; user must not be null here, unlike in the overload below.
void AvatarHeadUI::SetHeadImage(const Ref<LCUserData>& user, bool isPlayer) {
    isPlayerHead = isPlayer;
    showPlayerId = user->WendleGameSystemId();
    userData = user;
    headImage->sprite = PlayerModule->GetPlayerAvatar(user);
    ShowFrame(frameImage, PlayerModule->GetAvatarFrame(user));
}
void AvatarHeadUI::SetHeadImage(
    const string& avatarId, const string& playerId, const Ref<LCUserData>& user, const string& frameId) {
    // Here user may be null. isPlayerHead stays as it was, so this can fill the player's own head
    // as well as another's.
    showPlayerId = playerId;
    userData = user;
    const auto avatars = TumbroAvatarCfg::Instance();
    // An id the config doesn't know is replaced by the default before the lookup, so GetData is
    // asked for the unknown one in no case.
    headImage->sprite =
        avatars->GetData(avatars->HasData(avatarId) ? avatarId : PlayerModule->GetDefaultAvatarId())->GetAvatarImage();
    // The row's frame goes before frameId, which counts only when there is no row.
    SetAvatarFrame(user ? user->PlayerAvatarFrameId() : frameId);
}
// Changes the picture alone. A tap still leads to the player set before.
void AvatarHeadUI::SetAvatar(const string& avatarId) { headImage->sprite = AnimalModule->GetAvatarByAvatarId(avatarId); }
void AvatarHeadUI::SetAvatarFrame(const string& frameId) { ShowFrame(frameImage, PlayerModule->GetAvatarFrame(frameId)); }
void AvatarHeadUI::ShowOwn() {
    // Passes no row, so the frame comes from the id that PlayerModule gives.
    SetHeadImage(
        PlayerModule->GetPlayerAvatarId(), PlayerModule->GetWendleGameUserId(), nullptr, PlayerModule->GetPlayerAvatarFrameId());
}

// A click can't wait for the friend check, so the task is handed to TellSilence.
void AvatarHeadUI::OnClickSelectHead() { TellSilence(SelectHead()); }
void AvatarHeadUI::OnClickToInfoWindow() { PlayerInfoWindow::ShowCard(showPlayerId); }
Task<> AvatarHeadUI::SelectHead() {
    // His own picture opens the choice of avatars, a friend's the info card, and anyone else's the
    // window for strangers. Only the last two need the network.
    if (isPlayerHead) {
        AvatarSelectWindow::Instance()->Show();
        co_return;
    }
    const string playerId = showPlayerId;    // a list may show somebody else here when the answer comes
    const auto user = userData;
    if (co_await FriendModule->IsFriend(playerId)) co_return PlayerInfoWindow::ShowCard(playerId);
    // The stranger's window gets the row along with the id. It can be null if the head was filled
    // by ids alone.
    auto stranger = New<OtherPlayerData>();
    stranger->playerId = playerId;
    stranger->userData = user;
    OtherPlayerWindow::Instance()->Show(stranger);
}

/// The same place with the other component.
template <class T> Ref<T> AvatarHeadUI::Become() {
    // isPlayerHead is not copied, since it goes with the type: PlayerHeadUI sets it in OnAwake.
    // The old component is still there afterwards, and the caller has to destroy it.
    const auto other = entity->AddComponent<T>();
    other->headImage = headImage;
    other->frameImage = frameImage;
    other->showPlayerId = showPlayerId;
    other->enableClick = enableClick;
    other->MakeClickable();
    return other;
}
void AvatarHeadUI::OnSwitchToPlayerHead() {
    // Already the player's head: going on would add a second component to the same entity.
    if (entity->GetComponent<PlayerHeadUI>()) return;
    // Has to be asked for here, because OnEnable skips the update as long as headImage is not set,
    // and Become sets it only after adding the component.
    Become<PlayerHeadUI>()->UpdateAvatar();
    // Comes last, since Become reads the fields of this component.
    Destroy();
}
void PlayerHeadUI::OnSwitchToAvatarHead() {
    // The picture and the id stay the player's own until SetHeadImage is called on the new
    // component.
    Become<AvatarHeadUI>();
    Destroy();
}
void PlayerHeadUI::OnAwake() {
    BaseObject::OnAwake();
    // Makes SelectHead open the choice of avatars.
    isPlayerHead = true;
}
void PlayerHeadUI::OnEnable() {
    AvatarHeadUI::OnEnable();
    if (headImage) UpdateAvatar();
}
void PlayerHeadUI::UpdateAvatar() { ShowOwn(); }

// ---- numbers

void PlayerExpUI::OnEnable() {
    BaseObject::OnEnable();
    // With 30 of 120 the label reads "30/120" and the bar is filled to 0.25. At the highest level
    // the label says so and the bar is full. A need below 1 also fills the bar, which keeps the
    // division away from zero; the casts keep it from being cut to a whole number.
    const int exp = PlayerModule->GetExp(), need = PlayerModule->GetLevelUpNeedExp();
    const bool isMax = PlayerModule->IsMaxLevel();
    if (expLabel) expLabel->ChangeText(isMax ? Localized("已满级") : Format("{0}/{1}", exp, need));
    if (expImage) expImage->Fill(isMax || need < 1 ? 1 : float(exp) / float(need));
}
void PlayerLevelUI::OnEnable() {
    BaseObject::OnEnable();
    levelLabel->ChangeText(PlayerModule->GetLevel());
}
void PlayerLiveUI::OnEnable() {
    BaseObject::OnEnable();
    liveLabel->ChangeText(PlayerModule->GetLivability());
}

// ---- the name

void PlayerNameShowUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnPlayerNameChanged, {this, &PlayerNameShowUI::ShowName});
    Listen(Visitor::Localization(), EventName::CHANGED, {this, &PlayerNameShowUI::ShowName});
    // The events tell only of later changes, so the current name is shown by hand.
    ShowName();
}
void PlayerNameShowUI::ShowName() {
    // This name comes from SceneBuildModule, while PlayerNameUI below asks PlayerModule.
    const string name = SceneBuildModule->GetPlayerName();
    for (auto& label : nameLabels) label->ChangeText(name);
}

void PlayerNameUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnPlayerNameChanged, {this, &PlayerNameUI::ShowName});
    // Starts closed each time, even if it was left in the middle of editing.
    SetEditing(false);
    ShowName();
}
void PlayerNameUI::SetEditing(bool isEditing) {
    // Exactly one of the two is visible, and either may be missing from the layout.
    if (editorObj) editorObj->SetActive(isEditing);
    if (notEditorObj) notEditorObj->SetActive(!isEditing);
}
void PlayerNameUI::ShowName() {
    const string name = PlayerModule->GetPlayerName();
    if (nameInput) nameInput->Text(name);
    if (nameLabel) nameLabel->ChangeText(name);
    // After the texts, because the layout has to be measured with the new name.
    if (nameInputRect) LayoutTool::Rebuild(nameInputRect);
}
void PlayerNameUI::OnClickEditor() { InputControlModule->ShowRenameInput(); }
Task<> PlayerNameUI::Save() {
    // A refused name leaves the field open with what was typed, so it can be corrected.
    if (co_await PlayerModule->SetPlayerName(nameInput->Text())) SetEditing(false);
}

// ---- the number, and the way out

void UserPlayNumberUI::OnEnable() {
    BaseObject::OnEnable();
    // Nothing is shown until the number has come, so no older one stands there meanwhile.
    playNumber->ChangeText("");
    LoadNumber();
}
Task<> UserPlayNumberUI::LoadNumber() {
    // Kept without the label's prefix, so ClickCopy hands on the bare number.
    userNumberId = co_await NetModule->GetPlayerUIDNmuber();
    playNumber->ChangeText(Localized("编号：", LocalizationId::UI_UserPlayNumberUI) + userNumberId);
}
void UserPlayNumberUI::ClickCopy() { FriendModule->CopyNumberId(userNumberId); }

void PlayerIdCheckShow::OnEnable() {
    BaseObject::OnEnable();
    Listen(NetModule->OnLoginEnd, {this, &PlayerIdCheckShow::CheckShow});
    Listen(NetModule->NetEvent, NetEventName::OnLoginOut, {this, &PlayerIdCheckShow::CheckShow});
    // The prefix is translated, so a change of language needs the label built again.
    Listen(Visitor::Localization(), EventName::CHANGED, {this, &PlayerIdCheckShow::CheckShow});
    CheckShow();
}
void PlayerIdCheckShow::CheckShow() {
    // Hidden first and shown again by LoadNumber, so it stays away while the number is on its way
    // and when nobody is logged in.
    child->SetActive(false);
    if (Visitor::user->IsLoginOnline()) LoadNumber();
}
Task<> PlayerIdCheckShow::LoadNumber() {
    string number;
    try {
        number = co_await NetModule->GetPlayerUIDNmuber();
    }    // a new player gets one
    catch (const WendleGameService::NoAnswer&) {}
    // Asked again because the player may have logged out during the wait, and his number must not
    // come back after that.
    if (number.empty() || !Visitor::user->IsLoginOnline()) co_return;
    idLabel->ChangeText(Localized("编号：", LocalizationId::UI_UserPlayNumberUI) + number);
    // Shown only once the new text is in, so an earlier number doesn't flash up.
    child->SetActive(true);
}

void PlayerInfoUI::OnClickReturnMainMenu() {
    // The windows go first, so none is left standing over the menu.
    Visitor::Window->CloseAll(true);
    Visitor::Level()->BackToMenu();
}
