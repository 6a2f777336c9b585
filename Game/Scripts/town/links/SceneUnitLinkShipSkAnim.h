#pragma once
#include "town/links/SceneUnitLinkWorkSkAnim.h"

struct ShipDataChangedEvent;
struct VokPlayTween;

/// The wharf: one loads the ships, and a gull sits on the one that came home last. The first work animation is the
/// loader, the second the gull.
struct SceneUnitLinkShipSkAnim : SceneUnitLinkWorkSkAnim {
    void OnEnable() override;
    void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) override;
    void Update() override;
    bool AutoPlayWorkAnim() const override { return false; }

    void PlayTradeStartAnim(int shipIndex);
    void PlayTradeEndAnim();
    void PlaySeagullEndAnim(int shipIndex);    // onto the ship that is back

    string workIdle = "normal_workidle", seagullIdle = "normal_idle";
    string seagullFly1 = "normal_fly1", seagullFly2 = "normal_fly2", seagullFly3 = "normal_fly3";
    string seagullBack1 = "normal_fly1toidle", seagullBack2 = "normal_fly2toidle", seagullBack3 = "normal_fly3toidle";
    string seagullIdle1 = "normal_idle1", seagullIdle2 = "normal_idle2", seagullIdle3 = "normal_idle3";
    List<string> seagullFlyAnims, seagullBackAnims, seagullIdleAnims;    // by the ships' numbers
    int currnetShipIndex = -1;                                           // the gull sits there, or will fly there
    bool isOnShip = false, hasLanded = true;                             // at a start the ships come after it
    Ref<VokPlayTween> seagullTweener;                                    // from its perch to the ships
private:
    void OnEndTrade(Ref<ShipDataChangedEvent> ship);
    Ref<SkeletonAnimation> Figure(int number) const {
        return number < workAnimations.Count() ? workAnimations[number]->skAnimation : nullptr;
    }
    void PlayThen(int figure, const string& once, const string& loop);
    bool AimAtShip(int shipIndex);
};
