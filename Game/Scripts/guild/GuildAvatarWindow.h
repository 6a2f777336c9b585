/*
 * Declares the picker for a guild's crest. The caller shows the window with a GuildAvatarParam,
 * each configured row becomes a GuildAvatarItemData behind a GuildAvatarItem, and the chosen name
 * returns through onConfirm.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/GameSelectUIAT.h"

struct Button;
struct Image;

struct GuildAvatarParam : Object, IUIParam {
    string avatarId;    // the one in use
    Action<string> onConfirm;
};

struct GuildAvatarItemData : SelectItemData {
    string avatarItemName;
    // Set when the row's name equals the param's avatarId; it shows currentUseMark and keeps the
    // confirm button hidden.
    bool isInUse = false;
};
struct GuildAvatarItem : BaseDragPlaySelectItemUIAT<GuildAvatarItemData>, ModuleControl {
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    Ref<Image> guildAvatarIcon, guildAvatarIconBG;
    Ref<Entity> currentUseMark;
    Color selectBgColor, cancleBgColor;
};
struct GuildAvatarItemSelectUI : GameSelectUIAT<GuildAvatarItem, GuildAvatarItemData> {};

/// The crests that a guild can have.
struct GuildAvatarUI : BaseObject {
    void Open(Ref<GuildAvatarParam> param);
    void OnClickConfirm();
    Ref<GuildAvatarItemSelectUI> guildAvatarItemSelectUI;
    Ref<Button> updateGuildAvataBtn;    // only for another than the one in use
private:
    void UpdateButtonState();
    // Taken from the param in Open, emptied by the confirm that uses it.
    Action<string> onConfirm;
};
struct GuildAvatarWindow : WindowOf<GuildAvatarWindow, GuildAvatarUI, GuildAvatarParam> {};
