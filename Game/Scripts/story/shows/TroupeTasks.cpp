// What the trees of shows do with those who take part.
#include "scene/SceneDecorations.h"
#include "story/actions/UnitActions.h"
#include "story/shows/ScenePerformance.h"
#include "tweens/VokPlayTween.h"
#include "units/UnitModule.h"
#include "units/ai/UnitTasks.h"

namespace {

using SharedScenePerformance = Shared<Ref<ScenePerformance>>;    // an object of the scene stands for the one on it

/// All who take part walk to one place, or else the tree's own figure does. It is done when the last has arrived.
struct BDPVMove : BaseStaticObjectAct {
    // Goes straight to BDAction, past whatever OnStart the class in between has.
    void OnStart() override { BDAction::OnStart(); }
    void OnActionStart() override;
    Ref<PVPerformance> pvPerformance;
    Ref<Entity> movePos;
    float moveSpeed = 0;
    string animationName;
private:
    void OnArrived();
    List<Ref<StaticObject>> Targets;
    int i = 0;    // how many have
};
struct BDPVBaseMove : BaseStaticObjectAct {
    void OnStart() override { BDAction::OnStart(); }
    void OnActionStart() override;
    Ref<VokPlayTween> vokPlayTween;
    bool startPlay = false;
};
/// Somewhere around a named point, or around where it stands.
struct SetToPointByRandomOffset : BaseBDAIMotion {
    void OnActionStart() override;
    ActionMoveType moveType = ActionMoveType::None;
    string pointId;
    Vector3 randomOffset{0};
};
struct ScenePerformanceSuccess : BDAction {
    void OnActionStart() override;
    SharedScenePerformance sharedScenePerformance;
};

}    // namespace

// Targets and i stay out of the list because OnActionStart builds them anew on each run.
DESCRIBE(BDPVMove, BaseStaticObjectAct, pvPerformance, movePos, moveSpeed, animationName);
DESCRIBE(BDPVBaseMove, BaseStaticObjectAct, vokPlayTween, startPlay);
DESCRIBE(SetToPointByRandomOffset, BaseBDAIMotion, moveType, pointId, randomOffset);
DESCRIBE(ScenePerformanceSuccess, BDAction, sharedScenePerformance);

void BDPVMove::OnActionStart() {
    const AIMoveData there{movePos ? movePos->Position() : Vector3(0), moveSpeed, animationName};
    // The same node can run again, so the count and the list of the last run must go first; a
    // leftover arrival would end the new walk too early.
    i = 0;
    Targets.Clear();
    if (pvPerformance) {
        for (auto& child : pvPerformance->entity->Children())
            if (auto unit = child->GetComponent<::SceneUnit>(); unit && !unit->notToGoal) Targets.Add(unit);
        if (Targets.IsEmpty()) LogError("pvPerformance.sceneUnits为空,{0}", OnCheckNodeComment());
    }
    if (!movePos) return LogError("{0}: movePos", Class::Of(*this).name);
    // Walks over a copy, so Targets may change during the loop, should a callback come while
    // orders are still being given.
    for (auto& unit : List(Targets)) unit->AIMoveTo(there, {Weak(this), &BDPVMove::OnArrived});
    // The tree's own figure goes only when no unit was found. It reports success directly, since
    // there is nobody else to count.
    if (auto figure = Targets.IsEmpty() ? Target() : nullptr) figure->AIMoveTo(there, {Weak(this), &BDPVMove::TaskSuccess});
}
void BDPVMove::OnArrived() {
    Log("One Success");
    // With three units i becomes 1, 2, 3, and only the third arrival gets past this line.
    if (++i != Targets.Count()) return;
    TaskSuccess();
    Log("Task Success");
    i = 0;
}

void BDPVBaseMove::OnActionStart() {
    // Stopped in either case, so with startPlay the tween begins from a stopped state. Success
    // follows at once; the tree does not wait for the tween to end.
    vokPlayTween->Stop(true);
    if (startPlay) vokPlayTween->PlayForward();
    TaskSuccess();
}

void SetToPointByRandomOffset::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    auto point = UnitModule->GetIdObject<ActionPoint>(pointId);
    // The offset is a reach to both sides: 2 gives something between -2 and 2, and 0 leaves that
    // axis alone.
    const auto within = [](float range) { return Random(-range, range); };
    // Drawn one after another here, because the order in which a call evaluates its arguments is
    // not fixed.
    const float x = within(randomOffset.x), y = within(randomOffset.y), z = within(randomOffset.z);
    MoveFigure(figure, moveType, (point ? point->entity : figure->entity)->Position() + Vector3(x, y, z),
        {Weak(this), &SetToPointByRandomOffset::TaskSuccess});
}
void ScenePerformanceSuccess::OnActionStart() {
    // The performance hears of it before the tree goes on; without one the node still succeeds.
    if (auto performance = sharedScenePerformance.Get()) performance->TriggerSuccess();
    TaskSuccess();
}
