/*
 * Plays short texts at a given point, each on an item that is taken from a pool and parked there
 * again when its tween has finished.
 */
#include "ui/messages/UIBubblesMessage.h"
#include "tweens/VokPlayTween.h"
#include "ui/UIExtensionModule.h"
#include "util/InstanceContainer.h"

DESCRIBE(UIBubblesMessageItemUI, TextUI, playTween);
DESCRIBE(UIBubblesMessage, BaseMessage, bubblesMessageItemPrefab, child);

Ref<UIBubblesMessage> UIBubblesMessage::Instance() { return StripOf<UIBubblesMessage>(); }
void UIBubblesMessage::OnShowMessage(UIBubblesMessageData data) {
    auto& pool = InstancePool::Of(bubblesMessageItemPrefab->entity, child);
    auto item = pool.Take<UIBubblesMessageItemUI>(0);
    // Held weakly, as the callback is stored in the item's own tween and would otherwise keep the
    // item alive.
    item->Play(data, {nullptr, [&pool, item = Weak(item)] {
        if (auto done = item.Lock()) pool.Park(done->entity);
    }});
}

void UIBubblesMessageItemUI::Play(const UIBubblesMessageData& data, const Action<>& ended) {
    entity->Position(data.point);
    // Has to follow the line above, which would overwrite the offset.
    entity->localPosition += Vector3(data.offset, 0);
    SetData(data.message);
    playTween->SetOnFinished(ended);
    playTween->PlayForward(true);
}
