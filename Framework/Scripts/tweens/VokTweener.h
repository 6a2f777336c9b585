/*
 * Declares the base that turns time into a factor, and the project-wide setting for its speed. A
 * caller gets a tweener from Begin, chains the setters and lets the frames drive it; an heir
 * supplies OnUpdate to apply the eased factor. Playing means being enabled: Stop and the end of a
 * Once run disable the component, while Pause leaves it enabled and standing still.
 */
#pragma once
#include "resources/Resources.h"
#include "tweens/EventDelegate.h"
#include "tweens/VokTweenMath.h"
#include "ui/BaseObject.h"

struct VokPlayTween;
using TweenCallback = Action<>;

ENUM(VokTweenerStyle, Once, Loop, PingPong);
ENUM(VokTweenerDirection, Reverse = -1, Toggle = 0, Forward = 1);
ENUM(IgnoreTimeType, DontChanged, ForceIgnoreTimeScale, ForceDontIgnoreTimeScale);

/// One speed for all tweeners, VokTweenSetting.asset. It counts unless justEnableOnEditor is set.
struct VokTweenSetting : SettingsAsset {
    static Ref<VokTweenSetting> Instance();
    static bool IsEnable();
    static float GetTimeScale();
    static void CheckIgnoreTimeScale(bool& ignoresTimeScale);
    bool justEnableOnEditor = true;
    float timeScale = 1;
    // DontChanged leaves the decision to each tweener; the other two override it.
    IgnoreTimeType ignoreTimeType = IgnoreTimeType::DontChanged;
};

/// Leads a factor from 0 to 1 in some time; its heirs turn it into a place, a size, a colour.
struct VokTweener : BaseObject {
    using Style = VokTweenerStyle;
    using Direction = VokTweenerDirection;

    // It can lie outside 0 to 1 when the curve or the ease overshoots. isFinished is true on the
    // step that ends a Once run and from SetupToFactor.
    virtual void OnUpdate(float factor, bool isFinished) = 0;    // the eased factor
    // Called at the end of ResetValue: an heir clears here what a reused tweener must not carry
    // over.
    virtual void OnResetHandle() {}
    // Called by Kill before Destroy, while the component is still whole.
    virtual void OnBeKilledHandle() {}
    virtual void SetStartToCurrentValue() {}
    virtual void SetEndToCurrentValue() {}

    void Play(bool forward);    // shows its first step at once
    // Keeps the direction of the last run.
    void Play() { Play(IsForward()); }
    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    void Replay(bool forward);
    void Replay() { Replay(IsForward()); }
    void Toggle();    // turns back, or starts from the beginning
    void TogglePlay();
    // Without the reset the factor stays, and a later Play goes on from it after a new delay.
    void Stop(bool resetToBegining = false);
    // The elapsed time is kept, so UnPause does not start the delay again.
    void Pause() { mPause = true; }
    void UnPause() { mPause = false; }
    void TogglePause() { mPause = !mPause; }
    void Kill();

    void ResetToBeginning();
    // Goes to 0 in either direction and leaves the delay alone, unlike ResetToBeginning, which
    // goes to 1 for a reverse run and starts the delay anew.
    void SetupToBeginning() { SetUpFactor(0); }
    void SetupToEnd() { SetUpFactor(1); }
    void SetUpFactor(float factor);
    void SetupToFactor(float factor);
    // Shows a factor without storing it: the next step goes on from mFactor.
    void Sample(float factor, bool isFinished) { OnUpdate(CalcFactorValue(factor), isFinished); }
    float GetNextFactor() const;    // what the next step would give

    // Takes effect at the end of a Once run; Loop and PingPong do not end by themselves. The
    // setters return the base type, so an heir's own methods cannot follow them in a chain.
    Ref<VokTweener> SetAutoKill(bool value) {
        mAutoKill = value;
        return this;
    }
    // Anything but linear leaves animationCurve unused.
    Ref<VokTweener> SetEasyType(EaseMethod value) {
        easeMethod = value;
        return this;
    }
    // Read when a run begins; a change during the run counts from the next one.
    Ref<VokTweener> SetDelay(float value) {
        delay = value;
        return this;
    }
    Ref<VokTweener> SetLoopType(Style value) {
        style = value;
        return this;
    }
    // Replaces the callbacks that are there, while AddOnUpdate keeps them.
    Ref<VokTweener> SetOnUpdate(const TweenCallback& value) {
        onUpdateCallback = value;
        return this;
    }
    Ref<VokTweener> AddOnUpdate(const TweenCallback& value) {
        onUpdateCallback += value;
        return this;
    }
    Ref<VokTweener> RemoveOnUpdate(const TweenCallback& value) {
        onUpdateCallback -= value;
        return this;
    }
    // Added to delay, and kept by ResetValue, so it also holds for the next use of the tweener.
    void SetDelayDelta(float value) { delayDelta = value; }
    void SetRecycleAble(bool value) { isRecycleAble = value; }
    void ResetTweenGroup() { tweenGroup = 0; }

    Ref<VokTweener> SetOnFinished(const Action<>& callback) {
        onFinished.Set(callback);
        return this;
    }
    Ref<VokTweener> SetOnFinished(const Ref<EventDelegate>& record) {
        onFinished.Set(record);
        return this;
    }
    Ref<VokTweener> AddOnFinished(const Action<>& callback, bool oneShot = false) {
        onFinished.Add(callback, oneShot);
        return this;
    }
    Ref<VokTweener> AddOnFinished(const Ref<EventDelegate>& record) {
        onFinished.Add(record);
        return this;
    }
    Ref<VokTweener> OnComplete(const Action<>& callback, bool oneShot = false) { return AddOnFinished(callback, oneShot); }
    void RemoveOnFinished(const Action<>& callback) { onFinished.Remove(callback); }
    void RemoveOnFinished(const Ref<EventDelegate>& record) { onFinished.Remove(*record); }
    void RemoveAllOnFinished() { onFinished.Clear(); }

    float amountPerDelta();
    VokTweenerDirection direction();
    // A duration of 0 counts as forward, whatever direction was asked for.
    bool IsForward() { return duration == 0 || amountPerDelta() >= 0; }
    float tweenFactor() const { return mFactor; }
    // Stores the factor without showing it; the next step does that.
    void tweenFactor(float value) { mFactor = Clamp01(value); }
    bool IsPause() const { return mPause; }
    // Also true while the delay is still running.
    bool IsPlaying() const { return !mPause && Enabled(); }
    // A tweener that is part of a sequence is not given away, even if it allows recycling.
    bool IsRecycleable() const { return isRecycleAble && !isSequenced; }
    bool IgnoreTimeScale() const { return ignoreTimeScale; }
    void IgnoreTimeScale(bool value);

    /// A ready, enabled tweener of that class on the object: one that templates have not put into a group, or a new one.
    template <class T> static Ref<T> Begin(const Ref<Entity>& object, float duration) {
        auto tweener = object->GetComponents<T>().Find([](auto& known) { return known->tweenGroup == 0; });
        if (!tweener) tweener = object->AddComponent<T>();
        // A tween that is still running is taken over: it starts again at 0 and loses its
        // callbacks. The duration is set afterwards, and the speed follows it at the next
        // amountPerDelta.
        tweener->ResetValue();
        tweener->duration = duration;
        tweener->Enabled(true);
        return tweener;
    }
    void ResetValue();

    void OnAwake() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override {
        // Exactly one of Update and FixedUpdate makes the steps, or time would count twice.
        if (!useFixedTime) CheckUpdate();
    }
    void FixedUpdate() override {
        if (useFixedTime) CheckUpdate();
    }

    Ref<VokPlayTween> parentPlayTween;
    EaseMethod easeMethod = EaseMethod::linear;    // linear: the curve decides
    Style style = Style::Once;
    Curve animationCurve;
    bool ignoreTimeScale = true;
    bool useFixedTime = false;
    float delay = 0, delayDelta = 0;
    float duration = 1;
    // 0 means free: Begin may reuse the tweener. Any other group keeps it from that.
    int tweenGroup = 0;
    string tweenGroupName;
    EventDelegates onFinished;
    bool isSequenced = false;
    bool isRecycleAble = true;

protected:
    float CalcFactorValue(float factor) const;
    void CheckUpdate();
private:
    void Face(bool forward);
    Routine StepAtEndOfFrame();
    float Delta() const;

    bool mStarted = false;    // the delay of this run counts
    // delay + delayDelta, fixed when the run begins.
    float mStartTime = 0;
    float mDuration = 0;             // for which mAmountPerDelta holds
    float mAmountPerDelta = 1000;    // per second; its sign is the direction
    // The raw factor, before curve or ease.
    float mFactor = 0;
    // Since the beginning of the run, with the delay included and pauses left out.
    float mTime = 0;
    bool mAutoKill = false;
    bool mPause = false;
    TweenCallback onUpdateCallback;
    // The flag that counts, after the setting has had its say over ignoreTimeScale.
    bool ignoreScale = true;
    float timeScale = 1;
};
