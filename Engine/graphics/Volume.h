#pragma once
#include "graphics/Material.h"

/// Changes the light of the whole scene while it is enabled: rain, fog, a storm. Several count together, each by its weight.
struct Volume : Component {
    void OnEnable() override;
    void OnDisable() override;
    static Color Light();    // of all; white when there is none
    static float Gloom();    // of the gloomiest
    float weight = 1;        // 0 to 1
    Color light;             // multiplies that of the hour
    float gloom = 0;         // as dark as at night, 0 to 1: windows and lamps glow
};
