/*
 * Decides who draws a renderer and answers questions about its look. On enabling, a renderer below
 * a rectangle gets a RendererGraphic, through which its canvas draws it; otherwise it enters
 * SceneDrawing. Drawn runs the class's own Draw on demand with a brush from BrushFor, and
 * WorldBounds and then IsVisible build on its quads. Sorting groups keep a count and make
 * SceneDrawing forget its order when they come or go.
 */
#include "graphics/Renderer.h"
#include "graphics/SceneDrawing.h"
#include "ui/Graphic.h"

DESCRIBE(Renderer, Component, (material), (sortingLayer), (sortingOrder));
DESCRIBE(SpriteRenderer, Renderer, (sprite), (color), (alpha), (size), (flipX), (flipY));
DESCRIBE(SortingGroup, Component, (sortingLayer), (sortingOrder));

/// Shows a renderer that sits in a window. Its canvas draws it like a picture.
struct RendererGraphic : Graphic {
    RendererGraphic() { raycast = false; }
    bool HasChanged() override {
        // Also compares whether it was shown, so that turning the renderer on or off repaints the
        // canvas.
        return renderer && (renderer->needsDraw || renderer->HasChanged() || isShown != renderer->IsActiveAndEnabled());
    }
    void Draw(DrawList& list, const Brush& brush) override {
        isShown = renderer && renderer->IsActiveAndEnabled();
        if (!isShown) return;
        renderer->needsDraw = false;
        // Colour and values start from the renderer's material and block; place, clip and pixels
        // come from the canvas, whose colour is multiplied in. The scene's light is left out with
        // lit at 0.
        Brush own = BrushFor(renderer->material.pointer, renderer->block.pointer);
        own.matrix = brush.matrix;
        own.clip = brush.clip;
        own.pixels = brush.pixels;
        own.color = own.color * brush.color;
        own.lit = 0;
        own.material = renderer->material;
        renderer->Draw(list, own);
    }
    Ref<Renderer> renderer;
    bool isShown = false;
};
DESCRIBE(RendererGraphic, Graphic, (renderer));

void Renderer::OnEnable() {
    isInInterface = false;
    for (Ref<Entity> above = entity; above && !isInInterface; above = above->Parent()) isInInterface = bool(above->rect);
    if (!isInInterface) return SceneDrawing::Get().Enter(*this);
    // A graphic left from an earlier enabling is used again, since OnDisable does not remove it.
    auto shown = entity->GetComponents<RendererGraphic>().Find([this](auto& graphic) { return graphic->renderer == this; });
    if (!shown) shown = entity->AddComponent<RendererGraphic>();
    shown->renderer = this;
}
void Renderer::OnDisable() { SceneDrawing::Get().Leave(*this); }

Ref<Material> Renderer::OwnMaterial() {
    if (!hasOwnMaterial) {
        material = material ? New<Material>(*material) : New<Material>();
        hasOwnMaterial = true;
    }
    return material;
}
void Renderer::OwnMaterial(const Ref<Material>& value) {
    material = value;
    hasOwnMaterial = true;
}

void Renderer::SetBlock(const Ref<PropertyBlock>& values) {
    // Keeps a copy: what the caller later writes into values has no effect until SetBlock is
    // called again.
    block = values ? New<PropertyBlock>(*values) : nullptr;
    needsDraw = true;
}
void Renderer::GetBlock(const Ref<PropertyBlock>& into) const {
    into->Clear();
    if (block)
        for (auto& [id, value] : block->values) into->Set(id, value);
}

const DrawList& Renderer::Drawn() {
    // One list serves all renderers of the game, so the next call of Drawn, also through
    // WorldBounds or IsVisible, overwrites the result.
    static PerGame<DrawList> alone;
    alone.Get().Clear();
    Brush brush = BrushFor(material.pointer, block.pointer);
    brush.matrix = entity->Matrix();
    brush.material = material;
    Draw(alone.Get(), brush);
    return alone.Get();
}

Bounds Renderer::WorldBounds() {
    auto& quads = Drawn().quads;
    Bounds bounds;
    if (quads.empty()) {
        bounds.min = bounds.max = entity->Position();
        return bounds;
    }
    bounds.min = bounds.max = quads[0].corners[0].position;
    for (auto& quad : quads)
        for (auto& corner : quad.corners) bounds.Include(corner.position);
    return bounds;
}

bool Renderer::IsVisible() {
    if (!IsActiveAndEnabled()) return false;
    const Bounds bounds = WorldBounds();
    for (auto& camera : Camera::All()) {
        if (!camera->Sees(entity->layer)) continue;
        Vector2 least(2), most(-1);
        bool isBefore = false;
        // Bits 0, 1 and 2 choose max over min for x, y and z: corner 5 is max x, min y, max z.
        for (int corner = 0; corner < 8; ++corner) {
            const Vector3 point = camera->WorldToViewport({corner & 1 ? bounds.max.x : bounds.min.x,
                corner & 2 ? bounds.max.y : bounds.min.y, corner & 4 ? bounds.max.z : bounds.min.z});
            if (point.z <= 0) continue;
            isBefore = true;
            least = glm::min(least, Vector2(point));
            most = glm::max(most, Vector2(point));
        }
        if (isBefore && least.x < 1 && least.y < 1 && most.x > 0 && most.y > 0) return true;
    }
    return false;
}

// ---- sprites

bool SpriteRenderer::HasChanged() { return shown != Look{sprite.pointer, color, alpha, size, flipX, flipY}; }

void SpriteRenderer::Draw(DrawList& list, const Brush& brush) {
    // Noted before the early return, so that a missing sprite does not count as a change again and
    // again.
    shown = {sprite.pointer, color, alpha, size, flipX, flipY};
    if (!sprite) return;
    Brush own = brush;
    own.color = brush.color * color;
    own.color.a *= alpha;
    const float unit = 1 / sprite->pixelsPerUnit;
    own.pixels = Sprite::SceneScale() * sprite->pixelsPerUnit;
    // A sprite 200 pixels wide at 100 pixels per unit is 2 units wide; with pivot 0.5 it spans -1
    // to 1.
    const Vector2 extent = size == Vector2(0) ? sprite->size * unit : size;
    // The origin is the pivot, so flipping mirrors about it.
    if (flipX || flipY) own.matrix = glm::scale(own.matrix, {flipX ? -1 : 1, flipY ? -1 : 1, 1});
    list.Add(
        own, sprite, {-sprite->pivot.x * extent.x, -sprite->pivot.y * extent.y, extent.x, extent.y}, unit, size != Vector2(0));
}

// ---- sorting groups

static PerGame<int> groups;
void SortingGroup::OnEnable() {
    ++groups.Get();
    SceneDrawing::Get().ForgetOrder();
}
void SortingGroup::OnDisable() {
    --groups.Get();
    SceneDrawing::Get().ForgetOrder();
}
int SortingGroup::Count() { return groups.Get(); }
