#pragma once
#include "social/ranking/BaseRewardSelectUI.h"

/// The steps of the guild's points. Each member takes each gift once a week.
struct GuildRewardSelectData : BaseRewardSelectData {
    Ref<BasePointsRewardsVO> VO() const override;
    bool IsNext() const override;
};
struct GuildRewardSelectItemUI : BaseRewardSelectItemUI {
    void OnCollectRewardInData() override;
    void UpdateCollectRewardState() override;
};
struct GuildRewardSelectUI : BaseRewardSelectUI {
protected:
    List<Ref<BaseRewardSelectData>> Steps() const override;
};
