#include "util/VokTool.h"
#include "graphics/Camera.h"
#include "ui/Canvas.h"
#include "ui/Layout.h"

void VokTool::Activate(const Ref<Entity>& object, bool compatibilityMode) {
    object->SetActive(true);
    const auto children = object->Children();
    if (!compatibilityMode || children.Any([](auto& child) { return child->IsActive(); })) return;
    for (auto& child : children) Activate(child, true);
}
void VokTool::SetActive(const Ref<Entity>& object, bool state, bool compatibilityMode) {
    if (!object) return;
    if (state) Activate(object, compatibilityMode);
    else Deactivate(object);
}
void VokTool::SetActiveChildren(const Ref<Entity>& object, bool state) {
    for (auto& child : List(object->Children())) child->SetActive(state);
}

Ref<Entity> VokTool::Instance(const Ref<Entity>& prefab, const Ref<Entity>& parent) {
    auto copy = Instantiate(prefab, parent);
    ResetTransform(copy, prefab);
    return copy;
}
void VokTool::ResetTransform(const Ref<Entity>& current, const Ref<Entity>& other) {
    current->localPosition = other->localPosition;
    current->localRotation = other->localRotation;
    current->localScale = other->localScale;
    if (!current->rect || !other->rect) return;
    current->rect->OffsetMin(other->rect->OffsetMin());
    current->rect->OffsetMax(other->rect->OffsetMax());
    current->rect->SizeDelta(other->rect->SizeDelta());
}
void VokTool::ResetRectTransformOffset(const Ref<Entity>& object) {
    if (!object->rect) return;
    object->rect->OffsetMax(Vector2(0));
    object->rect->OffsetMin(Vector2(0));
}
void VokTool::CleanChildren(const Ref<Entity>& object) {
    while (object && object->ChildCount() > 0) {
        auto child = object->Child(0);
        child->SetParent(nullptr);
        child->Destroy();
    }
}

Ref<Entity> VokTool::PickObjectUI(Vector2 point) { return UIRaycast::First(point).object; }
bool VokTool::IsTouchedUI(Vector2 point) {
    auto object = PickObjectUI(point);
    return object && object->layer == Scene::LayerOf("UI");
}
Ref<Camera> VokTool::FindCameraForLayer(int layer) {
    auto main = Camera::Main();
    if (main && IsInLayerMask(layer, main->mask)) return main;
    return Camera::All().Find([&](auto& camera) { return IsInLayerMask(layer, camera->mask); });
}

string VokTool::GetUIHierarchy(const Ref<Entity>& object, const Ref<Entity>& root) {
    if (!object) return {};
    string path = object->name;
    for (auto above = object->Parent(); above != root; above = above->Parent()) path = above->name + "/" + path;
    return path;
}
Bounds VokTool::CombineBounds(const List<Bounds>& boxes) {
    if (boxes.IsEmpty()) return {};
    Bounds all = boxes[0];
    for (auto& box : boxes) {
        all.Include(box.min);
        all.Include(box.max);
    }
    return all;
}
void VokTool::ForceRebuildLayoutImmediate(const Ref<Entity>& object) { LayoutTool::Rebuild(object); }

void VokTool::EngineSendMessage(const string& objectName, const string& method, const string& parameter) {
    auto object = Scene::Find(objectName);
    if (!object) return;
    for (auto& component : List(object->Components())) {
        auto& type = Class::Of(*component);
        auto* found = type.Method(method);
        if (!found) continue;
        std::shared_ptr<void> argument;
        if (found->argument) {
            argument = found->argument->Make();
            found->argument->Parse(argument.get(), parameter);
        }
        found->call(component.pointer, argument.get());
    }
}
