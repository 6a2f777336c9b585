/*
 * Answers questions about the player's present building activity by passing each one to
 * InputControlModule. Nothing is stored or cached here, so an answer holds for the moment of the
 * call. Callers need BuildEvents.h alone and stay free of the module's own header.
 */
#include "town/build/BuildEvents.h"
#include "town/build/InputControlModule.h"

const Ref<EventCenter>& BuildingNow::Events() { return InputControlModule->InputControlEvent; }
bool BuildingNow::IsBuildingMode() { return InputControlModule->IsBuildingMode(); }
bool BuildingNow::IsFoundationMode() { return InputControlModule->IsFoundationMode(); }
bool BuildingNow::IsCanPickUp() { return InputControlModule->IsCanPickUp(); }
bool BuildingNow::HasPickUpCellObject() { return InputControlModule->HasPickUpCellObject(); }
// The list is returned by reference, not copied here; whoever wants to keep it across a change of
// the picked-up objects should copy it.
const List<Ref<CellObject>>& BuildingNow::GetPickUpCellObjects() { return InputControlModule->GetPickUpCellObjects(); }
bool BuildingNow::HasUseingGroundObject() { return InputControlModule->HasUseingGroundObject(); }
bool BuildingNow::HasUseingFarmItem() { return InputControlModule->HasUseingFarmItem(); }
bool BuildingNow::HasProduceDrawing() { return InputControlModule->HasProduceDrawing(); }
bool BuildingNow::IsHarvestSequence() { return InputControlModule->IsHarvestSequence(); }
Ref<CellViewSystem> BuildingNow::GetCellViewSystem() { return InputControlModule->GetCellViewSystem(); }
bool BuildingNow::HasCellView() { return InputControlModule->HasCellView(); }
Ref<CellObject> BuildingNow::GetSelectingCellObject() { return InputControlModule->GetSelectingCellObject(); }
Ref<CellObject> BuildingNow::GetSelectingCellObject_UI() { return InputControlModule->GetSelectingCellObject_UI(); }
