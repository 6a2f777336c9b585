/*
 * Computes angles, packed colours, rectangles, springs, distances and pivots from the arguments
 * alone; only OverlayPosition changes an object. Rectangles are turned over in y on each way
 * between pixels and shares, and rounding to whole pixels goes through both conversions. Distances
 * to a rectangle in the world are first brought onto the screen and then measured like flat ones.
 */
#include "util/VokMath.h"
#include "graphics/Camera.h"
#include "util/VokTool.h"

float VokMath::WrapAngle(float degrees) {
    // Mirrored, so that one formula serves both signs: 190 wraps to -170, so -190 becomes 170.
    // Both -180 and 180 stay as they are.
    if (degrees < -180) return -WrapAngle(-degrees);
    return degrees > 180 ? degrees - 360 * std::ceil((degrees - 180) / 360) : degrees;
}
float VokMath::RotateTowards(float from, float to, float maxAngle) {
    const float way = WrapAngle(to - from);
    // The result is not wrapped again: from 170 towards -170 the way is 20, and with a large
    // enough maxAngle this returns 190.
    return from + (std::abs(way) > maxAngle ? way < 0 ? -maxAngle : maxAngle : way);
}

// ---- colours and digits

int VokMath::HexToDecimal(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    // Setting this bit turns a capital letter into a small one. Whatever is no digit counts as 15.
    const int letter = digit | 0x20;
    return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : 15;
}
int VokMath::ColorToInt(Color color) {
    // Shares have to lie within 0 and 1, as nothing masks the bytes before they are joined. They
    // are unsigned so that red can move up by 24 bits; the int turns negative once red reaches
    // 0x80.
    const auto byte = [](float share) { return unsigned(RoundToInt(share * 255)); };
    return int(byte(color.r) << 24 | byte(color.g) << 16 | byte(color.b) << 8 | byte(color.a));
}
Color VokMath::HexToColor(unsigned packed) {
    const auto share = [packed](int bits) { return float(packed >> bits & 0xff) / 255; };
    return {share(24), share(16), share(8), share(0)};
}
string VokMath::IntToBinary(int value, int bits) {
    string text;
    // From the highest bit down. More than 32 bits would shift an int too far, and none give an
    // empty text.
    for (int bit = bits - 1; bit >= 0; --bit) {
        if (bit == 7 || bit == 15 || bit == 23) text += ' ';
        text += value >> bit & 1 ? '1' : '0';
    }
    return text;
}

// ---- rectangles

static Rect Spanned(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
// Halves go to the even neighbour in the usual rounding mode: 0.5 becomes 0 and 1.5 becomes 2.
static Vector2 Whole(Vector2 place) { return {std::nearbyint(place.x), std::nearbyint(place.y)}; }

Rect VokMath::ConvertToTexCoords(Rect pixels, int width, int height) {
    // A picture without a size would divide by zero, so the rectangle comes back in pixels.
    if (width == 0 || height == 0) return pixels;
    const Vector2 size(width, height), min = pixels.Min() / size, max = pixels.Max() / size;
    // Turning y over swaps the edges: pixels 20 to 60 of 100 become 0.4 to 0.8, so the new minimum
    // comes from the old maximum.
    return Spanned({min.x, 1 - max.y}, {max.x, 1 - min.y});
}
Rect VokMath::ConvertToPixels(Rect shares, int width, int height, bool round) {
    const Vector2 size(width, height), min = shares.Min(), max = shares.Max();
    const Rect pixels = Spanned(Vector2(min.x, 1 - max.y) * size, Vector2(max.x, 1 - min.y) * size);
    return round ? MakePixelPerfect(pixels) : pixels;
}
// Rounds the corners and not the size, so rectangles that share an edge still do afterwards. The
// size may change: 0.4 to 1.6 becomes 0 to 2.
Rect VokMath::MakePixelPerfect(Rect pixels) { return Spanned(Whole(pixels.Min()), Whole(pixels.Max())); }
Rect VokMath::MakePixelPerfect(Rect shares, int width, int height) {
    return ConvertToTexCoords(ConvertToPixels(shares, width, height, true), width, height);
}

Vector2 VokMath::ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea) {
    // What the rectangle has too much on each axis widens the area on both sides. For 5 to 35 in 0
    // to 10 that is 20, so the area reaches from -20 to 30 and the move is -5.
    const Vector2 more = glm::max(maxRect - minRect - (maxArea - minArea), Vector2(0));
    return glm::max(minArea - more - minRect, Vector2(0)) - glm::max(maxRect - maxArea - more, Vector2(0));
}
int VokMath::AdjustByDPI(float height, float dpi) {
    const int pixels = RoundToInt(96 / dpi * height);
    return pixels + (pixels & 1);
}

// ---- springs and distances

float VokMath::SpringLerp(float strength, float deltaTime) {
    // Each millisecond leaves the same share of the way, so the shares left multiply: strength 8
    // over 17 ms leaves 0.992^17, about 0.872. A step that rounds to 0 ms moves nothing.
    return 1 - std::pow(1 - Clamp01(strength * 0.001f), Milliseconds(deltaTime));
}

float VokMath::DistancePointToLineSegment(Vector2 point, Vector2 a, Vector2 b) {
    const Vector2 way = b - a;
    // The squared length is what the projection divides by. It is zero when both ends coincide,
    // and then the distance to that point counts.
    const float length = glm::dot(way, way);
    return glm::distance(point, length == 0 ? a : a + way * Clamp01(glm::dot(point - a, way) / length));
}
float VokMath::DistanceToRectangle(const std::array<Vector2, 4>& corners, Vector2 point) {
    // Has to come first: the distances to the edges are above zero inside as well.
    if (VokTool::IsPositionInPoly(List<Vector2>(corners.begin(), corners.end()), point)) return 0;
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 0; i < 4; ++i)
        nearest = std::min(nearest, DistancePointToLineSegment(point, corners[i], corners[(i + 1) % 4]));
    return nearest;
}
float VokMath::DistanceToRectangle(const std::array<Vector3, 4>& corners, Vector2 point, const Ref<Camera>& camera) {
    std::array<Vector2, 4> seen;
    for (size_t i = 0; i < 4; ++i) seen[i] = Vector2(camera->WorldToScreen(corners[i]));
    return DistanceToRectangle(seen, point);
}

// ---- over another camera's picture

Vector3 VokMath::WorldToLocalPoint(
    Vector3 point, const Ref<Camera>& worldCamera, const Ref<Camera>& uiCamera, const Ref<Entity>& relativeTo) {
    // The share carries the depth in z, and ScreenToWorld takes it over for the other camera.
    const Vector3 share = worldCamera->WorldToViewport(point);
    const Vector2 pixels = (uiCamera->viewport.Min() + Vector2(share) * uiCamera->viewport.Size()) * uiCamera->PixelSize();
    const Vector3 place = uiCamera->ScreenToWorld(Vector3(pixels, share.z));
    // A local position counts from the parent, so that is the space to convert into. Without a
    // parent the place in the world is the answer.
    return relativeTo && relativeTo->Parent() ? relativeTo->Parent()->ToLocal(place) : place;
}
void VokMath::OverlayPosition(
    const Ref<Entity>& object, Vector3 point, const Ref<Camera>& worldCamera, const Ref<Camera>& ownCamera) {
    object->localPosition = WorldToLocalPoint(point, worldCamera, ownCamera, object);
}

// ---- pivots

Vector2 VokMath::GetPivotOffset(VokPivot pivot) {
    const int place = int(pivot);
    // The pivots run in rows of three from the top: Right is 5, so column 2 and row 1 give (1,
    // 0.5). Other values give the lower left corner.
    return place < 0 || place > 8 ? Vector2(0) : Vector2(float(place % 3) / 2, 1 - float(place / 3) / 2);
}
VokPivot VokMath::GetPivot(Vector2 offset) {
    // Only exactly 0 and 1 are edges; (0.1, 0) already counts as Bottom.
    const auto third = [](float share) { return share == 0 ? 0 : share == 1 ? 2 : 1; };
    return VokPivot((2 - third(offset.y)) * 3 + third(offset.x));
}
