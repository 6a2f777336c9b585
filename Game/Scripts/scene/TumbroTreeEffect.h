#pragma once
#include "ui/BaseObject.h"

struct VokPlayTween;

/// Trees that shake while somebody clears them away.
struct TumbroTreeEffect : BaseObject {
    void ShakeOnCleanning(bool play);
    List<Ref<Entity>> shakeGroup;
private:
    void SetShakeTween();
    Ref<VokPlayTween> shakeTween;    // made when the first one is cleared
};
