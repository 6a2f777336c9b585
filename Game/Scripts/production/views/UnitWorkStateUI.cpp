/*
 * Shows a friend's strength as a coloured bar, with a marker for work, preparation or rest and a
 * countdown. SetData is the way in: it settles the tag and passes on to SetUnitWorkState, which
 * also hands itself to the countdown as a callback, so the same friend is drawn again from there.
 */
#include "production/views/UnitWorkStateUI.h"
#include "animals/AnimData.h"
#include "production/TownHallModule.h"
#include "ui/Graphic.h"
#include "ui/widgets/TimeCountdownUI.h"

DESCRIBE(UnitVitalityUI, BaseObject, animalVitality, Percent80Color, Percent15Color, Percent0Color);
// The names in brackets are the parts a view may lack, and SetUnitWorkState tests them before use;
// unitVitalityUI is used without a test and has to be there.
DESCRIBE(UnitWorkStateUI, BaseObject, unitVitalityUI, (workingActive), (preparingActive), (notWorkingActive), (timeCountdownUI),
    (tagInfo));

void UnitVitalityUI::SetVitality(float percent) {
    animalVitality->Fill(percent);
    // Both bounds belong to the lower colour: exactly 0.8 gives the middle one, exactly 0.15 the
    // last.
    animalVitality->color = percent > 0.8f ? Percent80Color : percent > 0.15f ? Percent15Color : Percent0Color;
}

void UnitWorkStateUI::SetData(const Ref<AnimData>& animal) {
    SetIsShowState(!TownHallModule->GetWorkingBuildingId(animal->npcUnit).empty());
    SetUnitWorkState(animal);
}
void UnitWorkStateUI::SetUnitWorkState(const Ref<AnimData>& animal) {
    const float percent = animal->GetVitalityPercent(), full = animal->GetVitality() * 60;    // a minute for each point
    const UnitWorkState state = animal->GetWorkingState();
    if (timeCountdownUI) {
        // The weak reference keeps the countdown from holding this view alive, while the callback
        // holds the friend it will ask again.
        timeCountdownUI->owner = {Weak(this), [this, animal] { SetUnitWorkState(animal); }};
        // With GetVitality at 10 and percent at 0.5 this is 0.5 * 600 = 300 seconds.
        timeCountdownUI->SetTimeRemainderTime(percent * full);
    }
    if (workingActive) workingActive->SetActive(state == UnitWorkState::Working);
    if (preparingActive) preparingActive->SetActive(state == UnitWorkState::Preparing);
    // A friend who rests at full strength gets no marker, as there is nothing left to recover.
    if (notWorkingActive) notWorkingActive->SetActive(state == UnitWorkState::Resting && percent < 1);
    unitVitalityUI->SetVitality(percent);
}
