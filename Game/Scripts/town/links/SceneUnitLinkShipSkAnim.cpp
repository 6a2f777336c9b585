/*
 * Moves the loader and the gull by the ships' events. The loader plays a motion at each departure
 * and homecoming; the gull is either on its perch or on ship currnetShipIndex, and isOnShip tells
 * which. A homecoming names the target while the gull is on its perch, Ship_SeagullAnimStart for
 * that ship sends it over, and that ship's departure sends it back. Its animation and the tween
 * that carries it are started together.
 */
#include "town/links/SceneUnitLinkShipSkAnim.h"
#include "figures/SkeletonAnimation.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/links/SceneBuildLinkShips.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"

DESCRIBE(SceneUnitLinkShipSkAnim, SceneUnitLinkWorkSkAnim, workIdle, seagullIdle, seagullFly1, seagullFly2, seagullFly3,
    seagullBack1, seagullBack2, seagullBack3, seagullIdle1, seagullIdle2, seagullIdle3, (seagullTweener));

enum { Loader, Gull };

void SceneUnitLinkShipSkAnim::OnEnable() {
    SceneUnitLinkWorkSkAnim::OnEnable();
    auto& events = SLGModule->SLGEventCenter;
    Listen(events, SLGEventName::Ship_StartTrade,
        {this, [this](Ref<ShipDataChangedEvent> ship) { PlayTradeStartAnim(ship->shipIndex); }});
    Listen(events, SLGEventName::Ship_EndTrade, {this, &SceneUnitLinkShipSkAnim::OnEndTrade});
    Listen(events, SLGEventName::Ship_SeagullAnimStart, {this, &SceneUnitLinkShipSkAnim::PlaySeagullEndAnim});
}

void SceneUnitLinkShipSkAnim::InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) {
    SceneUnitLinkWorkSkAnim::InitUnit(unitIds, bones);
    seagullFlyAnims = {seagullFly1, seagullFly2, seagullFly3};
    seagullBackAnims = {seagullBack1, seagullBack2, seagullBack3};
    seagullIdleAnims = {seagullIdle1, seagullIdle2, seagullIdle3};
    // The lists are filled before this return, and isOnShip and hasLanded keep their values, so a
    // wharf without a gull does not try to place one in Update.
    if (workAnimations.Count() < 2) return LogError("workAnimations.Count < 2");
    // Takes the first ship that is at home. If ship 0 is away and ship 1 is not, the gull starts
    // on 1 with normal_idle2; if there is none, or its number is beyond the three idles, it starts
    // on the perch with -1.
    currnetShipIndex = SLGModule->GetShipDatas().FindIndex([](auto& ship) { return !ship->isTransporting; });
    isOnShip = currnetShipIndex >= 0 && currnetShipIndex < seagullIdleAnims.Count();
    if (!isOnShip) currnetShipIndex = -1;
    hasLanded = !isOnShip || !seagullTweener;
    SpineAnimControl::PlayAnimation(Figure(Gull), isOnShip ? seagullIdleAnims[currnetShipIndex] : seagullIdle, true);
}

void SceneUnitLinkShipSkAnim::Update() {
    SceneUnitLinkWorkSkAnim::Update();
    // Tried again each frame until the ship exists. hasLanded is false only when there is a
    // tweener, so the test also guards the calls on it.
    if (hasLanded || !AimAtShip(currnetShipIndex)) return;
    hasLanded = true;
    seagullTweener->SetupToEnd();
}
/// false: there is no such ship
bool SceneUnitLinkShipSkAnim::AimAtShip(int shipIndex) {
    static const Vector3 Rail(-3.4f, 0.8f, -1.6f);    // of a ship
    const auto harbour = SceneBuildLinkModule->shipsLinkObject;
    const auto ship = harbour ? harbour->GetShip(shipIndex) : nullptr;
    // The tween's end is in the space of the gull's parent, so the point on the ship goes through
    // world space first.
    if (const auto way = seagullTweener->GetComponent<TweenPosition>(); way && ship)
        way->to = way->entity->Parent()->ToLocal(ship->entity->ToWorld(Rail));
    return bool(ship);
}

void SceneUnitLinkShipSkAnim::PlayThen(int number, const string& once, const string& loop) {
    auto figure = Figure(number);
    SpineAnimControl::PlayAnimation(
        figure, once, false, {Weak(this), [figure, loop] { SpineAnimControl::PlayAnimation(figure, loop, true); }});
}

void SceneUnitLinkShipSkAnim::PlayTradeStartAnim(int shipIndex) {
    PlayThen(Loader, startWork, workIdle);
    if (!isOnShip || shipIndex != currnetShipIndex) return;
    isOnShip = false;
    // Cancels a placing that is still pending; Update would otherwise put the gull on the ship in
    // the middle of its flight back.
    hasLanded = true;
    if (seagullTweener) seagullTweener->PlayReverse();
    PlayThen(Gull, seagullBackAnims[currnetShipIndex], seagullIdle);
}
void SceneUnitLinkShipSkAnim::OnEndTrade(Ref<ShipDataChangedEvent> ship) {
    // While the gull sits, the number must go on naming the ship beneath it. If ship 1 came home
    // and replaced 2, the departure of 2 would no longer send it off.
    if (!isOnShip) currnetShipIndex = ship->shipIndex;
    PlayTradeEndAnim();
}
void SceneUnitLinkShipSkAnim::PlayTradeEndAnim() { PlayThen(Loader, endWork, workIdle); }
void SceneUnitLinkShipSkAnim::PlaySeagullEndAnim(int shipIndex) {
    if (isOnShip || shipIndex != currnetShipIndex || shipIndex >= seagullFlyAnims.Count())
        return;    // it knows the way to three ships
    isOnShip = true;
    if (seagullTweener) {
        // The end is set before the tween runs, since the target may be another ship than last
        // time.
        AimAtShip(shipIndex);
        seagullTweener->PlayForward();
    }
    PlayThen(Gull, seagullFlyAnims[shipIndex], seagullIdleAnims[shipIndex]);
}
