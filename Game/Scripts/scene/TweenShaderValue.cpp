/*
 * Tweens that write a colour or a number into a shader property on each update. A Renderer on the
 * object takes precedence, and an Image's material is used only where there is none. Both are
 * looked up on first use and then kept; a lookup that finds nothing is repeated at the next call.
 */
#include "scene/TweenShaderValue.h"
#include "Engine/ui/Graphic.h"
#include "graphics/Renderer.h"

DESCRIBE(BaseTweenShader, VokTweener, shaderName);
DESCRIBE(TweenShaderColor, BaseTweenShader, startColor, toColor);
DESCRIBE(TweenShaderValue, BaseTweenShader, fromValue, toValue);

Ref<::Renderer> BaseTweenShader::Renderer() {
    if (!_Renderer) _Renderer = GetComponent<::Renderer>();
    return _Renderer;
}
Ref<::Image> BaseTweenShader::Image() {
    if (!_Image) _Image = GetComponent<::Image>();
    return _Image;
}
List<string> BaseTweenShader::ShaderValueNames() {
    List<string> names;
    if (Renderer() && Renderer()->material) names.AddRange(Renderer()->material->Names());
    if (Image() && Image()->material) names.AddRange(Image()->material->Names());
    return names;
}

void TweenShaderColor::OnUpdate(float factor, bool) {
    // A factor of 1.1 counts as 1, so the colour does not run past toColor.
    const Color color = Lerp(startColor, toColor, Clamp01(factor));
    if (Renderer()) {
        if (!materialPropertyBlock) materialPropertyBlock = New<PropertyBlock>();
        materialPropertyBlock->SetColor(shaderName, color);
        Renderer()->SetBlock(materialPropertyBlock);
    } else if (Image() && Image()->material) Image()->material->SetColor(shaderName, color);
}
void TweenShaderValue::OnUpdate(float factor, bool) {
    const float value = Lerp(fromValue, toValue, Clamp01(factor));
    if (Renderer()) {
        for (auto& material : Renderer()->OwnMaterials())
            if (material) material->SetFloat(shaderName, value);
    } else if (Image() && Image()->material) Image()->material->SetFloat(shaderName, value);
}
