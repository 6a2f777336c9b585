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
    FishingWaterTag fishingWaterTag = FishingWaterTag::Surface;
};
struct FishingGround : BaseObject, ContactListener2D, ModuleControl {};
struct FishingShipStorage : BaseObject, ContactListener2D, ModuleControl {};
struct FishingDockingTrigger : BaseObject, ContactListener2D, ModuleControl {};

/// Floats until hook or boat touches it.
struct FishingChest : BaseObject, ContactListener2D, ModuleControl {
    string chestId;
    Ref<VokPlayTween> getTween;
};

/// The house on the shore, where friends wait to help.
struct FishingHouse : SceneObjCollider2D {};
