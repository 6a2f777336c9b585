#pragma once
#include "modules/ModuleControl.h"
#include "social/chat/ChatMessages.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AvatarHeadUI;
struct LCUserData;

struct ChatMessageSelectData : SelectItemData {
    Ref<VokLCIMTextMessage> message;
    bool isNew = false;    // it has come while the player was looking
    bool isHidden = false;
};

/// A message as the chat shows it: a line in its bubble, or a notice across the list. The player's own stand at the other side.
struct ChatMessageSelectItemUI : PlaySelectItemUIAT<ChatMessageSelectData>, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override { Load(IData); }
    void ClickHead();
    void Fold(bool isFolded);    // far out of sight it only keeps its room
    float Room() const;          // how high it is; 0 while it is not to be seen anyway
    void Hide();                 // for good

    Ref<AvatarHeadUI> avatarHeadUI;
    Ref<LocalizationLabel> nameText, messageTimeText;
    Ref<Entity> chatObj, messageUI, chatItemHelpUI, chatItemHelpUI_Ship;    // a line, or a request for help
    Ref<Entity> chatInfoObj;                                                // a notice: who, did what, to whom, and how
    Ref<LocalizationLabel> infoMessageTimeText, sendByLabel, infoMessageA, sendToLabel, infoMessageB;
    Ref<Entity> selfFlip, headFlip, nameFlip, timeFlip, messageFlip, messageBgFlip, helpFlip, chatInfo;
    Ref<Entity> ownLook;    // of the player's own bubble
    List<Ref<::RectTransform>> updateLayoutRectTrans;
private:
    Task<> Load(Ref<ChatMessageSelectData> data);
    Task<> UpdateShowData();
    Task<bool> Refresh();    // false: nobody answers
    Task<> UpdateAgain();
    Task<> CheckFlip(string senderId);
    Task<Ref<LCUserData>> FindSender(string senderId);
    Task<string> GetTimeText();
    Task<> FormatOperationNotifyText(Ref<ChatInfoMessage> notice);
    Task<string> GetUserDisplayName(string userId, string ownId);
    void ShowNotice(const string& who, const string& a, const string& toWhom = {}, const string& b = {});
    void OnHelpItemStateChange(const string& helpId);
    bool isLoadEndData = false;
    float foldedRoom = 0;
};
/// A long evening has a thousand lines, of which a few are seen: the others are folded.
struct ChatMessageSelectUI : GameSelectUIAT<ChatMessageSelectItemUI, ChatMessageSelectData> {
    void OnEnable() override;
    void LateUpdate() override;
    bool hasGrown = false;    // many lines come together: at the end of the frame they are laid out once
private:
    void OnHideMessage(const string& messageId);
    float lastPassed = 0, lastHeight = 0;
};
