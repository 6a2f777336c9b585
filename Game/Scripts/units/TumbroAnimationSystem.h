#pragma once
#include "animation/BaseAnimationSystem.h"

/// Which motions a friend shows when he stands, walks and runs. His template names them.
struct TumbroAnimationSystem : BaseSpineAnimSystem {
    void OnSetActionHandle(AvatarActionType type, const Ref<Object>& data) override;
    bool HasRunAnimation() const override { return HasAnimation(GetAvatarActionAnim(AvatarActionType::Run, run)); }

    string GetIdleAni() const { return GetAvatarActionAnim(AvatarActionType::Idle, idle); }
    string GetWalkAni() const { return GetAvatarActionAnim(AvatarActionType::Move, move); }
    string GetAvatarActionAnim(AvatarActionType type, const string& usual) const;

    string idle, move, run;
    string startMove, endMove;    // once, as he sets out and as he arrives
};
