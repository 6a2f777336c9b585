/*
 * Puts down the building in the player's hand, takes payment if it has to be bought, and then
 * offers the next one of its kind. CheckPickUpBuildingMoveEnd chooses between placing a free
 * piece, asking for materials and paying coins; purchases end in SetBuildingMoveEnd. After saving,
 * both ways can reach CheckPlaceForContinuousMode, which looks for a free place along the line of
 * the last placements. That line comes from continuousPlaceHistoryRealPos, which holds up to three
 * places and is cleared when a series finds no more pieces or no room.
 */
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "scene/EveningPartyModule.h"
#include "scene/TumbroSceneInput.h"
#include "tasks/TaskModule.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingOffer.h"
#include "town/grid/CellLayout.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"
#include "views/LevelSceneView.h"

/// Two taps within it are one: the next piece lies in the hand before the finger is up.
constexpr float SecondTap = 0.4f;

void InputControlModule::CheckPickUpBuildingMoveEnd() {
    if (!HasPickUpCellObject()) return;
    // After a placement at 10.0 seconds, a tap at 10.3 is ignored and one at 10.5 counts.
    if (isCreateMode && Frame::unscaledTime - placedAt < SecondTap) return;    // meant for the one before
    const auto object = pickUpCellObjects[0];
    const string id = object->buildingObjectId;
    const Point2D point = object->Point();
    Log("[建筑放置] 开始检查放置, buildingId={0}, 坐标=({1},{2})", id, point.x, point.y);
    if (!PlayerModule->IsNeedBuyBuildingObject(id)) {
        Log("[建筑放置] 不需要购买，直接放置当前建筑");
        placedAt = Frame::unscaledTime;
        // Read before the move ends, so that the search for the next place starts from the
        // footprint as it was put down.
        const Vector2 size = object->Size(), offset = object->Offset();
        PickUpBuildingMoveEnd();
        // Has to come before the next piece is picked up, because SaveWhatStands does nothing
        // while one is in the hand.
        SaveWhatStands();
        return CheckPlaceForContinuousMode(size, point, id, "", offset);
    }
    if (!BuildingObject_DataCfg::Instance()->HasData(id)) {
        LogError("[建筑放置] 建筑配置不存在: {0}，请配置BuildingObject_Data表", id);
        // Without a configuration row there is no price, so the piece is placed unpaid.
        return SetBuildingMoveEnd(id, point, object);
    }
    const auto row = BuildingObject_DataCfg::Instance()->GetData(id);
    // Returns without cancelling, so the piece stays in the hand. Reaching the allowance below
    // cancels the pick-up instead.
    if (EveningPartyModule->GetIsInRestState()) return TopMiddleMessage::Show("河狸下班啦，请在帐篷休息至白天~");
    if (const auto offer = BuildingOffer::Of(id);
        GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsRuntimeMode && !offer.MayGetMore()) {
        TopMiddleMessage::Show(Format(Localized("{0}最多只能放置{1}个"), object->ConfigData()->BuildingName, offer.allowance));
        return CancelPickUpBuilding();
    }
    const auto price = ItemCount::Of(ItemId::Coin, row->NeedItem);
    // Materials and coins are asked for together in one window, and the building is placed only
    // from its callback.
    if (!row->CompleteNeedItem.IsEmpty()) {
        auto items = row->CompleteNeedItem;
        items.Add(price);
        return BuildingOffer::AskForMaterials(items, {this, [this, id, object] {
            Log("[建筑放置] 确认购买，放置建筑");
            // Takes the object's present point, not the one read above, since the answer comes
            // later and the object may have been moved by then.
            SetBuildingMoveEnd(id, object->Point(), object);
        }});
    }
    // A failed payment leaves the piece in the hand, so the player can try again.
    if (!ItemModule->Pay({price}, {}, CurrencyConsumptionType::BuyDecoration, id))
        return Log("[建筑放置] 资源不足，显示需求窗口");
    Log("[建筑放置] 购买成功，放置建筑");
    SetBuildingMoveEnd(id, point, object);
}

void InputControlModule::SetBuildingMoveEnd(const string& buildingObjectId, Point2D ownerPoint, const Ref<CellObject>& object) {
    placedAt = Frame::unscaledTime;
    const Vector2 size = object->Size(), offset = object->Offset();
    PickUpBuildingMoveEnd();
    TriggerBuildingSuccess(buildingObjectId);
    // The save must stand between these calls: BuyEndCheck may leave building mode or pick up the
    // next piece, and either would make SaveWhatStands skip.
    SaveWhatStands();
    BuyEndCheck(buildingObjectId, ownerPoint, size, offset);
}

/// What is paid stands and is stored, whenever the game ends: in building mode the usual saves wait.
void InputControlModule::SaveWhatStands() {
    if (isBuildingMode && !HasPickUpCellObject()) NetModule->UploadPlayerSaveData(true);
}

// Reports the building twice, by its id and by its tag with a count of 1, so tasks of both kinds
// advance. The branch for pieces that need no purchase doesn't call this.
void InputControlModule::TriggerBuildingSuccess(const string& buildingObjectId) {
    TaskModule->TriggerTaskEvent(TaskEventType::Build, {buildingObjectId, int(EventActionType::Start)});
    TaskModule->TriggerTaskEvent(
        TaskEventType::BuildByTag, {BuildingObjectSceneInfoCfg::Instance()->GetData(buildingObjectId)->BuildingTag, 1});
}

void InputControlModule::BuyEndCheck(const string& buildingObjectId, Point2D ownerPoint, Vector2 size, Vector2 offset) {
    if (!BuildingObject_DataCfg::Instance()->HasData(buildingObjectId)) return;
    // A building that takes time ends the series and leaves building mode; one that stands at once
    // leads on to the next.
    if (BuildingObject_DataCfg::Instance()->GetData(buildingObjectId)->NeedTime > 0) {
        Log("[建筑放置] 有建造时间，退出建造模式");
        isBuildingMode = false;
        LevelSceneView::Instance()->ExitBuildingMode();
    } else {
        Log("[建筑放置] 无建造时间，尝试连续放置");
        CheckPlaceForContinuousMode(size, ownerPoint, buildingObjectId, "", offset);
    }
}

// ---- the next one

void InputControlModule::CheckPlaceForContinuousMode(
    Vector2 size, Point2D ownerPoint, const string& buildingObjectId, string buildingUId, Vector2 offset) {
    if (!_isEditingFromBuildingList) return Log("[建筑放置] 从场景点击进入，不触发连续放置");
    if (!isBuildingMode) return;
    const int stored = PlayerModule->GetStorageBuildingObjectCount(buildingObjectId),
              canBuy = PlayerModule->GetCanBuyBuildingObjectCount(buildingObjectId);
    Log("[建筑放置] 仓库数量={0}, 可购买数量={1}", stored, canBuy);
    // A canBuy of -1 never ends the series. Otherwise 0 stored with 0 to buy stops it, while 2
    // stored with 0 to buy goes on.
    if (canBuy != -1 && stored == 0 && canBuy <= 0)
        return ClearContinuousPlaceHistory(), Log("[建筑放置] 没有可用建筑，结束连续放置");
    // Stored pieces go first, by their own UId. With none in store the UId stays empty.
    if (stored > 0 && buildingUId.empty()) {
        buildingUId = PlayerModule->GetStorageBuildingObjectUId(buildingObjectId);
        Log("[建筑放置] 从仓库获取建筑UID: {0}", buildingUId);
    }
    // Recorded before the search, so the direction already includes the step just made.
    RecordContinuousPlacePoint(ownerPoint, offset);
    const auto map = SceneBuildModule->GetMapSize();
    Point2D point;
    Vector2 place;
    // Searches as far as the longer side of the map, but at most 10 cells: a map of 30 by 20 gives
    // 10, one of 8 by 6 gives 8.
    if (!FindPointForContinuousMode(ownerPoint, offset, size, std::min(std::max(map.x, map.y), 10), point, place))
        return ClearContinuousPlaceHistory(), Log("[建筑放置] 找不到连续放置位置，结束");
    Log("[建筑放置] 找到连续放置位置: ({0},{1}), Offset={2}", point.x, point.y, place);
    isCreateMode = true;
    auto next = SceneBuildModule->CreateBuildingObjectAndPickUp(buildingObjectId, buildingUId);
    if (!next) {
        isCreateMode = false;    // else the next move that is cancelled would take a house away
        return;
    }
    // Point and offset together make the place, so both are set before the position is updated
    // from them.
    next->Point(point);
    next->Offset(place);
    next->UpdateToPosition();
    BuildingPickUpTipsControl::ShowPlace(next);
    FocusToObject(next, {}, true);
}

/// What stands on land goes on on land, what floats on water.
static bool IsOfOneGround(Point2D before, Vector2 place, Vector2 size) {
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    const bool isOnWater = layout->IsWater(before.x, before.y);
    // Half-cell steps catch a footprint that lies across two cells: width 1 from x 2.5 is sampled
    // at 2.5 and 3.0. A single sample on the other ground refuses the place.
    for (float y = place.y; y < place.y + size.y; y += 0.5f)
        for (float x = place.x; x < place.x + size.x; x += 0.5f)
            if (layout->IsWater(ToInt(x), ToInt(y)) != isOnWater) return false;
    return true;
}
// Tries one direction to its end before the next: ahead, both sides, then back. Without a known
// direction it takes the four axes, starting with positive x. Both sides of size must be above
// zero, because the shorter one is the step. If nothing fits, it returns false and the outputs
// hold the owner's own place.
bool InputControlModule::FindPointForContinuousMode(
    Point2D ownerPoint, Vector2 ownerOffset, Vector2 size, int checkLength, Point2D& point, Vector2& offset) {
    point = ownerPoint;
    offset = ownerOffset;
    const Vector2 origin = Vector2(float(ownerPoint.x), float(ownerPoint.y)) + ownerOffset;
    const float step = std::min(size.x, size.y);
    const Vector2 ahead = CalculateMainDirection();
    const List<Vector2> directions = ahead == Vector2(0) ? List<Vector2>{{1, 0}, {0, -1}, {-1, 0}, {0, 1}}
                                                         : List<Vector2>{ahead, {-ahead.y, ahead.x}, {ahead.y, -ahead.x}, -ahead};
    for (auto& direction : directions)
        for (float way = step; way <= float(checkLength); way += step / 2) {
            const Vector2 aim = origin + direction * way,
                          place(SceneBuildModule->CheckCellStepRound(aim.x), SceneBuildModule->CheckCellStepRound(aim.y));
            // Floor keeps the rest from 0 up to below 1, even left of zero: 6.5 becomes cell 6 and
            // rest 0.5, while -0.5 becomes cell -1 and rest 0.5.
            const Point2D cell{ToInt(std::floor(place.x)), ToInt(std::floor(place.y))};
            const Vector2 rest{place.x - float(cell.x), place.y - float(cell.y)};
            if (SceneBuildModule->IsMapOutOrObstacle(cell) ||
                !SceneBuildModule->IsCanPlaceBuilding(cell.x, cell.y, rest.x, rest.y, size.x, size.y) ||
                !IsOfOneGround(ownerPoint, place, size))
                continue;
            point = cell;
            offset = rest;
            return true;
        }
    return false;
}

void InputControlModule::RecordContinuousPlacePoint(Point2D point, Vector2 offset) {
    continuousPlaceHistoryRealPos.Add(Vector2(float(point.x), float(point.y)) + offset);
    // Three places give two steps, which is all CalculateMainDirection looks at.
    if (continuousPlaceHistoryRealPos.Count() > 3) continuousPlaceHistoryRealPos.RemoveAt(0);
}

// A step of no length yields zero, since normalizing it would divide by zero.
static Vector2 Unit(Vector2 way) { return glm::length(way) > 1e-5f ? glm::normalize(way) : Vector2(0); }
Vector2 InputControlModule::CalculateMainDirection() const {
    const auto& places = continuousPlaceHistoryRealPos;
    const int count = places.Count();
    if (count < 2) return Vector2(0);
    Vector2 way = places[count - 1] - places[count - 2];
    // Two steps less than 60 degrees apart are added to smooth the line; after a sharper turn only
    // the latest counts. From (0,0), (2,0) and (4,1) the sum is (4,1), which becomes straight
    // right, though the last step alone would have become a diagonal.
    if (count > 2)
        if (const Vector2 before = places[count - 2] - places[count - 3]; glm::dot(Unit(way), Unit(before)) > 0.5f)
            way = Unit(way + before);
    return NormalizeToCardinalDirection(way);
}
Vector2 InputControlModule::NormalizeToCardinalDirection(Vector2 direction) {
    if (glm::length(direction) < 0.01f) return Vector2(0);
    constexpr float Slant = 0.70710677f;
    static const Vector2 ways[] = {
        {-1, 0}, {-Slant, -Slant}, {0, -1}, {Slant, -Slant}, {1, 0}, {Slant, Slant}, {0, 1}, {-Slant, Slant}};
    // Adding 22.5 degrees centres each 45-degree sector on its direction, and adding 4 makes the
    // index non-negative. 90 degrees gives 2 + 4 = 6, which is (0, 1). 180 degrees gives 8, which
    // the remainder turns into 0, the same entry as for -180.
    return ways[(int(std::floor((glm::degrees(std::atan2(direction.y, direction.x)) + 22.5f) / 45)) + 4) % 8];
}
