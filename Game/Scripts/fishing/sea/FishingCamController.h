#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct FishUnit;
struct VirtualCamera;

ENUM(FishingCamState, None, Shore, Stay, FollowHook, FollowFish, HookedFish, ThrowingOnShore, ThrowingOnShip, FollowShip, CG);

struct FishingCamList {
    FishingCamState camState = FishingCamState::None;
    Ref<VirtualCamera> cam;
};

/// Looks at what matters at sea: a view for each moment.
struct FishingCamController : BaseObject, ModuleControl {
    static Ref<FishingCamController> Instance();                                                          // none ashore
    void ChangeCamera(FishingCamState state, const Ref<Entity>& follow = nullptr, float distance = 0);    // 0: its own distance
    FishingCamState GetCamState() const;    // Stay is none: the view before it stays
    bool IsCamState(FishingCamState state) const { return GetCamState() == state; }
    Ref<VirtualCamera> GetActiveCamera() const;
    void SetFollow(const Ref<Entity>& follow, float distance);
    void SetDistance(float distance);
    void TweenDistance(float distance, float speed);    // on its way until the view changes
    void OnAwake() override;
    void OnEnable() override;
    void OnDestroy() override;
    void Update() override;

    List<FishingCamList> camList;
    FishingCamState currentCamState = FishingCamState::None;    // the last wish
private:
    FishingCamList Active() const;    // none: nothing is switched on
    void OnStruggle(bool isStruggling);
    void OnEndFishing();
    bool isLerpingDistance = false;
    float lerpDistanceTo = 0, lerpDistanceSpeed = 0;
};
