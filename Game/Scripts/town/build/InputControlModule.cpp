/*
 * Keeps what the player is doing on the island and tells listeners when it changes. The setters
 * write into the TownEditing part first and post on InputControlEvent afterwards, so a listener
 * that reads the module back finds the new value. Modes exclude one another because inputMode is
 * assigned, not combined. Tools end through CheckCancelUseing, whose setters also carry out a
 * postponed closing of the cell view. EmptyHand gives up whatever is under way, while OnPlayerLeft
 * throws the whole state away without posting anything itself.
 */
#include "town/build/InputControlModule.h"
#include "frame/TestDebugLog.h"
#include "frame/Visitor.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "scene/CameraModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/BuildPickUpTips.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"

SUPPLY(InputControlModule);

// ---- modes

void InputControlModule::IsQuickRecycleMode(bool value) {
    // False clears whichever mode is on, not just this one. The two landscaping setters below let
    // go of their own mode only.
    inputMode = value ? InputControlMode::QuickRecycle : InputControlMode::None;
    InputControlEvent->PostEvent(InputControlEventName::QuickRecycleModeChanged);
}
// The event is posted even when false finds another mode on and leaves it alone, so hearing it
// does not prove that anything changed.
void InputControlModule::IsLandscapingSelectionMode(bool value) {
    if (value) inputMode = InputControlMode::LandscapingSelection;
    else if (IsLandscapingSelectionMode()) inputMode = InputControlMode::None;
    InputControlEvent->PostEvent(InputControlEventName::LandscapingSelectionModeChanged);
}
void InputControlModule::IsLandscapingPlacementMode(bool value) {
    if (value) {
        // Leaves through the other setter so that listeners of quick recycling hear of its end.
        // During that event the mode is None: from QuickRecycle it goes 4, 0, 16.
        IsQuickRecycleMode(false);
        inputMode = InputControlMode::LandscapingPlacement;
    } else if (IsLandscapingPlacementMode()) inputMode = InputControlMode::None;
    InputControlEvent->PostEvent(InputControlEventName::LandscapingPlacementModeChanged);
}
void InputControlModule::LeaveLandscaping() {
    if (IsLandscapingSelectionMode()) IsLandscapingSelectionMode(false);
    if (IsLandscapingPlacementMode()) IsLandscapingPlacementMode(false);
}
// Listeners of a single mode's event hear nothing from this; they have to listen for
// InputModeReset as well.
void InputControlModule::ResetInputState() {
    inputMode = InputControlMode::None;
    SetEditingFromBuildingList(false);
    Log("重置输入状态");
    InputControlEvent->PostEvent(InputControlEventName::InputModeReset);
}

void InputControlModule::SelectCellObject(const Ref<CellObject>& object) {
    InputControlEvent->PostEvent(InputControlEventName::SelectBuilding, object->buildingObjectId);
}

void InputControlModule::ChangeObjectSkin(const Ref<CellObject>& object, const string& skinId) { object->ChangeSkin(skinId); }
List<string> InputControlModule::GetObjectSkins(const Ref<CellObject>& object) const { return object->Skins(); }

// CheckCancelUseing comes first because it asks inputMode whether the tips of a stroke have to
// close, and the later steps may change that mode.
void InputControlModule::EmptyHand() {
    CheckCancelUseing();
    CancelQuickPlaceBuildings();
    CancelQuickRecycleBuildings();
    CancelMultipleSelectBuildings();
    LeaveLandscaping();
    if (HasUseingGroundObject()) CancelUseingGround();
    if (HasPickUpCellObject()) CancelPickUpBuilding();
}
void InputControlModule::OnPlayerLeft() {
    // The ring lies outside TownEditing, so the assignment below does not reach it and its loading
    // has to be stopped here.
    if (buildPickUpTips) buildPickUpTips->StopLoading();
    // Replaces just the base part, which puts its fields back to their initialisers. The event
    // centre belongs to the module itself and keeps its listeners. A new field that must not
    // outlive a town therefore belongs in TownEditing.
    static_cast<TownEditing&>(*this) = {};
}

void InputControlModule::SetEditingFromBuildingList(bool value) {
    _isEditingFromBuildingList = value;
    // Cleared for false as well as true, since places from an earlier row would sway
    // CalculateMainDirection.
    ClearContinuousPlaceHistory();
    TestDebugLog::BuildingLog([=] { return Format("SetEditingFromBuildingList: {0}", value); });
}
void InputControlModule::ExitBuildMode() { LevelSceneView::Instance()->ExitBuildingMode(); }
bool InputControlModule::IsCanPickUp() const { return isCanPickUp && !SceneBuildModule->IsFriendMode(); }
bool InputControlModule::IsQuickPlace() const {
    // The mode alone is not enough: a building in the hand, a ground being painted or a running
    // tool takes the stroke for itself.
    return IsQuickPlaceMode() && !quickPlaceBuildingId.empty() && !HasPickUpCellObject() && !HasUseingGroundObject() &&
           !isHarvest && !isWatering && !HasUseingFarmItem();
}
Vector2 InputControlModule::GetScreenInputPosition() const {
    auto input = TumbroSceneInput::Instance();
    return input ? input->GetScreenInputPosition() : Vector2(0);
}

string InputControlModule::GetBlockName() const {
    switch (lastBlockType) {
    case BlockType::None: return "无";
    case BlockType::MapOut: return "超出建造范围";
    case BlockType::Building: return "目标区域有其它建筑";
    case BlockType::Obstacle: return "此处地块未开拓";
    case BlockType::WaterBuildingOnLand: return "此建筑只能放置在水面上";
    case BlockType::LandBuildingOnWater: return "此建筑不能放置在水面上";
    // Road is the one reason without a text of its own, so it ends up here.
    default: return NameOf(lastBlockType);
    }
}

// ---- tools

void InputControlModule::SetUseingFarmItemId(string id) {
    useingFarmCombineId = id;
    InputControlEvent->PostEvent(InputControlEventName::ChangedUseingFarmItemId);
    // Changing from one item to another stops here and the gathered farms go on waiting; an empty
    // id ends the tool and settles them.
    if (!id.empty()) return;
    // The list is emptied before the farms are triggered, so whatever is added meanwhile lands in
    // a fresh list and is neither lost nor handled twice.
    const auto farms = std::exchange(needTriggerFarmItem, {});
    SLGModule->CheckTriggerFarm(farms);
    if (!farms.IsEmpty()) NetModule->UploadPlayerSaveData(false);
    CheckNeedCloseCellView();
}
void InputControlModule::SetIsHarvest(bool value) {
    isHarvest = value;
    InputControlEvent->PostEvent(InputControlEventName::IsHarvestChanged);
    // Runs when harvesting starts as well as when it ends: whichever comes first uses up a pending
    // mark.
    CheckNeedCloseCellView();
}
void InputControlModule::SetIsWatering(bool value) {
    isWatering = value;
    InputControlEvent->PostEvent(InputControlEventName::IsWateringChanged);
    CheckNeedCloseCellView();
}
void InputControlModule::CheckNeedCloseCellView() {
    // The mark is lowered before the view is closed, so a call that leads back here does nothing.
    // It is also used up when there is no view system.
    if (!std::exchange(isNeedCloseCellView, false)) return;
    if (auto views = GetCellViewSystem()) views->CloseByUserControl();
}
void InputControlModule::CheckCancelUseing() {
    // Tools are ended through their setters instead of by clearing the fields, so that gathered
    // farms are triggered and listeners are told.
    if (HasUseingFarmItem()) SetUseingFarmItemId("");
    if (isHarvest) SetIsHarvest(false);
    if (isWatering) SetIsWatering(false);
    // Has to come after the tools have ended: IsQuickPlace is false while one of them is active,
    // and the tips would stay open.
    if (IsQuickPlace() || IsQuickRecycleMode()) CloseQuickPlaceTips();
}
void InputControlModule::SetProduceDrawing(const string& id) {
    TestDebugLog::BuildingLog([&] { return "PassThroughEvent set:" + id; });
    produceDrawing = id;
    InputControlEvent->PostEvent(InputControlEventName::ChangedUsingCombineItemId);
}
void InputControlModule::SetIsHarvestSequence(bool value) {
    isHarvestSequence = value;
    InputControlEvent->PostEvent(InputControlEventName::IsHarvestSequenceChanged);
}
void InputControlModule::SetIsHarvestSequenceWithEffect(bool value, const Ref<VokPlayTween>& tween) {
    isHarvestSequence = value;
    // Same flag as above but another event, which carries the tween. Whoever follows the flag must
    // listen to both.
    InputControlEvent->PostEvent(InputControlEventName::IsHarvestSequenceChangedWithEffect, tween);
}
bool InputControlModule::HarvestProduce(const string& uid, int slotIndex, const Ref<Entity>& place) {
    return !uid.empty() && SLGModule->HarvestProduce(uid, slotIndex, place);
}

// ---- what is open and chosen

Ref<CellViewSystem> InputControlModule::GetCellViewSystem() const {
    auto input = TumbroSceneInput::Instance();
    return input ? input->GetCellViewSystem() : nullptr;
}
bool InputControlModule::HasCellView() const {
    auto views = GetCellViewSystem();
    return views && views->HasCellView();
}
Ref<CellObject> InputControlModule::GetSelectingCellObject() const {
    auto views = GetCellViewSystem();
    return views ? views->GetSelectingCellObject() : nullptr;
}
Ref<CellObject> InputControlModule::GetSelectingCellObject_UI() const {
    // HasCellView is true only when the view system exists, which is why its result is used here
    // without another check.
    return HasCellView() ? GetCellViewSystem()->GetSelectingCellObject_UI() : nullptr;
}
void InputControlModule::OnCellViewChanged(string buildingId) {
    TestDebugLog::BuildingLog([&] { return "PoseEvent: CellViewChanged " + buildingId; });
    InputControlEvent->PostEvent(InputControlEventName::OnCellViewChanged);
    // The first event carries no id and goes out before this one, which names the building for
    // listeners that care about a particular one.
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
    TestDebugLog::SceneLog([=] { return Format("cameraRotateOffset: {0}", value); });    // many times a second
    InputControlEvent->PostEvent(InputControlEventName::OnRotateCamera);
}

// ---- a piece of the town

Ref<PickUpBuildingData> InputControlModule::LandscapingSelectionData() {
    // Made once and kept until OnPlayerLeft drops it, so the next town gets one under its own
    // parent. The first call needs a living GridSystem. A missing material is only logged and the
    // data is still handed out.
    if (landscapingSelectionData) return landscapingSelectionData;
    landscapingSelectionData = New<PickUpBuildingData>();
    landscapingSelectionData->parent = GridSystem::Instance()->dynamicObjectParent;
    landscapingSelectionData->customMaterial = Load<Material>("Materials/BuildingPickUpTips/LandscapingSelect");
    if (!landscapingSelectionData->customMaterial) LogWarning("找不到布景选择框材质，使用默认材质");
    return landscapingSelectionData;
}
void InputControlModule::EnterLandscapingSelectionMode() {
    // Must precede the change of mode, for afterwards quick placing and recycling would no longer
    // be recognised and their tips would stay.
    CheckCancelUseing();
    IsLandscapingSelectionMode(true);
    Visitor::Window->CloseAll(true);    // the one that led here
    Log("进入框选布景模式");
}
void InputControlModule::EnterLandscapingPlacementMode(const string& landscapingDataId) {
    CheckCancelUseing();
    // Stored before the mode changes, so a listener to that event can already read which design is
    // meant.
    currentLandscapingDataId = landscapingDataId;
    IsLandscapingPlacementMode(true);
    Visitor::Window->CloseAll(true);
    Log("进入放置布景模式，布景ID: {0}", landscapingDataId);
}
bool InputControlModule::IsInLandscapingArea(Vector2 screenPoint) const {
    // Reads the field, not LandscapingSelectionData(), so that merely asking creates no selection.
    if (!landscapingSelectionData) return false;
    const auto& area = *landscapingSelectionData;
    // Works in cells, edges included: point (10, 4) with offset (0.5, 0) and size (3, 2) covers
    // 10.5 to 13.5 across and 4 to 6 up.
    const Vector2 place = ScreenToPoint(screenPoint), low = Vector2(float(area.point.x), float(area.point.y)) + area.offset,
                  high = low + area.size;
    return place.x >= low.x && place.y >= low.y && place.x <= high.x && place.y <= high.y;
}
Vector2 InputControlModule::ScreenToPoint(Vector2 screenPoint) const {
    return Vector2(
        SceneBuildModule->WorldPositionToPoint(BuildingType::SceneObject, CameraModule->ScreenToWorldPoint(screenPoint)));
}

// ---- by strokes

void InputControlModule::SetQuickPlaceBuildingId(const string& id) {
    // An empty id makes IsQuickPlace answer false even while the mode stays on.
    quickPlaceBuildingId = id;
    InputControlEvent->PostEvent(InputControlEventName::SetQuickPlaceBuildingId, id);
}
