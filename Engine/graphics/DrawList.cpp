/*
 * Gathers pictures and areas as quads and draws them in as few calls as their order allows. Each
 * Add makes the four corners, calls Use to open a new run when texture, material or block change,
 * and hands the quad to Put, which applies the brush's matrix, clips and stores it. A run lasts
 * until the next one starts; a list without runs holds only plain quads from the shared pages.
 * Sprites whose picture is still coming add no quads but mark the list as waiting. Draw sends all
 * quads to the device once, and DrawRuns then draws them run by run.
 */
#include "graphics/DrawList.h"
#include "graphics/GraphicsDevice.h"
#include "graphics/Screen.h"

namespace {

// Rounds to the nearest step: 0.5 becomes 128, and what lies outside 0..1 ends at 0 or 255.
unsigned char Byte(float share) { return (unsigned char)(Clamp01(share) * 255 + 0.5f); }

/// What all corners of a brush's quads share.
Vertex Prepare(const Brush& brush) {
    Vertex corner;
    corner.color = brush.color;
    corner.lit = Byte(brush.lit);
    corner.grey = Byte(brush.grey);
    corner.worn = Byte(brush.worn);
    corner.flash = Byte(brush.flash);
    return corner;
}

Vector2 Mix(Vector2 a, Vector2 b, float share) { return a + (b - a) * share; }

Vertex Between(const Vertex& a, const Vertex& b, float share) {
    // Only place, uv and colour are mixed; page, sway and the rest come from the first corner, so
    // the corners of a shape must share a page.
    Vertex middle = a;
    middle.position = a.position + (b.position - a.position) * share;
    middle.uv = Mix(a.uv, b.uv, share);
    // Works with int, since the difference of two colour bytes may be negative: from 200 to 100 at
    // 0.5 gives 150.
    auto mix = [&](int from, int to) { return int(std::lround(float(from) + float(to - from) * share)); };
    middle.color =
        Pixel(mix(a.color.r, b.color.r), mix(a.color.g, b.color.g), mix(a.color.b, b.color.b), mix(a.color.a, b.color.a));
    return middle;
}

/// Cuts a shape along one side of the rectangle.
void CutAt(std::vector<Vertex>& shape, int axis, float limit, float sign) {
    // Walks around the outline, keeps corners on the right side and adds a point wherever an edge
    // crosses the limit. Sign 1 keeps what lies above the limit, -1 what lies below. From -1 to 3
    // with limit 0, inA is -1 and inB is 3, so the share is -1 / -4 = 0.25, which lands on 0.
    std::vector<Vertex> kept;
    for (size_t i = 0; i < shape.size(); ++i) {
        const Vertex &a = shape[i], &b = shape[(i + 1) % shape.size()];
        const float inA = (a.position[axis] - limit) * sign, inB = (b.position[axis] - limit) * sign;
        if (inA >= 0) kept.push_back(a);
        // One of the two is negative and the other is not, so the divisor is never zero.
        if ((inA < 0) != (inB < 0)) kept.push_back(Between(a, b, inA / (inA - inB)));
    }
    shape = std::move(kept);
}

bool IsUpright(const Quad& quad) {
    // Corners go lower left, upper left, upper right, lower right. Turned and mirrored quads fail
    // the test, and so do those of several colours, because the short way in Put moves uv but does
    // not mix colours.
    auto& c = quad.corners;
    return c[0].position.x == c[1].position.x && c[2].position.x == c[3].position.x && c[0].position.y == c[3].position.y &&
           c[1].position.y == c[2].position.y && c[0].position.x <= c[3].position.x && c[0].position.y <= c[1].position.y &&
           c[0].color == c[2].color && c[1].color == c[3].color && c[0].color == c[1].color;
}

}    // namespace

void DrawList::Use(const Ref<Texture>& texture, const Ref<Material>& material, const Ref<PropertyBlock>& block) {
    // A material without shader code counts as none, so its quads can join the plain ones instead
    // of breaking the run.
    const bool hasCode = material && material->GetShader() && !material->GetShader()->code.empty();
    const Ref<Material> own = hasCode ? material : nullptr;
    // Plain quads at the start need no run, which keeps a wholly plain list free of them.
    if (runs.empty() && !texture && !own) return;
    if (!runs.empty() && runs.back().texture == texture && runs.back().material == own && runs.back().block == block) return;
    // DrawRuns begins at the first run, so plain quads already here need one of their own. Three
    // of them and then a texture give runs starting at 0 and 3.
    if (runs.empty() && !quads.empty()) runs.push_back({});
    runs.push_back({int(quads.size()), texture, own, hasCode ? block : nullptr});
}

void DrawList::Put(const Brush& brush, Quad quad) {
    // Clipping comes after this, so the clip rectangle is in the space that the matrix leads to.
    for (auto& corner : quad.corners) corner.position = Vector3(brush.matrix * Vector4(corner.position, 1));
    if (!brush.clip) {
        quads.push_back(quad);
        return;
    }
    const Rect& clip = *brush.clip;
    const Vector2 min = clip.Min(), max = clip.Max();
    Vector2 least(quad.corners[0].position), most = least;
    for (auto& corner : quad.corners)
        least = glm::min(least, Vector2(corner.position)), most = glm::max(most, Vector2(corner.position));
    // The bounds settle the common cases cheaply: wholly outside is dropped, also when it only
    // touches the edge, and wholly inside is kept uncut.
    if (least.x >= max.x || least.y >= max.y || most.x <= min.x || most.y <= min.y) return;
    if (least.x >= min.x && least.y >= min.y && most.x <= max.x && most.y <= max.y) {
        quads.push_back(quad);
        return;
    }
    if (IsUpright(quad)) {
        // Copies, because the loop below moves the corners while it still needs their old places.
        const Vertex low = quad.corners[0], high = quad.corners[2], other = quad.corners[1];
        const bool isTurned = other.uv.x != low.uv.x;    // the picture lies on its side: corners are cut one by one below
        if (!isTurned) {
            for (auto& corner : quad.corners) {
                const float x = std::clamp(corner.position.x, min.x, max.x), y = std::clamp(corner.position.y, min.y, max.y);
                // Moves the uv by the same share as the corner: a quad from 0 to 10 with u from 0
                // to 1, cut at 4, starts at u 0.4. A quad without width keeps its u, as there is
                // nothing to divide by.
                if (high.position.x > low.position.x)
                    corner.uv.x = low.uv.x + (high.uv.x - low.uv.x) * (x - low.position.x) / (high.position.x - low.position.x);
                if (high.position.y > low.position.y)
                    corner.uv.y = low.uv.y + (high.uv.y - low.uv.y) * (y - low.position.y) / (high.position.y - low.position.y);
                corner.position.x = x;
                corner.position.y = y;
            }
            quads.push_back(quad);
            return;
        }
    }
    // Whatever is turned or has several colours is cut at the four sides in turn, and each cut
    // works on what the last one left.
    std::vector<Vertex> shape(quad.corners, quad.corners + 4);
    CutAt(shape, 0, min.x, 1);
    if (!shape.empty()) CutAt(shape, 0, max.x, -1);
    if (!shape.empty()) CutAt(shape, 1, min.y, 1);
    if (!shape.empty()) CutAt(shape, 1, max.y, -1);
    // Splits the shape into quads that all begin at its first corner. Five corners give 0 1 2 3
    // and 0 3 4 4, where the repeated last one makes an empty triangle. Fewer than three corners
    // give nothing.
    for (size_t i = 1; i + 1 < shape.size(); i += 2)
        quads.push_back({{shape[0], shape[i], shape[i + 1], shape[std::min(i + 2, shape.size() - 1)]}});
}

static void SetSway(const Brush& brush, Vertex& corner) {
    // Each value is stored as a share of its range in one byte, so a sway above 0.5 or a speed
    // above 8 is cut to that. A sway of 0.25 becomes 128.
    corner.sway = Byte(brush.sway / 0.5f);
    corner.phase = Byte(brush.phase / 6.2832f);
    corner.speed = Byte(brush.speed / 8);
}

/// What sways and has no speed is a shadow: its far end follows the sun, as far as it is long. Wide houses are not that
/// much higher.
static void SetShadow(const Brush& brush, Vertex& corner, float width, bool isFar) {
    // Measured after the scale of the matrix. The reach grows ever more slowly and stays below 5:
    // a width of 5 gives 2.5, one of 20 gives 4.
    const float wide = width * glm::length(Vector3(brush.matrix[0])), reach = wide / (1 + wide / 5);
    // At least 1, so that even a tiny shadow does not round down to no sway at all.
    corner.sway = std::max<unsigned char>(1, Byte(reach / 12));
    corner.phase = isFar ? 255 : 0;
    corner.speed = 0;
}

void DrawList::Add(const Brush& brush, const PagePlace& picture, Rect place, Rect uv) {
    if (brush.color.a <= 0 || !picture.IsValid()) return;
    // No texture is named, since the page number in each corner tells where to look; pictures from
    // different pages can thus share a run.
    Use(nullptr, brush.material);
    const Vertex corner = Prepare(brush);
    Quad quad{{corner, corner, corner, corner}};
    for (int i = 0; i < 4; ++i) {
        auto& c = quad.corners[i];
        // Corners 2 and 3 are the right ones, 1 and 2 the upper ones: the order that IsUpright
        // counts on.
        const float right = i >= 2, up = i == 1 || i == 2;
        c.position = {place.x + place.width * right, place.y + place.height * up, 0};
        // From shares of the picture to pixels of the page, then to shares of the page.
        c.uv = Vector2(float(picture.x) + float(picture.width) * (uv.x + uv.width * right),
                   float(picture.y) + float(picture.height) * (uv.y + uv.height * up)) /
               float(Pages::Size);
        c.page = (unsigned char)picture.page;
        if (brush.sway > 0 && brush.speed == 0) SetShadow(brush, c, place.width, right > 0);
        else if (brush.sway > 0 && (up > 0 || brush.drifts)) SetSway(brush, c);
    }
    Put(brush, quad);
}

/// A part of a sprite, in shares of it, fills a part of the place. Cut borders are left out, and the soft rim is shown whole.
void DrawList::AddPart(const Brush& brush, const Ref<PagePlace>& picture, Rect place, Rect share) {
    const Rect full = picture->part;
    // Only the overlap of the wanted share and the painted part is drawn. With a place 100 wide,
    // the whole sprite wanted and a part from 0.2 to 0.8, it is shown from 20 with a width of 60.
    // The share must have a size, as it divides below.
    const Vector2 least = glm::max(share.Min(), full.Min()), most = glm::min(share.Max(), full.Max());
    if (least.x >= most.x || least.y >= most.y || place.width <= 0 || place.height <= 0) return;
    const Vector2 scale = place.Size() / share.Size();    // units for a whole picture
    Rect shown{place.x + (least.x - share.x) * scale.x, place.y + (least.y - share.y) * scale.y, (most.x - least.x) * scale.x,
        (most.y - least.y) * scale.y};
    Rect uv{(least.x - full.x) / full.width, (least.y - full.y) / full.height, (most.x - least.x) / full.width,
        (most.y - least.y) / full.height};
    // Where the picture itself ends, its half-clear rim reaches a little further
    const Vector2 rim = Vector2(2) / Vector2(float(picture->width), float(picture->height)), units = rim * full.Size() * scale;
    // Two pixels are added at a side only if the painted part ends there and the sprite goes on.
    // In the example above, with 60 pixels for the part, rim is 2 / 60 and units is 2: shown
    // starts at 18 and uv just below 0. Place and uv grow together, so the picture keeps its
    // scale.
    if (least.x == full.x && full.x > 0) shown.x -= units.x, shown.width += units.x, uv.x -= rim.x, uv.width += rim.x;
    if (least.y == full.y && full.y > 0) shown.y -= units.y, shown.height += units.y, uv.y -= rim.y, uv.height += rim.y;
    if (most.x == full.x + full.width && most.x < 1) shown.width += units.x, uv.width += rim.x;
    if (most.y == full.y + full.height && most.y < 1) shown.height += units.y, uv.height += rim.y;
    Add(brush, *picture, shown, uv);
}

void DrawList::Add(const Brush& brush, const Ref<Sprite>& sprite, Rect place, float borderScale, bool isSliced) {
    if (brush.color.a <= 0 || place.width == 0 || place.height == 0) return;
    if (!sprite) {
        Add(brush, place);
        return;
    }
    const bool hasBorder = isSliced && sprite->HasBorder();
    // A whole sprite is needed at the size at which it is shown, by its more enlarged side: 200
    // units for a sprite of 100 ask for twice the brush's pixels. With borders the corners decide,
    // and they follow borderScale, not the place.
    const float wanted =
        brush.pixels *
        (hasBorder ? borderScale : std::max(std::abs(place.width / sprite->size.x), std::abs(place.height / sprite->size.y)));
    auto picture = sprite->Place(wanted);
    if (!picture) {
        // Nothing is added now; the mark tells that this list is not complete and should be filled
        // again.
        isWaiting |= sprite->IsComing();
        return;
    }
    // The list holds on to the places that its quads point into. Only repeats in a row are left
    // out, so one may be in it several times.
    if (places.empty() || places.back() != picture) places.push_back(picture);
    if (!hasBorder) {
        AddPart(brush, picture, place, {0, 0, 1, 1});
        return;
    }

    // Nine parts: corners keep their size, unless the place is too small for them
    const Vector4 border = sprite->border;
    const float wide = (border.x + border.z) * borderScale, high = (border.y + border.w) * borderScale;
    // Borders of 30 and 30 in a place 40 wide give 40 / 60, so each shrinks to 20 and the middle
    // has no width; AddPart then skips it.
    const float fitX = wide > place.width ? place.width / wide : 1, fitY = high > place.height ? place.height / high : 1;
    const float x[4] = {0, border.x * borderScale * fitX, place.width - border.z * borderScale * fitX, place.width};
    const float y[4] = {0, border.y * borderScale * fitY, place.height - border.w * borderScale * fitY, place.height};
    // The cuts in the picture do not shrink with the place: a squeezed corner still shows its
    // whole border.
    const float u[4] = {0, border.x / sprite->size.x, 1 - border.z / sprite->size.x, 1},
                v[4] = {0, border.y / sprite->size.y, 1 - border.w / sprite->size.y, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            Rect share{u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]};
            // A middle part without width in the picture still has colour: one line of it is stretched
            if (share.width <= 0) share.x = std::max(0.0f, share.x - 0.001f), share.width = 0.002f;
            if (share.height <= 0) share.y = std::max(0.0f, share.y - 0.001f), share.height = 0.002f;
            AddPart(
                brush, picture, {place.x + x[column], place.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]}, share);
        }
}

void DrawList::Add(const Brush& brush, const Ref<Texture>& texture, Rect place, Rect uv) {
    if (brush.color.a <= 0 || !texture) return;
    // A texture of its own needs its own run, and uv goes through unchanged because NoPage marks
    // that it does not lie on a page.
    Use(texture, brush.material);
    const Vertex corner = Prepare(brush);
    Quad quad{{corner, corner, corner, corner}};
    for (int i = 0; i < 4; ++i) {
        const float right = i >= 2, up = i == 1 || i == 2;
        quad.corners[i].position = {place.x + place.width * right, place.y + place.height * up, 0};
        quad.corners[i].uv = {uv.x + uv.width * right, uv.y + uv.height * up};
        quad.corners[i].page = Vertex::NoPage;
    }
    Put(brush, quad);
}

void DrawList::Add(const Brush& brush, Rect place) {
    const Vector2 corners[4] = {place.Min(), {place.x, place.y + place.height}, place.Max(), {place.x + place.width, place.y}};
    Add(brush, corners);
}

void DrawList::Add(const Brush& brush, const Vector2 (&corners)[4]) {
    if (brush.color.a <= 0) return;
    Use(nullptr, brush.material);
    Vertex corner = Prepare(brush);
    // A plain area shows one white spot of the pages at all its corners, so it can share a run
    // with the sprites around it.
    const Vector3 white = WhitePlace();
    corner.uv = white;
    corner.page = (unsigned char)white.z;
    Quad quad{{corner, corner, corner, corner}};
    for (int i = 0; i < 4; ++i) quad.corners[i].position = {corners[i], 0};
    Put(brush, quad);
}

void DrawList::Add(const Brush& brush, const Ref<Sprite>& sprite, const Vector2 (&corners)[4], const Vector2 (&uv)[4]) {
    if (brush.color.a <= 0) return;
    if (!sprite) {
        Add(brush, corners);
        return;
    }
    // How large the whole picture would be decides how finely it is painted
    const float across = glm::length(corners[3] - corners[0]) / std::max(1e-4f, glm::length((uv[3] - uv[0]) * sprite->size));
    const float up = glm::length(corners[1] - corners[0]) / std::max(1e-4f, glm::length((uv[1] - uv[0]) * sprite->size));
    auto picture = sprite->Place(brush.pixels * std::max(across, up));
    if (!picture) {
        isWaiting |= sprite->IsComing();
        return;
    }
    if (places.empty() || places.back() != picture) places.push_back(picture);
    Use(nullptr, brush.material);
    const Vertex corner = Prepare(brush);
    Quad quad{{corner, corner, corner, corner}};
    const Rect part = picture->part;
    // A whole picture shows only the part that is painted; any other piece may show a little of the clear rim
    const bool isWhole = uv[0] == Vector2(0, 0) && uv[1] == Vector2(0, 1) && uv[2] == Vector2(1, 1) && uv[3] == Vector2(1, 0);
    const Vector2 rim = isWhole ? Vector2(2) * part.Size() / Vector2(float(picture->width), float(picture->height)) : Vector2(0);
    for (int i = 0; i < 4; ++i) {
        auto& c = quad.corners[i];
        Vector2 at = uv[i];
        Vector2 position = corners[i];
        if (isWhole) {
            // Pulls the corners in to the painted part and out again by the rim. A part from 0.2
            // to 0.8 that is 60 pixels wide has a rim of 2 * 0.6 / 60 = 0.02, so it goes from 0.18
            // to 0.82.
            at = {i >= 2 ? part.x + part.width + rim.x : part.x - rim.x,
                i == 1 || i == 2 ? part.y + part.height + rim.y : part.y - rim.y};
            // The same shares are looked up between the four given corners, along both lower and
            // upper edge and then between them, so the picture stays in place on a slanted shape
            // too.
            position = Mix(Mix(corners[0], corners[3], at.x), Mix(corners[1], corners[2], at.x), at.y);
        }
        // From shares of the whole sprite to shares of its painted part, which is all that lies on
        // the page.
        const Vector2 inside = (at - part.Min()) / part.Size();
        c.position = {position, 0};
        c.uv =
            Vector2(float(picture->x) + float(picture->width) * inside.x, float(picture->y) + float(picture->height) * inside.y) /
            float(Pages::Size);
        c.page = (unsigned char)picture->page;
    }
    Put(brush, quad);
}

void DrawList::Add(const Brush& brush, std::span<const Quad> given, const Ref<Texture>& texture) {
    if (given.empty() || brush.color.a <= 0) return;
    Use(texture, brush.material);
    // Only the brush's colour, matrix and clip act on finished quads; light, grey and the like
    // stay as their corners have them. With the default colour the corners are not touched at all.
    const bool isPlain = brush.color == Color();
    for (auto quad : given) {
        if (!isPlain)
            for (auto& corner : quad.corners) corner.color = Color(corner.color) * brush.color;
        Put(brush, quad);
    }
}

void DrawList::Append(const DrawList& other) {
    // Comes before the early return, because a list may have no quads just because it is still
    // waiting for them.
    WaitWith(other);
    if (other.quads.empty()) return;
    // Without runs the other list is plain throughout, so a textured run that is open here must
    // end first.
    if (other.runs.empty()) Use(nullptr, nullptr);
    for (auto& run : other.runs) {
        // Starts are counted from the other list's first quad: behind 4 quads of this one, its 0
        // and 2 become 4 and 6.
        const int start = int(quads.size()) + run.start;
        // Plain quads that lie here without a run get one before the first special run, for the
        // same reason as in Use.
        if (runs.empty() && start > 0 && run.start == 0 && (run.texture || run.material)) runs.push_back({});
        if (runs.empty() && !run.texture && !run.material) continue;
        // A run that goes on with what the last one used is not opened again; its quads simply
        // lengthen that one.
        if (!runs.empty() && run.texture == runs.back().texture && run.material == runs.back().material &&
            run.block == runs.back().block)
            continue;
        runs.push_back({start, run.texture, run.material, run.block});
    }
    quads.insert(quads.end(), other.quads.begin(), other.quads.end());
}

// With a window, a list whose missing pictures are all arriving may be shown unfinished; without
// one, anything missing holds it up.
bool DrawList::HoldsUpThePicture() const { return isWaiting && !(isArriving && Screen::HasWindow()); }
void DrawList::WaitWith(const DrawList& other) {
    if (!other.isWaiting) return;
    // Arriving holds only if it is true of both waiting lists. If this one was not waiting, the
    // other's word alone counts, so this must be worked out before isWaiting is set.
    isArriving = other.isArriving && (isArriving || !isWaiting);
    isWaiting = true;
}

void DrawList::Clear() {
    quads.clear();
    runs.clear();
    places.clear();
    isWaiting = isArriving = false;
    life = Pages::Life();
}

void DrawList::Draw(const Matrix4& matrix) const {
    if (quads.empty()) return;
    auto& device = GraphicsDevice::Get();
    auto target = RenderTarget::Active();
    // Begin, Stream and DrawRuns go in this order: the runs name quads by number within what was
    // streamed just before.
    device.Begin({matrix, SceneLight::Get(), Frame::time,
        target ? Vector2(float(target->Width()), float(target->Height())) : Screen::Size()});
    device.Stream(quads);
    DrawRuns();
}

void DrawList::DrawRuns(int from, int to) const {
    auto& device = GraphicsDevice::Get();
    // The end is cut to the number of quads, so a larger number means all the rest.
    to = std::min(to, int(quads.size()));
    if (runs.empty()) {
        device.DrawQuads(from, to - from);
        return;
    }
    for (size_t i = 0; i < runs.size(); ++i) {
        // Each run is narrowed to the wanted range: runs from 0 and 4 in ten quads, asked for 2 to
        // 6, draw 2 to 4 and 4 to 6.
        const int start = std::max(from, runs[i].start),
                  end = std::min(to, i + 1 < runs.size() ? runs[i + 1].start : int(quads.size()));
        device.DrawQuads(start, end - start, runs[i].texture, runs[i].material, runs[i].block);
    }
}
