#pragma once
#include "social/ranking/BaseRankingListUI.h"

/// Who has brought the guild most points.
struct GuildMemberRankingSelectData : BaseRankingData {};
struct GuildMemberRankingSelectItemUI : BaseRankingSelectItemUI {
    Ref<LocalizationLabel> rankLabel;
};
struct GuildMemberRankingSelectUI : GameSelectUIAT<GuildMemberRankingSelectItemUI, GuildMemberRankingSelectData> {};

struct GuildMembersRankingListUI : PlayerRankingUI {
    Ref<GuildMemberRankingSelectUI> selectUI;
    Ref<GuildMemberRankingSelectItemUI> selectItemUI;    // the player's own
protected:
    Ref<BaseGameSelectUIAT> Places() const override { return selectUI; }
    Ref<BaseRankingSelectItemUI> OwnPlace() const override { return selectItemUI; }
    List<Ref<::RankingData>> Known() const override { return {}; }    // what was said last may be of another guild
    Task<List<Ref<::RankingData>>> Ask() override;
    Task<Ref<::RankingData>> AskOwn() override;
};
struct RankingList_GuildMembers : WindowOf<RankingList_GuildMembers> {};
