/*
 * Decides what a tap on the town means and carries it out. CheckCellObject gathers what lies under
 * the finger, drops what can't be meant and ranks the rest; OnClick then offers the tap to an
 * animal, to a building, to what is in the hand, and last to the hero, who walks there.
 * ClickBuilding reports through the Click record what it has done, and OnClick reads from it which
 * of the later steps still apply. The ranked list and the index into it outlive the tap, so that
 * repeated taps go through a pile one by one.
 */
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "localization/LocalizationManager.h"
#include "modules/BaseModule.h"
#include "navigation/Navigation.h"
#include "physics/Physics.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/WishDiskData.h"
#include "production/WishModule.h"
#include "scene/CameraModule.h"
#include "scene/EffectModule.h"
#include "scene/TumbroSceneInput.h"
#include "scene/injects/BaseInject.h"
#include "social/FriendModule.h"
#include "tasks/TaskDiskData.h"
#include "tasks/TaskModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/Tweeners.h"
#include "ui/TopMiddleMessage.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "units/SceneUnit.h"
#include "units/TumbroRole.h"
#include "units/UnitModule.h"

constexpr float ClickReach = 1000;    // world units
constexpr int MostSelected = 20;

// The list may be empty, and nothing removes a unit that is met twice: CheckCellObject counts such
// repeats as further hits.
List<Ref<IOptionalUnit>> TumbroSceneInput::CheckCellObjectInput(Vector2 point) {
    List<Ref<IOptionalUnit>> units;
    for (auto& hit : Physics::RaycastAll(ModuleControl::CameraModule->MainCamera()->ScreenRay(point), ClickReach))
        if (auto unit = hit.collider->GetComponent<IOptionalUnit>()) units.Add(unit);
    return units;
}
// Looks at the first hit alone. A ruin that comes later in the list gives null, and so does a
// first unit without a cell object.
Ref<IOptionalUnit> TumbroSceneInput::CheckObstacleObject(Vector2 point) {
    const auto units = CheckCellObjectInput(point);
    const auto object = units.IsEmpty() ? nullptr : units[0]->CellObjectSelf();
    return object && object->buildingType == BuildingType::ObstacleObject ? units[0] : nullptr;
}
List<Ref<NavMeshSurface>> TumbroSceneInput::CheckClickNavSurfase(Vector2 point) {
    List<Ref<NavMeshSurface>> surfaces;
    for (auto& hit : Physics::RaycastAll(ModuleControl::CameraModule->MainCamera()->ScreenRay(point), ClickReach))
        surfaces.AddRange(hit.collider->entity->GetComponents<NavMeshSurface>());
    return surfaces;
}
Ref<CellObject> TumbroSceneInput::GetCellObjectByScreenPosition(BuildingType type) const {
    return SceneBuildModule->GetCellObjectByScreenPosition(GetScreenInputPosition(), type);
}

namespace {
// A unit and the number of ways that led to it: ray hits and the two grid lookups of
// CheckCellObject.
struct Candidate {
    Ref<IOptionalUnit> unit;
    int hits = 0;
};

bool IsRuin(const Candidate& one) {
    const auto self = one.unit->OptionalUnitType() == OptionalUnitType::Building ? one.unit->CellObjectSelf() : nullptr;
    return self && self->buildingType == BuildingType::ObstacleObject;
}
/// He can't clear it yet: it would only tell him so.
bool IsLockedRuin(const Candidate& one) {
    // This has to come first: the lines below use the cell object without a check, and IsRuin has
    // made sure that there is one.
    if (!IsRuin(one)) return false;
    const auto ruin = one.unit->CellObjectSelf();
    return !ModuleControl::SLGModule->IsCanRemove(ruin) ||
           ModuleControl::PlayerModule->GetLevel() <
               BuildingObject_CleanObstacleCfg::Instance()->GetData(ruin->GetUId())->CleanNeedLevel;
}

/// Whoever gives less comes first: friends before all, ruins before buildings, small before large, the northern one,
/// the one that more ways have found.
int Order(const Candidate& a, const Candidate& b) {
    // Gives -1, 0 or 1, so that each rule below adds its whole weight or nothing. A weight is
    // greater than all smaller ones together (1000 against 111), and a later rule therefore
    // decides only between equals. A ruin of 4 cells against a house of 1 cell gets -1000 + 100 =
    // -900 before the last two rules, and comes first although it is larger.
    auto sign = [](auto x, auto y) { return (x > y) - (x < y); };
    auto isFriend = [](const Candidate& one) { return one.unit->OptionalUnitType() == OptionalUnitType::Animal; };
    int order = 10000 * (isFriend(b) - isFriend(a));
    if (a.unit->OptionalUnitType() == OptionalUnitType::Building && b.unit->OptionalUnitType() == OptionalUnitType::Building)
        order += 1000 * (IsRuin(b) - IsRuin(a));
    auto area = [](const Candidate& one) {
        const Point2D size = one.unit->WholeSize();
        return size.x * size.y;
    };
    order += 100 * sign(area(a), area(b));
    // The arguments are swapped on purpose, here and for the hits: the greater value has to give
    // the smaller number. With z at 8 for a and 3 for b this adds -10, and a comes first.
    order += 10 * sign(b.unit->Transform()->Position().z, a.unit->Transform()->Position().z);
    return order + sign(b.hits, a.hits);
}
}

// Returns null when nothing is left to tap. A call also moves the turn on in a pile of overlapping
// units, and the long press asks here too, so don't call it merely to look.
Ref<IOptionalUnit> TumbroSceneInput::CheckCellObject(Vector2 point) {
    List<Candidate> candidates;
    // A unit enters the list once, and further finds raise its hits. Null and units without a
    // transform stay out, because Order reads the transform.
    auto add = [&](const Ref<IOptionalUnit>& unit) {
        const int known = candidates.FindIndex([&](auto& one) { return one.unit == unit; });
        if (known >= 0) ++candidates[known].hits;
        else if (unit && unit->Transform()) candidates.Add({unit, 1});
    };
    for (auto& unit : CheckCellObjectInput(point)) add(unit);
    // These two lookups go by the present input position and not by the argument, so callers have
    // to pass the point where the finger is.
    for (auto type : {BuildingType::SceneObject, BuildingType::ObstacleObject})
        if (auto object = GetCellObjectByScreenPosition(type)) add(object->GetCellObjectInput());
    candidates.RemoveWhere([](auto& one) {    // still under a ruin: the ruin can be tapped
        auto self = one.unit->OptionalUnitType() == OptionalUnitType::Building ? one.unit->CellObjectSelf() : nullptr;
        return self && self->buildingType == BuildingType::SceneObject && self->HasObstacleObject();
    });
    if (candidates.IsEmpty()) return nullptr;
    const auto isHouse = [](auto& one) { return one.unit->OptionalUnitType() == OptionalUnitType::Building && !IsRuin(one); };
    // A ruin that can't be cleared yet gives way only where a house can answer instead. On its own
    // it stays in the list, and the tap tells him why.
    if (candidates.Any(isHouse)) candidates.RemoveWhere(IsLockedRuin);
    // An animal with a waiting task wins outright, before ranking and turns, so that no building
    // in front of it can swallow the tap.
    for (auto& one : candidates)
        if (auto animal = As<SceneUnit>(one.unit); animal && TaskModule->HasClickTaskEvent(animal->sceneUnitId)) return one.unit;
    const auto isInvited = [](auto& one) {
        return one.unit->OptionalUnitType() == OptionalUnitType::Building && !InputControlModule->IsBuildingMode() &&
               InputControlModule->HasLinkBuildingClickTips(one.unit->CellObjectSelf());
    };
    if (candidates.Any(isInvited))    // an arrow points there, and whatever overlaps it lets the tap through
        candidates.RemoveWhere([&](auto& one) { return !isInvited(one); });
    candidates.SortCompare(Order);
    const auto found = candidates.Select([](auto& one) { return one.unit; });
    // The same list in the same order continues the round, any other begins at 0. With A and B in
    // the list, three taps give A, B and, as 2 % 2 is 0, A again.
    if (std::exchange(checkCellObjects, found) != found) cellObjectSelectIndex = 0;
    return found[cellObjectSelectIndex++ % found.Count()];
}

// ---- a tap

void TumbroSceneInput::OnClick(Vector2 point) {
    // In these modes the stroke has already placed or recycled something by the time the finger
    // lifts.
    if (InputControlModule->IsQuickPlace() || InputControlModule->IsQuickRecycleMode()) return;
    for (auto& unit : CheckCellObjectInput(point))
        if (auto tip = As<MapUnlockTips>(unit)) tip->ClickMapUnlockTips();

    if (InputControlModule->IsLandscaping()) return;
    Click click;
    const auto winner = CheckCellObject(point);
    // ClickAnimal may decline the unit, and then the tap goes on to the steps below. On a friend's
    // island animals aren't asked at all.
    if (winner && winner->OptionalUnitType() == OptionalUnitType::Animal && !SceneBuildModule->IsFriendMode() &&
        ClickAnimal(winner))
        return;
    if (winner && winner->OptionalUnitType() == OptionalUnitType::Building) {
        if (auto building = winner->CellObjectSelf()) ClickBuilding(building, click);
        else LogError("CellObjectSelf缺失：{0}", winner->Transform()->Path());
        // Set when the selection is full: hand, views and hero stay as they are.
        if (click.isOver) return;
    }
    if (!click.isSelected && HasPickUpBuilding() &&
        !InputControlModule->IsMultipleSelectMode()) {    // what is in the hand comes here
        const auto last = InputControlModule->pickUpCellObjects.Last();
        // Index 0 is a mere filler: DragPlace reads it in multiple select mode alone, which the
        // condition above excludes.
        MoveBuilding(point, last, 0);
        SceneBuildModule->AutoMoveToPosition(last);
        click.isHandled = true;
    }
    // A tap beside the building whose looks are being chosen ends the choice, a tap on that
    // building keeps it open.
    if (!click.isSelected && !HasPickUpBuilding() && HasChangSkinCellObject() &&
        (!winner || winner->CellObjectSelf() != InputControlModule->GetChangeSkincCellObject()))
        CloseCellObjectSkinView();
    // This has to be worked out before the view is closed below. A tap that merely dismisses an
    // open view must not send the hero off as well.
    const bool isQuiet = SceneBuildModule->IsFriendMode() || click.isHandled || InputControlModule->IsBuildingMode() ||
                         cellViewSystem->HasCellView() || click.isObstacleView || click.hasOpenedView;
    if (!isQuiet) WalkHero(point);
    // A view that this very tap has opened must survive it.
    if (!click.hasOpenedView && cellViewSystem->HasCellView()) cellViewSystem->Close();
    UnitModule->ClearSelectedSceneUnit();
}

// False means that the unit is no SceneUnit and the tap is still free. True uses the tap up, and
// OnClick then returns before it clears the selected unit.
bool TumbroSceneInput::ClickAnimal(const Ref<IOptionalUnit>& unit) {
    auto animal = As<SceneUnit>(unit);
    if (!animal) return false;
    const string& id = animal->sceneUnitId;
    const auto wishes = BaseModule::WishDiskData();
    Log("[心愿任务] 点击场景单位：{0}, WishWaitBuildingList={1}, WishBuildingList={2}", id,
        Join(wishes->wishWaitBuildingList, ","), Join(wishes->wishBuildingList, ","));
    if (WishModule->HasWishSceneUnit(id)) {
        Log("[心愿任务] 该动物是心愿动物，开始播放心愿表演: {0}", id);
        SceneActionModule->PlayWishPerformance(id);
        if (TaskModule->HasClickTaskEvent(id)) return true;    // he tells the other thing when he is tapped again
    } else if (!TaskModule->HasClickTaskEvent(id)) {
        // The old view and selection go first, as CloseSelectView would otherwise clear the animal
        // selected on the next line.
        CloseSelectView();
        UnitModule->SelectSceneUnit(animal);
        animal->ClickSceneUnit();
    }
    TaskModule->TriggerClickTaskEvent(id);    // any greeting counts for the calendar, too
    return true;
}

/// The building that really answers: the one that the table names in its place, or the one that it belongs to and was
/// begun with, while both are being built.
static Ref<CellObject> TargetOf(Ref<CellObject> building) {
    if (!BuildingObjectSceneInfoCfg::Instance()->HasData(building->buildingObjectId)) return building;
    const string redirect = building->ConfigData()->RedirectBuildingId;
    if (auto other = ModuleControl::SceneBuildModule->GetCellObject(redirect)) building = other;
    const string uid = building->GetUId();
    const auto isGrowing = [&player = *ModuleControl::PlayerModule](
                               const string& uid) { return !player.IsBuildingComplete(uid) && !player.IsBuildingTimeEnd(uid); };
    // A finished building, or one whose time is up, answers for itself even while its parent is
    // still growing.
    const auto parent = isGrowing(uid) ? building->ParentCellObject() : nullptr;
    const bool isOneSite =
        parent && isGrowing(parent->GetUId()) && ModuleControl::PlayerModule->BeganTogether(uid, parent->GetUId());
    return isOneSite ? parent : building;
}

/// On a friend's island: his ships, if he has any, and fields that are thirsty.
static bool MayHelpWith(const Ref<CellObject>& building) {
    const auto view = ModuleControl::InputControlModule->GetCellViewSystem()->GetCellViewType(building);
    return view == BuildingViewType::Farm    ? ModuleControl::FriendModule->IsThirsty(building->GetUId())
           : view == BuildingViewType::Ships ? !ModuleControl::SLGModule->GetShipDatas().IsEmpty()
                                             : view != BuildingViewType::Others;
}

// The early returns for renovation, friend's island and create mode leave the record untouched, so
// OnClick carries on as though no building had used the tap.
void TumbroSceneInput::ClickBuilding(Ref<CellObject> building, Click& click) {
    // Asked of the tapped building itself, before TargetOf may replace it by another.
    if (PlayerModule->IsNeedRenovate(building->GetUId())) return building->Renovate();
    const auto target = TargetOf(building);
    if (SceneBuildModule->IsFriendMode() && !MayHelpWith(target)) return PlayClickEffect(target);    // he only looks at it
    if (InputControlModule->IsCreateMode()) return;
    const bool isBuilding = InputControlModule->IsBuildingMode(),
               isPicked = InputControlModule->pickUpCellObjects.Contains(target);
    if (target->IsCanPickUp() && (isBuilding || HasPickUpBuilding())) {
        if (!HasMoveingCellObject() && !isPicked) {
            // With 20 in the hand the next one is refused, and isOver keeps OnClick from doing
            // anything else with this tap.
            if (InputControlModule->IsMultipleEditMode() && InputControlModule->pickUpCellObjects.Count() >= MostSelected) {
                TopMiddleMessage::Show(Format(Localized("最多同时选中{0}个建筑"), MostSelected));
                click.isOver = true;
                return;
            }
            // In single mode this puts down what was held before, so the new building replaces it
            // instead of joining it.
            ChangePick(target);
            OpenCellObjectSkinView(target);
            // Tells OnClick neither to move the hand's building to this point nor to close the
            // looks that were just offered.
            click.isSelected = true;
        } else if (!HasMoveingCellObject() && InputControlModule->IsMultipleSelectMode())
            InputControlModule->CheckPickDownBuildingInMultipleMode(target, false);
    } else if (isBuilding && !HasPickUpBuilding()) OpenCellObjectSkinView(target);
    else if (!isBuilding && !HasPickUpBuilding() && !HasChangSkinCellObject()) {
        // Marked before the jump is tried. Even if the jump is refused, the hero stays where he is
        // and OnClick leaves the view alone.
        click.hasOpenedView = true;
        click.isObstacleView = cellViewSystem->GetCellViewType(target) == BuildingViewType::Obstacle;
        if (!cellViewSystem->JumpToBuildingObject(target, JumpingType::CheckCloseJump, true, {}, true)) return;
    }
    const auto view = cellViewSystem->GetCellViewType(target);
    if (view == BuildingViewType::Ships || view == BuildingViewType::Obstacle || view == BuildingViewType::Fountain ||
        click.hasOpenedView)
        return;
    // Reached after editing and choosing looks, not after opening a view, which returns above.
    if (!target->IsObstacle()) PlayClickEffect(target);
    click.isHandled = true;
}

void TumbroSceneInput::PlayClickEffect(const Ref<CellObject>& object) {
    if (object->ConfigData()->NotEffect) return;
    auto tween = TweenScale::Begin(object->ClickEffectGroup(), 0.5f, Vector3(1.1f));
    // The start is fixed at normal size, so quick taps in a row can't make the building grow
    // further and further.
    tween->from = Vector3(1);
    tween->animationCurve = clickAnimationCurve;
}

void TumbroSceneInput::WalkHero(Vector2 point) {
    if (!tumbroRole) return;
    const Vector3 place = CameraModule->ScreenToWorldPoint(point);
    tumbroRole->CheckEndPlayAnimation();
    constexpr float TooFarToWalk = 50;
    // Distance alone isn't enough: a place 60 units away is reached by a fade if it is reachable,
    // and is otherwise left to MoveToPoint like a near one.
    if (glm::distance(place, tumbroRole->entity->Position()) > TooFarToWalk && tumbroRole->IsReachable(place))
        tumbroRole->FadeTo(place);
    else tumbroRole->MoveToPoint(place, true);
    // The effect is handed over as an action, and CheckTriggerClickEffect decides about running
    // it. The place is copied into it, so it doesn't depend on this call.
    EffectModule->CheckTriggerClickEffect({this, [this, place] {
        InjectCreaterUtil::Instance()->ShootInject(InjectId::ClickEffect_Scene, tumbroRole, place, tumbroRole->entity->Parent());
    }});
}
