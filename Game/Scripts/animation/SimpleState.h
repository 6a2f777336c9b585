#pragma once
#include "animation/VokStateMachine.h"
#include "ui/EventList.h"

struct BoneFollower;
struct SkeletonComponent;
struct TriggerObject;

/// A part of what a state does.
struct BaseAction : BaseVokState {};

/// A state that is written in the scene: it does all its actions.
struct SimpleState : BaseVokState {
    void OnEnterHandle() override { DoStatesEnter(States()); }
    void OnUpdateHandle() override { DoStatesUpdate(States()); }
    void OnFixedUpdateHandle() override { DoStatesFixedUpdate(States()); }
    void OnExitHandle() override { DoStatesExit(States()); }
    bool HasAction() const override { return talkStateIndex >= 0; }
    List<Ref<BaseAction>> actions;
    int talkStateIndex = -1;
private:
    List<Ref<BaseVokState>> States() const {
        return actions.Select([](auto& action) { return Ref<BaseVokState>(action); });
    }
};

/// Something that a figure plays as long as the state lasts.
struct FigureAction : BaseAction {
    void OnDestroy() override;
    Ref<SkeletonComponent> Figure();
    Ref<Component> skAnim;    // on the figure's object; none: on this one
private:
    Ref<SkeletonComponent> _animation;
};
struct AnimAction : FigureAction {
    void OnEnterHandle() override;
    string idleAnim;
};
/// Idles, and every few seconds does something else once.
struct LazyAnimAction : FigureAction {
    void OnEnterHandle() override;
    void OnExitHandle() override;
    bool HasLazyAnim() const { return !lazyAnims.IsEmpty(); }
    List<string> idleAnims, lazyAnims;
    float randomTimeMin = 3, randomTimeMax = 5;
    bool keepMixOnEnter = true;    // a state that has just been unlocked is blended in
private:
    void PlayLazyAnim();
    void PlayNormalAnim();
    void OnLazyAnimEnd();
    int seed = 0;
};

struct TriggerAction : BaseAction {
    void OnEnterHandle() override;
    void OnExitHandle() override;
    List<Ref<TriggerObject>> triggers;
    bool offTriggersWhenExit = false;
    EventList<> exitEvent;
};

/// Pins its object to a bone that may become another.
struct BoneFollowerSettler : BaseObject {
    void OnAwake() override;
    void SetBone(const string& boneName);
    Ref<BoneFollower> boneFollower;
};
