/*
 * Keeps the named values that shaders read and loads shaders and materials from text files. Names
 * become numbers in one shared table, and value lists are searched by number. Material getters
 * look at the material's own values first, and numbers and colours then fall back on the defaults
 * of its shader. Changes to a value list take a fresh number from one shared counter, so whoever
 * remembers a version can tell that something changed.
 */
#include "graphics/Material.h"
#include "graphics/GraphicsDevice.h"

#include <pugixml.hpp>

DESCRIBE(Shader, Resource);
DESCRIBE(Material, Resource);

// ---- names

namespace {
struct NameTable {
    // A deque, because the map's keys are views into these texts: growing at the end leaves its
    // elements in place, while a vector would move them and break the keys.
    std::deque<string> texts;
    std::unordered_map<string_view, int> ids;
};
NameTable& Names() {
    static NameTable names;
    return names;
}
}

PropertyName::PropertyName(string_view name) {
    auto& names = Names();
    auto known = names.ids.find(name);
    if (known == names.ids.end()) known = names.ids.emplace(names.texts.emplace_back(name), int(names.texts.size()) - 1).first;
    id = known->second;
}
// A PropertyName can be made from a bare number, so one outside the table gives an empty text.
const string& PropertyName::Text() const {
    static const string none;
    auto& texts = Names().texts;
    return id >= 0 && id < int(texts.size()) ? texts[size_t(id)] : none;
}

// ---- values

static std::atomic<unsigned> versions = 1;    // never the same number for two states

const ShaderValues::Content* ShaderValues::Find(PropertyName name) const {
    for (auto& [id, value] : values)
        if (id == name.id) return &value;
    return nullptr;
}
void ShaderValues::Set(PropertyName name, Content value) {
    for (auto& [id, known] : values)
        if (id == name.id) {
            // An equal value keeps the version, so setting the same number every frame does not
            // look like a change. A value of another kind counts as different and replaces the old
            // one, kind and all.
            if (known == value) return;
            known = std::move(value);
            version = ++versions;
            return;
        }
    values.emplace_back(name.id, std::move(value));
    version = ++versions;
}
void ShaderValues::Clear() {
    if (values.empty()) return;
    values.clear();
    version = ++versions;
}
List<string> ShaderValues::Names() const {
    List<string> names;
    for (auto& [id, value] : values) names.Add(PropertyName(id).Text());
    return names;
}
template <class T> static T ValueIn(const ShaderValues::Content* value, T otherwise) {
    // A value of another kind counts as missing: asking for a float where a colour lies gives the
    // fallback.
    auto* found = value ? std::get_if<T>(value) : nullptr;
    return found ? *found : otherwise;
}
float ShaderValues::GetFloat(PropertyName name, float otherwise) const { return ValueIn(Find(name), otherwise); }
Color ShaderValues::GetColor(PropertyName name, Color otherwise) const { return ValueIn(Find(name), otherwise); }
Ref<Texture> ShaderValues::GetTexture(PropertyName name) const { return ValueIn(Find(name), Ref<Texture>()); }

// ---- shaders

/// "0.5", "#ffffff", "texture": the kind of the value and what it is at first.
static optional<ShaderValues::Content> ReadValue(string_view text) {
    if (text == "texture") return Ref<Texture>();
    if (auto number = ParseNumber<float>(text)) return *number;
    if (auto color = text.starts_with('#') ? Color::Parse(text) : std::nullopt) return *color;
    return std::nullopt;
}

// The head of the file has one word or value per line, with comments cut off; from a line that
// starts with "---" on, all the rest is code. An unknown word is logged and skipped, but a file
// that cannot be opened throws.
static Ref<Shader> LoadShader(const string& path, const string& file) {
    std::ifstream in(file);
    if (!in) throw Error("cannot read {0}", file);
    auto shader = New<Shader>();
    shader->path = path;
    int number = 0;
    for (string line; std::getline(in, line);) {
        ++number;
        if (StartsWith(line, "---")) {
            shader->code.assign(std::istreambuf_iterator<char>(in), {});
            break;
        }
        line = Trim(line.substr(0, line.find("//")));
        if (line.empty()) continue;
        const size_t space = line.find(' ');
        const string word = line.substr(0, space), text = space == string::npos ? "" : Trim(line.substr(space));
        auto& look = shader->look;
        // A word without a number means 1: "grey" gives 1, "grey 0.5" gives 0.5.
        const float value = ParseNumber<float>(text).value_or(1);
        if (word == "lit") look.lit = value;
        else if (word == "grey") look.grey = value;
        else if (word == "worn") look.worn = value;
        else if (word == "night") look.isNightLight = true;
        else if (word == "fades") look.fades = true;
        else if (word == "sways") look.sways = true;
        else if (auto standard = StartsWith(word, "_") ? ReadValue(text) : std::nullopt) shader->defaults.Set(word, *standard);
        else LogError("{0}:{1}: \"{2}\" is nothing that a shader knows", file, number, line);
    }
    if (shader->code.empty()) return shader;
    // Each default becomes a uniform in front of the code, since GLSL needs names declared before
    // use: "_Power 0.5" gives "uniform float _Power;". The indices follow the order of the kinds
    // in ShaderValues::Content, so reordering that variant breaks this.
    string declared;
    for (auto& [id, value] : shader->defaults.values)
        declared += Format("uniform {0} {1};\n",
            value.index() == 0   ? "float"
            : value.index() == 1 ? "vec4"
                                 : "sampler2D",
            PropertyName(id).Text());
    shader->code = declared + shader->code;
    return shader;
}
static const ResourceKind<Shader> shaders({".shader"}, &LoadShader);

Ref<Shader> Shader::Find(string_view name) { return Load<Shader>("Shaders/" + string(name)); }

// The broken mark belongs to the whole shader: a failure with or without an own texture makes both
// answer 0 from then on.
unsigned Shader::Program(bool hasOwnTexture) {
    if (isBroken) return 0;
    try {
        return GraphicsDevice::Get().Program(hasOwnTexture, code, path);
    } catch (const std::exception& error) {    // told once; what wears it stays away
        isBroken = true;
        LogException(error);
        return 0;
    }
}

// ---- materials

static Ref<Material> LoadMaterial(const string& path, const string& file) {
    pugi::xml_document document;
    if (auto result = document.load_file(file.c_str()); !result) throw Error("{0}: {1}", file, result.description());
    const auto root = document.document_element();
    if (string_view(root.name()) != "Material") throw Error("{0} is no Material", file);
    auto shader = Shader::Find(root.attribute("shader").value());
    // Only logged: the material is still made, and without a shader its numbers simply have no
    // defaults to fall back on.
    if (!shader) LogError("{0}: there is no shader \"{1}\"", file, root.attribute("shader").value());
    auto material = New<Material>(shader);
    material->path = path;
    for (auto attribute : root.attributes()) {
        const string_view name = attribute.name(), text = attribute.value();
        if (name == "shader") continue;
        // Numbers, colours and the word "texture" are tried first; any other text is taken as the
        // path of a texture. So "0.5" becomes a float and never a path.
        auto value = StartsWith(name, "_") ? ReadValue(text) : std::nullopt;
        if (!value && StartsWith(name, "_"))
            if (auto texture = Load<Texture>(text)) value = texture;
        if (value) material->values.Set(name, *value);
        else LogError("{0}: {1}=\"{2}\" is no value for a shader", file, name, text);
    }
    return material;
}
static const ResourceKind<Material> materials({".asset"}, &LoadMaterial);

Material::Material(const Ref<Shader>& shader) : shader(shader) {}

void Material::SetShader(const Ref<Shader>& value) {
    shader = value;
    // The shader brings other defaults, so what is seen may change though no own value did; the
    // new version tells so.
    values.version = ++versions;
}
// Adds to what is here: values and keywords that the other one lacks stay, and so does the shader.
void Material::CopyValues(const Material& other) {
    for (auto& [id, value] : other.values.values) values.Set(id, value);
    mainTextureScale = other.mainTextureScale;
    mainTextureOffset = other.mainTextureOffset;
    for (auto& keyword : other.keywords) keywords.AddOnce(keyword);
}

// If the shader says "_Power 0.5" and the material has no float of that name, this gives 0.5;
// without a shader it gives 0.
float Material::GetFloat(PropertyName name) const { return values.GetFloat(name, shader ? shader->defaults.GetFloat(name) : 0); }
Color Material::GetColor(PropertyName name) const {
    return values.GetColor(name, shader ? shader->defaults.GetColor(name) : Color());
}
Vector4 Material::GetVector(PropertyName name) const {
    auto value = GetColor(name);
    return {value.r, value.g, value.b, value.a};
}
// No look at the shader here: a texture default read from a shader file is an empty reference
// anyway.
Ref<Texture> Material::GetTexture(PropertyName name) const { return values.GetTexture(name); }
List<string> Material::Names() const {
    auto names = values.Names();
    if (shader)
        for (auto& name : shader->defaults.Names()) names.AddOnce(name);
    return names;
}

ShaderValues& Material::Globals() {
    static PerGame<ShaderValues> globals;
    return globals.Get();
}
