#pragma once
#include "social/ranking/BaseRankingListUI.h"

struct GuildRewardSelectUI;

/// A guild's place in its group, and whether it will rise or fall.
struct GuildRankingSelectData : BaseRankingData {};
struct GuildRankingSelectItemUI : BaseRankingSelectItemUI {
    void OnLoadData() override;
    Ref<Entity> riseTip, fallTip;
};
struct GuildRankingSelectUI : GameSelectUIAT<GuildRankingSelectItemUI, GuildRankingSelectData> {};

struct GuildsRankingListUI : BaseRankingListUI {
    void OnEnable() override;
    void ShowThis();    // asks anew, also after nobody has answered
    void ClickOpenSeasonRewardWindow();
    Ref<GuildRankingSelectUI> guildRankingSelectUI;
    Ref<GuildRankingSelectItemUI> ownerGuild;
    Ref<GuildRewardSelectUI> guildRewardSelectUI;
    Ref<LocalizationLabel> rankTypeLabel;
    Ref<Image> RankIcon;
    Ref<Entity> silence;
private:
    Task<> ShowGuilds();
    void ShowLeague(const ::RankingData& own);
    Task<> showing;
};
struct RankingList_Guilds : WindowOf<RankingList_Guilds> {};
