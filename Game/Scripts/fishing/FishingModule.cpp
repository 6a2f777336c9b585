#include "fishing/FishingModule.h"
#include "config/KeyRecords.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/sea/FishingCamController.h"
#include "fishing/sea/FishingSceneController.h"
#include "fishing/sea/FishingShip.h"
#include "outings/Outing.h"

SUPPLY(FishingModule);

bool FishingModule::InFishingScene() const { return fishingScene && fishingScene->IsActive(); }
bool FishingModule::GetIsFirstPlay() const { return !FishingDiskData()->GetIsFirstPlayed(); }
bool FishingModule::IsOnShip() const { return fishingSceneController && fishingSceneController->isOnShip; }
Ref<FishingShip> FishingModule::CurrentShip() const { return fishingSceneController ? fishingSceneController->currentFishingShip : nullptr; }
void FishingModule::OnShipLeavePort() { FishingEvent->PostEvent(FishingEventName::OnShipLeavePort); }
void FishingModule::OnShipEnterPort() { FishingEvent->PostEvent(FishingEventName::OnShipEnterPort); }
void FishingModule::OnChangeCamera(FishingCamState state) { FishingEvent->PostEvent(FishingEventName::ChangeCamera, state); }

// ---- not written yet
void FishingModule::CheckInit() {}
void FishingModule::OnPlayerLeft() {}
bool FishingModule::ShowFishingScene(bool useEffect) { return false; }
void FishingModule::ExitFishingScene() {}
void FishingModule::ExitFishingSceneToMainScene() {}
Ref<Entity> FishingModule::GetOrCreateScene() { return nullptr; }
void FishingModule::SetFirstPlay() {}
float FishingModule::GetHookPositionDepth() const { return 0; }
void FishingModule::OnFishingItemPropChangde(const List<Ref<ItemCount>>& items) {}
void FishingModule::StartClickFishing() {}
void FishingModule::EndClickFishing() {}
void FishingModule::StartClickTakingBack() {}
void FishingModule::EndClickTakingBack() {}
void FishingModule::TakeShip(const string& shipId) {}
void FishingModule::BackToGround() {}
FishingCamState FishingModule::CamaState() const { return {}; }
bool FishingModule::IsInFishing() const { return false; }
