/*
 * Enabled volumes enlist themselves per game; their lights multiply, each faded from white by its
 * weight (0.5 at weight 0.5 gives 0.75), while only the greatest weighted gloom counts.
 */
#include "graphics/Volume.h"

DESCRIBE(Volume, Component, (weight), light, (gloom));

static PerGame<List<Ref<Volume>>> volumes;
void Volume::OnEnable() { volumes.Get().AddOnce(this); }
void Volume::OnDisable() { volumes.Get().Remove(this); }

Color Volume::Light() {
    Color all;
    for (auto& volume : volumes.Get()) all = all * Lerp(Color(), volume->light.WithAlpha(1), Clamp01(volume->weight));
    return all;
}
float Volume::Gloom() {
    float most = 0;
    for (auto& volume : volumes.Get()) most = std::max(most, volume->gloom * Clamp01(volume->weight));
    return most;
}
