#include "graphics/GroundMap.h"
#include "graphics/Painters.h"

#include <pugixml.hpp>

DESCRIBE(SeaMap, Renderer, (pictures), (waves), (origin), (size), (foam), (swell));

constexpr int Side = 1024;                       // pixels of a distance field
constexpr int Most = 8;                          // shapes: four in each of two textures
constexpr float Reach = 8;                       // pixels that a distance is known for

/// What the drawings consist of, and the distance of each pixel to each shape.
struct SeaMap::Shapes {
    struct Shape { Color color; bool isFoam, isSwell; std::shared_ptr<Drawing> drawing; std::vector<unsigned char> field; };
    std::vector<Shape> all;
    Ref<Texture> textures[2];
    bool isReady = false;
};

/// The distance of each pixel from the outline, positive inside, as far as Reach. Squared distances grow along rows first, then across
/// them: within so short a reach trying all is quicker than being clever. Bands of rows stay in the cache.
static std::vector<unsigned char> FieldOf(const Picture& shape) {
    constexpr int reach = int(Reach), band = 32, width = Side + 2 * reach;
    constexpr float far = (Reach + 1) * (Reach + 1);
    std::vector<unsigned char> bytes(size_t(Side) * Side);
    std::vector<float> seeds(Side + 2 * reach), rows[2];
    std::vector<float> distances[2] = {std::vector<float>(Side), std::vector<float>(Side)};
    for (auto& row : rows) row.resize(size_t(band + 2 * reach) * Side);
    for (int start = 0; start < Side; start += band) {
        for (int y = 0; y < band + 2 * reach; ++y) {
            const Pixel* source = &shape.At(0, std::clamp(start + y - reach, 0, Side - 1));
            for (int side = 0; side < 2; ++side) {                       // to what is covered; to what is not
                for (int x = 0; x < width; ++x) {
                    const float cover = float(source[std::clamp(x - reach, 0, Side - 1)].a) / 255, gap = side ? cover - 0.5f : 0.5f - cover;
                    const bool isFull = side ? cover <= 0 : cover >= 1, isEmpty = side ? cover >= 1 : cover <= 0;
                    seeds[size_t(x)] = isFull ? 0 : isEmpty ? far : std::max(0.0f, gap) * std::max(0.0f, gap);
                }
                float* row = &rows[side][size_t(y) * Side];
                std::fill_n(row, Side, far);
                for (int shift = -reach; shift <= reach; ++shift) {
                    const float* from = seeds.data() + reach + shift;
                    const float more = float(shift * shift);
                    for (int x = 0; x < Side; ++x) row[x] = std::min(row[x], from[x] + more);
                }
            }
        }
        for (int y = 0; y < band; ++y) {
            for (int side = 0; side < 2; ++side) {
                float* best = distances[side].data();
                std::fill_n(best, Side, far);
                for (int shift = -reach; shift <= reach; ++shift) {
                    const float* from = &rows[side][size_t(y + reach + shift) * Side];
                    const float more = float(shift * shift);
                    for (int x = 0; x < Side; ++x) best[x] = std::min(best[x], from[x] + more);
                }
            }
            unsigned char* out = &bytes[size_t(start + y) * Side];
            for (int x = 0; x < Side; ++x)
                out[x] = (unsigned char)std::clamp(128 + (std::sqrt(distances[1][size_t(x)]) - std::sqrt(distances[0][size_t(x)])) * (127 / Reach), 0.0f, 255.0f);
        }
    }
    return bytes;
}

static constexpr const char* WaterCode = R"(
uniform vec4 _Color0, _Color1, _Color2, _Color3, _Color4, _Color5, _Color6, _Color7;
uniform vec4 _FoamA, _FoamB, _SwellA, _SwellB;
uniform sampler2D _FieldA, _FieldB;
uniform float _Pixels;                          // of the field
vec4 Shade(vec4 pixel) {
    vec2 uv = at.xy;
    float blur = max(length(fwidth(uv)) * 0.7 * _Pixels, 0.02);
    float tide = 0.5 - 0.5 * cos(time * 0.6 + sin(uv.x * 40.0) + sin(uv.y * 33.0));
    vec4 a = (texture(_FieldA, uv) * 255.0 - 128.0) / 15.875 + _FoamA * tide * 4.0;
    vec4 b = (texture(_FieldB, uv) * 255.0 - 128.0) / 15.875 + _FoamB * tide * 4.0;
    vec4 fadeA = 1.0 - _SwellA * (0.5 - 0.5 * cos(time * 0.4 + uv.x * 20.0)), fadeB = 1.0 - _SwellB * (0.5 - 0.5 * cos(time * 0.4 + uv.x * 20.0));
    vec4 water = vec4(0);
    #define LAYER(color, field, fade) { float share = clamp(field / blur + 0.5, 0.0, 1.0) * color.a * fade; water = vec4(color.rgb, 1) * share + water * (1.0 - share); }
    LAYER(_Color0, a.r, fadeA.r) LAYER(_Color1, a.g, fadeA.g) LAYER(_Color2, a.b, fadeA.b) LAYER(_Color3, a.a, fadeA.a)
    LAYER(_Color4, b.r, fadeB.r) LAYER(_Color5, b.g, fadeB.g) LAYER(_Color6, b.b, fadeB.b) LAYER(_Color7, b.a, fadeB.a)
    return water * tint;
}
)";

/// Each path of a drawing as a drawing of its own, white, with the colour it had.
static void TakeApart(const string& name, std::vector<std::pair<Color, std::shared_ptr<Drawing>>>& parts) {
    const auto file = FindFile(name, ".svg");
    pugi::xml_document document;
    if (!file || !document.load_file(file->c_str())) { LogError("there is no picture {0} for the sea", name); return; }
    const auto root = document.document_element();
    for (auto found : root.select_nodes(".//path | .//circle | .//ellipse | .//rect")) {
        pugi::xml_document alone;
        auto svg = alone.append_child("svg");
        for (auto attribute : root.attributes()) svg.append_copy(attribute);
        auto parent = svg;
        std::vector<pugi::xml_node> groups;
        for (auto above = found.node().parent(); above && above != root; above = above.parent()) groups.push_back(above);
        for (size_t i = groups.size(); i-- > 0;) {
            parent = parent.append_child(groups[i].name());
            for (auto attribute : groups[i].attributes()) parent.append_copy(attribute);
        }
        auto shape = parent.append_copy(found.node());
        auto fill = shape.attribute("fill"), stroke = shape.attribute("stroke");
        const bool isLine = string_view(fill.value()) == "none";
        auto color = Color::Parse(isLine ? stroke.value() : fill.value()).value_or(Color());
        color.a = shape.attribute("opacity").as_float(1);
        if (!isLine && fill) fill.set_value("#fff");
        if (stroke) stroke.set_value("#fff");
        shape.remove_attribute("opacity");
        std::ostringstream text;
        alone.save(text, "", pugi::format_raw | pugi::format_no_declaration);
        parts.emplace_back(color, std::make_shared<Drawing>(Drawing::FromSvg(text.str(), *file)));
    }
}

void SeaMap::Draw(DrawList& list, const Brush& brush) {
    if (!shapes) {
        shapes = std::make_shared<Shapes>();
        for (auto& name : pictures) {
            std::vector<std::pair<Color, std::shared_ptr<Drawing>>> parts;
            TakeApart(name, parts);
            for (auto& [color, drawing] : parts) shapes->all.push_back({color, Contains(name, foam), Contains(name, swell), drawing, {}});
        }
        if (shapes->all.size() > Most) { LogError("the sea has room for {0} shapes, not for {1}", Most, int(shapes->all.size())); shapes->all.resize(Most); }
        for (size_t i = 0; i < shapes->all.size(); ++i)
            Painters::Add([shapes = shapes, i] { auto& shape = shapes->all[i]; shape.field = FieldOf(shape.drawing->Paint(Side, Side)); },
                          [shapes = shapes] { shapes->isReady = std::all_of(shapes->all.begin(), shapes->all.end(), [](auto& shape) { return !shape.field.empty(); }); });
    }
    if (!shapes->isReady) { list.isWaiting = !shapes->all.empty(); return; }
    if (!water) {
        auto shader = New<Shader>();
        shader->path = "Sea";
        shader->code = WaterCode;
        for (const char* name : {"_FieldA", "_FieldB"}) shader->defaults.SetTexture(name, nullptr);
        for (const char* name : {"_FoamA", "_FoamB", "_SwellA", "_SwellB"}) shader->defaults.SetColor(name, {0, 0, 0, 0});
        for (int i = 0; i < Most; ++i) shader->defaults.SetColor(Format("_Color{0}", i), {0, 0, 0, 0});
        shader->defaults.SetFloat("_Pixels", Side);
        water = New<Material>(shader);
        Color foamOf[2], swellOf[2];
        for (int half = 0; half < 2; ++half) {
            Picture picture(Side, Side);
            float foams[4] = {}, swells[4] = {};
            for (int part = 0; part < 4; ++part) {
                const size_t index = size_t(half * 4 + part);
                if (index >= shapes->all.size()) continue;
                auto& shape = shapes->all[index];
                water->SetColor(Format("_Color{0}", int(index)), shape.color);
                foams[part] = shape.isFoam;
                swells[part] = shape.isSwell;
                for (size_t i = 0; i < picture.pixels.size(); ++i) (&picture.pixels[i].r)[part] = shape.field[i];
                shape.field = {0};
            }
            foamOf[half] = {foams[0], foams[1], foams[2], foams[3]};
            swellOf[half] = {swells[0], swells[1], swells[2], swells[3]};
            shapes->textures[half] = New<Texture>(std::move(picture), half ? "SeaB" : "SeaA");
            shapes->textures[half]->isData = true;
        }
        water->SetColor("_FoamA", foamOf[0]);
        water->SetColor("_FoamB", foamOf[1]);
        water->SetColor("_SwellA", swellOf[0]);
        water->SetColor("_SwellB", swellOf[1]);
        water->SetTexture("_FieldA", shapes->textures[0]);
        water->SetTexture("_FieldB", shapes->textures[1]);
    }

    Brush own = brush;
    own.material = water;
    std::vector<Quad> quads;
    auto add = [&](Vector2 from, Vector2 to) {
        Quad quad;
        for (int i = 0; i < 4; ++i) {
            auto& corner = quad.corners[i];
            corner.uv = {i >= 2 ? to.x : from.x, i == 1 || i == 2 ? to.y : from.y};
            corner.position = {origin + corner.uv * size, 0};
            corner.lit = (unsigned char)(brush.lit * 255);
        }
        quads.push_back(quad);
    };
    auto ground = GetComponent<GroundMap>();
    if (!ground || ground->Width() == 0) add({0, 0}, {1, 1});
    else {                                       // runs of blocks that are not all land
        constexpr int block = 4;
        const Vector2 share = Vector2(1) / Vector2(float(ground->Width()), float(ground->Height()));
        for (int y = 0; y < ground->Height(); y += block) {
            int start = -1;
            for (int x = 0; x <= ground->Width(); x += block) {
                bool hasSea = false;
                for (int dy = 0; dy < block; ++dy) for (int dx = 0; dx < block; ++dx) hasSea |= x < ground->Width() && ground->Get(x + dx, y + dy) == 0;
                if (hasSea && start < 0) start = x;
                if (!hasSea && start >= 0) add(Vector2(start, y) * share, Vector2(x, std::min(y + block, ground->Height())) * share), start = -1;
            }
        }
    }
    list.Add(own, quads);
    if (ground && ground->Width() > 0) AddWaves(list, brush, *ground);
}

/// Short strokes here and there, three cells off any land.
void SeaMap::AddWaves(DrawList& list, const Brush& brush, const GroundMap& ground) const {
    Brush own = brush;
    own.pixels = Sprite::SceneScale() * 100;
    own.sway = 0.3f;
    own.speed = 0.25f;
    own.drifts = true;
    List<Ref<Sprite>> known;
    for (auto& name : waves) if (auto sprite = Load<Sprite>(name)) known.Add(sprite);
    if (known.IsEmpty()) return;
    const Vector2 cell = size / Vector2(float(ground.Width()), float(ground.Height()));
    for (int y = 0; y < ground.Height(); ++y)
        for (int x = 0; x < ground.Width(); ++x) {
            Dice dice{(unsigned long long)(y * ground.Width() + x + 1) * 0x9E3779B97F4A7C15ull};
            if (dice.Roll(0.0f, 1.0f) > 0.02f) continue;
            bool isOpen = true;
            for (int dy = -3; dy <= 3; ++dy) for (int dx = -3; dx <= 3; ++dx) isOpen &= ground.Get(x + dx, y + dy) == 0;
            if (!isOpen) continue;
            auto& wave = known[dice.Roll(0, known.Count())];
            own.phase = dice.Roll(0.0f, 6.28f);
            const Vector2 extent = wave->size / 256.0f * cell, at = origin + Vector2(float(x), float(y)) * cell;
            list.Add(own, wave, {at.x - wave->pivot.x * extent.x, at.y - wave->pivot.y * extent.y, extent.x, extent.y});
        }
}
