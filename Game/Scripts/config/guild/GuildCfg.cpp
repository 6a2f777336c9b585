/*
 * Answers for a guild's rewards, shop and tasks from their tables. The guild module supplies what
 * changes during play: which rewards have been collected and how many points the guild has. The
 * ids of the tasks are listed once their table is parsed, and random tasks are drawn from that
 * list.
 */
#include "config/guild/GuildCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildModule.h"
#include "localization/LocalizationManager.h"
#include "util/ListEx.h"

DESCRIBE(GuildAvatarItemVO, Object, ItemID, AvatarName);
DESCRIBE(GuildAvatarItemCfg, BaseConfig);
DESCRIBE(GuildTagVO, Object, GuildTagID, TagName);
DESCRIBE(GuildTagCfg, BaseConfig);
DESCRIBE(GuildHelpItemVO, Object, ItemID, RemainingAttempts, RequestableCount);
DESCRIBE(GuildHelpItemCfg, BaseConfig);
DESCRIBE(GuildPointsRewardsVO, BasePointsRewardsVO);
DESCRIBE(GuildPointsRewardsCfg, BaseConfig);
DESCRIBE(GuildSeasonRankRewardsVO, Object, RankRewardsID, Name, L1RewardItems, L2RewardItems, L3RewardItems);
DESCRIBE(GuildSeasonRankRewardsCfg, BaseConfig);
DESCRIBE(GuildShopVO, BaseShopItemVO, UnlockIntegral);
DESCRIBE(GuildShopCfg, BaseConfig);
DESCRIBE(GuildTaskItemVO, BaseTaskEventVO, Integral);
DESCRIBE(GuildTaskItemEventCfg, BaseConfig);

// Goes by table order and gives the first reward not yet collected, or an empty id when none is
// left. Whether the points suffice for it is not checked.
string GuildPointsRewardsCfg::GetNextId() {
    for (auto& row : ConfigList())
        if (!ModuleControl::GuildModule->IsCollectGuildReward(row->RewardsID)) return row->RewardsID;
    return {};
}

List<Ref<ItemCount>> GuildSeasonRankRewardsVO::GetRewardIdByRank(int rank) const {
    if (rank < 1 || rank > 10) return {};
    // Rank 3 still takes the first list, 7 the second and 10 the third, while 0 and 11 were turned
    // away above with nothing.
    return rank <= 3 ? L1RewardItems : rank <= 7 ? L2RewardItems : L3RewardItems;
}
Ref<Sprite> GuildSeasonRankRewardsVO::GetSprite() const { return Load<Sprite>("Icon/GuildRankType/" + RankRewardsID); }

// An empty text means that nothing is missing. A need below 1 is met even without guild data;
// otherwise missing data counts as too few points. With a need of 50, a guild of 49 gets the text
// and one of 50 does not.
string GuildShopVO::WhatIsMissing() const {
    const auto guild = ModuleControl::GuildModule->GetCacheInfoData();
    return UnlockIntegral < 1 || (guild && guild->guildIntegral >= UnlockIntegral)
               ? string()
               : Format(Localized("需要{0}荣誉"), UnlockIntegral);
}

Ref<Sprite> GuildTaskItemVO::GetGuildTaskIcon() const {
    return Load<Sprite>("Icon/Task/" + NameOf(TaskEventValue->TaskEventType));
}
GuildTaskItemEventCfg::GuildTaskItemEventCfg()
    : BaseTaskEventCfg(
          "Config/Guild/GuildTaskItemEvent", [] { return Ref<BaseTaskEventModule>(ModuleControl::GuildModule.Get()); }) {}
void GuildTaskItemEventCfg::OnParserEndHandle() {
    BaseTaskEventCfg::OnParserEndHandle();
    // The list is replaced as a whole, so a second parse leaves no old ids in it.
    taskList = ConfigList().Select([](auto& row) { return row->TaskEventId; });
}
// Each draw is made from the full list, so the same id can come twice. An empty table, or a count
// of 0 or less, gives an empty list.
List<string> GuildTaskItemEventCfg::GetRemdomTaskID(int count) const {
    List<string> drawn;
    while (count-- > 0 && !taskList.IsEmpty()) drawn.Add(GetRemdomSingleTaskID());
    return drawn;
}
string GuildTaskItemEventCfg::GetRemdomSingleTaskID() const { return ListEx::GetRandom(taskList); }
