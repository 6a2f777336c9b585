/*
 * Collects the renderers of outlined objects and draws them again after the scene, with shifted
 * copies beneath them as a rim. Each outline picks its own renderers when it is switched on; the
 * shared control joins the lists of those that are active, and Draw, run as a render pass, reads
 * the joined list. An outline's list must therefore be renewed before the control's, as
 * SetOutlineActive does.
 */
#include "scene/VokPostOutline.h"
#include "graphics/CommandList.h"
#include "graphics/Particles.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(VokPostOutline, BaseObject);

static bool ContainsAny(const string& text, const List<string>& words) {
    return words.Any([&](auto& word) { return Contains(text, word); });
}

void VokPostOutline::OnEnable() {
    BaseObject::OnEnable();
    VokPostOutlineControl::Instance()->Add(this);
}
void VokPostOutline::OnDisable() {
    BaseObject::OnDisable();
    VokPostOutlineControl::Instance()->Remove(this);
}
void VokPostOutline::SetOutlineActive(bool isActive) {
    isActiveOutline = isActive;
    // Switching off leaves the outline's own list as it is; the control passes it over because the
    // flag is false.
    if (isActive) UpdateRenderList();
    VokPostOutlineControl::Instance()->UpdateRenderList();
}

bool VokPostOutline::HasRim(const Ref<Renderer>& renderer) const {
    static const List<string> filterRules{"阴影", "光", "投影", "提示", "Tips"};
    if (As<ParticleSystem>(renderer) || renderer->Name().starts_with("_") || ContainsAny(renderer->Name(), filterRules))
        return false;
    if (renderer->sortingLayer == SortingLayer::Flat)
        return false;    // it would hide the footprint, which says whether the place will do
    const string material = renderer->material ? renderer->material->Name() : string();
    return !ContainsAny(material, SceneBuildModule->ShadowFilterRules) &&
           !ContainsAny(material, SceneBuildModule->LightFilterRules);
}
void VokPostOutline::UpdateRenderList() {
    renderers.Clear();
    // A snapshot: a renderer added to the object later gets no rim until this runs again.
    if (isActiveOutline) renderers = FindComponents<Renderer>().Where([this](auto& renderer) { return HasRim(renderer); });
}

void VokPostOutlineControl::Add(const Ref<VokPostOutline>& outline) {
    vokPostOutlines.AddOnce(outline);
    UpdateRenderList();
}
void VokPostOutlineControl::Remove(const Ref<VokPostOutline>& outline) {
    vokPostOutlines.Remove(outline);
    UpdateRenderList();
}
void VokPostOutlineControl::UpdateRenderList() {
    renderers.Clear();
    for (auto& outline : vokPostOutlines)
        if (outline->IsActiveOutline()) renderers.AddRange(outline->GetRenderList());
}
const List<Ref<Renderer>>& VokPostOutlineControl::GetRenderList() {
    if (renderers.IsEmpty()) UpdateRenderList();
    return renderers;
}

// ---- drawing

void VokPostOutlineControl::Draw(Camera& camera) {
    auto control = Instance();
    if (!control->IsActiveOutline()) return;
    DrawList things;
    // The joined list is not renewed when a renderer goes or is switched off, so each one is
    // checked here for each camera.
    for (auto& renderer : control->renderers)
        if (renderer && renderer->IsActiveAndEnabled() && camera.Sees(renderer->entity->layer)) things.Append(renderer->Drawn());
    if (things.IsEmpty()) return;

    // White copies on all sides, fainter further out, then the thing itself
    constexpr float Width = 5, DesignHeight = 1080;
    // The offsets turn with the camera, so the rim spreads across the picture even when the camera
    // is tilted.
    const Matrix4 turn = TurnOf(camera.entity->Rotation());
    // World height in view. An orthographicSize of 5.4 gives 10.8, so a unit is 0.01 and the outer
    // ring lies 0.05 away. In perspective the distance to the first corner serves for all things.
    const float seenHeight = camera.isOrthographic
                                 ? 2 * camera.orthographicSize
                                 : 2 * std::tan(glm::radians(camera.fieldOfView / 2)) *
                                       glm::distance(camera.entity->Position(), things.quads[0].corners[0].position);
    const float unit = seenHeight / DesignHeight;
    DrawList rims;
    // Eight copies for each width, 45 degrees apart; with the things themselves the list is drawn
    // 17 times.
    for (float width : {Width, Width * 0.6f}) {
        for (int step = 0; step < 8; ++step) {
            const float angle = float(step) * glm::radians(45.0f);
            const Vector3 aside(turn * Vector4(std::cos(angle) * width * unit, std::sin(angle) * width * unit, 0, 0));
            DrawList copy = things;
            for (auto& quad : copy.quads) {
                for (auto& corner : quad.corners) {
                    corner.position += aside;
                    corner.flash = 255;
                    // Whole-number division: an alpha of 255 becomes 51, and one below 5 becomes
                    // 0. The inner ring keeps its alpha.
                    if (width == Width) corner.color.a = (unsigned char)(corner.color.a / 5);
                }
            }
            rims.Append(copy);
        }
    }
    rims.Append(things);
    rims.Draw(camera.Projection() * camera.View());
}
static const RenderPass outlines(PassEvent::AfterScene, &VokPostOutlineControl::Draw);
