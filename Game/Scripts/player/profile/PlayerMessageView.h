/*
 * Shows a player's message board: a list of messages, a field to write a new one, and a drop-down
 * for who may write. OnInit gets the user whose board it is and from which side it is seen. The
 * view then fills the list with PlayerInfoMessageSelectData, one for a row, and a row gets at its
 * own through the list's base types. Loading, sending and changing the permission are coroutines,
 * and busy is shared between them.
 */
#pragma once
#include "player/PlayerModule.h"
#include "player/profile/IPlayerInfoView.h"
#include "ui/lists/BaseDropDown.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AvatarHeadUI;
struct Image;
struct InputField;
struct LCPlayerMessage;

/// What somebody has written.
struct PlayerInfoMessageSelectData : SelectItemData {
    Ref<LCPlayerMessage> messageData;
    Ref<LCUserData> userData;    // who it was
    // Both stay false unless whoever fills the list sets them, so a row counts as somebody else's
    // and not deletable by default.
    bool isOwn = false, isDeletable = false;
};
struct PlayerInfoMessageSelectItemUI : PlaySelectItemUIAT<PlayerInfoMessageSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;    // to his card
    void ClickDelete();
    Ref<LocalizationLabel> dateLabel, messageLabel;
    Ref<Entity> deleteBtn;
    Color selfBgColor, otherBgColor;
    Ref<Image> bgImage;
    Ref<AvatarHeadUI> avatarHeadUI;
};
struct PlayerInfoMessageSelectUI : GameSelectUIAT<PlayerInfoMessageSelectItemUI, PlayerInfoMessageSelectData> {};

/// Who may write on his board.
struct PlayerMessageDropdownData : BaseDropDownData {
    string GetDesc() const;
    PlayerMessagePermission permission = PlayerMessagePermission::Everyone;
};
struct PlayerMessageDropdownItem : BaseDropDownItem {
    void SetData(Ref<BaseDropDownData> data, int place) override;
};
struct PlayerMessageDropdown : BaseDropDownAT<PlayerMessageDropdownItem, PlayerMessageDropdownData> {};

/// A player's board: each of the others can leave one message there.
struct PlayerMessageView : BaseObject, IPlayerInfoView, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void OnInit(const Ref<LCUserData>& user, PlayerInfoType type) override;
    void ClickSendMessage();
    Ref<PlayerInfoMessageSelectUI> messageList;
    Ref<Entity> selfShowPanel, visitorShowPanel, noMessageTip;
    Ref<LocalizationLabel> messageCountLabel;
    Ref<InputField> messageInput;
    PlayerMessageDropdown dropdown;
private:
    void ShowPermission();
    void OnPermission(Ref<PlayerMessageDropdownData> option, bool);
    Task<> ChangePermission(PlayerMessagePermission permission);
    Task<> RefreshMessages();
    // The owner comes by value, as in CheckSend and SendMessage. A coroutine keeps its own copy of
    // such parameters, so it goes on with the same user even if userData changes while it waits.
    Task<> Load(Ref<LCUserData> owner);
    Task<> CheckSend(Ref<LCUserData> owner, string text);
    Task<> SendMessage(Ref<LCUserData> owner, string text, bool isAgain);
    template <class F> void Begin(F deed);    // one after the other
    Ref<LCUserData> userData;
    PlayerInfoType infoType = PlayerInfoType::Self;
    BaseDropDown::SortCallback picked;
    Task<> busy;
};
