/*
 * Supplies the ranking of a guild's members: one call fetches all the places, the other the
 * player's own, and both get their answer from GuildModule.
 */
#include "guild/season/RankingList_GuildMembers.h"
#include "guild/GuildModule.h"

DESCRIBE(GuildMemberRankingSelectItemUI, BaseRankingSelectItemUI, (rankLabel));
DESCRIBE(GuildMemberRankingSelectUI, BaseGameSelectUIAT);
DESCRIBE(GuildMembersRankingListUI, PlayerRankingUI, selectUI, selectItemUI);

Task<List<Ref<RankingData>>> GuildMembersRankingListUI::Ask() { return GuildModule->GetGuildMemberRankList(); }
Task<Ref<RankingData>> GuildMembersRankingListUI::AskOwn() { return GuildModule->GetUserRankingInMembers(); }
