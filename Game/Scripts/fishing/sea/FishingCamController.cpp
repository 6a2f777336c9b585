#include "fishing/sea/FishingCamController.h"
#include "graphics/VirtualCamera.h"

DESCRIBE(FishingCamList, Object, camState, cam);
DESCRIBE(FishingCamController, BaseObject, camList);

static PerGame<Ref<FishingCamController>> liveCams;
Ref<FishingCamController> FishingCamController::Instance() { return liveCams ? liveCams.Get() : nullptr; }

void FishingCamController::OnAwake() {
    BaseObject::OnAwake();
    liveCams = this;
}
void FishingCamController::OnDestroy() {
    BaseObject::OnDestroy();
    if (liveCams.Get().Get() == this) liveCams = nullptr;
}

// ---- not written yet
void FishingCamController::ChangeCamera(FishingCamState, const Ref<Entity>&, float) {}
FishingCamState FishingCamController::GetCamState() const { return FishingCamState::None; }
void FishingCamController::TweenDistance(float, float) {}
