#include "graphics/GroundMap.h"
#include "graphics/GraphicsDevice.h"

DESCRIBE(GroundMap, Renderer, (mask));

int GroundMap::AddKind(const GroundKind& kind) {
    if (kinds.Count() >= 32) throw Error("a ground map has room for 32 kinds");
    Look look;
    auto load = [](const string& name, bool isTile = true) {
        auto sprite = name.empty() ? nullptr : Load<Sprite>(name);
        if (!name.empty() && !sprite) LogError("there is no picture {0} for the ground", name);
        if (sprite && isTile) sprite->isTile = true;
        return sprite;
    };
    for (auto& tile : kind.tiles) if (auto sprite = load(tile)) look.tiles.Add(sprite);
    look.edge = load(kind.edge);
    look.chunk = load(kind.chunk);
    look.chunkCells = std::max(1, kind.chunkCells);
    look.name = kind.name;
    for (auto& thing : kind.strewn) if (auto sprite = load(thing, false)) look.strewn.Add(sprite);
    look.strewnShare = kind.strewnShare;
    kinds.Add(look);
    Redraw();
    return kinds.Count() - 1;
}
int GroundMap::KindOf(string_view name) const { return kinds.FindIndex([&](auto& kind) { return kind.name == name; }); }

void GroundMap::SetSize(int wide, int high, Vector2 corner, float size) {
    width = std::max(0, wide), height = std::max(0, high), origin = corner, cellSize = size;
    cells.assign(size_t(width) * size_t(height), 0);
    Redraw();
}
void GroundMap::Set(int x, int y, unsigned carried) {
    if (x < 0 || y < 0 || x >= width || y >= height || std::exchange(cells[size_t(y * width + x)], carried) == carried) return;
    Redraw();
}
unsigned GroundMap::Get(int x, int y) const { return x < 0 || y < 0 || x >= width || y >= height ? 0 : cells[size_t(y * width + x)]; }

/// Cuts a quarter of a cell by the mask, whose place comes with its corners.
static Ref<Material> BorderMaterial() {
    auto shader = New<Shader>();
    shader->path = "GroundBorder";
    shader->defaults.SetColor("_Mask", {0, 0, 1, 1});
    shader->defaults.SetFloat("_MaskPage", 0);
    shader->code = R"(
uniform vec4 _Mask;
uniform float _MaskPage;
vec4 Shade(vec4 pixel) {
    vec4 mask = texture(pages, vec3(_Mask.xy + style.yz * 1.0625 * _Mask.zw, _MaskPage), -0.5);
    pixel.rgb *= 1.0 - vec3(0.16, 0.18, 0.16) * mask.g * (1.0 - style.w);       // an own picture of the border has its shade
    return pixel * mask.r * tint;
}
)";
    return New<Material>(shader);
}

void GroundMap::Draw(DrawList& list, const Brush& brush) {
    auto border = Load<Sprite>(mask);
    if (!border || width == 0) return;
    border->isTile = true;
    const float pixels = Sprite::SceneScale();
    auto placeOf = [&](const Ref<Sprite>& sprite, float scale) {
        auto place = sprite ? sprite->Place(scale) : nullptr;
        if (place) list.places.push_back(place);
        else if (sprite) list.isWaiting |= sprite->IsComing();
        return place;
    };
    struct Places { std::vector<Ref<PagePlace>> tiles; Ref<PagePlace> edge, chunk; int chunkCells; };
    std::vector<Places> places;
    for (auto& kind : kinds) {
        Places found{{}, placeOf(kind.edge, pixels), placeOf(kind.chunk, 0.0625f), kind.chunkCells};     // a chunk is soft: a little is enough
        for (auto& tile : kind.tiles) found.tiles.push_back(placeOf(tile, pixels));
        places.push_back(std::move(found));
    }
    const auto maskPlace = placeOf(border, pixels);
    if (list.isWaiting || !maskPlace) return;

    if (!borderMaterial) borderMaterial = BorderMaterial();
    constexpr float page = Pages::Size;
    borderMaterial->SetVector("_Mask", Vector4(maskPlace->x, maskPlace->y, maskPlace->width, maskPlace->height) / page);
    borderMaterial->SetFloat("_MaskPage", float(maskPlace->page));

    std::vector<Quad> whole, cut;
    whole.reserve(size_t(width * height));
    Vertex plain;
    plain.lit = (unsigned char)(brush.lit * 255);
    // A part of a cell, from share to share, filled with that part of a picture
    auto make = [&](int x, int y, Vector2 from, Vector2 to, const PagePlace& picture, Vector2 uvFrom, Vector2 uvTo) {
        Quad quad;
        for (int i = 0; i < 4; ++i) {
            const float right = i >= 2, up = i == 1 || i == 2;
            auto& corner = quad.corners[i] = plain;
            corner.position = Vector3((Vector2(float(x), float(y)) - origin + Vector2(right ? to.x : from.x, up ? to.y : from.y)) * cellSize, 0);
            corner.uv = (Vector2(float(picture.x), float(picture.y)) + Vector2(right ? uvTo.x : uvFrom.x, up ? uvTo.y : uvFrom.y) * Vector2(float(picture.width), float(picture.height))) / page;
            corner.page = (unsigned char)picture.page;
        }
        return quad;
    };
    auto pictureOf = [&](size_t kind, int x, int y) -> const PagePlace* {
        auto& tiles = places[kind].tiles;
        if (tiles.empty()) return nullptr;
        const unsigned row = unsigned(height - 1 - y);
        return tiles[(unsigned(x) * 7 + row * 13 + unsigned(x) * row * 3) % tiles.size()].pointer;
    };

    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const unsigned carried = Get(x, y);
            if (!carried) continue;
            // The sea counts as the same ground, so that sand runs out to it
            auto holds = [&](int dx, int dy, unsigned bit) { const unsigned other = Get(x + dx, y + dy); return other == 0 || (other & bit); };
            auto isWhole = [&](unsigned bit) {
                for (int dy = -1; dy <= 1; ++dy) for (int dx = -1; dx <= 1; ++dx) if (!holds(dx, dy, bit)) return false;
                return true;
            };
            int lowest = 0;                                  // what lies below a whole cell is not seen
            for (int kind = int(places.size()) - 1; kind > 0 && !lowest; --kind) if (carried >> kind & 1 && isWhole(1u << kind)) lowest = kind;
            for (int kind = lowest; kind < int(places.size()); ++kind) {
                const unsigned bit = 1u << kind;
                if (!(carried & bit)) continue;
                auto& look = places[size_t(kind)];
                if (look.chunk) {
                    const float cells = float(look.chunkCells);
                    const Vector2 at{float(x % look.chunkCells) / cells, float(y % look.chunkCells) / cells};
                    whole.push_back(make(x, y, {0, 0}, {1, 1}, *look.chunk, at, at + 1 / cells));
                    continue;
                }
                const PagePlace* tile = pictureOf(size_t(kind), x, y);
                if (!tile) continue;
                if (kind == lowest && kind > 0) { whole.push_back(make(x, y, {0, 0}, {1, 1}, *tile, {0, 0}, {1, 1})); continue; }
                for (int up = 0; up < 2; ++up)
                    for (int right = 0; right < 2; ++right) {
                        const int dx = right ? 1 : -1, dy = up ? 1 : -1;
                        const bool besideX = holds(dx, 0, bit), besideY = holds(0, dy, bit), across = holds(dx, dy, bit);
                        const Vector2 from{right * 0.5f, up * 0.5f}, to = from + 0.5f;
                        if (besideX && besideY && across) {
                            Quad quad = make(x, y, from, to, *tile, from, to);
                            for (auto& corner : quad.corners) corner.grey = 72, corner.worn = 120;      // where the mask covers all
                            cut.push_back(quad);
                            continue;
                        }
                        // The mask shows an island of 2 x 2 cells: which of its four cells fits the neighbours?
                        const Vector2 cell{(right == 0) == besideX ? 1.0f : 0.0f, (up == 1) == besideY ? 0.0f : 1.0f};
                        Quad quad = look.edge ? make(x, y, from, to, *look.edge, (cell + from) / 2.0f, (cell + to) / 2.0f) : make(x, y, from, to, *tile, from, to);
                        for (int i = 0; i < 4; ++i) {
                            const Vector2 at = cell + Vector2(i >= 2 ? to.x : from.x, i == 1 || i == 2 ? to.y : from.y);
                            quad.corners[i].grey = (unsigned char)(at.x * 120);
                            quad.corners[i].worn = (unsigned char)(at.y * 120);
                            quad.corners[i].flash = look.edge ? 255 : 0;
                        }
                        cut.push_back(quad);
                    }
            }
        }
    list.Add(brush, whole);
    Brush own = brush;
    own.material = borderMaterial;
    list.Add(own, cut);
    Strew(list, brush);
}

/// Always the same things at the same places.
void GroundMap::Strew(DrawList& list, const Brush& brush) const {
    Brush own = brush;
    own.pixels = Sprite::SceneScale() * 100;
    for (int kind = 0; kind < kinds.Count(); ++kind) {
        auto& look = kinds[kind];
        if (look.strewn.IsEmpty()) continue;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                if (Get(x, y) != 1u << kind) continue;
                Dice dice{(unsigned long long)(y * width + x + 1) * 0x9E3779B97F4A7C15ull};
                if (dice.Roll(0.0f, 1.0f) > look.strewnShare) continue;
                auto& thing = look.strewn[dice.Roll(0, look.strewn.Count())];
                const Vector2 at = (Vector2(float(x), float(y)) - origin + Vector2(dice.Roll(0.2f, 0.8f), dice.Roll(0.2f, 0.8f))) * cellSize;
                const Vector2 size = thing->size * (cellSize / 256);
                list.Add(own, thing, {at.x - thing->pivot.x * size.x, at.y - thing->pivot.y * size.y, size.x, size.y});
            }
    }
}
