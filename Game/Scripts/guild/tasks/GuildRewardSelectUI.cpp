/*
 * Ties the shared reward steps to the guild: each step finds its row by RewardsID, and GuildModule
 * collects the gift and tells whether it was taken.
 */
#include "guild/tasks/GuildRewardSelectUI.h"
#include "config/guild/GuildCfg.h"
#include "guild/GuildModule.h"

DESCRIBE(GuildRewardSelectItemUI, BaseRewardSelectItemUI);
DESCRIBE(GuildRewardSelectUI, BaseRewardSelectUI);

Ref<BasePointsRewardsVO> GuildRewardSelectData::VO() const { return GuildPointsRewardsCfg::Instance()->GetData(RewardsID); }
bool GuildRewardSelectData::IsNext() const { return RewardsID == GuildPointsRewardsCfg::Instance()->GetNextId(); }
void GuildRewardSelectItemUI::OnCollectRewardInData() { GuildModule->CollectGuildReward(IData->RewardsID); }
// This only ever lowers the points: with 300 stored and 40 in the guild now, the row goes on with
// 40.
void GuildRewardSelectItemUI::UpdateCollectRewardState() {
    isCollectReward = GuildModule->IsCollectGuildReward(IData->RewardsID);
    if (const auto guild = GuildModule->GetCacheInfoData())
        IData->currentPoints = std::min(IData->currentPoints, guild->guildIntegral);    // a new week may have begun since
}
List<Ref<BaseRewardSelectData>> GuildRewardSelectUI::Steps() const {
    return StepsOf<GuildRewardSelectData, GuildPointsRewardsCfg>();
}
