/*
 * Turns triggers going on or off into behaviour trees, story actions, machine states and skeleton
 * motions. Each TurnOnHandle and TurnOffHandle here runs the base handler first and then its own
 * work. What a trigger starts often ends later, so the ends come back through callbacks: a
 * completed story list raises actEnd, a finished machine state raises onStateFinish, and a
 * finished motion arrives in PlayComplete. Handlers on a tree or a machine are kept from doubling,
 * because a trigger may be turned on more than once.
 */
#include "animation/StateTriggers.h"
#include "animation/SpineAnimControl.h"
#include "animation/VokStateMachine.h"
#include "behaviour/BehaviorTree.h"
#include "config/story/BehaviorContentData.h"
#include "flow/BehaviorActionModule.h"
#include "frame/TestDebugLog.h"

DESCRIBE(BehaviourActionTriggerData, Object, (behaviorTree), list);
DESCRIBE(BehaviourActionTrigger, TriggerObject, turnOnBehaviour, turnOffBehaviour, (actEnd), exitOff);
DESCRIBE(EngineEventTrigger, TriggerObject, (EngineAction));
DESCRIBE(ChangeStateTrigger, TriggerObject, (stateMachine), newIndex, justUnlock, forceEnter, (onStateFinish));
DESCRIBE(SKBaseTrigger, TriggerObject, (skAnim));
DESCRIBE(RandomAnimTrigger, SKBaseTrigger, animations, isLoop, (onHandles), (onFinishHandles));
DESCRIBE(SKAnimTrigger, SKBaseTrigger, turnOn, turnOff, turnOnLoop, turnOffLoop, turnOnImmediately, turnOffImmediately,
    autoTurnOff, (onHandles), (onFinishHandles), (offHandles), (offFinishHandles));

// ---- behaviour

static void LogTree(const char* what, const Ref<BehaviorTree>& tree) {
    // The text is built inside the lambda, and a null tree adds an empty name instead of being
    // read.
    TestDebugLog::BehaviorLog([&] { return what + (tree ? tree->Name() : string()); });
}

void BehaviourActionTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    TurnBehaviour(turnOnBehaviour);
}
void BehaviourActionTrigger::TurnOffHandle() {
    TriggerObject::TurnOffHandle();
    TurnBehaviour(turnOffBehaviour);
    if (!exitOff || !turnOnBehaviour || !turnOnBehaviour->behaviorTree) return;
    // The new behaviour was only handed to WaitForEndOfFrame above, while the old tree is disabled
    // directly in this call.
    LogTree("退出状态并停止行为树：", runingBehaviorTree);
    turnOnBehaviour->behaviorTree->DisableBehavior();
}
void BehaviourActionTrigger::TurnBehaviour(const Ref<BehaviourActionTriggerData>& data) {
    // The lambda holds its own reference to data, so the waiting call starts this data even if the
    // trigger's field is given another one meanwhile.
    BehaviorActionModule::Instance()->WaitForEndOfFrame({this, [this, data] { StartBehaviour(data); }});
}
void BehaviourActionTrigger::StartBehaviour(const Ref<BehaviourActionTriggerData>& data) {
    // Without data nothing starts, so actEnd isn't raised either.
    if (!data) return;
    if (data->behaviorTree) {
        runingBehaviorTree = data->behaviorTree;
        LogTree("开始执行行为树：", runingBehaviorTree);
        // Taking the handler off before adding it leaves exactly one, however often the same tree
        // is started. It has to be on before EnableBehavior, or a tree that ends at once would go
        // unheard.
        runingBehaviorTree->onBehaviorEnd -= {this, &BehaviourActionTrigger::OnTreeEnd};
        runingBehaviorTree->onBehaviorEnd += {this, &BehaviourActionTrigger::OnTreeEnd};
        runingBehaviorTree->EnableBehavior();
    }
    // The list starts with or without a tree, and actEnd follows this list alone: the end of the
    // tree is only logged and unhooked.
    BehaviorActionModule::Instance()->StartBehaviorActions(
        data->list, {.Complete = {this, &BehaviourActionTrigger::OnBehaviorComplete}});
}
void BehaviourActionTrigger::OnTreeEnd(Ref<BehaviorTree> tree) {
    LogTree("结束执行行为树：", tree);
    // The handler leaves the tree that reports its end, not runingBehaviorTree, which may be a
    // later one by now.
    tree->onBehaviorEnd -= {this, &BehaviourActionTrigger::OnTreeEnd};
}

void EngineEventTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    EngineAction();
}

// ---- states

void ChangeStateTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    if (!stateMachine) return;
    // exchange returns the old flag, so only the first of several turn-ons subscribes. This comes
    // before ChangeState because a state may finish while it is being entered.
    if (!std::exchange(isRegister, true)) stateMachine->OnStateFinished += {this, &ChangeStateTrigger::OnStateFinishHandle};
    // Leaving first empties the machine's current state; otherwise ChangeState would ignore a
    // request for the state it is already in.
    if (forceEnter) stateMachine->Exit();
    stateMachine->ChangeState(newIndex, justUnlock);
}
void ChangeStateTrigger::TurnOffHandle() {
    TriggerObject::TurnOffHandle();
    RemoveRegister();
}
void ChangeStateTrigger::OnDestroy() {
    TriggerObject::OnDestroy();
    RemoveRegister();
}
void ChangeStateTrigger::RemoveRegister() {
    if (!stateMachine) return;
    // The next TurnOnHandle subscribes again because of this.
    isRegister = false;
    stateMachine->OnStateFinished -= {this, &ChangeStateTrigger::OnStateFinishHandle};
}

// ---- figures

Ref<SkeletonComponent> SKBaseTrigger::SkAnim() {
    // Looked up at the first use and then kept, so a later change of skAnim has no effect once a
    // skeleton was found. A failed search is repeated at the next call.
    if (!_animation) _animation = skAnim ? skAnim->GetComponent<SkeletonComponent>() : GetComponent<SkeletonComponent>();
    return _animation;
}
void SKBaseTrigger::OnDestroy() {
    TriggerObject::OnDestroy();
    // Takes the kept field rather than SkAnim(), so that being destroyed doesn't begin a new
    // search.
    SpineAnimControl::Remove(_animation);
}
bool SKBaseTrigger::PlayAnimation(const string& animName, bool isLoop, const Action<>& complete) {
    return SpineAnimControl::PlayAnimation(SkAnim(), animName, isLoop, complete);
}
void SKBaseTrigger::UpdateImmediately() { SpineAnimControl::UpdateAnimationImmediately(SkAnim()); }
void SKBaseTrigger::ClearMix() { SpineAnimControl::ClearTracks(SkAnim()); }
void SKBaseTrigger::ResetState() {
    DeleteInvokes();
    TurnOff();
}

void RandomAnimTrigger::TurnOnHandle() {
    SKBaseTrigger::TurnOnHandle();
    onHandles();
    // With no animations onHandles has still run, but no motion starts and so onFinishHandles
    // doesn't follow.
    if (animations.IsEmpty()) return;
    const string animName = animations[Random(0, animations.Count())];
    SpineAnimControl::ClearTrack(SkAnim(), 0);    // so that the one on show begins again, too
    PlayAnimation(animName, isLoop, {this, &RandomAnimTrigger::PlayComplete});
}

void SKAnimTrigger::TurnOnHandle() {
    SKBaseTrigger::TurnOnHandle();
    onHandles.Execute();
    PlayAnimation(turnOn, turnOnLoop, {this, &SKAnimTrigger::PlayComplete});
    // Comes after PlayAnimation, so that the update works on the new motion.
    if (turnOnImmediately) UpdateImmediately();
}
void SKAnimTrigger::TurnOffHandle() {
    SKBaseTrigger::TurnOffHandle();
    offHandles.Execute();
    PlayAnimation(turnOff, turnOffLoop, {this, &SKAnimTrigger::PlayComplete});
    if (turnOffImmediately) UpdateImmediately();
}
// Both motions end here, and the trigger's state at that moment tells which handlers are due. With
// autoTurnOff the end of the first motion calls onFinishHandles and then TurnOff; when the off
// motion ends in turn, IsTurnOn() is false and offFinishHandles runs, which closes the round.
void SKAnimTrigger::PlayComplete() {
    if (!IsTurnOn()) return offFinishHandles.Execute();
    onFinishHandles.Execute();
    if (autoTurnOff) TurnOff();
}
