/*
 * Declares the score board of a race: the data of one row, the row itself, the list of rows, and
 * the control that fills one such list for each team.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;
struct ParticipateInfo;

// Made anew by ShowTeam for each animal whenever the board is opened.
struct AthleteScoreBoardSelectData : SelectItemData {
    string unitId;
    int score = 0;
};
struct AthleteScoreBoardSelectItemUI : PlaySelectItemUIAT<AthleteScoreBoardSelectData> {
    void OnLoadData() override;
    Ref<LocalizationLabel> scoreLabel;
};
struct AthleteScoreBoardSelectUI : GameSelectUIAT<AthleteScoreBoardSelectItemUI, AthleteScoreBoardSelectData> {};

/// How good both teams are in the present race.
struct CompetitionScoreBoardUIControl : BaseObject, ModuleControl {
    void Open();
    Ref<LocalizationLabel> Title, playerNameLabel, opponentNameLabel, selfAverageLabel, opponentAverageLabel;
    Ref<AthleteScoreBoardSelectUI> selfUI, opponentUI;
private:
    // Both teams go through here with their own labels and list. A null team gives an empty name
    // and an empty list.
    void ShowTeam(const Ref<ParticipateInfo>& team, const Ref<LocalizationLabel>& name,
        const Ref<AthleteScoreBoardSelectUI>& list, const Ref<LocalizationLabel>& average);
};
struct CompetitionScoreBoardWindow : WindowOf<CompetitionScoreBoardWindow, CompetitionScoreBoardUIControl> {
    bool IsModal() const override { return false; }
    bool IsUseBlur() const override { return false; }
};
