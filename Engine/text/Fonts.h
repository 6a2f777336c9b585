#pragma once
#include "graphics/Pages.h"

struct hb_font_t;

/// One face of a font. Its measures are shares of the size, the same at every size.
struct FontFace {
    ~FontFace();
    unsigned GlyphOf(char32_t code) const;    // 0: it has none
    hb_font_t* shaper = nullptr;
    void* drawer = nullptr;    // FreeType's
    string file;
    int number = 0;
    float unitsPerEm = 1000;
};

/// A letter as a picture. It stands so many pixels right of and above the place of its baseline.
struct GlyphPicture {
    Ref<PagePlace> place;    // none for blanks
    int left = 0, bottom = 0, width = 0, height = 0;
    int lastUsed = 0;
    int nextTry = 0;    // the frame; when the pages were full
    bool IsWaiting() const { return !place && width > 0; }
};

struct GlyphWish {
    const FontFace* face = nullptr;
    unsigned glyph = 0;
    float pixels = 32;    // size of the letter
    int quarter = 0;      // so many quarters of a pixel further right
    float outline = 0;    // not the letter but what surrounds it, so many pixels wide
    bool isSlanted = false;
};

/// The game's fonts: Noto Sans CJK SC with its Bold, and DejaVu Sans for what it lacks.
struct Fonts {
    /// Throws one sentence with the way out when they are missing. Every program that shows the game calls it first.
    static void Check();
    /// "regular", "bold", or the name of a font; all have a bold face.
    static const FontFace& Find(string_view name, bool isBold);
    /// The face that has a character: the wanted one, else that for rare ones.
    static const FontFace& FaceFor(const FontFace& wanted, char32_t code, bool isBold);
    /// A letter on the picture pages, painted when it is first asked for.
    static const GlyphPicture& Paint(const GlyphWish& wish);
    static int Painted();    // letters on the pages
};
