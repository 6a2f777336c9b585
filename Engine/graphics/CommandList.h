#pragma once
#include "graphics/Camera.h"
#include "graphics/Mesh.h"

/// Drawing steps of one's own, written down and run at once, or by all cameras at a point of each picture.
struct CommandList : Object {
    explicit CommandList(const string& name = {}) : name(name) {}
    void SetTarget(const Ref<RenderTarget>& target);    // none: the screen
    void Clear(Color color, bool alsoDepth = true);
    void SetGlobalFloat(PropertyName name, float value);
    void SetGlobalColor(PropertyName name, Color value);
    void SetGlobalTexture(PropertyName name, const Ref<Texture>& value);
    void DrawMesh(const Ref<Mesh>& mesh, const Matrix4& matrix, const Ref<Material>& material, int subMesh = 0);
    void DrawRenderer(const Ref<Renderer>& renderer, const Ref<Material>& material = nullptr);
    void Draw(const DrawList& list, const Matrix4& matrix);    // which turns its places into the target's
    void SetCamera(const Ref<Camera>& camera);                 // for the meshes and renderers that follow
    /// Fills the target with the source, through a material in which it becomes "_MainTex".
    void Blit(const Ref<Texture>& source, const Ref<RenderTarget>& target, const Ref<Material>& material = nullptr);
    void Run();    // now; the active target stays what it was
    void Forget() { steps.clear(); }

    string name;
private:
    std::vector<std::function<void()>> steps;
};

/// Copies a texture into a target, or fills the target with what a material alone gives.
void Blit(const Ref<Texture>& source, const Ref<RenderTarget>& target, const Ref<Material>& material = nullptr);

/// When a pass of one's own runs within a camera's picture.
ENUM(PassEvent, BeforeDrawing = 0, AfterGround = 300, AfterScene = 550, BeforeInterface = 1000);

/// Runs for each camera that draws, in the order of events:
/// static const RenderPass outline(PassEvent::AfterGround, &Outline::Draw);
struct RenderPass {
    RenderPass(PassEvent event, void (*draw)(Camera& camera));
};
