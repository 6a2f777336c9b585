/*
 * Brings the view to a building, or opens the build list when none stands but one is stored or can
 * be bought. The version with an id picks the target and hands it to the version with an object,
 * which passes it to the scene input. On a friend's island jumps and the build list end in a
 * message, except for the ships; the focus methods do not ask about this. Without a scene input
 * the view does not move.
 */
#include "town/build/InputControlModule.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "frame/TestDebugLog.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"
#include "views/LevelSceneView.h"

/// A visitor may help at the boats. Whatever else he looks for, the host's is no use to him, and he builds none here.
static bool IsAbroad(const string& buildingId) {
    if (!ModuleControl::SceneBuildModule->IsFriendMode() || buildingId == BuildingObjectId::Ships) return false;
    TopMiddleMessage::Show("回到自己的岛上，就找得到。");
    return true;
}
bool InputControlModule::JumpToBuildingObject(const string& buildingObjectId, Action<> onJumpComplete, bool useScreenEffect) {
    // True means that the request is dealt with, not that a jump took place: here the visitor has
    // only seen the message, and onJumpComplete is not called.
    if (IsAbroad(buildingObjectId)) return true;
    const auto placed = SceneBuildModule->GetCellObjects(buildingObjectId);
    if (placed.IsEmpty()) {
        // With nothing in storage, a count of 0 returns false, while 3 or -1 opens the list.
        const int canBuy = PlayerModule->GetCanBuyBuildingObjectCount(buildingObjectId);
        if (PlayerModule->GetStorageBuildingObjectCount(buildingObjectId) < 1 && canBuy < 1 && canBuy != -1) return false;
        OpenBuildingUIList(buildingObjectId);
        return true;
    }
    auto target = placed[0];
    // This case goes in two stages: the focus first, and from its callback the jump that carries
    // onJumpComplete. Only the focus gets the caller's useScreenEffect.
    if (target->HasObstacleObject()) {    // it still lies under a ruin
        const auto ruins = GridSystem::Layout(BuildingType::ObstacleObject)->GetCellObjectsByPoint(target->Point());
        if (!ruins.IsEmpty()) target = ruins[0];
        // First the way there: it may still be closed, and the player shall see where
        FocusToObject(target, {this, [=, this] { JumpToBuildingObject(target, onJumpComplete, false); }}, useScreenEffect);
        return true;
    }
    JumpToBuildingObject(target, onJumpComplete, useScreenEffect);
    return true;
}

void InputControlModule::JumpToBuildingObject(const Ref<CellObject>& object, Action<> onJumpComplete, bool useScreenEffect) {
    if (IsAbroad(object->buildingObjectId)) return;
    if (auto input = TumbroSceneInput::Instance()) input->JumpToBuildingObject(object, true, onJumpComplete, useScreenEffect);
}

void InputControlModule::JumpToBuildingObjectByType(BuildingObjectType type) {
    auto object = SceneBuildModule->GetCellObjects().Find(
        [=](auto& known) { return known && known->ConfigData()->BuildingObjectType == type; });
    if (object) JumpToBuildingObject(object);
}

// The unlock rows matter only to a player who owns none of these buildings. If the first row asks
// for level 8, a player at level 5 gets the message, and one at level 8 goes on to the jump, which
// may still open the build list.
void InputControlModule::CheckJumpToBuildingObject(const string& buildingId) {
    if (PlayerModule->GetBuildingObjectCount(buildingId) <= 0) {
        const auto rows = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingId);
        if (rows.IsEmpty()) return TopMiddleMessage::Show("该功能暂未解锁");
        TestDebugLog::BuildingLog(
            [&] { return Format("needLevel: {0}{1}", rows[0]->GetUnlockNameLabel(), rows[0]->UnlockLevel); });
        if (PlayerModule->GetLevel() < rows[0]->UnlockLevel) {
            const string name = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingName;
            return TopMiddleMessage::Show(
                Format(Localized("该功能需小岛升至{0}级，且建造{1}后解锁"), rows[0]->UnlockLevel, name));
        }
    }
    JumpToBuildingObject(buildingId);
}

void InputControlModule::OpenBuildingUIList(const string& buildingId) {
    if (!IsAbroad(buildingId)) LevelSceneView::Instance()->OpenBuildingModeAndJumpTo(buildingId);
}

void InputControlModule::FocusToObject(const Ref<CellObject>& object, Action<> onComplete, bool useScreenEffect) {
    auto input = TumbroSceneInput::Instance();
    if (!input) return;
    input->FocusToObject(object,
        {this,
            [this, object, onComplete] {
        InputControlEvent->PostEvent(InputControlEventName::JumpToCellObject, object);
        onComplete();
    }},
        useScreenEffect);
}

// Listeners hear two events, as the version with an object posts JumpToCellObject before it runs
// this callback. The first building placed is returned at once, without waiting for the focus to
// end.
Ref<CellObject> InputControlModule::FocusToObject(const string& buildingObjectId, Action<> onComplete) {
    const auto placed = SceneBuildModule->GetCellObjects(buildingObjectId);
    if (placed.IsEmpty()) return nullptr;
    FocusToObject(placed[0], {this, [this, object = placed[0], onComplete] {
        InputControlEvent->PostEvent(InputControlEventName::FocusToCellObject, object);
        onComplete();
    }});
    return placed[0];
}

void InputControlModule::FocusToPoint(Vector3 worldPoint, bool useTween) {
    if (auto input = TumbroSceneInput::Instance()) input->FocusToPoint(worldPoint, useTween, {}, true);
}

// This works on the caller's own list, which is left sorted and without null entries. Distance
// along z weighs half as much again: 4 away in x scores 4, 3 away in z scores 4.5, so the first
// one wins.
Ref<CellObject> InputControlModule::GetNextCellObject(List<Ref<CellObject>>& objects, Vector3 position) {
    objects.RemoveWhere([](auto& object) { return !object; });
    objects.SortBy([&](auto& object) {    // where the player is already comes last
        const Vector3 way = object->entity->Position() - position;
        return glm::dot(way, way) < 1e-10f ? std::numeric_limits<float>::max() : std::abs(way.x) + 1.5f * std::abs(way.z);
    });
    return objects.IsEmpty() ? nullptr : objects[0];
}

void InputControlModule::ShowSceneArrowTips(Vector3 position, float showTipsTime) {
    auto data = New<SceneClickTipsData>();
    data->position = position;
    data->showTime = showTipsTime;
    InputControlEvent->PostEvent(InputControlEventName::SceneClickTips, data);
}
