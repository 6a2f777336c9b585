/*
 * Blurs the main camera's picture by copying what the current framebuffer holds and drawing the
 * copy back over it through the RadialBlur material. Enabled components stand in a per-game list,
 * and the static pass before the interface takes its settings from the last one, so disabling that
 * one hands over to the one before it.
 */
#include "graphics/RadialBlur.h"
#include "graphics/CommandList.h"
#include "graphics/GraphicsDevice.h"
#include "graphics/Volume.h"

DESCRIBE(RadialBlurEffectComponent, Component, (BlurStrength), (BlurWidth));

static PerGame<List<Ref<RadialBlurEffectComponent>>> effects;
void RadialBlurEffectComponent::OnEnable() { effects->Add(this); }
void RadialBlurEffectComponent::OnDisable() { effects->Remove(this); }

void RadialBlurEffectComponent::Execute(Camera& camera) {
    const auto effect = effects->IsEmpty() ? nullptr : effects->Last();
    const auto volume = effect ? effect->GetComponent<Volume>() : nullptr;
    // A Volume on the same object scales it: 0.8 at weight 0.5 gives 0.4. Without an effect it is
    // 0, and the return below keeps BlurWidth from being read through null.
    const float strength = effect ? effect->BlurStrength * (volume ? volume->weight : 1) : 0;
    if (strength <= 0 || camera.entity->tag != "MainCamera") return;
    static PerGame<Ref<Material>> material;
    if (!material) material = New<Material>(Shader::Find("RadialBlur"));
    material->SetFloat("_BlurStrength", strength);
    material->SetFloat("_BlurWidth", effect->BlurWidth);

    int view[4] = {}, seen = 0;
    glGetIntegerv(GL_VIEWPORT, view);
    // The camera may paint into a framebuffer other than 0, so the bound one is remembered and
    // bound again after the copy.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &seen);
    const auto copy = RenderTarget::Temporary(view[2], view[3]);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy->Frame());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(seen));
    glBlitFramebuffer(
        view[0], view[1], view[0] + view[2], view[1] + view[3], 0, 0, view[2], view[3], GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(seen));
    glViewport(view[0], view[1], view[2], view[3]);
    Brush brush;
    brush.material = material;
    DrawList list;
    list.Add(brush, Ref<Texture>(copy), {-1, -1, 2, 2});
    list.Draw(Matrix4(1));
    RenderTarget::ReleaseTemporary(copy);
}
static const RenderPass radialBlur(PassEvent::BeforeInterface, &RadialBlurEffectComponent::Execute);
