// A delivered order goes to the friend who wanted it.
#include "animation/SpineAnimControl.h"
#include "config/KeyRecords.h"
#include "progress/OrderModule.h"
#include "town/links/WorkAnimation.h"
#include "ui/TipsModule.h"
#include "units/UnitModule.h"
#include "units/ai/UnitTasks.h"

namespace {

struct BaseBDWorKAction : BDAction, ModuleControl {
    Ref<SceneUnit> Friend(const string& id) const { return UnitModule->GetSceneUnit(id); }
};

/// Whether a delivery waits, and for whom: several orders have their turns.
struct BDWorkNextOrder : BaseBDConditional, ModuleControl {
    TaskStatus OnActionUpdate() override;
    Shared<string> npcId;
};

/// Carries something to a friend on an arc, or back home.
struct BDWorkMoveToOrderNpc : BaseBDWorKAction {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    Shared<string> orderNpc, playAnim;
    Shared<float> speed = 5.0f;          // units a second
    Ref<WorkAnimation> workAnimation;    // who carries it
    Ref<Entity> moveObject, ownerPos;
    Shared<bool> isBack, setBack;    // setBack: it is home at once
    float heightOffset = 5;
    Curve moveCurve;    // of the height, over the way
private:
    void TurnTo(float x);
    Vector3 startPoint{0}, endPoint{0}, currentPoint{0};
    float moveDistance = 0;
};

/// The friend is glad, for as long as that motion takes.
struct BDWorkPlayAnimation : BaseBDWorKAction {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    Shared<string> npcId, animationName;
private:
    float animDuration = 0;
};
/// The pay flies up from his head.
struct BDWorkPlayOrderRewardEffect : BaseBDWorKAction {
    void OnActionStart() override;
    Shared<string> npcId;
};
/// He waits for his delivery, or goes on. When the tree ends meanwhile, nobody comes any more and he goes on, too.
struct BDWorkStopNPCAction : BaseBDWorKAction {
    void OnActionStart() override;
    Shared<string> npcId;
    Shared<bool> isStop;
    Shared<Ref<Entity>> lookPoint;
private:
    void Hold(const string& id);
    void Release(const string& id);
    void OnTreeEnd(Ref<BehaviorTree>) { Release(heldId); }
    string heldId;
};

}    // namespace

DESCRIBE(BDWorkNextOrder, BaseBDConditional, npcId);
DESCRIBE(BDWorkMoveToOrderNpc, BDAction, orderNpc, playAnim, speed, workAnimation, moveObject, isBack, setBack, ownerPos,
    heightOffset, moveCurve);
DESCRIBE(BDWorkPlayAnimation, BDAction, npcId, animationName);
DESCRIBE(BDWorkPlayOrderRewardEffect, BDAction, npcId);
DESCRIBE(BDWorkStopNPCAction, BDAction, npcId, isStop, lookPoint);

TaskStatus BDWorkNextOrder::OnActionUpdate() {
    auto& waiting = OrderModule->orderEffects;
    while (!waiting.IsEmpty() && !UnitModule->GetSceneUnit(waiting[0]->npcId)) waiting.RemoveAt(0);    // he isn't on the island
    if (waiting.IsEmpty()) return TaskStatus::Failure;
    npcId.Set(waiting[0]->npcId);
    return TaskStatus::Success;
}

void BDWorkMoveToOrderNpc::OnActionStart() {
    auto npc = Friend(orderNpc);
    const bool goesHome = isBack || setBack;    // also when the friend has gone meanwhile
    if ((!npc && !goesHome) || !moveObject || !ownerPos) return TaskFailure();
    if (setBack) {
        moveObject->Position(ownerPos->Position());
        return TaskSuccess();
    }
    startPoint = currentPoint = moveObject->Position();
    endPoint = ownerPos->Position();
    if (!goesHome) {
        endPoint = npc->Position() + Vector3(0, -3.3f, -2);
        endPoint.x -= 3 * glm::sign(endPoint.x - startPoint.x);    // in front of him
    }
    moveDistance = glm::distance(startPoint, endPoint);
    if (workAnimation) SpineAnimControl::PlayAnimation(workAnimation->skAnimation, playAnim, true);
}
TaskStatus BDWorkMoveToOrderNpc::OnActionUpdate() {
    if (Status() != TaskStatus::Running) return Status();
    TurnTo(endPoint.x);
    const float step = speed * Frame::deltaTime, left = glm::distance(currentPoint, endPoint);
    if (left < step || left < 0.00001f) {
        moveObject->Position(endPoint);
        if (auto npc = Friend(orderNpc)) TurnTo(npc->Position().x);
        return TaskStatus::Success;
    }
    currentPoint += (endPoint - currentPoint) * (step / left);
    const float share = glm::distance(startPoint, currentPoint) / moveDistance;
    moveObject->Position(currentPoint + Vector3(0, moveCurve.Evaluate(share) * heightOffset, 0));
    return TaskStatus::Running;
}
void BDWorkMoveToOrderNpc::TurnTo(float x) {
    const float own = moveObject->Position().x;
    if (x != own) moveObject->localScale = {x < own ? 1.0f : -1.0f, 1, 1};
}

void BDWorkPlayAnimation::OnActionStart() {
    auto npc = Friend(npcId);
    if (!npc) return TaskFailure();
    animDuration = npc->animCtl->GetAnimDuration(animationName);
    npc->PlayAnimation(animationName, {this, &BDWorkPlayAnimation::TaskSuccess}, false);
}
TaskStatus BDWorkPlayAnimation::OnActionUpdate() {
    if (animDuration <= 0 && Status() == TaskStatus::Running) TaskSuccess();
    animDuration -= Frame::deltaTime;
    return Status();
}

void BDWorkPlayOrderRewardEffect::OnActionStart() {
    auto npc = Friend(npcId);
    if (!npc) return TaskFailure();
    auto head = npc->animCtl->GetTargetTransform(SpineBoneName::HeadEffect);
    const Vector3 origin = head ? head->Position() : npc->Position() + Vector3(0, 2, 0);
    // The bar has counted the pay since it was delivered: this only shows it
    if (auto effect = OrderModule->GetOrderEffect_Queue())
        for (auto& item : effect->rewardItems) TipsModule->ShowGetItemTipsByWorldPoint(item->ItemId, item->Count, origin);
    TaskSuccess();
}

void BDWorkStopNPCAction::OnActionStart() {
    if (isStop) Hold(npcId);
    else Release(npcId);
    BehaviorActionModule::Instance()->NextFrame({this, &BDWorkStopNPCAction::TaskSuccess});
}
void BDWorkStopNPCAction::Hold(const string& id) {
    heldId = id;
    Owner()->onBehaviorEnd -= {this, &BDWorkStopNPCAction::OnTreeEnd};
    Owner()->onBehaviorEnd += {this, &BDWorkStopNPCAction::OnTreeEnd};
    OrderModule->AddOrderMark(id);
    auto npc = Friend(id);
    if (!npc) return;
    npc->SetStopAI(true);
    npc->AIMoveStop();
    if (auto place = lookPoint.Get()) npc->LookAt(place->Position());
}
void BDWorkStopNPCAction::Release(const string& id) {
    if (!OrderModule->HasOrderMark(id)) return;
    OrderModule->RemoveOrderMark(id);
    if (auto npc = Friend(id)) npc->SetStopAI(false);
}
