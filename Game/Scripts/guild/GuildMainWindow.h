#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct GuildItemInfo; struct Image; struct LocalizationLabel;

/// The guild's home: who it is, and the ways into its rooms.
struct GuildMainUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void Open();
    void Celebrate();                                    // it has just been founded
    void OnClickGuildInfo();
    void OnClickGuildMemberBtn();
    void OnClickGuildMemberVerificationBtn();
    void OnClickChatBtn();

    Ref<LocalizationLabel> guildName, guildLeaderName, guildMemberCount, guildTagLabers, guildDesc;
    Ref<Image> guildIcon;
    Ref<Entity> verificationBtn, redPoint;               // for those who let others in; somebody waits
    Ref<Entity> confetti;
private:
    Task<> UpdataShow();
    void ShowGuild(const Ref<GuildItemInfo>& guild);
    void OnKickedOutGuild();
    int updates = 0;                                     // only the newest one counts
};
struct GuildMainWindow : WindowOf<GuildMainWindow, GuildMainUI> {
    bool NeedsParam() const override;                    // without a guild it stays closed
};
