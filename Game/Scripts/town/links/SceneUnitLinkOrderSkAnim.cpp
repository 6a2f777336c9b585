/*
 * Sends the postbird off when an order is delivered and brings it back before the next one is due.
 * OnSubmitOrder only passes the customer and the event to the behaviour tree; the motions
 * themselves are in PlayOrderAnim, which chains startWork, a wait, and ComeBack. InitUnit has to
 * run first, because it sets the bird that both of them play on.
 */
#include "town/links/SceneUnitLinkOrderSkAnim.h"
#include "behaviour/BehaviorTree.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "units/ai/TreeNames.h"

DESCRIBE(SceneUnitLinkOrderSkAnim, SceneUnitLinkWorkSkAnim, idle);

constexpr float BackBeforeNextOrder = 10;    // seconds

void SceneUnitLinkOrderSkAnim::OnEnable() {
    SceneUnitLinkWorkSkAnim::OnEnable();
    Listen(OrderModule->OrderEvent, OrderEventName::SubmitOrder, {this, &SceneUnitLinkOrderSkAnim::OnSubmitOrder});
    BehaviorActionModule::Instance()->NextFrame({Weak(this), &SceneUnitLinkOrderSkAnim::UpdateState});
}
void SceneUnitLinkOrderSkAnim::OnDisable() {
    SceneUnitLinkWorkSkAnim::OnDisable();
    // A tree stopped here counts as not running, so the next StartTree enables it again.
    if (behaviorTree) behaviorTree->DisableBehavior();
}
void SceneUnitLinkOrderSkAnim::InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) {
    SceneUnitLinkWorkSkAnim::InitUnit(unitIds, bones);
    if (workAnimations.IsEmpty()) return LogError("{0} has nobody who brings the orders", entity->Path());
    pelican = workAnimations[0];
    StartTree();
}
/// A flight goes on although the post was out of sight meanwhile, or its bird was the one who had ordered.
void SceneUnitLinkOrderSkAnim::StartTree() {
    // The inherited StartTree switches the tree off and on, which would cut a flight short; a
    // running tree is left alone here.
    if (behaviorTree && !behaviorTree->IsRunning()) behaviorTree->EnableBehavior();
}

void SceneUnitLinkOrderSkAnim::OnSubmitOrder(Ref<NPCOrderSaveData> order) {
    if (!behaviorTree) return;
    // The variable goes in before the event, so the tree finds the right customer when it reacts.
    behaviorTree->SetVariable(BehaviorTreeKey::OrderNpc, order->npcId);
    behaviorTree->SendEvent(BDWorkEventName::SubmitOrder);
}

void SceneUnitLinkOrderSkAnim::PlayOrderAnim() {
    const float pause = OrderModule->GetOrderCD();
    OrderModule->SetOrderDuration(pause);
    // The wait begins when startWork has ended. With a pause of 60 it lasts 50 seconds; with a
    // pause of 10 or less it is zero and the bird turns round at once.
    SpineAnimControl::PlayAnimation(pelican->skAnimation, startWork, false, {Weak(this), [this, pause] {
        BehaviorActionModule::Instance()->WaitDelay(
            std::max(pause - BackBeforeNextOrder, 0.0f), {Weak(this), &SceneUnitLinkOrderSkAnim::ComeBack});
    }});
}
void SceneUnitLinkOrderSkAnim::ComeBack() {
    SpineAnimControl::PlayAnimation(pelican->skAnimation, endWork, false,
        {Weak(this), [this] { SpineAnimControl::PlayAnimation(pelican->skAnimation, idle, true); }});
}
