/*
 * Moves a factor between 0 and 1 over time, eases it and hands it to OnUpdate. CheckUpdate makes
 * the steps; it is reached from the frame updates, from OnStart, from Play and at the end of the
 * frame after a later enabling. While mStarted is false the next CheckUpdate opens a new run, with
 * its delay counted from zero. The sign of mAmountPerDelta holds the direction, so code that
 * changes the speed has to keep it.
 */
#include "tweens/VokTweener.h"
#include "tweens/VokPlayTween.h"

DESCRIBE(VokTweenSetting, SettingsAsset, justEnableOnEditor, timeScale, ignoreTimeType);
DESCRIBE(VokTweener, BaseObject, (parentPlayTween), easeMethod, style, animationCurve, ignoreTimeScale, useFixedTime, delay,
    delayDelta, duration, tweenGroup, tweenGroupName, (onFinished), PlayForward, PlayReverse, ResetToBeginning, Kill);

static constexpr float AtOnce = 1000;    // per second, when the duration is 0

Ref<VokTweenSetting> VokTweenSetting::Instance() {
    return SettingsOf<VokTweenSetting>("VokTweenSetting", "项目未设置VokTweenSetting");
}
// False without the asset as well; then the speed is 1 and the flags of the tweeners stay as they
// are.
bool VokTweenSetting::IsEnable() {
    auto setting = Instance();
    return setting && !setting->justEnableOnEditor;
}
float VokTweenSetting::GetTimeScale() { return IsEnable() ? Instance()->timeScale : 1; }
void VokTweenSetting::CheckIgnoreTimeScale(bool& ignoresTimeScale) {
    if (IsEnable() && Instance()->ignoreTimeType != IgnoreTimeType::DontChanged)
        ignoresTimeScale = Instance()->ignoreTimeType == IgnoreTimeType::ForceIgnoreTimeScale;
}

void VokTweener::OnAwake() {
    BaseObject::OnAwake();
    // The effective flag is kept apart from ignoreTimeScale, so the setting never overwrites the
    // component's own value. The speed is read here once; a later change of the setting does not
    // reach this tweener.
    ignoreScale = ignoreTimeScale;
    timeScale = VokTweenSetting::GetTimeScale();
    VokTweenSetting::CheckIgnoreTimeScale(ignoreScale);
}
void VokTweener::OnStart() {
    BaseObject::OnStart();
    CheckUpdate();
}
void VokTweener::OnEnable() {
    BaseObject::OnEnable();
    // Before the first start OnStart makes the first step instead.
    if (IsStarted()) StartRoutine(StepAtEndOfFrame());
}
void VokTweener::OnDisable() {
    BaseObject::OnDisable();
    // The factor stays, so enabling again goes on from there, but after a new delay.
    mStarted = false;
}
void VokTweener::OnDestroy() {
    BaseObject::OnDestroy();
    onUpdateCallback = {};
    onFinished.Clear();
}
Routine VokTweener::StepAtEndOfFrame() {
    co_await EndOfFrame();
    // The component may have been disabled again within the same frame.
    if (IsActiveAndEnabled()) CheckUpdate();
}

float VokTweener::amountPerDelta() {
    if (duration == 0) return AtOnce;
    if (duration != mDuration) {
        mDuration = duration;
        // A new duration changes the speed but not the direction: 0.5 in reverse gives -2.
        mAmountPerDelta = std::copysign(std::abs(1 / duration), mAmountPerDelta);
    }
    return mAmountPerDelta;
}
VokTweenerDirection VokTweener::direction() { return IsForward() ? Direction::Forward : Direction::Reverse; }

void VokTweener::IgnoreTimeScale(bool value) {
    ignoreTimeScale = ignoreScale = value;
    VokTweenSetting::CheckIgnoreTimeScale(ignoreScale);
}

void VokTweener::Face(bool forward) { mAmountPerDelta = forward ? std::abs(amountPerDelta()) : -std::abs(amountPerDelta()); }
void VokTweener::Play(bool forward) {
    // Goes on from the current factor; only Replay returns to the start.
    Face(forward);
    Enabled(true);
    CheckUpdate();
}
/// Without a step: it could be the last one of the run before.
void VokTweener::Replay(bool forward) {
    // The direction comes first, because ResetToBeginning chooses its end by the sign.
    Face(forward);
    ResetToBeginning();
    Enabled(true);
}
void VokTweener::Toggle() {
    // Above 0 the direction is reversed; at 0 it can only go forward.
    mAmountPerDelta = mFactor > 0 ? -amountPerDelta() : std::abs(amountPerDelta());
    Enabled(true);
}
void VokTweener::TogglePlay() {
    if (Enabled()) Stop();
    else Play();
}
void VokTweener::Stop(bool resetToBegining) {
    Enabled(false);
    if (resetToBegining) ResetToBeginning();
}
void VokTweener::Kill() {
    OnBeKilledHandle();
    Destroy();
}

void VokTweener::ResetToBeginning() {
    mStarted = false;
    // The beginning of a reverse run is 1.
    mFactor = amountPerDelta() < 0 ? 1.0f : 0.0f;
    Sample(mFactor, false);
}
void VokTweener::SetUpFactor(float factor) {
    mFactor = Clamp01(factor);
    Sample(mFactor, false);
}
void VokTweener::SetupToFactor(float factor) {
    // Differs from SetUpFactor only in telling OnUpdate that this is the end; onFinished is not
    // executed.
    mFactor = Clamp01(factor);
    Sample(mFactor, true);
}

void VokTweener::ResetValue() {
    // Makes a used tweener like new for Begin. Duration, delayDelta and the group are left as they
    // are. OnResetHandle comes last, so an heir can still change these defaults.
    mStarted = false;
    mFactor = 0;
    mAmountPerDelta = std::abs(amountPerDelta());
    style = Style::Once;
    animationCurve = {};
    mAutoKill = mPause = false;
    easeMethod = EaseMethod::linear;
    IgnoreTimeScale(true);
    useFixedTime = false;
    delay = mTime = 0;
    onUpdateCallback = {};
    RemoveAllOnFinished();
    OnResetHandle();
}

float VokTweener::CalcFactorValue(float factor) const {
    // Only the input is clamped: a curve or an ease such as easeOutBack may return more than 1.
    factor = Clamp01(factor);
    if (easeMethod == EaseMethod::linear) return animationCurve.Evaluate(factor);
    auto ease = VokTweenMath::GetEasingFunction(easeMethod);
    return ease ? ease(0, 1, factor) : factor;
}

float VokTweener::Delta() const {
    if (!ignoreScale) return Frame::deltaTime * timeScale;
    return (Frame::isFixedStep ? Frame::FixedStep : Frame::unscaledDeltaTime) * timeScale;
}

/// A factor that has left 0 to 1 comes in again: from the other side, or turning back.
static void WrapFactor(VokTweenerStyle style, float& factor, float& amount) {
    // Loop takes 1.25 to 0.25. PingPong takes 1.25 to 0.75 and -0.25 to 0.25, and turns the
    // direction each time.
    if (style == VokTweenerStyle::Loop && factor > 1) factor -= std::floor(factor);
    if (style != VokTweenerStyle::PingPong || (factor >= 0 && factor <= 1)) return;
    factor = factor > 1 ? 1 - (factor - std::floor(factor)) : -factor - std::floor(-factor);
    amount = -amount;
}

float VokTweener::GetNextFactor() const {
    // Looks ahead without moving the factor, and counts neither delay nor pause. The cast is
    // needed because amountPerDelta may refresh its stored speed.
    float factor = mFactor + (duration == 0 ? 1 : Delta() * const_cast<VokTweener*>(this)->amountPerDelta());
    float amount = 1;
    WrapFactor(style, factor, amount);
    return CalcFactorValue(factor);
}

void VokTweener::CheckUpdate() {
    const Ref<VokTweener> self = this;    // its end may take it away
    float delta = Delta();
    if (!mStarted) {
        // The first step of a run takes no time, so without a delay it shows the factor where it
        // stands.
        delta = 0;
        mStarted = true;
        mTime = 0;
        mStartTime = delay + delayDelta;
    }
    if (mPause) return;
    mTime += delta;
    if (mTime < mStartTime) return;

    // With a duration of 0.5 and steps of 0.3 seconds the factor goes 0, 0.6, 1.2; the last is
    // clamped to 1 and ends the run. Exactly 1 is not yet the end.
    mFactor += duration == 0 ? 1 : delta * amountPerDelta();
    if (style == Style::Once && (duration == 0 || mFactor > 1 || mFactor < 0)) {
        mFactor = Clamp01(mFactor);
        Sample(mFactor, true);
        // Disabled before the callbacks run, so that one of them can play the tweener again
        // without being undone here.
        Enabled(false);
        onFinished.Execute();
        if (mAutoKill) Kill();
    } else {
        WrapFactor(style, mFactor, mAmountPerDelta);
        Sample(mFactor, false);
    }
    // Also follows the last step, but is not reached while paused or waiting for the delay.
    onUpdateCallback();
}
