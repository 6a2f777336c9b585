#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct GuildItemInfo;
struct GuildLabelItem;
struct GuildLabelSelectUI;
struct Image;
struct LocalizationLabel;

/// The page on which a player founds a guild. It begins anew each time he comes to it.
struct CreateGuildInSearch : BaseObject, ModuleControl {
    void OnEnable() override;
    void ClickOpenGuildAvatarWindow();
    void OnClickChangeGuildName();
    void OnClickChangeGuildDesc();
    void OnClickGuildLabel();
    void OnClickNeedPermission() { CheckJoinCondition(true); }
    void OnClickUnNeedPermission() { CheckJoinCondition(false); }
    void CreateGuild();

    Ref<Image> guildIcon;
    Ref<LocalizationLabel> guildNameLabel, guildDescLabel, guildDescMaxTipsLabel, createGuildNeedCountLabel;
    Ref<GuildLabelSelectUI> labelSelectUI;
    Ref<Entity> nullLabelTip;
    Ref<Image> needPermissionIconTip, unNeedPermissionIconTip;    // he knocks first; the door is open
    Ref<LocalizationLabel> needPermissionLabel, unNeedPermissionLabel;
    Color tipColor{0, 0, 0, 1}, textColor{0, 0, 0, 1}, hintColor{0, 0, 0, 1};    // hintColor: of a line that nobody has written
private:
    void OnShow();
    void Show(const Ref<LocalizationLabel>& label, const string& text, const char* hint);
    void UpdateGuildIcon(string avatarId);
    void OnConfermName(string text);
    void OnConfermDesc(string text);
    void OnConfirmGuildLabel(List<string> tagIds);
    void OnRemove(Ref<GuildLabelItem> item);
    void CheckJoinCondition(bool needPermission);
    Task<> Ask();
    Task<> Create(int price);
    string selectGuildAvatarItemID, guildName, guildDesc;    // empty until he has written them
    List<string> labelList;
    bool isNeedPermission = true, isAsking = false;
    Task<> creating;
};
