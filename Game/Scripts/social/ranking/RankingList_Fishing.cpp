/*
 * Supplies the fishing ranking with its data by passing the three questions of PlayerRankingUI on
 * to RankingModule.
 */
#include "social/ranking/RankingList_Fishing.h"
#include "online/RankingModule.h"

DESCRIBE(FishingRankingSelectItemUI, BaseRankingSelectItemUI);
DESCRIBE(FishingRankingSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingRankingListUI, PlayerRankingUI, fishingRankingSelectUI, fishingRankingSelectItemUI);

List<Ref<RankingData>> FishingRankingListUI::Known() const { return RankingModule->GetFishingRankCache(); }
Task<List<Ref<RankingData>>> FishingRankingListUI::Ask() {
    // Asks for as many places as ShowStanding accepts as listed.
    return RankingModule->GetRankingList(::RankingModule::GetRankingMaxCount());
}
Task<Ref<RankingData>> FishingRankingListUI::AskOwn() { return RankingModule->GetUserRanking(); }
