#pragma once
#include "graphics/DrawList.h"
#include "ui/Layout.h"

struct Canvas;

/// Something drawn in a rectangle. Its fields may be changed at any time; the next picture shows it.
/// Its own classes say what they look like in Draw, in the units of the rectangle, from its pivot.
/// That runs when they changed or moved, not each frame.
struct Graphic : Component {
    void Awake() override;
    virtual void Draw(DrawList& list, const Brush& brush) {}
    /// Says that Draw would give something else now. For classes whose fields decide, HasChanged compares them.
    void SetDirty() { isDirty = true; }
    virtual bool HasChanged() { return false; }

    Ref<Canvas> CanvasOf() const;
    Ref<RectTransform> Rectangle() const { return RectTransform::Of(entity); }
    Rect LocalRect() const { return Rectangle()->Rect(); }

    Color color;
    Ref<Material> material;    // none: the usual one
    bool raycast = true;       // catches pointers, even where it draws nothing
    bool maskable = true;

private:
    friend struct CanvasPainter;
    struct Finished;
    std::shared_ptr<Finished> finished;    // what was drawn last
    bool isDirty = true;
};

/// Changes the corners of the graphic on its object, after they were computed: in the units of the rectangle, from its pivot.
struct MeshEffect : Component {
    virtual void Change(std::vector<Quad>& quads) = 0;
    void SetDirty();    // when its values have changed
    void OnEnable() override { SetDirty(); }
    void OnDisable() override { SetDirty(); }
};

/// A copy of the graphic behind it on each side.
struct Outline : MeshEffect {
    void Change(std::vector<Quad>& quads) override;
    Color color{0, 0, 0, 0.5f};
    Vector2 distance{1, -1};
};

ENUM(ImageKind, Simple = 0, Sliced = 1, Filled = 3);
ENUM(FillMethod, Horizontal = 0, Vertical = 1, Radial = 2);

/// A picture. One with borders keeps its corners and stretches between them; a fill below 1 cuts it off.
struct Image : Graphic, LayoutSource {
    void Draw(DrawList& list, const Brush& brush) override;
    bool HasChanged() override;
    LayoutWish Wish(int axis) override;    // a plain picture has a size of its own
    size_t LayoutKey() const override { return size_t(sprite.pointer); }
    Vector2 NativeSize() const;    // in design units
    void SetNativeSize();
    void Fill(float share) { fill = Clamp01(share); }

    Ref<Sprite> sprite;                    // none: a plain area
    float fill = 1;                        // 0 to 1
    ImageKind kind = ImageKind::Simple;    // what has borders is sliced in any case
    FillMethod fillMethod = FillMethod::Horizontal;
    bool fillFromEnd = false;    // from the right, from the top; radial: counter-clockwise
    bool keepsAspect = false;
    float pixelsPerUnit = 1;    // 2 makes borders half as wide

    Ref<Sprite> instead;    // a control's picture for its state; it wins over the other
private:
    struct Look {
        const void* sprite = nullptr;
        float fill = 1;
        ImageKind kind{};
        FillMethod method{};
        bool fromEnd = false, keepsAspect = false;
        float pixelsPerUnit = 1;
        bool operator==(const Look&) const = default;
    };
    Look drawn;
};

/// A texture as it is, or a part of it: camera views, films, downloaded pictures.
struct RawImage : Graphic {
    void Draw(DrawList& list, const Brush& brush) override;
    bool HasChanged() override;
    void SetNativeSize();

    Ref<Texture> texture;
    Rect uv{0, 0, 1, 1};
private:
    const void* drawnTexture = nullptr;
    Rect drawnUv;
};
