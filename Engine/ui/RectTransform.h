#pragma once
#include "core/Core.h"

struct Camera;
struct Canvas;
struct Fitter;
struct Graphic;
struct Group;
struct Layout;
struct LayoutItem;
struct LayoutSource;
struct Mask;
struct MeshEffect;
struct RaycastFilter;

/// What the interface has to know of an object in each frame.
struct RectParts {
    std::vector<Graphic*> graphics;
    std::vector<std::pair<LayoutSource*, Component*>> sources;
    std::vector<MeshEffect*> effects;
    std::vector<std::pair<RaycastFilter*, Component*>> filters;
    Canvas* canvas = nullptr;
    Group* group = nullptr;
    Mask* mask = nullptr;
    Layout* layout = nullptr;
    LayoutItem* item = nullptr;
    Fitter* fitter = nullptr;
};

/// Where a rectangle hangs in its parent's: anchors and pivot are shares of a size, 0,0 is the lower left corner.
struct RectPlace {
    Vector2 anchorMin{0.5f}, anchorMax{0.5f};
    Vector2 pivot{0.5f};
    Vector2 anchoredPosition{0};    // of the pivot, from the anchors
    Vector2 sizeDelta{0};           // size = parent's size x (anchorMax - anchorMin) + sizeDelta
    bool operator==(const RectPlace&) const = default;
};

/// The rectangle of an interface object. All values are live: what is set shows in what is read next.
struct RectTransform : Component {
    /// The object's rectangle; it gets one if it has none.
    static Ref<RectTransform> Of(const Ref<Entity>& entity);
    void OnAdded() override;
    void OnCopied(const Component& original) override;
    void Awake() override { Settle(); }    // before the object's other components see where it is
    void OnEnable() override { Settle(); }

    const RectPlace& Place() const {
        Settle();
        return place;
    }
    void Place(const RectPlace& value);
    Vector2 AnchorMin() const { return place.anchorMin; }
    void AnchorMin(Vector2 value);
    Vector2 AnchorMax() const { return place.anchorMax; }
    void AnchorMax(Vector2 value);
    Vector2 Pivot() const { return place.pivot; }
    void Pivot(Vector2 value);
    Vector2 AnchoredPosition() const { return Place().anchoredPosition; }
    void AnchoredPosition(Vector2 value);
    Vector3 AnchoredPosition3D() const { return {AnchoredPosition(), entity->localPosition.z}; }
    void AnchoredPosition3D(Vector3 value);
    Vector2 SizeDelta() const { return place.sizeDelta; }
    void SizeDelta(Vector2 value);
    Vector2 OffsetMin() const;    // own lower left corner from the lower left anchor
    void OffsetMin(Vector2 value);
    Vector2 OffsetMax() const;
    void OffsetMax(Vector2 value);

    Vector2 Size() const;
    void Size(Vector2 value);    // whatever the anchors
    ::Rect Rect() const;         // from the pivot
    /// Lower left, upper left, upper right, lower right; in the world, which on an overlay canvas are pixels of the screen.
    std::array<Vector3, 4> WorldCorners() const;
    ::Rect WorldRect() const;    // around those corners
    void Fill();                 // all of the parent

    Ref<RectTransform> ParentRect() const;

    /// Brings the object's own localPosition and the anchored one together: the one that was changed last counts.
    void Settle() const;

    RectPlace place;    // for templates and copies; code uses the functions above
    // How a control shows its state, whatever moves, scales or colours it
    float press = 1;         // a pressed one looks smaller
    float pale = 1;          // its alpha and that of all below
    bool isSpent = false;    // texts below are greyish

    const RectParts& Parts();

private:
    friend struct LayoutPass;
    friend struct CanvasPainter;
    Vector2 Reference() const;
    void Change(const RectPlace& next);
    void Follow();         // children hang in the corners of this one
    Vector2 written{0};    // the localPosition that came from the anchors

    RectParts parts;
    const void* lastComponent = nullptr;
    int componentCount = -1;

    /// What the layout around it last decided: it writes only what is new, so that tweens may move the object meanwhile.
    struct LaidOut {
        float position = -1e30f, size = -1e30f;
    };
    LaidOut laidOut[2];
    const void* laidOutBy = nullptr;
    int laidOutRun = 0;
    Vector2 natural{-1};    // its size before any layout
    struct Wished {
        int pass = 0;
        float minimum = 0, preferred = 0, flexible = 0;
        bool isFixed = false;
        float lean = 0.5f;
    };
    Wished wished[2];
};

/// From points on the screen to places on a rectangle. On an overlay canvas the camera does not matter.
struct RectTool {
    static optional<Vector2> ToLocal(const Ref<RectTransform>& rect, Vector2 screenPoint, const Ref<Camera>& camera = nullptr);
    static optional<Vector3> ToWorld(const Ref<RectTransform>& rect, Vector2 screenPoint, const Ref<Camera>& camera = nullptr);
    static Vector2 ToScreen(Vector3 worldPoint, const Ref<Camera>& camera = nullptr);    // without a camera: as it is
    static bool Contains(const Ref<RectTransform>& rect, Vector2 screenPoint, const Ref<Camera>& camera = nullptr);
};
