/*
 * Paints animated water from vector drawings and strews short wave strokes over it. The first Draw
 * reads the paths, cuts dashed ones and queues a job for each that measures a field of distances
 * from its outline. While the fields are missing, Draw only marks the list as waiting and returns.
 * Once they are there, they are packed four to a texture, and one material blends them as layers,
 * later shapes over earlier ones. After that a call just lays quads where the ground has water and
 * adds the waves.
 */
#include "graphics/GroundMap.h"
#include "graphics/Painters.h"

#include <pugixml.hpp>

DESCRIBE(SeaMap, Renderer, (pictures), (waves), (origin), (size), (foam), (swell));

constexpr int Side = 1024;    // pixels of a distance field
constexpr int Most = 8;       // shapes: four in each of two textures
// One pixel of distance is 127 / 8 = 15.875 steps of a byte. The shader divides by that very
// number, so both must change together.
constexpr float Reach = 8;    // pixels that a distance is known for

namespace {

/// One path of a drawing, as lines of short straight pieces, in pixels of the field with y up.
struct SeaShape {
    std::vector<std::vector<Vector2>> lines;
    Color color;
    float width = 0;    // of its stroke
    bool isLine = false, isFoam = false, isSwell = false;
    std::vector<unsigned char> field;    // the distance of each pixel from its outline; 128 lies on it, more is inside
};

/// Reads the path commands M L H V Q C Z, large and small. False at any other.
bool ReadPath(const string& text, std::vector<std::vector<Vector2>>& lines) {
    const char* at = text.c_str();
    char command = 0;
    Vector2 pen(0);
    auto number = [&] {
        while (*at == ',' || std::isspace((unsigned char)*at)) ++at;
        char* end = nullptr;
        const float value = std::strtof(at, &end);
        at = end;
        return value;
    };
    // Compares both handles with the points at one and two thirds of the straight way. If they lie
    // there, bend is 0 and one piece will do; a bend of 24 gives the root of 144, so 12 pieces. It
    // counts in units of the drawing, as ReadShapes scales the points later.
    auto curve = [&](Vector2 a, Vector2 b, Vector2 to) {    // as many pieces as it is bent
        const float bend = glm::length(a - (pen * 2.0f + to) / 3.0f) + glm::length(b - (pen + to * 2.0f) / 3.0f);
        const int count = std::clamp(int(std::ceil(std::sqrt(bend * 6))), 1, 24);
        for (int i = 1; i <= count; ++i) {
            const float t = float(i) / float(count), u = 1 - t;
            lines.back().push_back(pen * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + to * (t * t * t));
        }
        // The pen moves only here: the pieces above start from its old place, and so do all points
        // of a small c or q.
        pen = to;
    };
    for (;;) {
        while (*at == ',' || std::isspace((unsigned char)*at)) ++at;
        if (!*at) return true;
        if (std::isalpha((unsigned char)*at)) command = *at++;
        const bool isRelative = std::islower((unsigned char)command);
        auto point = [&] {
            // Two declarations in a row run from left to right, so x is read before y. As two
            // arguments of one call their order would be open.
            const float x = number(), y = number();
            return Vector2(x, y) + (isRelative ? pen : Vector2(0));
        };
        switch (std::toupper((unsigned char)command)) {
        case 'M':
            lines.push_back({pen = point()});
            command = isRelative ? 'l' : 'L';
            break;
        case 'L': lines.back().push_back(pen = point()); break;
        case 'H':
            pen.x = number() + (isRelative ? pen.x : 0);
            lines.back().push_back(pen);
            break;
        case 'V':
            pen.y = number() + (isRelative ? pen.y : 0);
            lines.back().push_back(pen);
            break;
        case 'Q': {
            const Vector2 middle = point(), to = point();
            // Writes the single handle as two, each two thirds of the way to it. From (0, 0) over
            // (3, 6) to (6, 0) they are (2, 4) and (4, 4).
            curve((pen + middle * 2.0f) / 3.0f, (to + middle * 2.0f) / 3.0f, to);
            break;
        }
        case 'C': {
            const Vector2 a = point(), b = point(), to = point();
            curve(a, b, to);
            break;
        }
        case 'Z':
            if (!lines.empty()) lines.back().push_back(pen = lines.back().front());
            // Numbers right after a Z belong to no command, so they end in the default case and
            // the path is refused.
            command = 0;
            break;
        default: return false;
        }
        if (lines.empty()) return false;
    }
}

/// Cuts a line into its dashes.
void Dash(std::vector<std::vector<Vector2>>& lines, const std::vector<float>& lengths) {
    // Walks along each line and cuts where the current length is used up. Lengths 3 and 2 turn a
    // line from 0 to 10 into 0 to 3 and 5 to 8. Each line begins the pattern anew.
    std::vector<std::vector<Vector2>> dashes;
    for (auto& line : lines) {
        size_t part = 0;
        float left = lengths[0];
        std::vector<Vector2> dash{line[0]};
        for (size_t i = 1; i < line.size(); ++i) {
            Vector2 from = line[i - 1];
            for (float way = glm::distance(from, line[i]); way > left; way = glm::distance(from, line[i])) {
                from += (line[i] - from) * (left / way);
                dash.push_back(from);
                // Even parts are drawn, odd ones are gaps. The count itself does not wrap, so an
                // odd list swaps roles in its second round: 1 2 3 gives dashes of 1, 3, 2 and gaps
                // of 2, 1, 3.
                if (part % 2 == 0) dashes.push_back(dash);
                dash = {from};
                left = lengths[++part % lengths.size()];
            }
            left -= glm::distance(from, line[i]);
            dash.push_back(line[i]);
        }
        if (part % 2 == 0 && dash.size() > 1) dashes.push_back(dash);
    }
    lines = std::move(dashes);
}

void ReadShapes(const string& name, std::vector<SeaShape>& shapes) {
    const auto file = FindFile(name, ".svg");
    pugi::xml_document document;
    if (!file || !document.load_file(file->c_str())) {
        LogError("there is no picture {0} for the sea", name);
        return;
    }
    Rect view;
    std::istringstream(document.document_element().attribute("viewBox").value()) >> view.x >> view.y >> view.width >> view.height;
    const float scale = Side / std::max(view.width, 1.0f);
    for (auto found : document.select_nodes("//path")) {
        const auto path = found.node();
        SeaShape shape;
        if (!ReadPath(path.attribute("d").value(), shape.lines)) {
            LogError("{0}: a path of the sea has M L H V Q C Z only", *file);
            continue;
        }
        shape.isLine = string_view(path.attribute("fill").value()) == "none";
        shape.color = Color::Parse(path.attribute(shape.isLine ? "stroke" : "fill").value()).value_or(Color());
        shape.color.a = path.attribute("opacity").as_float(1);
        shape.width = path.attribute("stroke") ? path.attribute("stroke-width").as_float(1) * scale : 0;
        std::vector<float> dashes;
        std::istringstream list(path.attribute("stroke-dasharray").value());
        for (float length; list >> length;) dashes.push_back(length * scale);
        // Drawings count y downwards, the field upwards. In a view of 512 by 512 from 0 the scale
        // is 2, and the point (100, 50) lands on (200, 924). Dashes are cut after this, as their
        // lengths are scaled already.
        for (auto& line : shape.lines)
            for (auto& point : line) point = {(point.x - view.x) * scale, Side - (point.y - view.y) * scale};
        if (!dashes.empty()) Dash(shape.lines, dashes);
        shapes.push_back(std::move(shape));
    }
}

/// Measures exactly: what a painter draws is too coarse, and its edges would show lumps.
void Measure(SeaShape& shape) {
    const float far = Reach + shape.width / 2 + 1;
    constexpr float Fine = 512;    // distances in fractions of a pixel
    // Each pixel starts at far and can only come nearer. Distances are whole numbers here, 3
    // pixels being 1536, and the limit keeps them within a short.
    std::vector<unsigned short> nearest(size_t(Side) * Side, (unsigned short)std::min(65535.0f, far * Fine));
    std::vector<std::vector<float>> crossings(Side);
    for (auto& line : shape.lines)
        for (size_t i = 1; i < line.size(); ++i) {
            const Vector2 a = line[i - 1], b = line[i], way = b - a;
            // A piece may have no length, as when a Z comes where the path already is. This avoids
            // zero divided by zero, and the piece counts as a point.
            const float square = std::max(glm::dot(way, way), 1e-9f);
            const int left = std::max(0, int(std::min(a.x, b.x) - far)),
                      right = std::min(Side - 1, int(std::max(a.x, b.x) + far));
            const int bottom = std::max(0, int(std::min(a.y, b.y) - far)),
                      top = std::min(Side - 1, int(std::max(a.y, b.y) + far));
            for (int y = bottom; y <= top; ++y) {
                unsigned short* row = &nearest[size_t(y) * Side];
                const float dy = float(y) + 0.5f - a.y;
                for (int x = left; x <= right; ++x) {
                    const float dx = float(x) + 0.5f - a.x, along = std::clamp((dx * way.x + dy * way.y) / square, 0.0f, 1.0f);
                    const float offX = dx - way.x * along, offY = dy - way.y * along;
                    row[x] = (unsigned short)std::min(float(row[x]), std::sqrt(offX * offX + offY * offY) * Fine);
                }
                const float height = float(y) + 0.5f;
                // A corner right on this height belongs to one side only, so a line that passes
                // through it is counted once. Level pieces never count, which also keeps way.y
                // from being zero. Pieces left of the field do count, though they reach no pixel.
                if (!shape.isLine && (a.y <= height) != (b.y <= height))
                    crossings[size_t(y)].push_back(a.x + way.x * (height - a.y) / way.y);
            }
        }
    shape.field.resize(size_t(Side) * Side);
    for (int y = 0; y < Side; ++y) {
        auto& cuts = crossings[size_t(y)];
        std::sort(cuts.begin(), cuts.end());
        size_t passed = 0;
        for (int x = 0; x < Side; ++x) {
            while (passed < cuts.size() && cuts[passed] < float(x) + 0.5f) ++passed;
            const float distance = float(nearest[size_t(y) * Side + size_t(x)]) / Fine;
            const float inside = (passed % 2 ? distance : -distance) + shape.width / 2;
            shape.field[size_t(y) * Side + size_t(x)] = (unsigned char)std::clamp(128 + inside * 127 / Reach, 0.0f, 255.0f);
        }
    }
}

}    // namespace

/// What the drawings consist of.
struct SeaMap::Shapes {
    // Jobs find their shape by its index, so nothing may be added or moved here once they are
    // queued.
    std::vector<SeaShape> all;
    Ref<Texture> textures[2];
    bool isReady = false;
};

// Turns the bytes back into pixels of distance, 0 on the outline. Foam loses up to 2.2 pixels with
// the tide, so its edge draws back and returns; swell fades out and in. An edge is as wide as
// blur, which follows the size of a screen pixel: with a blur of 2, distances of -1, 0 and 1 cover
// nothing, half and all.
static constexpr const char* WaterCode = R"(
uniform vec4 _Color0, _Color1, _Color2, _Color3, _Color4, _Color5, _Color6, _Color7;
uniform vec4 _FoamA, _FoamB, _SwellA, _SwellB;
uniform sampler2D _FieldA, _FieldB;
uniform float _Pixels;                          // of the field
vec4 Shade(vec4 pixel) {
    vec2 uv = at.xy;
    float blur = max(length(fwidth(uv)) * 0.9 * _Pixels, 0.02);
    float tide = 0.5 - 0.5 * cos(time * 0.7 + 2.0 * sin(uv.x * 9.0) + 2.0 * sin(uv.y * 7.0 + 1.0));      // runs back under the sand
    vec4 a = (texture(_FieldA, uv) * 255.0 - 128.0) / 15.875 - _FoamA * tide * 2.2;
    vec4 b = (texture(_FieldB, uv) * 255.0 - 128.0) / 15.875 - _FoamB * tide * 2.2;
    vec4 fadeA = 1.0 - _SwellA * (0.5 - 0.5 * cos(time * 0.4 + uv.x * 20.0)), fadeB = 1.0 - _SwellB * (0.5 - 0.5 * cos(time * 0.4 + uv.x * 20.0));
    vec4 water = vec4(0);
    #define LAYER(color, field, fade) { float share = clamp(field / blur + 0.5, 0.0, 1.0) * color.a * fade; water = vec4(color.rgb, 1) * share + water * (1.0 - share); }
    LAYER(_Color0, a.r, fadeA.r) LAYER(_Color1, a.g, fadeA.g) LAYER(_Color2, a.b, fadeA.b) LAYER(_Color3, a.a, fadeA.a)
    LAYER(_Color4, b.r, fadeB.r) LAYER(_Color5, b.g, fadeB.g) LAYER(_Color6, b.b, fadeB.b) LAYER(_Color7, b.a, fadeB.a)
    return water * tint;
}
)";

void SeaMap::Draw(DrawList& list, const Brush& brush) {
    if (!shapes) {
        shapes = std::make_shared<Shapes>();
        for (auto& name : pictures) {
            const size_t first = shapes->all.size();
            ReadShapes(name, shapes->all);
            for (size_t i = first; i < shapes->all.size(); ++i) {
                shapes->all[i].isFoam = Contains(name, foam);
                shapes->all[i].isSwell = Contains(name, swell);
            }
        }
        // The cut comes before the jobs are queued, as they would otherwise hold indices past the
        // end. Shapes read last are dropped.
        if (shapes->all.size() > Most) {
            LogError("the sea has room for {0} shapes, not for {1}", Most, int(shapes->all.size()));
            shapes->all.resize(Most);
        }
        for (size_t i = 0; i < shapes->all.size(); ++i)
            Painters::Add([shapes = shapes, i] { Measure(shapes->all[i]); }, [shapes = shapes] {
                shapes->isReady =
                    std::all_of(shapes->all.begin(), shapes->all.end(), [](auto& shape) { return !shape.field.empty(); });
            });
    }
    // The waves wait as well. With no shape at all nothing is drawn, and the list is not told to
    // wait.
    if (!shapes->isReady) {
        list.isWaiting = !shapes->all.empty();
        return;
    }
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
                // Shape 5 is half 1, part 1: green in the second texture, which the shader pairs
                // with _Color5. Layers without a shape keep the alpha of 0 from the defaults.
                const size_t index = size_t(half * 4 + part);
                if (index >= shapes->all.size()) continue;
                auto& shape = shapes->all[index];
                water->SetColor(Format("_Color{0}", int(index)), shape.color);
                foams[part] = shape.isFoam;
                swells[part] = shape.isSwell;
                for (size_t i = 0; i < picture.pixels.size(); ++i) (&picture.pixels[i].r)[part] = shape.field[i];
                // The texture has the bytes now. One stays, so that the field does not count as
                // empty, but water can't be made from these shapes again: whoever drops it must
                // drop them too.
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
    else {    // runs of blocks that are not all land
        constexpr int block = 4;
        const Vector2 share = Vector2(1) / Vector2(float(ground->Width()), float(ground->Height()));
        for (int y = 0; y < ground->Height(); y += block) {
            int start = -1;
            for (int x = 0; x <= ground->Width(); x += block) {
                bool hasSea = false;
                for (int dy = 0; dy < block; ++dy)
                    for (int dx = 0; dx < block; ++dx) hasSea |= x < ground->Width() && ground->Get(x + dx, y + dy) == 0;
                if (hasSea && start < 0) start = x;
                // Water in columns 0 to 7 and land from 8 give one quad from 0 to 8. The top stops
                // at the map: of 10 rows, the block at 8 ends at 10, not 12. After the comma, the
                // reset still hangs on the condition.
                if (!hasSea && start >= 0)
                    add(Vector2(start, y) * share, Vector2(x, std::min(y + block, ground->Height())) * share), start = -1;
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
    for (auto& name : waves)
        if (auto sprite = Load<Sprite>(name)) known.Add(sprite);
    if (known.IsEmpty()) return;
    const Vector2 cell = size / Vector2(float(ground.Width()), float(ground.Height()));
    for (int y = 0; y < ground.Height(); ++y)
        for (int x = 0; x < ground.Width(); ++x) {
            // The dice start from the number of the cell, so each draw finds the same waves in the
            // same places without storing them. Another throw in between would change them.
            Dice dice{(unsigned long long)(y * ground.Width() + x + 1) * 0x9E3779B97F4A7C15ull};
            if (dice.Roll(0.0f, 1.0f) > 0.02f) continue;
            bool isOpen = true;
            for (int dy = -3; dy <= 3; ++dy)
                for (int dx = -3; dx <= 3; ++dx) isOpen &= ground.Get(x + dx, y + dy) == 0;
            if (!isOpen) continue;
            auto& wave = known[dice.Roll(0, known.Count())];
            own.phase = dice.Roll(0.0f, 6.28f);
            // A picture 256 wide is as wide as a cell, so one of 128 by 64 takes half a cell
            // across and a quarter up. Its pivot lands on the corner of the cell, not in its
            // middle.
            const Vector2 extent = wave->size / 256.0f * cell, at = origin + Vector2(float(x), float(y)) * cell;
            list.Add(own, wave, {at.x - wave->pivot.x * extent.x, at.y - wave->pivot.y * extent.y, extent.x, extent.y});
        }
}
