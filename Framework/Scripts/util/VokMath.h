#pragma once
#include "util/GameUtils.h"

struct Camera;

ENUM(VokPivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);

/// Maths of the interface. Rectangles of a picture are shares of it with y up, or pixels with y down from its upper edge.
struct VokMath {
    static float Lerp(float from, float to, float factor) { return from * (1 - factor) + to * factor; }
    static int ClampIndex(int value, int max) { return value < 0 ? 0 : value < max ? value : max - 1; }
    static int RepeatIndex(int value, int max) { return GameUtils::LoopIndex(value, max); }
    static float WrapAngle(float degrees);    // -180 to 180
    static float Wrap01(float value) { return value - std::floor(value); }
    static float RotateTowards(float from, float to, float maxAngle);    // on the shorter way

    // Colours as 0xRRGGBBAA, digits
    static int HexToDecimal(char digit);
    static char DecimalToHexChar(int number) { return "0123456789ABCDEF"[std::clamp(number, 0, 15)]; }
    static string DecimalToHex8(int number) { return Format("{0:X2}", number & 0xff); }
    static string DecimalToHex24(int number) { return Format("{0:X6}", number & 0xffffff); }
    static string DecimalToHex32(int number) { return Format("{0:X8}", unsigned(number)); }
    static int ColorToInt(Color color);
    static Color IntToColor(int packed) { return HexToColor(unsigned(packed)); }
    static Color HexToColor(unsigned packed);
    static string IntToBinary(int value, int bits);    // a blank before each byte but the fourth: " 00000101"

    static Rect ConvertToTexCoords(Rect pixels, int width, int height);
    static Rect ConvertToPixels(Rect shares, int width, int height, bool round);
    static Rect MakePixelPerfect(Rect pixels);
    static Rect MakePixelPerfect(Rect shares, int width, int height);
    /// How far a rectangle has to move to lie in an area; a larger one may lie anywhere around it.
    static Vector2 ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea);
    /// The even number of pixels that looks as high as this does at 96 dots an inch.
    static int AdjustByDPI(float height, float dpi = 96);

    // Springs, in steps of a millisecond: alike at each frame rate. They look at one second at most
    static float SpringLerp(float strength, float deltaTime);    // the share of the way
    template <class V> static V SpringLerp(V from, V to, float strength, float deltaTime) {
        return from + (to - from) * SpringLerp(strength, deltaTime);
    }
    static Quaternion SpringLerp(Quaternion from, Quaternion to, float strength, float deltaTime) {
        return glm::slerp(from, to, SpringLerp(strength, deltaTime));
    }
    /// Slows something down, and says how far it came meanwhile. The strength lies between 0 and 1000.
    template <class V> static V SpringDampen(V& velocity, float strength, float deltaTime) {
        const float rest = 1 - strength * 0.001f, kept = std::pow(rest, Milliseconds(deltaTime));
        const V before = std::exchange(velocity, velocity * kept);
        return before * ((kept - 1) / std::log(rest) * 0.06f);
    }

    static float DistancePointToLineSegment(Vector2 point, Vector2 a, Vector2 b);
    static float DistanceToRectangle(const std::array<Vector2, 4>& corners, Vector2 point);    // 0 inside
    static float DistanceToRectangle(const std::array<Vector3, 4>& corners, Vector2 point,
        const Ref<Camera>& camera);    // of the world, as the camera sees them

    /// Where a camera of the interface has to show something, so that it lies over a point that another camera sees.
    static Vector3 WorldToLocalPoint(
        Vector3 point, const Ref<Camera>& worldCamera, const Ref<Camera>& uiCamera, const Ref<Entity>& relativeTo = nullptr);
    static void OverlayPosition(
        const Ref<Entity>& object, Vector3 point, const Ref<Camera>& worldCamera, const Ref<Camera>& ownCamera);

    static Vector2 GetPivotOffset(VokPivot pivot);    // from the lower left corner, in shares
    static VokPivot GetPivot(Vector2 offset);
private:
    static float Milliseconds(float deltaTime) { return std::nearbyint(std::min(deltaTime, 1.0f) * 1000); }
};
