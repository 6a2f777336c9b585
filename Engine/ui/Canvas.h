#pragma once
#include "ui/RectTransform.h"

struct Camera;

ENUM(CanvasMode, Overlay = 0, Camera = 1, World = 2);

/// The root of interface objects, or a part of them with an order of its own.
/// On an overlay canvas a unit of the world is a pixel of the screen.
struct Canvas : Component {
    void OnAdded() override;
    void OnEnable() override;
    void OnDisable() override;

    bool IsRoot() const;    // no canvas above it
    Ref<Canvas> Root() const;
    /// The canvas that an object belongs to: on it or above it.
    static Ref<Canvas> Of(const Ref<Entity>& object);
    float ScaleFactor() const;          // pixels for one unit
    void Fit();                         // to the screen; happens in each frame
    Ref<Camera> EventCamera() const;    // none for overlay canvases

    CanvasMode mode = CanvasMode::Overlay;
    Ref<Camera> camera;              // of modes 1 and 2; without it the main camera
    bool overrideSorting = false;    // a nested canvas with a place of its own
    int order = 0;                   // higher ones are drawn later
    string layer = "UI";
    float scaleFactor = 1;    // without a scaler
private:
    friend struct CanvasPainter;
    size_t settled = 0;    // what the last layout was made for
    struct Stand {
        Vector3 position, scale;
        RectPlace place;
    };
    optional<Stand> before;    // it was fitted to the screen: code may say later that it stands in the scene
};

/// Fits the design size to the screen: 1920 x 1080, by height on wide screens, mostly by width on narrow ones.
struct CanvasScaler : Component {
    float FactorOn(Vector2 screen) const;
    float Match() const;    // 0 by width, 1 by height
    Vector2 reference{1920, 1080};
    float match = -1;    // less than 0: 0.2 below 16:9, else 1
};

/// Alpha and touch for all below it.
struct Group : Component {
    float alpha = 1;             // multiplies down
    bool interactable = true;    // off: controls rest, but still catch pointers
    bool blocksRaycasts = true;
    bool ignoreParentGroups = false;
};
using CanvasGroup = Group;

/// Clips what is below it, and pointers too, to its rectangle.
struct Mask : Component {
    float inset = 0;    // at its sides
};

/// Asked whether a pointer may hit the graphics of its object and below.
struct RaycastFilter {
    virtual ~RaycastFilter() = default;
    virtual bool IsRaycastLocationValid(Vector2 screenPoint, Ref<Camera> camera) = 0;
};

struct UIHit {
    Ref<Entity> object;
    Ref<Canvas> canvas;    // none: a collider in the scene
    Vector3 worldPosition;
    float distance = 0;
};

/// What lies under a point of the screen, the top-most first.
struct UIRaycast {
    static List<UIHit> All(Vector2 screenPoint);    // of all canvases
    static UIHit First(Vector2 screenPoint);        // without an object: none
    static bool IsOver(Vector2 screenPoint) { return bool(First(screenPoint).object); }

    /// Colliders seen by a camera get pointer events too. The physics says who finds them:
    ///   static const UIRaycast::PickerEntry boxes(&PickBoxes);
    using Picker = void (*)(Vector2 screenPoint, List<UIHit>& hits);
    struct PickerEntry {
        explicit PickerEntry(Picker picker);
    };
    static List<UIHit> InScene(Vector2 screenPoint);
};
