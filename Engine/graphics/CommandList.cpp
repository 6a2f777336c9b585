/*
 * Records drawing steps as functions and plays them back in order, and keeps the list of passes
 * that cameras run at certain events. The steps of a CommandList share one state per game, the
 * target and camera of the moment, which SetTarget and SetCamera change for those that follow. Run
 * sets up that state, plays the steps and puts back the bound frame buffer and viewport. The free
 * Blit does its own saving and leaves the shared state alone.
 */
#include "graphics/CommandList.h"
#include "graphics/GraphicsDevice.h"
#include "graphics/SceneDrawing.h"
#include "graphics/Screen.h"

namespace {
struct Pass {
    PassEvent event;
    void (*draw)(Camera&);
};
std::vector<Pass>& Passes() {
    // Passes are registered by static objects in other places, whose order of creation is not
    // fixed; a static inside the function exists as soon as the first one asks.
    static std::vector<Pass> passes;
    return passes;
}
}

RenderPass::RenderPass(PassEvent event, void (*draw)(Camera& camera)) {
    auto& all = Passes();
    // The list stays sorted by event, and passes of the same event run in the order in which they
    // were registered.
    all.insert(
        std::upper_bound(all.begin(), all.end(), event, [](PassEvent value, const Pass& other) { return value < other.event; }),
        {event, draw});
}
bool HasPasses(int from, int below) {
    // The lower bound belongs to the range and the upper one does not: 300 to 550 finds
    // AfterGround but not AfterScene.
    return std::any_of(
        Passes().begin(), Passes().end(), [&](auto& pass) { return int(pass.event) >= from && int(pass.event) < below; });
}
void RunPasses(Camera& camera, int from, int below) {
    for (auto& pass : Passes())
        if (int(pass.event) >= from && int(pass.event) < below) Guard([&] { pass.draw(camera); });
}

// ---- steps of one's own

/// Where the steps draw just now.
struct CommandState {
    Ref<RenderTarget> target;
    Ref<Camera> camera;
    // Without a camera, places are taken as they are, from -1 to 1 across the target.
    Matrix4 Matrix() const { return camera ? camera->Projection() * camera->View() : Matrix4(1); }
    // Covers the whole target; the viewport of a camera plays no part here.
    void Bind() const {
        const auto into = target ? target : Screen::Target();
        glBindFramebuffer(GL_FRAMEBUFFER, into ? into->Frame() : 0);
        glViewport(0, 0, into ? into->Width() : Screen::Width(), into ? into->Height() : Screen::Height());
    }
};
static PerGame<CommandState> current;

void CommandList::SetTarget(const Ref<RenderTarget>& target) {
    // Nothing is bound yet: this only notes the target, and each drawing step binds it for itself.
    steps.push_back([target] { current.Get().target = target; });
}
void CommandList::SetCamera(const Ref<Camera>& camera) {
    steps.push_back([camera] { current.Get().camera = camera; });
}
void CommandList::Clear(Color color, bool alsoDepth) {
    steps.push_back([color, alsoDepth] {
        current.Get().Bind();
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        glClear(GL_COLOR_BUFFER_BIT | (alsoDepth ? GL_DEPTH_BUFFER_BIT : 0));
    });
}
void CommandList::SetGlobalFloat(PropertyName name, float value) {
    // The value stays set after Run, which puts back only the frame buffer and viewport.
    steps.push_back([=] { Material::Globals().SetFloat(name, value); });
}
void CommandList::SetGlobalColor(PropertyName name, Color value) {
    steps.push_back([=] { Material::Globals().SetColor(name, value); });
}
void CommandList::SetGlobalTexture(PropertyName name, const Ref<Texture>& value) {
    steps.push_back([=] { Material::Globals().SetTexture(name, value); });
}

void CommandList::DrawMesh(const Ref<Mesh>& mesh, const Matrix4& matrix, const Ref<Material>& material, int subMesh) {
    // The matrix is copied now, but the mesh is read when the step runs, so it must not be null
    // and shows its shape of that time.
    steps.push_back([=] {
        Brush brush = BrushFor(material.pointer, nullptr);
        brush.matrix = matrix;
        brush.material = material;
        DrawList list;
        AddMesh(list, brush, *mesh, subMesh, material);
        current.Get().Bind();
        list.Draw(current.Get().Matrix());
    });
}
void CommandList::DrawRenderer(const Ref<Renderer>& renderer, const Ref<Material>& material) {
    steps.push_back([=] {
        DrawList list = renderer->Drawn();
        if (material && material->GetShader() && !material->GetShader()->code.empty()) {
            // A list of plain quads has no runs, and so nothing that could carry the material; one
            // run from the start takes them all.
            if (list.runs.empty()) list.runs.push_back({});
            for (auto& run : list.runs) run.material = material;
        }
        current.Get().Bind();
        list.Draw(current.Get().Matrix());
    });
}
void CommandList::Draw(const DrawList& list, const Matrix4& matrix) {
    // The list is copied here, so the caller may clear or refill its own before Run.
    steps.push_back([=] {
        current.Get().Bind();
        list.Draw(matrix);
    });
}
void CommandList::Blit(const Ref<Texture>& source, const Ref<RenderTarget>& target, const Ref<Material>& material) {
    // The colons pick the free function; the method of the same name would only write down another
    // step.
    steps.push_back([=] { ::Blit(source, target, material); });
}

void CommandList::Run() {
    GraphicsDevice::Get();
    int before = 0, view[4] = {};
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGetIntegerv(GL_VIEWPORT, view);
    current = CommandState{RenderTarget::Active(), nullptr};
    // A copy is played, so a step that adds to this list or forgets it does not upset the loop.
    for (auto& step : std::vector(steps)) Guard(step);
    // Lets go of the target and camera that the last steps had set.
    current = CommandState{};
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(before));
    glViewport(view[0], view[1], view[2], view[3]);
}

void Blit(const Ref<Texture>& source, const Ref<RenderTarget>& target, const Ref<Material>& material) {
    GraphicsDevice::Get();
    int before = 0, view[4] = {};
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGetIntegerv(GL_VIEWPORT, view);
    CommandState{target, nullptr}.Bind();
    Brush brush = BrushFor(material.pointer, nullptr);
    brush.lit = 0;    // what is baked keeps its colours
    brush.material = material;
    DrawList list;
    // From -1 with a size of 2, and without a matrix, the quad fills the whole target. With
    // neither a source nor a main texture, a white one lets the material make the picture alone.
    if (source) list.Add(brush, source, {-1, -1, 2, 2});
    else if (auto own = material ? material->MainTexture() : nullptr) list.Add(brush, own, {-1, -1, 2, 2});
    else list.Add(brush, Rect{-1, -1, 2, 2});
    glDisable(GL_BLEND);    // a copy replaces what was there, clear parts too
    list.Draw(Matrix4(1));
    glEnable(GL_BLEND);
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(before));
    glViewport(view[0], view[1], view[2], view[3]);
}
