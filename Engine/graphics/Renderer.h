#pragma once
#include "graphics/DrawList.h"

struct Camera;

/// What is drawn first. Within a layer the sorting order decides, then what stands further south comes later.
/// Things that lie on the ground come before all that stands: those without a layer of their own as marks.
ENUM(SortingLayer, Sea, Ground, Flat, Shadow, Pool, Mark, FloorLayer, MiddleLayer, Default, FishingWater, FishUnit, UI);

/// A box in the world.
struct Bounds {
    Vector3 min{0}, max{0};
    Vector3 Center() const { return (min + max) * 0.5f; }
    Vector3 Size() const { return max - min; }
    void Include(Vector3 point) {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
};

/// Something that the scene's cameras see. Fields may be changed at any time; the next picture shows it.
/// Its own classes say what they look like in Draw, in their object's units: it runs when they changed or moved, not each frame.
struct Renderer : Component {
    void OnEnable() override;
    void OnDisable() override;

    /// Puts its pictures into an empty list. The brush has the object's place, the light and the values of the material.
    virtual void Draw(DrawList& list, const Brush& brush) = 0;
    /// Says that Draw would give something else now. For classes whose fields decide, HasChanged compares them.
    void Redraw() { needsDraw = true; }
    virtual bool HasChanged() { return false; }
    /// It lies in its object's x-y plane: with that on the ground it comes before what stands.
    virtual bool HasFace() const { return true; }

    Ref<Material> material;    // shared; none: a plain lit picture
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;

    /// Its own copy of the material, made on the first call.
    Ref<Material> OwnMaterial();
    void OwnMaterial(const Ref<Material>& value);
    virtual List<Ref<Material>> OwnMaterials() { return {OwnMaterial()}; }
    virtual List<Ref<Material>> Materials() { return {material}; }

    /// Replaces all values that it alone has; none clears them.
    void SetBlock(const Ref<PropertyBlock>& block);
    void GetBlock(const Ref<PropertyBlock>& into) const;    // a copy of them
    bool HasBlock() const { return bool(block); }

    Bounds WorldBounds();
    bool IsVisible();    // a camera sees it

    /// For a drawing of one's own: what it would draw now, in the world. Until somebody asks again.
    const DrawList& Drawn();

    /// Below a rectangle it belongs to the interface: its canvas draws it, flat, and a unit is one of the canvas.
    bool IsInInterface() const { return isInInterface; }

protected:
    friend struct SceneDrawing;
    friend struct RendererGraphic;
    Ref<PropertyBlock> block;
    bool needsDraw = true;
    bool hasOwnMaterial = false, isInInterface = false;
    int entry = -1;    // in the drawing's list
};

/// A picture in the scene.
struct SpriteRenderer : Renderer {
    Ref<Sprite> sprite;
    Color color;
    float alpha = 1;    // times the colour's
    Vector2 size{0};    // 0 0: its own. Else stretched, sliced if it has borders
    bool flipX = false, flipY = false;

    void Draw(DrawList& list, const Brush& brush) override;
    bool HasChanged() override;
private:
    struct Look {
        const void* sprite = nullptr;
        Color color;
        float alpha = 1;
        Vector2 size{0};
        bool flipX = false, flipY = false;
        bool operator==(const Look&) const = default;
    };
    Look shown;
};

/// Sorts all that is below it as one thing, by its own place, layer and order.
struct SortingGroup : Component {
    void OnEnable() override;
    void OnDisable() override;
    static int Count();
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;
};
