/*
 * Declares a component that drives a set of tweeners on one target object as a unit. The target is
 * settled at each request, and the group fields describe which tweeners belong. Both setup helpers
 * go through SetUpFactor, with 0 for the beginning and 1 for the end. Callbacks gather in
 * onFinished, while the two playing queries read the same counter, mActive.
 */
#pragma once
#include "tweens/VokTweener.h"

ENUM(VokPlayTweenReset, ContinueFromCurrent, RestartTween, RestartIfNotPlaying);
ENUM(VokPlayTweenEnable, DoNothing, EnableThenPlay);
ENUM(VokPlayTweenDisable, DisableAfterReverse = -1, DoNotDisable = 0, DisableAfterForward = 1);

/// Plays the tweeners of its group together: how windows open, entries appear and buttons give way.
struct VokPlayTween : BaseObject {
    using ResetOnPlay = VokPlayTweenReset;
    using EnableCondition = VokPlayTweenEnable;
    using DisableCondition = VokPlayTweenDisable;

    // Looked up at each call, so a change of tweenTarget counts from the next call on.
    Ref<Entity> TweenTarget() const { return tweenTarget ? tweenTarget : Ref<Entity>(entity); }
    List<Ref<VokTweener>> GetTweeners() const;
    bool IsGroup(const VokTweener& tweener) const;
    List<Ref<VokTweener>> GetGroupTweeners() const;

    void Play(bool forward);
    void PlayForward(bool setToBeginning = false);
    void PlayReverse(bool setUpToEnd = false);
    void SetupToBeginning() { SetUpFactor(0); }
    void SetupToEnd() { SetUpFactor(1); }
    void SetUpFactor(float factor);
    void Toggle();
    void Stop(bool resetToBegining = false);

    void SetTweenDelay(float value);
    void AddTweenDelay(float value);
    void SetTweenDuration(float value);
    void SetTweenDelayDelta(float value);
    void SetIgnoreTimeScale(bool value);
    void SetAnimationCurve(const Curve& curve);
    // Clears the number only. tweenGroupName stays, and a name that is set outweighs the number.
    void ResetTweenGroup() { tweenGroup = 0; }

    void AddOnFinished(const Action<>& callback) { onFinished.Add(callback); }
    void SetOnFinished(const Action<>& callback) { onFinished.Set(callback); }
    void RemoveOnFinished(const Action<>& callback) { onFinished.Remove(callback); }
    void RemoveAllOnFinished() { onFinished.Clear(); }

    bool IsPlayingByActive() const { return mActive > 0; }
    // Narrower than IsPlayingByActive: with mActive at 2 and onActivation at ContinueFromCurrent
    // this is false, while the other is true.
    bool IsPlaying() const { return mActive > 0 && onActivation == ResetOnPlay::RestartTween; }
    void DebugTweener();

    void OnStart() override;
    void OnEnable() override;
    void Update() override;

    Ref<Entity> tweenTarget;    // none: its own object
    int tweenGroup = 0;
    string tweenGroupName;                // when set on either side, names decide
    bool ignoreOtherPlayTween = false;    // tweeners that name this as their owner hear no other
    bool playOnEnable = false;
    VokTweener::Direction playDirection = VokTweener::Direction::Forward;
    ResetOnPlay onActivation = ResetOnPlay::ContinueFromCurrent;
    EnableCondition ifDisabledOnPlay = EnableCondition::DoNothing;
    DisableCondition disableWhenFinished = DisableCondition::DoNotDisable;
    bool includeChildren = false;
    EventDelegates onFinished;

private:
    void OnFinished();
    // No value means that no list is held, which differs from holding an empty one.
    optional<List<Ref<VokTweener>>> mTweens;    // until the check after their end
    int mActive = 0;
};
