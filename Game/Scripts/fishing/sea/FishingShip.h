#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct FishingShipVO; struct ParticleSystem;

/// A boat that the player stands on and steers.
struct FishingShip : BaseObject, ModuleControl {
    void MoveLeft(bool isPressed);
    void MoveRight(bool isPressed);                          // out to sea
    void OnTakeShip();
    Ref<::FishingShipVO> GetFishingShipVO() const;

    string shipId;
    float moveBias = 1.5f;                                   // how soon it follows the helm
    Ref<Entity> deckPos, storage;                            // where the player stands; where landed fish lie
    Ref<ParticleSystem> forwardSprayParticle, backwardSprayParticle;
    bool isCanMove = true;                                   // false in port: it doesn't drift back
};

struct FishingShipDisAnchor {
    string shipId;
    Vector3 anchorPos{0};
};
/// How far each boat may go.
struct FishingSceneMoveAnchor : BaseObject, ModuleControl {
    void InitAnchors();
    Vector3 GetAnchorByShipId(const string& shipId) const;
    void CreateAnchor(const string& shipId);                 // the buoy
    void RemoveAnchor();
    std::vector<FishingShipDisAnchor> anchors;
    Ref<Entity> anchorTip;
};
