#include "views/hud/TaskGuideUI.h"
#include "config/town/BuildingTypes.h"
#include "flow/BehaviorActionModule.h"
#include "production/SLGModule.h"
#include "production/views/CombineViewUI.h"
#include "production/views/FarmViewUI.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"

DESCRIBE(TaskGuideUI, BaseObject, iconParent, tweenPosition, FirstSelectSpecifyBuilding);

void TaskGuideUI::OnAwake() {
    BaseObject::OnAwake();
    startPos = iconParent->entity->Position();
    HideTaskGuide();
}
void TaskGuideUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::OnCellViewChangedByCheckId, {this, &TaskGuideUI::OnCellViewChanged});
    for (auto name : {InputControlEventName::ChangedUseingFarmItemId, InputControlEventName::ChangedUsingCombineItemId})
        Listen(InputControlModule->InputControlEvent, name, {this, &TaskGuideUI::OnDraw});
}
/// It rests while the player does it himself.
void TaskGuideUI::OnDraw() {
    auto building = InputControlModule->GetSelectingCellObject_UI();
    OnCellViewChanged(building && !InputControlModule->HasUseingFarmItem() && !InputControlModule->HasProduceDrawing() ? building->buildingObjectId : string());
}
void TaskGuideUI::OnCellViewChanged(const string& buildingObjectId) {
    HideTaskGuide();
    // The panel of the building comes in first
    if (!buildingObjectId.empty()) BehaviorActionModule::Instance()->WaitDelay(0.3f, {Weak(this), [this, buildingObjectId] {
        if (InputControlModule->GetSelectingCellObject_UI()) FirstSelectSpecifyBuilding(buildingObjectId);      // unless it is closed again
    }});
}
void TaskGuideUI::FirstSelectSpecifyBuilding(string buildingObjectId) {
    tweenPosition->SetDelay(0.25f);
    tweenPosition->AddOnFinished({this, &TaskGuideUI::HideTaskGuide}, true);
    if (buildingObjectId == "2010") SelectFarm();
    else if (buildingObjectId == "2021") SelectCombine();
}
bool TaskGuideUI::IsRunning(const string& taskId) { return TaskModule->GetTaskEventState(taskId) == TaskEventState::Running; }
void TaskGuideUI::SelectFarm() {
    auto field = InputControlModule->GetSelectingCellObject();
    if (!field) return;
    if (SLGModule->IsFarmItemComplete(field->buildingUId) && IsRunning("EHarvesting_Wheat"))
        if (auto harvest = FindInScene<FarmHarvestSelectUI>()) ShowTaskGuide(harvest->icon->entity->Position(), startPos);
    if (!SLGModule->HasFarmItem(field->buildingUId) && IsRunning("EGuide_Farm_1"))
        if (auto seeds = FindInScene<FarmViewUI>()) ShowTaskGuide(seeds->point1->entity->Position(), startPos);
}
void TaskGuideUI::SelectCombine() {
    if (!IsRunning("EProduction_Flour_1")) return;
    // One panel is for workshops, the other for shops
    if (auto workshop = FindAllInScene<CombineViewUI>().Find([](auto& view) { return view->point1->entity->IsActiveInScene(); })) ShowTaskGuide(workshop->point1->entity->Position(), workshop->sequenceSelectUI->entity->Position());
}
void TaskGuideUI::ShowTaskGuide(Vector3 start, Vector3 end) {
    iconParent->entity->Position(start);
    tweenPosition->from = start;
    tweenPosition->to = end;
    tweenPosition->Enabled(true);
    iconParent->entity->SetActive(true);
    tweenPosition->Replay(true);
}
void TaskGuideUI::HideTaskGuide() { iconParent->entity->SetActive(false); }
