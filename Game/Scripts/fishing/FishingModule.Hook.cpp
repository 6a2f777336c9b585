#include "fishing/FishingModule.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishUnit.h"
#include "graphics/Sprite.h"
#include "outings/BuiltInGameModule.h"
#include "resources/Resources.h"

Ref<Sprite> FishingModule::GetHookIcon(const string& rodId) const { return Load<Sprite>(hookIconRes + rodId); }
void FishingModule::SetHookState(HookState state) { hookState = state; }
void FishingModule::StartFishing() { FishingEvent->PostEvent(FishingEventName::OnStartFishing); }
void FishingModule::OnStartFishingUI() { FishingEvent->PostEvent(FishingEventName::OnStartFishing_UI); }
void FishingModule::OnEndFishingUI() { FishingEvent->PostEvent(FishingEventName::OnEndFishing_UI); }
int FishingModule::GetCurrentLevel() const { return BuiltInGameModule->GetCurrentLevel(BuiltInGameId::Fishing); }
void FishingModule::OnStartStruggle(const Ref<FishUnit>& fish) { FishingEvent->PostEvent(FishingEventName::OnStartStruggle, fish); }
void FishingModule::OnStopStruggle(const Ref<FishUnit>& fish) { FishingEvent->PostEvent(FishingEventName::OnStopStruggle, fish); }

// ---- not written yet
void FishingModule::Init(const string& rodId, HookState hook) {}
void FishingModule::SetRod(const string& rodId) {}
void FishingModule::SaveCurrentFishingRod(const string& rodId) {}
void FishingModule::ChangeHookStateOnFishing(FishType size) {}
bool FishingModule::ChangeHookStateOnThrowing() { return false; }
void FishingModule::UpgradeHookState() {}
void FishingModule::DowngradeHookState() {}
void FishingModule::ChangeHookStateOnDied() {}
void FishingModule::ChangeHookStateInBaitWindow(const string& fishId) {}
void FishingModule::ChangeFishToBait(const string& fishUnitId) {}
bool FishingModule::IsFishCanEatCurrentBait(const Ref<FishUnit>& fish) const { return false; }
bool FishingModule::IsFishCanEatBaitThenFlee(const Ref<FishUnit>& fish) const { return false; }
bool FishingModule::IsGoingToAttactHookFish(const Ref<FishUnit>& fish) const { return false; }
float FishingModule::GetFishHookRange(const Ref<FishUnit>& fish) const { return 0; }
void FishingModule::OnThrowingForward() {}
void FishingModule::TouchWaterGround() {}
void FishingModule::TouchWaterSinkGround() {}
void FishingModule::TouchGround() {}
void FishingModule::TouchDeck() {}
void FishingModule::FishHooked(const Ref<FishUnit>& fish) {}
void FishingModule::EatBait(const Ref<FishUnit>& fish) {}
void FishingModule::BaitBeEaten() {}
void FishingModule::AttackFish(const Ref<FishUnit>& attacker) {}
void FishingModule::AutoTakeBackHook() {}
void FishingModule::ClearHookedFishUnit() {}
void FishingModule::ResetStateOnHookFishReset() {}
void FishingModule::DisconnectFishingLine() {}
void FishingModule::LineBroken() {}
void FishingModule::EndFishing() {}
void FishingModule::AddScore(int score) {}
float FishingModule::GetFishingLineStrength() const { return 0; }
float FishingModule::GetCurrentFishStrength(const Ref<FishUnit>& fish) const { return 0; }
int FishingModule::GetCurrentStrengthStatus() const { return 0; }
void FishingModule::IncreaseClickDuration(double pullStart) {}
void FishingModule::DecreaseClickDuration() {}
