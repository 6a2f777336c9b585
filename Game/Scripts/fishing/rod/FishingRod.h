#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct BoneFollowerSettler;
struct FishUnit;
struct HingeJoint2D;
struct ParticleSystem;
struct Rigidbody2D;
struct SkeletonAnimation;
struct SpriteRenderer;
struct Volume;

/// The rod in the player's hands: casts the hook, pulls it in, and brings it home.
struct FishingRod : BaseObject, ModuleControl {
    // From the HUD, through FishingModule
    void EndClickFishing(float heldSeconds);
    void StartClickTakingBack();
    void EndClickTakingBack();
    // From the player's motion
    void HoldStart() { throwForward = false; }
    void HoldEnd();
    void AutoThrow() {
        if (throwForward) Throw();
    }
    void EndThrowing();

    bool IsAtRest() const;                                        // the hook hangs at the rod
    bool IsReady() const { return IsAtRest() && !isSwinging; }    // for a cast, or for other gear
    void ResetRodHook();                                          // it does again
    void MoveCameraToInit();
    void ChangeFishToBait();
    void InitBait();             // shows what hangs on the hook
    void OnAnimatorEndPlay();    // the opening has ended

    void OnAwake() override;
    void OnEnable() override;
    void OnStart() override;
    void FixedUpdate() override;
    void Update() override;

    // Places and looks of the scene
    Ref<Entity> rodHook, rodProtectHook, rodHookedHook, originHookPos, baseThrowPoint;
    Ref<SkeletonAnimation> rodAnim;
    Ref<BoneFollowerSettler> rodBoneFollower, hookBoneFollower;
    Ref<SpriteRenderer> hookIcon, baitSprite;
    Ref<ParticleSystem> baitParticle, sinkParticle, updateBaitEffect;
    Ref<Volume> rush;                             // the view flies after the hook
    Color basicColor, smallColor, mediumColor;    // of baits
    float sinkDrag = 0;                           // with the huge hook
    Ref<Rigidbody2D> hookRb;                      // these belong to the hook
    Ref<HingeJoint2D> hingeJoint2D;

    // This cast
    float holdingTime = 0;                                       // how strong: 0.2 to 1
    bool hookOnAir = false, canTakeBackHook = false;             // it flies; it is in the water
    bool isDragging = false;                                     // with a fish
    bool autoTakeBackHook = false, quickAutoTakeBack = false;    // it comes home by itself

private:
    void Throw();
    void Drag();
    Vector2 WayHome() const;    // of the hook
    Vector3 StepHome(float speed) const;
    void ComeHome();
    void OneFishingFinished();
    void SetPulling(bool isOn);
    void Hold(Vector3 place);    // the hook, against wind and weight
    void Play(const char* motion, const char* then = nullptr);

    void OnHookTouchedWater();
    void OnHookTouchedWaterSink();
    void OnHookTouchedLand(Ref<FishUnit> fish);
    void OnFishHookedStateChanged(Ref<FishUnit> fish);
    void OnBaitBeEaten();
    void OnStartStruggle(Ref<FishUnit> fish);
    void OnDisconnectFishingLine(Ref<FishUnit> fish);
    void OnBackToGround();
    void OnChangeRod(string rodId);
    Routine Land();
    Routine LetGo();
    Routine ShowGuest(string fishId);
    Routine ShowSea();

    bool isSwinging = false, throwForward = false;
    bool startClickTakingBack = false;    // he winds in
    double lastClickTime = 0;             // since then, or since the fish began to fight
    Ref<FishUnit> fugitive;               // swims off with hook and broken line
    Ref<ParticleSystem> spray;
};
