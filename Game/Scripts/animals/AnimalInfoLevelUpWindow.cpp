/*
 * Fills the window that celebrates a friend's growth with his values before and after it. The
 * static functions meet in ShowRise, which packs a parameter; Open then sets which panels are
 * visible and takes one of three ways: a star, a higher limit, or levels gained. Numbers go to the
 * list through ShowChanges, while a buff talent is told in two texts instead. The new values are
 * read from the friend himself, so he must have grown before the window opens.
 */
#include "animals/AnimalInfoLevelUpWindow.h"
#include "animals/AnimData.h"
#include "animals/FriendFigure.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/ItemIconBuildUIContainer.h"

// The scroll views in parentheses may be absent; ShowStar tests them before use.
DESCRIBE(AnimalInfoLevelUpUIControl, BaseObject, headerLabel, lastLevelValue, newLevelValue, levelTitleLabel, lastTalentDesc,
    newTalentDesc, selectUI, levelLabelPanel, levelUpTipArrow, talentDescPanel, beforeStars, newStarts, starColor, grayStarColor,
    (lastScrollRect), (newScrollRect), animal, Close);

using Type = AnimalAttributeType;

// lastLevel is fixed at the call, but the friend is handed on as a reference, and his new values
// are read when Open runs.
void AnimalInfoLevelUpWindow::ShowRise(AnimalLevelUpType type, const Ref<AnimData>& animal, int lastLevel, bool isAdvanced) {
    auto param = New<AnimalInfoLevelUpParam>();
    param->levelUpType = type;
    param->animalData = animal;
    param->lastLevel = lastLevel;
    param->isAdvanced = isAdvanced;
    Instance()->Show(param);
}
// His present level stands in for the old limit: a friend at level 10 whose limit is now 20 is
// shown with 10 and 20.
void AnimalInfoLevelUpWindow::ShowStage(const Ref<AnimData>& animal) {
    ShowRise(AnimalLevelUpType::Level, animal, animal->Level(), true);
}
void AnimalInfoLevelUpWindow::ShowStar(const Ref<AnimData>& animal) {
    ShowRise(AnimalLevelUpType::Star, animal, animal->Level(), false);
}

void AnimalInfoLevelUpUIControl::Close() { AnimalInfoLevelUpWindow::Instance()->Close(); }

/// As his page has shown it.
static float TotalAt(const AnimData& animal, int level) {
    // The division stands inside the cast, so whole-number strengths lose their fraction before
    // they become a float: 50 + 30 + 21 gives 33, not 33.67.
    return float((animal.GetPowerByLevelAndStarLevel(level, -1) + animal.GetSpeedByLevelAndStarLevel(level, -1) +
                     animal.GetSkillByLevelAndStarLevel(level, -1)) /
                 3);
}
void AnimalInfoLevelUpUIControl::Open(Ref<AnimalInfoLevelUpParam> param) {
    const auto grown = param->animalData;
    const bool isStar = param->levelUpType == AnimalLevelUpType::Star;
    levelLabelPanel->SetActive(param->levelUpType != AnimalLevelUpType::None);
    // The arrow and the two numbers belong to levels, the two rows of icons to stars. Both kinds
    // are switched at each opening, so nothing is left over from the one before.
    for (auto& object : {levelUpTipArrow, Ref<Entity>(lastLevelValue->entity), Ref<Entity>(newLevelValue->entity)})
        object->SetActive(!isStar);
    for (auto& row : {beforeStars, newStarts}) row->entity->SetActive(isStar);
    if (!grown) return;
    animal->Show(grown->npcUnit, "normal_win");
    if (isStar) ShowStar(grown);
    else if (param->levelUpType == AnimalLevelUpType::Level && param->isAdvanced) {
        ShowLevels("等级晋升", "等级上限", param->lastLevel, grown->GetCanUpgradeLevel());
        // The stage has risen already, so the old vitality is that of one stage less: at stage 3
        // it is worked out for 2.
        ShowChanges({{Type::Vitality, grown->GetVitalityByAdvancedLevel(grown->advancedLevel - 1, -1), grown->GetVitality()}});
    } else if (param->levelUpType == AnimalLevelUpType::Level) {
        ShowLevels("等级提升", "等级", param->lastLevel, grown->Level());
        ShowChanges(
            {{Type::Produce, float(grown->GetProduceByLevelAndStarLevel(param->lastLevel, -1)), float(grown->GetProduce())},
                {Type::Expedition, TotalAt(*grown, param->lastLevel), grown->GetAttributeValue(Type::Expedition)}});
    }
}
void AnimalInfoLevelUpUIControl::ShowLevels(const string& header, const string& title, int before, int after) {
    headerLabel->ChangeText(Localized(header));
    levelTitleLabel->ChangeText(Localized(title));
    lastLevelValue->ChangeText(Format(Localized("{0}级"), before));
    newLevelValue->ChangeText(Format(Localized("{0}级"), after));
}
void AnimalInfoLevelUpUIControl::ShowChanges(const List<Change>& changes, bool isPercent) {
    talentDescPanel->SetActive(false);
    selectUI->entity->SetActive(true);
    // One entry for each change. std::tie unpacks by position, so the order in Change has to stay
    // type, before, after.
    selectUI->OpenEach(changes, [=](const Change& change, const Ref<AnimalAttributePointsSelectData>& entry) {
        std::tie(entry->attributeType, entry->beforeValue, entry->newValue) = change;
        entry->isPercent = isPercent;
    });
}
void AnimalInfoLevelUpUIControl::ShowStar(const Ref<AnimData>& grown) {
    headerLabel->ChangeText(Localized("星级提升"));
    levelTitleLabel->ChangeText(Localized("星级"));
    const int stars = grown->starLevelUPCount, most = grown->maxStarLevel();
    beforeStars->Build(most);
    newStarts->Build(most);
    for (int i = 0; i < most; ++i) {
        // The count includes the new star. With 3 of 5, the row before lights icons 0 and 1, the
        // new row 0, 1 and 2.
        beforeStars->SetIconColor(i, i < stars - 1 ? starColor : grayStarColor);
        newStarts->SetIconColor(i, i < stars ? starColor : grayStarColor);
    }
    const auto talent = grown->GetAnimalTalentData(stars);
    if (!talent) return;
    if (talent->TalentType == TalentType::Attribute) {
        // Such a talent lifts the three strengths alike, so one pair of values serves for all the
        // rows, shown as percentages.
        const float before = grown->GetTalentAttribute(stars - 1), after = grown->GetTalentAttribute(stars);
        return ShowChanges(
            {{Type::Produce, before, after}, {Type::Vitality, before, after}, {Type::Expedition, before, after}}, true);
    }
    if (talent->TalentType != TalentType::Buff) return;
    talentDescPanel->SetActive(true);
    selectUI->entity->SetActive(false);
    // There may be no earlier talent, as with a first one; its text is then left blank.
    const auto last = grown->GetAnimalTalentDataByLast(stars - 1);
    lastTalentDesc->ChangeText(last ? last->GetTalentDetails() : string());
    newTalentDesc->ChangeText(talent->GetTalentDetails());
    // Long texts start at their top again, wherever the player had scrolled them last time.
    for (auto& view : {lastScrollRect, newScrollRect})
        if (view) view->VerticalPosition(1);
}
