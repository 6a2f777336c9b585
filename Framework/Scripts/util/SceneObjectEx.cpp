/*
 * Small helpers for scene objects, vectors and colours, most of them without state. RendererEvent
 * is the exception: it remembers whether its renderer was seen and raises an event when that
 * changes.
 */
#include "util/SceneObjectEx.h"
#include "ui/BasicControls.h"
#include "graphics/Renderer.h"
#include "util/TransformEx.h"
#include "util/VectorEx.h"

DESCRIBE(RendererEvent, BaseObject, (On_BecameVisible), (On_BecameInvisible));

void ImageEx::SetSprite(const Ref<Image>& image, const Ref<Sprite>& sprite) {
    image->sprite = sprite;
    image->Enabled(bool(sprite));
}
void RendererEvent::LateUpdate() {
    auto renderer = GetComponent<Renderer>();
    const bool isSeen = renderer && renderer->IsVisible();
    // The exchange stores the new state and yields the old one, so an event comes only on a
    // change: unseen, seen, seen, unseen raises one of each. A missing renderer counts as unseen.
    if (std::exchange(isVisible, isSeen) != isSeen) (isSeen ? On_BecameVisible : On_BecameInvisible)();
}
void RendererEvent::OnDisable() {    // whoever comes back is seen anew
    BaseObject::OnDisable();
    if (std::exchange(isVisible, false)) On_BecameInvisible();
}

string TransformEx::DebugTransform(const Ref<Entity>& object) {
    string path;
    for (auto place = object; place; place = place->Parent()) {
        path = place->name + "/" + path;
        // A nameless object ends the walk but still adds its slash: above a and b it gives
        // "/a/b/".
        if (place->name.empty()) break;
    }
    return path;
}
void TransformEx::ResetAll(const Ref<Entity>& object) {
    object->localPosition = Vector3(0);
    ResetRotateScale(object);
}
void TransformEx::ResetRotateScale(const Ref<Entity>& object) {
    object->localRotation = Vector3(0);
    object->localScale = Vector3(1);
}
void TransformEx::ClearChildren(const Ref<Entity>& parent) {
    // Loops over a copy, because SetParent takes the child out of the parent's own list.
    for (auto& child : List(parent->Children())) {
        child->SetParent(nullptr);
        child->Destroy();
    }
}
void TransformEx::SetLocalParent(const Ref<Entity>& object, const Ref<Entity>& parent, const Ref<Entity>& followTrans) {
    // The parent comes first, since localPosition is measured from it.
    object->SetParent(parent);
    if (followTrans) object->Position(followTrans->Position());
    else object->localPosition = Vector3(0);
}
void TransformEx::InitPos(const Ref<ScrollView>& scrollRect) { scrollRect->NormalizedPosition(Vector2(1)); }

// ---- vectors and colours

Vector2 Vector2Ex::GetRandom(Vector2 value) {
    const float x = Random(-value.x, value.x);
    return {x, Random(-value.y, value.y)};
}
static Vector2 Corner(const List<Vector2>& points, Vector2 (*choose)(Vector2 const&, Vector2 const&)) {
    // Each axis is chosen separately, so the result need not be one of the points: (1, 5) and (3,
    // 2) have the lower left corner (1, 2). An empty list gives zero, as there is no points[0] to
    // start from.
    return points.IsEmpty() ? Vector2(0) : std::accumulate(points.begin() + 1, points.end(), points[0], choose);
}
Vector2 Vector2Ex::GetLeftDownAnchor(const List<Vector2>& points) {
    return Corner(points, [](auto& a, auto& b) { return glm::min(a, b); });
}
Vector2 Vector2Ex::GetRightUpAnchor(const List<Vector2>& points) {
    return Corner(points, [](auto& a, auto& b) { return glm::max(a, b); });
}
Vector3 Vector3Ex::GetRotate(Vector3 value, Vector3 axis, float angle) {
    // The angle is in degrees and negated: (1, 0, 0) turned by 90 about (0, 0, 1) becomes (0, -1,
    // 0). The fourth component 0 makes the value a direction.
    return Vector3(glm::rotate(Matrix4(1), glm::radians(-angle), axis) * Vector4(value, 0));
}

string ColorExtension::ToHex(Color color) {
    string text;
    char digits[16];
    // Parts must lie between 0 and 1 to give two digits each: (1, 0.5, 0, 1) becomes "FF8000FF".
    for (float part : {color.r, color.g, color.b, color.a})
        text.append(digits, size_t(std::snprintf(digits, sizeof(digits), "%02X", unsigned(RoundToInt(part * 255)))));
    return text;
}
Color ColorExtension::HexToColor(const string& hex) {
    float parts[4];
    for (size_t i = 0; i < 4; ++i) {
        // Eight digits are needed, alpha included; whatever follows them is ignored.
        if (hex.size() < 2 * i + 2) throw Error("\"{0}\" is too short for a colour", hex);
        unsigned value = 0;
        const string pair = Trim(hex.substr(2 * i, 2));
        const char* last = pair.data() + pair.size();
        // The whole pair must be used up, so "1G" throws although its first digit can be read, and
        // so does a leading "#".
        if (auto [end, error] = std::from_chars(pair.data(), last, value, 16); error != std::errc() || end != last)
            throw Error("\"{0}\" is no colour", hex);
        parts[i] = float(value) / 255;
    }
    return {parts[0], parts[1], parts[2], parts[3]};
}
