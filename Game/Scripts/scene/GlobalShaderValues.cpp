/*
 * Blends the colours of enabled components and writes them to the global material values.
 * Components stay in a shared list while enabled; a render pass after the scene walks it for the
 * main camera and weighs each colour by its Volume.
 */
#include "scene/GlobalShaderValues.h"
#include "graphics/CommandList.h"
#include "graphics/Volume.h"

DESCRIBE(BaseGlobalShaderValue, Component);
DESCRIBE(VokLightColor, BaseGlobalShaderValue, (roomNightLight));
DESCRIBE(VokGlobalShadowColor, BaseGlobalShaderValue, (shadowColor));

static PerGame<List<Ref<BaseGlobalShaderValue>>> values;

void BaseGlobalShaderValue::OnEnable() { values->Add(this); }
void BaseGlobalShaderValue::OnDisable() {
    values->Remove(this);
    Material::Globals().SetColor(Property(), Usual());    // others that are still there write theirs with the next picture
}
float BaseGlobalShaderValue::Weight() const {
    const auto volume = GetComponent<Volume>();
    return volume ? Clamp01(volume->weight) : 1;
}

void BaseGlobalShaderValue::Execute(Camera& camera) {
    if (camera.entity->tag != "MainCamera" || values->IsEmpty()) return;
    Dictionary<int, Color> blended;
    for (auto& one : *values) {
        const int name = one->Property().id;
        // The first component of a name starts from the usual colour, later ones from the blend so
        // far, so order matters: from black, red at 0.5 and then blue at 0.5 leave a quarter red
        // and half blue.
        blended[name] = Lerp(blended.Contains(name) ? blended[name] : one->Usual(), one->Own(), one->Weight());
    }
    // All windows are drawn anew for another light: not for one that looks the same
    const auto differs = [](Color a, Color b) {
        return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)}) > 0.01f;
    };
    for (auto& [name, color] : blended)
        if (differs(Material::Globals().GetColor(name, {-1, -1, -1}), color)) Material::Globals().SetColor(name, color);
}
static const RenderPass globals(PassEvent::AfterScene, &BaseGlobalShaderValue::Execute);
