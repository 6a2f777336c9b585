/*
 * Plays the tweeners of one group on a target together and tells once the last has ended. Play
 * gathers them, counts those it starts in mActive and hooks OnFinished to each, which counts down
 * and runs the finished list at 0. Apart from that, Update watches the gathered tweeners and hides
 * the target when they have come to rest in the direction that disableWhenFinished asks for.
 * Setting up to an end belongs before Play, because it stops motions and clears the count.
 */
#include "tweens/VokPlayTween.h"

DESCRIBE(VokPlayTween, BaseObject, (tweenTarget), tweenGroup, tweenGroupName, ignoreOtherPlayTween, playOnEnable, playDirection,
    onActivation, ifDisabledOnPlay, disableWhenFinished, includeChildren, (onFinished), Play, PlayForward, PlayReverse,
    SetupToBeginning, SetupToEnd, Toggle, Stop);

/// The one whose finished list runs at this moment: others that end meanwhile keep quiet.
static PerGame<Ref<VokPlayTween>> current;

List<Ref<VokTweener>> VokPlayTween::GetTweeners() const {
    return includeChildren ? TweenTarget()->FindComponents<VokTweener>() : TweenTarget()->GetComponents<VokTweener>();
}

bool VokPlayTween::IsGroup(const VokTweener& tweener) const {
    // A tweener whose own VokPlayTween has ignoreOtherPlayTween obeys that one alone.
    if (tweener.parentPlayTween && tweener.parentPlayTween->ignoreOtherPlayTween && tweener.parentPlayTween.Get() != this)
        return false;
    // Numbers count when neither side has a name. As soon as one has, the names must be equal and
    // the numbers are ignored: group 1 named "open" does not match group 1 without a name.
    if (tweenGroupName.empty() && tweener.tweenGroupName.empty()) return tweenGroup == tweener.tweenGroup;
    return tweenGroupName == tweener.tweenGroupName;
}

List<Ref<VokTweener>> VokPlayTween::GetGroupTweeners() const {
    return GetTweeners().Where([this](auto& tweener) { return IsGroup(*tweener); });
}

void VokPlayTween::Play(bool forward) {
    mActive = 0;
    const auto target = TweenTarget();
    if (!target->IsActiveInScene()) {
        if (ifDisabledOnPlay != EnableCondition::EnableThenPlay) return;
        target->SetActive(true);
    }
    mTweens = GetTweeners();
    if (mTweens->IsEmpty()) {
        // There is no motion to wait for, so the target is hidden at once, whichever direction was
        // asked for.
        if (disableWhenFinished != DisableCondition::DoNotDisable) target->SetActive(false);
        return;
    }
    // The component's own direction turns the caller's round: PlayForward then plays in reverse.
    if (playDirection == VokTweener::Direction::Reverse) forward = !forward;
    // Over a copy, since handlers called during the loop may change or reset mTweens. For the same
    // reason the target's state is looked at again for each one.
    for (auto& tweener : List(*mTweens)) {
        if (!tweener || !IsGroup(*tweener)) continue;
        if (!target->IsActiveInScene()) target->SetActive(true);
        ++mActive;
        if (playDirection == VokTweener::Direction::Toggle) {
            // With true the handler is dropped after its call. The one added further down stays,
            // and adding it again at the next Play does not double it.
            tweener->AddOnFinished({this, &VokPlayTween::OnFinished}, true);
            tweener->Toggle();
            continue;
        }
        if (onActivation == ResetOnPlay::RestartTween ||
            (onActivation == ResetOnPlay::RestartIfNotPlaying && !tweener->Enabled()))
            tweener->Replay(forward);
        tweener->AddOnFinished({this, &VokPlayTween::OnFinished});
        tweener->Play(forward);
    }
}

void VokPlayTween::PlayForward(bool setToBeginning) {
    if (setToBeginning) SetupToBeginning();
    Play(true);
}
void VokPlayTween::PlayReverse(bool setUpToEnd) {
    if (setUpToEnd) SetupToEnd();
    Play(false);
}
/// They stand still there: a motion that was cut off when its window closed would go on when that opens again.
void VokPlayTween::SetUpFactor(float factor) {
    // Nobody is waited for now: an end that still comes takes the count to -1, which is not 0 and
    // stays silent.
    mActive = 0;
    for (auto& tweener : GetGroupTweeners()) {
        // Looping ones are set to the factor as well but go on from there.
        if (tweener->style == VokTweener::Style::Once) tweener->Stop();
        tweener->SetUpFactor(factor);
    }
}
void VokPlayTween::Toggle() {
    for (auto& tweener : GetGroupTweeners()) tweener->Toggle();
}
void VokPlayTween::Stop(bool resetToBegining) {
    for (auto& tweener : GetTweeners())
        if (tweener->tweenGroup == tweenGroup) tweener->Stop(resetToBegining);
}

void VokPlayTween::SetTweenDelay(float value) {
    for (auto& tweener : GetGroupTweeners()) tweener->delay = value;
}
void VokPlayTween::AddTweenDelay(float value) {
    // Added to what each has, so the gaps between them stay: 0 and 0.2 become 0.5 and 0.7 with
    // 0.5.
    for (auto& tweener : GetGroupTweeners()) tweener->delay += value;
}
void VokPlayTween::SetTweenDuration(float value) {
    for (auto& tweener : GetGroupTweeners()) tweener->duration = value;
}
void VokPlayTween::SetTweenDelayDelta(float value) {
    for (auto& tweener : GetGroupTweeners()) tweener->delayDelta = value;
}
void VokPlayTween::SetIgnoreTimeScale(bool value) {
    for (auto& tweener : GetGroupTweeners()) tweener->IgnoreTimeScale(value);
}
void VokPlayTween::SetAnimationCurve(const Curve& curve) {
    for (auto& tweener : GetGroupTweeners()) tweener->animationCurve = curve;
}

void VokPlayTween::DebugTweener() {
    mTweens = GetTweeners();
    string text;
    for (auto& tweener : *mTweens)
        if (tweener->tweenGroup == tweenGroup) {
            auto above = tweener->entity->Parent();
            text += (above ? above->name : "") + " => " + tweener->Name() + "\n";
        }
    Log("{0}", text);
}

void VokPlayTween::OnFinished() {
    // Counted down before current is looked at, so the count stays right even when this end is
    // kept quiet.
    if (--mActive != 0 || current) return;
    current = this;
    onFinished.Execute();
    current = nullptr;
}

void VokPlayTween::OnStart() {
    BaseObject::OnStart();
    if (!tweenTarget) tweenTarget = entity;
}

void VokPlayTween::OnEnable() {
    BaseObject::OnEnable();
    // Set to the beginning first, so it starts anew each time it is enabled.
    if (playOnEnable) PlayForward(true);
}

void VokPlayTween::Update() {
    if (disableWhenFinished == DisableCondition::DoNotDisable || !mTweens) return;
    bool isItsDirection = true;
    for (auto& tweener : *mTweens)
        if (tweener && IsGroup(*tweener)) {
            if (tweener->Enabled()) return;
            // Compared as numbers: DisableCondition and Direction must keep equal values for the
            // same direction.
            if (int(tweener->direction()) != int(disableWhenFinished)) isItsDirection = false;
        }
    // Forgotten whichever way they went, so the question is settled until the next Play. If none
    // belonged to the group, isItsDirection is still true and the target is hidden.
    mTweens.reset();
    if (isItsDirection) TweenTarget()->SetActive(false);
}
