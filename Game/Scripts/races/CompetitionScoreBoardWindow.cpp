/*
 * Fills the board that compares both teams in the current race. Open takes the two teams from the
 * race module and hands each to ShowTeam, which scores the animals, passes them to the list as
 * data objects and writes the average. Each row then looks up its animal's name and icon by the id
 * in its data.
 */
#include "races/CompetitionScoreBoardWindow.h"
#include "config/animals/AnimalSportsItemCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "player/PlayerDiskData.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/ParticipateInfo.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(AthleteScoreBoardSelectItemUI, PlaySelectItemUI, scoreLabel);
DESCRIBE(AthleteScoreBoardSelectUI, BaseGameSelectUIAT);
DESCRIBE(CompetitionScoreBoardUIControl, BaseObject, Title, playerNameLabel, opponentNameLabel, selfAverageLabel,
    opponentAverageLabel, selfUI, opponentUI);

void AthleteScoreBoardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto unit = SceneUnitCfg::Instance()->GetData(IData->unitId);
    SetData(unit->SceneUnitName, unit->GetIcon());
    scoreLabel->ChangeText(IData->score);
}

void CompetitionScoreBoardUIControl::Open() {
    // With no race chosen yet the title keeps the text it had.
    if (const string& item = AnimalSportsMeetingModule->currentSportsItem; !item.empty())
        Title->ChangeText(AnimalSportsItemCfg::Instance()->GetSportsItemName(item));
    ShowTeam(AnimalSportsMeetingModule->GetSelfParticipateInfo(), playerNameLabel, selfUI, selfAverageLabel);
    ShowTeam(AnimalSportsMeetingModule->opponentParticipateInfo, opponentNameLabel, opponentUI, opponentAverageLabel);
}
void CompetitionScoreBoardUIControl::ShowTeam(const Ref<ParticipateInfo>& team, const Ref<LocalizationLabel>& name,
    const Ref<AthleteScoreBoardSelectUI>& list, const Ref<LocalizationLabel>& average) {
    // The scoring function depends on the current race. Without it, or without a team, the list
    // stays empty and the sum 0.
    const auto scoreOf = AnimalSportsMeetingModule->CalculateScoresByCurrentSport();
    List<Ref<AthleteScoreBoardSelectData>> athletes;
    int sum = 0;
    if (team && scoreOf)
        for (auto& [id, data] : team->animalInfo) {
            auto athlete = athletes.Add(New<AthleteScoreBoardSelectData>());
            athlete->unitId = id;
            // Stores the score in the row's data first, then adds that stored whole number to the
            // sum.
            sum += athlete->score = scoreOf(data);
        }
    name->ChangeText(team ? PlayerDiskData::ShownName(team->playerName) : "");
    list->Open(athletes);
    // Divides by the places in a team, not by the animals present, so an empty place counts as 0:
    // scores of 60 and 30 with three places give 30.
    average->ChangeText(float(sum) / float(AnimalSportsMeetingModule->maxParticipateAnimal));
}
