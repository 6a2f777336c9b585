#pragma once
#include "modules/ModuleControl.h"
#include "physics/Physics2D.h"
#include "scene/SceneDecorations.h"

struct VokPlayTween;

// What tells the sea where hook and boat are.

/// Marks the hook.
struct FishingHook : Component {};

ENUM(FishingWaterTag, Surface, Sink);
/// The surface, and the layer below it from which on fish bite.
struct FishingWater : BaseObject, ContactListener2D, ModuleControl {
    void OnTriggerEnter2D(Ref<Collider2D> other) override;
    FishingWaterTag fishingWaterTag = FishingWaterTag::Surface;
};
struct FishingGround : BaseObject, ContactListener2D, ModuleControl {
    void OnCollisionEnter2D(Ref<Collider2D> other) override;
};
struct FishingShipStorage : BaseObject, ContactListener2D, ModuleControl {
    void OnCollisionEnter2D(Ref<Collider2D> other) override;
};
struct FishingDockingTrigger : BaseObject, ContactListener2D, ModuleControl {
    void OnTriggerEnter2D(Ref<Collider2D> other) override;
    void OnTriggerExit2D(Ref<Collider2D> other) override;
};

/// Floats until hook or boat touches it.
struct FishingChest : BaseObject, ContactListener2D, ModuleControl {
    void SetChest(const string& chestId);
    void OnEnable() override;
    void OnTriggerEnter2D(Ref<Collider2D> other) override;
    void OnTriggerStay2D(Ref<Collider2D> other) override;
    string chestId;
    Ref<VokPlayTween> getTween;
    Ref<SpriteRenderer> picture;
private:
    bool IsTaken();
    void FlyToHud();
    bool isTouchedShip = false;    // somebody has tried: not again before the player has room
};

/// The house on the shore, where friends wait to help.
struct FishingHouse : SceneObjCollider2D {
    void OnMouseDownHandler() override;
};
