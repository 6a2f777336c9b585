/*
 * Turns the finger's strokes into rows of new buildings or into a set of buildings to be stored.
 * Both modes look at points between the last position and the present one, so a fast stroke leaves
 * no gap, and both gather their results in a temporary list. While placing, the list holds real
 * copies in the scene; while recycling, it holds standing buildings that are merely hidden.
 * Confirming hands the list on, and cancelling destroys the copies or shows the hidden buildings
 * again. The remembered positions live on between calls and are reset when the placing tips close.
 */
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "scene/CameraModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/BuildingGroup.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingOffer.h"
#include "town/grid/CellLayout.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"

constexpr float QuickPlaceInterval = 0.1f;    // seconds of game time

// ---- placing

bool InputControlModule::ValidateQuickPlaceConditions() const {
    // A negative time means there is nothing to wait for. After a copy at 5.0 seconds, a call at
    // 5.05 is refused and one at 5.2 passes. Only a successful placement sets the time, and a
    // single stroke may place several copies, as the interval is not asked again on the way.
    return IsQuickPlace() && (lastQuickPlaceTime < 0 || Frame::time - lastQuickPlaceTime >= QuickPlaceInterval) &&
           BuildingObjectSceneInfoCfg::Instance()->HasData(quickPlaceBuildingId);
}

void InputControlModule::TryQuickPlace(Vector3 worldPoint) {
    if (!ValidateQuickPlaceConditions()) return;
    const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(quickPlaceBuildingId);
    // The first step has no earlier position to start from, so start and end coincide and the
    // distance is 0.
    if (!isShowQuickPlaceTips) lastQuickPlacePosition = worldPoint;
    else if (isQuickAutoAlign) {    // along the longer way only
        const Vector3 way = glm::abs(worldPoint - lastQuickPlacePosition);
        // A move of 3 in x and 1 in z keeps the last z, which gives a straight row along x.
        if (way.x > way.z) worldPoint.z = lastQuickPlacePosition.z;
        else worldPoint.x = lastQuickPlacePosition.x;
    }
    const Vector2 end(SceneBuildModule->WorldPositionToPoint(BuildingType::SceneObject, worldPoint));
    const Vector2 start(SceneBuildModule->WorldPositionToPoint(BuildingType::SceneObject, lastQuickPlacePosition));
    // The step is the shorter side of the floor, so a building of 2 by 3 is tried every 2 cells.
    // The lower bound of 0.5 also keeps the loop moving if a side is 0.
    const float distance = glm::distance(start, end), step = std::max(std::min(row->FloorSpace->X, row->FloorSpace->Y), 0.5f);
    // Two points that nearly coincide would mean a division by almost zero, so the direction is
    // then left at zero.
    const Vector2 direction = distance > 1e-5f ? (end - start) / distance : Vector2(0);
    // With a distance of 5 and a step of 2 this tries 0, 2 and 4, and the line below adds the end
    // itself. Start and direction were fixed beforehand, so it does not matter that each copy
    // moves lastQuickPlacePosition.
    for (float way = 0; way <= distance; way += step) QuickPlaceAt(*row, start + direction * way);
    QuickPlaceAt(*row, end);
}

void InputControlModule::QuickPlaceAt(const BuildingObjectSceneInfoVO& row, Vector2 gridPoint) {
    // The point given is the middle of the building. At 5.3 with a size of 2 the corner lies at
    // 4.3, which gives cell 4 and a remainder of 0.3 for CheckCellStepRound.
    const Vector2 size = row.FloorSpace->ToV2D(), corner = gridPoint - size / 2.0f;
    const Point2D cell{RoundToInt(corner.x), RoundToInt(corner.y)};
    const Vector2 offset(SceneBuildModule->CheckCellStepRound(corner.x - float(cell.x)),
        SceneBuildModule->CheckCellStepRound(corner.y - float(cell.y)));
    if (!quickPlacePickUpData) quickPlacePickUpData = New<PickUpBuildingData>();
    auto& shape = *quickPlacePickUpData;
    shape.size = size;
    shape.point = cell;
    shape.offset = offset;
    const bool fits = SceneBuildModule->IsCanPlaceBuilding(cell.x, cell.y, offset.x, offset.y, size.x, size.y);
    const auto layout = SceneBuildModule->GetCellLayout(BuildingType::SceneObject);
    const auto tips = BuildingPickUpTipsControl::Instance();
    // Only the first attempt opens the tips; later ones just update them. They are updated before
    // the tests below, so the player also sees a spot where nothing can be placed.
    if (!std::exchange(isShowQuickPlaceTips, true)) {
        lastQuickPlace = nullptr;
        shape.parent = GridSystem::Instance()->dynamicObjectParent;
        tips->ShowPickUpTips(quickPlacePickUpData, true);
    }
    tips->UpdateTips(quickPlacePickUpData, List(layout->GetCachedCellObjects()), List(layout->GetCacheNearbyObjects()));
    const Vector2 low = Vector2(float(cell.x), float(cell.y)) + offset;
    if (!fits || !SceneBuildModule->CheckPlacement(low, low + size, quickPlaceTempBuildings)) return;
    // Asked after the place has passed, so the message appears only where the limit is what stands
    // in the way.
    if (!CanCreateMoreQuickPlaceBuildings()) return TopMiddleMessage::Show("已达到最大可建造数量");

    auto copy = SceneBuildModule->CreateBuildingObject(quickPlaceBuildingId, "");
    if (!copy) return;
    copy->Point(cell);
    copy->Offset(offset);
    // The earlier tests knew only a rectangle, while this one has the building itself. A copy that
    // fails is destroyed before it enters the list, so confirming and cancelling never meet it.
    if (!SceneBuildModule->IsCanPlaceBuilding(copy))
        return copy->entity->Destroy();    // a house on the pond, a boat on the meadow
    quickPlaceTempBuildings.Add(copy);
    lastQuickPlace = copy;
    const Vector3 place = layout->GetAutoMoveToPosition(*copy);
    copy->entity->localPosition = {place.x, place.y, copy->entity->localPosition.z};
    lastQuickPlacePosition =
        layout->GetWorldPosition(low.x + size.x / 2, low.y + size.y / 2);    // not where the finger was: the next one joins on
    lastQuickPlaceTime = Frame::time;
    copy->SetActiveOutline(copy->IsStaticCellObject());
    if (!copy->IsStaticCellObject()) copy->UpdateIsShowGroupInFoundationMode();
    tips->UpdateTips(quickPlacePickUpData, {}, {});
    Log("创建临时建筑: {0} 在位置 ({1}, {2}) 偏移量 ({3:F3}, {4:F3})", quickPlaceBuildingId, cell.x, cell.y, offset.x, offset.y);
    InputControlEvent->PostEvent(InputControlEventName::QuickPlaceCreated, copy);
}

bool InputControlModule::CanCreateMoreQuickPlaceBuildings() const {
    // Stored buildings are used up first. With 3 stored and 2 copies placed the result is -1, and
    // the next one is allowed. With 3 placed it is 0, and the next one must fit under the limit: 4
    // owned of 5 passes, 5 of 5 does not. A limit of -1 lets all through.
    const int stored = PlayerModule->GetStorageBuildingObjectCount(quickPlaceBuildingId),
              bought = GetQuickPlaceTempBuildingCount() - stored;
    const int most = GetMaxUnlockCount(quickPlaceBuildingId);
    return bought < 0 || most == -1 || PlayerModule->GetBuildingObjectCount(quickPlaceBuildingId) + bought < most;
}
int InputControlModule::GetMaxUnlockCount(const string& buildingId) const { return BuildingOffer::Of(buildingId).allowance; }

bool InputControlModule::ConfirmQuickPlaceBuildings() {
    // Having nothing to place counts as confirmed, but no event is posted.
    if (quickPlaceTempBuildings.IsEmpty()) return true;
    return BuildingGroup(quickPlaceTempBuildings).PutUp({this, [this] {
        // This runs only when PutUp calls back; until then the copies and the tips stay as they
        // are.
        const int count = std::exchange(quickPlaceTempBuildings, {}).Count();
        CloseQuickPlaceTips();
        isCreateMode = false;
        SetQuickPlaceBuildingId("");
        InputControlEvent->PostEvent(InputControlEventName::QuickPlaceConfirm);
        Log("确认放置 {0} 个建筑", count);
    }});
}
void InputControlModule::CancelQuickPlaceBuildings() {
    if (quickPlaceTempBuildings.IsEmpty()) return;
    CloseQuickPlaceTips();
    for (auto& copy : std::exchange(quickPlaceTempBuildings, {}))
        if (copy) {
            copy->SetActiveOutline(false);
            copy->entity->SetActive(false);    // another finger may tap there in this frame
            copy->entity->Destroy();
        }
    InputControlEvent->PostEvent(InputControlEventName::QuickPlaceCancel);
    Log("取消快速放置，清除了所有临时建筑");
}
void InputControlModule::CloseQuickPlaceTips() {
    // Both kinds of stroke start afresh after this: recycling has no last position, and the next
    // placing step takes its own point as its start.
    lastQuickRecyclePosition = {};
    isShowQuickPlaceTips = false;
    if (quickPlacePickUpData) BuildingPickUpTipsControl::Instance()->ShowPickUpTips(quickPlacePickUpData, false);
}

// ---- taking away

Ref<CellObject> InputControlModule::GetCellObjectAtPosition(Vector3 worldPoint) const {
    // The world point is projected onto the screen and tested there. Only the first unit found
    // counts, so if that is no building the answer is null, whatever else was hit.
    const auto units = TumbroSceneInput::CheckCellObjectInput(Vector2(CameraModule->WorldToScreenPoint(worldPoint)));
    return units.IsEmpty() || units[0]->OptionalUnitType() != OptionalUnitType::Building ? nullptr : units[0]->CellObjectSelf();
}

/// A house that is being built stays where it is.
static bool MayGo(const CellObject& object) {
    const string uid = object.GetUId();
    return ModuleControl::PlayerModule->IsBuildingComplete(uid) || ModuleControl::PlayerModule->IsBuildingTimeEnd(uid);
}

/// A quick finger leaves nothing out: all along the way since the last step is looked at.
void InputControlModule::TryQuickRecycle(Vector3 worldPoint) {
    if (!IsQuickRecycleMode()) return;
    // Without a last position the way is 0, so the loop is skipped and the empty position is never
    // read. With cells 1 wide, a way of 2 is looked at after 0.5, 1 and 1.5, and then at its end.
    const float way = lastQuickRecyclePosition ? glm::distance(*lastQuickRecyclePosition, worldPoint) : 0,
                step = SceneBuildModule->cellSize.x / 2;
    for (float done = step; done < way; done += step)
        CheckQuickRecycle(glm::mix(*lastQuickRecyclePosition, worldPoint, done / way));
    CheckQuickRecycle(worldPoint);
    lastQuickRecyclePosition = worldPoint;
}
void InputControlModule::CheckQuickRecycle(Vector3 worldPoint) {
    const auto object = GetCellObjectAtPosition(worldPoint);
    if (!object || object->buildingType != BuildingType::SceneObject || !object->IsCanPickUp() || object->HasObstacleObject())
        return;
    if (!MayGo(*object)) return Log("建筑施工中，无法收纳: {0}", object->buildingObjectId);
    AddQuickRecycleBuilding(object);
}
void InputControlModule::AddQuickRecycleBuilding(const Ref<CellObject>& object) {
    // An object that was entered twice would have its hidden state recorded as the original one,
    // and cancelling would leave it hidden.
    if (!IsQuickRecycleMode() || quickRecycleTempBuildings.Contains(object)) return;
    originalBuildingVisibility[object] = object->entity->IsActive();
    object->entity->SetActive(false);
    quickRecycleTempBuildings.Add(object);
    Log("添加建筑到快速收纳列表: {0}", object->buildingObjectId);
}
void InputControlModule::ShowAgain(const Ref<CellObject>& object) {
    if (object) object->entity->SetActive(originalBuildingVisibility.Get(object, true));
}

bool InputControlModule::ConfirmQuickRecycleBuildings() {
    // A copy, because the member list is cleared before the count is logged.
    const auto marked = quickRecycleTempBuildings;
    if (marked.IsEmpty()) return true;
    for (auto& object : marked)
        if (object) {
            // The state is asked again, as it may have changed since the building was marked. One
            // that may not go is shown again and stays.
            if (MayGo(*object)) RecycleBuildingInternal(object);
            else ShowAgain(object);
        }
    ClearQuickRecycleCache();
    InputControlEvent->PostEvent(InputControlEventName::QuickRecycleConfirm);
    Log("批量收纳完成，处理了 {0} 个建筑", marked.Count());
    IsQuickRecycleMode(false);
    // Saved once after the whole batch, not for each building.
    SceneBuildModule->SaveSceneBuildData();
    SaveWhatStands();
    return true;
}
void InputControlModule::RecycleBuildingInternal(const Ref<CellObject>& object) {
    // It has been hidden since it was marked, so it is switched on again before it is handed over.
    object->entity->SetActive(true);
    SceneBuildModule->RecycleCellObject(object, true);
    SceneBuildModule->UpdateGroundByCellObject(object, false);
}
void InputControlModule::CancelQuickRecycleBuildings() {
    // With the mode on, an empty list still goes through, so that the mode is ended.
    if (quickRecycleTempBuildings.IsEmpty() && !IsQuickRecycleMode()) return;
    for (auto& object : quickRecycleTempBuildings) ShowAgain(object);
    // Cleared only after the loop, since ShowAgain reads the visibility stored here.
    ClearQuickRecycleCache();
    InputControlEvent->PostEvent(InputControlEventName::QuickRecycleCancel);
    if (IsQuickRecycleMode()) IsQuickRecycleMode(false);
    Log("取消快速收纳，恢复所有建筑显示");
}
void InputControlModule::ClearQuickRecycleCache() {
    quickRecycleTempBuildings.Clear();
    originalBuildingVisibility.Clear();
}
