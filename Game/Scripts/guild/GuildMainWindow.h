#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct GuildItemInfo;
struct GuildMainTaskSelectUI;
struct GuildRewardSelectUI;
struct Image;
struct LocalizationLabel;

/// The guild's home: who it is, and the ways into its rooms.
struct GuildMainUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void Open();
    void Celebrate();    // it has just been founded
    void OnClickGuildInfo();
    void OnClickGuildMemberBtn();
    void OnClickGuildMemberVerificationBtn();
    void OnClickChatBtn();
    void OnClickGuildHelp();
    void OnClickGuildTask();
    void OnClickGuildShop();
    void OnClickGuildRank();

    Ref<LocalizationLabel> guildName, guildLeaderName, guildMemberCount, guildTagLabers, guildDesc, rank;
    Ref<Image> guildIcon, rankIcon;    // its crest, its league
    Ref<GuildRewardSelectUI> guildRewardSelectUI;
    Ref<GuildMainTaskSelectUI> guildMainTaskSelectUI;
    Ref<Entity> nullTip;                      // he does nothing for it
    Ref<Entity> verificationBtn, redPoint;    // for those who let others in; somebody waits
    Ref<Entity> confetti;
private:
    Task<> UpdataShow();
    void ShowGuild(const Ref<GuildItemInfo>& guild);
    void ShowRank();
    void UpdateListInfo();    // what he does for it
    void OnKickedOutGuild();
    int updates = 0;    // only the newest one counts
};
struct GuildMainWindow : WindowOf<GuildMainWindow, GuildMainUI> {
    bool NeedsParam() const override;    // without a guild it stays closed
};
