/*
 * Keeps a row of icons at a wanted length. Build parks surplus entries from the end and takes
 * further ones from the pool for this pattern and parent, so an entry that stays keeps its sprite
 * and colours. The setters by index reach active entries, so Build has to come before them.
 */
#include "ui/widgets/ItemIconBuildUIContainer.h"
#include "graphics/Sprite.h"
#include "ui/Graphic.h"
#include "util/InstanceContainer.h"

DESCRIBE(ItemIconBuildUIContainerItem, BaseUIComponentEventTrigger, (bg), (icon));
DESCRIBE(ItemIconBuildUIContainer, BaseObject, (pattern));

void ItemIconBuildUIContainerItem::SetIcon(const Ref<Sprite>& sprite) {
    if (icon) icon->sprite = sprite;
}
void ItemIconBuildUIContainerItem::SetBgColor(Color color) {
    if (bg) bg->color = color;
}
void ItemIconBuildUIContainerItem::SetIconColor(Color color) {
    if (icon) icon->color = color;
}

void ItemIconBuildUIContainer::OnAwake() {
    BaseObject::OnAwake();
    if (pattern) pattern->SetActive(false);
}
void ItemIconBuildUIContainer::CheckPattern() {
    if (pattern) return;
    auto made = New<Entity>("Template"), picture = New<Entity>("Icon");
    // Switched off before it gets its parent, so the pattern itself does not show up in the row.
    made->SetActive(false);
    made->SetParent(entity);
    picture->SetParent(made);
    pattern = made->AddComponent<ItemIconBuildUIContainerItem>();
    pattern->InitTemplate(made->AddComponent<Image>(), picture->AddComponent<Image>());
}
void ItemIconBuildUIContainer::Build(int count) {
    CheckPattern();
    auto& pool = InstancePool::Of(pattern->entity, entity);
    // The max stops a negative count at an empty list: Build(-1) ends with 0 entries, like
    // Build(0).
    while (activeTargets.Count() > std::max(0, count)) {
        pool.Park(activeTargets.Last()->entity);
        activeTargets.pop_back();
    }
    while (activeTargets.Count() < count) activeTargets.Add(pool.Take<ItemIconBuildUIContainerItem>(activeTargets.Count()));
}
void ItemIconBuildUIContainer::Clear() {
    for (auto& one : std::exchange(activeTargets, {})) Ref<Entity>(one->entity)->Destroy();
    // The pool is looked up by the pattern's entity, so without a pattern there are no parked
    // entries to destroy.
    if (!pattern) return;
    for (auto& parked : std::exchange(InstancePool::Of(pattern->entity, entity).parked, {})) parked->Destroy();
}
