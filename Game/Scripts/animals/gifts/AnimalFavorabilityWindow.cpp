/*
 * Fills the page on the shared favorability level. Open reads level and hearts from AnimalModule,
 * takes the bonuses of this level and the needs of the next from the config table, and then lists
 * the unlocked friends. Clicking one opens his info window with onlyInfo set.
 */
#include "animals/gifts/AnimalFavorabilityWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "animals/Favorability.h"
#include "animals/AnimalInfoWindow.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(AnimFavorabilitySelectItem, PlaySelectItemUI, favorability);
DESCRIBE(AnimFavorabilitySelectUI, BaseScrollSelectUIAT);
DESCRIBE(AnimalFavorabilityInfoUI, BaseObject, FavorabilityLevel, expBuffLaber, coinBuffLaber, orderBuffLaber, levelTipLaber,
    nextLevelCountLaber, nextLevelProcess, animFavorabilitySelectUI);

void AnimFavorabilitySelectItem::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->animData->animalName(), IData->animData->GetIcon());
    favorability->UpdateFavorability(IData->animData->npcUnit);
}
void AnimFavorabilitySelectItem::OnClick() {
    auto param = New<AnimalInfoWindowParam>();
    param->unitId = IData->animData->npcUnit;
    param->onlyInfo = true;
    AnimalInfoWindow::Instance()->Show(param);
}

void AnimalFavorabilityInfoUI::Open() {
    const auto table = AnimalFavorabilityBonusCfg::Instance();
    const int level = AnimalModule->FavorabilityLevel(), hearts = ToInt(AnimalModule->FavorabilityCount());
    // The row of the current level is found as the one that follows level - 1. If there is none, a
    // fresh row stands in, so that the bonus labels below have something to read.
    auto now = table->GetNextLevel(level - 1);
    if (!now) now = New<AnimalFavorabilityBonusVO>();
    const auto next = table->GetNextLevel(level);
    FavorabilityLevel->ChangeText(level);
    expBuffLaber->ChangeText(Format("+{0}%", now->AddOrderExperiencePersents));
    coinBuffLaber->ChangeText(Format("+{0}%", now->AddOrderCoinPersents));
    orderBuffLaber->ChangeText(Format("+{0}", now->AddSpecialOrderCount));
    // With 30 hearts and 50 needed, this says 20 more, the count reads "30/50" and the bar fills
    // to 0.6. Without a next level, the count shows the hearts alone and the bar is full.
    levelTipLaber->ChangeText(
        next ? Format(Localized("再有 {0} 颗心，就更亲近一点"), next->NeedHeartCount - hearts) : Localized("等级已满"));
    nextLevelCountLaber->ChangeText(next ? Format("{0}/{1}", hearts, next->NeedHeartCount) : Text(hearts));
    nextLevelProcess->Fill(next ? float(hearts) / float(next->NeedHeartCount) : 1);
    animFavorabilitySelectUI->OpenEach(
        AnimalModule->GetUnlockAnimlist(), [](auto& animal, auto& entry) { entry->animData = animal; });
}
