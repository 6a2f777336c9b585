/*
 * Actions that a state carries out on entry and exit: looping an idle, throwing in random one-shot
 * motions, switching triggers. Figure actions find their skeleton component on first use and play
 * through SpineAnimControl. The lazy action runs in a circle: the end of a one-shot starts the
 * idle and a random wait, and the end of the wait starts the next one-shot, until the state is
 * left.
 */
#include "animation/SimpleState.h"
#include "animation/SpineAnimControl.h"
#include "figures/SkeletonAnimation.h"
#include "ui/widgets/TriggerObject.h"
#include "util/VokTool.h"

DESCRIBE(BaseAction, BaseVokState);
DESCRIBE(SimpleState, BaseVokState, actions, talkStateIndex);
DESCRIBE(FigureAction, BaseAction, (skAnim));
DESCRIBE(AnimAction, FigureAction, idleAnim);
DESCRIBE(LazyAnimAction, FigureAction, idleAnims, lazyAnims, randomTimeMin, randomTimeMax, keepMixOnEnter);
DESCRIBE(TriggerAction, BaseAction, triggers, offTriggersWhenExit, exitEvent);
DESCRIBE(BoneFollowerSettler, BaseObject, (boneFollower));

Ref<SkeletonComponent> FigureAction::Figure() {
    if (!_animation) _animation = (skAnim ? skAnim->entity : entity)->GetComponent<SkeletonComponent>();
    return _animation;
}
void FigureAction::OnDestroy() {
    BaseAction::OnDestroy();
    // The field is read directly, not through Figure(), so destruction does not start a lookup.
    SpineAnimControl::Remove(_animation);
}

void AnimAction::OnEnterHandle() {
    FigureAction::OnEnterHandle();
    SpineAnimControl::PlayAnimation(Figure(), idleAnim, true);
}

// ---- idle, and now and then not

void LazyAnimAction::OnEnterHandle() {
    FigureAction::OnEnterHandle();
    if (!HasLazyAnim()) return PlayNormalAnim();
    seed = Random(1, 10);
    if (keepMixOnEnter && EnterProperty() && EnterProperty()->justUnlock) return PlayLazyAnim();
    // From here the motion has to show without blending: the default mix is zero while it starts
    // and the figure is updated, and only then does the old mix return.
    const float mix = SpineAnimControl::GetDefaultMix(Figure());
    SpineAnimControl::SetDefaultMix(Figure(), 0);
    PlayLazyAnim();
    SpineAnimControl::UpdateAnimationImmediately(Figure());
    SpineAnimControl::SetDefaultMix(Figure(), mix);
}
void LazyAnimAction::PlayLazyAnim() {
    // The seed moves on before the pick, so successive plays do not ask RandomRange with the same
    // one. PlayNormalAnim uses the seed as it stands.
    ++seed;
    SpineAnimControl::PlayAnimation(Figure(), lazyAnims[VokTool::RandomRange(0, lazyAnims.Count(), seed)], false,
        {Weak(this), &LazyAnimAction::OnLazyAnimEnd});
}
void LazyAnimAction::PlayNormalAnim() {
    if (!idleAnims.IsEmpty())
        SpineAnimControl::PlayAnimation(Figure(), idleAnims[VokTool::RandomRange(0, idleAnims.Count(), seed)], true);
}
void LazyAnimAction::OnLazyAnimEnd() {
    PlayNormalAnim();
    const Action<> next{Weak(this), &LazyAnimAction::PlayLazyAnim};
    // An earlier wait is dropped first, so that two cannot run side by side. Once the state is
    // left, the idle still starts but no wait follows it.
    BehaviorActionModule::Instance()->StopWaitDelay(next);
    if (IsEnter()) BehaviorActionModule::Instance()->WaitRandomDelay(randomTimeMin, randomTimeMax, next);
}
void LazyAnimAction::OnExitHandle() {
    FigureAction::OnExitHandle();
    BehaviorActionModule::Instance()->StopWaitDelay({Weak(this), &LazyAnimAction::PlayLazyAnim});
}

void TriggerAction::OnEnterHandle() {
    BaseAction::OnEnterHandle();
    VokTool::TurnTriggers(triggers, true);
}
void TriggerAction::OnExitHandle() {
    BaseAction::OnExitHandle();
    // Listeners run before the triggers are turned off.
    exitEvent();
    if (offTriggersWhenExit) VokTool::TurnTriggers(triggers, false);
}

void BoneFollowerSettler::OnAwake() {
    BaseObject::OnAwake();
    // A follower assigned beforehand wins over the one on this object. With neither, SetBone does
    // nothing.
    if (!boneFollower) boneFollower = GetComponent<BoneFollower>();
}
void BoneFollowerSettler::SetBone(const string& boneName) {
    if (boneFollower) boneFollower->SetBone(boneName);
}
