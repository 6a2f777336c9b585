#pragma once
#include "graphics/Pages.h"
#include "graphics/Texture.h"

/// A picture of the game: Load<Sprite>("Icon/Item/1101"), from .svg or .png.
/// Size, pivot and borders are known at once. It is painted by a worker at the size in which it is shown first, and stays sharp.
struct Sprite : Resource {
    /// A part of a texture. Texture pixels, lower left first; pivot in shares of the part.
    static Ref<Sprite> Create(
        const Ref<::Texture>& texture, Rect rect, Vector2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100, Vector4 border = {});
    static Ref<Sprite> Create(const Ref<::Texture>& texture);

    Vector2 size{0};              // in its own units: those of the SVG, pixels, or design pixels of skin.json
    Vector2 pivot{0.5f, 0.5f};    // in shares of the size, from the lower left. `0 0` of an SVG, else its middle
    Vector4 border{0};            // left, bottom, right, top: what a sliced picture never stretches
    float pixelsPerUnit = 100;
    Rect rect;              // of its texture
    bool isTile = false;    // it joins others: its rim goes on outwards. To be set before it is shown
    bool HasBorder() const { return border != Vector4(0); }

    /// Its pixels in their own size, for code that reads them.
    Ref<::Texture> Texture();

    /// Its place on the pages when a unit of it covers so many pixels. None while a worker paints it and when it is no good:
    /// then leave it out of this frame. Before a picture that is looked at nothing is left out.
    Ref<PagePlace> Place(float pixelsPerOwnUnit);
    /// True when Load gives all of them without reading a file. Those that are missing a worker reads now: ask again in
    /// the next frame.
    static bool AreRead(const std::vector<string>& paths);

    /// Starts the painting, for what will be seen soon.
    void Prepare(float pixelsPerOwnUnit) { Place(pixelsPerOwnUnit); }
    bool IsComing() const { return isComing; }        // the last call of Place gave none, a later one will
    static inline bool isRehearsal = false;           // nothing is painted
    static int Pending();                             // how many are being painted
    static void Finish(optional<float> most = {});    // puts on the pages what is ready; waits for all, at most so many seconds

    /// How many pixels a unit of scene pictures gets on this screen.
    static float SceneScale();

private:
    friend struct PaintJob;
    friend struct SpriteFile;
    struct Version {
        int step = 0;             // the size, in steps of a quarter octave; skin pieces are exact
        Weak<PagePlace> place;    // the pages keep it until others need the room
        bool isPending = false, isBroken = false;
        int nextTry = 0;    // the frame; when the pages were full
    };
    std::vector<Version> versions;
    std::shared_ptr<const Drawing> drawing;
    Ref<::Texture> texture;
    bool isExact = false, isComing = false;
};
