#pragma once
#include "tweens/VokPlayTween.h"

/// One of several motions of an object, by its number.
struct PlayTweenGroupChild : Object {
    void PlayTween();    // this one is on, those of other numbers are off
    Weak<VokPlayTween> vokPlayTween;
    int group = 0;
    Weak<Entity> parent;
};
struct VokPlayTweenGroup : BaseObject {
    const List<Ref<PlayTweenGroupChild>>& PlayTweenGroupChildren();
    void SetVokPlayTweens();
    Ref<VokPlayTween> GetPlayTweenByGroup(int group);    // the first of that number
    List<Ref<VokPlayTween>> GetPlayTweens();
private:
    List<Ref<PlayTweenGroupChild>> playTweenGroupChildren;
};
