/*
 * Lets the player choose how hard the walk of the day shall be, from a list that folds out and in.
 * MiniGameModule's DailyLevelStage holds the choice: the list is filled from it, and the entries
 * compare their own index with it to show their mark. A choice runs through the base handler
 * first, then the marks, the folding and the label follow.
 */
#include "minigames/walks/DailyLevelStageSelectUI.h"
#include "config/minigames/ExpeditionCfg.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "player/PlayerModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(DailyLevelStageSelectItemUI, SelectItemUI, lockMask, isSelectTip, ClickMaskTip);
DESCRIBE(DailyLevelStageSelectUI, BaseGameSelectUIAT, level, tween, ClickSelect);

static string NameOfStage(const DifficultySelectData& stage) { return Format(Localized("等级Lv.{0}"), stage.unlockLevel); }

void DailyLevelStageSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto stage = GetIData<DailyLevelStageSelectData>()->stageData;
    SetData(NameOfStage(*stage));
    // The level that is asked for is itself enough: with unlockLevel 10, level 9 sees the mask and
    // level 10 does not.
    lockMask->SetActive(PlayerModule->GetLevel() < stage->unlockLevel);
    CheckState();
}
void DailyLevelStageSelectItemUI::CheckState() { isSelectTip->SetActive(index == MiniGameModule->DailyLevelStage); }
void DailyLevelStageSelectItemUI::ClickMaskTip() {
    TopMiddleMessage::Show(Format(Localized("达到等级：{0}解锁"), GetIData<DailyLevelStageSelectData>()->stageData->unlockLevel));
}

void DailyLevelStageSelectUI::OnEnable() {
    GameSelectUIAT::OnEnable();
    // The flag and the tween must agree, since ClickSelect picks its direction from the flag
    // alone.
    isOpenSelect = false;
    tween->SetupToBeginning();
    tween->entity->SetActive(false);
}
void DailyLevelStageSelectUI::UpdataShow() {
    if (!entity->IsActiveInScene()) return;
    const auto& stages = MiniGameModule->DailyLevelVO()->DifficultySelectDatas;
    selectIndex = MiniGameModule->DailyLevelStage;
    OpenEach(stages, [](auto& stage, auto& entry) { entry->stageData = stage; });
    level->ChangeText(NameOfStage(*stages[selectIndex]));
}
void DailyLevelStageSelectUI::ClickSelect() {
    isOpenSelect = !isOpenSelect;
    if (isOpenSelect) tween->PlayForward();
    else tween->PlayReverse();
}
/// Whoever shows the walk hears of it first, and notes the stage.
void DailyLevelStageSelectUI::OnChangeIndexHandle(int index) {
    GameSelectUIAT::OnChangeIndexHandle(index);
    if (!SelectItem()) return;
    // This has to come after the base handler, for CheckState reads the stage that is noted there.
    for (auto& entry : GetListAT()) entry->CheckState();
    // ClickSelect toggles, so without this test a choice made while the list is folded would open
    // it.
    if (isOpenSelect) ClickSelect();
    level->ChangeText(NameOfStage(*SelectDataAT()->stageData));
}
