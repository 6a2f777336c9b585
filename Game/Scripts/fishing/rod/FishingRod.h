#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct BoneFollower; struct Collider2D; struct FishUnit; struct HingeJoint2D; struct ParticleSystem; struct Rigidbody2D; struct SkeletonAnimation; struct SpriteRenderer;

/// The rod in the player's hands: casts the hook, pulls it in, and brings it home.
struct FishingRod : BaseObject, ModuleControl {
    // From the HUD, through FishingModule
    void EndClickFishing(float heldSeconds);
    void StartClickTakingBack();
    void EndClickTakingBack();
    // From the player's motion
    void HoldStart();
    void HoldEnd();
    void AutoThrow();
    void EndThrowing();

    void ResetRodHook();                                     // the hook hangs at the rod again
    void MoveCameraToInit();
    void ChangeFishToBait();
    void InitBait();                                         // shows what hangs on the hook
    void OnAnimatorEndPlay();                                // the opening clip has ended

    // Places and looks of the scene
    Ref<Entity> rodAnchor, rodHook, rodProtectHook, rodHookedHook, originHookPos, baseThrowPoint, baitHJ;
    Ref<SkeletonAnimation> rodAnim;
    Ref<BoneFollower> rodBoneFollower, hookBoneFollower;
    Ref<SpriteRenderer> hookIcon, baitSprite;
    Ref<ParticleSystem> baitParticle, sinkParticle, updateBaitEffect;
    Color basicColor, smallColor, mediumColor;               // of baits
    float sinkDrag = 0;
    float camOnShipParam = 0, camOnShoreParam = 0, camCGZoomOutParam = 0, camCGZoomOutParamSpeed = 3;
    Ref<Rigidbody2D> hookRb;                                 // these belong to the hook
    Ref<Collider2D> hookCollider2D;
    Ref<HingeJoint2D> hingeJoint2D;

    // This cast
    Ref<FishUnit> fishUnit;                                  // on the hook
    float holdingTime = 0;                                   // how strong: 0.2 to 1
    bool isOnThrowing = false, hookOnAir = false, canTakeBackHook = false, isDragging = false;
    bool autoTakeBackHook = false, quickAutoTakeBack = false;            // it comes home by itself
};
