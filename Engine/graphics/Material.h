#pragma once
#include "graphics/Texture.h"

/// The name of a shader's value, as text or as the number that stands for it.
struct PropertyName {
    PropertyName(string_view name);
    PropertyName(const char* name) : PropertyName(string_view(name)) {}
    PropertyName(const string& name) : PropertyName(string_view(name)) {}
    PropertyName(int id) : id(id) {}
    const string& Text() const;
    bool operator==(const PropertyName&) const = default;
    int id;
};

/// Named values for shaders: those of a material, of one renderer, or of all.
struct ShaderValues {
    using Content = std::variant<float, Color, Ref<Texture>>;

    bool Has(PropertyName name) const { return Find(name) != nullptr; }
    float GetFloat(PropertyName name, float otherwise = 0) const;
    Color GetColor(PropertyName name, Color otherwise = {}) const;
    Ref<Texture> GetTexture(PropertyName name) const;
    void SetFloat(PropertyName name, float value) { Set(name, value); }
    void SetColor(PropertyName name, Color value) { Set(name, value); }
    void SetVector(PropertyName name, Vector4 value) { Set(name, Color(value.x, value.y, value.z, value.w)); }
    Vector4 GetVector(PropertyName name) const {
        auto value = GetColor(name, {0, 0, 0, 0});
        return {value.r, value.g, value.b, value.a};
    }
    void SetTexture(PropertyName name, const Ref<Texture>& value) { Set(name, value); }
    List<string> Names() const;
    void Clear();

    const Content* Find(PropertyName name) const;
    void Set(PropertyName name, Content value);
    std::vector<std::pair<int, Content>> values;
    unsigned version = 1;    // changes with every change
};

/// What every picture can do without a shader of its own. A shader file sets it.
struct PictureLook {
    float lit = 1;                // 0 keeps its colours at every hour
    float grey = 0, worn = 0;     // lost its colours; bleached by a long absence
    bool isNightLight = false;    // seen as far as "_Alpha" says that it is dark
    bool fades = false;           // by "_TweenValue", 0 to 1
    bool sways = false;           // by "_Power", "_Speed", "_TimeOffset"
};

/// How something is drawn: Shaders/NAME.shader. Most are a few words that all pictures share; others bring code of
/// their own and cost a draw call.
struct Shader : Resource {
    static Ref<Shader> Find(string_view name);    // none when there is none
    PictureLook look;
    ShaderValues defaults;
    string code;                             // GLSL: vec4 Shade(vec4 pixel, Surface surface). Empty for most
    unsigned Program(bool hasOwnTexture);    // for the drawing; 0 when its code is no good
private:
    bool isBroken = false;
};

/// A shader with its values. All who refer to the same one see a change. It loads from Materials/NAME.material.
struct Material : Resource {
    Material() = default;
    explicit Material(const Ref<Shader>& shader);
    Material(const Material& other) = default;    // New<Material>(*other): a copy

    Ref<Shader> GetShader() const { return shader; }
    void SetShader(const Ref<Shader>& shader);    // values of equal names stay
    /// Takes over the values of another one.
    void CopyValues(const Material& other);

    bool Has(PropertyName name) const { return values.Has(name) || (shader && shader->defaults.Has(name)); }
    float GetFloat(PropertyName name) const;
    Color GetColor(PropertyName name) const;
    Vector4 GetVector(PropertyName name) const;
    Ref<Texture> GetTexture(PropertyName name) const;
    void SetFloat(PropertyName name, float value) { values.SetFloat(name, value); }
    void SetColor(PropertyName name, Color value) { values.SetColor(name, value); }
    void SetVector(PropertyName name, Vector4 value) { values.SetVector(name, value); }
    void SetTexture(PropertyName name, const Ref<Texture>& value) { values.SetTexture(name, value); }
    List<string> Names() const;

    Ref<Texture> MainTexture() const { return GetTexture("_MainTex"); }
    void MainTexture(const Ref<Texture>& value) { SetTexture("_MainTex", value); }
    Vector2 mainTextureScale{1}, mainTextureOffset{0};

    void Keyword(const string& name, bool isOn) {
        if (isOn) keywords.AddOnce(name);
        else keywords.Remove(name);
    }
    bool Keyword(const string& name) const { return keywords.Contains(name); }
    void Destroy() { MarkDestroyed(); }

    /// Values that count for everything that has none of its own.
    static ShaderValues& Globals();

    ShaderValues values;
    List<string> keywords;
private:
    Ref<Shader> shader;
};

/// Values for one renderer alone. They win over its material's.
struct PropertyBlock : Object, ShaderValues {};
