#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct GuildItemInfo;
struct GuildLabelSelectUI;
struct InputField;

struct TagSelectData : SelectItemData {};
struct TagSelectItemUI : PlaySelectItemUIAT<TagSelectData> {};
/// Tabs that stand in the template.
struct TagSelectUI : GameSelectUIAT<TagSelectItemUI, TagSelectData> {};

struct GuildInfoItemData : SelectItemData {
    Ref<GuildItemInfo> guildItemInfo;
};
/// A guild that the player could join.
struct GuildInfoItem : BaseDragPlaySelectItemUIAT<GuildInfoItemData>, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void OnClick() override;
    void ClickJoin();
    void ClickCopyNumberId();
    Ref<LocalizationLabel> uidLabel, memberCount;
    Ref<Entity> button, application, applicationTip;    // join, ask to join, has asked
    Ref<GuildLabelSelectUI> labelSelectUI;
private:
    void CheckButtons();
    void CheckApplicationTip();
    Task<> ForgetRefusal(Ref<GuildItemInfo> guild);
    Task<> Join(string guildId);
    Task<> joining;
};
struct GuildInfoItemSelectUI : ScrollSelectUIAT<GuildInfoItem, GuildInfoItemData> {};

/// For players without a guild: to find one, to hear who invites them, or to found their own.
struct GuildSearchUI : BaseObject, ModuleControl {
    void Open();
    void OnStart() override;
    void OnEnable() override;
    void OnClickFind();
    void OnClickRefresh();

    Ref<TagSelectUI> tagSelectUI;
    List<Ref<Entity>> selectPage;    // one for each tab
    Ref<GuildInfoItemSelectUI> guildInfoItemSelectUI;
    Ref<InputField> findInputField;
    Ref<Entity> shellCount, countDownObj;
    Ref<Entity> nullTip, notFoundTip;    // there is no guild yet; none of that name
    Ref<LocalizationLabel> countDownLaber;
private:
    void OnClickTag(Ref<TagSelectItemUI> tab);
    void ShowGuilds(const List<Ref<GuildItemInfo>>& guilds, const Ref<Entity>& tipForNone);
    Task<> Refresh();
    Task<> Find(string text);
    Task<bool> CheckState();    // true: he is in a guild by now
    void Tick();
    bool CheckCountDown();
    bool clickRefRefreshList = false;    // the next few guilds can be asked for in a moment
    int refSecount = 0;
    Task<> asking;
};
struct GuildSearchWindow : WindowOf<GuildSearchWindow, GuildSearchUI> {};
