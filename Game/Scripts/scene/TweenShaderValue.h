#pragma once
#include "tweens/VokTweener.h"

struct Image;
struct PropertyBlock;
struct Renderer;

/// Leads a value of the shader that draws its object.
struct BaseTweenShader : VokTweener {
    Ref<::Renderer> Renderer();
    Ref<::Image> Image();
    List<string> ShaderValueNames();
    string shaderName;    // the value's name, such as "_Alpha"
protected:
    Ref<::Renderer> _Renderer;
    Ref<::Image> _Image;
};

struct TweenShaderColor : BaseTweenShader {
    void OnUpdate(float factor, bool isFinished) override;
    Color startColor, toColor;
private:
    Ref<PropertyBlock> materialPropertyBlock;    // the material itself is left alone
};

struct TweenShaderValue : BaseTweenShader {
    void OnUpdate(float factor, bool isFinished) override;
    float fromValue = 0, toValue = 0;
};
