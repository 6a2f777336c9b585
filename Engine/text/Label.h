#pragma once
#include "graphics/Renderer.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"

struct ShapedText;
struct TextBlock;

ENUM(TextAlign, Left = 0, Middle = 1, Right = 2);
ENUM(TextPlace, Middle = 0, Top = 1, Bottom = 2);
ENUM(TextStyle, None = 0, Bold = 1, Italic = 2, Underline = 4, Strike = 8);

/// One character as it was laid out, in the units of the label's rectangle, from its pivot.
struct TextCharacter {
    char32_t code = 0;
    int index = 0;    // of its first byte in the text as written, tags counted
    bool isVisible = false;
    int line = 0;
    Vector2 bottomLeft, topLeft, topRight, bottomRight;    // its box: the width it takes, from below to above the letter
    float baseline = 0;
    int firstVertex = -1;    // the first of its four in Vertices(); -1 for blanks
    int link = -1;           // of Links()
    Color color;
};

/// A corner of a letter.
struct TextVertex {
    Vector2 position;
    Color color;    // times that of the letter
};

struct TextLink {
    string id;
    int first = 0, count = 0;
};    // characters

/// A text with rich tags, as every label shows it.
struct SdfText : Graphic, LayoutSource {
    SdfText() { raycast = false; }    // unless something on its object hears pointers, as links do
    void Draw(DrawList& list, const Brush& brush) override;
    bool HasChanged() override;
    LayoutWish Wish(int axis) override;
    size_t LayoutKey() const override;

    string text;                // as set, tags included
    string font = "regular";    // "bold", or the name of a face such as "Noto Sans CJK SC"
    float size = 32;
    TextAlign align = TextAlign::Left;
    TextPlace place = TextPlace::Middle;    // in a rectangle that is higher than the text
    bool shrink = false;                    // never wraps: long texts get smaller, down to 28
    float outline = 0;                      // its width
    Color outlineColor{1, 1, 1, 1};
    float spacing = 0;    // between characters, in hundredths of the size
    float lineHeight = 1.4f;
    TextStyle style = TextStyle::None;
    bool richText = true;
    bool wraps = true;
    bool isWritten = false;    // in a field: its lines only change where somebody writes
    Ref<Material>
        fontMaterial;    // none: the font's own. One with "_OutlineWidth" and "_OutlineColor" gives the letters an outline
    int shown = -1;      // only so many characters: for typing; less than 0: all

    bool IsBold() const { return Has(style, TextStyle::Bold); }
    void SetBold(bool isOn) { style = isOn ? style | TextStyle::Bold : style & ~TextStyle::Bold; }

    /// Lays the text out now, for the rectangle as it stands.
    void ForceUpdate();
    int CharacterCount();
    const List<TextCharacter>& Characters();
    const List<TextLink>& Links();
    /// The index in Links() of the link at a point of the screen; -1: none.
    int LinkAt(Vector2 screenPoint);
    /// The corners of all letters, in the order of their boxes (lower left, upper left, upper right, lower right),
    /// to be moved or coloured. Upload shows them until the text changes.
    std::vector<TextVertex>& Vertices();
    void Upload();
    /// The size a text would take, unwrapped, or wrapped at a width.
    Vector2 PreferredSize(float width = 0);

private:
    size_t ShapeKey() const;
    size_t BlockKey() const;    // also of the rectangle
    const ShapedText& Shaped();
    const TextBlock& Block();
    TextBlock FlowIn(float width, float height);
    std::shared_ptr<ShapedText> shaped;
    std::shared_ptr<TextBlock> block;
    List<TextCharacter> characters;
    std::vector<TextVertex> vertices;
    size_t shapedKey = 0, blockKey = 0, charactersKey = 0, verticesKey = 0, drawnKey = 0, wishedKey = 0;
    float wishedHeight = 0;
    bool isMoved = false;
};

/// The same without tags.
struct PlainText : SdfText {
    PlainText() { richText = false; }
};

/// A text that stands in the scene.
struct TextMesh : Renderer {
    void OnEnable() override;
    void OnDisable() override;
    static const List<Ref<TextMesh>>& All();    // that are switched on
    void Draw(DrawList& list, const Brush& brush) override;
    bool HasChanged() override;

    string text;
    string font = "regular";
    float size = 0.3f;    // in units of the scene
    Color color;
    Color outlineColor{0, 0, 0, 1};
    float outline = 0;
    TextAlign align = TextAlign::Middle;
private:
    size_t drawn = 0;
};
