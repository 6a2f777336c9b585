#include "ui/widgets/ColliderArea.h"

DESCRIBE(BaseColliderArea, BaseObject, isValid, filterTag, filterTags);
DESCRIBE(CollisionArea, BaseColliderArea, (onEnterEvent), (onExitEvent), (onStayEvent));
DESCRIBE(TriggerArea3D, BaseColliderArea, (enterHandles), (exitHandles), (stayHandles));

bool BaseColliderArea::CheckValid(const Ref<Component>& collider) const {
    const string& tag = collider->entity->tag;
    return (filterTag.empty() || tag == filterTag) && !filterTags.Contains(tag);
}
void BaseColliderArea::SetValid(bool valid) {
    isValid = valid;
    entity->SetActive(valid);
}

void TriggerArea3D::OnTriggerEnter(Ref<Collider> other) {
    if (!IsCanEnter() || !CheckValid(other) || !enterObjects.AddOnce(other->entity)) return;
    OnEnterTrigger(other);
    enterHandles();
}
void TriggerArea3D::OnTriggerStay(Ref<Collider> other) {
    if (!CheckValid(other)) return;
    OnStayTrigger(other);
    stayHandles();
}
void TriggerArea3D::OnTriggerExit(Ref<Collider> other) {
    if (!IsCanExit() || enterObjects.IsEmpty() || !CheckValid(other)) return;
    enterObjects.Remove(other->entity);
    OnExitTrigger(other);
    exitHandles();
}
void TriggerArea3D::OnDisable() {
    BaseColliderArea::OnDisable();
    if (enterObjects.IsEmpty()) return;
    enterObjects.Clear();
    OnExitTrigger(nullptr);
}
