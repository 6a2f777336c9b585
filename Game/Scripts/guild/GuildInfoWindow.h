#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct GuildItemInfo;
struct GuildLabelItem;
struct GuildLabelSelectUI;
struct Image;
struct LocalizationLabel;

/// A guild that the player is not in. Without one the window shows his own.
struct GuildUnJoinInfoParam : Object, IUIParam {
    Ref<GuildItemInfo> guildInfo;
};

/// A guild's card. Its president changes it here, and closes the guild; the others leave it.
struct GuildInfoUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<GuildUnJoinInfoParam> param);
    void ClickOpenGuildAvatarWindow();
    void OnClickReNameGuild();
    void OnClickReDescGuild();
    void OnClickGuildLabel();
    void ClickCopyNumberId();
    void OnClickNeedPermission();
    void OnClickUnNeedPermission();
    void OnClickJoinconditionTip();
    void ClickDisbandGuildBtn();
    void ClickExitGuildBtn();

    Ref<LocalizationLabel> guildName, guildDesc, guildDescMaxTipsLabel;
    Ref<GuildLabelSelectUI> labelSelectUI;
    Ref<Entity> nullLabelTip;
    Ref<LocalizationLabel> idLable;
    Ref<Image> needPermissionIconTip, unNeedPermissionIconTip;    // he knocks first; the door is open
    Ref<LocalizationLabel> needPermissionTextTip, unNeedPermissionTextTip;
    Color tipColor{0, 0, 0, 1};
    Ref<Image> guildIcon;
    Ref<Entity> disbandGuildBtn, exitGuildBtn, reAvatorButton, reNameButton, reDescButton, reLabelButton;
    Ref<Entity> jionConditionMask;    // over the choice, for those who may not make it
private:
    bool MayEdit() const;
    Task<> SetGuildInfo();
    void ShowInfo(const Ref<GuildItemInfo>& info);
    void CheckJoinCondition();
    void OnConfirmGuildLabel(List<string> labelIds);
    void OnRemove(Ref<GuildLabelItem> item);
    void Ask(const string& question, Func<Task<>> act);
    Task<> Leave(Func<Task<>> act);
    void GoOutside();    // he is in no guild any more

    Ref<GuildItemInfo> guildItemInfo;
    List<string> labelList;
    bool isNeedPermission = false, isOwn = true;
};
struct GuildInfoWindow : WindowOf<GuildInfoWindow, GuildInfoUI, GuildUnJoinInfoParam> {
    bool NeedsParam() const override;    // who has no guild can only look at others
};
