/*
 * Sorts touching colliders by tag, keeps the list of who is inside a trigger area and tells of
 * entering, staying and leaving. The list is changed before the handlers run, so they already see
 * the new state.
 */
#include "ui/widgets/ColliderArea.h"

DESCRIBE(BaseColliderArea, BaseObject, isValid, filterTag, filterTags);
DESCRIBE(CollisionArea, BaseColliderArea, (onEnterEvent), (onExitEvent), (onStayEvent));
DESCRIBE(TriggerArea3D, BaseColliderArea, (enterHandles), (exitHandles), (stayHandles));
DESCRIBE(TriggerArea, BaseColliderArea, (enterHandles), (exitHandles), (stayHandles));

bool BaseColliderArea::CheckValid(const Ref<Component>& collider) const {
    const string& tag = collider->entity->tag;
    // The refused tags win: with filterTag "Player" and "Player" also in filterTags, nothing
    // passes.
    return (filterTag.empty() || tag == filterTag) && !filterTags.Contains(tag);
}
void BaseColliderArea::SetValid(bool valid) {
    isValid = valid;
    entity->SetActive(valid);
}

bool AnyTriggerArea::Exits(const Ref<Component>& collider) {
    if (!IsCanExit() || enterObjects.IsEmpty() || !CheckValid(collider)) return false;
    enterObjects.Remove(collider->entity);
    return true;
}
void AnyTriggerArea::OnDisable() {
    BaseColliderArea::OnDisable();
    // Nobody inside means nobody left, so hiding an empty area tells nothing.
    if (enterObjects.IsEmpty()) return;
    enterObjects.Clear();
    OnEmptied();
}

void TriggerArea3D::OnTriggerEnter(Ref<Collider> other) {
    if (!Enters(other)) return;
    // The hook for subclasses comes before the listeners.
    OnEnterTrigger(other);
    enterHandles();
}
void TriggerArea3D::OnTriggerStay(Ref<Collider> other) {
    if (!CheckValid(other)) return;
    OnStayTrigger(other);
    stayHandles();
}
void TriggerArea3D::OnTriggerExit(Ref<Collider> other) {
    if (!Exits(other)) return;
    OnExitTrigger(other);
    exitHandles();
}
