/*
 * Turns strings into letters on the screen, for labels in rectangles and for texts in the scene. A
 * label works in stages: Shaped finds the letters, Block breaks them into lines and places them,
 * Characters and Vertices derive boxes and corners from that. Each stage keeps a hash of what it
 * was made from and is redone when the hash differs. DrawText serves both kinds and gets its
 * pictures from Fonts::Paint. To move letters, change Vertices() and then call Upload; a new
 * layout discards the changes.
 */
#include "text/TextBlock.h"

DESCRIBE(SdfText, Graphic, text, font, size, align, place, shrink, outline, outlineColor, spacing, lineHeight, style, richText,
    wraps, (fontMaterial), (shown));
DESCRIBE(PlainText, SdfText);
DESCRIBE(TextMesh, Renderer, text, font, size, color, outlineColor, outline, align);

constexpr float SmallestSize = 28;    // of texts that shrink; below it nobody reads with pleasure

static void Mix(size_t& hash, size_t value) {
    hash = (hash ^ value) * 0x9E3779B97F4A7C15ull;
    // A product carries changes only towards higher bits; this folds them back into the lower
    // ones.
    hash ^= hash >> 29;
}
static void Mix(size_t& hash, float a, float b) {
    Mix(hash, std::bit_cast<unsigned>(a) | size_t(std::bit_cast<unsigned>(b)) << 32);
}

// ---- letters on the screen

/// Colours inside texts were chosen for dark ground. Dark texts stand on paper, where they would be too pale.
static Color OnPaper(Color color, Color ink) {
    // The sum runs from 0 to 3. White ink has 3 and leaves colours alone; with ink of 0.2 in each
    // channel, 0.6, "#FF0000" becomes "#B5363A". Colours outside the table stay as they are.
    if (ink.r + ink.g + ink.b > 1.8f) return color;
    static const std::unordered_map<string, Color> readable = [] {
        std::unordered_map<string, Color> map;
        for (auto* green : {"#3ACA47", "#00FF00", "#46B347", "#37B045", "#5DCF3E"}) map[green] = *Color::Parse("#2C7640");
        for (auto* red : {"#ED5A5A", "#FF0000", "#F2523D"}) map[red] = *Color::Parse("#B5363A");
        for (auto* orange : {"#FF8900", "#FF6A00", "#FDDD3A", "#FFA500", "#FFFF00"}) map[orange] = *Color::Parse("#9C5710");
        return map;
    }();
    auto place = readable.find(ToUpper(color.WithAlpha(1).ToHex()).substr(0, 7));
    return place == readable.end() ? color : place->second.WithAlpha(color.a);
}

Rect BoxOf(const ShapedText& text, const TextBlock& block, size_t i) {
    auto& letter = text.letters[i];
    // The box is one letter size high and begins 0.12 of it below the baseline: at size 32 it runs
    // from 3.84 below to 28.16 above. Draw adds the same 0.12 to get back to the baseline, so both
    // must change together.
    const auto& line = block.lines[size_t(block.lineOf[i])];
    const float size = letter.size * block.scale;
    return {block.origin.x + block.x[i], block.origin.y + line.baseline + letter.raise * block.scale - 0.12f * size,
        letter.advance * block.scale, size};
}

namespace {

struct LetterDrawer {
    DrawList& list;
    const Brush& brush;
    const ShapedText& text;
    const TextBlock& block;
    const TextInk& ink;
    bool isResting;    // every texel meets a pixel
    Brush onScreen;

    LetterDrawer(DrawList& list, const Brush& brush, const ShapedText& text, const TextBlock& block, const TextInk& ink)
        : list(list), brush(brush), text(text), block(block), ink(ink), onScreen(brush) {
        const Matrix4& m = brush.matrix;
        // True without rotation or moved corners, and when the matrix scales by brush.pixels to
        // within a thousandth. Letters can then be placed on whole pixels.
        isResting = !ink.moved && m[0][1] == 0 && m[1][0] == 0 && std::abs(m[0][0] / brush.pixels - 1) < 1e-3f &&
                    std::abs(m[1][1] / brush.pixels - 1) < 1e-3f;
        // On this path Draw works out screen coordinates itself. The matrix would apply a second
        // time, so only its depth is kept.
        onScreen.matrix = Matrix4(1);
        onScreen.matrix[3].z = m[3].z;
    }

    /// Lines, and marks behind letters.
    void Bar(size_t i, float low, float height, Color color) {
        const Rect box = BoxOf(text, block, i);
        Brush own = brush;
        own.color = color;
        // Low and height are shares of the box. At least one pixel is kept, so that a line under
        // small text does not vanish.
        list.Add(own, Rect{box.x, box.y + low * box.height, box.width, std::max(height * box.height, 1 / brush.pixels)});
    }

    // The vertex is the index of the letter's first corner in ink.moved. With an outline above 0
    // this paints the surrounding shape alone; the letter follows in a later pass.
    void Draw(size_t i, int vertex, float outline, Color color) {
        auto& letter = text.letters[i];
        const Rect box = BoxOf(text, block, i);
        if (letter.sprite) {
            if (outline > 0) return;
            Brush own = brush;
            // A sprite keeps its own colours and takes only the fading from the text.
            own.color = Color(1, 1, 1, color.a);
            return list.Add(own, letter.sprite, box, 1, false);
        }
        const float x = box.x + letter.offset.x * block.scale,
                    baseline = box.y + (0.12f * letter.size + letter.offset.y) * block.scale;
        GlyphWish wish{letter.face, letter.glyph, letter.size * block.scale * brush.pixels, 0, outline * brush.pixels,
            Has(letter.style, TextStyle::Italic)};
        if (isResting) {
            const float screenX = brush.matrix[3].x + brush.matrix[0][0] * x,
                        screenY = std::round(brush.matrix[3].y + brush.matrix[1][1] * baseline);
            // Wide letters snap to whole pixels, others to quarters. At 10.6 a narrow letter gets
            // pixel 10 and quarter 2, a wide one pixel 11 and quarter 0. Floor keeps the quarter
            // within 0 to 3 left of zero too: -0.3 gives pixel -1 and quarter 3.
            const float quarters = letter.isWide ? std::round(screenX) * 4 : std::round(screenX * 4),
                        whole = std::floor(quarters / 4);
            wish.quarter = int(quarters - whole * 4);
            auto& picture = Fonts::Paint(wish);
            if (!picture.place) {
                list.isWaiting |= picture.IsWaiting();
                return;
            }
            onScreen.color = color;
            list.places.push_back(picture.place);
            return list.Add(onScreen, *picture.place,
                Rect{whole + float(picture.left), screenY + float(picture.bottom), float(picture.width), float(picture.height)});
        }
        auto& picture = Fonts::Paint(wish);
        if (!picture.place) {
            list.isWaiting |= picture.IsWaiting();
            return;
        }
        // The picture was painted in pixels, but this path draws through the brush's matrix, so
        // its measures go back to the label's units.
        const float unit = 1 / brush.pixels;
        const Rect place{x + float(picture.left) * unit, baseline + float(picture.bottom) * unit, float(picture.width) * unit,
            float(picture.height) * unit};
        list.places.push_back(picture.place);
        Brush own = brush;
        own.color = color;
        if (!ink.moved) return list.Add(own, *picture.place, place);
        // Each corner of the picture goes where the corner of the letter's box went
        DrawList one;
        Brush plain;
        one.Add(plain, *picture.place, place);
        // The order must match that of Vertices(): lower left, upper left, upper right, lower
        // right. The picture is seldom as large as the box, so each corner is shifted by how far
        // the box's corner went, not set to it. Unchanged vertices leave the letter where it was.
        const Vector2 rest[4] = {box.Min(), {box.x, box.y + box.height}, box.Max(), {box.x + box.width, box.y}};
        for (auto& quad : one.quads)
            for (int corner = 0; corner < 4; ++corner) {
                auto& changed = (*ink.moved)[size_t(vertex + corner)];
                quad.corners[corner].position += Vector3(changed.position - rest[corner], 0);
                quad.corners[corner].color = changed.color;
            }
        list.Add(own, one.quads);
    }
};

}    // namespace

void DrawText(DrawList& list, const Brush& brush, const ShapedText& text, const TextBlock& block, const TextInk& ink) {
    LetterDrawer drawer(list, brush, text, block, ink);
    // Only drawing is cut short: the layout covers the whole text, so letters do not move as more
    // of them appear.
    const size_t count = ink.shown < 0 ? text.letters.size() : std::min(text.letters.size(), size_t(ink.shown));
    auto colorOf = [&](const Letter& letter) {
        Color color = letter.color ? OnPaper(*letter.color, brush.color) : brush.color;
        // A letter's own alpha multiplies that of the label, so coloured words fade along with the
        // rest.
        color.a = (letter.color ? letter.color->a * brush.color.a : brush.color.a) * letter.alpha;
        return color;
    };
    for (size_t i = 0; i < count; ++i)
        if (auto& letter = text.letters[i]; letter.mark)
            drawer.Bar(i, -0.1f, 1.2f, letter.mark->WithAlpha(letter.mark->a * brush.color.a));
    // All outlines lie below all letters: none covers its neighbour
    for (const float outline : {ink.outline * block.scale, 0.0f}) {
        // A negative outline has no pass of its own.
        if (outline <= 0 && outline != 0.0f) continue;
        int vertex = 0;
        for (size_t i = 0; i < count; ++i) {
            auto& letter = text.letters[i];
            // Characters() skips the same letters when it numbers corners. If the two conditions
            // differed, moved corners would land on other letters.
            if (letter.isBlank || letter.isMerged) continue;
            const Color color = colorOf(letter);
            drawer.Draw(i, vertex, outline, outline > 0 ? ink.outlineColor.WithAlpha(ink.outlineColor.a * color.a) : color);
            vertex += 4;
        }
        // With no outline the first pass already drew the letters; a second would draw them twice.
        if (outline == 0) break;
    }
    for (size_t i = 0; i < count; ++i) {
        auto& letter = text.letters[i];
        // Blanks are not left out, so a line runs on through the spaces between words.
        if (letter.isBreak) continue;
        if (Has(letter.style, TextStyle::Underline)) drawer.Bar(i, 0.02f, 0.06f, colorOf(letter));
        if (Has(letter.style, TextStyle::Strike)) drawer.Bar(i, 0.42f, 0.06f, colorOf(letter));
    }
}

// ---- labels

size_t SdfText::ShapeKey() const {
    size_t key = std::hash<string>()(text);
    Mix(key, std::hash<string>()(font) ^ size_t(style) << 1 ^ size_t(richText));
    Mix(key, size, spacing);
    // Never 0, the value that shapedKey starts with.
    return key | 1;
}

const ShapedText& SdfText::Shaped() {
    const size_t key = ShapeKey();
    if (shapedKey != key || !shaped) {
        shaped = std::make_shared<ShapedText>(Shape({text, font, size, style, spacing, richText}));
        shapedKey = key;
    }
    return *shaped;
}

size_t SdfText::LayoutKey() const {
    size_t key = ShapeKey();
    // Gives the two switches four distinct values, 0 to 3. The rectangle is left out here;
    // BlockKey adds it.
    Mix(key, lineHeight, float(shrink) + 2 * float(wraps));
    return key;
}

size_t SdfText::BlockKey() const {
    const Rect rect = LocalRect();
    size_t key = LayoutKey();
    Mix(key, size_t(align) | size_t(place) << 4);
    Mix(key, rect.x, rect.y);
    Mix(key, rect.width, rect.height);
    return key;
}

// Fits the text into a width, shrinking it if asked. At size 40 the least scale is 28 / 40 = 0.7.
// A text 500 wide in 400 gets 0.8 and stays on one line. One 800 wide would need 0.5, so it wraps
// at 0.7 if the height allows, else it is one line at 0.5. Under 0.28 it stays wrapped even when
// too high. A height of 0 means that no limit is known.
TextBlock SdfText::FlowIn(float width, float height) {
    auto& letters = Shaped();
    FlowWish wish{std::max(width, 0.0f), lineHeight, align, 1, wraps && !shrink, isWritten};
    if (!shrink || letters.width <= width + 0.5f || width <= 0) return Flow(letters, wish);
    const float least = std::min(1.0f, SmallestSize / size);
    wish.scale = width / letters.width;
    if (wish.scale >= least) return Flow(letters, wish);
    // Still too long: two lines if there is room for them, else smaller than anybody should have to read
    FlowWish wrapped = wish;
    wrapped.scale = least;
    wrapped.wraps = true;
    auto lines = Flow(letters, wrapped);
    if (height <= 0 || lines.size.y <= height + 1 || wish.scale < 0.4f * least) return lines;
    return Flow(letters, wish);
}

const TextBlock& SdfText::Block() {
    const size_t key = BlockKey();
    if (key == blockKey && block) return *block;
    const Rect rect = LocalRect();
    block = std::make_shared<TextBlock>(FlowIn(rect.width, rect.height));
    // Negative when the text is higher than its rectangle; in the middle it then sticks out
    // equally above and below. With 100 for a text of 60, the gap above is 0 at the top, 20 in the
    // middle and 40 at the bottom.
    const float room = rect.height - block->size.y;
    const float top = place == TextPlace::Top ? 0 : place == TextPlace::Bottom ? room : room / 2;
    block->origin = {rect.x, rect.y + rect.height - top};
    blockKey = key;
    return *block;
}

// The height depends on the width the rectangle has at this moment, so the width has to be settled
// before axis 1 is asked.
LayoutWish SdfText::Wish(int axis) {
    if (axis == 0)
        return {0, std::ceil(Shaped().width), 0, false, align == TextAlign::Left ? 0 : align == TextAlign::Right ? 1 : 0.5f};
    const float width = entity->rect->Size().x;
    size_t key = LayoutKey();
    Mix(key, width, float(align == TextAlign::Middle));
    // If there are no more lines than the text's own breaks make, it was only shrunk, and its
    // height is divided by the scale: 36 at 0.8 asks for 45. Where it was wrapped, the real height
    // counts.
    if (key != wishedKey) {
        const auto lines = FlowIn(width, 0);
        // A text that only became smaller keeps the height of its full size: the row around it does not jump
        wishedHeight = std::ceil(lines.lines.size() <= size_t(Shaped().breaks) + 1 ? lines.size.y / lines.scale : lines.size.y);
        wishedKey = key;
    }
    return {0, wishedHeight, 0};
}

Vector2 SdfText::PreferredSize(float width) {
    if (width <= 0) return {std::ceil(Shaped().width), std::ceil(Flow(Shaped(), {.lineHeight = lineHeight}).size.y)};
    const auto lines = FlowIn(width, 0);
    return {std::ceil(lines.size.x), std::ceil(lines.size.y)};
}

// Asking also stores the new key, so a second call without a change says false. The material
// counts by its pointer and its version: exchanging it and changing its values are both noticed.
bool SdfText::HasChanged() {
    size_t key = BlockKey();
    Mix(key, outline, float(shown));
    Mix(key, std::hash<float>()(outlineColor.r + 3 * outlineColor.g + 7 * outlineColor.b + 11 * outlineColor.a));
    if (fontMaterial) Mix(key, size_t(fontMaterial.pointer) ^ fontMaterial->values.version);
    if (key == drawnKey) return false;
    drawnKey = key;
    return true;
}

void SdfText::Draw(DrawList& list, const Brush& brush) {
    // Block comes first because it brings shaped up to date, which is used directly below.
    auto& lines = Block();
    TextInk ink{outline, outlineColor, shown};
    // The label's own outline goes before that of the material.
    if (fontMaterial && outline == 0 && fontMaterial->Has("_OutlineWidth")) {
        ink.outline = fontMaterial->GetFloat("_OutlineWidth");
        ink.outlineColor = fontMaterial->GetColor("_OutlineColor");
    }
    // Corners made for an earlier layout belong to other letters, so they are dropped until the
    // next Upload.
    if (isMoved && verticesKey == blockKey) ink.moved = &vertices;
    else isMoved = false;
    DrawText(list, brush, *shaped, lines, ink);
}

void SdfText::ForceUpdate() {
    // The shaped letters keep their key: they are redone only if the text or its font settings
    // changed.
    blockKey = charactersKey = verticesKey = 0;
    isMoved = false;
    Block();
    SetDirty();
}

// Holds one entry per letter, blanks included, so indexes agree with the shaped letters. Corners
// are numbered for visible ones only: 0, 4, 8 and so on.
const List<TextCharacter>& SdfText::Characters() {
    auto& lines = Block();
    if (charactersKey == blockKey) return characters;
    characters.Clear();
    int vertex = 0;
    for (size_t i = 0; i < shaped->letters.size(); ++i) {
        auto& letter = shaped->letters[i];
        const Rect box = BoxOf(*shaped, lines, i);
        TextCharacter one{letter.code, letter.index, !letter.isBlank && !letter.isMerged, lines.lineOf[i], box.Min(),
            {box.x, box.y + box.height}, box.Max(), {box.x + box.width, box.y}};
        one.baseline = lines.origin.y + lines.lines[size_t(one.line)].baseline;
        one.link = letter.link;
        one.color = letter.color.value_or(color);
        if (one.isVisible) one.firstVertex = std::exchange(vertex, vertex + 4);
        characters.Add(one);
    }
    charactersKey = blockKey;
    return characters;
}
int SdfText::CharacterCount() { return int(Shaped().letters.size()); }
const List<TextLink>& SdfText::Links() { return Shaped().links; }

// Hands out positions, not offsets, starting from the boxes at rest in a plain colour. A changed
// layout builds them anew and forgets earlier moves.
std::vector<TextVertex>& SdfText::Vertices() {
    auto& all = Characters();
    if (verticesKey != blockKey) {
        vertices.clear();
        for (auto& one : all)
            if (one.isVisible)
                for (Vector2 corner : {one.bottomLeft, one.topLeft, one.topRight, one.bottomRight})
                    vertices.push_back({corner, Color()});
        verticesKey = blockKey;
        isMoved = false;
    }
    return vertices;
}
// Needs a call of Vertices() for the current layout before it, else Draw clears the flag again.
void SdfText::Upload() {
    isMoved = true;
    SetDirty();
}

int SdfText::LinkAt(Vector2 screenPoint) {
    const auto point = RectTool::ToLocal(Rectangle(), screenPoint);
    // Without a point on the label's plane there is no hit. Testing character by character lets a
    // link wrap over several lines.
    if (!point) return -1;
    for (auto& one : Characters())
        if (one.link >= 0 &&
            Rect{one.bottomLeft.x, one.bottomLeft.y, one.topRight.x - one.bottomLeft.x, one.topRight.y - one.bottomLeft.y}
                .Contains(*point))
            return one.link;
    return -1;
}

// ---- in the scene

static PerGame<List<Ref<TextMesh>>> textsInScene;
const List<Ref<TextMesh>>& TextMesh::All() { return textsInScene.Get(); }
void TextMesh::OnEnable() {
    Renderer::OnEnable();
    textsInScene.Get().AddOnce(this);
}
void TextMesh::OnDisable() {
    Renderer::OnDisable();
    textsInScene.Get().Remove(this);
}

bool TextMesh::HasChanged() {
    size_t key = std::hash<string>()(text);
    Mix(key, std::hash<string>()(font) ^ size_t(align));
    Mix(key, size, outline);
    Mix(key, color.r + 2 * color.g, color.b + 3 * color.a);
    Mix(key, outlineColor.r + 2 * outlineColor.g, outlineColor.b + 3 * outlineColor.a);
    return std::exchange(drawn, key) != key;
}

void TextMesh::Draw(DrawList& list, const Brush& brush) {
    constexpr float Fine = 100;    // letters are laid out as if they were this much larger
    const auto shape = Shape({.text = text, .font = font, .size = size * Fine});
    auto block = Flow(shape, {.align = align});
    // Half the height above zero, so the lines are centred on the object's position.
    block.origin = {0, block.size.y / 2};
    Brush own = brush;
    own.color = color * brush.color;
    // Laid out Fine times larger and painted with Fine times fewer pixels per unit, a letter's
    // picture does not depend on Fine: size 0.3 gives 42 pixels times the scene's scale.
    own.pixels = 1.4f * Sprite::SceneScale() * 100 / Fine;    // finer than pictures: letters have thin strokes
    own.matrix = glm::scale(brush.matrix, Vector3(1 / Fine, 1 / Fine, 1));
    DrawText(list, own, shape, block, {outline * Fine, outlineColor});
}
