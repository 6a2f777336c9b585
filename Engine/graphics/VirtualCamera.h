#pragma once
#include "graphics/Camera.h"

ENUM(LensMode, None = 0, Orthographic = 1, Perspective = 2, Physical = 3);    // None: as the main camera is

struct Lens {
    float fieldOfView = 30, orthographicSize = 5, nearPlane = 5, farPlane = 450;
    LensMode mode = LensMode::None;
    bool operator==(const Lens&) const = default;
};

/// A view that the main camera may take. Of all enabled ones the highest priority counts, of equal ones the latest
/// enabled; changes blend.
struct VirtualCamera : Component {
    void OnEnable() override;
    void OnDisable() override;

    int priority = 10;
    Lens lens;
    Ref<Entity> follow;        // none: it stands where its object is
    float distance = 30;       // from what it follows, along the view
    Vector3 offset{0};         // it looks this far beside it
    float damping = 0.1f;      // seconds in which it closes most of a gap; never rigid
    float blendTime = 0.5f;    // when it takes over

    /// What it follows has jumped this far: so does the camera.
    void OnTargetJumped(const Ref<Entity>& target, Vector3 jump);
    void ForcePosition(Vector3 position, Vector3 rotation);
    /// The next frame places it without damping or blend.
    void ForgetLastFrame() { hasState = false; }
    bool IsLive() const;
    /// Half of what it shows of a plane that lies so far behind what it follows.
    Vector2 HalfView(float behind) const;

    Vector3 FinalPosition() const { return state.position; }
    Vector3 FinalRotation() const { return state.rotation; }

private:
    friend struct CameraBrain;
    struct State {
        Vector3 position{0}, rotation{0};
        Lens lens;
    };
    void Advance(float seconds);
    State state;
    Vector3 followed{0};
    bool hasState = false;
};

/// Moves the main camera to the live virtual one. Sits beside the Camera; without virtual cameras it does nothing.
struct CameraBrain : Component {
    void OnEnable() override;
    void OnDisable() override;
    Ref<VirtualCamera> Active() const { return live; }
    bool IsBlending() const { return blendLeft > 0; }
    void Advance(float seconds);    // each frame, before drawing
private:
    Ref<VirtualCamera> live;
    VirtualCamera::State from, shown;
    float blendLeft = 0, blendTime = 0;
    bool hasShown = false;
};

/// Shakes the main camera once.
struct ImpulseSource : Component {
    float amplitude = 1, frequency = 1, duration = 0.3f;
    void GenerateImpulse();
    static Vector3 Offset();    // of all that still run
};
/// Only cameras with one beside them are shaken.
struct ImpulseListener : Component {
    float gain = 1;
};
