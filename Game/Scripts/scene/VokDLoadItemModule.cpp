/*
 * Replaces placeholders in a scene with the templates they name, one per frame. An item queues
 * itself when it awakes; if no load has been made in this frame the module takes the first at
 * once, and a callback in the next frame takes the one after it, until the queue is empty.
 */
#include "scene/VokDLoadItemModule.h"
#include "flow/BehaviorActionModule.h"
#include "resources/Template.h"

SUPPLY(VokDLoadItemModule);
DESCRIBE(VokDLoadItem, BaseObject, prefabPath);
DESCRIBE(VokDLoadItemModule, BaseObject);

void VokDLoadItem::OnAwake() {
    BaseObject::OnAwake();
    VokDLoadItemModule->MarkNeedLoader(this);
}
void VokDLoadItem::LoadToScene() {
    const string path = "DLoad/" + prefabPath;
    const auto pattern = Load<Entity>(path);
    if (!pattern) return LogError("加载失败 {0}", path);
    const int place = entity->SiblingIndex();
    Instantiate(pattern, entity->Parent())->SiblingIndex(place);
    entity->Destroy();
}

void VokDLoadItemModule::MarkNeedLoader(const Ref<VokDLoadItem>& item) {
    _NeedLoaders.Add(item);
    CheckStartLoad();
}
void VokDLoadItemModule::CheckStartLoad() {
    if (isLoading) return;
    while (!_NeedLoaders.IsEmpty() && !_NeedLoaders[0]) _NeedLoaders.TakeAt(0);    // its scene has gone
    if (_NeedLoaders.IsEmpty()) return;
    isLoading = true;
    // The next turn is booked before this load, so the queue goes on whatever becomes of it.
    BehaviorActionModule::Instance()->NextFrame({this, [this] {
        isLoading = false;
        CheckStartLoad();
    }});
    const auto next = _NeedLoaders.TakeAt(0);
    Guard([&] { next->LoadToScene(); });
}
