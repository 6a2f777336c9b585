/*
 * Lends out copies of one template and keeps returned ones hidden in a pool, so that a new copy is
 * made only when no living one waits there.
 */
#include "town/links/BaseSceneBuildLink.h"

DESCRIBE(BaseSceneBuildLinks, BaseObject, itemPrefab, (parent));

void BaseSceneBuildLinks::OnAwake() {
    BaseObject::OnAwake();
    if (!parent) parent = entity;
}
Ref<Entity> BaseSceneBuildLinks::GetObject() {
    // Copies destroyed while they waited would otherwise be handed out as null.
    itemPool.RemoveWhere([](auto& item) { return !item; });
    auto item = itemPool.IsEmpty() ? Instantiate(itemPrefab, parent) : itemPool.TakeAt(itemPool.Count() - 1);
    item->localPosition = item->localRotation = Vector3(0);
    item->localScale = Vector3(1);
    item->SetActive(true);
    return item;
}
void BaseSceneBuildLinks::ReleaseObject(const Ref<Entity>& item) {
    if (!item) return;
    if (itemPool.Contains(item)) return LogError("{0} is back already", item->name);
    item->SetActive(false);
    itemPool.Add(item);
}
