/*
 * Declares the fishing ranking, which takes its whole course from PlayerRankingUI and adds only
 * its own row types, widgets and sources.
 */
#pragma once
#include "social/ranking/BaseRankingListUI.h"

/// Who has caught most.
struct FishingRankingSelectData : BaseRankingData {};
struct FishingRankingSelectItemUI : BaseRankingSelectItemUI {};
struct FishingRankingSelectUI : GameSelectUIAT<FishingRankingSelectItemUI, FishingRankingSelectData> {};

struct FishingRankingListUI : PlayerRankingUI {
    Ref<FishingRankingSelectUI> fishingRankingSelectUI;
    Ref<FishingRankingSelectItemUI> fishingRankingSelectItemUI;    // the player's own
protected:
    // Show draws into these two widgets in each round, also when it has only the known list, so
    // neither may be null.
    Ref<BaseGameSelectUIAT> Places() const override { return fishingRankingSelectUI; }
    Ref<BaseRankingSelectItemUI> OwnPlace() const override { return fishingRankingSelectItemUI; }
    List<Ref<::RankingData>> Known() const override;
    Task<List<Ref<::RankingData>>> Ask() override;
    Task<Ref<::RankingData>> AskOwn() override;
};
struct RankingList_Fishing : WindowOf<RankingList_Fishing> {};
