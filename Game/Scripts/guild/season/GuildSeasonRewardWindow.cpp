/*
 * Lists the leagues from the season's reward table, each with its name, icon and three sets of
 * rewards, and marks the league the player's guild is in.
 */
#include "guild/season/GuildSeasonRewardWindow.h"
#include "config/guild/GuildCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildModule.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(GuildSeasonRewardSelectItemUI, PlaySelectItemUI, rewardItemsSelectUIL1, rewardItemsSelectUIL2, rewardItemsSelectUIL3,
    selfRankTip);
DESCRIBE(GuildSeasonRewardSelectUI, BaseGameSelectUIAT);

void GuildSeasonRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto& league = *IData->vo;
    const auto guild = GuildModule->GetCacheInfoData();
    SetData(league.Name, league.GetSprite());
    // RankRewardsID holds the name of a RankType, so the two are compared by name; without a guild
    // no row is marked.
    selfRankTip->SetActive(guild && league.RankRewardsID == NameOf(guild->League()));
    rewardItemsSelectUIL1->Show(league.L1RewardItems);
    rewardItemsSelectUIL2->Show(league.L2RewardItems);
    rewardItemsSelectUIL3->Show(league.L3RewardItems);
}

void GuildSeasonRewardWindow::OnShowing(Ref<IUIParam> param) {
    WindowOf::OnShowing(param);
    Asset()->FindComponent<GuildSeasonRewardSelectUI>(true)->OpenEach(
        GuildSeasonRankRewardsCfg::Instance()->ConfigList(), [](auto& row, auto& entry) { entry->vo = row; });
}
