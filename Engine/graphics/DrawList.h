#pragma once
#include "graphics/Material.h"
#include "graphics/Sprite.h"

/// A corner of what is drawn.
struct Vertex {
    Vector3 position{0};
    Vector2 uv{0};                                              // on its page or texture, 0 to 1, from the lower left
    Pixel color{255, 255, 255, 255};                            // multiplies the picture
    unsigned char page = 0;                                     // NoPage: the texture of its run
    unsigned char lit = 0, grey = 0, worn = 0;                  // 255: in the light of the hour; without colours; bleached
    unsigned char flash = 0, sway = 0, phase = 0, speed = 0;    // white glare; how far it moves in the wind, and when
    static constexpr unsigned char NoPage = 255;
};

/// Lower left, upper left, upper right, lower right. A triangle has its last corner twice.
struct Quad {
    Vertex corners[4];
};

/// How things are put into a list: where, in which colour, cut by what.
struct Brush {
    Matrix4 matrix{1};
    Color color;
    float lit = 0, grey = 0, worn = 0, flash = 0;    // 0 to 1
    float sway = 0, phase = 0, speed = 0;            // sway: how far the upper corners move in the wind, in world units
    bool drifts = false;                             // all corners do
    float outline = 0;                               // how far a dark rim stands out around a figure, in its units
    optional<Rect> clip;                             // after the matrix: pixels, for the interface
    Ref<Material> material;                          // with a shader of its own; none, or one without code: no call of its own
    float pixels = 1;                                // how many pixels a unit covers: sprites are painted for it
};

/// Pictures, letters and shapes, drawn in the order in which they were added. Made once and drawn often, or made anew each frame.
/// All that lies on the pages shares one draw call; a texture or shader of its own costs one.
struct DrawList {
    /// A sprite that fills a rectangle. One with borders is sliced; borderScale is the size of its unit there.
    void Add(const Brush& brush, const Ref<Sprite>& sprite, Rect place, float borderScale = 1, bool isSliced = true);
    /// A glyph or picture that the caller has put on the pages. `uv`: which part of it, 0 to 1.
    void Add(const Brush& brush, const PagePlace& picture, Rect place, Rect uv = {0, 0, 1, 1});
    void Add(const Brush& brush, const Ref<Texture>& texture, Rect place, Rect uv = {0, 0, 1, 1});
    void Add(const Brush& brush, Rect place);    // plain colour
    /// Any four corners, with the place of each in the sprite, 0 to 1: parts of a round bar.
    void Add(const Brush& brush, const Ref<Sprite>& sprite, const Vector2 (&corners)[4], const Vector2 (&uv)[4]);
    void Add(const Brush& brush, const Vector2 (&corners)[4]);    // plain colour
    /// What somebody has computed. Positions pass through the matrix, colours through the brush.
    void Add(const Brush& brush, std::span<const Quad> quads, const Ref<Texture>& texture = nullptr);

    void Append(const DrawList& other);
    void Clear();
    bool IsEmpty() const { return quads.empty(); }
    /// A worker still paints some of it: make it again in the next frame.
    bool IsWaiting() const { return isWaiting; }
    /// The whole picture waits for it. Not so in a window when something new is just about to appear.
    bool HoldsUpThePicture() const;
    void WaitWith(const DrawList& other);
    /// The device was lost since it was made: make it again.
    bool IsStale() const { return life != Pages::Life(); }

    struct Run {    // quads that need one draw call
        int start = 0;
        Ref<Texture> texture;
        Ref<Material> material;
        Ref<PropertyBlock> block;
        bool IsPlain() const { return !texture.pointer && !material.pointer; }
    };
    std::vector<Quad> quads;
    std::vector<Run> runs;                 // empty: all on the pages, drawn by the common shader
    std::vector<Ref<PagePlace>> places;    // they keep their place as long as this list lives
    bool isWaiting = false;
    bool isArriving = false;    // nothing of what it waits for has been seen yet
    int life = Pages::Life();

    /// Draws them now, into the active target. Positions are turned into the target's by the matrix.
    void Draw(const Matrix4& matrix) const;
    /// For the drawing: quads that are in the device's stream already.
    void DrawRuns(int from = 0, int to = std::numeric_limits<int>::max()) const;
private:
    void AddPart(const Brush& brush, const Ref<PagePlace>& picture, Rect place, Rect share);
    void Put(const Brush& brush, Quad quad);
    void Use(const Ref<Texture>& texture, const Ref<Material>& material, const Ref<PropertyBlock>& block = nullptr);
    friend struct SceneDrawing;
};

/// Fills the interface's list, over all cameras. Asked only when a picture is needed:
///   static const InterfaceSource canvases(&Canvas::DrawAll);          positions are pixels, 0 0 is the lower left
struct InterfaceSource {
    InterfaceSource(void (*draw)(DrawList& list), int order = 0);    // a higher order lies above
};
