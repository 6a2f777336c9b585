/*
 * Carries a cast from the choice of rod and bait through the bite and the pull on the line to the
 * catch or its loss. hookState says what the hook offers and hookedFishUnit which fish hangs on
 * it; the two have to change together. A throw turns the held fish into bait or frees it, sinking
 * starts the fishing, and a bite ends in FishHooked, EatBait or AttackFish. EndFishing then
 * settles the catch, or LineBroken lets the fish go. The windows and the rod learn of these steps
 * through events, while the bait fish and the landed fish are kept in the disk data.
 */
#include "fishing/FishingModule.h"
#include "animation/BaseAnimationSystem.h"
#include "config/KeyRecords.h"
#include "config/animals/AnimalInfoCfg.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/GearCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "fishing/windows/FishingHookedWindow.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "outings/BuiltInGameModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TutorialModule.h"
#include "resources/Resources.h"
#include "scene/injects/BaseInject.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "tweens/ShortcutExtensions.h"
#include "ui/TopMiddleMessage.h"

// ---- what the player fishes with

void FishingModule::Init(const string& rodId, HookState hook) {
    SetRod(rodId);
    SetHookState(hook);
}
// The rod's record is in place before the event goes out, so listeners that ask for the current
// rod get the new one.
void FishingModule::SetRod(const string& rodId) {
    currentRodVO = FishingRodCfg::Instance()->GetData(rodId);
    SaveCurrentFishingRod(rodId);
}
// Stores the id and tells the listeners, but leaves currentRodVO as it is; to change the rod in
// hand, go through SetRod.
void FishingModule::SaveCurrentFishingRod(const string& rodId) {
    FishingDiskData()->SaveCurrentFishingRod(rodId);
    FishingEvent->PostEvent(FishingEventName::OnChangeRod, rodId);
}
Ref<Sprite> FishingModule::GetHookIcon(const string& rodId) const { return Load<Sprite>(hookIconRes + rodId); }

// ---- what is on the hook

void FishingModule::SetHookState(HookState state) {
    // The saved bait fish must not outlive the bait, so these three states drop it. Change the
    // state through here rather than by assignment, or a fish already eaten would stay in the
    // save.
    hookState = state;
    if (state == HookState::None || state == HookState::Empty || state == HookState::BasicBait)
        FishingDiskData()->SetBaitFish(nullptr);    // eaten
}
void FishingModule::ChangeHookStateOnFishing(FishType size) { SetHookState(Holding(size)); }
// Turns what the hook holds into bait and returns false if the result matches a fish that can be
// freed. OnThrowingForward then lets that fish swim off.
bool FishingModule::ChangeHookStateOnThrowing() {
    SetHookState(AsBait(hookState));
    return !IsMatchBait(HookState::CanBeFreedFish);
}
void FishingModule::UpgradeHookState() { SetHookState(Larger(hookState)); }
void FishingModule::DowngradeHookState() { SetHookState(Smaller(hookState)); }
void FishingModule::ChangeHookStateOnDied() { SetHookState(Dead(hookState)); }

void FishingModule::ChangeHookStateInBaitWindow(string fishId) {
    if (!GetStorageFishCount(fishId)) return;    // a second tap
    // The chosen fish leaves the storage before the earlier bait returns to it, so its place is
    // already free by then.
    RemoveStorageFish(fishId, 1);
    SettleLandedFish();    // the last bait goes back
    ChangeHookStateOnFishing(FishUnitCfg::Instance()->GetData(fishId)->FishType);
    ChangeFishToBait("");
    // Comes last because ChangeFishToBait puts a landed fish, if one is stored, into the same slot
    // and would overwrite this one.
    FishingDiskData()->SetBaitFish(FishValueData::Of(fishId, 1));
}
// Makes bait of the fish on the hook. An empty id means that it came from the storage and is not
// to be counted as hooked.
void FishingModule::ChangeFishToBait(const string& fishUnitId) {
    // The fish moves from the landed slot to the bait slot, so it is never kept in both and cannot
    // be settled as a catch later on.
    if (const auto landed = FishingDiskData()->TakeLandedFish()) FishingDiskData()->SetBaitFish(landed);
    if (!fishUnitId.empty()) SetHookedFishCount(fishUnitId, 1);
    missingBait = {};
    fishingSceneController->fishingRod->ChangeFishToBait();
    // Posted before the fish is cleared, since listeners receive it as the argument.
    FishingEvent->PostEvent(FishingEventName::OnChangeFishToBait, hookedFishUnit);
    ClearHookedFishUnit();
}
void FishingModule::ClearHookedFishUnit() {
    // Tests the raw pointer because callers such as BaitBeEaten destroy the entity just before.
    // The field must still be emptied and the listeners told, even if the fish no longer counts as
    // alive.
    if (!hookedFishUnit.pointer) return;    // also one that is being destroyed
    hookedFishUnit = nullptr;
    FishingEvent->PostEvent(FishingEventName::FishHookedStateChanged, nullptr);
}
// Takes the hook back to plain bait once the catch is dealt with. The landed fish is taken out and
// dropped here, so a later settling does not find it again.
void FishingModule::ResetStateOnHookFishReset() {
    FishingDiskData()->TakeLandedFish();    // its place is found
    if (hookedFishUnit) hookedFishUnit->entity->Destroy();
    SetHookState(HookState::BasicBait);
    ClearHookedFishUnit();
}

// ---- who bites

static FishBite BiteOnHook(const FishingModule& sea, const Ref<FishUnit>& fish) {
    // Gathers all that BiteOf decides by: the fish, the hook state, the fish already hooked or
    // null, and the two exceptions to the bait rules. The three questions below share this one
    // answer, so they cannot contradict each other.
    const auto hooked = sea.hookedFishUnit ? sea.hookedFishUnit->FishUnitVO() : nullptr;
    return BiteOf(
        *fish->FishUnitVO(), sea.hookState, hooked.Get(), sea.ignoreBait, sea.GetSkillStatus(FishingFuncItemId::ProtectedHook));
}
// A fish that eats and flees counts as well; ask IsFishCanEatBaitThenFlee to tell it from one that
// stays on the hook. An attacker does not count.
bool FishingModule::IsFishCanEatCurrentBait(const Ref<FishUnit>& fish) const {
    const auto bite = BiteOnHook(*this, fish);
    return bite == FishBite::Takes || bite == FishBite::EatsAndFlees;
}
bool FishingModule::IsFishCanEatBaitThenFlee(const Ref<FishUnit>& fish) const {
    return BiteOnHook(*this, fish) == FishBite::EatsAndFlees;
}
bool FishingModule::IsGoingToAttactHookFish(const Ref<FishUnit>& fish) const {
    return BiteOnHook(*this, fish) == FishBite::Attacks;
}
float FishingModule::GetFishHookRange(const Ref<FishUnit>& fish) const {
    // Starts from the fish's own range and adds that of each bell in effect, so both bells can
    // count at once. A range of 10 and one bell worth 5 give 15.
    int range = fish->FishUnitVO()->HookRange;
    for (const char* bell : {FishingFuncItemId::AttractHook, FishingFuncItemId::RepelHook})
        if (GetSkillStatus(bell)) range += FishingShopItemCfg::Instance()->GetData(bell)->HookRange;
    return float(range);
}

// ---- from the cast to the bite

void FishingModule::StartFishing() { FishingEvent->PostEvent(FishingEventName::OnStartFishing); }
void FishingModule::OnStartFishingUI() { FishingEvent->PostEvent(FishingEventName::OnStartFishing_UI); }
void FishingModule::OnEndFishingUI() { FishingEvent->PostEvent(FishingEventName::OnEndFishing_UI); }

static void SendHome(const FishUnit& fish) {
    // The area is held weakly and may be gone. The fish then keeps its present parent but still
    // swims to where it came from.
    if (auto area = fish.ownArea.Lock()) fish.entity->SetParent(area->fishCreatedTrans);
    TweenToShortCutExtensions::TweenMoveTo(fish.entity, 3, fish.originUnitPos);
}
void FishingModule::OnThrowingForward() {
    // The call stands on the left so that the hook state is turned into bait on every throw, with
    // or without a fish on the hook.
    if (!ChangeHookStateOnThrowing() && hookedFishUnit) {
        SetHookState(HookState::Empty);
        hookedFishUnit->isOnFreed = true;
        hookedFishUnit->SendEvent(BDFishEventName::OnFreed);
        SendHome(*hookedFishUnit);
        ClearHookedFishUnit();
    }
    // Comes after the freeing, so the larger hook works on the final state. EndFishing takes the
    // step back if nothing was caught.
    if (GetSkillStatus(FishingFuncItemId::LargeHook)) UpgradeHookState();
    AudioModule->PlayEffect(AudioKey::Fishing_Rod_Out);
    FishingEvent->PostEvent(FishingEventName::OnThrowingForward);
}
void FishingModule::TouchWaterGround() {
    ResetClickDuration();
    FishingEvent->PostEvent(FishingEventName::OnHookTouchedWater);
}
// Fishing counts as started only when the hook sinks, not at the first touch of the water;
// TouchGround and EndFishing end it.
void FishingModule::TouchWaterSinkGround() {
    isStartFishing = true;
    FishingEvent->PostEvent(FishingEventName::OnHookTouchedWaterSink);
}
void FishingModule::TouchGround() {
    isStartFishing = false;
    FishingEvent->PostEvent(FishingEventName::OnHookTouchedGround, hookedFishUnit);
}
void FishingModule::TouchDeck() { FishingEvent->PostEvent(FishingEventName::OnHookTouchedDeck, hookedFishUnit); }

void FishingModule::FishHooked(const Ref<FishUnit>& fish) {
    if (hookedFishUnit == fish) return;                       // it hangs there already
    // The fish hooked so far served as bait for this one. The check above has to come first, or a
    // fish reported twice would destroy itself.
    if (hookedFishUnit) hookedFishUnit->entity->Destroy();    // it has just been swallowed
    hookedFishUnit = fish;
    // Said outright, because SetHookState drops the saved bait only for None, Empty and BasicBait,
    // while the hook now holds a fish.
    FishingDiskData()->SetBaitFish(nullptr);
    ChangeHookStateOnFishing(fish->FishType());
    if (auto area = fish->ownArea.Lock()) RecordHookTime(area);
    FishingEvent->PostEvent(FishingEventName::OnBaitBeEaten);
    FishingEvent->PostEvent(FishingEventName::FishHookedStateChanged, fish);
    fish->SendEvent(BDFishEventName::OnFishHooked);
    TopMiddleMessage::Show(fish->FishUnitVO()->FishUnitName + Localized("上钩了！"));
    AudioModule->PlayEffect(AudioKey::Fishing_HookFish);
    BehaviorActionModule::Instance()->WaitDelay(0.3f, {this, [] {
        TutorialModule->TriggerTutorial(TutorialId::Tutorial_Fishing_FirstPlay, TutorialTrigger_Fishing::OnHookFish);
    }});
}
void FishingModule::EatBait(const Ref<FishUnit>& fish) {
    // Notes which bait would have been needed, one size below the fish: small for a medium one,
    // medium for a large one. A huge fish only gets its message, and a small one passes in
    // silence. In each case the bait is gone and the hook may come back by itself.
    switch (fish->FishType()) {
    case FishType::Small: break;
    case FishType::Medium:
        missingBait = FishType::Small;
        TopMiddleMessage::Show("需要小型鱼制作的鱼饵");
        break;
    case FishType::Large:
        missingBait = FishType::Medium;
        TopMiddleMessage::Show("需要中型鱼制作的鱼饵");
        break;
    case FishType::Huge: TopMiddleMessage::Show("大型鱼会吃掉所有类型的鱼饵！"); break;
    }
    SetHookState(HookState::Empty);
    FishingEvent->PostEvent(FishingEventName::OnBaitBeEaten);
    AutoTakeBackHook();
}
void FishingModule::BaitBeEaten() {
    if (!hookedFishUnit) return;
    // The entity goes first and the reference last; ClearHookedFishUnit copes with a fish already
    // destroyed and tells the listeners.
    hookedFishUnit->entity->Destroy();
    SetHookState(HookState::Empty);
    ClearHookedFishUnit();
}
void FishingModule::AttackFish(const Ref<FishUnit>& attacker) {
    // The victim stays on the hook and can still be landed, but as a dead fish: isDied travels
    // into the landed record in EndFishing.
    const auto fish = hookedFishUnit;
    if (!fish) return;
    Log("{0} 被 {1} 恰掉了", fish->FishUnitVO()->FishUnitName, attacker->FishUnitVO()->FishUnitName);
    InjectCreaterUtil::Instance()->ShootInject("FishBloodEffect_Scene", fish, fish->unitTransform->Position(), fishingScene);
    if (auto figure = fish->AnimSystem()) figure->ClearAllTrack();
    fish->SendEvent(BDFishEventName::BeAttacked);
    fish->isDied = true;
    if (auto path = fish->PathController()) {
        // The status has to be set before ChangeSpeed, which would otherwise still work from that
        // of a living fish.
        path->fishStatus = FishStatus::Died;
        path->ChangeSpeed();
    }
    ChangeHookStateOnDied();
    TopMiddleMessage::Show("被大鱼攻击…");
}
void FishingModule::AutoTakeBackHook() {
    // There is no rod to wind once the scene has been forgotten.
    if (!fishingSceneController) return;
    const auto& rod = fishingSceneController->fishingRod;
    // The quick device winds in by itself as well, so either device is enough to start it; this
    // flag only sets the pace.
    rod->quickAutoTakeBack = GetSkillStatus(FishingFuncItemId::QuickTakeUpDevice);
    if (rod->quickAutoTakeBack || GetSkillStatus(FishingFuncItemId::AutoTakeUpDevice)) rod->autoTakeBackHook = true;
}

// ---- the line

float FishingModule::GetFishingLineStrength() const {
    // The helpers' Skill bonus is a factor on the sum of rod and line: 90 with a factor of 1.1
    // holds 99.
    return GetFishingEquipmentStatus()->brokenValue * GetAnimalBonusValue(AnimalAttributeType::Skill);
}
float FishingModule::GetCurrentFishStrength(const Ref<FishUnit>& fish) const {
    const auto strength = float(fish->FishUnitVO()->Strength);
    // A fish pulls with its full strength only while it struggles and with a tenth otherwise: 50
    // becomes 5. That is why pulling between struggles strains the line so much less.
    return fish->FishStatus() == FishStatus::Struggling ? strength : strength * 0.1f;
}
int FishingModule::GetCurrentStrengthStatus() const { return GetFishingEquipmentStatus()->strength; }

void FishingModule::IncreaseClickDuration(double pullStart) {
    if (!hookedFishUnit) return;
    const float fish = GetCurrentFishStrength(hookedFishUnit) + float(additionalFishStrength);
    // Pull comes first in the condition, so the tension is updated even when the line is already
    // marked as broken. Past this line it has just given way, which is announced once.
    if (!tension.Pull(Frame::time - pullStart, fish, GetFishingLineStrength()) || lineBreak) return;
    tension.percent = 1;
    DisconnectFishingLine();
}
void FishingModule::DecreaseClickDuration() {
    tension.Rest(Frame::deltaTime, GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingLineDecreaseValue);
}
void FishingModule::OnStartStruggle(const Ref<FishUnit>& fish) {
    FishingEvent->PostEvent(FishingEventName::OnStartStruggle, fish);
}
void FishingModule::OnStopStruggle(const Ref<FishUnit>& fish) { FishingEvent->PostEvent(FishingEventName::OnStopStruggle, fish); }

// Only announces the break; the fish stays on the hook until LineBroken is called, so listeners
// can still use it.
void FishingModule::DisconnectFishingLine() {
    TopMiddleMessage::Show("鱼线被扯断！注意拉线时机噢");
    FishingEvent->PostEvent(FishingEventName::OnDisconnectFishingLine, hookedFishUnit);    // the rod says LineBroken
}
void FishingModule::LineBroken() {
    // A reference of its own keeps the fish at hand until it has been told and sent home. None as
    // the hook state also drops the saved bait.
    const auto fish = hookedFishUnit;
    if (!fish) return;
    SetHookState(HookState::None);
    fish->SendEvent(BDFishEventName::OnLineBroken);
    SendHome(*fish);
    ClearHookedFishUnit();
    ResetClickDuration();
}

// ---- the catch

void FishingModule::EndFishing() {
    isStartFishing = false;
    // Each finished cast uses up one large hook and one paper plane if they are in effect, whether
    // or not anything was caught.
    for (const string itemId : {FishingFuncItemId::LargeHook, FishingFuncItemId::AirPlane}) {
        if (!GetSkillStatus(itemId)) continue;
        RemoveTempItem(ItemCount::Of(itemId, 1));
        // Undoes the step up made in OnThrowingForward. With a fish on the hook the state comes
        // from its size, so it must stay.
        if (itemId == FishingFuncItemId::LargeHook && !IsHookedFish()) DowngradeHookState();
    }
    if (hookedFishUnit) {
        const auto fish = hookedFishUnit->FishUnitVO();
        // Stored at once, so the catch survives even if the game ends before the player has
        // decided what to do with it.
        FishingDiskData()->SetLandedFish(FishValueData::Of(fish->FishUnitId, 1, hookedFishUnit->isDied));
        AddScore(fish->Point);
        UploadRankInfo();
        if (hookedFishUnit->bubble) hookedFishUnit->bubble->Stop();
        RemoveSummonFish(fish->FishUnitId);
        // A caught fish that had been lured is struck from the saved list, or ComeBackWithGuests
        // would bring it back on the next visit.
        if (auto area = hookedFishUnit->ownArea.Lock(); area && area->staticLocalPos)
            FishingDiskData()->RemoveLuredFish(fish->FishUnitId);
        GameStatisticsModule->AddNumber(GameStatisticsKey::HookFish, fish->FishUnitId, 1);
        TaskModule->TriggerTaskEvent(TaskEventType::HookFish, {fish->FishUnitId});
        AudioModule->PlayEffect(AudioKey::Fishing_GetFish);
        FishingHookedWindow::Instance()->Show();
        // Who has decided by then hears it with the next one: without a bait nobody asks for fish, and no bigger ones come
        BehaviorActionModule::Instance()->WaitDelay(1, {this, [this] {
            if (GetIsHookedFishCanTurnToBait()) TutorialModule->EnterTutorial(TutorialId::Tutorial_Fishing_GetFirst);
        }});
    }
    CheckIsCompleteRunningQuest();
    // Stands outside the catch, so the helpers tire with empty casts too.
    AddAnimalHelpedTimes();
    FishingEvent->PostEvent(FishingEventName::OnEndFishing);
}
void FishingModule::AddScore(int score) {
    RefreshWeeklyDoubleReward();    // Monday may have come while he was here
    // Read before the score is added, to notice a rise. The extra is worked out before the weekly
    // allowance shrinks by it: a score of 30 with an extra of 30 adds 60 and takes 30 off the
    // allowance.
    const int level = GetCurrentLevel();
    extraScore = GetWeeklyDoubleScore(score);
    ReduceDailyDoubleMedal(extraScore);
    BuiltInGameModule->AddScore(BuiltInGameId::Fishing, score + extraScore);
    if (GetCurrentLevel() <= level) return;
    // Counts one rise for each catch, even if the score should jump over several levels.
    GameStatisticsModule->AddNumber(GameStatisticsKey::FishGrade, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::FishGrade, {EventActionType::Statistics});
}
int FishingModule::GetCurrentLevel() const { return BuiltInGameModule->GetCurrentLevel(BuiltInGameId::Fishing); }
