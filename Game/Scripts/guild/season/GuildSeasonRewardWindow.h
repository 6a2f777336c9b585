#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct GuildSeasonRankRewardsVO;
struct RewardSelectUI;

/// A league, and what the season brings there: to the first three, to the middle and to the last.
struct GuildSeasonRewardSelectData : SelectItemData {
    Ref<GuildSeasonRankRewardsVO> vo;
};
struct GuildSeasonRewardSelectItemUI : PlaySelectItemUIAT<GuildSeasonRewardSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<RewardSelectUI> rewardItemsSelectUIL1, rewardItemsSelectUIL2, rewardItemsSelectUIL3;
    Ref<Entity> selfRankTip;
};
struct GuildSeasonRewardSelectUI : GameSelectUIAT<GuildSeasonRewardSelectItemUI, GuildSeasonRewardSelectData> {};

struct GuildSeasonRewardWindow : WindowOf<GuildSeasonRewardWindow> {
    void OnShowing(Ref<IUIParam> param) override;
};
