/*
 * Keeps the enabled cameras of a game in one shared list, turns places into screen points and
 * back, and draws the scene through a camera. View and Projection are the base: WorldToViewport
 * multiplies by both, and ScreenRay goes the other way from the same settings. Render binds the
 * camera's target and hands over to Draw, which sets the area, clears it and lets SceneDrawing do
 * the rest.
 */
#include "graphics/Camera.h"
#include "graphics/GraphicsDevice.h"
#include "graphics/SceneDrawing.h"
#include "graphics/Screen.h"

DESCRIBE(Camera, Component, (nearPlane), (farPlane), (fieldOfView), (isOrthographic), (orthographicSize), (aspect), (viewport),
    (clear), (background), (mask), (depth));

// The result counts in lengths of the direction, so it is a distance only for a direction of
// length one. From z -10 along +z to a plane through 0 with normal +z: speed 1, distance 10. A
// speed near zero means the ray runs beside the plane, and dividing by it would give a huge or
// endless number.
optional<float> Ray::Meets(Vector3 point, Vector3 normal) const {
    const float speed = glm::dot(direction, normal);
    if (std::abs(speed) < 1e-6f) return std::nullopt;
    const float distance = glm::dot(point - origin, normal) / speed;
    return distance >= 0 ? optional(distance) : std::nullopt;
}

static PerGame<List<Ref<Camera>>> cameras;

void Camera::OnEnable() { cameras.Get().AddOnce(this); }
void Camera::OnDisable() { cameras.Get().Remove(this); }

const List<Ref<Camera>>& Camera::All() {
    auto& all = cameras.Get();
    // A depth may be changed at any time, so the order is checked on each call and sorted only
    // when it is broken.
    if (!std::is_sorted(all.begin(), all.end(), [](auto& a, auto& b) { return a->depth < b->depth; }))
        all.SortCompare([](auto& a, auto& b) { return a->depth - b->depth; });
    return all;
}
Ref<Camera> Camera::Main() {
    // All sorts by depth, so of two cameras with this tag the lower one is found.
    for (auto& camera : All())
        if (camera->entity->tag == "MainCamera") return camera;
    return nullptr;
}

void Camera::CopyFrom(const Camera& other) {
    nearPlane = other.nearPlane, farPlane = other.farPlane, fieldOfView = other.fieldOfView;
    isOrthographic = other.isOrthographic, orthographicSize = other.orthographicSize, aspect = other.aspect;
    viewport = other.viewport, clear = other.clear, background = other.background, mask = other.mask, depth = other.depth,
    target = other.target;
    entity->Position(other.entity->Position());
    entity->Rotation(other.entity->Rotation());
}

// ---- geometry

Vector2 Camera::PixelSize() const { return target ? Vector2(float(target->Width()), float(target->Height())) : Screen::Size(); }
// A set aspect wins. Otherwise the viewport counts too: the left half of 1920 x 1080 gives 960 /
// 1080, about 0.89.
float Camera::Aspect() const {
    if (aspect > 0) return aspect;
    const Vector2 size = PixelSize() * viewport.Size();
    return size.x / std::max(size.y, 1.0f);
}

// The matrix is built from turn and place alone, so a scale of the object never distorts the
// picture. The shake is added along the axes of the world, not those of the camera.
Matrix4 Camera::View() const {
    Matrix4 place = TurnOf(entity->Rotation());
    place[3] = Vector4(entity->Position() + shake, 1);
    return glm::inverse(place);
}
Matrix4 Camera::Projection() const {
    // Half the height is given, so a size of 5 with an aspect of 2 shows 10 units by 20. Both
    // projections give depths from -1 to 1, as OpenGL expects by default.
    if (isOrthographic) {
        const float high = orthographicSize, wide = high * Aspect();
        return glm::orthoLH_NO(-wide, wide, -high, high, nearPlane, farPlane);
    }
    return glm::perspectiveLH_NO(glm::radians(std::clamp(fieldOfView, 1.0f, 179.0f)), Aspect(), std::max(nearPlane, 0.01f),
        std::max(farPlane, nearPlane + 1));
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
    const Vector4 seen = View() * Vector4(point, 1), clip = Projection() * seen;
    // In perspective a point behind the camera has a negative w, which mirrors x and y; callers
    // can tell by z, which is the distance from the view and not the depth of the projection.
    const float w = clip.w == 0 ? 1e-6f : clip.w;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, seen.z};
}
Vector3 Camera::WorldToScreen(Vector3 point) const {
    const Vector3 share = WorldToViewport(point);
    // With a viewport from 0.5 and 0.5 wide on 1920 pixels, its middle is (0.5 + 0.5 * 0.5) * 1920
    // = 1440.
    const Vector2 pixels = (viewport.Min() + Vector2(share) * viewport.Size()) * PixelSize();
    return {pixels, share.z};
}
Ray Camera::ScreenRay(Vector2 point) const {
    // Undoes WorldToScreen as far as the share of the viewport, then stretches it from 0..1 to
    // -1..1, so that the middle is 0.
    const Vector2 share = (point / PixelSize() - viewport.Min()) / viewport.Size() * 2.0f - 1.0f;
    const Matrix4 place = glm::inverse(View());
    const float high = isOrthographic ? orthographicSize : std::tan(glm::radians(fieldOfView) / 2);
    const Vector2 aside{share.x * high * Aspect(), share.y * high};
    // Orthographic rays start side by side and run parallel. In perspective they all start at the
    // camera and pass through a plane one unit before it; the 0 as last number keeps the camera's
    // place out of the direction.
    if (isOrthographic) return {Vector3(place * Vector4(aside, 0, 1)), glm::normalize(Vector3(place[2]))};
    return {Vector3(place[3]), glm::normalize(Vector3(place * Vector4(aside, 1, 0)))};
}
Vector3 Camera::ScreenToWorld(Vector3 point) const {
    const Ray ray = ScreenRay(Vector2(point));
    const Vector3 forward = glm::normalize(Vector3(glm::inverse(View())[2]));
    // The wanted z is measured straight ahead, so a slanting ray must go further: at 60 degrees
    // from forward the product is 0.5, and a z of 10 takes 20 along the ray.
    return ray.At(point.z / std::max(1e-6f, glm::dot(ray.direction, forward)));
}

// ---- drawing

void Camera::Draw(const Ref<RenderTarget>& into) {
    const Vector2 size = into ? Vector2(float(into->Width()), float(into->Height())) : Screen::Size();
    const Rect area{viewport.x * size.x, viewport.y * size.y, viewport.width * size.x, viewport.height * size.y};
    const int x = int(std::lround(area.x)), y = int(std::lround(area.y)), wide = std::max(1, int(std::lround(area.width))),
              high = std::max(1, int(std::lround(area.height)));
    glViewport(x, y, wide, high);
    if (clear == CameraClear::Color) {
        const Color sky = background * SceneLight::Get();
        // glClear pays no heed to the viewport; without the scissor it would wipe the areas of
        // other cameras in the same target.
        glEnable(GL_SCISSOR_TEST);
        glScissor(x, y, wide, high);
        // The colour is multiplied by its alpha, as CommandList::Clear does too.
        glClearColor(sky.r * background.a, sky.g * background.a, sky.b * background.a, background.a);
        glClear(GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    }
    SceneDrawing::Get().Draw(*this, size);
}

void Camera::Render() {
    GraphicsDevice::Get();
    // Repeats while Update asks for it, but finishes at most three times, so an update that is
    // never content cannot hang the call. Update runs once more after each Finish.
    for (int round = 0; SceneDrawing::Get().Update() && round < 3; ++round) Sprite::Finish();
    int before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    const Ref<RenderTarget> into = target ? target : Screen::Target();
    glBindFramebuffer(GL_FRAMEBUFFER, into ? into->Frame() : 0);
    Draw(into);
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(before));
}
