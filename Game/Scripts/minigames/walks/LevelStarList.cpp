/*
 * Fills in what each star of a walk asks for and lights those already won. SetLevelId() has to
 * come before UpdataActiveStar(), which looks up the stars by the id kept there.
 */
#include "minigames/walks/LevelStarList.h"
#include "config/minigames/ExpeditionCfg.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(LevelStarList, BaseObject, starList, oneStarScore, towStarScore, threeStarScore);

// The id needs a row in the table, as the row is read at once. The stars stay as they were.
void LevelStarList::SetLevelId(const string& id) {
    levelId = id;
    const auto walk = ExpeditionLevelCfg::RowOf(id);
    oneStarScore->ChangeText(walk->DemandIntegral);
    towStarScore->ChangeText(Format(Localized("剩余{0}补给"), walk->TwoStarIntegral));
    threeStarScore->ChangeText(Format(Localized("剩余{0}补给"), walk->ThreeStarIntegral));
}
void LevelStarList::UpdataActiveStar() { SetStarLevel(ModuleControl::MiniGameModule->GetMatchThreeLevelStarState(levelId)); }
void LevelStarList::SetStarLevel(const List<bool>& states) {
    // States {true, false} with three stars light the first and put out the others; states beyond
    // the last star are ignored.
    for (int i = 0; i < starList.Count(); i++) starList[i]->SetActive(i < states.Count() && states[i]);
}
void LevelStarList::SetActive(bool isActive) { entity->SetActive(isActive); }
