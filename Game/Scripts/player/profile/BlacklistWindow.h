/*
 * Declares the blacklist window: one data entry per blocked player, the row that draws it, the
 * list of rows, and the control that loads them.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AvatarHeadUI;
struct LCUserData;
struct LocalizationLabel;

/// Somebody whom the player has blocked.
struct BlacklistSelectData : SelectItemData {
    // Filled in even when userData is none, because the row needs it to unblock somebody whose
    // account was not found.
    string membersID;
    Ref<LCUserData> userData;    // none: his account is gone
};
struct BlacklistSelectItemUI : PlaySelectItemUIAT<BlacklistSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnUnblockClick();
    Ref<AvatarHeadUI> avatarHeadUI;
    Ref<LocalizationLabel> levelText;
};
struct BlacklistSelectUI : GameSelectUIAT<BlacklistSelectItemUI, BlacklistSelectData> {};

struct BlacklistUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open();
    Ref<BlacklistSelectUI> blacklistSelectUI;
    Ref<Entity> emptyStatePanel;
    Ref<LocalizationLabel> listCountLaber;
private:
    Task<> LoadBlacklistData();
};
struct BlacklistWindow : WindowOf<BlacklistWindow, BlacklistUIControl> {};
