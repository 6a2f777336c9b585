/*
 * Declares the ranking window of the animal games and the types of its list.
 * AnimalGamesRankingListUI supplies PlayerRankingUI with its widgets and its data through
 * overrides, so the flow itself lies in the base class.
 */
#pragma once
#include "social/ranking/BaseRankingListUI.h"

/// Who runs best: a place of the list, with its league.
struct AnimalGamesSelectData : BaseRankingData {};
struct AnimalGamesSelectItemUI : BaseRankingSelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> rankLabel;
    Ref<Image> rankIcon;
};
// Ties the item widget to its data type, so the list builds AnimalGamesSelectItemUI from
// AnimalGamesSelectData.
struct AnimalGamesSelectUI : GameSelectUIAT<AnimalGamesSelectItemUI, AnimalGamesSelectData> {};

struct AnimalGamesRankingListUI : PlayerRankingUI {
    Ref<AnimalGamesSelectUI> animalGamesSelectUI;
    Ref<AnimalGamesSelectItemUI> animalGamesSelectItemUI;    // the player's own
protected:
    Ref<BaseGameSelectUIAT> Places() const override { return animalGamesSelectUI; }
    Ref<BaseRankingSelectItemUI> OwnPlace() const override { return animalGamesSelectItemUI; }
    List<Ref<::RankingData>> Known() const override;
    Task<List<Ref<::RankingData>>> Ask() override;
    Task<Ref<::RankingData>> AskOwn() override;
};
struct RankingList_AnimalGames : WindowOf<RankingList_AnimalGames> {
    bool UnUseCloseTween() const override { return true; }
};
