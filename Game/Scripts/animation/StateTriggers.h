#pragma once
#include "tweens/EventDelegate.h"
#include "ui/EventList.h"
#include "ui/widgets/TriggerObject.h"

struct BehaviorContentData;
struct BehaviorTree;
struct SkeletonComponent;
struct VokStateMachine;

struct BehaviourActionTriggerData : Object {
    Ref<BehaviorTree> behaviorTree;
    List<Ref<BehaviorContentData>> list;
};
/// Starts a behaviour tree and story actions when it is turned on, and others when it is turned off.
struct BehaviourActionTrigger : TriggerObject {
    void TurnOnHandle() override;
    void TurnOffHandle() override;
    Ref<BehaviourActionTriggerData> turnOnBehaviour = New<BehaviourActionTriggerData>(),
                                    turnOffBehaviour = New<BehaviourActionTriggerData>();
    EventList<> actEnd;      // after the story actions of either
    bool exitOff = false;    // turned off, it also ends the tree that it has started
private:
    void TurnBehaviour(const Ref<BehaviourActionTriggerData>& data);
    void StartBehaviour(const Ref<BehaviourActionTriggerData>& data);
    void OnTreeEnd(Ref<BehaviorTree> tree);
    void OnBehaviorComplete() { actEnd(); }
    Ref<BehaviorTree> runingBehaviorTree;
};

/// Calls what the template has bound.
struct EngineEventTrigger : TriggerObject {
    void TurnOnHandle() override;
    EventList<> EngineAction;
};

/// Brings a machine into another state.
struct ChangeStateTrigger : TriggerObject {
    void TurnOnHandle() override;
    void TurnOffHandle() override;
    void OnDestroy() override;
    Ref<VokStateMachine> stateMachine;
    int newIndex = 0;
    bool justUnlock = false;
    bool forceEnter = false;    // also when it is in that state already
    EventList<> onStateFinish;
private:
    void OnStateFinishHandle(int index) {
        if (index == newIndex) onStateFinish();
    }
    void RemoveRegister();
    bool isRegister = false;
};

/// The base of those that play a figure.
struct SKBaseTrigger : TriggerObject {
    void OnDestroy() override;
    Ref<SkeletonComponent> SkAnim();
    bool PlayAnimation(const string& animName, bool isLoop, const Action<>& complete = {});
    void UpdateImmediately();
    void ClearMix();
    void ResetState();
    Ref<Component> skAnim;    // the figure, or something on its object; none: this trigger's own
private:
    Ref<SkeletonComponent> _animation;
};

/// Plays any of its motions.
struct RandomAnimTrigger : SKBaseTrigger {
    void TurnOnHandle() override;
    List<string> animations;
    bool isLoop = false;
    EventList<> onHandles, onFinishHandles;
private:
    void PlayComplete() { onFinishHandles(); }
};

/// Plays one motion when it is turned on, and another one when it is turned off.
struct SKAnimTrigger : SKBaseTrigger {
    bool CanTurnOn() const override { return skAnim && SKBaseTrigger::CanTurnOn(); }
    bool CanTurnOff() const override { return skAnim && SKBaseTrigger::CanTurnOff(); }
    void TurnOnHandle() override;
    void TurnOffHandle() override;
    string turnOn, turnOff;
    bool turnOnLoop = false, turnOffLoop = false;
    bool turnOnImmediately = false, turnOffImmediately = false;    // this frame shows it
    bool autoTurnOff = false;                                      // when its motion has come to its end
    EventDelegates onHandles, onFinishHandles, offHandles, offFinishHandles;
private:
    void PlayComplete();
};
