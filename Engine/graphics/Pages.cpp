/*
 * Packs many pictures into the layers of one texture array. Pages::Add finds a free rectangle,
 * hands out a PagePlace that owns it and queues the pixels. PagesHandle makes the texture large
 * enough and sends the queue to the device; when the last reference to a place goes, its
 * destructor frees the rectangle. The bookkeeping sits in one AllPages without a lock, so adding,
 * dropping and drawing belong on one thread, while the PagePicture constructor touches none of it.
 * Pages::Life forgets everything once the device has begun another life.
 */
#include "graphics/Pages.h"
#include "graphics/GraphicsDevice.h"
#include "graphics/PagePicture.h"
#include "graphics/Screen.h"

// A page is cut into shelves, a shelf into slots. Both are multiples of 8 texels, so that the smaller levels never mix
// neighbours.
namespace {

// Four levels halve three times, so 8 texels shrink to exactly 1 on the smallest.
constexpr int Grid = 8, Levels = 4, Spare = 3;
constexpr int Played = 6;    // so many more fill up in hours of play
constexpr int Usual = 16;    // more pages are only made for what is shown: a large town on a large screen

// The slots of a used shelf lie side by side from 0 to Pages::Size without gaps, and two free ones
// never stay neighbours.
struct Slot {
    int x, width;
    bool isUsed;
};
// Shelves cover the page upwards in order of y. An empty slot list means that the whole shelf is
// free and its height may still change.
struct Shelf {
    int y, height;
    std::vector<Slot> slots;
    bool IsFree() const { return slots.empty(); }
};
struct Page {
    std::vector<Shelf> shelves{{0, Pages::Size, {}}};
};

struct Kept {
    Ref<PagePlace> place;
    Weak<Object> owner;
};
// x and y are the corner of the slot, rim included, unlike those in PagePlace. PagesHandle unpacks
// the fields in this order.
struct Waiting {
    int page, x, y;
    std::shared_ptr<const PagePicture> picture;
};

struct AllPages {
    std::vector<Page> pages;
    std::vector<Waiting> waiting;    // for the device
    std::vector<Kept> kept;          // what nobody else may need just now: let go when room is short
    unsigned texture = 0;
    // `layers` is what the texture has room for, often more than there are pages; `life` is the
    // device life that all of this belongs to.
    int layers = 0, life = 0;
    Ref<PagePlace> white;
    long long expected = 0;
    bool hasReported = false, wantsSpare = false;
};
AllPages& All() {
    static auto* all = new AllPages;    // outlives every picture
    return *all;
}

/// What may be let go for a picture: nothing, what nobody can ask for again, all that isn't shown.
enum class Room { AsItIs, OfTheGone, OfTheUnseen };

/// A free run on a shelf, or a new shelf. Those of almost the same height share one; `anywhere` also takes what is left
/// on much higher ones.
bool Take(Page& page, int width, int height, bool anywhere, int& x, int& y) {
    Shelf* best = nullptr;
    for (auto& shelf : page.shelves) {
        // For a height of 40 a used shelf may be up to 40 + 10 + 8 = 58 high, or too much above
        // the picture would be wasted.
        if (shelf.height < height || (!anywhere && !shelf.IsFree() && shelf.height > height + height / 4 + Grid)) continue;
        const bool fits = shelf.IsFree() || std::any_of(shelf.slots.begin(), shelf.slots.end(),
                                                [&](auto& slot) { return !slot.isUsed && slot.width >= width; });
        if (!fits) continue;
        // A used shelf goes before a free one, which stays whole for other heights; among equals
        // the lowest wins.
        if (!best || (best->IsFree() && !shelf.IsFree()) || (best->IsFree() == shelf.IsFree() && shelf.height < best->height))
            best = &shelf;
    }
    if (!best) return false;
    if (best->IsFree()) {
        // Inserting may move the shelves in memory, so the index is kept and the pointer taken
        // anew.
        const size_t index = size_t(best - page.shelves.data());
        if (best->height > height) {
            page.shelves.insert(page.shelves.begin() + long(index) + 1, Shelf{best->y + height, best->height - height, {}});
            best = &page.shelves[index];
            best->height = height;
        }
        best->slots = {{0, Pages::Size, false}};
    }
    for (size_t i = 0; i < best->slots.size(); ++i) {
        auto& slot = best->slots[i];
        if (slot.isUsed || slot.width < width) continue;
        x = slot.x;
        y = best->y;
        // Worked out before the slot is overwritten, as it needs the old width.
        const Slot rest{slot.x + width, slot.width - width, false};
        slot = {slot.x, width, true};
        if (rest.width > 0) best->slots.insert(best->slots.begin() + long(i) + 1, rest);
        return true;
    }
    return false;
}

// Finds the slot by its exact corner and joins it with free neighbours. Once nothing on the shelf
// is used, the shelf itself becomes free and joins free shelves above and below.
void GiveBack(Page& page, int x, int y) {
    for (size_t s = 0; s < page.shelves.size(); ++s) {
        auto& slots = page.shelves[s].slots;
        if (page.shelves[s].y != y) continue;
        for (size_t i = 0; i < slots.size(); ++i)
            if (slots[i].x == x) {
                slots[i].isUsed = false;
                // The right neighbour goes first, as joining the left one removes slot i itself.
                if (i + 1 < slots.size() && !slots[i + 1].isUsed) {
                    slots[i].width += slots[i + 1].width;
                    slots.erase(slots.begin() + long(i) + 1);
                }
                if (i > 0 && !slots[i - 1].isUsed) {
                    slots[i - 1].width += slots[i].width;
                    slots.erase(slots.begin() + long(i));
                }
                break;
            }
        if (slots.size() != 1 || slots[0].isUsed) return;
        slots.clear();
        auto join = [&](size_t first) {
            if (first + 1 >= page.shelves.size() || !page.shelves[first].IsFree() || !page.shelves[first + 1].IsFree()) return;
            page.shelves[first].height += page.shelves[first + 1].height;
            page.shelves.erase(page.shelves.begin() + long(first) + 1);
        };
        // The shelf above goes first, as the second join removes shelf s.
        join(s);
        if (s > 0) join(s - 1);
        return;
    }
}

}    // namespace

// A layer takes 2048 * 2048 * 4 bytes = 16 MiB, with its smaller levels 21.25, so 32 of them come
// to 680 MiB.
int Pages::most = 32;

// Copies the part into a picture with a rim on all sides, rounded up to the grid: a shape 30 wide
// needs 30 + 8 = 38 and gets 40. The part has to lie within the picture.
PagePicture::PagePicture(const Picture& picture, Pages::Kind kind, int left, int bottom, int width, int height)
    : kind(kind), width(width), height(height) {
    const int rim = kind == Pages::Glyph ? 2 : 4, grid = kind == Pages::Glyph ? 4 : Grid;
    this->rim = rim;
    Picture whole((width + 2 * rim + grid - 1) / grid * grid, (height + 2 * rim + grid - 1) / grid * grid);
    for (int y = 0; y < height; ++y) std::copy_n(&picture.At(left, bottom + y), width, &whole.At(rim, rim + y));
    // Columns first, then whole rows, so that the rows carry the corners along.
    if (kind == Pages::Tile) {
        for (int y = 0; y < height; ++y)
            for (int k = 1; k <= rim; ++k) {
                whole.At(rim - k, rim + y) = whole.At(rim, rim + y);
                whole.At(rim + width + k - 1, rim + y) = whole.At(rim + width - 1, rim + y);
            }
        for (int k = 1; k <= rim; ++k) {
            std::copy_n(&whole.At(0, rim), whole.width, &whole.At(0, rim - k));
            std::copy_n(&whole.At(0, rim + height - 1), whole.width, &whole.At(0, rim + height + k - 1));
        }
    }
    levels.push_back(std::move(whole));
    // Each texel is the rounded mean of 2 x 2 on the level before. This suits colours multiplied
    // by alpha; otherwise the colour of clear texels would bleed into the edges.
    while (int(levels.size()) < Levels) {
        const auto& large = levels.back();
        Picture small(std::max(1, large.width / 2), std::max(1, large.height / 2));
        for (int y = 0; y < small.height; ++y) {
            // Where a side has shrunk to 1, the same row or column is read twice instead of one
            // beyond the edge.
            const Pixel* a = &large.At(0, std::min(2 * y, large.height - 1));
            const Pixel* b = &large.At(0, std::min(2 * y + 1, large.height - 1));
            const int step = large.width > 1;
            for (int x = 0; x < small.width; ++x, a += 2, b += 2) {
                auto mean = [&](auto part) { return (a->*part + a[step].*part + b->*part + b[step].*part + 2) / 4; };
                small.At(x, y) = Pixel(mean(&Pixel::r), mean(&Pixel::g), mean(&Pixel::b), mean(&Pixel::a));
            }
        }
        // Comes last, since growing the vector leaves `large` dangling.
        levels.push_back(std::move(small));
    }
}

// Tries three times and gives up more each time: the pages as they are, then without kept pictures
// whose owner has gone, then without any kept ones. Below 16 pages the second try may already add
// a page; from there on all kept ones go first.
Ref<PagePlace> Pages::Add(std::shared_ptr<const PagePicture> picture, bool isKept) {
    auto& all = All();
    const int width = picture->levels[0].width, height = picture->levels[0].height;
    if (width > Size || height > Size) {
        LogError("a picture of {0} x {1} pixels is larger than a page of {2}", picture->width, picture->height, Size);
        return nullptr;
    }
    auto place = New<PagePlace>();
    const int wide = (width + Grid - 1) / Grid * Grid, high = (height + Grid - 1) / Grid * Grid;
    for (auto room : {Room::AsItIs, Room::OfTheGone, Room::OfTheUnseen}) {
        // Dropping an entry frees its room only if nobody else holds the place; its destructor
        // then calls GiveBack.
        if (room == Room::OfTheGone) std::erase_if(all.kept, [](auto& kept) { return !kept.owner.Lock(); });
        if (room == Room::OfTheUnseen) all.kept.clear();    // only what is still shown stays
        // With 3 known pages, steps 0 to 2 look for a shelf of fitting height, 3 to 5 accept a
        // much higher one too, and step 6, where allowed, makes page 3.
        const int known = std::min(int(all.pages.size()), most),
                  steps = known * 2 + (room == Room::OfTheUnseen || (room == Room::OfTheGone && known < Usual));
        for (int step = 0; step < steps; ++step) {    // where it fits well, where it fits at all, on a new page
            const int page = step < known * 2 ? step % known : known;
            if (page == most) break;
            if (page == int(all.pages.size())) all.pages.emplace_back();
            // A failed search leaves the shelf at -1, which the destructor takes as never placed.
            if (!Take(all.pages[size_t(page)], wide, high, step >= known, place->slot, place->shelf)) continue;
            place->page = page;
            place->x = place->slot + picture->rim;
            place->y = place->shelf + picture->rim;
            place->width = picture->width;
            place->height = picture->height;
            place->life = Life();
            // Has to precede the next line, which moves the picture away.
            if (isKept) all.kept.push_back({place, picture->owner});
            all.waiting.push_back({page, place->slot, place->shelf, std::move(picture)});
            return place;
        }
    }
    if (!std::exchange(all.hasReported, true))
        LogError("all {0} picture pages are full of what is in use: some pictures stay away", most);
    return nullptr;
}

// `pixels` must hold width * height of them. The place isn't kept, so it goes with its last
// reference.
Ref<PagePlace> Pages::Add(int width, int height, const Pixel* pixels, Kind kind) {
    if (width <= 0 || height <= 0) return nullptr;
    Picture picture(width, height);
    std::copy_n(pixels, picture.pixels.size(), picture.pixels.data());
    return Add(std::make_shared<PagePicture>(picture, kind));
}

PagePlace::~PagePlace() {
    auto& all = All();
    // Never placed, or placed in an earlier life of the device: there is no slot to return.
    if (shelf < 0 || life != Pages::Life()) return;
    // The slot may be taken again before the next drawing, so an upload still queued for it goes
    // too.
    std::erase_if(all.waiting, [&](auto& w) { return w.page == page && w.x == slot && w.y == shelf; });
    GiveBack(all.pages[size_t(page)], slot, shelf);
    // There is room again, so the next shortage is worth another line in the log.
    all.hasReported = false;
}
bool PagePlace::IsValid() const { return life == Pages::Life() && shelf >= 0; }

// A negative number takes pixels back; the sum never falls below 0.
void Pages::Expect(int pixels) { All().expected = std::max(0ll, All().expected + pixels); }
void Pages::KeepSpare() { All().wantsSpare = true; }
int Pages::Count() { return int(All().pages.size()); }

int Pages::Life() {
    auto& all = All();
    if (all.life != GraphicsDevice::Life()) {    // the pages have gone with their device
        // Set first: clearing `kept` destroys places, whose destructors call this method again and
        // must find the life settled.
        all.life = GraphicsDevice::Life();
        all.pages.clear();
        all.waiting.clear();
        all.kept.clear();
        all.texture = 0;
        all.layers = 0;
    }
    return all.life;
}

// The storage has a fixed number of layers, so more room means another texture. It stays bound,
// which the copying in PagesHandle relies on.
static unsigned NewPages(int layers) {
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, Levels, GL_RGBA8, Pages::Size, Pages::Size, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}

// The order matters: the white place first, so that its page counts, then a larger texture with
// the old content, and the waiting pictures last, so that the copy can't cover them.
unsigned PagesHandle() {
    GraphicsDevice::Get();
    Pages::Life();
    auto& all = All();
    if (!all.white || !all.white->IsValid()) WhitePlace();
    // Borders that are cut and gaps that stay weigh each other up, more or less
    const int soon = std::min(Usual, int((all.expected + Pages::Size * Pages::Size / 2) / (Pages::Size * Pages::Size)));
    const int count = std::max(int(all.pages.size()), soon);
    const bool wantsSpare = std::exchange(all.wantsSpare, false);
    // For 4 pages KeepSpare leads to max(4 + 6, 16) = 16 layers, a window alone to 4 + 3 = 7. With
    // neither, the first texture gets exactly 4, a later one 4 + 2 = 6.
    const int spared = std::min(Pages::most, wantsSpare ? std::max(count + Played, Usual) : count + Spare);
    if (count > all.layers || (wantsSpare && all.layers < spared)) {
        // Who plays in a window always gets some to spare. Elsewhere each costs time at the start
        const int layers =
            wantsSpare || Screen::HasWindow() ? spared : std::min(Pages::most, all.layers ? count + count / 2 : count);
        const unsigned larger = NewPages(layers);
        if (all.texture) {    // the device copies what it has
            unsigned frame = 0;
            int before = 0;
            glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
            glGenFramebuffers(1, &frame);
            glBindFramebuffer(GL_FRAMEBUFFER, frame);
            for (int layer = 0; layer < all.layers; ++layer)
                for (int level = 0; level < Levels; ++level) {
                    glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, all.texture, level, layer);
                    glCopyTexSubImage3D(
                        GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, Pages::Size >> level, Pages::Size >> level);
                }
            glBindFramebuffer(GL_FRAMEBUFFER, unsigned(before));
            glDeleteFramebuffers(1, &frame);
            glFinish();    // some drivers let the copies come after the new pictures, and wipe them out
            glDeleteTextures(1, &all.texture);
        }
        all.texture = larger;
        all.layers = layers;
    }
    glBindTexture(GL_TEXTURE_2D_ARRAY, all.texture);
    for (auto& [page, x, y, picture] : all.waiting)
        for (int level = 0; level < Levels; ++level) {
            auto& pixels = picture->levels[size_t(level)];
            // The corner shifts without remainder, as slots begin at multiples of 8.
            glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, x >> level, y >> level, page, pixels.width, pixels.height, 1, GL_RGBA,
                GL_UNSIGNED_BYTE, pixels.pixels.data());
        }
    all.waiting.clear();
    return all.texture;
}

// The middle of a white tile, as texture coordinates and layer: with x = 4 it is 8 / 2048. The rim
// continues the white, so the smaller levels are white there as well. Without room it gives the
// corner of page 0.
Vector3 WhitePlace() {
    auto& all = All();
    if (!all.white || !all.white->IsValid()) all.white = Pages::Add(Picture(8, 8, {255, 255, 255}), Pages::Tile);
    if (!all.white) return {0, 0, 0};
    return {float(all.white->x + 4) / Pages::Size, float(all.white->y + 4) / Pages::Size, float(all.white->page)};
}
