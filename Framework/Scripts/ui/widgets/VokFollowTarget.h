/*
 * Pulls an entity towards a target in FixedUpdate; UpdateRender(true) sets it there at once.
 */
#pragma once
#include "ui/BaseObject.h"

/// Glides after another object, on each axis that it shall follow.
struct VokFollowTarget : BaseObject {
    void StartFollow(Ref<Entity> to) { target = to; }
    // Sets all three axes, not y alone.
    void InitFollowY(Vector3 position) { entity->Position(position + offset); }
    // Needs a target; unlike UpdateRender it does not check for one.
    float GetDistance() const { return glm::distance(entity->Position(), target->Position()); }
    void UpdateRender(bool toEnd);
    void FixedUpdate() override { UpdateRender(false); }

    Ref<Entity> target;
    float tweenSpeed = 10;
    Vector3 offset{0};
    bool followX = true, followY = true, followZ = true;
    bool followAngleX = false, followAngleY = false, followAngleZ = false;
    float rotateTweenSpeed = 5;
};
