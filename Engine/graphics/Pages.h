#pragma once
#include "graphics/Picture.h"

struct PagePicture;

/// Where a picture or a glyph lies on the pages. It keeps its place as long as somebody refers to it.
struct PagePlace : Object {
    ~PagePlace() override;
    /// False once the graphics device was lost with all pages: draw the picture again and add it anew.
    bool IsValid() const;

    int page = 0;
    int x = 0, y = 0, width = 0, height = 0;    // in texels, from the lower left
    Rect part{0, 0, 1, 1};                      // which part of the whole picture it shows: empty borders are cut

private:
    friend struct Pages;
    int shelf = -1, slot = -1, life = 0;
};

/// All pictures and glyphs are packed into the layers of one texture, so that one call can draw them all.
struct Pages {
    static constexpr int Size = 2048;

    enum Kind {
        Shape,    // with a clear rim and smaller levels: also drawn at half its size and less
        Tile,     // its rim is continued outwards, so that it joins others without a seam
        Glyph,    // packed closely; drawn at its own size
    };
    /// Takes pixels whose colours are multiplied by alpha, rows from the bottom up. They reach the device before the
    /// next drawing.
    /// None, with one line in the log, when it is larger than a page or all pages are full of what is in use.
    static Ref<PagePlace> Add(int width, int height, const Pixel* pixels, Kind kind = Shape);
    static Ref<PagePlace> Add(const Picture& picture, Kind kind = Shape) {
        return Add(picture.width, picture.height, picture.pixels.data(), kind);
    }
    /// One that a worker has made ready. A kept one stays on its page until others need the room.
    static Ref<PagePlace> Add(std::shared_ptr<const PagePicture> picture, bool isKept = false);

    /// Counts the lives of the device: a glyph cache that remembers another number has to begin anew.
    static int Life();
    static int Count();    // pages in use
    static int most;       // how many there may be
    /// Pixels that workers are about to paint: room for them is made meanwhile.
    static void Expect(int pixels);
    /// Play begins: the next drawing makes room for some more, as that would be a pause later.
    static void KeepSpare();
};
