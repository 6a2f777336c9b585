/*
 * Carries a friend from waking to destruction and keeps him on free ground. OnAwake sets him up
 * through Init and registers him with UnitModule, OnStart links the events, and OnDestroy undoes
 * both links and registration; without a ready Visitor these parts are skipped. Update and
 * OnEnable call MakeRoom, which asks HasRoom about the present place and takes another from
 * FindRoom if need be. Places are judged by the navigation ground and by the building grid, since
 * the two don't change at the same moment.
 */
#include "units/SceneUnit.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "navigation/Navigation.h"
#include "production/WishModule.h"
#include "progress/TimeModule.h"
#include "scene/EveningPartyModule.h"
#include "tasks/TaskModule.h"
#include "town/grid/CellLayout.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "units/TumbroRole.h"
#include "units/UnitModule.h"
#include "units/ai/AIDirectorTree.h"
#include "util/ListEx.h"

DESCRIBE(SceneUnit, BaseSceneUnit, sceneUnitId, isReloadAnima, isLoadAI, (moveTarget), (goal), notToGoal, (meetCheckPos),
    layerMask, (showActiveObj), (childGroupParent), startFaceDir);
DESCRIBE(TumbroRole, SceneUnit);

// ---- his days

void SceneUnit::OnAwake() {
    BaseSceneUnit::OnAwake();
    entity->layer = Scene::LayerOf("SceneUnit");
    if (!Visitor::IsReady()) return;
    Init(true);
    UnitModule->AddUnit(this);
}

/// He hears these also while he is hidden.
template <class F> static void ForEachEvent(SceneUnit& unit, F link) {
    using M = ModuleControl;
    // Listeners are added and removed through this one list, so the two can't drift apart. The id
    // is itself the name of an event; it must be the same at OnStart and OnDestroy, or the removal
    // asks for another event.
    if (!unit.sceneUnitId.empty()) link(M::TimeModule->TimeEvent, Event<>(unit.sceneUnitId.c_str()), &SceneUnit::ResetClickCount);
    link(M::EveningPartyModule->EveningPartyEvent, EveningPartyEventName::OnChangeRestState, &SceneUnit::UnProhibitInteraction);
    link(M::TaskModule->TaskEvent, TaskEventName::StartTaskEvent, &SceneUnit::OnTaskChanged);
    link(M::TaskModule->TaskEvent, TaskEventName::MarkCompleteTaskEvent, &SceneUnit::OnTaskChanged);
    link(M::UnitModule->UnitEvent, UnitEventName::UnlockUnitCheckChanged, &SceneUnit::UnlockUnitCheckChanged);
    link(M::WishModule->WishEventCenter, WishEventName::RemoveWishWait, &SceneUnit::CheckBehavior);
    link(M::SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::InitingCellObjectEnd, &SceneUnit::CheckBehavior);
}
void SceneUnit::OnStart() {
    BaseSceneUnit::OnStart();
    if (!Visitor::IsReady()) return;
    isCanCheckIsMeet = !PlayModule->IsPlayCGMode();
    ForEachEvent(*this, [this](auto& center, auto event, auto method) { center->AddListener(event, {Weak(this), method}); });
    CheckBehavior();
}
void SceneUnit::Update() {
    // The version is stored as it is compared, so each change of the ground is answered once and
    // not in every frame.
    if (std::exchange(knownWays, Navigation::Version()) != Navigation::Version()) MakeRoom();
    if (isCanCheckIsMeet) CheckIsMeet();
}
void SceneUnit::OnEnable() {
    BaseSceneUnit::OnEnable();
    animCtl->CheckRegister();
    MakeRoom();    // the player may have built meanwhile
    if (!aiDirectorTree) return;
    // Which tree applies is settled first, so that CheckRun doesn't set off an outdated one.
    CheckBehavior();
    aiDirectorTree->CheckIsCanRun();
    aiDirectorTree->CheckRun();
}
void SceneUnit::OnDisable() {
    BaseSceneUnit::OnDisable();
    if (aiDirectorTree) aiDirectorTree->CheckIsCanRun();
}
void SceneUnit::OnDestroy() {
    BaseSceneUnit::OnDestroy();
    if (!Visitor::IsReady()) return;
    ForEachEvent(*this, [this](auto& center, auto event, auto method) { center->RemoveListener(event, {Weak(this), method}); });
    UnitModule->RemoveUnit(this);
}

// ---- who he is

Ref<SceneUnitVO> SceneUnit::SceneUnitVO() const {
    // HasData is asked first, so an unknown id gives null, and callers have to test for that.
    return SceneUnitCfg::Instance()->HasData(sceneUnitId) ? SceneUnitCfg::Instance()->GetData(sceneUnitId) : nullptr;
}
bool SceneUnit::HasChildGroup() const {
    auto row = SceneUnitVO();
    return row && !row->ChildGroup.IsEmpty();
}

void SceneUnit::Init(bool isCheckOverride) {
    if (sceneUnitId.empty()) return;
    if (auto idObject = GetComponent<SceneUnitIDObject>()) idObject->SetId(sceneUnitId);
    const bool isGroup = HasChildGroup();
    if (showActiveObj) showActiveObj->SetActive(!isGroup);
    // Taken while it is still 0: a second Init would otherwise read the speed that
    // SetSceneUnitMoveSpeed has already overridden, and the original would be lost.
    if (Agent() && !initAgentMoveSpeed) initAgentMoveSpeed = Agent()->speed;
    SetSceneUnitMoveSpeed();    // before he sets out
    if (isGroup) InitChildGroup();
    else {
        CheckReloadAnimation();
        if (isLoadAI) LoadBehavior(isCheckOverride);
    }
}
/// Its friends stand in a slanting line.
void SceneUnit::InitChildGroup() {
    // Members that are gone are dropped first; if one is left, none is made, so a group isn't
    // refilled until all have gone.
    childUnits.RemoveWhere([](auto& unit) { return !unit; });
    if (!childUnits.IsEmpty()) return;    // a group is set up more than once
    Vector3 place = Position();
    for (auto& memberId : SceneUnitVO()->ChildGroup) {
        if (auto member = UnitModule->CreateSceneUnit(
                memberId, childGroupParent ? childGroupParent : Ref<Entity>(entity), place, false, true))
            childUnits.Add(member);
        // Starting at 5, 0, 5 the third member stands at 7, 0, 3. The step is taken even where no
        // member came into being, which leaves a gap.
        place += Vector3(1, 0, -1);
    }
}
void SceneUnit::SetSceneUnitMoveSpeed() {
    auto row = SceneUnitVO();
    if (!row || !Agent()) return;
    const float own = row->OverrideAIData ? SceneUnitAICfg::Instance()->GetSceneUnitSpeed(sceneUnitId) : -1;
    // A negative speed means that he has none of his own, and the one remembered by Init returns.
    Agent()->speed = own < 0 ? initAgentMoveSpeed : own;
}

/// While new friends introduce themselves, the others make way.
void SceneUnit::UnlockUnitCheckChanged() {
    if (!UnitModule->IsUnlockNPCCheck()) return entity->SetActive(LastIsShowing);
    LastIsShowing = entity->IsActive();
    entity->SetActive(LastIsShowing && UnitModule->HasUnlcokingUnitActive(sceneUnitId));
}

// ---- where he stands

/// Several may wait there: who comes later stands a step further from the board.
Vector3 SceneUnit::BesideOthers(Vector3 place, float step) const {
    static constexpr float Near = 0.6f;
    const auto isTaken = [&] {
        return UnitModule->SceneUnits.Any([&](auto& other) {
            return other.Get() != this && other->entity->IsActiveInScene() && glm::distance(other->Position(), place) < Near;
        });
    };
    // The caller's step of 1.6 is more than Near, so one step clears whoever stands here. After
    // four steps the place is taken untested, so the search also ends in a crowd.
    for (int i = 0; i < 4 && isTaken(); ++i) place += Vector3(step, 0, 0);
    return place;
}
void SceneUnit::CheckToWishlistPoint() {
    auto point = UnitModule->GetIdObject<IDObject>(ActionPointId::P_CellObject_WishlistPoint);
    if (!point) {
        Log("没有找到心愿栏的点");
        point = UnitModule->GetIdObject<IDObject>(ActionPointId::P_StartPoint);
    }
    if (!point) return LogError("没有找到心愿栏的点 {0}", sceneUnitId);
    const auto boards = SceneBuildModule->GetCellObjects(BuildingObjectId::WishBoard);
    // With an unflipped board he looks towards greater x and later comers queue towards smaller x.
    // A flipped one reverses both.
    const float toBoard = !boards.IsEmpty() && boards[0]->GetFlip() ? -1 : 1;
    SetPosition(BesideOthers(point->entity->Position(), -1.6f * toBoard), false);
    if (boards.IsEmpty()) return Log("心愿栏收起来了 {0}", sceneUnitId);
    LookToPoint(Position() + Vector3(toBoard, 0, 0));
}
void SceneUnit::SetAutoMovePoint() {
    const auto free = SceneBuildModule->GetCanPoints(Position(), -1);
    if (free.IsEmpty()) return;
    const Point2D cell = ListEx::GetRandom(free);
    SetOnRoad(false, {});
    // Half a cell is added to reach the middle: cell 3, 4 gives 3.5, 4.5. The call does nothing
    // while isCanInvokeAIFlash is false.
    OnAIFlashTo(
        SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetWorldPosition(float(cell.x) + 0.5f, float(cell.y) + 0.5f),
        {});
}

static bool IsBuiltUp(Vector3 place) {
    const auto layout = ModuleControl::SceneBuildModule->GetCellLayout(BuildingType::SceneObject);
    if (!layout) return false;
    const Vector3 cell = layout->WorldPositionToPoint(place);
    // Rounded down, since a plain cast would turn -0.3 into 0 and put a place outside the edge
    // into the first cell.
    const int x = int(std::floor(cell.x)), y = int(std::floor(cell.y));
    if (!layout->IsMapOut(x, y) && !layout->IsBuilding(x, y) && !layout->IsObstacle(x, y)) return false;
    return !layout->GetCellObjectsByPoint({x, y}).Any(
        [](auto& object) { return object->Size().x < 1; });    // there is room beside a fence
}
bool SceneUnit::IsAstray() const { return IsBuiltUp(Position()); }
/// The ground that friends walk on follows a new house only after a moment, the map knows it at once.
static bool HasRoom(const SceneUnit& unit, Vector3 place) {
    static constexpr float ElbowRoom = 1.6f;
    // Friends on the move don't count as being in the way, and neither do hidden ones.
    return unit.IsReachable(place) && !IsBuiltUp(place) && !ModuleControl::UnitModule->SceneUnits.Any([&](auto& other) {
        return other && other.pointer != &unit && other->IsActiveAndEnabled() && !other->IsMoving() &&
               glm::distance(other->Position(), place) < ElbowRoom;
    });
}
Vector3 SceneUnit::FindRoom() const {
    static constexpr int Directions = 8, Rings = 10;
    const Vector3 here = Position();
    if (HasRoom(*this, here)) return here;
    const auto start = Navigation::Sample(here, Rings);
    // Rings lie 1 apart with eight places at 45 degrees on each, so the nearest ring with room
    // wins. Ring 0 is the start itself, eight times the same.
    for (int ring = 0; start && ring <= Rings; ++ring)
        for (int i = 0; i < Directions; ++i) {
            const float angle = glm::two_pi<float>() * float(i) / Directions;
            const Vector3 place = *start + Vector3(std::cos(angle), 0, std::sin(angle)) * float(ring);
            if (HasRoom(*this, place)) return place;
        }
    // Nothing was found. This place may be taken or built up, which is why MakeRoom asks IsAstray
    // once more.
    return start.value_or(here);
}
void SceneUnit::MakeRoom() {
    const bool mayMove = CanAutoSetPosition() || IsAstray();    // whom a task keeps there stays, unless it is inside a house now
    // Those who are walking, busy or placed by somebody else are left alone.
    const bool isFree =
        Visitor::IsReady() && LivesHere() && !IsMoving() && !prohibitInteraction && mayMove && !PlayModule->IsPlayCGMode();
    if (!isFree || HasRoom(*this, Position())) return;
    SetPosition(FindRoom(), false);
    if (IsAstray()) SetPosition(SceneBuildModule->FindRandomWalkablePoint(20, Position()), false);    // nothing near is free
}

void TumbroRole::FadeTo(Vector3 place) {
    static constexpr float Duration = FadeDuration::Tumbro;
    const auto fade = [this](float from, float to) {
        SceneBuildLinkModule->SetLinkObjectFade(entity, Duration, from, to, animCtl->skAnim);
    };
    // He fades out during the first Duration, is moved at its end while unseen, and fades in from
    // 3 to 4 Durations. The lambda holds this, so the delay that calls it later carries Weak(this)
    // as well.
    fade(1, 0);
    ::BehaviorActionModule::Instance()->WaitDelay(Duration, {Weak(this), [this, place] { SetPosition(place, true); }});
    ::BehaviorActionModule::Instance()->WaitDelay(3 * Duration, {Weak(this), [fade] { fade(0, 1); }});
}
