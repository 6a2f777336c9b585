/*
 * Declares the row for one help request in the guild, the message it is made from and the
 * scrolling list that holds such rows.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct HelpItems;
struct Image;
struct LocalizationLabel;
struct VokLCIMTextMessage;

struct GuildHelpSelectData : SelectItemData {
    // The request's id is the message's value, and the message type tells a ship's request from a
    // plain one.
    Ref<VokLCIMTextMessage> message;
    int chatMessageIndex = 0;
};
/// Somebody in the guild lacks something, for himself or for a ship.
struct GuildHelpSelectItemUI : PlaySelectItemUIAT<GuildHelpSelectData>, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void OnClickHelp();
    void OnClickReceive();
    Ref<Image> avatarHead, propIcon, progressImage;
    Ref<LocalizationLabel> nameText, propInfoText, hasCountText, receiveText, progressText;
    Ref<Entity> progressObj, otherShow, selfShow, completeShow;    // open ones of others, his own, finished ones
    Ref<Entity> itemHelpBtn, shipHelpBtn, HelpedTip;
private:
    Task<> UpdateShowData(Ref<GuildHelpSelectData> data);
    Task<> UpdatePlayerInfo(Ref<GuildHelpSelectData> data);
    Task<> UpdateHelpItemData(Ref<GuildHelpSelectData> data);
    void UpdateUIDisplay();
    Task<> ClickHelp(Ref<HelpItems> request);
    Task<> Receive(Ref<HelpItems> request);
    int ReceiveableCount() const;
    void OnHelpItemStateChange(string helpId);
    void OnHideMessage(string messageId);
    bool IsForShip() const;
    // Null until the first fetch succeeds; the row is inactive till then.
    Ref<HelpItems> helpItems;
    // The running help or receive job; a new tap on either is ignored until it is done.
    Task<> busy;
};
struct GuildHelpSelectUI : ScrollSelectUIAT<GuildHelpSelectItemUI, GuildHelpSelectData> {};
