/*
 * Lets the motions of one object be picked by number. The records are gathered at the first
 * request and then kept, so motions added later are missed until SetVokPlayTweens runs again.
 */
#include "tweens/VokPlayTweenGroup.h"

DESCRIBE(VokPlayTweenGroup, BaseObject);

void PlayTweenGroupChild::PlayTween() {
    const Ref<Entity> object = parent;
    if (!object) return;
    // Compares with the motion's present number, not the recorded one, and switches on every
    // motion that shares it.
    for (auto& motion : object->GetComponents<VokPlayTween>()) motion->Enabled(motion->tweenGroup == group);
}
const List<Ref<PlayTweenGroupChild>>& VokPlayTweenGroup::PlayTweenGroupChildren() {
    if (playTweenGroupChildren.IsEmpty()) SetVokPlayTweens();
    return playTweenGroupChildren;
}
void VokPlayTweenGroup::SetVokPlayTweens() {
    playTweenGroupChildren.Clear();
    for (auto& motion : entity->GetComponents<VokPlayTween>()) {
        auto child = playTweenGroupChildren.Add(New<PlayTweenGroupChild>());
        child->vokPlayTween = motion;
        // A copy: renumbering the motion later leaves this record as it was.
        child->group = motion->tweenGroup;
        child->parent = Ref<Entity>(entity);
    }
}
Ref<VokPlayTween> VokPlayTweenGroup::GetPlayTweenByGroup(int group) {
    const auto child = PlayTweenGroupChildren().Find([=](auto& one) { return one->group == group; });
    return child ? Ref<VokPlayTween>(child->vokPlayTween) : nullptr;
}
List<Ref<VokPlayTween>> VokPlayTweenGroup::GetPlayTweens() {
    return PlayTweenGroupChildren().Select([](auto& one) { return Ref<VokPlayTween>(one->vokPlayTween); });
}
