#pragma once
#include "units/StaticObject.h"
#include "units/TumbroAnimationSystem.h"

struct NavMeshAgent;

/// A figure that finds its way through the town.
struct BaseSceneUnit : StaticObject {
    void OnAwake() override;
    void OnStart() override;
    void OnDisable() override;
    void OnDestroy() override;
    void LateUpdate() override;

    Ref<BaseSpineAnimSystem> AnimSystem() const override { return animCtl; }
    float RunSpeed() override;
    void OnAIMoveTo(const AIMoveData& data, const Action<>& onMoveEnd) override;
    void OnCheckDo() override;
    void OnAIMoveStop() override {
        if (!isStopMove) StopMove();
    }
    void OnAIFlashTo(Vector3 position, const Action<>& success) override;
    void OnPlayAnimation(const string& name, const Action<>& success, bool isLoop) override;
    List<string> OnGetAnimationNames() const override { return animCtl->GetAnimationNames(); }
    virtual void OnAnimEventHandle(const Ref<AnimEventData>& event) {}

    Ref<NavMeshAgent> Agent();
    bool IsReachable(Vector3 point) const;
    void MoveToPoint(Vector3 point, bool isRecheck);    // looks once more in the next frame if there is no ground yet
    void FlashToPoint(Vector3 point);
    void MoveByPointList(
        const List<Vector3>& points, const Action<>& taskSuccess = {});    // straight, through whatever stands there
    Routine GlideTo(Vector3 point, float speed);                           // the same, for whoever waits himself
    void StopMove();                                                       // who waits for the end of the walk hears of it
    void SetPosition(Vector3 point, bool isLook);
    void LookToPoint(Vector3 point);
    void LookAt(Vector3 point) { LookToPoint(point); }
    void SetOverwriteAnimation(AvatarActionType type, const string& name) { animCtl->SetOverwriteAnimation(type, name); }
    bool IsMoving() const { return !isStopMove || isTweenMove; }

    Ref<TumbroAnimationSystem> animCtl = New<TumbroAnimationSystem>();
protected:
    void OnMoveEnd();
    void OnTweenMoveEnd();
    void UpdateMoveDirection();
private:
    void HandleAnimEvent(Ref<AnimEventData> event);
    void ResetWalk();    // pace and steps as ever
    Routine Glide(List<Vector3> points);
    Ref<NavMeshAgent> agent;
    int lastMovePointCount = -1;
    Action<> onAIMoveTo, onAIFlashTo, onTweenMoveTo;
    bool isStopMove = true, isTweenMove = false;
    float startSpeed = 0;
    optional<float> speedBefore;    // while a walk has its own
};
