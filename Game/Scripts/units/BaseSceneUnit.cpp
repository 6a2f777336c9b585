/*
 * Moves a figure in two ways: along a path found by its NavMeshAgent, or straight from point to
 * point in a routine. isStopMove and isTweenMove tell which is under way. LateUpdate notices the
 * end of a walk, while the routine reports its own. Either end sets the idle action and then calls
 * whoever waits, and disabling the figure ends both in the same way.
 */
#include "units/BaseSceneUnit.h"
#include "animation/AnimEventDataUtil.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "navigation/Navigation.h"
#include "util/Glide.h"

DESCRIBE(BaseSceneUnit, StaticObject, animCtl);

void BaseSceneUnit::OnAwake() {
    StaticObject::OnAwake();
    // The agent stays off until MoveToPoint needs it. Asking for it here also notes its first
    // speed.
    if (Visitor::IsReady() && Agent()) agent->Enabled(false);
}
void BaseSceneUnit::OnStart() {
    StaticObject::OnStart();
    if (!Visitor::IsReady()) return;
    animCtl->Init(this, animCtl->skAnim ? animCtl->skAnim : FindComponent<SkeletonAnimation>());
    animCtl->AddEventListener({Weak(this), &BaseSceneUnit::HandleAnimEvent});
    OnCheckDo();
}
void BaseSceneUnit::HandleAnimEvent(Ref<AnimEventData> event) {
    OnAnimEventHandle(event);
    AnimEventDataUtil::CheckFrameDataEvent(this, *event);
}
void BaseSceneUnit::OnDisable() {
    StaticObject::OnDisable();
    if (!Visitor::IsReady()) return;
    if (!isStopMove) StopMove();
    if (isTweenMove) OnTweenMoveEnd();
}
void BaseSceneUnit::OnDestroy() {
    StaticObject::OnDestroy();
    animCtl->Destroy();
}

Ref<NavMeshAgent> BaseSceneUnit::Agent() {
    if (agent || IsDestroyed()) return agent;
    agent = GetComponent<NavMeshAgent>();
    // Read once, when the agent is found, so RunSpeed doesn't depend on the pace of a single walk.
    if (agent) startSpeed = agent->speed;
    return agent;
}
float BaseSceneUnit::RunSpeed() {
    Agent();
    // An agent with speed 2 runs at 3.6. Without an agent this is 0, and GlideTo then goes to its
    // point at once.
    return startSpeed * 1.8f;
}
void BaseSceneUnit::OnCheckDo() {
    animCtl->SetAction(isStopMove || !agent || !agent->IsOnNavMesh() ? AvatarActionType::Idle : AvatarActionType::Move);
}
void BaseSceneUnit::OnPlayAnimation(const string& name, const Action<>& success, bool isLoop) {
    animCtl->PlayActionAnimation(name, success, isLoop);
}
bool BaseSceneUnit::IsReachable(Vector3 point) const { return bool(Navigation::Sample(point)); }

// ---- walks

void BaseSceneUnit::OnAIMoveTo(const AIMoveData& data, const Action<>& onMoveEnd) {
    // Has to come before speedBefore is taken below, or the special pace of the old walk would be
    // kept as the usual one.
    ResetWalk();    // of a walk that this one replaces
    onAIMoveTo = {Weak(this), [this, onMoveEnd] {
        // Pace and steps are restored before the caller hears of the end, since he may send the
        // figure on at once.
        ResetWalk();
        onMoveEnd();
    }};
    if (Agent()) {
        speedBefore = agent->speed;
        if (data.moveSpeed > 0) agent->speed = data.moveSpeed;
    }
    if (!data.animationName.empty()) SetOverwriteAnimation(AvatarActionType::Move, data.animationName);
    MoveToPoint(data.position, true);
}
void BaseSceneUnit::ResetWalk() {
    if (!speedBefore) return;
    if (agent) agent->speed = *speedBefore;
    speedBefore.reset();
    animCtl->ResetOverwriteAnimation(AvatarActionType::Move);
}

// With isRecheck a figure off the ground gets one more try in the next frame. That try passes
// false, so it can't go on for ever.
void BaseSceneUnit::MoveToPoint(Vector3 point, bool isRecheck) {
    if (IsDestroyed()) return;    // he has left before the story that sends him has ended
    if (!Agent()) return LogError("没有NavMeshAgent组件");
    agent->Enabled(true);
    if (agent->IsOnNavMesh()) {
        agent->ResetPath();
        agent->isStopped = false;
        isStopMove = false;
        agent->SetDestination(point);
        // No path has -1 corners, so the next LateUpdate of this walk sees a change.
        lastMovePointCount = -1;
        OnCheckDo();
        UpdateMoveDirection();
    } else if (isRecheck)
        ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this, point] { MoveToPoint(point, false); }});
    else {
        LogWarning("{0} stands at {1}, where nobody can walk, and stays there", Name(), entity->Position());
        // The walk counts as ended, so whoever waits for it can go on.
        OnMoveEnd();
    }
}

void BaseSceneUnit::LateUpdate() {
    if (isStopMove) return;
    // Losing the path alone doesn't end a walk: the remaining distance has to be within the
    // stopping distance too. Leaving the ground ends it at once.
    if (!agent->IsOnNavMesh() || (!agent->HasPath() && agent->RemainingDistance() <= agent->stoppingDistance)) return OnMoveEnd();
    // The figure looks to a new point only when the number of corners has changed.
    if (agent->CornerCount() == lastMovePointCount) return;
    UpdateMoveDirection();
    lastMovePointCount = agent->CornerCount();
}
void BaseSceneUnit::UpdateMoveDirection() {
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        // Asked again, because the walk may have ended in the frame between.
        if (agent && !isStopMove) LookToPoint(agent->SteeringTarget());
    }});
}
void BaseSceneUnit::OnMoveEnd() {
    isStopMove = true;
    OnCheckDo();
    // Emptied before it is called, so a walk begun by the callback keeps its own callback.
    std::exchange(onAIMoveTo, {})();
}
void BaseSceneUnit::StopMove() {
    if (Agent()) agent->Enabled(false);
    if (!isStopMove) OnMoveEnd();
}

void BaseSceneUnit::MoveByPointList(const List<Vector3>& points, const Action<>& taskSuccess) {
    // With no points the task is done at once, and no movement is begun.
    if (points.IsEmpty()) return taskSuccess();
    onTweenMoveTo = taskSuccess;
    isTweenMove = true;
    StartRoutine(Glide(points));
}
Routine BaseSceneUnit::GlideTo(Vector3 point, float speed) {
    const Vector3 start = entity->Position();
    // LookToPoint takes an equal x for the left side, so a move straight up or down leaves the
    // figure as it looks.
    if (point.x != start.x) LookToPoint(point);
    // 6 units at speed 3 take 2 seconds. A speed of zero or less gives no duration, which skips
    // the loop and its division.
    const float duration = speed > 0 ? glm::distance(start, point) / speed : 0;
    for (float elapsed = 0; elapsed < duration;) {
        co_await NextFrame();
        elapsed += Frame::deltaTime;
        entity->Position(start + (point - start) * glm::clamp(elapsed / duration, 0.0f, 1.0f));
    }
    entity->Position(point);
}
Routine BaseSceneUnit::Glide(List<Vector3> points) {
    animCtl->SetAction(AvatarActionType::Move);
    for (auto& point : points) co_await GlideTo(point, RunSpeed());
    OnTweenMoveEnd();
}
void BaseSceneUnit::OnTweenMoveEnd() {
    // Cleared before the callback, which may start the next list of points.
    isTweenMove = false;
    animCtl->SetAction(AvatarActionType::Idle);
    std::exchange(onTweenMoveTo, {})();
}

// ---- places

void BaseSceneUnit::OnAIFlashTo(Vector3 position, const Action<>& success) {
    onAIFlashTo = success;
    FlashToPoint(position);
}
void BaseSceneUnit::FlashToPoint(Vector3 point) {
    // One infinite or undefined coordinate spoils the sum, so a single test covers all three. The
    // callback below is called in either case.
    if (!std::isfinite(point.x + point.y + point.z)) LogError("无法瞬移到无限大的位置");
    else if (Agent()) agent->Warp(point);
    std::exchange(onAIFlashTo, {})();
}
void BaseSceneUnit::SetPosition(Vector3 point, bool isLook) {
    // Ends a walk and turns the agent off before the position is set by hand.
    StopMove();
    if (isLook) LookToPoint(point);
    entity->Position(point);
}
/// To the other side he comes round like a sheet of paper.
void BaseSceneUnit::LookToPoint(Vector3 point) {
    static constexpr float Seconds = 0.16f;
    const float side = point.x > entity->Position().x ? -1.0f : 1.0f;
    const auto avatar = GetAvatar();
    const bool isTurning = avatar->localScale.x * side < 0;
    avatar->localScale = {side, 1, 1};
    const Ref<Entity> figure = animCtl->skAnim ? animCtl->skAnim->entity : nullptr;
    // If figure and avatar are one, the glide would write over the side that was just set.
    if (!isTurning || !IsStarted() || !figure || figure == avatar) return;
    const float width = figure->localScale.y;
    Glide::KillAll(figure);
    // The avatar is already mirrored, so -width still looks like the old side. The figure narrows
    // to nothing at 0 and opens to the new side.
    Glide::Start(figure, -width, width, Seconds, {nullptr, [turned = Weak(figure)](float x) {
        if (auto there = turned.Lock()) there->localScale.x = x;
    }});
}
