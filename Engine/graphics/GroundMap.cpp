/*
 * Keeps a grid of cells, each a set of bits with one bit per kind of ground, and draws it as
 * layers in the order the kinds were added. Show gives an entity two parts for an area: the lower
 * draws whole cells and strewn things, the upper the soft borders. Both go through EachLayer,
 * which leaves out what a whole ground hides. Changes to cells or kinds ask the parts to redraw.
 * Chance is drawn from the cell's place, so a redraw gives the same picture.
 */
#include "graphics/GroundMap.h"
#include "graphics/CommandList.h"
#include "graphics/GraphicsDevice.h"

DESCRIBE(GroundMap, Component, (mask));
DESCRIBE(GroundPart, Renderer);

constexpr int MostMasks = 4;    // that the shader of borders knows

// An empty name means no picture and is silent; a name that cannot be loaded is logged and gives
// null as well, so callers have to expect null.
static Ref<Sprite> LoadPicture(const string& name, bool isTile) {
    auto sprite = name.empty() ? nullptr : Load<Sprite>(name);
    if (!name.empty() && !sprite) LogError("there is no picture {0} for the ground", name);
    if (sprite && isTile) sprite->isTile = true;
    return sprite;
}

int GroundMap::AddKind(const GroundKind& kind) {
    // A cell holds one bit per kind in an unsigned of 32 bits.
    if (kinds.Count() >= 32) throw Error("a ground map has room for 32 kinds");
    Look look;
    look.name = kind.name;
    look.edge = LoadPicture(kind.edge, true);
    look.chunk = LoadPicture(kind.chunk, true);
    // DrawWhole divides by it, so it must not be 0.
    look.chunkCells = std::max(1, kind.chunkCells);
    look.strewnShare = kind.strewnShare;
    look.shade = kind.shade;
    // The kind is not added yet, so the count is the index it will get.
    if (kind.shade < 1) shading |= 1u << kinds.Count();
    look.tileOf = kind.tileOf;
    look.maskOf = kind.maskOf;
    look.endsAtSea = kind.endsAtSea;
    for (auto& tile : kind.tiles)
        if (auto sprite = LoadPicture(tile, true)) look.tiles.Add(sprite);
    for (auto& thing : kind.strewn)
        if (auto sprite = LoadPicture(thing, false)) look.strewn.Add(sprite);
    // Place 0 belongs to the mask shared by all, which leaves three for the kinds together. With
    // two taken, a kind may bring one more but not two. A refused kind is still added, only
    // without masks of its own.
    if (masks.Count() + kind.masks.Count() >= MostMasks)
        LogError("the ground has room for {0} masks, not for those of {1}", MostMasks, kind.name);
    else if (!kind.masks.IsEmpty()) {
        look.firstMask = masks.Count() + 1;
        for (auto& own : kind.masks) masks.Add(LoadPicture(own, true));
    }
    kinds.Add(look);
    RedrawAll();
    return kinds.Count() - 1;
}
int GroundMap::KindOf(string_view name) const {
    return kinds.FindIndex([&](auto& kind) { return kind.name == name; });
}

// Tiles come first, then edge and chunk where there are any, then the strewn things. Masks are not
// among them.
List<Ref<Sprite>> GroundMap::Pictures(int kind) const {
    auto& look = kinds[kind];
    auto all = look.tiles;
    for (auto& one : {look.edge, look.chunk})
        if (one) all.Add(one);
    all.AddRange(look.strewn);
    return all;
}

void GroundMap::SetSize(int wide, int high, float size) {
    width = std::max(0, wide), height = std::max(0, high), cellSize = size;
    // Empties every cell, also when the size stays the same.
    cells.assign(size_t(width) * size_t(height), 0);
    RedrawAll();
}
void GroundMap::Set(int x, int y, unsigned carried) {
    // The exchange writes the new value while comparing it with the old, so an unchanged cell
    // causes no redraw. Places outside the map are ignored.
    if (x < 0 || y < 0 || x >= width || y >= height || std::exchange(cells[size_t(y * width + x)], carried) == carried) return;
    // The area is widened by one cell on each side: a part with x from 8 to 15 is redrawn for
    // changes from 7 to 16.
    for (auto& known : parts)    // its borders are drawn with the cells around it, too
        if (auto part = known.Lock(); part && x >= part->area.x - 1 && y >= part->area.y - 1 &&
                                      x <= part->area.x + part->area.width && y <= part->area.y + part->area.height)
            part->Redraw();
}
unsigned GroundMap::Get(int x, int y) const {
    return x < 0 || y < 0 || x >= width || y >= height ? 0 : cells[size_t(y * width + x)];
}
void GroundMap::IsDetailed(bool value) {
    if (std::exchange(isDetailed, value) != value) RedrawAll();
}
void GroundMap::RedrawAll() const {
    for (auto& known : parts)
        if (auto part = known.Lock()) part->Redraw();
}

// ---- what is seen of a cell

/// Whether the ground of a cell goes on next door.
bool GroundMap::GoesOn(int x, int y, int kind, int dx, int dy) const {
    // 0 stands for an empty cell and for one outside the map alike.
    const unsigned beside = Get(x + dx, y + dy);
    // Beside a filled cell its bit decides. Towards an empty one the ground goes on, unless
    // endsAtSea says otherwise; that is asked about the cell itself, not about the neighbour.
    return beside ? beside >> kind & 1 : !kinds[kind].endsAtSea || !kinds[kind].endsAtSea(x, y);
}

bool GroundMap::IsWhole(int x, int y, int kind) const {
    // The corners count too: one missing diagonal neighbour already lets a lower ground show
    // through.
    for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx)
            if (!GoesOn(x, y, kind, dx, dy)) return false;
    return true;
}
/// What lies below a whole ground is not seen.
int GroundMap::LowestSeen(int x, int y, unsigned shown) const {
    const unsigned carried = Get(x, y) & shown;
    // Searches from the top, and the first whole kind hides all below it. If a cell carries 0, 1
    // and 3, and only 1 is whole, the answer is 1, and 1 and 3 are drawn. Kind 0 is the answer
    // when none is whole.
    for (int kind = kinds.Count() - 1; kind > 0; --kind)
        if (carried >> kind & 1 && IsWhole(x, y, kind)) return kind;
    return 0;
}

static const PagePlace* PlaceOf(const Ref<Sprite>& sprite, float scale, DrawList& list) {
    auto place = sprite ? sprite->Place(scale) : nullptr;
    // The list keeps the place; the bare pointer returned is for use only while it does. A picture
    // still on its way marks the list as waiting, while one that will not come is just null.
    if (place) list.places.push_back(place);
    else if (sprite) list.isWaiting |= sprite->IsComing();
    return place.pointer;
}
std::vector<GroundMap::Painted> GroundMap::FindPictures(DrawList& list) const {
    const float pixels = Sprite::SceneScale();
    std::vector<Painted> found;
    // Goes through all kinds, also those absent from the area, so that the result can be indexed
    // by kind. Missing tiles stay in as null for the same reason: tileOf counts them.
    for (auto& kind : kinds) {
        Painted painted{
            {}, PlaceOf(kind.edge, pixels, list), PlaceOf(kind.chunk, 0.0625f, list)};    // a chunk is soft: a little is enough
        for (auto& tile : kind.tiles) painted.tiles.push_back(PlaceOf(tile, pixels, list));
        found.push_back(std::move(painted));
    }
    return found;
}
const PagePlace* GroundMap::TileOf(int x, int y, int kind, const Painted& painted) const {
    const unsigned count = unsigned(painted.tiles.size()), row = unsigned(height - 1 - y);
    if (count == 0) return nullptr;
    // The answer of tileOf is clamped to the tiles there are. Otherwise the place is scrambled
    // into a number: x 2, row 3 and 5 tiles give (14 + 39 + 18) % 5 = 1. Rows are counted from the
    // highest y.
    if (kinds[kind].tileOf) return painted.tiles[size_t(std::clamp(kinds[kind].tileOf(x, y), 0, int(count) - 1))];
    return painted.tiles[(unsigned(x) * 7 + row * 13 + unsigned(x) * row * 3) % count];
}

/// A share of a cell, filled with a part of a picture.
Quad GroundMap::Piece(
    const Brush& brush, const GroundArea& area, int x, int y, Rect share, const PagePlace& picture, Rect part) const {
    Quad quad;
    for (int i = 0; i < 4; ++i) {
        // The corners run (0,0), (0,1), (1,1), (1,0), the order that the indices made in
        // GraphicsDevice::Stream cut into two triangles. Positions are relative to the area's
        // first cell.
        const Vector2 corner(i >= 2 ? 1.0f : 0.0f, i == 1 || i == 2 ? 1.0f : 0.0f);
        auto& vertex = quad.corners[i];
        vertex.position =
            Vector3((Vector2(float(x - area.x), float(y - area.y)) + share.Min() + corner * share.Size()) * cellSize, 0);
        vertex.uv = (Vector2(float(picture.x), float(picture.y)) +
                        (part.Min() + corner * part.Size()) * Vector2(float(picture.width), float(picture.height))) /
                    float(Pages::Size);
        vertex.page = (unsigned char)picture.page;
        vertex.lit = (unsigned char)(brush.lit * 255);
    }
    return quad;
}

/// What lies on a shady ground is darker, softly from its rim inwards.
void GroundMap::Darken(Quad& quad, int x, int y, Rect share, int kind) const {
    // Only shady kinds under this one count: for kind 3 these are the bits 0 to 2. If the cell has
    // none of them, the quad keeps its colour.
    const unsigned below = shading & ((1u << kind) - 1);
    if (!(Get(x, y) & below)) return;
    float light[2][2];    // at the cell's corners, where four cells meet
    for (int up : {0, 1})
        for (int right : {0, 1}) {
            light[up][right] = 0;
            for (int dy : {-1, 0})
                for (int dx : {-1, 0}) {
                    const unsigned shady = Get(x + right + dx, y + up + dy) & below;
                    // The brightest of the four cells wins, so a corner touching one unshaded cell
                    // stays at 1 and the shade begins at the rim. Neighbouring cells compute the
                    // same value for a shared corner, which avoids seams. Where a cell has several
                    // shady kinds, the lowest gives the shade.
                    light[up][right] = std::max(light[up][right], shady ? kinds[std::countr_zero(shady)].shade : 1);
                }
        }
    for (int i = 0; i < 4; ++i) {
        // A quarter of a cell takes its light from between the cell's corners, so four quarters
        // shade like one whole cell.
        const Vector2 at = share.Min() + Vector2(i >= 2 ? 1.0f : 0.0f, i == 1 || i == 2 ? 1.0f : 0.0f) * share.Size();
        auto& color = quad.corners[i].color;
        color.r = color.g = color.b =
            (unsigned char)(Lerp(Lerp(light[0][0], light[0][1], at.x), Lerp(light[1][0], light[1][1], at.x), at.y) * 255);
    }
}
/// Half of all tiles are mirrored, so that nobody sees how few there are.
Rect GroundMap::Mirror(int x, int y, Rect part) const {
    if (!isDetailed) return part;
    // Seeded by the cell alone, so all four quarters of a cell agree. Mirrored, the left half runs
    // from 1 to 0.5 and the right from 0.5 to 0, and they still meet in the middle.
    Dice dice{(unsigned long long)(unsigned(x) * 4099u + unsigned(y))};
    return dice.Roll() & 1 ? part : Rect{1 - part.x, part.y, -part.width, part.height};
}

// ---- drawing

static constexpr Rect All{0, 0, 1, 1};

/// Calls visit(x, y, kind, isGround) for all that is seen of each cell, from below. A ground covers its whole cell.
template <class F> void GroundMap::EachLayer(const GroundArea& area, unsigned shown, F visit) const {
    for (int y = area.y; y < area.y + area.height; ++y)
        for (int x = area.x; x < area.x + area.width; ++x) {
            const unsigned carried = Get(x, y) & shown;
            if (!carried) continue;
            const int lowest = LowestSeen(x, y, shown);
            // Kind 0 is never passed as ground, even when it is the lowest. Without a chunk it is
            // therefore left to DrawBorders.
            for (int kind = lowest; kind < kinds.Count(); ++kind)
                if (carried >> kind & 1) visit(x, y, kind, kind == lowest && kind > 0);
        }
}

void GroundMap::DrawWhole(DrawList& list, const Brush& brush, const GroundArea& area, unsigned shown) const {
    const auto pictures = FindPictures(list);
    // Checked after all pictures were asked for, so one pass sets all of them loading. Nothing is
    // drawn from an incomplete set.
    if (list.isWaiting) return;
    std::vector<Quad> quads;
    quads.reserve(size_t(area.width * area.height));
    EachLayer(area, shown, [&](int x, int y, int kind, bool isGround) {
        auto& picture = pictures[size_t(kind)];
        if (picture.chunk) {
            // One chunk picture spans several cells: with 4 of them, cell x = 6 shows the part
            // from 0.5 to 0.75. Map coordinates are used, so the picture runs on across the seams
            // of areas.
            const int cells = kinds[kind].chunkCells;
            const float part = 1 / float(cells);
            quads.push_back(
                Piece(brush, area, x, y, All, *picture.chunk, {float(x % cells) * part, float(y % cells) * part, part, part}));
        } else if (isGround)
            if (auto* tile = TileOf(x, y, kind, picture))
                Darken(quads.emplace_back(Piece(brush, area, x, y, All, *tile, Mirror(x, y, All))), x, y, All, kind);
    });
    list.Add(brush, quads);
}

/// Cuts a quarter of a cell by a mask, whose place comes with its corners.
static Ref<Material> BorderMaterial() {
    auto shader = New<Shader>();
    shader->path = "GroundBorder";
    // SetValues sends only names that stand among the defaults, so each uniform of the code needs
    // its entry here.
    for (const char* name : {"_Mask0", "_Mask1", "_Mask2", "_Mask3", "_MaskPages"}) shader->defaults.SetColor(name, {0, 0, 1, 1});
    // Three bytes of the corner are used anew: flash picks the mask, grey and worn give the place
    // in it. The factor 1.0625 is 255 / 240, since four cells of 60 steps make the full width. Red
    // cuts the picture out, green darkens its rim.
    shader->code = R"(
uniform vec4 _Mask0, _Mask1, _Mask2, _Mask3, _MaskPages;
vec4 Shade(vec4 pixel) {
    float hasOwn = step(0.9, style.w);                                              // an own picture of the border has its shade
    float which = style.w * 5.0 * (1.0 - hasOwn);
    vec4 place = which < 0.5 ? _Mask0 : which < 1.5 ? _Mask1 : which < 2.5 ? _Mask2 : _Mask3;
    float page = which < 0.5 ? _MaskPages.x : which < 1.5 ? _MaskPages.y : which < 2.5 ? _MaskPages.z : _MaskPages.w;
    vec4 mask = texture(pages, vec3(place.xy + style.yz * 1.0625 * place.zw, page), -0.5);
    pixel.rgb *= 1.0 - vec3(0.16, 0.18, 0.16) * mask.g * (1.0 - hasOwn);
    return pixel * mask.r * tint;
}
)";
    return New<Material>(shader);
}

void GroundMap::DrawBorders(DrawList& list, const Brush& brush, const GroundArea& area, unsigned shown) {
    if (!borderMaterial) borderMaterial = BorderMaterial();
    const auto pictures = FindPictures(list);
    Vector4 maskPages(0);
    // Number 0 is the shared mask, the kinds' own follow from 1, matching firstMask. The places
    // are set anew at every drawing.
    for (int i = 0; i <= masks.Count(); ++i) {
        const auto* place = PlaceOf(i == 0 ? LoadPicture(mask, true) : masks[i - 1], Sprite::SceneScale(), list);
        if (!place) continue;
        borderMaterial->SetVector(
            Format("_Mask{0}", i), Vector4(place->x, place->y, place->width, place->height) / float(Pages::Size));
        maskPages[i] = float(place->page);
    }
    if (list.isWaiting) return;
    borderMaterial->SetVector("_MaskPages", maskPages);

    std::vector<Quad> quads;
    EachLayer(area, shown, [&](int x, int y, int kind, bool isGround) {
        auto& look = kinds[kind];
        // These were drawn over the whole cell by DrawWhole.
        if (look.chunk || isGround) return;
        const auto *tile = TileOf(x, y, kind, pictures[size_t(kind)]), *edge = pictures[size_t(kind)].edge;
        if (!tile) return;
        // cut must stay from 0 to 3, the masks the shader can tell apart. A kind with an edge
        // picture is not turned, because the picture holds just one island.
        const int cut = look.firstMask + (look.firstMask && look.maskOf ? look.maskOf(x, y) : 0),
                  turn = turnOf && !edge ? turnOf(x, y) & 3 : 0;
        // The mask is 4 x 4 cells, holding four islands. Turns 0 to 3 start at (0,2), (0,0), (2,0)
        // and (2,2).
        const Vector2 island(turn >= 2 ? 2.0f : 0.0f,
            turn % 3 == 0 ? 2.0f : 0.0f);    // each turn has a quarter of the mask: a half one lies at the lower right
        for (int quarter = 0; quarter < 4; ++quarter) {
            const int right = quarter % 2, up = quarter / 2, dx = right ? 1 : -1, dy = up ? 1 : -1;
            const bool besideX = GoesOn(x, y, kind, dx, 0), besideY = GoesOn(x, y, kind, 0, dy);
            const Rect share{float(right) / 2, float(up) / 2, 0.5f, 0.5f};
            // The upper right quarter with a neighbour to the right but none above takes cell
            // (0,1) of the island: its upper rim, away from the side ends. With no neighbour on
            // either side it takes (1,1), the outer corner.
            const bool isInside = besideX && besideY && GoesOn(x, y, kind, dx, dy);
            // The mask shows an island of 2 x 2 cells: which of its four cells fits the neighbours?
            const Vector2 cell((right == 0) == besideX ? 1.0f : 0.0f, (up == 1) == besideY ? 0.0f : 1.0f);
            // Inside, the plain tile is used even if the kind has an edge picture.
            const bool hasOwn = edge && !isInside;
            Quad quad = Piece(brush, area, x, y, share, hasOwn ? *edge : *tile,
                hasOwn ? Rect{(cell.x + share.x) / 2, (cell.y + share.y) / 2, 0.25f, 0.25f} : Mirror(x, y, share));
            for (int i = 0; i < 4; ++i) {
                auto& corner = quad.corners[i];
                // Measured in cells of the mask, from 0 to 4. Times 60 that is at most 240, which
                // fits a byte.
                const Vector2 at = island + cell + share.Min() + Vector2(i >= 2 ? 0.5f : 0.0f, i == 1 || i == 2 ? 0.5f : 0.0f);
                corner.grey = (unsigned char)(isInside ? 36 : at.x * 60);    // where the mask covers all, or that place in it
                corner.worn = (unsigned char)(isInside ? 60 : at.y * 60);
                // 255 tells the shader that the picture has its own shade. Otherwise steps of 51
                // carry the number: 2 becomes 102, and 102 / 255 * 5 is 2 again.
                corner.flash = (unsigned char)(hasOwn ? 255 : cut * 51);
            }
            Darken(quad, x, y, share, kind);
            quads.push_back(quad);
        }
    });
    Brush own = brush;
    own.material = borderMaterial;
    list.Add(own, quads);
}

/// Always the same things at the same places.
void GroundMap::Strew(DrawList& list, const Brush& brush, const GroundArea& area) const {
    if (!isDetailed) return;
    Brush own = brush;
    own.pixels = Sprite::SceneScale() * 100;
    for (int kind = 0; kind < kinds.Count(); ++kind) {
        auto& look = kinds[kind];
        if (look.strewn.IsEmpty()) continue;
        for (int y = area.y; y < area.y + area.height; ++y)
            for (int x = area.x; x < area.x + area.width; ++x) {
                // Only cells with this kind and no other, so nothing is strewn where grounds
                // overlap.
                if (Get(x, y) != 1u << kind) continue;
                // The seed counts cells by row, so a map of another width is strewn differently.
                // Adding 1 keeps the first cell from a seed of 0.
                Dice dice{(unsigned long long)(y * width + x + 1) * 0x9E3779B97F4A7C15ull};
                if (dice.Roll(0.0f, 1.0f) > look.strewnShare) continue;
                auto& thing = look.strewn[dice.Roll(0, look.strewn.Count())];
                const Vector2 at =
                    (Vector2(float(x - area.x), float(y - area.y)) + Vector2(dice.Roll(0.2f, 0.8f), dice.Roll(0.2f, 0.8f))) *
                    cellSize;
                // A picture of size 256 is as wide as a cell, one of 128 half as wide. The pivot,
                // not the corner, lands on the chosen spot.
                const Vector2 size = thing->size * (cellSize / 256);
                list.Add(own, thing, {at.x - thing->pivot.x * size.x, at.y - thing->pivot.y * size.y, size.x, size.y});
            }
    }
}

// ---- parts

void GroundMap::Show(const Ref<Entity>& object, GroundArea area) {
    // The map holds its parts weakly, so those whose entity is gone are dropped here before new
    // ones join.
    parts.RemoveWhere([](auto& known) { return !known.Lock(); });
    // Two parts, because all borders must lie above the whole grounds of every cell in the area,
    // and they need another material.
    for (bool hasBorders : {false, true}) {
        auto part = object->AddComponent<GroundPart>();
        part->map = this;
        part->area = area;
        part->hasBorders = hasBorders;
        part->sortingOrder = hasBorders ? 1 : 0;
        parts.Add(part);
    }
}
void GroundPart::Draw(DrawList& list, const Brush& brush) {
    if (!map) return;
    constexpr unsigned all = ~0u;
    // Drawn in a part of its own with the higher sorting order, so borders also cover what Strew
    // lays out.
    if (hasBorders) return map->DrawBorders(list, brush, area, all);
    map->DrawWhole(list, brush, area, all);
    map->Strew(list, brush, area);
}
