#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct VirtualCamera;

ENUM(FishingCamState, None, Shore, Stay, FollowHook, FollowFish, HookedFish, ThrowingOnShore, ThrowingOnShip, FollowShip, CG);

struct FishingCamList : Object {
    FishingCamState camState = FishingCamState::None;
    Ref<VirtualCamera> cam;
};

/// Looks at what matters at sea: a view for each moment.
struct FishingCamController : BaseObject, ModuleControl {
    static Ref<FishingCamController> Instance();             // none ashore
    void ChangeCamera(FishingCamState state, const Ref<Entity>& follow = nullptr, float distance = 0);       // 0: its own distance
    FishingCamState GetCamState() const;
    bool IsCamState(FishingCamState state) const { return GetCamState() == state; }
    void TweenDistance(float distance, float speed);
    void OnAwake() override;
    void OnDestroy() override;

    List<Ref<FishingCamList>> camList;
};
