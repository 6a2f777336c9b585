#include "graphics/Volume.h"

DESCRIBE(Volume, Component, (weight), light);

static PerGame<List<Ref<Volume>>> volumes;
void Volume::OnEnable() { volumes.Get().AddOnce(this); }
void Volume::OnDisable() { volumes.Get().Remove(this); }

Color Volume::Light() {
    Color all;
    for (auto& volume : volumes.Get()) all = all * Lerp(Color(), volume->light.WithAlpha(1), Clamp01(volume->weight));
    return all;
}
