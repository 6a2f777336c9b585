#include "fishing/sea/FishingSceneController.h"
#include "fishing/rod/FishingLines.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingShip.h"
#include "fishing/sea/SceneTriggers.h"
#include "graphics/Particles.h"

DESCRIBE(FishingSceneController, BaseObject, initialRod, initialBait, ignoreBait, lineBreak, usePointPath, smallFishCanStruggle, maxChestCount, checkRefreshTime, fishRefreshTime,
         camSpeed, role, originPlayerPos, shipInitialPos, bulb, groundStorage, waterSurface, waterSurfaceCollider, rareFishGroup, seaLevel, seaBed, throwEndPos, levelObjectScene,
         chestPos, effectParent, hookedTip, hookedTextTip, starAroundParticle, fishingRodLineReal, fishingRodLine);

static PerGame<Ref<FishingSceneController>> liveSea;
Ref<FishingSceneController> FishingSceneController::Instance() { return liveSea ? liveSea.Get() : nullptr; }

void FishingSceneController::OnAwake() {
    BaseObject::OnAwake();
    liveSea = this;
    fishingRod = GetComponent<FishingRod>();
}
void FishingSceneController::OnDestroy() {
    BaseObject::OnDestroy();
    if (liveSea.Get().Get() == this) liveSea = nullptr;
}

// ---- not written yet
void FishingSceneController::OnInitShip(const string&) {}
void FishingSceneController::MoveLeft(bool) {}
void FishingSceneController::MoveRight(bool) {}
void FishingSceneController::HideLargerFishGroups() {}
void FishingSceneController::GenerateChest() {}
bool FishingSceneController::GetChest(const Ref<FishingChest>&) { return false; }
