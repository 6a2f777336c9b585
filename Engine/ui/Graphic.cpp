#include "ui/Graphic.h"
#include "ui/Canvas.h"

DESCRIBE(Graphic, Component, color, (material), raycast, maskable);
DESCRIBE(MeshEffect, Component);
DESCRIBE(Outline, MeshEffect, color, distance);
DESCRIBE(Image, Graphic, (sprite), fill, kind, fillMethod, fillFromEnd, keepsAspect, pixelsPerUnit);
DESCRIBE(RawImage, Graphic, (texture), uv);

void Graphic::Awake() { RectTransform::Of(entity); }
Ref<Canvas> Graphic::CanvasOf() const { return Canvas::Of(entity); }

void MeshEffect::SetDirty() {
    if (entity)
        for (auto& graphic : entity->GetComponents<Graphic>()) graphic->SetDirty();
}

void Outline::Change(std::vector<Quad>& quads) {
    const std::vector<Quad> letters = std::move(quads);
    quads.clear();
    quads.reserve(letters.size() * 5);
    for (Vector2 side : {Vector2(1, 1), Vector2(1, -1), Vector2(-1, 1), Vector2(-1, -1)})
        for (Quad quad : letters) {
            for (auto& corner : quad.corners) {
                corner.position += Vector3(side * distance, 0);
                corner.color = Pixel(color.WithAlpha(color.a * float(corner.color.a) / 255));
            }
            quads.push_back(quad);
        }
    quads.insert(quads.end(), letters.begin(), letters.end());
}

// ---- pictures

/// At rest the edges of a picture lie on whole pixels, so that thin lines stay sharp.
static Rect OnPixels(const Brush& brush, Rect place) {
    const Matrix4& m = brush.matrix;
    if (m[0][1] != 0 || m[1][0] != 0 || std::abs(m[0][0] - brush.pixels) > 1e-4f || std::abs(m[1][1] - brush.pixels) > 1e-4f)
        return place;
    auto snap = [&](float value, int axis) {
        return (std::round(value * m[axis][axis] + m[3][axis]) - m[3][axis]) / m[axis][axis];
    };
    const float left = snap(place.x, 0), low = snap(place.y, 1);
    return {left, low, snap(place.x + place.width, 0) - left, snap(place.y + place.height, 1) - low};
}

LayoutWish Image::Wish(int axis) {
    if (!sprite || sprite->HasBorder()) return {};
    return {0, sprite->size[axis], 0, true};
}

Vector2 Image::NativeSize() const { return sprite ? sprite->size : Vector2(0); }
void Image::SetNativeSize() {
    if (sprite) Rectangle()->Size(NativeSize());
}

bool Image::HasChanged() {
    const Look now{instead ? instead.pointer : sprite.pointer, fill, kind, fillMethod, fillFromEnd, keepsAspect, pixelsPerUnit};
    if (now == drawn) return false;
    drawn = now;
    return true;
}

/// A pie of a picture: from the top clockwise, as far as the share goes.
static void DrawPie(DrawList& list, const Brush& brush, const Ref<Sprite>& sprite, Rect place, float share, bool isBackwards) {
    const Vector2 middle = place.Center(), half = place.Size() / 2.0f;
    auto at = [&](float turn) {    // on the rim of the rectangle
        const float angle = turn * 6.2831853f;
        const Vector2 way(std::sin(angle) * (isBackwards ? -1 : 1), std::cos(angle));
        return way / std::max(std::abs(way.x), std::abs(way.y));
    };
    for (int part = 0; part < 8; ++part) {
        const float from = float(part) / 8, to = std::min(float(part + 1) / 8, share);
        if (to <= from) break;
        const Vector2 a = at(from), b = at(to);
        const Vector2 corners[4] = {middle, middle + a * half, middle + b * half, middle + b * half};
        const Vector2 uv[4] = {Vector2(0.5f), Vector2(0.5f) + a * 0.5f, Vector2(0.5f) + b * 0.5f, Vector2(0.5f) + b * 0.5f};
        if (sprite) list.Add(brush, sprite, corners, uv);
        else list.Add(brush, corners);
    }
}

void Image::Draw(DrawList& list, const Brush& brush) {
    const auto shown = instead ? instead : sprite;
    const float share = Clamp01(fill);
    if (share <= 0) return;
    Rect place = LocalRect();
    if (keepsAspect && shown && shown->size.x > 0 && shown->size.y > 0) {
        const Vector2 size = shown->size * std::min(place.width / shown->size.x, place.height / shown->size.y);
        place = {place.Center().x - size.x / 2, place.Center().y - size.y / 2, size.x, size.y};
    }
    place = OnPixels(brush, place);
    if (share >= 1)
        return list.Add(
            brush, shown, place, 1 / std::max(pixelsPerUnit, 0.001f), kind != ImageKind::Simple || !shown || shown->HasBorder());
    if (fillMethod == FillMethod::Radial) return DrawPie(list, brush, shown, place, share, fillFromEnd);

    // Sliced first, then cut: the round end of a bar stays where it is
    const int axis = fillMethod == FillMethod::Horizontal ? 0 : 1;
    Rect window = place;
    float& start = axis == 0 ? window.x : window.y;
    float& length = axis == 0 ? window.width : window.height;
    if (fillFromEnd) start += length * (1 - share);
    length *= share;
    Brush plain = brush;
    plain.matrix = Matrix4(1);
    plain.clip = window;
    DrawList whole;
    whole.Add(plain, shown, place, 1 / std::max(pixelsPerUnit, 0.001f));
    Brush rest = brush;
    rest.color = {};
    rest.grey = rest.worn = rest.flash = rest.lit = 0;
    list.Add(rest, whole.quads);
    list.places.insert(list.places.end(), whole.places.begin(), whole.places.end());
    list.isWaiting |= whole.isWaiting;
}

bool RawImage::HasChanged() {
    if (drawnTexture == texture.pointer && drawnUv == uv) return false;
    drawnTexture = texture.pointer;
    drawnUv = uv;
    return true;
}
void RawImage::SetNativeSize() {
    if (texture) Rectangle()->Size({float(texture->Width()), float(texture->Height())});
}
void RawImage::Draw(DrawList& list, const Brush& brush) {
    if (texture) list.Add(brush, texture, LocalRect(), uv);
    else list.Add(brush, LocalRect());
}
