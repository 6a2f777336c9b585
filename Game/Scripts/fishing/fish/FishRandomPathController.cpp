#include "fishing/fish/FishRandomPathController.h"
#include "fishing/fish/FishUnit.h"

DESCRIBE(FishRandomPathController, BaseObject, pathLength);

// ---- not written yet
void FishRandomPathController::ChangeSpeed() {}
void FishRandomPathController::InitPath() {}
void FishRandomPathController::SetStruggleColl(const Ref<Entity>&) {}
void FishRandomPathController::GenerateStrugglePath() {}
