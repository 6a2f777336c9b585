/*
 * Loads pictures from drawings or pixels and keeps painted versions of them, one for each step of
 * scale, on shared pages. Whoever draws asks Place, which gives a finished version or nothing, and
 * in the second case queues a job if none is under way. A worker paints and trims the picture,
 * then Deliver puts it on a page on the main thread, where a later Place finds it. Reading is
 * split the same way: AreRead has the files read on a worker, and Make turns them into sprites
 * afterwards.
 */
#include "graphics/Sprite.h"
#include "graphics/PagePicture.h"
#include "graphics/Painters.h"
#include "graphics/Screen.h"
#include "resources/Template.h"

#include <simdjson.h>

DESCRIBE(Sprite, Resource, (size), (pivot), (border), (pixelsPerUnit));

// ---- painting

/// One picture to paint. The sprite may go while it is painted.
struct PaintJob {
    std::shared_ptr<const Drawing> drawing;
    std::shared_ptr<const Picture> pixels;    // of those that come from pixels
    int width = 1, height = 1, step = 0;
    bool isTile = false;
    Weak<Sprite> sprite;
    // Stays empty if there was nothing to paint, and Deliver takes that as broken.
    std::shared_ptr<PagePicture> result;
    Rect part{0, 0, 1, 1};

    /// On a worker: paints it and cuts the empty border.
    void Paint() {
        const Picture whole = drawing ? drawing->Paint(width, height) : *pixels;
        if (whole.IsEmpty()) return;
        // A tile keeps its clear border, since cutting it would change the distance at which it
        // repeats.
        if (isTile) {
            result = std::make_shared<PagePicture>(whole, Pages::Tile);
            return;
        }
        int left = whole.width, right = 0, bottom = whole.height, top = 0;
        for (int y = 0; y < whole.height; ++y) {
            const Pixel* row = &whole.At(0, y);
            int first = 0, last = whole.width;
            while (first < last && row[first].a == 0) ++first;
            if (first == last) continue;
            while (row[last - 1].a == 0) --last;
            left = std::min(left, first), right = std::max(right, last), bottom = std::min(bottom, y), top = y + 1;
        }
        // A clear picture is not a broken one, so it must still yield a result.
        if (left >= right) left = bottom = 0, right = top = 1;    // nothing in it: one clear pixel
        // The share of the whole that is left. In 100 by 50 pixels, ink from 10 to 60 across and 5
        // to 45 up gives 0.1, 0.1, 0.5, 0.8.
        part = {float(left) / float(whole.width), float(bottom) / float(whole.height), float(right - left) / float(whole.width),
            float(top - bottom) / float(whole.height)};
        result = std::make_shared<PagePicture>(whole, Pages::Shape, left, bottom, right - left, top - bottom);
    }

    /// Back on the main thread: puts it on a page.
    void Deliver() {
        // Takes back what Place announced for this job. It comes first because it is due even if
        // the sprite has gone.
        Pages::Expect(-width * height);
        auto known = sprite.Lock();
        if (!known) return;
        if (result) result->owner = sprite;
        // Looks the version up by its step, as the list may have grown and moved since the job was
        // queued.
        for (auto& version : known->versions)
            if (version.step == step) {
                version.isPending = false;
                version.isBroken = !result;
                // If the page has no place for it, Place may try again after 100 frames. A broken
                // version is not tried again.
                auto place = result ? Pages::Add(result, true) : nullptr;
                if (place) place->part = part;
                else version.nextTry = Frame::count + 100;
                version.place = place;
            }
    }
};

int Sprite::Pending() { return Painters::Pending(); }
void Sprite::Finish(optional<float> most) { Painters::Finish(most); }

// A height of 1080 gives 0.8, and from 1350 on it stays at 1.
float Sprite::SceneScale() { return std::min(1.0f, 0.8f * float(Screen::Height()) / 1080); }

// ---- what is known of a picture before it is painted

namespace {
struct SkinPiece {
    Vector2 size;
    Vector4 border{0};
};
}

/// Sizes and borders of the interface skin.
static const std::unordered_map<string, SkinPiece>& Skin() {
    static PerGame<std::unordered_map<string, SkinPiece>> skin;
    static PerGame<bool> isRead;
    if (isRead.Get()) return skin.Get();
    // Set before reading, so a missing file is not looked for at every call.
    isRead = true;
    const auto file = FindFile("skin", ".json");
    if (!file) return skin.Get();
    Guard([&] {
        simdjson::ondemand::parser parser;
        const auto text = simdjson::padded_string::load(*file);
        auto document = parser.iterate(text);
        for (auto field : document.get_object()) {
            const string name(field.unescaped_key().value());
            SkinPiece piece;
            for (auto value : field.value().get_object()) {
                const string key(value.unescaped_key().value());
                float numbers[4] = {};
                int count = 0;
                for (auto number : value.value().get_array())
                    if (count < 4) numbers[count++] = float(number.get_double().value());
                // A border of 1, 2, 3, 4 is kept as 1, 4, 3, 2, with the bottom before the top.
                // Numbers that are not given stay 0.
                if (key == "size") piece.size = {numbers[0], numbers[1]};
                else if (key == "border")
                    piece.border = {numbers[0], numbers[3], numbers[2], numbers[1]};    // written left, top, right, bottom
            }
            skin.Get()[name] = piece;
        }
    });
    return skin.Get();
}

/// What stands in the files of a picture. Any thread may read them.
struct SpriteFile {
    SpriteFile(const string& path, const string& file, const List<std::filesystem::path>& folders)
        : settings(FindFile(path, ".sprite", folders)) {
        std::ifstream in(file, std::ios::binary | std::ios::ate);
        string bytes(in ? size_t(in.tellg()) : 0, '\0');
        if (!in.seekg(0) || !in.read(bytes.data(), std::streamsize(bytes.size()))) throw Error("cannot read {0}", file);
        if (EndsWith(file, ".svg")) drawing = std::make_shared<Drawing>(Drawing::FromSvg(std::move(bytes), file));
        else if (picture = Picture::FromPng(bytes); picture.IsEmpty()) throw Error("{0} is no picture that can be read", file);
    }

    // Moves the drawing or the pixels out, so it can be called only once for each file. The
    // settings come last and win over drawing and skin.
    Ref<Sprite> Make(const string& path) {
        auto sprite = New<Sprite>();
        sprite->path = path;
        if (drawing) {
            const Rect view = drawing->view;
            sprite->size = view.Size();
            // Puts the pivot on the origin of the drawing. A view from (-50, -100) of 100 by 100
            // gives (0.5, 0), the middle of the lower edge.
            if (view.x != 0 || view.y != 0) sprite->pivot = {-view.x / view.width, 1 + view.y / view.height};
            sprite->drawing = std::move(drawing);
        } else {
            sprite->size = {float(picture.width), float(picture.height)};
            sprite->texture = New<Texture>(std::move(picture), path);
        }
        sprite->rect = {0, 0, sprite->size.x, sprite->size.y};
        if (auto piece = Skin().find(path); piece != Skin().end()) {
            sprite->size = piece->second.size;
            sprite->border = piece->second.border;
            sprite->isExact = true;
        }
        if (settings) FillFromFile(*sprite, *settings);
        return sprite;
    }

    std::shared_ptr<const Drawing> drawing;
    Picture picture;
    optional<string> settings;
};

static constexpr const char* Endings[] = {".svg", ".png"};
static const ResourceKind<Sprite> sprites({Endings[0], Endings[1]},
    [](const string& path, const string& file) { return SpriteFile(path, file, AssetFolders::All()).Make(path); });

// True only if all were loaded before the call, so it is asked again until then. A path that is
// under way is not queued twice.
bool Sprite::AreRead(const std::vector<string>& paths) {
    static PerGame<std::unordered_set<string>> underWay;
    struct Reading {
        string path;
        optional<SpriteFile> file;
        bool isMissing = false;
    };
    auto readings = std::make_shared<std::vector<Reading>>();
    bool areRead = true;
    for (auto& path : paths) {
        if (Core::IsLoaded(typeid(Sprite), path)) continue;
        areRead = false;
        if (underWay->insert(path).second) readings->push_back({path});
    }
    if (readings->empty()) return areRead;
    const auto folders = AssetFolders::All();
    Painters::Add([readings, folders] {
        for (auto& one : *readings) {
            optional<string> file;
            for (auto* ending : Endings)
                if (!file) file = FindFile(one.path, ending, folders);
            one.isMissing = !file;
            try {
                if (file) one.file.emplace(one.path, *file, folders);
            } catch (const std::exception&) {}    // Load says what is wrong with it
        }
    }, [readings, folders] {
        const bool isUpToDate = folders == AssetFolders::All();    // else another game has begun, or a package has come
        for (auto& one : *readings)
            Guard([&] {
                // Comes before any return, so that a path whose result is thrown away can be asked
                // for again.
                underWay->erase(one.path);
                if (!isUpToDate || Core::IsLoaded(typeid(Sprite), one.path)) return;    // somebody couldn't wait
                if (one.isMissing) Core::AddLoaded(typeid(Sprite), one.path, nullptr);
                else if (!one.file) Load<Sprite>(one.path);
                else Core::AddLoaded(typeid(Sprite), one.path, one.file->Make(one.path));
            });
    });
    return false;
}

Ref<Sprite> Sprite::Create(const Ref<::Texture>& texture, Rect rect, Vector2 pivot, float pixelsPerUnit, Vector4 border) {
    if (!texture) throw Error("a sprite needs a texture");
    auto sprite = New<Sprite>();
    sprite->path = texture->path;
    sprite->texture = texture;
    sprite->rect = rect;
    sprite->size = rect.Size();
    sprite->pivot = pivot;
    sprite->pixelsPerUnit = pixelsPerUnit;
    sprite->border = border;
    return sprite;
}
Ref<Sprite> Sprite::Create(const Ref<::Texture>& texture) {
    return Create(texture, texture ? Rect{0, 0, float(texture->Width()), float(texture->Height())} : Rect{});
}

Ref<::Texture> Sprite::Texture() {
    if (!texture && drawing) {
        auto picture = drawing->Paint(int(std::lround(size.x)), int(std::lround(size.y)));
        // A drawing paints with colors multiplied by alpha, and a texture holds them without.
        // Place does the reverse for pixels.
        picture.Unmultiply();
        if (!picture.IsEmpty()) texture = New<::Texture>(std::move(picture), path);
    }
    return texture;
}

// ---- painted versions

/// Sizes come in quarter octaves, so that similar ones share a picture; at 1 nothing is lost.
static int StepOf(float scale) { return int(std::ceil(std::log2(std::max(scale, 1.0f / 64)) * 4 - 0.02f)); }

Ref<PagePlace> Sprite::Place(float scale) {
    if (IsDestroyed() || size.x <= 0 || size.y <= 0) return nullptr;
    if (isRehearsal) {
        isComing = true;
        return nullptr;
    }
    constexpr float room = Pages::Size - 16;
    scale = std::min(scale, std::min(room / size.x, room / size.y));
    if (!drawing) scale = 1;    // pixels are what they are
    // Scales are rounded up, so a picture is shrunk rather than stretched: 0.6 gives step -2,
    // painted at 0.707. The second value is rounded down, or the rounding up could outgrow a page.
    // Exact sprites count in steps of 1/256 and are painted at the very scale asked for.
    const int step = isExact ? int(std::lround(scale * 256))
                             : std::min(StepOf(scale), int(std::floor(std::log2(std::min(room / size.x, room / size.y)) * 4)));
    if (!isExact && drawing) scale = std::exp2(float(step) / 4);

    Version* version = nullptr;
    for (auto& known : versions)
        if (known.step == step) version = &known;
    if (version) {
        auto place = version->place.Lock();
        isComing = !place && !version->isBroken;
        if (place && place->IsValid()) return place;
        // Pending means that a job is on its way already, and a version that found no page waits
        // for its frame.
        if (version->isBroken || version->isPending || version->nextTry > Frame::count) return nullptr;
    } else version = &versions.emplace_back();
    // Marked as pending before the job is queued, so the next call does not queue another.
    isComing = true;
    *version = {step, nullptr, true, false, 0};

    auto job = std::make_shared<PaintJob>();
    job->sprite = Weak(this);
    job->step = step;
    if (drawing) {
        job->drawing = drawing;
        job->width = std::max(1, int(std::lround(size.x * scale)));
        job->height = std::max(1, int(std::lround(size.y * scale)));
    } else if (texture) {
        // The worker gets a copy of its own and never touches the texture.
        auto part = texture->Pixels().Cut(int(rect.x), int(rect.y), int(rect.width), int(rect.height));
        part.Premultiply();
        job->pixels = std::make_shared<Picture>(std::move(part));
        job->width = job->pixels->width;
        job->height = job->pixels->height;
    } else return nullptr;
    job->isTile = isTile;
    Pages::Expect(job->width * job->height);
    Painters::Add([job] { job->Paint(); }, [job] { job->Deliver(); }, job->height);
    return nullptr;
}
