#pragma once
#include "text/Fonts.h"
#include "text/Label.h"

/// A letter with what the tags around it say.
struct Letter {
    const FontFace* face = nullptr;
    unsigned glyph = 0;
    char32_t code = 0;
    int index = 0;    // of its first byte in the text
    float size = 32;
    float advance = 0;
    Vector2 offset{0};    // of the glyph from its place on the baseline
    float raise = 0;
    optional<Color> color;
    float alpha = 1;
    optional<Color> mark;    // behind it
    optional<TextAlign> align;
    TextStyle style = TextStyle::None;
    int link = -1;
    bool isBlank = false, isBreak = false;    // shows nothing; ends its line
    bool isMerged = false;                    // the letter before it shows both
    bool mayBreakAfter = false;
    bool isWide = false;    // Chinese and the like: on whole pixels
    Ref<Sprite> sprite;
};

/// A text cut into letters, before it has a width.
struct ShapedText {
    std::vector<Letter> letters;
    List<TextLink> links;
    float width = 0;    // of its longest line, unwrapped
    int breaks = 0;
};

struct TextForm {
    string_view text;
    string_view font = "regular";
    float size = 32;
    TextStyle style = TextStyle::None;
    float spacing = 0;
    bool hasTags = true;
};
ShapedText Shape(const TextForm& form);

/// A text in its lines. Places are seen from the upper left corner of the block, y up.
struct TextBlock {
    struct Line {
        int first = 0, count = 0;
        float width = 0, baseline = 0, height = 0, middle = 0;
    };
    std::vector<Line> lines;
    std::vector<float> x;    // of each letter
    std::vector<int> lineOf;
    Vector2 size{0};
    float scale = 1;      // a text that was made smaller
    Vector2 origin{0};    // where the block's upper left corner stands in the rectangle, from its pivot
};
struct FlowWish {
    float width = 0;    // 0: lines end only where the text says so
    float lineHeight = 1.4f;
    TextAlign align = TextAlign::Left;
    float scale = 1;
    bool wraps = true;
    bool isWritten = false;    // just now: no word jumps to another line for the look of it
};
TextBlock Flow(const ShapedText& text, const FlowWish& wish);

/// How letters are drawn. The brush brings place and colour.
struct TextInk {
    float outline = 0;    // units
    Color outlineColor;
    int shown = -1;                                    // so many letters; less than 0: all
    const std::vector<TextVertex>* moved = nullptr;    // corners that somebody has changed
};
void DrawText(DrawList& list, const Brush& brush, const ShapedText& text, const TextBlock& block, const TextInk& ink);
/// The box of a letter: its width, from below to above.
Rect BoxOf(const ShapedText& text, const TextBlock& block, size_t letter);
