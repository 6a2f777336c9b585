#pragma once
#include "social/BaseRankingListUI.h"

/// Who runs best: a place of the list, with its league.
struct AnimalGamesSelectData : BaseRankingData {};
struct AnimalGamesSelectItemUI : BaseRankingSelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> rankLabel;
    Ref<Image> rankIcon;
};
struct AnimalGamesSelectUI : GameSelectUIAT<AnimalGamesSelectItemUI, AnimalGamesSelectData> {};

struct AnimalGamesRankingListUI : BaseRankingListUI {
    void OnEnable() override;
    void ShowThis();                                 // also after nobody has answered
    Ref<AnimalGamesSelectUI> animalGamesSelectUI;
    Ref<AnimalGamesSelectItemUI> animalGamesSelectItemUI;    // the player's own
    Ref<Entity> nullTip, silence;
private:
    Task<> ShowRanking();
    void ShowPlaces();
    void ShowOwn(const Ref<RankingData>& ranking);
    Ref<RankingData> Own() const;                    // none: not among the best
    Ref<AnimalGamesSelectData> PlaceOf(const Ref<RankingData>& ranking) const;
    Task<> showing;
};
struct RankingList_AnimalGames : WindowOf<RankingList_AnimalGames> {
    bool UnUseCloseTween() const override { return true; }
};
