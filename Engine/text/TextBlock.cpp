/*
 * Turns marked-up text into placed letters in two steps. Shape reads the text once, while
 * TagReading keeps the look that holds at that point and the letters take copies of it; then runs
 * of like letters go to HarfBuzz for glyphs and widths, and the places where a line may break are
 * marked. Flow takes that result with a width, picks the line ends and gives the letters their
 * lines and places. Shape knows no width, so one ShapedText can be flowed again for another. The
 * order matters: advances must be final before line ends are sought, and line ends before places.
 */
#include "text/TextBlock.h"

#include <hb.h>

// ---- tags

namespace {

constexpr std::pair<const char*, unsigned> colorNames[] = {{"aqua", 0x00ffff}, {"black", 0x000000}, {"blue", 0x0000ff},
    {"brown", 0xa52a2a}, {"cyan", 0x00ffff}, {"darkblue", 0x0000a0}, {"fuchsia", 0xff00ff}, {"green", 0x008000},
    {"grey", 0x808080}, {"lightblue", 0xadd8e6}, {"lime", 0x00ff00}, {"magenta", 0xff00ff}, {"maroon", 0x800000},
    {"navy", 0x000080}, {"olive", 0x808000}, {"orange", 0xffa500}, {"purple", 0x800080}, {"red", 0xff0000}, {"silver", 0xc0c0c0},
    {"teal", 0x008080}, {"white", 0xffffff}, {"yellow", 0xffff00}};

// Empty for a name it does not know. Names must match exactly, in small letters, for Take lowers
// the tag's name but not its value. Orange, 0xffa500, is taken apart into 255, 165 and 0.
optional<Color> ReadColor(string_view value) {
    if (value.starts_with('#')) return Color::Parse(value);
    for (auto& [name, code] : colorNames)
        if (value == name) return Color(float(code >> 16) / 255, float(code >> 8 & 255) / 255, float(code & 255) / 255);
    return std::nullopt;
}

/// Known tags that change nothing here: they are left out of the text.
constexpr const char* quietTags[] = {
    "nobr", "style", "width", "indent", "line-height", "line-indent", "margin", "page", "pos", "gradient", "font"};

// The look that holds at one point of the text. It is copied whole when a tag opens, so closing
// needs no undoing of single fields. A cell of 0 leaves letters their own width, and link is a
// place in ShapedText::links, -1 for none.
struct Tagged {
    float size, raise = 0, spacing = 0, cell = 0;
    optional<Color> color, mark;
    float alpha = 1;
    TextStyle style = TextStyle::None;
    optional<TextAlign> align;
    int link = -1;
    int letterCase = 0;    // 1 upper, -1 lower
    bool isBold = false;
};

// Keeps the look while Shape walks through the text: opening tags change it, closing tags bring
// the earlier one back.
struct TagReading {
    ShapedText& text;
    std::vector<std::pair<string, Tagged>> open;    // what counted before each open tag
    Tagged now;
    float baseSize;
    bool readsNone = false;

    /// A number, a share of the size ("120%", "1.2em"), or a change ("+4").
    float Measure(string_view value) const {
        // A percentage counts from the size the whole text began with, em from the size that holds
        // now: inside size=64 of a text of 32, 50% is 16 and 0.5em is 32. What cannot be read
        // counts as 100%, 1em or 0.
        if (value.ends_with('%')) return ParseNumber<float>(value.substr(0, value.size() - 1)).value_or(100) / 100 * baseSize;
        if (value.ends_with("em")) return ParseNumber<float>(value.substr(0, value.size() - 2)).value_or(1) * now.size;
        if (value.ends_with("px")) value.remove_suffix(2);
        const float number = ParseNumber<float>(value).value_or(0);
        return value.starts_with('+') || value.starts_with('-') ? now.size + number : number;
    }
    float Distance(string_view value) const {
        return value.ends_with("em") ? Measure(value) : ParseNumber<float>(value).value_or(0);
    }

    /// False: it is no tag and stays in the text. An inserted line break or picture comes back as its character.
    bool Take(string_view tag, char32_t& inserted, Ref<Sprite>& sprite) {
        const bool isClosing = tag.starts_with('/');
        if (isClosing) tag.remove_prefix(1);
        while (tag.ends_with('/')) tag.remove_suffix(1);
        const size_t equals = tag.find('=');
        string name = ToLower(Trim(tag.substr(0, equals)));
        string value = equals == string_view::npos ? string() : Trim(tag.substr(equals + 1));
        if (value.size() >= 2 && (value.front() == '"' || value.front() == '\'') && value.back() == value.front())
            value = value.substr(1, value.size() - 2);
        // A tag that is itself a hex value is short for a colour and is stacked under that name,
        // so a closing color tag ends it.
        if (name.starts_with('#')) {
            value = name;
            name = "color";
        }
        if (readsNone && !(isClosing && name == "noparse")) return false;
        if (isClosing) {
            // Goes back to the look before the innermost opener of that name, which also ends what
            // was opened inside it: closing a colour while a size=20 within it is still open
            // brings back 32 as well. A closing tag without an opener changes nothing but still
            // vanishes if it is known.
            for (size_t i = open.size(); i-- > 0;)
                if (open[i].first == name) {
                    now = open[i].second;
                    open.erase(open.begin() + long(i), open.end());
                    break;
                }
            if (name == "noparse") readsNone = false;
            return IsKnown(name);
        }
        const Tagged before = now;
        if (name == "br") {
            inserted = '\n';
            return true;
        }
        if (name == "sprite" && !value.empty()) {
            sprite = Load<Sprite>(value);
            inserted = 0xFFFC;
            return true;
        }
        if (name == "space") {
            now.cell = Distance(value);
            inserted = ' ';
            return true;
        }
        if (name == "b") now.isBold = true;
        else if (name == "i") now.style |= TextStyle::Italic;
        else if (name == "u") now.style |= TextStyle::Underline;
        else if (name == "s") now.style |= TextStyle::Strike;
        else if (name == "size") now.size = std::clamp(Measure(value), 1.0f, 400.0f);
        else if (name == "color") {
            if (auto color = ReadColor(value)) now.color = color;
            else if (value.starts_with('#')) return false;
        } else if (name == "alpha")
            now.alpha = value.starts_with('#') && value.size() >= 3 ? float(std::strtol(value.c_str() + 1, nullptr, 16)) / 255
                                                                    : ParseNumber<float>(value).value_or(1);
        else if (name == "align")
            now.align = value == "center" ? TextAlign::Middle : value == "right" ? TextAlign::Right : TextAlign::Left;
        else if (name == "link") {
            text.links.Add({value});
            now.link = text.links.Count() - 1;
        } else if (name == "cspace") now.spacing = Distance(value);
        else if (name == "mspace") now.cell = Distance(value);
        else if (name == "voffset") now.raise = Distance(value);
        else if (name == "mark") now.mark = ReadColor(value).value_or(Color(1, 1, 0, 0.3f));
        else if (name == "sup") {
            // The raise is reckoned before the size shrinks: 32 gives 11.2 up and a size of 19.2.
            // Both build on the present values, so one sup inside another climbs further.
            now.raise += now.size * 0.35f;
            now.size *= 0.6f;
        } else if (name == "sub") {
            now.raise -= now.size * 0.15f;
            now.size *= 0.6f;
        } else if (name == "uppercase" || name == "smallcaps") now.letterCase = 1;
        else if (name == "lowercase") now.letterCase = -1;
        else if (name == "noparse") readsNone = true;
        else if (!IsKnown(name)) return false;
        open.emplace_back(name, before);
        return true;
    }
    // Must name every tag that Take handles. A name left out here would still open, but its
    // closing tag would stay in the text.
    static bool IsKnown(string_view name) {
        for (auto* known : {"b", "i", "u", "s", "size", "color", "alpha", "align", "link", "cspace", "mspace", "voffset", "mark",
                 "sup", "sub", "uppercase", "smallcaps", "lowercase", "noparse", "br", "sprite", "space"})
            if (name == known) return true;
        return std::find(std::begin(quietTags), std::end(quietTags), name) != std::end(quietTags);
    }
};

// ---- letters

bool IsWide(char32_t code) {
    // Han, kana, Hangul and full-width forms. Long dashes and curly quotes lie below 0x2E80, so
    // they are not wide and go through shaping, where two dashes can join.
    return (code >= 0x2E80 && code < 0xD800) || (code >= 0xF900 && code < 0xFB00) || (code >= 0xFE30 && code < 0xFE50) ||
           (code >= 0xFF00 && code < 0xFFF0) || code >= 0x20000;
}
/// Never at the start of a line; never at its end.
bool ClosesUp(char32_t code) {
    return std::u32string_view(U"!),.:;?]}%、。〉》」』】〕〗〟！），．：；？］｝～…‥—ー々’”·％").find(code) !=
           std::u32string_view::npos;
}
bool OpensUp(char32_t code) {
    return std::u32string_view(U"([{〈《「『【〔〖（［｛‘“￥＄").find(code) != std::u32string_view::npos;
}

// Expects a place inside the text and moves it by at least one byte, so Shape's loop ends. 麦 is E9
// BA A6: two bytes follow, the mask 0x0F leaves 9, and adding six bits at a time gives 0x27A, then
// 0x9EA6. It stops before a byte that does not continue the character, and that byte is read as
// the start of the next one.
char32_t ReadCharacter(string_view text, size_t& at) {
    const auto first = (unsigned char)text[at++];
    if (first < 0x80) return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t code = more == 0 ? 0xFFFD : first & (0x3F >> more);
    for (int i = 0; i < more && at < text.size() && ((unsigned char)text[at] & 0xC0) == 0x80; ++i)
        code = code << 6 | ((unsigned char)text[at++] & 0x3F);
    return code;
}

/// Neighbours of one face and size are shaped together, so that pairs as "AV" stand close.
void ShapeRun(std::vector<Letter>& letters, size_t from, size_t to) {
    static hb_buffer_t* buffer = hb_buffer_create();
    auto& first = letters[from];
    const float unit = first.size / first.face->unitsPerEm;
    if (std::all_of(letters.begin() + long(from), letters.begin() + long(to),
            [](auto& letter) { return letter.isWide || letter.code == ' '; })) {
        for (size_t i = from; i < to; ++i) {    // Chinese needs no shaping
            letters[i].glyph = letters[i].face->GlyphOf(letters[i].code);
            letters[i].advance = float(hb_font_get_glyph_h_advance(letters[i].face->shaper, letters[i].glyph)) * unit;
        }
        return;
    }
    hb_buffer_clear_contents(buffer);
    // The letter's place in the list is given as its cluster, which HarfBuzz hands back with each
    // glyph; this is how glyphs find their letters again.
    for (size_t i = from; i < to; ++i) hb_buffer_add(buffer, letters[i].code, unsigned(i));
    // Emptying the buffer also clears its content type and direction, so both are set for each
    // run. The guess then fills in only script and language.
    hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    static const hb_feature_t features[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)}, {HB_TAG('c', 'l', 'i', 'g'), 0, 0, unsigned(-1)}};
    hb_shape(first.face->shaper, buffer, features, 2);
    unsigned count = 0;
    auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
    auto* places = hb_buffer_get_glyph_positions(buffer, &count);
    // All count as merged until a glyph names them. Joined characters share the lowest of their
    // clusters, so of two dashes only the first is named, and the second gets no advance from
    // shaping.
    for (size_t i = from; i < to; ++i) letters[i].isMerged = true;    // two dashes become one long one
    for (unsigned i = 0; i < count; ++i) {
        auto& letter = letters[infos[i].cluster];
        letter.isMerged = false;
        if (letter.glyph && i > 0 && infos[i].cluster == infos[i - 1].cluster) {
            letter.advance += float(places[i].x_advance) * unit;
            continue;
        }
        // After shaping, codepoint holds a glyph number of the face and no longer a character.
        letter.glyph = infos[i].codepoint;
        letter.advance = float(places[i].x_advance) * unit;
        letter.offset = Vector2(float(places[i].x_offset), float(places[i].y_offset)) * unit;
    }
}

}    // namespace

ShapedText Shape(const TextForm& form) {
    ShapedText text;
    TagReading tags{text, {},
        {.size = form.size, .style = form.style & ~TextStyle::Bold, .isBold = Has(form.style, TextStyle::Bold)}, form.size};
    const FontFace& plain = Fonts::Find(form.font, false);
    const FontFace& bold = Fonts::Find(form.font, true);
    auto& letters = text.letters;
    letters.reserve(form.text.size() / 2 + 1);
    for (size_t at = 0; at < form.text.size();) {
        const size_t start = at;
        char32_t code = ReadCharacter(form.text, at);
        Ref<Sprite> sprite;
        if (code == '<' && form.hasTags)
            if (const size_t end = form.text.find('>', at); end != string_view::npos) {
                char32_t inserted = 0;
                const float cell = tags.now.cell;
                if (tags.Take(form.text.substr(at, end - at), inserted, sprite)) {
                    at = end + 1;
                    if (!inserted) continue;
                    code = inserted;
                    // Its advance is set already, and by that the second pass knows the gap and
                    // leaves it out of shaping. The exchange takes the width out of cell and puts
                    // back the value from before the tag.
                    if (code == ' ') {    // a gap of a given width
                        letters.push_back({.face = &plain,
                            .code = code,
                            .index = int(start),
                            .size = tags.now.size,
                            .advance = std::exchange(tags.now.cell, cell),
                            .isBlank = true});
                        continue;
                    }
                }
            }
        if (code == '\r') continue;
        if (code == '\\' && at < form.text.size() && form.text[at] == 'n') {
            ++at;
            code = '\n';
        }    // as tables and templates write it
        if (code == 0x200B || code == 0xFEFF) continue;
        const auto& now = tags.now;
        if (now.letterCase != 0 && code < 0x80)
            code = char32_t(now.letterCase > 0 ? std::toupper(int(code)) : std::tolower(int(code)));
        Letter letter{.code = code,
            .index = int(start),
            .size = now.size,
            .raise = now.raise,
            .color = now.color,
            .alpha = now.alpha,
            .mark = now.mark,
            .align = now.align,
            .style = now.style,
            .link = now.link};
        letter.isBreak = code == '\n';
        letter.isBlank = code <= ' ' || code == 0xA0 || code == 0x3000;
        letter.isWide = IsWide(code);
        if (code == '\t') code = letter.code = ' ';
        const FontFace& wanted = now.isBold ? bold : plain;
        letter.face = letter.isBlank && code != 0x3000 ? &wanted : &Fonts::FaceFor(wanted, code, now.isBold);
        if (sprite) {
            letter.sprite = sprite;
            letter.advance = now.size * 1.2f * sprite->size.x / std::max(1.0f, sprite->size.y);
            letter.isBlank = false;
            letter.isWide = true;
        }
        letters.push_back(std::move(letter));
        if (now.link >= 0) {
            auto& link = text.links[now.link];
            if (link.count++ == 0) link.first = int(letters.size()) - 1;
        }
        // Until then offset only carries these two numbers; the second pass takes them out and
        // puts 0 there before the glyph's own offset is written.
        letters.back().offset.x = now.spacing;    // taken up below, when the advance is known
        letters.back().offset.y = now.cell;
    }
    for (size_t from = 0; from < letters.size();) {
        size_t to = from + 1;
        if (letters[from].isBreak || letters[from].sprite || (letters[from].isBlank && letters[from].advance > 0)) {
            letters[from].offset = Vector2(0);
            from = to;
            continue;
        }
        // Colour does not end a run, but face, size and width class do, since ShapeRun takes face
        // and unit from the first letter.
        while (to < letters.size() && letters[to].face == letters[from].face && letters[to].size == letters[from].size &&
               !letters[to].isBreak && !letters[to].sprite && letters[to].isWide == letters[from].isWide &&
               !(letters[to].isBlank && letters[to].advance > 0))
            ++to;
        std::vector<Vector2> extra;
        for (size_t i = from; i < to; ++i) extra.push_back(std::exchange(letters[i].offset, Vector2(0)));
        ShapeRun(letters, from, to);
        for (size_t i = from; i < to; ++i) {
            auto& letter = letters[i];
            const Vector2 more = extra[i - from];
            // A fixed cell centres the glyph: one 12 wide in a cell of 20 moves 4 to the right and
            // counts as 20.
            if (more.y > 0) {
                letter.offset.x += (more.y - letter.advance) / 2;
                letter.advance = more.y;
            }
            letter.advance += more.x + form.spacing * letter.size / 100;
        }
        from = to;
    }
    float width = 0;
    for (size_t i = 0; i < letters.size(); ++i) {
        auto& letter = letters[i];
        const char32_t next = i + 1 < letters.size() ? letters[i + 1].code : 0;
        // No break is offered before a space, since the space offers one itself. A long dash
        // closes up, so no break falls between two joined dashes either.
        if (letter.isBlank) letter.mayBreakAfter = letter.code != 0xA0;
        else if (next && next != ' ')
            letter.mayBreakAfter =
                (letter.isWide || IsWide(next) || letter.code == '-') && !ClosesUp(next) && !OpensUp(letter.code);
        if (letter.isBreak) {
            ++text.breaks;
            width = 0;
        } else text.width = std::max(text.width, width += letter.advance);
    }
    return text;
}

// ---- lines

static std::vector<int> LineEnds(const ShapedText& text, float width, bool likesCommas) {    // width 0: as the text says
    // Fills each line as far as it goes, in one walk. The result has at least one entry, and its
    // last is the letter count; after a final break that makes an empty line.
    std::vector<int> ends;                                                                   // the first letter of the next line
    const auto& letters = text.letters;
    const int count = int(letters.size());
    int start = 0, place = -1, comma = -1;
    float x = 0, commaX = 0;
    for (int i = 0; i < count; ++i) {
        auto& letter = letters[size_t(i)];
        if (letter.isBreak) {
            ends.push_back(i + 1);
            start = i + 1, place = comma = -1, x = 0;
            continue;
        }
        // Half a unit of slack keeps rounding from pushing out a letter that just fits. Blanks may
        // hang over, and i > start gives each wrapped line at least one letter, so the walk moves
        // on.
        if (width > 0 && x + letter.advance > width + 0.5f && !letter.isBlank && i > start) {
            int end = place > start ? place : i;    // a word longer than the line breaks anywhere
            // A comma wins only beyond half the width: for 做三样东西，炉子织机都行。 in 352 it ends at 192,
            // over 176, so the line stops there rather than after 都.
            if (likesCommas && comma > start && commaX > 0.5f * width) end = comma;
            ends.push_back(end);
            start = end, place = comma = -1, x = 0;
            i = end - 1;
            continue;
        }
        x += letter.advance;
        if (letter.mayBreakAfter) {
            place = i + 1;
            if (std::u32string_view(U"，。！？；：,.!?;").find(letter.code) != std::u32string_view::npos)
                comma = i + 1, commaX = x;
        }
    }
    ends.push_back(count);
    return ends;
}

/// Of a short text only a letter or two are left for the last line.
static bool EndsWithCrumb(const ShapedText& text, const std::vector<int>& ends, float width) {
    // Needs at least two ends; Flow asks only after the width has broken a line. Beyond four lines
    // it no longer counts as a short text.
    if (ends.size() > 4) return false;
    float last = 0;
    for (int i = ends[ends.size() - 2]; i < ends.back(); ++i) last += text.letters[size_t(i)].advance;
    return last < 0.25f * width;
}

/// A word that is longer than its line goes on in the next one.
static bool TearsWords(const ShapedText& text, const std::vector<int>& ends) {
    return std::any_of(ends.begin(), ends.end() - 1, [&](int end) { return !text.letters[size_t(end - 1)].mayBreakAfter; });
}

// Works in the units of the unscaled letters: the width is divided by the scale first, and the
// results are multiplied by it at the end. More lines than the written breaks call for means that
// the width broke one, and only then may ends move.
TextBlock Flow(const ShapedText& text, const FlowWish& wish) {
    TextBlock block;
    block.scale = wish.scale;
    const auto& letters = text.letters;
    const float width = wish.width / wish.scale;
    auto ends = LineEnds(text, wish.wraps ? width : 0, false);
    const bool mayChange = wish.wraps && !wish.isWritten && ends.size() > size_t(text.breaks) + 1;
    if (mayChange && (wish.align == TextAlign::Middle ||
                         EndsWithCrumb(text, ends, width)))    // centred lines look best when they end with a thought
        if (auto others = LineEnds(text, width, true); others.size() == ends.size()) ends = others;
    for (float share : {0.85f, 0.7f, 0.55f}) {    // else the lines share out their words
        // 盖一座博物馆，给很久以前的海住。 in 480 first leaves 住。 alone, 64 against a quarter of 120. At 0.85 the
        // limit is 408: twelve letters (384) fit and 128 go down, so these ends are taken and the
        // loop stops.
        if (!mayChange || !EndsWithCrumb(text, ends, width)) break;
        auto others = LineEnds(text, share * width, false);
        if (others.size() == ends.size() && !TearsWords(text, others) && !EndsWithCrumb(text, others, width)) ends = others;
    }
    block.x.resize(letters.size());
    block.lineOf.resize(letters.size());
    int start = 0;
    float y = 0;
    float lastSize = letters.empty() ? 0 : letters[0].size;
    for (int end : ends) {
        TextBlock::Line line{start, end - start};
        float x = 0, size = 0;
        optional<TextAlign> align;
        for (int i = start; i < end; ++i) {
            auto& letter = letters[size_t(i)];
            block.x[size_t(i)] = x;
            block.lineOf[size_t(i)] = int(block.lines.size());
            if (letter.isBreak) {
                if (size == 0) size = letter.size;
                continue;
            }
            x += letter.advance;
            if (!letter.isBlank) line.width = x;    // blanks hang over the end
            size = std::max(size, letter.size);
            if (letter.align) align = letter.align;
        }
        if (size == 0) size = lastSize;
        lastSize = size;
        // y runs upwards, so lines go below 0: at size 32 and a line height of 1.4 the first is
        // 44.8 high, its middle at -22.4 and its baseline at -34.56.
        line.height = size * wish.lineHeight;
        line.middle = y - line.height / 2;
        line.baseline = line.middle - 0.38f * size;    // Chinese characters stand in the middle of their line
        y -= line.height;
        const float room = std::max(width, 0.0f) - line.width;
        const TextAlign way = align.value_or(wish.align);
        // Without a width there is no room to share, so lines are set around 0: one 100 wide
        // begins at -50 when centred and at -100 when set right.
        const float shift = width <= 0                 ? (way == TextAlign::Middle     ? -line.width / 2
                                                             : way == TextAlign::Right ? -line.width
                                                                                       : 0)
                            : way == TextAlign::Middle ? room / 2
                            : way == TextAlign::Right  ? room
                                                       : 0;
        for (int i = start; i < end; ++i) block.x[size_t(i)] = (block.x[size_t(i)] + shift) * wish.scale;
        // Reads line.width before the next line scales it, or the scale would count twice.
        block.size.x = std::max(block.size.x, line.width * wish.scale);
        line.width *= wish.scale, line.baseline *= wish.scale, line.height *= wish.scale, line.middle *= wish.scale;
        block.lines.push_back(line);
        start = end;
    }
    block.size.y = -y * wish.scale;
    return block;
}
