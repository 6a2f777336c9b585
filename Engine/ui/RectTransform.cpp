/*
 * Keeps an object's local position in step with its anchors and converts between rectangle, world
 * and screen. `written` holds the position last set from the anchors: if the object stands
 * elsewhere, it was moved directly and the anchored position is recomputed; otherwise the anchors
 * decide. Setters change a copy of the place and pass it to Change, which settles the object and
 * lets its children follow. Questions about the world settle the ancestors first.
 */
#include "ui/RectTransform.h"
#include "graphics/Camera.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"

DESCRIBE(RectPlace, void, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta);
DESCRIBE(RectTransform, Component, place);

// An object without a rectangle gets one of 100 by 100.
Ref<RectTransform> RectTransform::Of(const Ref<Entity>& entity) {
    if (entity->rect.pointer) return entity->rect;
    auto made = entity->AddComponent<RectTransform>();
    made->place.sizeDelta = Vector2(100);
    return made;
}

void RectTransform::OnAdded() {
    entity->rect = this;
    // Noting the present position keeps the next Settle from taking it for a move made from
    // outside.
    written = Vector2(entity->localPosition);
    place.anchoredPosition = written;
}

void RectTransform::OnCopied(const Component& original) {
    auto& from = static_cast<const RectTransform&>(original);
    written = from.written;
    // Without this, a copy with no content of its own could take a size given by a layout for its
    // natural one.
    natural = from.natural;
    for (int axis = 0; axis < 2; ++axis) laidOut[axis] = from.laidOut[axis];
}

const RectParts& RectTransform::Parts() {
    auto& components = entity->Components();
    // The sorted parts are kept as long as the number of components and the last one are the same.
    // The list is not empty here, as this rectangle is itself in it.
    if (componentCount == components.Count() && lastComponent == components.back().pointer) return parts;
    componentCount = components.Count();
    lastComponent = components.back().pointer;
    parts = {};
    for (auto& component : components) {
        auto* one = component.pointer;
        // These four tests stand apart because one component may fill several roles: a Layout is a
        // source here and also `parts.layout` below. In the chain after them, the last component
        // of a kind wins.
        if (auto* graphic = dynamic_cast<Graphic*>(one)) parts.graphics.push_back(graphic);
        if (auto* source = dynamic_cast<LayoutSource*>(one)) parts.sources.emplace_back(source, one);
        if (auto* filter = dynamic_cast<RaycastFilter*>(one)) parts.filters.emplace_back(filter, one);
        if (auto* effect = dynamic_cast<MeshEffect*>(one)) parts.effects.push_back(effect);
        if (auto* canvas = dynamic_cast<Canvas*>(one)) parts.canvas = canvas;
        else if (auto* group = dynamic_cast<Group*>(one)) parts.group = group;
        else if (auto* mask = dynamic_cast<Mask*>(one)) parts.mask = mask;
        else if (auto* layout = dynamic_cast<Layout*>(one)) parts.layout = layout;
        else if (auto* item = dynamic_cast<LayoutItem*>(one)) parts.item = item;
        else if (auto* fitter = dynamic_cast<Fitter*>(one)) parts.fitter = fitter;
    }
    return parts;
}

// ---- the place in the parent

Ref<RectTransform> RectTransform::ParentRect() const {
    auto parent = entity->Parent();
    return parent.pointer ? parent->rect : nullptr;
}

Vector2 RectTransform::Size() const {
    Vector2 size = place.sizeDelta;
    const Vector2 share = place.anchorMax - place.anchorMin;
    // The parent is asked only when an axis stretches. With anchors from 0 to 1, a parent of 400
    // and sizeDelta -20 the size is 380.
    if (share != Vector2(0))
        if (auto parent = ParentRect(); parent.pointer) size += parent->Size() * share;
    return size;
}

::Rect RectTransform::Rect() const {
    const Vector2 size = Size();
    // Measured from the pivot: 100 by 40 with pivot (0.5, 1) starts at (-50, -40).
    return {-place.pivot.x * size.x, -place.pivot.y * size.y, size.x, size.y};
}

/// Where the anchors meet, as seen from the parent's pivot.
Vector2 RectTransform::Reference() const {
    auto parent = ParentRect();
    if (!parent.pointer) return Vector2(0);
    const ::Rect around = parent->Rect();
    // In a parent 400 wide with pivot 0.5, both anchors at 1 give x = 200; anchors 0 and 1 with
    // the child's pivot at 0.5 give 0.
    return around.Min() + around.Size() * (place.anchorMin + (place.anchorMax - place.anchorMin) * place.pivot);
}

// Const for the sake of readers, yet it updates the place and the object. It relies on the
// parent's size and does not settle the parent.
void RectTransform::Settle() const {
    auto& self = const_cast<RectTransform&>(*this);
    const Vector2 reference = Reference();
    const Vector2 now(entity->localPosition);
    if (now != written) self.place.anchoredPosition = now - reference;    // somebody moved the object itself
    const Vector2 wanted = reference + place.anchoredPosition;
    if (wanted != now) {
        entity->localPosition.x = wanted.x;
        entity->localPosition.y = wanted.y;
    }
    self.written = wanted;
}

void RectTransform::Follow() {
    for (auto& child : entity->Children())
        if (child->rect.pointer) {
            auto& rect = *child->rect;
            const Vector2 before(child->localPosition);
            rect.Settle();
            // A child that neither stretches nor moved has the same size as before, so nothing
            // below it needs to change.
            if (rect.place.anchorMin != rect.place.anchorMax || before != Vector2(child->localPosition)) rect.Follow();
        }
}

void RectTransform::Change(const RectPlace& next) {
    if (next == place) return;
    const Vector2 size = Size();
    const Vector2 pivot = place.pivot;
    place = next;
    // Makes Settle see no outside move; otherwise it would overwrite the new anchored position
    // with the old place of the object.
    written = Vector2(entity->localPosition);    // the anchors decide now
    Settle();
    // Children depend on the size and the pivot of their parent, not on where it stands.
    if (Size() != size || pivot != place.pivot) Follow();
}

void RectTransform::Place(const RectPlace& value) {
    // Takes in an outside move first. Otherwise, setting the old place again would look like no
    // change and leave the object where it was moved.
    Settle();
    Change(value);
}
// The anchored position keeps its value here, so the object moves along with its anchors.
void RectTransform::AnchorMin(Vector2 value) {
    auto next = Place();
    next.anchorMin = value;
    Change(next);
}
void RectTransform::AnchorMax(Vector2 value) {
    auto next = Place();
    next.anchorMax = value;
    Change(next);
}
void RectTransform::Pivot(Vector2 value) {
    auto next = Place();
    next.pivot = value;
    Change(next);
}
void RectTransform::AnchoredPosition(Vector2 value) {
    auto next = Place();
    next.anchoredPosition = value;
    Change(next);
}
void RectTransform::SizeDelta(Vector2 value) {
    auto next = Place();
    next.sizeDelta = value;
    Change(next);
}
void RectTransform::AnchoredPosition3D(Vector3 value) {
    AnchoredPosition(Vector2(value));
    // Anchors work in x and y; depth goes straight to the object.
    entity->localPosition.z = value.z;
}
// Changes sizeDelta by what is missing. Stretched in a parent of 400 with sizeDelta -20, a wish
// for 300 gives -20 + 300 - 380 = -100.
void RectTransform::Size(Vector2 value) { SizeDelta(place.sizeDelta + value - Size()); }

// How far the lower left corner lies from the lower left anchor; OffsetMax is the same for the
// upper right.
Vector2 RectTransform::OffsetMin() const { return AnchoredPosition() - place.sizeDelta * place.pivot; }
Vector2 RectTransform::OffsetMax() const { return AnchoredPosition() + place.sizeDelta * (Vector2(1) - place.pivot); }
void RectTransform::OffsetMin(Vector2 value) {
    auto next = Place();
    const Vector2 moved = value - OffsetMin();
    // The opposite corner stays put: moving this one by 10 with pivot 0.5 takes 10 off the size
    // and shifts the pivot by 5.
    next.sizeDelta -= moved;
    next.anchoredPosition += moved * (Vector2(1) - next.pivot);
    Change(next);
}
void RectTransform::OffsetMax(Vector2 value) {
    auto next = Place();
    const Vector2 moved = value - OffsetMax();
    next.sizeDelta += moved;
    next.anchoredPosition += moved * next.pivot;
    Change(next);
}
void RectTransform::Fill() { Place({.anchorMin = Vector2(0), .anchorMax = Vector2(1), .pivot = place.pivot}); }

// ---- in the world

/// Those above first: a place is only right when theirs is.
static void SettleUp(const RectTransform& rect) {
    if (auto parent = rect.ParentRect(); parent.pointer) SettleUp(*parent);
    rect.Settle();
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    SettleUp(*this);
    const Matrix4 matrix = entity->Matrix();
    const ::Rect rect = Rect();
    auto at = [&](float x, float y) { return Vector3(matrix * Vector4(x, y, 0, 1)); };
    // Lower left, upper left, upper right, lower right.
    return {at(rect.x, rect.y), at(rect.x, rect.y + rect.height), at(rect.x + rect.width, rect.y + rect.height),
        at(rect.x + rect.width, rect.y)};
}

::Rect RectTransform::WorldRect() const {
    const auto corners = WorldCorners();
    // An upright box around the corners, without depth: a square of 100 turned by 45 degrees gives
    // about 141 by 141.
    Vector2 least(corners[0]), most(corners[0]);
    for (auto& corner : corners) {
        least = glm::min(least, Vector2(corner));
        most = glm::max(most, Vector2(corner));
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

/// The camera through which a rectangle is seen; none on an overlay canvas, whatever the caller hands over.
static Ref<Camera> CameraOf(const Ref<RectTransform>& rect, const Ref<Camera>& camera) {
    auto canvas = Canvas::Of(rect->entity);
    if (!canvas) return camera;
    auto root = canvas->Root();
    // On a world canvas the caller's camera comes first, then the canvas's own.
    return root->mode != CanvasMode::World ? nullptr : camera ? camera : root->EventCamera();
}

optional<Vector3> RectTool::ToWorld(const Ref<RectTransform>& rect, Vector2 screenPoint, const Ref<Camera>& camera) {
    SettleUp(*rect);
    const Matrix4 matrix = rect->entity->Matrix();
    const Vector3 origin(matrix[3]), normal = glm::cross(Vector3(matrix[0]), Vector3(matrix[1]));
    // An object scaled to nothing in x or y spans no plane to hit.
    if (glm::length(normal) < 1e-12f) return std::nullopt;
    auto eye = CameraOf(rect, camera);
    // Without a camera, screen and world share x and y, and the ray starts one unit before the
    // object along z.
    const Ray ray = eye ? eye->ScreenRay(screenPoint) : Ray{Vector3(screenPoint, origin.z - 1), {0, 0, 1}};
    auto distance = ray.Meets(origin, glm::normalize(normal));
    if (!distance) return std::nullopt;
    return ray.At(*distance);
}

optional<Vector2> RectTool::ToLocal(const Ref<RectTransform>& rect, Vector2 screenPoint, const Ref<Camera>& camera) {
    auto point = ToWorld(rect, screenPoint, camera);
    if (!point) return std::nullopt;
    return Vector2(rect->entity->ToLocal(*point));
}

// Takes the camera as given and does not ask the canvas, unlike ToWorld.
Vector2 RectTool::ToScreen(Vector3 worldPoint, const Ref<Camera>& camera) {
    return Vector2(camera ? camera->WorldToScreen(worldPoint) : worldPoint);
}

bool RectTool::Contains(const Ref<RectTransform>& rect, Vector2 screenPoint, const Ref<Camera>& camera) {
    auto point = ToLocal(rect, screenPoint, camera);
    // A point that does not meet the plane counts as outside.
    return point && rect->Rect().Contains(*point);
}
