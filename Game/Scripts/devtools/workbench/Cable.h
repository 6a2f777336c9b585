#pragma once
#include "ui/BaseObject.h"

struct Camera;
struct LineRenderer;

/// A rope out of a line: it hangs between its ends, or follows the pointer like hair.
struct Cable : BaseObject {
    struct Particle {
        Vector2 position{0}, oldPosition{0};
        bool locked = false;
    };    // oldPosition: a step ago
    struct Stick {
        int particleA = 0, particleB = 0;
        float length = 0;
    };

    void OnStart() override;
    void FixedUpdate() override { Simulation(); }
    void LateUpdate() override { Rendering(); }

    float gravity = 30;    // units per second squared
    int stiffness = 10;    // how often a step pulls the sticks to their length
    bool startPointLock = false, endPointLock = false, isHair = false;
    Ref<LineRenderer> lineRenderer;
    List<Particle> particles;
    List<Stick> sticks;
    Ref<Camera> cam;    // none: in the interface
private:
    void Initialization();
    void Simulation();
    void Rendering();
};
