/*
 * Keeps the player's chests and the rare fish that can be summoned, with FishingDiskData as the
 * store behind both. Picking up a chest stores it and books the next one for the sea; opening it
 * takes it out of the store and pays its rewards. A summoned fish lives on a clock made of
 * summonStartTime and summonFishDuration: OnSommonFish sets both, and the expiry checks read them
 * to tell when the guest may be removed.
 */
#include "fishing/FishingModule.h"
#include "config/KeyRecords.h"
#include "config/fishing/FishCfg.h"
#include "config/items/ItemCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishUnit.h"
#include "fishing/sea/FishingSceneController.h"
#include "flow/BehaviorActionModule.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TimeModule.h"
#include "progress/TreasureRewardWindow.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "ui/TopMiddleMessage.h"

// ---- chests that float in the sea

int FishingModule::RefreshChestTime() const { return fishingSceneController ? fishingSceneController->checkRefreshTime : 0; }
const List<string>& FishingModule::GetChests() const { return FishingDiskData()->GetChests(); }
int FishingModule::GetChestCount() const { return GetChests().Count(); }

void FishingModule::OnGetChest(const string& chestId) {
    FishingDiskData()->AddChest(chestId);
    // Each sea has its own: who comes back later finds enough of them
    BehaviorActionModule::Instance()->WaitDelay(
        float(RefreshChestTime()), {Weak(fishingSceneController), [this] { GenerateChest(); }});
    FishingEvent->PostEvent(FishingEventName::OnChestChanged, true);
    AudioModule->PlayEffect(AudioKey::Fishing_GetWoodBox);
}
// The delayed call from OnGetChest can arrive after the player has left the sea, so scene and
// controller are both checked again here; without them no chest is made.
void FishingModule::GenerateChest() {
    if (InFishingScene() && fishingSceneController) fishingSceneController->GenerateChest();
}

void FishingModule::OnOpenChest(string chestId) {
    if (!GetChests().Contains(chestId)) return;    // a second tap
    if (!FishingChestCfg::Instance()->HasData(chestId)) return TopMiddleMessage::Show(ItemCfg::Wrapped()->Desc);
    // The chest leaves the store before anything is paid, so no reward goes out while it could
    // still be opened again.
    FishingDiskData()->RemoveChest(chestId);
    const auto chest = FishingChestCfg::Instance()->GetData(chestId);
    auto gains = New<TreasureRewardParam>();
    gains->isUseBlur = false;
    gains->rewards.Add(ItemCount::Of(chest->RewardId_First, FishingChestVO::GetRandomCount(chest->Count_First)));
    if (!chest->RewardId_Second.empty())
        gains->rewards.Add(ItemCount::Of(chest->RewardId_Second, FishingChestVO::GetRandomCount(chest->Count_Second)));
    ItemModule->AddItem(gains->rewards, CurrencySourceType::FishingReward, chestId);
    TreasureRewardWindow::Instance()->Show(gains);
    FishingEvent->PostEvent(FishingEventName::OnChestChanged, false);
}

// ---- guests that come when they are called

string FishingModule::GetCurrentRareFishId() const { return FishingDiskData()->currentRareFishId; }
bool FishingModule::HasSummonFish() const { return FishingDiskData()->HasSummonFish(); }
int FishingModule::GetSummonCount(const string& rareFishId) const { return FishingDiskData()->GetSummonCount(rareFishId); }
// Every Count hooked fish of the asked kind buy one summon, and the division drops the rest: at a
// price of 3, with 10 hooked and 1 summon used, 10 / 3 - 1 leaves 2. A Count of 0 would divide by
// zero, so it is answered with 0.
int FishingModule::GetRemainSummonCount(const string& rareFishId) const {
    const auto price = FishingRareFishCfg::Instance()->GetData(rareFishId)->PreFish;
    return price->Count ? GetHookedFishSumCount(price->ItemId) / price->Count - GetSummonCount(rareFishId) : 0;
}

void FishingModule::OnSommonFish(string rareFishId) {
    const auto guest = FishingRareFishCfg::Instance()->GetData(rareFishId);
    summonFishDuration = float(guest->Duration);
    FishingDiskData()->AddSummonCount(rareFishId);
    RefreshRareFish(rareFishId, guest->Location, FishState::Scene);
    summonStartTime = TimeModule->GetOATimeValue_S();
    GameStatisticsModule->AddNumber(GameStatisticsKey::SummonFish, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::SummonFish, {rareFishId, EventActionType::Statistics});
    FishingEvent->PostEvent(FishingEventName::OnSommonFish, rareFishId);
}
bool FishingModule::IsSummonFishOutOfDate() const { return HasSummonFish() && GetSummonFishRemainTime() < 0; }
bool FishingModule::IsHookedRareFish() const { return hookedFishUnit && hookedFishUnit->fishUnitId == GetCurrentRareFishId(); }
// An expired guest that hangs on the hook has to stay, or it would vanish while the player is
// still pulling it in.
bool FishingModule::IsNeedToRemoveSummonFish() const { return IsSummonFishOutOfDate() && !IsHookedRareFish(); }
float FishingModule::GetSummonFishRemainTime() const {
    // Started at 1000 with a duration of 120, the guest has 30 left at 1090 and -1 at 1121. At
    // exactly 0 it is still in time, since IsSummonFishOutOfDate asks for less than 0.
    return summonFishDuration - float(TimeModule->GetOATimeValue_S() - summonStartTime);
}
void FishingModule::RemoveSummonFish() { FishingDiskData()->RemoveSummonFish(); }
void FishingModule::RemoveSummonFish(const string& rareFishId) {
    if (rareFishId == GetCurrentRareFishId()) RemoveSummonFish();
}
