#pragma once
#include "modules/ModuleControl.h"
#include "physics/SteppedPlace.h"
#include "ui/BaseObject.h"

struct FishingShipVO;
struct ParticleSystem;

/// A boat that the player stands on and steers.
struct FishingShip : BaseObject, ModuleControl {
    void MoveLeft(bool isPressed) { Steer(isPressed, false); }
    void MoveRight(bool isPressed) { Steer(isPressed, true); }    // out to sea
    void OnTakeShip();
    Ref<::FishingShipVO> GetFishingShipVO() const;
    void OnEnable() override;
    void OnDisable() override;
    void FixedUpdate() override;

    string shipId;
    float moveBias = 1.5f;           // how soon it follows the helm
    Ref<Entity> deckPos, storage;    // where the player stands; where landed fish lie
    Ref<ParticleSystem> forwardSprayParticle, backwardSprayParticle;
    bool isCanMove = true;           // false in port: it doesn't drift back
    float speed = 0, moveDir = 0;    // units a second; the share of it: -1 to 1, below 0 home
    Vector3 maxDistance{0};          // from the port: x
private:
    void Steer(bool isPressed, bool isForward);
    void SetSpeed();
    SteppedPlace steppedPlace;
    bool isPressed = false, isMovingForward = false;
    bool hasToldEnd = false;    // once each time
};

struct FishingShipDisAnchor {
    string shipId;
    Vector3 anchorPos{0};
};
/// How far each boat may go.
struct FishingSceneMoveAnchor : BaseObject, ModuleControl {
    void InitAnchors();
    Vector3 GetAnchorByShipId(const string& shipId) const;
    void CreateAnchor(const string& shipId);    // the buoy
    void RemoveAnchor();
    void OnAwake() override;
    std::vector<FishingShipDisAnchor> anchors;
    Ref<Entity> anchorTip;
};
