#include "fishing/rod/FishingRod.h"
#include "figures/SkeletonAnimation.h"
#include "fishing/fish/FishUnit.h"
#include "graphics/Particles.h"
#include "graphics/Renderer.h"
#include "physics/Physics2D.h"

DESCRIBE(FishingRod, BaseObject, rodAnchor, rodHook, rodProtectHook, rodHookedHook, originHookPos, baseThrowPoint, baitHJ, rodAnim, rodBoneFollower, hookBoneFollower, hookIcon,
         baitSprite, baitParticle, sinkParticle, updateBaitEffect, basicColor, smallColor, mediumColor, sinkDrag, camOnShipParam, camOnShoreParam, camCGZoomOutParam,
         camCGZoomOutParamSpeed, HoldStart, HoldEnd, AutoThrow, EndThrowing);

// ---- not written yet
void FishingRod::EndClickFishing(float) {}
void FishingRod::StartClickTakingBack() {}
void FishingRod::EndClickTakingBack() {}
void FishingRod::HoldStart() {}
void FishingRod::HoldEnd() {}
void FishingRod::AutoThrow() {}
void FishingRod::EndThrowing() {}
void FishingRod::ResetRodHook() {}
void FishingRod::MoveCameraToInit() {}
void FishingRod::ChangeFishToBait() {}
void FishingRod::InitBait() {}
void FishingRod::OnAnimatorEndPlay() {}
