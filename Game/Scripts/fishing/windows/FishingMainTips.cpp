/*
 * Shows on the fishing screen which animals help and which gadgets are fitted. Both lists are
 * built the same way: BuildData asks FishingModule for what is in use, adds blank entries up to
 * the number of places, and opens the list anew. An empty id marks a blank entry, and the item
 * code relies on that to hide its picture. Events repeat the build, and OnEnable runs it once for
 * the state that is already there.
 */
#include "fishing/windows/FishingMainTips.h"
#include "animals/AnimalModule.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingEquipmentWindow.h"
#include "items/ItemModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(FishingMainAnimalTipsSelectItemUI, PlaySelectItemUI, LockPanel, left);
DESCRIBE(FishingMainAnimalTipsSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingMainAnimalTips, BaseObject, animalSelectUI, OnClick);
DESCRIBE(FishingMainPropTipsSelectItemUI, PlaySelectItemUI);
DESCRIBE(FishingMainPropTipsSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingMainPropTips, BaseObject, propTipsUI, OnClick);
DESCRIBE(FishingTipsCorner, BaseObject);

void FishingTipsCorner::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnInitShip, {this, [this](string) { Place(true); }});
    Listen(FishingModule->FishingEvent, FishingEventName::OnBackToGround, {this, [this] { Place(false); }});
    // The events tell only of changes, so the corner must be placed once by the present state, in
    // case the player is on a ship already.
    Place(FishingModule->IsOnShip());
}

// ---- friends

void FishingMainAnimalTips::OnEnable() {
    BaseObject::OnEnable();
    for (auto& changed :
        {FishingEventName::FishingAnimalsChanged, FishingEventName::UnlockAnimalSlot, FishingEventName::OnEndFishing})
        Listen(FishingModule->FishingEvent, changed, {this, &FishingMainAnimalTips::BuildData});
    BuildData();
}
void FishingMainAnimalTips::BuildData() {
    const auto helpers = FishingModule->GetHelpingAnimals();
    List<Ref<FishingMainAnimalTipsSelectData>> seats;
    // The larger number wins, so a helper is not dropped even if there are more of them than the
    // maximum.
    for (int i = 0; i < std::max(helpers.Count(), FishingModule->GetHelpAnimalMaxCount()); ++i) {
        auto seat = seats.Add(New<FishingMainAnimalTipsSelectData>());
        // A seat with a helper is never locked. With 1 helper, 2 usable seats and a maximum of 4,
        // seat 0 is taken, seat 1 is free, and seats 2 and 3 are locked.
        seat->isLock = i >= helpers.Count() && i >= FishingModule->GetCanHelpAnimalMaxCount();
        if (i >= helpers.Count()) continue;
        seat->unitId = helpers[i];
        seat->currentVIT = FishingModule->GetAnimalRemainHelpTimes(helpers[i]);
        seat->maxVIT = FishingModule->GetAnimalCanHelpMaxTimes(helpers[i]);
    }
    animalSelectUI->Open(seats);
}
void FishingMainAnimalTips::OnClick() {
    FishingEquipmentWindow::Instance()->ShowAnimal();
    // The choice of a helper follows only if at least one seat is unlocked; otherwise the click
    // ends with the animal page.
    if (FishingModule->GetUnlockedAnimalSlotsCount()) FishingModule->OnClickChooseHelpAnimal();
}
void FishingMainAnimalTipsSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const bool isTaken = !IData->unitId.empty();
    LockPanel->SetActive(IData->isLock);
    left->SetActive(isTaken);
    imageUI->entity->SetActive(isTaken);
    // Skipped for a blank seat, which has no unit id to find an avatar by.
    if (isTaken) SetData(Format("{0}/{1}", IData->currentVIT, IData->maxVIT), AnimalModule->GetAvatar(IData->unitId));
}

// ---- gadgets

void FishingMainPropTips::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnEquipItem, {this, [this](Ref<ItemCount>) { BuildData(); }});
    Listen(FishingModule->FishingEvent, FishingEventName::OnCancelItem, {this, [this](string) { BuildData(); }});
    BuildData();
}
void FishingMainPropTips::BuildData() {
    // Fitted gadgets come first and blanks fill the rest: 2 fitted and 3 places give one blank. If
    // more are fitted than there are places, no blank is added and none is cut off.
    List<Ref<FishingMainPropTipsSelectData>> places;
    for (auto& item : FishingModule->GetEquippedTempItems()) {
        auto place = places.Add(New<FishingMainPropTipsSelectData>());
        place->itemId = item->ItemId;
        place->count = item->Count;
    }
    while (places.Count() < FishingModule->GetPropMaxCount()) places.Add(New<FishingMainPropTipsSelectData>());
    propTipsUI->Open(places);
}
void FishingMainPropTips::OnClick() { FishingEquipmentWindow::Instance()->ShowProp(); }
void FishingMainPropTipsSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const bool isTaken = !IData->itemId.empty();
    // Picture and number are hidden together, so a blank place does not show a count of 0.
    for (auto& part : {Ref<Entity>(imageUI->entity), Ref<Entity>(textUI->entity)}) part->SetActive(isTaken);
    if (isTaken) SetData(Text(IData->count), ItemModule->GetItemIcon(IData->itemId));
}
