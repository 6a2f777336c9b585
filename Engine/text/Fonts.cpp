/*
 * Finds font files, opens each needed one once for both FreeType and HarfBuzz, and paints glyphs
 * onto the picture pages. Paint looks a wish up in a cache; on a miss Cover renders the glyph,
 * Surround widens it if an outline is asked for, and Pages::Add gives it a place. When the cache
 * grows too large, MakeRoom drops the letters not shown lately. Faces, cache and the size set last
 * live in statics without a lock, so calls must come from one thread.
 */
#include "text/Fonts.h"

#include <fcntl.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

constexpr const char* Regular = "NotoSansCJK-Regular.ttc";
constexpr const char* Bold = "NotoSansCJK-Bold.ttc";
constexpr const char* Rare = "DejaVuSans.ttf";
constexpr const char* RareBold = "DejaVuSans-Bold.ttf";
constexpr const char* Family = "Noto Sans CJK SC";

/// Folders where a desktop keeps its fonts, and the places of Debian's packages.
string FindFontFile(const string& name) {
    // The usual places are asked directly, which spares the walk through whole folder trees below.
    for (auto* known : {"/usr/share/fonts/opentype/noto/", "/usr/share/fonts/truetype/dejavu/"})
        if (std::filesystem::exists(known + name)) return known + name;
    std::vector<std::filesystem::path> folders{"/usr/share/fonts", "/usr/local/share/fonts"};
    if (auto* home = std::getenv("HOME"))
        for (auto* below : {".fonts", ".local/share/fonts"}) folders.push_back(std::filesystem::path(home) / below);
    for (auto& folder : folders) {
        // With an error code a missing folder throws nothing: the iterator equals the end and the
        // next folder is tried. An error on the way likewise ends the walk of this one folder.
        std::error_code problem;
        for (std::filesystem::recursive_directory_iterator
                 place(folder, std::filesystem::directory_options::skip_permission_denied, problem),
            end;
            !problem && place != end; place.increment(problem))
            if (place->path().filename() == name) return place->path();
    }
    return {};
}

FT_Library Library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw Error("the font library does not start");
        return made;
    }();
    return library;
}

struct MappedFile {
    const char* bytes = nullptr;
    size_t size = 0;
};
// The mapping outlives the closed handle, and it has to: FreeType and HarfBuzz both read from
// these bytes without a copy of their own.
MappedFile Map(const string& file) {
    const int handle = open(file.c_str(), O_RDONLY);
    struct stat facts;
    if (handle < 0 || fstat(handle, &facts) != 0) throw Error("the font {0} can't be read", file);
    void* bytes = mmap(nullptr, size_t(facts.st_size), PROT_READ, MAP_PRIVATE, handle, 0);
    close(handle);
    if (bytes == MAP_FAILED) throw Error("the font {0} can't be read", file);
    return {static_cast<const char*>(bytes), size_t(facts.st_size)};
}

/// A collection holds a face for each language.
int IndexOf(const MappedFile& map, const char* family) {
    // A number beyond the last face fails to open and is passed over. If no family name fits, the
    // first face serves.
    for (int guess : {2, 0, 1, 3, 4}) {    // where it usually is comes first
        FT_Face face;
        if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(map.bytes), FT_Long(map.size), guess, &face)) continue;
        const bool fits = face->family_name && string_view(face->family_name) == family;
        FT_Done_Face(face);
        if (fits) return guess;
    }
    return 0;
}

/// Opened on first use and kept: a face costs some milliseconds.
const FontFace& Open(const char* name, int number) {
    // The number is the slot here and also part of the glyph cache's key, so a file must keep its
    // own: 0 and 1 for the Noto faces, 2 and 3 for DejaVu. A slot is filled at the very end, so
    // after a throw the next call tries again.
    static std::array<std::unique_ptr<FontFace>, 4> faces;
    auto& known = faces[size_t(number)];
    if (known) return *known;
    auto made = std::make_unique<FontFace>();
    made->file = FindFontFile(name);
    made->number = number;
    if (made->file.empty())
        throw Error("the font {0} is missing: install the packages fonts-noto-cjk and fonts-dejavu-core", name);
    const auto map = Map(made->file);
    const int index = EndsWith(name, ".ttc") ? IndexOf(map, Family) : 0;
    FT_Face face;
    if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(map.bytes), FT_Long(map.size), index, &face))
        throw Error("the font {0} is broken: install its package anew", made->file);
    made->drawer = face;
    made->unitsPerEm = face->units_per_EM ? float(face->units_per_EM) : 1000;
    auto* blob = hb_blob_create(map.bytes, unsigned(map.size), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    auto* shapes = hb_face_create(blob, unsigned(index));
    made->shaper = hb_font_create(shapes);
    // The shaper holds its own reference to the face, and the face to the blob, so ours can go.
    hb_face_destroy(shapes);
    hb_blob_destroy(blob);
    known = std::move(made);
    return *known;
}

}    // namespace

FontFace::~FontFace() { hb_font_destroy(shaper); }
unsigned FontFace::GlyphOf(char32_t code) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(shaper, code, &glyph) ? glyph : 0;
}

void Fonts::Check() {
    // RareBold is not asked for, because FaceFor makes do with Rare when it is absent.
    for (auto* name : {Regular, Bold, Rare})
        if (FindFontFile(name).empty())
            throw Error("The game's fonts are missing. Install them with: sudo apt install fonts-noto-cjk fonts-dejavu-core");
}

const FontFace& Fonts::Find(string_view name, bool isBold) {
    isBold |= name == "bold" || EndsWith(name, " Bold");
    return isBold ? Open(Bold, 1) : Open(Regular, 0);
}

const FontFace& Fonts::FaceFor(const FontFace& wanted, char32_t code, bool isBold) {
    if (wanted.GlyphOf(code)) return wanted;
    // Looked up once per run, as a search of the disk for each character would be slow. Without
    // the file the wanted face is returned, and its glyph 0 is drawn.
    static bool hasRare = !FindFontFile(Rare).empty();
    if (!hasRare) return wanted;
    static const bool hasBold = !FindFontFile(RareBold).empty();
    auto& rare = isBold && hasBold ? Open(RareBold, 3) : Open(Rare, 2);
    if (rare.GlyphOf(code)) return rare;
    static std::set<char32_t> missing;
    if (missing.insert(code).second)
        LogWarning(
            "no font has the character {0} (U+{1:X4}): a box stands for it", FromCharacters(std::u32string(1, code)), int(code));
    return wanted;
}

// ---- letters as pictures

namespace {

struct GlyphKey {
    unsigned long long letter, form;
    bool operator==(const GlyphKey&) const = default;
};
struct GlyphKeyHash {
    size_t operator()(const GlyphKey& key) const {
        return size_t((key.letter * 0x9E3779B97F4A7C15ull) ^ (key.form * 0xC2B2AE3D27D4EB4Full));
    }
};
struct GlyphCache {
    std::unordered_map<GlyphKey, GlyphPicture, GlyphKeyHash> pictures;
    int life = -1, lastCleared = -1;
    size_t texels = 0;
};
GlyphCache& Cache() {
    static auto* cache = new GlyphCache;
    return *cache;
}
constexpr size_t MostTexels = 6 * 1024 * 1024;    // one and a half pages; letters on the screen keep their place in any case

/// Letters that nobody has shown for the longest time make room.
void MakeRoom(GlyphCache& cache) {
    // Drops what was last used at or before the median time, but nothing from this frame. In frame
    // 10 with the times 3, 5, 9 and 10 the middle is 9: three letters go and the last stays. The
    // cache must not be empty here; Paint calls this after adding a letter.
    cache.lastCleared = Frame::count;
    std::vector<int> times;
    for (auto& [key, picture] : cache.pictures) times.push_back(picture.lastUsed);
    std::nth_element(times.begin(), times.begin() + long(times.size() / 2), times.end());
    const int middle = std::min(times[times.size() / 2], Frame::count - 1);
    std::erase_if(cache.pictures, [&](auto& entry) {
        if (entry.second.lastUsed > middle) return false;
        cache.texels -= size_t(entry.second.width) * size_t(entry.second.height);
        return true;
    });
}

struct Coverage {
    int left = 0, bottom = 0, width = 0, height = 0;
    std::vector<unsigned char> bytes;    // rows from the bottom up
};

Coverage Cover(const GlyphWish& wish) {
    auto* face = static_cast<FT_Face>(wish.face->drawer);
    // A face keeps the size it was given, so it is set again only when face or size differ from
    // the last call.
    static const FontFace* sized = nullptr;
    static int lastSize = 0;
    // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel: 24.5 pixels give
    // 1568. The floor of 64 is one pixel.
    const int size = std::max(64, int(std::lround(wish.pixels * 64)));
    if (sized != wish.face || lastSize != size) FT_Set_Char_Size(face, 0, size, 72, 72);
    sized = wish.face;
    lastSize = size;
    Coverage result;
    // Only heights are fitted to the pixels: widths stay as the text was laid out
    if (FT_Load_Glyph(face, wish.glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return result;
    auto* slot = face->glyph;
    if (slot->format == FT_GLYPH_FORMAT_OUTLINE) {
        if (wish.isSlanted) {
            // In 16.16 fixed point 0x3600 is about 0.21: a point 100 above the baseline moves 21
            // to the right, one on the baseline stays.
            const FT_Matrix slant{0x10000, 0x3600, 0, 0x10000};
            FT_Outline_Transform(&slot->outline, &slant);
        }
        // Outlines are in 64ths of a pixel, so three quarters are 48. The shift must come before
        // rendering to change the grey of the edges.
        if (wish.quarter) FT_Outline_Translate(&slot->outline, wish.quarter * 16, 0);
    }
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return result;
    auto& bitmap = slot->bitmap;
    result = {slot->bitmap_left, slot->bitmap_top - int(bitmap.rows), int(bitmap.width), int(bitmap.rows), {}};
    result.bytes.resize(size_t(result.width) * size_t(result.height));
    // FreeType's first row is the top one, ours the bottom one. Rows are copied singly because the
    // pitch can exceed the width.
    for (int y = 0; y < result.height; ++y)
        std::memcpy(&result.bytes[size_t(y) * size_t(result.width)], bitmap.buffer + (result.height - 1 - y) * bitmap.pitch,
            size_t(result.width));
    return result;
}

/// What lies within a distance of a letter.
Coverage Surround(const Coverage& letter, float distance) {
    // Lays the letter down once for each offset within reach and keeps the strongest value per
    // texel. The weight fades over the last pixel: for a distance of 1.5 the offset (1, 0) counts
    // fully with 256, (1, 1) with 149 and (2, 0) not at all. The work grows with the square of the
    // reach.
    const int reach = int(std::ceil(distance));
    Coverage wide{letter.left - reach, letter.bottom - reach, letter.width + 2 * reach, letter.height + 2 * reach, {}};
    wide.bytes.resize(size_t(wide.width) * size_t(wide.height));
    for (int dy = -reach; dy <= reach; ++dy)
        for (int dx = -reach; dx <= reach; ++dx) {
            const int weight = int(256 * Clamp01(distance + 0.5f - std::sqrt(float(dx * dx + dy * dy))));
            if (weight == 0) continue;
            for (int y = 0; y < letter.height; ++y) {
                const unsigned char* from = &letter.bytes[size_t(y) * size_t(letter.width)];
                unsigned char* to = &wide.bytes[size_t(y + dy + reach) * size_t(wide.width) + size_t(dx + reach)];
                for (int x = 0; x < letter.width; ++x) to[x] = std::max(to[x], (unsigned char)(from[x] * weight >> 8));
            }
        }
    return wide;
}

}    // namespace

const GlyphPicture& Fonts::Paint(const GlyphWish& wish) {
    auto& cache = Cache();
    if (cache.life != Pages::Life()) {
        cache.pictures.clear();
        cache.texels = 0;
        cache.life = Pages::Life();
    }
    // Glyph from bit 0, face from 32, quarter from 40, slant at 44; then the size in 64ths and the
    // outline in 16ths of a pixel. 32 pixels with an outline of 1.5 become 2048 and 24. Whatever
    // changes the picture must be in the key, else two wishes share one.
    const GlyphKey key{(unsigned long long)wish.glyph | (unsigned long long)wish.face->number << 32 |
                           (unsigned long long)wish.quarter << 40 | (unsigned long long)wish.isSlanted << 44,
        (unsigned long long)std::lround(wish.pixels * 64) | (unsigned long long)std::lround(wish.outline * 16) << 32};
    auto [place, isNew] = cache.pictures.try_emplace(key);
    auto& picture = place->second;
    picture.lastUsed = Frame::count;
    // Blanks have no place but are not waiting, so they return here too. A letter that found the
    // pages full is painted again once its frame has come.
    if (!isNew && (!picture.IsWaiting() || picture.nextTry > Frame::count)) return picture;
    Coverage letter = Cover(wish);
    if (wish.outline > 0 && letter.width > 0) letter = Surround(letter, wish.outline);
    picture.left = letter.left;
    picture.bottom = letter.bottom;
    picture.width = letter.width;
    picture.height = letter.height;
    if (letter.bytes.empty()) return picture;
    std::vector<Pixel> pixels(letter.bytes.size());
    for (size_t i = 0; i < pixels.size(); ++i) std::memset(&pixels[i], letter.bytes[i], 4);    // white, multiplied by alpha
    picture.place = Pages::Add(letter.width, letter.height, pixels.data(), Pages::Glyph);
    if (!picture.place) {
        // Width without a place makes IsWaiting true. The pause spares rendering the letter again
        // in each frame while the pages are full.
        picture.nextTry = Frame::count + 100;
        return picture;
    }
    cache.texels += pixels.size();
    // At most once a frame, or a screen that needs more than the limit would sort the whole cache
    // for each new letter.
    if (cache.texels > MostTexels && cache.lastCleared != Frame::count) {
        const GlyphPicture kept = picture;
        MakeRoom(cache);
        return cache.pictures.try_emplace(key, kept).first->second;
    }
    return picture;
}

// Counts cache entries, so blanks and waiting letters are included.
int Fonts::Painted() { return int(Cache().pictures.size()); }
