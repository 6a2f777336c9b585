#pragma once
#include "graphics/Renderer.h"

/// A ground that cells can carry.
struct GroundKind {
    string name;
    List<string> tiles;                          // pictures of one cell, by chance
    string edge;                                 // its own picture of borders; none: the tile, cut and shaded by the mask
    string chunk;                                // instead of tiles: one picture for this many cells
    int chunkCells = 32;
    List<string> strewn;                         // small flat things on cells that carry nothing else
    float strewnShare = 0.12f;                   // of those cells
};

/// The ground of an island, cell by cell, in one draw call. Where grounds meet, their edges follow a mask.
/// It lies in its object's x-y plane: x east, y north.
struct GroundMap : Renderer {
    /// Kinds lie one on the other in the order in which they are added; the number of a kind is its bit.
    int AddKind(const GroundKind& kind);
    int KindOf(string_view name) const;          // -1 when there is none

    void SetSize(int width, int height, Vector2 origin = {0, 0}, float cellSize = 2.56f);       // origin: the cell corner at 0 0
    /// Which kinds a cell carries, as bits; 0 is open sea.
    void Set(int x, int y, unsigned kinds);
    unsigned Get(int x, int y) const;
    int Width() const { return width; }
    int Height() const { return height; }

    string mask = "ground/edge_mask";            // an island of 2 x 2 cells: red covers, green is shaded

    void Draw(DrawList& list, const Brush& brush) override;
    GroundMap() { sortingLayer = SortingLayer::Ground; }
private:
    struct Look { string name; List<Ref<Sprite>> tiles, strewn; Ref<Sprite> edge, chunk; int chunkCells = 32; float strewnShare = 0; };
    void Strew(DrawList& list, const Brush& brush) const;
    List<Look> kinds;
    Ref<Material> borderMaterial;
    std::vector<unsigned> cells;
    int width = 0, height = 0;
    Vector2 origin{0};
    float cellSize = 2.56f;
};

/// The sea around it: drawings that cover the whole map, sharp at every zoom, because they are kept as distances from their outlines.
/// Where a GroundMap on the same object covers it, nothing is drawn.
struct SeaMap : Renderer {
    SeaMap() { sortingLayer = SortingLayer::Sea; }
    void Draw(DrawList& list, const Brush& brush) override;

    List<string> pictures{"ground/sea_shallow", "ground/sea_foam", "ground/sea_swell", "ground/sea_beach"};
    Vector2 origin{0}, size{245.76f};            // where they lie, in the object's x-y plane
    List<string> waves{"ground/wave_1", "ground/wave_2", "ground/wave_3"};       // drift on the open sea
    string foam = "foam", swell = "swell";       // what comes and goes, what fades: pictures with these words in their names

private:
    void AddWaves(DrawList& list, const Brush& brush, const GroundMap& ground) const;
    struct Shapes;
    std::shared_ptr<Shapes> shapes;
    Ref<Material> water;
};
