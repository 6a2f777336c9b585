/*
 * Fills the window of a walk's three goals. The walk's row in the table gives the numbers for the
 * texts, and the caller's list tells which stars are lit.
 */
#include "minigames/walks/ExpeditionGoalsWindow.h"
#include "config/minigames/ExpeditionCfg.h"
#include "localization/LocalizationManager.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(ExpeditionGoalsControl, BaseObject, stars, start1Desc, start2Desc, start3Desc, CloseWindow);

void ExpeditionGoalsControl::Open(Ref<ExpeditionGoalsParamData> walk) {
    const auto row = ExpeditionLevelCfg::RowOf(walk->LevelId);
    start1Desc->ChangeText(Format(Localized("获得{0}分通关"), row->DemandIntegral));
    start2Desc->ChangeText(Format(Localized("剩余{0}补给通关"), row->TwoStarIntegral));
    start3Desc->ChangeText(Format(Localized("剩余{0}补给通关"), row->ThreeStarIntegral));
    // A list shorter than the row of stars leaves the rest dark: {true} lights the first and hides
    // the others.
    for (int i = 0; i < stars.Count(); i++) stars[i]->SetActive(i < walk->statLevel.Count() && walk->statLevel[i]);
}
void ExpeditionGoalsControl::CloseWindow() { ExpeditionGoalsWindow::Instance()->Close(); }
