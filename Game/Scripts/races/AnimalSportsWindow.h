/*
 * Declares the page and its window; Open and the event listeners both lead into the private Show
 * methods, which write to the public widgets.
 */
#pragma once
#include "animals/AnimalAttributeUI.h"
#include "ui/WindowOf.h"

struct VITUI;

/// The sports ground: the league, the season, the friends who run, and all ways from here.
struct AnimalSportsUI : BaseObject, ModuleControl {
    // To be called whenever the page is shown, since OnEnable does not draw.
    void Open();
    void OnEnable() override;
    void ClickMedalShopBtn();
    void ClickHallOfFameBtn();
    void ClickTrainingBaseBtn();
    void ClickRankingsBtn();
    void ClickEnterAnimalSportsBtn();
    void PlayButtonClickDown();
    void PlayButtonClickUp();

    Ref<Image> schedulePictures, nextSchedulePictures, rankTypeIcon, rankProgress;
    Ref<LocalizationLabel> seasonName, nextSeasonName, daysLeft, rankType, nextRankNeedIntegral;
    Ref<Entity> nextRank;    // there is a higher league
    AnimalAttributeInfoUI_IC currentSportsEvents, nextSportsEvents;
    Ref<VITUI> vitUI;
    Ref<Entity> stage;
private:
    void ShowRank();
    void ShowSeason();
    // Serves both seasons: the caller passes the index together with the widgets to fill.
    void ShowSeason(
        int index, const Ref<Image>& picture, const Ref<LocalizationLabel>& name, AnimalAttributeInfoUI_IC& attributes);
    void UpdateDaysLeft();
    // Bound to the periodic event, so it should stay cheap.
    void CheckSeason();
    void ShowTeam();
};
struct AnimalSportsWindow : WindowOf<AnimalSportsWindow, AnimalSportsUI> {};
