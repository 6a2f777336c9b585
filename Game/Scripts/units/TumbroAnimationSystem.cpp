/*
 * Picks the motion for standing, walking and running; an overwrite for the action goes before the
 * name from the template.
 */
#include "units/TumbroAnimationSystem.h"

DESCRIBE(TumbroAnimationSystem, BaseSpineAnimSystem, idle, move, run, startMove, endMove);

string TumbroAnimationSystem::GetAvatarActionAnim(AvatarActionType type, const string& usual) const {
    const string other = GetOverwriteAnimation(type);
    return other.empty() ? usual : other;
}
void TumbroAnimationSystem::OnSetActionHandle(AvatarActionType type, const Ref<Object>&) {
    if (skAnim && !skAnim->Enabled()) skAnim->Enabled(true);
    SetEmptyAnimation(PlayAniTrackIndex::Action, 0.1f);
    if (type == AvatarActionType::Idle) {
        // Only a walk ends with the arrival motion. The idle name is looked up again when that is
        // over, so an overwrite set meanwhile counts.
        if (lastAvatarType != AvatarActionType::Move || endMove.empty()) return SetIdleAnimation(GetIdleAni());
        return PlayActionAnimation(endMove, {Weak(this), [this] { SetIdleAnimation(GetIdleAni()); }});
    }
    // Without a motion of its own, a run falls through to the walk below.
    if (type == AvatarActionType::Run && HasRunAnimation()) return SetBodyAnimation(GetAvatarActionAnim(type, run));
    if (type == AvatarActionType::Move && !startMove.empty()) return SetBodyAnimation(GetWalkAni(), startMove);
    if (type == AvatarActionType::Move || type == AvatarActionType::Run) SetBodyAnimation(GetWalkAni());
}
