#pragma once
#include "graphics/Material.h"

/// A lamp over the whole scene. The first enabled one gives the light of the hour: colour times intensity.
struct Light : Component {
    void OnEnable() override;
    void OnDisable() override;
    /// How dark the shadows on the ground are: 1 as they were drawn.
    float ShadowStrength() const { return shadowStrength; }
    void ShadowStrength(float value);
    Color color;
    float intensity = 1;
private:
    float shadowStrength = 1;
};

/// The light of the hour. It multiplies all that is lit, the sea too.
struct SceneLight {
    /// Without a Light what Set has said: 1 1 1 by day, 1 .85 .74 in the evening, .46 .54 .80 at night.
    static Color Get();
    static void Set(Color color);
    /// How dark it is, 0 to 1: windows and lamps glow by it. The global value "_Alpha".
    static float Night() { return Material::Globals().GetFloat("_Alpha"); }
    static void Night(float share) { Material::Globals().SetFloat("_Alpha", share); }
};
