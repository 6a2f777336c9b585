#pragma once
#include "graphics/Renderer.h"

struct Ray {
    Vector3 origin{0}, direction{0, 0, 1};
    Vector3 At(float distance) const { return origin + direction * distance; }
    /// Where it meets the plane through a point; none when it runs beside it or away.
    optional<float> Meets(Vector3 point, Vector3 normal) const;
};

ENUM(CameraClear, Color, Nothing);

/// Shows the scene: it looks along its object's z axis.
struct Camera : Component {
    void OnEnable() override;
    void OnDisable() override;

    /// The first enabled one tagged "MainCamera".
    static Ref<Camera> Main();
    static const List<Ref<Camera>>& All();    // enabled ones, in the order in which they draw

    float nearPlane = 0.3f, farPlane = 1000;
    float fieldOfView = 30;    // degrees, from the lower to the upper edge
    bool isOrthographic = false;
    float orthographicSize = 5;    // half the height that it sees
    float aspect = 0;              // width / height; 0: that of its picture
    Rect viewport{0, 0, 1, 1};     // share of the screen or target
    CameraClear clear = CameraClear::Color;
    Color background{0.384f, 0.722f, 0.737f, 1};
    int mask = -1;               // a bit for each layer that it sees
    int depth = 0;               // higher ones draw later
    Ref<RenderTarget> target;    // none: the screen

    bool Sees(int layer) const { return mask >> layer & 1; }
    void CopyFrom(const Camera& other);    // all settings, also the place
    void Render();                         // once, now, into its target

    // Screen points are pixels from the lower left; z is the distance before the camera
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    Vector3 WorldToViewport(Vector3 point) const;
    Ray ScreenRay(Vector2 point) const;
    Matrix4 View() const;
    Matrix4 Projection() const;
    float Aspect() const;
    Vector2 PixelSize() const;    // of the whole screen or target

    Vector3 shake{0};                            // added to its place for one picture
    void Draw(const Ref<RenderTarget>& into);    // for the drawing: into the frame buffer that is bound
};
