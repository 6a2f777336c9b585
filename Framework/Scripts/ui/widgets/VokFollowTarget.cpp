/*
 * Moves an entity a share of the way to its target in each fixed step, or all the way when toEnd
 * is set.
 */
#include "ui/widgets/VokFollowTarget.h"

DESCRIBE(VokFollowTarget, BaseObject, (target), tweenSpeed, offset, followX, followY, followZ, followAngleX, followAngleY,
    followAngleZ, rotateTweenSpeed);

void VokFollowTarget::UpdateRender(bool toEnd) {
    if (!target) return;
    const bool follows[] = {followX, followY, followZ}, turns[] = {followAngleX, followAngleY, followAngleZ};
    // Speed 10 at a step of 0.02 gives 0.2: a gap of 10 shrinks to 8, then to 6.4.
    const float share = toEnd ? 1 : Clamp01(tweenSpeed * Frame::FixedStep),
                turn = toEnd ? 1 : Clamp01(rotateTweenSpeed * Frame::FixedStep);
    const Vector3 goal = target->Position() + offset, goalAngles = target->Rotation();
    Vector3 place = entity->Position(), angles = entity->Rotation();
    for (int axis = 0; axis < 3; ++axis) {
        if (follows[axis]) place[axis] += share * (goal[axis] - place[axis]);
        // From 350 to 10 the remainder is 20, not -340.
        if (turns[axis]) angles[axis] += turn * std::remainder(goalAngles[axis] - angles[axis], 360.0f);    // the short way round
    }
    entity->Position(place);
    if (followAngleX || followAngleY || followAngleZ) entity->Rotation(angles);
}
