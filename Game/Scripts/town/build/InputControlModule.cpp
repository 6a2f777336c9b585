#include "town/build/InputControlModule.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/CellViewSystem.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"
#include "views/LevelSceneView.h"

static const Supply<InputControlModule> module(&NewAs<InputControlModule>);

// ---- modes

void InputControlModule::IsQuickRecycleMode(bool value) {
    inputMode = value ? InputControlMode::QuickRecycle : InputControlMode::None;
    InputControlEvent->PostEvent(InputControlEventName::QuickRecycleModeChanged);
}
void InputControlModule::IsLandscapingSelectionMode(bool value) {
    if (value) inputMode = InputControlMode::LandscapingSelection;
    else if (IsLandscapingSelectionMode()) inputMode = InputControlMode::None;
    InputControlEvent->PostEvent(InputControlEventName::LandscapingSelectionModeChanged);
}
void InputControlModule::IsLandscapingPlacementMode(bool value) {
    if (value) {
        IsQuickRecycleMode(false);
        inputMode = InputControlMode::LandscapingPlacement;
    } else if (IsLandscapingPlacementMode()) inputMode = InputControlMode::None;
    InputControlEvent->PostEvent(InputControlEventName::LandscapingPlacementModeChanged);
}
void InputControlModule::ResetInputState() {
    inputMode = InputControlMode::None;
    SetEditingFromBuildingList(false);
    Log("重置输入状态");
    InputControlEvent->PostEvent(InputControlEventName::InputModeReset);
}

void InputControlModule::ExitBuildMode() { LevelSceneView::Instance()->ExitBuildingMode(); }
bool InputControlModule::IsCanPickUp() const { return isCanPickUp && !SceneBuildModule->IsFriendMode(); }
bool InputControlModule::IsQuickPlace() const {
    return IsQuickPlaceMode() && !quickPlaceBuildingId.empty() && !HasPickUpCellObject() && !HasUseingGroundObject() && !isHarvest && !isWatering && !HasUseingFarmItem();
}
bool InputControlModule::IsOnUI() const { auto input = TumbroSceneInput::Instance(); return input && input->IsOnUI(); }
Vector2 InputControlModule::GetScreenInputPosition() const { auto input = TumbroSceneInput::Instance(); return input ? input->GetScreenInputPosition() : Vector2(0); }

string InputControlModule::GetBlockName() const {
    switch (lastBlockType) {
    case BlockType::None: return "无";
    case BlockType::MapOut: return "超出建造范围";
    case BlockType::Building: return "目标区域有其它建筑";
    case BlockType::Obstacle: return "此处地块未开拓";
    case BlockType::WaterBuildingOnLand: return "此建筑只能放置在水面上";
    case BlockType::LandBuildingOnWater: return "此建筑不能放置在水面上";
    default: return NameOf(lastBlockType);
    }
}

// ---- tools

void InputControlModule::SetUseingFarmItemId(const string& id) {
    useingFarmCombineId = id;
    InputControlEvent->PostEvent(InputControlEventName::ChangedUseingFarmItemId);
    if (!id.empty()) return;
    const auto farms = std::exchange(needTriggerFarmItem, {});
    SLGModule->CheckTriggerFarm(farms);
    if (!farms.IsEmpty()) NetModule->UploadPlayerSaveData(false);
    CheckNeedCloseCellView();
}
void InputControlModule::SetIsHarvest(bool value) {
    isHarvest = value;
    InputControlEvent->PostEvent(InputControlEventName::IsHarvestChanged);
    CheckNeedCloseCellView();
}
void InputControlModule::SetIsWatering(bool value) {
    isWatering = value;
    InputControlEvent->PostEvent(InputControlEventName::IsWateringChanged);
    CheckNeedCloseCellView();
}
void InputControlModule::CheckNeedCloseCellView() {
    if (!std::exchange(isNeedCloseCellView, false)) return;
    if (auto views = GetCellViewSystem()) views->CloseByUserControl();
}
void InputControlModule::CheckCancelUseing() {
    if (HasUseingFarmItem()) SetUseingFarmItemId("");
    if (isHarvest) SetIsHarvest(false);
    if (isWatering) SetIsWatering(false);
}
void InputControlModule::SetProduceDrawing(const string& id) {
    produceDrawing = id;
    InputControlEvent->PostEvent(InputControlEventName::ChangedUsingCombineItemId);
}
void InputControlModule::SetIsHarvestSequence(bool value) {
    isHarvestSequence = value;
    InputControlEvent->PostEvent(InputControlEventName::IsHarvestSequenceChanged);
}
void InputControlModule::SetIsHarvestSequenceWithEffect(bool value, const Ref<VokPlayTween>& tween) {
    isHarvestSequence = value;
    InputControlEvent->PostEvent(InputControlEventName::IsHarvestSequenceChangedWithEffect, tween);
}
bool InputControlModule::HarvestProduce(const string& uid, int slotIndex, const Ref<Entity>& place) {
    return !uid.empty() && SLGModule->HarvestProduce(uid, slotIndex, place);
}

// ---- what is open and chosen

Ref<CellViewSystem> InputControlModule::GetCellViewSystem() const { auto input = TumbroSceneInput::Instance(); return input ? input->GetCellViewSystem() : nullptr; }
bool InputControlModule::HasCellView() const { auto views = GetCellViewSystem(); return views && views->HasCellView(); }
Ref<CellObject> InputControlModule::GetSelectingCellObject() const { auto views = GetCellViewSystem(); return views ? views->GetSelectingCellObject() : nullptr; }
Ref<CellObject> InputControlModule::GetSelectingCellObject_UI() const { return HasCellView() ? GetCellViewSystem()->GetSelectingCellObject_UI() : nullptr; }
void InputControlModule::OnCellViewChanged(const string& buildingId) {
    InputControlEvent->PostEvent(InputControlEventName::OnCellViewChanged);
    InputControlEvent->PostEvent(InputControlEventName::OnCellViewChangedByCheckId, buildingId);
}
void InputControlModule::SetShowingBuildingId(const string& id) {
    buildingShowing = id;
    InputControlEvent->PostEvent(InputControlEventName::BuildingShowingChanged);
}
void InputControlModule::SetChangeSkincCellObject(const Ref<CellObject>& object) {
    changeSkincCellObject = object;
    InputControlEvent->PostEvent(InputControlEventName::ChangeSkingBuildingChanged);
}
void InputControlModule::SetCameraRotateOffset(float value) {
    cameraRotateOffset = value;
    InputControlEvent->PostEvent(InputControlEventName::OnRotateCamera);
}

// ---- painting the ground

void InputControlModule::SetUseingGroundId(const string& id) {
    useingGroundId = id;
    InputControlEvent->PostEvent(InputControlEventName::ChangedUseingGroundId);
}
bool InputControlModule::IsTargetGround(const string& targetGroundId, const Ref<GroundObjectSaveData>& record) {
    if (!record) return false;
    if (targetGroundId == GroundId::Default) return record->blendDatas.IsEmpty();
    return !record->blendDatas.IsEmpty() && record->blendDatas.Last()->groundId == targetGroundId;
}
