/*
 * Declares the harvest window: a ranking list, the player's own row and a reward bar. Most types
 * add nothing to their bases but a name of their own; the behaviour lies in PlayerRankingUI and
 * BaseRewardSelectUI, which reach this window through the overrides of
 * ProductionLeaderboardUIControl.
 */
#pragma once
#include "social/ranking/BaseRankingListUI.h"
#include "social/ranking/BaseRewardSelectUI.h"

/// The steps of the harvest season.
struct ProductionRewardSelectData : BaseRewardSelectData {};
struct ProductionRewardSelectItemUI : BaseRewardSelectItemUI {};
struct ProductionRewardSelectUI : BaseRewardSelectUI {};

/// Who has harvested most this season.
struct ProductionLeaderboardItemData : BaseRankingData {};
struct ProductionLeaderboardSelectItemUI : BaseRankingSelectItemUI {};
// PlaceOf casts what NewData returns to BaseRankingData and uses it unchecked, so the entry type
// named here must derive from that.
struct ProductionLeaderboardSelectUI : GameSelectUIAT<ProductionLeaderboardSelectItemUI, ProductionLeaderboardItemData> {};

struct ProductionLeaderboardUIControl : PlayerRankingUI {
    void OnEnable() override;
    Ref<ProductionLeaderboardSelectUI> selectUI;
    Ref<ProductionLeaderboardSelectItemUI> productionLeaderboardSelectItemUI;    // the player's own
    Ref<ProductionRewardSelectUI> rewardSelectUI;
protected:
    // PlayerRankingUI reaches the list and the own row only through these two, so both fields must
    // be set before OnEnable.
    Ref<BaseGameSelectUIAT> Places() const override { return selectUI; }
    Ref<BaseRankingSelectItemUI> OwnPlace() const override { return productionLeaderboardSelectItemUI; }
    List<Ref<::RankingData>> Known() const override;
    Task<List<Ref<::RankingData>>> Ask() override;
    Task<Ref<::RankingData>> AskOwn() override;
};
struct ProductionLeaderboardWindow : WindowOf<ProductionLeaderboardWindow> {};

/// Tells how the season works.
struct ProductionTip : BaseObject {
    void ShowTip();
    Ref<Entity> tip;
};
