/*
 * Reads, converts and writes pictures whose rows run from the bottom up, while SDL surfaces and
 * PNG files begin at the top; so each way in or out turns them over. FromPng and Drawing::Paint
 * both go through FromSurface, but only Paint multiplies colours by alpha. ToPng packs true
 * colours on several threads, ToSmallPng reduces them to a palette, and both leave the chunks to
 * PngFile. The writers store pixels as they are, so multiplied ones need Unmultiply first.
 */
#include "graphics/Picture.h"

#include <SDL2/SDL_image.h>
#include <zlib.h>
#include <thread>

Pixel::Pixel(const Color& color) {
    auto byte = [](float share) { return (unsigned char)std::lround(Clamp01(share) * 255); };
    r = byte(color.r), g = byte(color.g), b = byte(color.b), a = byte(color.a);
}

// Gives the rounded quotient without a division, for factors from 0 to 255: 200 * 128 = 25600,
// with 128 added 25728, then (25728 + 100) >> 8 = 100.
static int Times(int value, int alpha) {    // value * alpha / 255, rounded
    const int product = value * alpha + 128;
    return (product + (product >> 8)) >> 8;
}

static void Multiply(Pixel* pixels, int count) {
    for (Pixel* p = pixels; p != pixels + count; ++p)
        if (p->a != 255) *p = Pixel(Times(p->r, p->a), Times(p->g, p->a), Times(p->b, p->a), p->a);
}
void Picture::Premultiply() { Multiply(pixels.data(), int(pixels.size())); }
// Can't restore everything: 200 at alpha 128 was stored as 100 and comes back as 199. Clear pixels
// are left alone, as their colour is lost and dividing by 0 must not happen.
void Picture::Unmultiply() {
    for (auto& p : pixels)
        if (p.a != 255 && p.a != 0) {
            auto back = [&](int value) { return std::min(255, (value * 255 + p.a / 2) / p.a); };
            p = Pixel(back(p.r), back(p.g), back(p.b), p.a);
        }
}

// The piece may reach beyond the picture; what lies outside keeps the fill of a new Picture. With
// x = -3, wide = 10 and a width of 5, columns 3 to 7 receive 0 to 4.
Picture Picture::Cut(int x, int y, int wide, int high) const {
    Picture part(wide, high);
    const int left = std::max(0, -x), right = std::min(wide, width - x);
    for (int row = std::max(0, -y); row < std::min(high, height - y) && left < right; ++row)
        std::copy_n(&At(x + left, y + row), right - left, &part.At(left, row));
    return part;
}

// ---- files

/// Turns it upside down; on the way colours may be multiplied by alpha.
static Picture FromSurface(SDL_Surface* surface, bool isMultiplied) {
    if (!surface) return {};
    Picture picture(surface->w, surface->h);
    // Null if the conversion fails; the loop then copies nothing and the picture keeps its size.
    SDL_Surface* plain = surface->format->format == SDL_PIXELFORMAT_RGBA32
                             ? surface
                             : SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0);
    for (int row = 0; plain && row < picture.height; ++row) {
        Pixel* line = &picture.At(0, picture.height - 1 - row);
        // Row by row, as `pitch` may be larger than the pixels of a row.
        std::memcpy(line, static_cast<const char*>(plain->pixels) + row * plain->pitch, size_t(picture.width) * sizeof(Pixel));
        if (isMultiplied) Multiply(line, picture.width);
    }
    if (plain != surface) SDL_FreeSurface(plain);
    SDL_FreeSurface(surface);
    return picture;
}

// The colours stay unmultiplied, so they need Premultiply before they go to the pages.
Picture Picture::FromPng(string_view bytes) {
    if (bytes.empty()) return {};
    return FromSurface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1), false);
}

// Four bytes, the highest first: 258 becomes 0, 0, 1, 2.
static void AddNumber(string& out, size_t value) {
    for (int shift : {24, 16, 8, 0}) out += char(value >> shift & 255);
}
static void AddChunk(string& out, string_view name, string_view data) {
    AddNumber(out, data.size());
    // The length counts the data alone, but the checksum covers the name as well, so it begins
    // here.
    const size_t start = out.size();
    (out += name) += data;
    AddNumber(out, crc32(0, reinterpret_cast<const Bytef*>(out.data() + start), uInt(out.size() - start)));
}

// The numbers are written into the header as they are.
enum class PngKind { Colours = 2, Palette = 3, ColoursAndAlpha = 6 };
// `data` has to be a complete zlib stream of rows from the top, each led by its filter byte.
static string PngFile(const Picture& picture, PngKind kind, string_view palette, string_view data) {
    string header, png("\x89PNG\r\n\x1a\n", 8);
    AddNumber(header, size_t(picture.width));
    AddNumber(header, size_t(picture.height));
    header += {8, char(kind), 0, 0, 0};
    AddChunk(png, "IHDR", header);
    if (!palette.empty()) AddChunk(png, "PLTE", palette);
    AddChunk(png, "IDAT", data);
    AddChunk(png, "IEND", {});
    return png;
}

string Picture::ToPng(bool hasAlpha) const {
    if (IsEmpty()) throw Error("an empty picture has no file");
    // Bands are packed side by side: the quickest level, and each thread its own piece of one stream.
    const size_t depth = hasAlpha ? 4 : 3, line = size_t(width) * depth + 1;
    // At least 64 rows each, unless there is only one: 1080 rows on 8 threads make 8 bands of 135.
    const int bands = std::clamp(height / 64, 1, int(std::max(1u, std::thread::hardware_concurrency())));
    struct Band {
        string packed;
        uLong sum;
        size_t size;
    };
    std::vector<Band> done(static_cast<size_t>(bands));
    auto pack = [&](int index) {
        // Multiplying before dividing leaves no gap or overlap: 130 rows in 2 bands are 0 to 65
        // and 65 to 130.
        const int top = height * index / bands, bottom = height * (index + 1) / bands;
        string raw(line * size_t(bottom - top), '\0');
        char* at = raw.data();
        for (int row = top; row < bottom; ++row) {
            const auto* source = reinterpret_cast<const unsigned char*>(&At(0, height - 1 - row));
            *at++ = 1;    // each pixel as the difference to its left neighbour
            for (size_t k = 0; k < depth; ++k) *at++ = char(source[k]);
            // The source steps by 4 bytes even when only 3 are written. Only the own row is looked
            // at, so no band needs another.
            for (int x = 1; x < width; ++x)
                for (size_t k = 0; k < depth; ++k) *at++ = char(source[size_t(x) * 4 + k] - source[size_t(x - 1) * 4 + k]);
        }
        auto& band = done[size_t(index)];
        band.size = raw.size();
        band.sum = adler32(1, reinterpret_cast<const Bytef*>(raw.data()), uInt(raw.size()));
        z_stream stream{};
        // A negative window size leaves out header and checksum, which would otherwise stand in
        // the middle of the joined stream.
        deflateInit2(&stream, 1, Z_DEFLATED, -15, 9, Z_RLE);
        // The bound is for a finished stream; the flush adds a few bytes of its own.
        band.packed.resize(deflateBound(&stream, uLong(raw.size())) + 16);
        stream.next_in = reinterpret_cast<Bytef*>(raw.data());
        stream.avail_in = uInt(raw.size());
        stream.next_out = reinterpret_cast<Bytef*>(band.packed.data());
        stream.avail_out = uInt(band.packed.size());
        // A flushed band ends on a whole byte without closing the stream, so the next can follow
        // directly. Only the last one closes it.
        deflate(&stream, index + 1 < bands ? Z_SYNC_FLUSH : Z_FINISH);
        band.packed.resize(band.packed.size() - stream.avail_out);
        deflateEnd(&stream);
    };
    {
        // The end of this block joins the helpers, so `done` is complete before it is read. Each
        // writes its own entry alone and needs no lock.
        std::vector<std::jthread> helpers;
        for (int i = 1; i < bands; ++i) helpers.emplace_back(pack, i);
        pack(0);
    }
    // The header that the raw bands lack; the checksum at the end is put together from theirs, in
    // order and with their unpacked sizes.
    string data("\x78\x01", 2);
    uLong sum = 1;
    for (auto& band : done) {
        data += band.packed;
        sum = adler32_combine(sum, band.sum, z_off_t(band.size));
    }
    AddNumber(data, sum);

    return PngFile(*this, hasAlpha ? PngKind::ColoursAndAlpha : PngKind::Colours, {}, data);
}

namespace {
// One colour and how many pixels have it.
struct Shade {
    std::array<unsigned char, 3> parts;
    size_t count;
};
/// Shades that become one colour. Whichever differs most, and is seen most, is cut in two.
struct Shades {
    // Finds the channel with the widest span and counts the pixels. The range must not be empty.
    Shades(Shade* begin, Shade* end) : begin(begin), end(end) {
        for (size_t k = 0; k < 3; ++k) {
            const auto [least, most] = std::minmax_element(begin, end, [k](auto& a, auto& b) { return a.parts[k] < b.parts[k]; });
            if (const int span = most->parts[k] - least->parts[k]; span > widest) widest = span, part = k;
        }
        for (auto* shade = begin; shade != end; ++shade) count += shade->count;
    }
    // Sorts the range along its widest channel and returns where the second half begins, by pixels
    // rather than shades: counts 1, 1, 1, 1 split after the second, 5, 1, 1, 1 after the first.
    // With at least two shades neither half is empty.
    Shade* Middle() const {
        std::sort(begin, end, [this](auto& a, auto& b) { return a.parts[part] < b.parts[part]; });
        auto* middle = begin + 1;
        for (size_t passed = begin->count; middle + 1 < end && passed + middle->count <= count / 2; ++middle)
            passed += middle->count;
        return middle;
    }
    // Weighted by pixels and rounded: 10 seen three times and 20 once give (50 + 2) / 4 = 13.
    char Mean(size_t k) const {
        size_t sum = 0;
        for (auto* shade = begin; shade != end; ++shade) sum += shade->parts[k] * shade->count;
        return char((sum + count / 2) / count);
    }
    // These point into the list of shades in ToSmallPng, which must not grow any more once they
    // exist.
    Shade *begin, *end;
    size_t part = 0, count = 0;
    int widest = 0;
};
}    // namespace

// Alpha is dropped. Up to 256 different colours are kept exactly; beyond that similar ones share
// their mean.
string Picture::ToSmallPng() const {
    if (IsEmpty()) throw Error("an empty picture has no file");
    auto key = [](auto r, auto g, auto b) { return unsigned(r) << 16 | unsigned(g) << 8 | unsigned(b); };
    // First the index of each colour's shade, later overwritten with its place in the palette.
    std::unordered_map<unsigned, size_t> known;
    std::vector<Shade> shades;
    for (auto& pixel : pixels) {
        const auto [place, isNew] = known.try_emplace(key(pixel.r, pixel.g, pixel.b), shades.size());
        if (isNew) shades.push_back({{pixel.r, pixel.g, pixel.b}, 0});
        ++shades[place->second].count;
    }
    std::vector<Shades> colours{{shades.data(), shades.data() + shades.size()}};
    while (colours.size() < 256) {
        auto& most = *std::max_element(colours.begin(), colours.end(),
            [](auto& a, auto& b) { return double(a.count) * a.widest < double(b.count) * b.widest; });
        // The largest product is 0 only when each group holds a single shade, so nothing is left
        // to cut.
        if (most.widest == 0) break;
        auto* middle = most.Middle();
        // Built before `most` is replaced, as it needs the old end, and added afterwards, as
        // growing the vector invalidates `most`.
        const Shades rest(middle, most.end);
        most = Shades(most.begin, middle);
        colours.push_back(rest);
    }
    string palette;
    for (size_t i = 0; i < colours.size(); ++i) {
        for (size_t k = 0; k < 3; ++k) palette += colours[i].Mean(k);
        for (auto* shade = colours[i].begin; shade != colours[i].end; ++shade)
            known[key(shade->parts[0], shade->parts[1], shade->parts[2])] = i;
    }
    string raw;
    for (int row = height - 1; row >= 0; --row) {
        raw += '\0';    // as they are
        for (int x = 0; x < width; ++x) raw += char(known[key(At(x, row).r, At(x, row).g, At(x, row).b)]);
    }
    uLongf size = compressBound(uLong(raw.size()));
    string data(size, '\0');
    compress2(reinterpret_cast<Bytef*>(data.data()), &size, reinterpret_cast<const Bytef*>(raw.data()), uLong(raw.size()),
        Z_BEST_COMPRESSION);
    data.resize(size);
    return PngFile(*this, PngKind::Palette, palette, data);
}

void Picture::Save(const std::filesystem::path& file, bool hasAlpha) const {
    // Packed before the file is opened, so an empty picture throws without touching an existing
    // file.
    const string png = ToPng(hasAlpha);
    if (file.has_parent_path()) {
        // A folder that can't be made shows up below, when writing fails.
        std::error_code ignored;
        std::filesystem::create_directories(file.parent_path(), ignored);
    }
    std::ofstream out(file, std::ios::binary);
    out.write(png.data(), std::streamsize(png.size()));
    if (!out.flush()) throw Error("cannot write the picture {0}", file.string());
}

// ---- drawings

static string Attribute(string_view element, string_view name) {
    // The leading space keeps "width" from matching inside "stroke-width". A missing attribute
    // gives an empty string.
    const string start = " " + string(name) + "=\"";
    const size_t at = element.find(start);
    if (at == string_view::npos) return {};
    const size_t from = at + start.size();
    return string(element.substr(from, element.find('"', from) - from));
}

/// What the painter passes over in silence. Who draws a picture wants to know.
static void ReportWhatIsLost(string_view svg, const string& file) {
    // Looked for in the plain text, so a mention inside an SVG comment counts as well.
    static constexpr const char* lost[] = {"<text", "<use", "<mask", "<clipPath", "<filter", "<pattern", "<image", "<style",
        "<symbol", "<foreignObject", " class=\"", " stroke-dashoffset="};
    string found;
    for (string_view what : lost)
        if (Contains(svg, what)) {
            if (!found.empty()) found += ", ";
            for (char c : what)
                if (std::isalpha((unsigned char)c) || c == '-') found += c;
        }
    if (!found.empty()) LogWarning("{0}: cannot paint {1}; the rest is shown", file, found);
}

Drawing Drawing::FromSvg(string text, const string& file) {
    Drawing drawing;
    const size_t start = text.find("<svg");
    const string_view root =
        start == string::npos ? string_view() : string_view(text).substr(start, text.find('>', start) - start);
    // Numbers may be parted by commas or spaces. Without four of them width and height count,
    // where "64px" reads as 64 and nothing as 0, which is refused below.
    std::istringstream box(Replace(Attribute(root, "viewBox"), ",", " "));
    if (!(box >> drawing.view.x >> drawing.view.y >> drawing.view.width >> drawing.view.height)) {
        drawing.view = {
            0, 0, float(std::atof(Attribute(root, "width").c_str())), float(std::atof(Attribute(root, "height").c_str()))};
    }
    if (drawing.view.width <= 0 || drawing.view.height <= 0) throw Error("{0} is no drawing with a viewBox", file);
    ReportWhatIsLost(text, file);
    // Moved last, as `root` looks into the text.
    drawing.svg = std::move(text);
    return drawing;
}

Picture Drawing::Paint(int width, int height) const {
    width = std::max(1, width), height = std::max(1, height);
    // Reads directly from `svg`, without a copy. The loader leaves the source open, so the pointer
    // closes it.
    const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> source(SDL_RWFromConstMem(svg.data(), int(svg.size())), &SDL_RWclose);
    Picture picture = FromSurface(IMG_LoadSizedSVG_RW(source.get(), width, height), true);
    if (picture.IsEmpty()) return picture;
    // The painter keeps the proportions, so one side may come out shorter. Counting from the top
    // row leaves the gap below: 64 x 32 in 64 x 64 fills rows 32 to 63.
    if (picture.width != width || picture.height != height) picture = picture.Cut(0, picture.height - height, width, height);
    return picture;
}
