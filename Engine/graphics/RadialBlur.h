#pragma once
#include "graphics/Material.h"

struct Camera;

/// Draws all that the cameras see out from the middle of the screen, as when one rushes forward. The last enabled one counts.
struct RadialBlurEffectComponent : Component {
    void OnEnable() override;
    void OnDisable() override;
    float BlurStrength = 0;    // how much of it is seen, 0 to 1; 0 costs nothing. A Volume on its object fades it
    float BlurWidth = 0;       // how far, in shares of the way to the middle
    static void Execute(Camera& camera);
};
