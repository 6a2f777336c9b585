/*
 * Moves a boat between the jetty and the farthest point it may reach, and marks that point with a
 * buoy. Steering only records what the player wants; FixedUpdate turns it into a smoothed moveDir
 * and a place kept within bounds. The limit and the speed are fetched at each boarding, so
 * OnTakeShip has to run after shipId is set. The port events switch the way home on and off, and
 * reaching the jetty raises one of them again.
 */
#include "fishing/sea/FishingShip.h"
#include "config/fishing/GearCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/sea/FishingSceneController.h"
#include "graphics/Particles.h"
#include "resources/Resources.h"
#include "sound/AudioModule.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FishingShip, BaseObject, shipId, moveBias, deckPos, storage, forwardSprayParticle, backwardSprayParticle);
DESCRIBE(FishingSceneMoveAnchor, BaseObject, (anchorTip));

Ref<::FishingShipVO> FishingShip::GetFishingShipVO() const { return FishingShipCfg::Instance()->GetData(shipId); }

void FishingShip::OnEnable() {
    BaseObject::OnEnable();
    steppedPlace.Begin(entity.Get());
    Listen(FishingModule->FishingEvent, FishingEventName::OnShipLeavePort, {this, [this] { isCanMove = true; }});
    Listen(FishingModule->FishingEvent, FishingEventName::OnShipEnterPort, {this, [this] { isCanMove = false; }});
    Listen(FishingModule->FishingEvent, FishingEventName::FishingAnimalsChanged, {this, &FishingShip::SetSpeed});
}
void FishingShip::OnDisable() {
    BaseObject::OnDisable();
    steppedPlace.End();
    // Lets go of the helm and stops both sprays. Otherwise a boat boarded again would sail off by
    // itself.
    Steer(false, true);
    moveDir = 0;
    if (auto anchors = FishingModule->GetSceneMoveAnchor()) anchors->RemoveAnchor();
}
void FishingShip::OnTakeShip() {
    const auto anchors = FishingModule->GetSceneMoveAnchor();
    anchors->CreateAnchor(shipId);
    maxDistance = anchors->GetAnchorByShipId(shipId);
    SetSpeed();
}
/// Anew with each trip, and when other friends help.
void FishingShip::SetSpeed() { speed = float(FishingModule->GetShipSpeed(shipId)); }

void FishingShip::Steer(bool shouldMove, bool isForward) {
    // The sound belongs to taking the helm, so changing direction while it is held stays silent.
    if (shouldMove && !isPressed) AudioModule->PlayEffect(AudioKey::Fishing_ShipMove);
    isPressed = shouldMove;
    // Each steering command allows the message at the limit to appear once more.
    hasToldEnd = false;
    isMovingForward = isForward;
    auto play = [](const Ref<ParticleSystem>& spray, bool isOn) { isOn ? spray->Play() : spray->Stop(); };
    play(forwardSprayParticle, isPressed && isForward);
    play(backwardSprayParticle, isPressed && !isForward);
}

void FishingShip::FixedUpdate() {
    constexpr float Still = 0.001f;    // it never stops by itself otherwise
    const float wanted = !isPressed ? 0 : isMovingForward ? 1 : -1;
    // Closes part of the gap at each step: with moveBias 1.5 and a step of 0.02 seconds, 3 percent
    // of it. The clamp keeps a very long step from overshooting.
    moveDir += (wanted - moveDir) * Clamp01(Frame::deltaTime * moveBias);
    if ((!isPressed && std::abs(moveDir) < Still) || (moveDir < 0 && !isCanMove)) moveDir = 0;
    if (moveDir == 0) return;

    float& place = entity->localPosition.x;
    // At the limit the boat stands still but moveDir is kept, so turning home first has to work
    // off the forward motion.
    if (moveDir > 0 && place >= maxDistance.x) {
        if (isPressed && !std::exchange(hasToldEnd, true)) TopMiddleMessage::Show("解锁高级船只前往新区域~");
        return;
    }
    // Cuts the last step short: from 249.9 with a limit of 250, a step of 0.4 ends at 250. The max
    // lets a boat that is already beyond its limit sail home from where it is instead of jumping
    // back to it.
    place = std::min(place + moveDir * speed * Frame::deltaTime, std::max(place, maxDistance.x));
    if (place > 0) return;
    place = moveDir = 0;    // at the jetty, also when it has never been out of the port
    FishingModule->OnShipEnterPort();
}

// ---- how far

void FishingSceneMoveAnchor::OnAwake() {
    BaseObject::OnAwake();
    FishingModule->InitSceneMoveAnchor(this);
    InitAnchors();
}
void FishingSceneMoveAnchor::InitAnchors() {
    anchors.clear();
    // Distances in the table count tens of units: 25 there becomes 250 here.
    for (auto& ship : FishingShipCfg::Instance()->ConfigList())
        anchors.push_back({ship->ShipId, {float(ship->Distance * 10), 0, 0}});
}
Vector3 FishingSceneMoveAnchor::GetAnchorByShipId(const string& shipId) const {
    for (auto& anchor : anchors)
        if (anchor.shipId == shipId) return anchor.anchorPos;
    // An unknown boat gets a limit of 0 and so can't leave the jetty.
    return Vector3(0);
}
void FishingSceneMoveAnchor::CreateAnchor(const string& shipId) {
    constexpr float BeforeTheBow = 7.5f;
    if (!anchorTip) anchorTip = Instantiate(LoadTemplate("Fishing/ShipAnchor"), entity);
    anchorTip->name = "Anchor_" + FishingShipCfg::Instance()->GetData(shipId)->ShipName;
    const float port = FishingSceneController::Instance()->shipInitialPos->localPosition.x;
    // The limit counts from the port, so the port's own x is added. With a limit of 250 the buoy
    // lies at port + 257.5, just ahead of where the boat stops.
    anchorTip->localPosition = GetAnchorByShipId(shipId) + Vector3(port + BeforeTheBow, 0, 0);
}
void FishingSceneMoveAnchor::RemoveAnchor() {
    // The reference is emptied along with the buoy, so the next CreateAnchor makes a new one.
    if (anchorTip) std::exchange(anchorTip, nullptr)->Destroy();
}
