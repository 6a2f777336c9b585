#pragma once
#include "graphics/Renderer.h"

/// A ground that cells can carry.
struct GroundKind {
    string name;
    List<string> tiles;    // pictures of one cell
    string edge;           // its own picture of borders; none: the tile, cut and shaded by the mask
    string chunk;          // instead of tiles: one picture for this many cells
    int chunkCells = 32;
    List<string> strewn;                            // small flat things on cells that carry nothing else
    float strewnShare = 0.12f;                      // of those cells
    std::function<int(int x, int y)> tileOf;        // which of its tiles a cell shows; none: by chance
    std::function<bool(int x, int y)> endsAtSea;    // whether it has a border there; none: it runs on, as sand does
    float shade = 1;                                // how light it leaves what is painted on it
    List<string> masks;                             // instead of the map's own, and laid out like it
    std::function<int(int x, int y)> maskOf;        // which of them; none: the first
};

/// Cells from a lower left one on.
struct GroundArea {
    int x = 0, y = 0, width = 0, height = 0;
};

struct GroundPart;

/// The ground of an island, cell by cell. Where grounds meet, their edges follow a mask. GroundParts show it.
struct GroundMap : Component {
    /// Kinds lie one on the other in the order in which they are added; the number of a kind is its bit.
    int AddKind(const GroundKind& kind);
    int KindOf(string_view name) const;    // -1 when there is none
    int KindCount() const { return kinds.Count(); }
    const string& KindName(int kind) const { return kinds[kind].name; }
    List<Ref<Sprite>> Pictures(int kind) const;    // all that it may show

    void SetSize(int width, int height, float cellSize = 2.56f);
    /// Which kinds a cell carries, as bits; 0 is open sea.
    void Set(int x, int y, unsigned kinds);
    unsigned Get(int x, int y) const;
    int Width() const { return width; }
    int Height() const { return height; }
    void IsDetailed(bool value);    // false: all tiles lie alike and nothing is strewn

    string mask = "ground/edge_mask";    // an island of 2 x 2 cells in its four quarter turns: red covers, green is shaded
    std::function<int(int x, int y)>
        turnOf;    // which of the turns a cell shows; none: the first. Own pictures of borders are never turned

    /// An object whose x-y plane begins with the corner of the first cell shows these: see GroundPart.
    void Show(const Ref<Entity>& object, GroundArea area);

private:
    friend struct GroundPart;
    struct Look {
        string name;
        List<Ref<Sprite>> tiles, strewn;
        std::function<int(int x, int y)> tileOf, maskOf;
        std::function<bool(int x, int y)> endsAtSea;
        Ref<Sprite> edge, chunk;
        int chunkCells = 32, firstMask = 0;
        float strewnShare = 0, shade = 1;
    };
    struct Painted {
        std::vector<const PagePlace*> tiles;
        const PagePlace *edge = nullptr, *chunk = nullptr;
    };
    void RedrawAll() const;
    std::vector<Painted> FindPictures(DrawList& list) const;
    void DrawWhole(DrawList& list, const Brush& brush, const GroundArea& area, unsigned shown) const;
    void DrawBorders(DrawList& list, const Brush& brush, const GroundArea& area, unsigned shown);
    void Strew(DrawList& list, const Brush& brush, const GroundArea& area) const;
    template <class F> void EachLayer(const GroundArea& area, unsigned shown, F visit) const;
    bool GoesOn(int x, int y, int kind, int dx, int dy) const;
    bool IsWhole(int x, int y, int kind) const;
    int LowestSeen(int x, int y, unsigned shown) const;
    const PagePlace* TileOf(int x, int y, int kind, const Painted& painted) const;
    Quad Piece(const Brush& brush, const GroundArea& area, int x, int y, Rect share, const PagePlace& picture, Rect part) const;
    Rect Mirror(int x, int y, Rect part) const;
    void Darken(Quad& quad, int x, int y, Rect share, int kind) const;

    List<Look> kinds;
    List<Ref<Sprite>> masks;    // all but the map's own
    List<Weak<GroundPart>> parts;
    Ref<Material> borderMaterial;
    std::vector<unsigned> cells;
    unsigned shading = 0;    // the kinds that leave others darker
    int width = 0, height = 0;
    float cellSize = 2.56f;
    bool isDetailed = true;
};

/// Draws some cells of a GroundMap: x east, y north. An object has one for whole cells and one for borders:
/// so all whole cells of an island share a draw call, and all borders another.
struct GroundPart : Renderer {
    GroundPart() { sortingLayer = SortingLayer::Ground; }
    void Draw(DrawList& list, const Brush& brush) override;
private:
    friend struct GroundMap;
    Ref<GroundMap> map;
    GroundArea area;
    bool hasBorders = false;
};

/// The sea around it: drawings that cover the whole map, sharp at every zoom, because they are kept as distances from
/// their outlines.
/// Where a GroundMap on the same object covers it, nothing is drawn.
struct SeaMap : Renderer {
    SeaMap() { sortingLayer = SortingLayer::Sea; }
    void Draw(DrawList& list, const Brush& brush) override;

    List<string> pictures{"ground/sea_shallow", "ground/sea_foam", "ground/sea_swell", "ground/sea_beach"};
    Vector2 origin{0}, size{245.76f};                                         // where they lie, in the object's x-y plane
    List<string> waves{"ground/wave_1", "ground/wave_2", "ground/wave_3"};    // drift on the open sea
    string foam = "foam", swell = "swell";    // what comes and goes, what fades: pictures with these words in their names

private:
    void AddWaves(DrawList& list, const Brush& brush, const GroundMap& ground) const;
    struct Shapes;
    std::shared_ptr<Shapes> shapes;
    Ref<Material> water;
};
