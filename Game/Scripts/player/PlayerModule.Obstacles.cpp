/*
 * Clears ruins from the town: a timer runs, then the ruin goes and what it hid takes its place.
 * The start time lies in SLGDiskData by uid, and the time left is worked out from the order clock.
 * RemoveObstacle starts a routine that spreads the work over several frames, yet ends the ruin and
 * pays the rewards in one step. removingObstacles keeps a ruin from being removed twice at once.
 * The last methods put ruins back.
 */
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "flow/BehaviorActionModule.h"
#include "frame/DriverManager.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "production/SLGDiskData.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TimeModule.h"
#include "scene/CameraModule.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TipsModule.h"

static Ref<CellObject> Ruin(const string& uid) {
    return ModuleControl::SceneBuildModule->GetCellObjectByUId(uid, BuildingType::ObstacleObject);
}

/// Also the cells that it covers only in part.
static List<Point2D> Footprint(Point2D corner, Vector2 size) {
    List<Point2D> cells;
    // A size of 2.5 by 1 gives x = 0, 1, 2 and y = 0, so three cells; a size of zero gives none.
    for (int x = 0; float(x) < size.x; ++x)
        for (int y = 0; float(y) < size.y; ++y) cells.Add(corner + Point2D{x, y});
    return cells;
}

// ---- the time it takes

bool PlayerModule::IsCleanningObstacle(const string& uid) const {
    return !SceneBuildModule->IsFriendMode() && SLGDiskData()->IsCleanningObstacle(uid);
}
double PlayerModule::GetStartCleanObstacleTime(const string& uid) const { return SLGDiskData()->GetStartCleanObstacleTime(uid); }
void PlayerModule::SetStartCleanObstacleTime(const string& uid, double start) {
    SLGDiskData()->InitStartCleanObstacleTime(uid, start);
}
double PlayerModule::GetCleanObstacleTimeMax(const string& uid) const {
    // The table is keyed by the ruin's own uid, not by a building id, and must have a row for it.
    return double(BuildingObject_CleanObstacleCfg::Instance()->GetData(uid)->CleanTime);
}
double PlayerModule::GetCleanObstacleTimeMaxWithBuff(const string& uid) const {
    return double(BuffModule->GetBuffValueByType(BuffType::Accelerate_Obstacle, float(GetCleanObstacleTimeMax(uid))));
}
float PlayerModule::GetCleanObstacleTimeRemain(const string& uid) const {
    // Reckoned like the time for buildings: begun at 500 with 120 to go at speed 1, at 560 there
    // is 60 left, and at 640 it is -20. Zero or less means finished.
    return float(GetStartCleanObstacleTime(uid) + GetCleanObstacleTimeMaxWithBuff(uid) / double(TimeModule->GetOrderSpeed()) -
                 TimeModule->GetOrderTime());
}
bool PlayerModule::IsCleanObstacleTimeEnd(const string& uid) const {
    // Asks first whether cleaning is under way, since the time left means nothing without a start.
    return IsCleanningObstacle(uid) && GetCleanObstacleTimeRemain(uid) <= 0;
}
bool PlayerModule::IsCleanObstacleComplete(const string& uid) const {
    // In friend mode every ruin counts as done, whatever the player's own timers say.
    return SceneBuildModule->IsFriendMode() || IsCleanObstacleTimeEnd(uid);
}
void PlayerModule::JumpCleanObstacleRemainTime(const string& uid) {
    // Moves the start back by the full duration, so at speed 1 the time left becomes the old start
    // minus now, which is zero or less.
    SetStartCleanObstacleTime(uid, GetStartCleanObstacleTime(uid) - GetCleanObstacleTimeMaxWithBuff(uid));
    PlayerEvent->PostEvent(PlayerEventName::JumpBuildRemainTime, uid);
}
void PlayerModule::JumpAllCleanObstacleRemainTime() {
    for (auto& uid : GetStartCleanObstacleTimeList()) JumpCleanObstacleRemainTime(uid);
}
List<string> PlayerModule::GetStartCleanObstacleTimeList() const {
    constexpr size_t prefix = string_view(::SLGDiskData::CleanObstacleKey).size();
    // The stored keys are the uid behind a fixed prefix. Cutting off its length gives uids that
    // the other methods accept.
    return SLGDiskData()->GetStartCleanObstacleTimeList().Select([](auto& key) { return key.substr(prefix); });
}
int PlayerModule::GetRemoveObstacleIndex() const { return PlayerDiskData()->GetRemoveObstacleIndex(); }

void PlayerModule::StartRemoveObstacle(const string& uid) {
    // The ruin has to stand in the scene, as it is used without a check.
    auto ruin = Ruin(uid);
    ruin->SetToObstacleConstructionSite();
    SetStartCleanObstacleTime(uid, TimeModule->GetOrderTime());
    SceneBuildModule->AddRemovingObstacle(uid);
    SceneBuildModule->ClearCleanObstacleCache();    // the next one is another from now on
}

// ---- it goes, a step in each frame

void PlayerModule::RemoveObstacle(const string& uid) {
    // Entered before the routine starts, so a second call in the same frame is turned away, too.
    if (!removingObstacles.insert(uid).second) return LogWarning("障碍物 {0} 正在清除中，请勿重复操作", uid);
    DriverManager::Instance()->StartOneRoutine(RemoveObstacleAsync(uid));
}

// The uid is taken by value because the routine lives on after the call that started it.
Routine PlayerModule::RemoveObstacleAsync(string uid) {
    struct Busy {    // until the routine ends, however it does
        ~Busy() { uids.erase(uid); }
        std::set<string>& uids;
        string uid;
    } busy{removingObstacles, uid};

    const auto ruin = Ruin(uid);
    const Vector2 corner(float(ruin->X()), float(ruin->Y())), size = ruin -> Size();
    // Position, size and cells are taken now: EndObstacle recycles the ruin, while the cells are
    // needed after it.
    const auto cells = Footprint(ruin->Point(), size);
    List<Ref<CellObject>> buildings;
    for (auto& cell : cells)
        for (auto& object : SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetICellObjectsByPoint(cell)) {
            // A building belongs to the ruin if its centre lies within, the far edge excluded.
            // With a ruin at (10, 10) of size 4 by 4, a 2 by 2 building at (12, 12) has its centre
            // at (3, 3) and counts; at (13, 12) it is at (4, 3) and does not, though it covers a
            // cell of the ruin.
            const Vector2 centre = Vector2(float(object->X()), float(object->Y())) + object->Size() / 2.0f - corner;
            const bool isInside = centre.x >= 0 && centre.y >= 0 && centre.x < size.x && centre.y < size.y;
            if (auto building = As<CellObject>(object); building && isInside && object->Size().x > 0 && object->Size().y > 0)
                buildings.AddOnce(building);
        }
    co_await NextFrame();

    int replaced = 0;
    for (auto& building : buildings) {
        const string successor = building ? building->ConfigData()->ObstacleAutoToBuilding : string();
        // Buildings without a successor stay as they are. Neither they nor failed replacements are
        // counted or cost a frame.
        if (successor.empty() || !SceneBuildModule->ReplaceBuildingObject(building, successor, "", false, true)) continue;
        ++replaced;
        co_await NextFrame();
    }

    // No frame passes between the ground and the end of the ruin, so nobody sees one without the
    // other.
    ReplaceGround(cells);
    EndObstacle(ruin);
    co_await NextFrame();

    std::unordered_set<Point2D> around;
    for (auto& cell : cells)
        for (int x = -1; x <= 1; ++x)
            for (int y = -1; y <= 1; ++y) around.insert(cell + Point2D{x, y});
    if (!around.empty()) SceneBuildModule->GroundMap()->UpdateGroundByPointBatch(around);
    co_await NextFrame();

    CheckActionList::AddAction(
        CheckActionKey::TaskList, {nullptr, [](CheckActionEnd end) { BehaviorActionModule::Instance()->WaitDelay(1, end); }});
    GameStatisticsModule->AddNumber(GameStatisticsKey::CleanObstacle, 1);
    if (replaced > 0) TaskModule->TriggerTaskEvent(TaskEventType::Build, {"", int(EventActionType::Start)});
    TaskModule->TriggerTaskEvent(TaskEventType::CleanObstacle, {});
    PlayerEvent->PostEvent(PlayerEventName::RemoveObstacle, uid);
}

/// What lies under a ruin becomes what it hid.
void PlayerModule::ReplaceGround(const List<Point2D>& cells) {
    auto ground = SceneBuildModule->GroundMap();
    for (auto& cell : cells)
        for (auto& layer : List(ground->GetBlendGroundDatas(cell)))
            if (const string successor = BuildingObjectSceneInfoCfg::Instance()->GetData(layer->groundId)->ObstacleAutoToBuilding;
                !successor.empty())
                ground->ReplaceGroundObject(cell, successor, false);
}

/// All that outlasts a restart, at once: the ruin is gone, counted and paid for.
void PlayerModule::EndObstacle(const Ref<CellObject>& ruin) {
    // Read before the ruin is recycled; the timer, the rewards and their source all need it.
    const string uid = ruin->GetUId();
    InputControlModule->RecyclePickUpBuilding(ruin, true);
    PlayerDiskData()->AddRemoveObstacleIndex();
    SLGDiskData()->RemoveCleanObstacle(uid);
    const auto rewards = BuildingObject_CleanObstacleCfg::Instance()->GetData(uid)->Rewards;
    ItemModule->AddItem(rewards, CurrencySourceType::ActivityReward, uid);
    const Vector3 place(CameraModule->WorldToScreenPoint(ruin->entity->Position()));
    for (auto& item : rewards) TipsModule->ShowGetItemTips(item, place);
}

// ---- back again, for developers

void PlayerModule::RestoreObstacleGroundTiles(const string& uid, bool postEvent) {
    const auto saved = SceneBuildModule->GetStaticCellObjectSaveData(uid);
    const auto info = SceneObstacleConfig::Instance()->GetObstacleInfo(uid);
    // Goes on if nothing is saved for the ruin or if it is saved as recovered; a ruin saved
    // otherwise is left alone.
    if (!info || (saved && !saved->isRecovery)) return;
    const auto cells = Footprint(info->position, info->size);
    for (auto& object : SceneBuildModule->GetCellObjectsByPoints(BuildingType::SceneObject, cells))
        SceneBuildModule->RecycleCellObject(object, false);
    auto ground = SceneBuildModule->GroundMap();
    std::unordered_set<Point2D> changed;
    for (auto& cell : cells)
        for (int i = ground->GetBlendGroundDatas(cell).Count(); i > 0; --i) {
            ground->ReplaceGroundObject(cell, GroundId::Default_Obstacle, false);
            changed.insert(cell);
        }
    if (changed.empty()) return;
    // The cached ground data must go before the update, which would otherwise draw from the old
    // layers.
    for (auto& cell : changed) ground->ClearBlendGroundDataCache(cell);
    ground->UpdateGroundByPointBatch(changed);
    if (saved) {
        // The fresh record takes over only the position, so nothing else of the removal remains in
        // it. The timer and the list of ruins being removed are cleared to match.
        auto standing = New<StaticCellObjectSaveData>();
        standing->point = saved->point;
        SceneBuildModule->SetStaticCellObjectSaveData(uid, standing);
        SLGDiskData()->ResetCleanObstacleTime(uid);
        SceneBuildModule->RemoveRemovingObstacle(uid);
    }
    if (postEvent) SceneBuildModule->SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
}
void PlayerModule::RestoreObstacleGroundTileses(const List<string>& uids) {
    // The single restores stay silent, so a long list causes one event at the end instead of one
    // for each ruin.
    for (auto& uid : uids) RestoreObstacleGroundTiles(uid, false);
    SceneBuildModule->SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
}
