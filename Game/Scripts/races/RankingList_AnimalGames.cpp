/*
 * Fills the ranking list of the animal games: the list gets its entries and the player's own place
 * from RankingModule, and each item shows the league's name and icon.
 */
#include "races/RankingList_AnimalGames.h"
#include "online/RankingData.h"
#include "online/RankingModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(AnimalGamesSelectItemUI, BaseRankingSelectItemUI, rankLabel, rankIcon);
DESCRIBE(AnimalGamesSelectUI, BaseGameSelectUIAT);
DESCRIBE(AnimalGamesRankingListUI, PlayerRankingUI, animalGamesSelectUI, animalGamesSelectItemUI);

void AnimalGamesSelectItemUI::OnLoadData() {
    BaseRankingSelectItemUI::OnLoadData();
    const auto ranking = GetIData<BaseRankingData>()->rankingData;
    rankLabel->ChangeText(ranking->GetRankName());
    rankIcon->sprite = ranking->GetRankIcon();
}

// Answers at once with what the module already holds, whereas Ask and AskOwn return tasks that
// have to be awaited.
List<Ref<RankingData>> AnimalGamesRankingListUI::Known() const { return RankingModule->GetRankCache(); }
Task<List<Ref<RankingData>>> AnimalGamesRankingListUI::Ask() { return RankingModule->GetAnimalSportRankingList(); }
Task<Ref<RankingData>> AnimalGamesRankingListUI::AskOwn() { return RankingModule->GetUserRankingSport(); }
