/*
 * Opens and closes the sea scene and passes input, boats and camera changes between the windows
 * and the scene. ShowFishingScene creates the scene switched off, and ShowScene enters it, at once
 * or behind the curtain; however the player goes home, ExitFishingScene saves what must last and
 * ForgetScene drops the rest. The references into the scene are therefore valid only between these
 * two, and calls that can come late check for them. Fish that were lured or summoned outlast the
 * scene and are set out again on the next visit.
 */
#include "fishing/FishingModule.h"
#include "config/KeyRecords.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishUnit.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingCamController.h"
#include "fishing/sea/FishingSceneController.h"
#include "fishing/sea/FishingShip.h"
#include "fishing/windows/FishingWindow.h"
#include "localization/LocalizationManager.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "progress/TimeModule.h"
#include "resources/Resources.h"
#include "scene/ClimateModule.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "ui/TopMiddleMessage.h"
#include "units/PlayModule.h"

SUPPLY(FishingModule);

// ---- in and out of the sea

void FishingModule::CheckInit() {
    RefreshWeeklyDoubleReward();
    const Action<> settle{Weak(this), &FishingModule::OnTownPlays};
    // Removed before it is added, so a repeated CheckInit still leaves one listener. The weak
    // reference keeps the event center from holding the module alive.
    PlayModule->PlayEventCenter->RemoveListener(PlayEventName::OnStartPlaying, settle);
    PlayModule->PlayEventCenter->AddListener(PlayEventName::OnStartPlaying, settle);
}
/// The game has ended before he could say what becomes of his fish.
void FishingModule::OnTownPlays() {
    // While he is at sea the fish may still be waiting for his decision, so it is left alone.
    if (!InFishingScene()) SettleLandedFish();
}

Ref<Entity> FishingModule::GetOrCreateScene() {
    if (fishingScene) return fishingScene;
    const auto pattern = BuiltInGameModule->GetGameResouces(BuiltInGameResourceId::FishingScene);
    if (!pattern) return nullptr;
    fishingScene = Instantiate(pattern);
    // Stays off until ShowScene goes there, because InFishingScene takes an active scene to mean
    // that the player has arrived.
    fishingScene->SetActive(false);
    return fishingScene;
}
bool FishingModule::InFishingScene() const { return fishingScene && fishingScene->IsActive(); }

bool FishingModule::ShowFishingScene(bool useEffect) {
    // The curtain counts as well: while it closes the scene is not active yet, and a second tap
    // would start another one.
    if (InFishingScene() || curtain) return true;    // a second tap
    if (!GetOrCreateScene()) {
        LogError("未找到钓鱼场景");
        return false;
    }
    if (useEffect)
        curtain = EffectModule->PlayCutToEffect(CutToEffectId::CutToEffect_Points, 0.5f, {this, &FishingModule::ShowScene});
    else ShowScene();
    RefreshWeeklyDoubleReward();
    return true;
}
void FishingModule::ShowScene() {
    curtain = nullptr;
    if (!fishingScene) return;    // he has left meanwhile
    // The clean-up hangs on onLeft, so it runs whichever way the outing ends and not just through
    // ExitFishingSceneToMainScene.
    Outing::GoTo({.scene = fishingScene,
        .music = BGMId::BGM_Fishing,
        .window = FishingWindow::Instance(),
        .onLeft = {this, &FishingModule::ExitFishingScene}});
    ClimateModule->ClearClimate();    // the town's
    ComeBackWithGuests();
}
/// Whom his baits have called looks for him at the jetty. So does his rare guest, whose time has stood still meanwhile.
void FishingModule::ComeBackWithGuests() {
    for (auto& fish : FishingDiskData()->luredFishes) AddFishUnitArea(fish->fishId, 1, fish->depth, FishState::Scene);
    if (!HasSummonFish()) return;
    const auto guest = FishingRareFishCfg::Instance()->GetData(GetCurrentRareFishId());
    // ExitFishingScene has stored what was left of the guest's time: 40 seconds left then are 40
    // seconds now. With nothing stored he gets his full duration, and the clock starts from the
    // moment of return.
    if (summonFishDuration <= 0) summonFishDuration = float(guest->Duration);    // the game has ended since
    summonStartTime = TimeModule->GetOATimeValue_S();
    RefreshRareFish(guest->FishId, guest->Location, FishState::Scene);
}

void FishingModule::ExitFishingSceneToMainScene() {
    if (InFishingScene()) Outing::GoHome();
}
/// However he has left: he is at home already.
void FishingModule::ExitFishingScene() {
    // The catch is settled and the guest's remaining time read before the scene is dropped.
    SettleLandedFish();
    summonFishDuration = GetSummonFishRemainTime();
    ForgetScene();
    ClimateModule->ClearClimate();
}
// Goes further than ExitFishingScene: the pool, the guest's clock and the rod in hand are
// forgotten too, so nothing of them carries over to whoever plays next.
void FishingModule::OnPlayerLeft() {
    ForgetScene();
    ForgetFishingPool();
    summonStartTime = 0;
    summonFishDuration = 0;
    currentRodVO = nullptr;
    missingBait = {};
}
void FishingModule::ForgetScene() {
    // Works without a scene too, so leaving the sea and then the game may run it twice. Any new
    // reference into the scene has to be emptied here as well, or it would point at destroyed
    // entities.
    if (fishingScene) fishingScene->Destroy();
    fishingScene = hookTransform = hookedHookTransform = rodProtectHook = baseThrowPoint = nullptr;
    fishingSceneController = nullptr;
    fishingSceneMoveAnchor = nullptr;
    curtain = nullptr;
    sceneFishAreas.Clear();
    refreshFishMap.Clear();
    hookedFishUnit = nullptr;
    hookState = HookState::Unknown;
    ResetClickDuration();
    ResetAdditionalFishStrength();
    isStartFishing = intoOrOutOfWater = false;
    CancelClickFishing();
}

bool FishingModule::GetIsFirstPlay() const { return !FishingDiskData()->GetIsFirstPlayed(); }
void FishingModule::SetFirstPlay() {
    FishingDiskData()->SetIsFirstPlayed();
    FishingEvent->PostEvent(FishingEventName::OnFirstPlay);
}
// The depth as a share of the water: 0 at the surface, 1 at the sea bed, negative above the water.
// With the surface at 0, the bed at -20 and the hook at -5 it is 0.25. Needs the scene and a hook.
float FishingModule::GetHookPositionDepth() const {
    const float surface = fishingSceneController->seaLevel->Position().y;
    return (hookTransform->Position().y - surface) / (fishingSceneController->seaBed->Position().y - surface);
}
void FishingModule::OnFishingItemPropChangde(const List<Ref<ItemCount>>& items) {
    // Only the first item of the list goes out with the event; an empty list posts nothing.
    if (!items.IsEmpty()) FishingEvent->PostEvent(FishingEventName::OnFishingItemPropChangde, items[0]);
}

// ---- from the HUD to the rod

void FishingModule::StartClickFishing() { clickFishingDownTime = Frame::time; }
void FishingModule::EndClickFishing() {
    if (clickFishingDownTime < 0) return;    // he has pressed to wind in, and the line broke
    // Takes the time of the press and puts -1 back in one step, so a second release is ignored by
    // the check above. Pressed at 10.0 and released at 10.8, it was held for 0.8.
    holdingTime = float(Frame::time - std::exchange(clickFishingDownTime, -1));
    fishingSceneController->fishingRod->EndClickFishing(holdingTime);
}
void FishingModule::StartClickTakingBack() { fishingSceneController->fishingRod->StartClickTakingBack(); }
void FishingModule::EndClickTakingBack() {
    if (!fishingSceneController) return;    // the finger was still down when he left
    fishingSceneController->fishingRod->EndClickTakingBack();
    FishingEvent->PostEvent(FishingEventName::OnEndPullFishingLine);
}

// ---- boats

void FishingModule::TakeShip(const string& shipId) {
    fishingSceneController->OnInitShip(shipId);
    FishingEvent->PostEvent(FishingEventName::OnInitShip, shipId);
}
void FishingModule::BackToGround() {
    // The limit is the storage he has without a boat. Exactly that many may come ashore; with one
    // more he stays aboard and only gets the message.
    const int most = GetInitialFishingStorageCount();
    if (GetStorageFishCounts() > most)
        return TopMiddleMessage::Show(Format(Localized("最多只能带{0}条鱼上岸，请卖掉部分鱼"), most));
    const auto& player = fishingSceneController->role;
    // Takes the shore position as parent without keeping the old place in the world, then zeroes
    // the offset so that he stands right on it.
    player->SetParent(fishingSceneController->originPlayerPos, false);
    player->localPosition = Vector3(0);
    if (auto cameras = FishingCamController::Instance()) cameras->ChangeCamera(FishingCamState::Shore);
    FishingEvent->PostEvent(FishingEventName::OnBackToGround);
}
bool FishingModule::IsOnShip() const { return fishingSceneController && fishingSceneController->isOnShip; }
Ref<FishingShip> FishingModule::CurrentShip() const {
    return fishingSceneController ? fishingSceneController->currentFishingShip : nullptr;
}
void FishingModule::OnShipLeavePort() { FishingEvent->PostEvent(FishingEventName::OnShipLeavePort); }
void FishingModule::OnShipEnterPort() { FishingEvent->PostEvent(FishingEventName::OnShipEnterPort); }

FishingCamState FishingModule::CamaState() const {
    const auto cameras = FishingCamController::Instance();
    // Without a camera controller the answer is None, which IsInFishing reads as not fishing.
    return cameras ? cameras->GetCamState() : FishingCamState::None;
}
bool FishingModule::IsInFishing() const {
    const auto state = CamaState();
    // Defined by exclusion, so a camera state added later counts as fishing unless it is listed
    // here.
    return state != FishingCamState::None && state != FishingCamState::Shore && state != FishingCamState::FollowShip;
}
void FishingModule::OnChangeCamera(FishingCamState state) { FishingEvent->PostEvent(FishingEventName::ChangeCamera, state); }
