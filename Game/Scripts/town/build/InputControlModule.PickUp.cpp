/*
 * Keeps the list of buildings in the player's hand and the list of those that follow the finger,
 * and puts them down, back or into storage. Whatever moves must also be in the hand, which
 * CheckMoveing restores after the hand has changed. Methods without an object mostly announce a
 * step by event, while their overloads carry it out for one building. Leaving multiple selection
 * puts down what is still held. The last part upgrades or finishes buildings and then follows
 * their configured links to the next one.
 */
#include "config/town/BuildingObjectCfg.h"
#include "items/ItemModule.h"
#include "items/PropAlertWindow.h"
#include "items/RequiredItemWindow.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "scene/TumbroSceneInput.h"
#include "tasks/TaskModule.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"
#include "views/LevelSceneView.h"

void InputControlModule::SetPickUpCellObjects(const Ref<CellObject>& object) {
    // Outside multiple selection the hand holds one building at most, so the old one leaves before
    // the new one enters. A null object empties the hand in either mode.
    if (!IsMultipleSelectMode() || !object) pickUpCellObjects.Clear();
    if (object) {
        // Asked before the object is added, since afterwards the list would no longer be empty and
        // the edit mode would not open.
        if (IsMultipleSelectMode() && pickUpCellObjects.IsEmpty()) LevelSceneView::Instance()->OpenMultipleEditMode();
        pickUpCellObjects.AddOnce(object);
        if (!isCreateMode) SetEditingFromBuildingList(false);    // one that stands is only moved: no other follows it
    }
    CheckMoveing();
    InputControlEvent->PostEvent(InputControlEventName::PickUpBuildingChanged);
}

/// Only what is in the hand follows the finger.
void InputControlModule::CheckMoveing() {
    // One stray object stops them all: if A and B are moving and only A is in the hand, the moving
    // list becomes empty.
    if (!moveingCellObjects.All([this](auto& object) { return pickUpCellObjects.Contains(object); })) SetMoveingCellObject({});
}

void InputControlModule::SetMoveingCellObject(const List<Ref<CellObject>>& objects) {
    moveingCellObjects = objects;
    InputControlEvent->PostEvent(InputControlEventName::PickUpBuildingMoveStateChanged);
    if (!objects.IsEmpty()) InputControlEvent->PostEvent(InputControlEventName::PickUpBuildingMoveStart);
}

void InputControlModule::PickUpBuilding(const Ref<CellObject>& object) {
    if (auto input = TumbroSceneInput::Instance()) input->ChangePick(object);
}

// ---- putting down, back, away

void InputControlModule::PickUpBuildingMoveEnd() { InputControlEvent->PostEvent(InputControlEventName::PickUpBuildingMoveEnd); }

/// Under and around a thing the ground follows it, and the saved map knows where it stands.
void InputControlModule::PutBack(const Ref<CellObject>& object) {
    // The grid comes first, so that the ground update and the save find the object already put
    // down.
    GridSystem::Instance()->CheckPickDownBuilding(object);
    SceneBuildModule->UpdateGroundByCellObject(object, false);
    SceneBuildModule->CheckSave(object);
    SceneBuildModule->SaveSceneBuildData();
}

void InputControlModule::CheckPickDownBuilding(const Ref<CellObject>& object) {
    if (!object) return;
    // From here on the object counts as standing, so a later cancel returns it through the grid
    // and does not throw it away as a new copy.
    isCreateMode = false;
    PutBack(object);
}

void InputControlModule::CancelPickUpBuilding() {
    ClearContinuousPlaceHistory();
    InputControlEvent->PostEvent(InputControlEventName::CancelPickUpBuilding);
}

void InputControlModule::CancelPickUpBuilding(const Ref<CellObject>& object) {
    // A new copy has no earlier place to return to, so it is discarded and the steps below are
    // left out.
    if (CheckCreateMode(object)) return;
    GridSystem::Instance()->CancelPickUpBuilding(object);
    object->SetActiveOutline(false);
    SceneBuildModule->UpdateGroundByCellObject(object, false);
}

bool InputControlModule::CheckCreateMode(const Ref<CellObject>& object) {
    // The flag is read and cleared in one step, so one creation is discarded only once; the next
    // cancel takes the ordinary way.
    if (!std::exchange(isCreateMode, false)) return false;
    object->entity->SetActive(false);    // at once: another finger may tap there in this frame
    // A static object is only hidden and not destroyed.
    if (!object->IsStaticCellObject()) object->entity->Destroy();
    return true;
}

void InputControlModule::RecyclePickUpBuilding() {
    ClearContinuousPlaceHistory();
    InputControlEvent->PostEvent(InputControlEventName::RecyclePickUpBuilding);
    SaveWhatStands();
}
void InputControlModule::RecyclePickUpBuilding(const Ref<CellObject>& object, bool isPlayClip) {
    SceneBuildModule->RecycleCellObject(object, isPlayClip);
}

bool InputControlModule::CheckCanPlace(const List<Ref<CellObject>>& objects) {
    if (SceneBuildModule->IsCanPlaceBuildings(objects)) return true;
    TopMiddleMessage::Show(Localized(GetBlockName()) + Localized("，无法放置！"));
    return false;
}

// ---- several at once

void InputControlModule::CheckPickDownBuildingInMultipleMode(const Ref<CellObject>& object, bool exited) {
    // An object that is not in the hand is left alone, so a second call for the same one changes
    // nothing.
    if (!object || !pickUpCellObjects.Contains(object)) return;
    PutBack(object);
    pickUpCellObjects.Remove(object);
    CheckMoveing();
    if (auto input = TumbroSceneInput::Instance()) input->SetPickDownOutline(object);
    // Putting down the last building closes the edit mode. ExitMultipleSelectMode passes exited as
    // true, because it closes that mode itself once its loop is done.
    if (!exited && pickUpCellObjects.IsEmpty() && isMultipleEditMode) LevelSceneView::Instance()->ExitMultipleEditMode();
}

void InputControlModule::ExitMultipleSelectMode() {
    while (HasPickUpCellObject()) {
        const auto first = pickUpCellObjects[0];
        if (first) CheckPickDownBuildingInMultipleMode(first, true);
        // The call above has already removed a real object. A null entry is skipped there, and
        // without this line the loop would never end.
        pickUpCellObjects.Remove(first);
    }
    CheckMoveing();
    SetChangeSkincCellObject(nullptr);
    inputMode = InputControlMode::None;
    InputControlEvent->PostEvent(InputControlEventName::MultipleSelectModeChanged);
    LevelSceneView::Instance()->ExitMultipleEditMode();
}

bool InputControlModule::ConfirmMultipleSelectBuildings() {
    if (!IsMultipleSelectMode()) return false;
    if (HasPickUpCellObject()) return ConfirmMultiplePlace(pickUpCellObjects);
    Log("多选模式确认：没有选中的建筑");
    return false;
}

bool InputControlModule::ConfirmMultiplePlace(const List<Ref<CellObject>>& objects) {
    if (!CheckCanPlace(objects)) return false;
    // The list may be pickUpCellObjects itself, passed by reference, so it is counted before the
    // event can lead to its being emptied.
    const int count = objects.Count();
    PickUpBuildingMoveEnd();
    SaveWhatStands();
    Log("多选模式确认：批量放置了 {0} 个建筑", count);
    return true;
}

void InputControlModule::CancelMultipleSelectBuildings() {
    if (!IsMultipleSelectMode()) return;
    CancelPickUpBuilding();
    // The outlines are found through pickUpCellObjects, so they are cleared before
    // ExitMultipleSelectMode empties it.
    ClearMultipleSelectState();
    InputControlEvent->PostEvent(InputControlEventName::MultipleSelectCancel);
    ExitMultipleSelectMode();
    Log("取消多选模式操作");
}

void InputControlModule::ClearMultipleSelectState() {
    // Only the outlines are changed here; the objects stay in the list.
    for (auto& object : pickUpCellObjects)
        if (object) {
            object->SetActiveOutline(false);
            if (auto input = TumbroSceneInput::Instance()) input->SetPickDownOutline(object);
        }
    Log("清除多选状态");
}

// ---- buildings that change together

static Ref<CellObject> Linked(const string& buildingId) {
    // A building without a link ends the chain silently, while a configured link that stands
    // nowhere is logged. If several stand, the first one is taken.
    const string link = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->LinkBuildingId;
    if (link.empty()) return nullptr;
    const auto placed = ModuleControl::SceneBuildModule->GetCellObjects(link);
    if (placed.IsEmpty()) LogWarning("没有找到链接建筑物:{0} 请检查配置表:{1}", link, buildingId);
    return placed.IsEmpty() ? nullptr : placed[0];
}

void InputControlModule::FixUpBuilding(Ref<CellObject> object) {
    while (object) {
        // The id is kept before the object is replaced, as the link is looked up under the old
        // level. If A links to B and B to nothing, A is upgraded, then B, and the loop ends.
        const string id = object->buildingObjectId;
        if (auto views = GetCellViewSystem()) views->CloseByUserControl();
        auto next = SceneBuildModule->ReplaceBuildingObject(
            object, BuildingObjectSceneInfoCfg::Instance()->GetNextLevelBuilding(id), "", true, true);
        if (next) next->SetIsShowGroup(false);
        object = Linked(id);
    }
}

void InputControlModule::ClipBuilding(string buildingUId) {
    while (!buildingUId.empty()) {
        PlayerModule->ClipBuilding(buildingUId);
        auto next = Linked(PlayerModule->GetBuildingObjectId(buildingUId));
        // The first building is finished without a look at its time, but a linked one only if at
        // most 1 remains: with 1 left it follows, with 2 the chain stops.
        const bool isReady =
            next && PlayerModule->GetBuildingTimeRemain(next->GetUId()) <= 1;    // else it has a ribbon of its own
        buildingUId = isReady ? next->GetUId() : string();
    }
}
