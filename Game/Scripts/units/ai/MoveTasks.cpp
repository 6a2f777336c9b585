// How figures get about: walking, along the road, vanishing here and appearing there, hopping.
#include "config/units/SceneUnitCfg.h"
#include "core/Whim.h"
#include "navigation/Navigation.h"
#include "story/actions/UnitActions.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"
#include "units/UnitModule.h"
#include "units/ai/UnitTasks.h"

namespace {

/// Walks somewhere near, as far as its row in SceneUnitAI allows, or else as `range` says.
struct BDAIMoveAction : BaseStaticObjectAct {
    void OnActionStart() override;
    void OnActionEnd() override;
    Point2D range;    // along x and z
    float moveSpeed = 0;
    string animationName;
    Ref<Entity> toPos;    // there, and not just anywhere
private:
    void Walk(Vector3 place);
    void Arrive();
    // True when he must not step aside on arrival: because toPos names the exact place, because he
    // has done so once already, or because the node is ending.
    bool isAside = false;
};

struct BDAIMovePointAction : BaseBDAIMotion {
    void OnActionStart() override;
    ActionMoveType moveType = ActionMoveType::None;
    string pointId;
    Vector3 offset{0}, randomOffset{0};
};

/// Follows the road for some cells.
struct BDAIMoveRoadAction : BaseStaticObjectAct {
    void OnActionStart() override;
    void OnActionEnd() override;
    int gridStep = 0;
    Point2D randomRange;
    float moveSpeed = 0;
    string animationName;
private:
    void Step();
    List<Point2D> pathGrid;
    List<Vector3> path;
    // Legs finished so far. It counts up to gridStep and may pass the end of path.
    int step = 0;
};

/// Stands still until something else begins.
struct BDAIStopMoveAction : BaseStaticObjectAct {
    void OnActionStart() override;
};
/// To any free cell.
struct BDAIFlashAction : BaseStaticObjectAct {
    void OnActionStart() override;
};
struct BDAIFlashRoadAction : BaseStaticObjectAct {
    void OnActionStart() override;
    Point2D randomRange;
};
struct BDAIFlashToRandomPointsAction : BaseStaticObjectAct {
    void OnActionStart() override;
    List<string> pointsId;
};
struct BDAICheckToWishlistPoint : BaseSceneUnitAct {
    void OnActionStart() override;
};

/// Hops to a place that may move meanwhile.
struct BDSceneUnitJumpToPoint : BaseBDAIMotion {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    Curve curve;    // how high, over the way
    float height = 3, time = 1;
    Ref<Entity> toPoint;
private:
    double startJumpTime = 0;
    // The start is fixed for the whole hop, while the end is read anew in each update.
    Vector3 startPosition{0};
};

}    // namespace

DESCRIBE(BDAIMoveAction, BaseStaticObjectAct, range, moveSpeed, animationName, toPos);
DESCRIBE(BDAIMovePointAction, BaseBDAIMotion, moveType, pointId, offset, randomOffset);
DESCRIBE(BDAIMoveRoadAction, BaseStaticObjectAct, gridStep, randomRange, moveSpeed, animationName);
DESCRIBE(BDAIStopMoveAction, BaseStaticObjectAct);
DESCRIBE(BDAIFlashAction, BaseStaticObjectAct);
DESCRIBE(BDAIFlashRoadAction, BaseStaticObjectAct, randomRange);
DESCRIBE(BDAIFlashToRandomPointsAction, BaseStaticObjectAct, pointsId);
DESCRIBE(BDAICheckToWishlistPoint, BaseSceneUnitAct);
DESCRIBE(BDSceneUnitJumpToPoint, BaseBDAIMotion, curve, height, time, toPoint);

// Moving and running call done on arrival, setting and looking call it before this returns. With
// another type nothing happens and done isn't called, so a caller that waits for it goes on
// waiting.
void MoveFigure(const Ref<StaticObject>& figure, ActionMoveType moveType, Vector3 place, const Action<>& done) {
    // Null for a figure of another kind. Set and Look then change nothing but still report that
    // they are done.
    auto unit = As<BaseSceneUnit>(figure);
    switch (moveType) {
    case ActionMoveType::Move: return figure->AIMoveTo(place, done);
    case ActionMoveType::Run: return figure->AIRunTo(place, done);
    case ActionMoveType::Set:
        if (unit) unit->SetPosition(place, true);
        return done();
    case ActionMoveType::Look:
        if (unit) unit->LookAt(place);
        return done();
    default: return;
    }
}

/// Whoever stands on a road may follow it.
static void NoteRoad(StaticObject& figure) {
    const auto ground = GroundObjectMap::Instance();
    if (!ground) return figure.SetOnRoad(false, {});
    const Vector3 place =
        ModuleControl::SceneBuildModule->WorldPositionToPoint(BuildingType::GroundObject, figure.entity->Position());
    // A point on the grid has its two coordinates in x and y, whereas places in the world use x
    // and z.
    const Point2D cell{ToInt(place.x), ToInt(place.y)};
    const auto record = ground->GetGroundObjectSaveDataByPoint(cell);
    figure.SetOnRoad(record && record->IsRoad(), cell);
}

// The upper end is left out for whole numbers: a range of 2 gives -2, -1, 0 or 1.
static int Within(int range) { return Random(-range, range); }
static float Within(float range) { return Random(-range, range); }

void BDAIMoveAction::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    Vector3 way(float(Within(range.x)), 0, float(Within(range.y)));
    if (auto unit = SceneUnit()) {
        // The row may name the two distances in either order: 3 and 1 draw from 1 to 3 on both
        // axes. Two zeros mean no limit of its own, and the way drawn from range stays.
        const auto [one, other] = SceneUnitAICfg::Instance()->GetSceneUnitMoveDistanceMinMax(unit->sceneUnitId);
        const float least = std::min(one, other), most = std::max(one, other);
        if (least != 0 || most != 0) way = {Random(least, most), 0, Random(least, most)};
    }
    isAside = bool(toPos);
    // The drawn way counts from where the figure stands; toPos is taken as it is.
    Walk(toPos ? toPos->Position() : figure->entity->Position() + way);
}
void BDAIMoveAction::Walk(Vector3 place) {
    Target()->AIMoveTo(AIMoveData{place, moveSpeed, animationName}, {this, &BDAIMoveAction::Arrive});
}
/// A friend who finds another one there goes a few steps on.
void BDAIMoveAction::Arrive() {
    const auto unit = SceneUnit();
    if (auto figure = Target()) NoteRoad(*figure);
    const bool isThere = unit && unit->Agent() && unit->Agent()->Enabled();    // nobody has stopped him
    // The exchange answers with the old value, so the first arrival may go on to look for room and
    // the second one ends the node. A figure that is no unit is done at its first arrival.
    if (!isThere || std::exchange(isAside, true)) return TaskSuccess();
    const Vector3 room = unit->FindRoom();
    // Room within a tenth of a unit is the spot where he stands, so he stays. Otherwise the short
    // walk ends in Arrive again.
    glm::distance(room, unit->Position()) < 0.1f ? TaskSuccess() : Walk(room);
}
void BDAIMoveAction::OnActionEnd() {
    // Must come before the stop, which calls Arrive from within: with isAside still false that
    // could send him off on a new walk.
    isAside = true;
    if (auto figure = Target()) figure->AIMoveStop();    // whoever waits for its arrival hears of it now
    TaskFailure();
}

void BDAIMovePointAction::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    auto point = UnitModule->GetIdObject<ActionPoint>(pointId);
    // A missing point is logged but doesn't end the node: the offsets then count from the figure's
    // own position.
    if (!point) LogError("BDAIMovePointAction: 未找到Point {0}", pointId);
    const Vector3 place = (point ? point->entity : figure->entity)->Position() + offset +
                          Vector3(Within(randomOffset.x), 0, Within(randomOffset.z));
    MoveFigure(figure, moveType, place, {this, &BDAIMovePointAction::TaskSuccess});
}

void BDAIMoveRoadAction::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    auto ground = GroundObjectMap::Instance();
    // The walk starts from roadGridPos, which means something only while isOnRoad is set. NoteRoad
    // and the flash to a road keep the two up to date.
    if (!ground || ground->NoRoad() || !figure->isOnRoad) return TaskFailure();
    pathGrid.Clear();
    path = ground->GetRoadPath(figure->roadGridPos, gridStep, pathGrid);
    // The node can be started again, so the count of the last walk has to go before Step reads it.
    step = 0;
    if (path.IsEmpty()) return TaskFailure();    // a single slab leads nowhere
    Step();
}
void BDAIMoveRoadAction::Step() {
    const Whim whim;    // it goes on when he arrives, not with the tree
    auto figure = Target();
    // An arrival can still be reported after the node has ended, for instance through the stop in
    // OnActionEnd. Without this check it would start the next leg.
    if (!figure || !IsRunning()) return;
    // Before the first leg a disabled agent says nothing, hence step > 0. Later it means that he
    // stands somewhere between, so the cell beneath him is noted instead of the last one of the
    // path.
    if (const auto unit = SceneUnit();
        step > 0 && unit && unit->Agent() && !unit->Agent()->Enabled()) {    // somebody has stopped him
        NoteRoad(*figure);
        return TaskSuccess();
    }
    if (step >= gridStep) {
        figure->SetOnRoad(true, pathGrid[pathGrid.Count() - 1]);
        return TaskSuccess();
    }
    // A path shorter than gridStep repeats its last point: two points and three steps give the
    // indices 0, 1 and 1. The random part is drawn anew for each leg.
    const Vector3 place =
        path[std::min(step, path.Count() - 1)] + Vector3(float(Within(randomRange.x)), 0, float(Within(randomRange.y)));
    // One leg at a time: the arrival counts it and calls Step, which either starts the next or
    // ends the node.
    figure->AIMoveTo(AIMoveData{place, moveSpeed, animationName}, {this, [this] {
        ++step;
        Step();
    }});
}
void BDAIMoveRoadAction::OnActionEnd() {
    if (auto figure = Target()) figure->AIMoveStop();
}

void BDAIStopMoveAction::OnActionStart() {
    // The goal is the spot where it stands already. The callback writes to the log and gives no
    // result, so the node doesn't end by arriving.
    if (auto figure = Target()) figure->AIMoveTo(figure->entity->Position(), {nullptr, [] { Log("移动完成"); }});
}

void BDAIFlashAction::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    const auto cells = SceneBuildModule->GetCanPoints(figure->entity->Position(), -1);
    if (cells.IsEmpty()) return TaskFailure();
    const Point2D cell = cells[Random(0, cells.Count())];
    figure->SetOnRoad(false, {});
    // Half a cell is added to reach the middle: cell 4, 7 becomes 4.5, 7.5.
    figure->AIFlashTo(
        SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetWorldPosition(float(cell.x) + 0.5f, float(cell.y) + 0.5f),
        {this, &BDAIFlashAction::TaskSuccess});
}

void BDAIFlashRoadAction::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    auto ground = GroundObjectMap::Instance();
    // A town without roads is no failure here, unlike in BDAIMoveRoadAction: the figure stays
    // where it is and the tree goes on.
    if (!ground || ground->NoRoad()) return TaskSuccess();
    const Vector3 aside(float(Within(randomRange.x)), 0, float(Within(randomRange.y)));
    Point2D cell;
    const Vector3 place = ground->GetRandomRoadPoint(cell);
    // The cell comes from GetRandomRoadPoint, before the step aside is added, so a later walk
    // along the road starts from a real road cell.
    figure->SetOnRoad(true, cell);
    figure->AIFlashTo(place + aside, {this, &BDAIFlashRoadAction::TaskSuccess});
}

void BDAIFlashToRandomPointsAction::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    // The empty list is caught first, as there would be no index to draw. An id that finds no
    // point ends in the same failure.
    auto point = pointsId.IsEmpty() ? nullptr : UnitModule->GetIdObject<ActionPoint>(pointsId[Random(0, pointsId.Count())]);
    if (!point) return TaskFailure();
    figure->entity->Position(point->entity->Position());
    TaskSuccess();
}

void BDAICheckToWishlistPoint::OnActionStart() {
    auto unit = SceneUnit();
    if (!unit) return;
    // Done as soon as it has asked; what the check leads to isn't waited for.
    unit->CheckToWishlistPoint();
    TaskSuccess();
}

void BDSceneUnitJumpToPoint::OnActionStart() {
    startJumpTime = Frame::time;
    if (auto figure = Target()) startPosition = figure->entity->Position();
}
TaskStatus BDSceneUnitJumpToPoint::OnActionUpdate() {
    auto unit = SceneUnit();
    // Without a unit or a goal the status stays as it was, so the hop waits and its clock runs on.
    if (!unit || !toPoint) return Status();
    // Half a second into a hop of two gives 0.25. A time of 0 or less counts as arrived, which
    // also avoids dividing by it.
    const float share = time > 0 ? float(Frame::time - startJumpTime) / time : 1;
    const Vector3 end = toPoint->Position();
    // On landing the height is set to 0 whatever the curve says at its end, so he doesn't stay in
    // the air. Halfway, a curve value of 1 with height 3 lifts him by 3.
    unit->SetHeight(share >= 1 ? 0 : curve.Evaluate(share) * height);
    // The end is used as it stands once the time is up, so he lands exactly on a goal that has
    // moved, without overshooting.
    unit->SetPosition(share >= 1 ? end : glm::mix(startPosition, end, std::max(share, 0.0f)), false);
    return share >= 1 ? TaskStatus::Success : Status();
}
