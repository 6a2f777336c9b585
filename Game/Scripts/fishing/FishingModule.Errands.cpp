/*
 * Tracks which fish have been caught, pays the catalogue reward of each, and runs a chain of
 * errands in table order. Catches and errand progress live in FishingDiskData, while reward marks
 * and unlock flags live in ObjectStateModule. An errand goes from SetRunningQuest through
 * CheckIsCompleteRunningQuest, which compares progress with the goal, to CompleteRunningQuest,
 * which hands the store the id of the next row. These steps look the running errand up through
 * GetRunningQuestVO, so they depend on the store being up to date.
 */
#include "fishing/FishingModule.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishingQuestCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "flow/BehaviorActionModule.h"
#include "items/ItemModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TreasureRewardWindow.h"

// ---- the catalogue

List<string> FishingModule::GetHookedFishes() const { return FishingDiskData()->GetHookedFishes(); }
bool FishingModule::HasHookedFish(const string& fishId) const { return !FishingDiskData()->GetIsFirstHookedFish(fishId); }
int FishingModule::GetHookedFishSumCount(const string& fishId) const { return FishingDiskData()->GetHookedFishSumCount(fishId); }
int FishingModule::GetHookedFishesSumCount() const { return FishingDiskData()->GetHookedFishesSumCount(); }
void FishingModule::ResetFirstHookedFishList() { FishingDiskData()->ResetHookedFishList(); }
List<Ref<FishUnitVO>> FishingModule::GetAllFishesFromCfg() const { return FishUnitCfg::Instance()->ConfigList(); }

bool FishingModule::HasCatalogMarkId(const string& fishId) const { return ObjectStateModule->HasMark(GetCatalogMarkId(fishId)); }
// Counts the fish whose reward is waiting: caught at least once, but without the mark that
// GetCatalogRewards sets.
int FishingModule::GetNotCollectedRewardFishCount() const {
    return GetAllFishesFromCfg()
        .Where([this](auto& fish) {
        return HasHookedFish(fish->FishUnitId) && !HasCatalogMarkId(fish->FishUnitId);
    }).Count();
}
int FishingModule::GetHasHookedFishCount(const string& areaId) const {
    return FishUnitCfg::Instance()->GetAreaFishes(areaId).Where([this](auto& fishId) { return HasHookedFish(fishId); }).Count();
}
int FishingModule::GetFishCatalogSumCount(const string& areaId) const {
    return FishUnitCfg::Instance()->GetAreaFishes(areaId).Count();
}
float FishingModule::GetFishCatalogProgress(const string& areaId) const {
    const int kinds = GetFishCatalogSumCount(areaId);
    // With 3 of 12 kinds caught this gives 0.25. An area without fish gives 0 instead of dividing
    // by zero.
    return kinds ? float(GetHasHookedFishCount(areaId)) / float(kinds) : 0;
}
void FishingModule::GetCatalogRewards(const List<string>& fishIds) {
    auto gains = New<TreasureRewardParam>();
    gains->isUseBlur = false;
    for (auto& fishId : fishIds) {
        // Fish not yet caught or already paid are passed over, so a caller may hand in a mixed
        // list. The mark is set within the loop, which also makes an id that is listed twice pay
        // once.
        if (!HasHookedFish(fishId) || HasCatalogMarkId(fishId)) continue;
        ObjectStateModule->Mark(GetCatalogMarkId(fishId));
        gains->rewards.AddRange(FishUnitCfg::Instance()->GetData(fishId)->CatalogReward);
    }
    if (gains->rewards.IsEmpty()) return;    // a second tap
    ItemModule->AddItem(gains->rewards, CurrencySourceType::FishingReward);
    TreasureRewardWindow::Instance()->Show(gains);
    FishingEvent->PostEvent(FishingEventName::OnCollectCatalogReward);
}

// ---- errands: one after the other, in the order of their table

bool FishingModule::GetIsRunningQuest(const string& questId) const { return FishingDiskData()->GetIsRunningQuest(questId); }
void FishingModule::RemoveRunningQuest(const string& questId, const string& nextQuestId) {
    FishingDiskData()->RemoveRunningQuest(questId, nextQuestId);
}
string FishingModule::GetNextQuestId() const { return FishingDiskData()->GetNextQuestId(); }
void FishingModule::SetNextQuestId(const string& questId) { FishingDiskData()->SetNextQuestId(questId); }
bool FishingModule::IsQuestAllFinished() const { return GetNextQuestId().empty(); }
bool FishingModule::IsQuestUnlocked() const { return ObjectStateModule->IsUnlock(FishingQuest); }
void FishingModule::UnlockQuest(bool unlock) {
    // The chain is put at the first row whichever way the flag goes, so the table must have at
    // least one row.
    SetNextQuestId(FishingQuestCfg::Instance()->ConfigList()[0]->QuestId);
    ObjectStateModule->SetUnlock(FishingQuest, unlock);
}

Ref<FishingQuestVO> FishingModule::GetRunningQuestVO() const {
    // Gives the first row in table order that the store calls running, or null when there is none.
    return FishingQuestCfg::Instance()->ConfigList().Find([this](auto& quest) { return GetIsRunningQuest(quest->QuestId); });
}
// Needs a running errand, as the row is used without a null check; CheckIsCompleteRunningQuest
// makes sure of that before it calls.
int FishingModule::GetQuestFishCount() const { return FishingDiskData()->GetQuestFishCount(GetRunningQuestVO()->QuestId); }
void FishingModule::AddQuestFish(const string& fishId, int count) {
    // A catch counts only for the fish the running errand asks for; with another fish, or no
    // errand, nothing is stored.
    if (auto quest = GetRunningQuestVO(); quest && quest->GetId() == fishId)
        FishingDiskData()->AddQuestFish(quest->QuestId, FishValueData::Of(fishId, count));
}

void FishingModule::SetRunningQuest(string questId) {
    Log("SetRunningQuest: {0}", questId);
    FishingDiskData()->SetRunningQuest(questId);
    FishingEvent->PostEvent(FishingEventName::OnQuestStart, questId);
    FishingEvent->PostEvent(FishingEventName::OnQuestChanged, questId);
    // He may own already what it asks for
    BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] { CheckIsCompleteRunningQuest(); }});
}
bool FishingModule::CheckIsCompleteRunningQuest() {
    const auto quest = GetRunningQuestVO();
    if (!quest) return false;
    Log("正在进行的Quest: {0}", quest->QuestId);
    // A BuyItem errand is measured by what the bag holds now, the other types by the fish counted
    // since for this errand. Bought items are only counted here, not taken away.
    const int progress =
        quest->GetType() == FishingQuestType::BuyItem ? ItemModule->GetItemCount(quest->GetId()) : GetQuestFishCount();
    // Posted before the goal is tested, so listeners hear of progress that still falls short, such
    // as 3 of 5.
    FishingEvent->PostEvent(FishingEventName::OnQuestChanged, quest->QuestId);
    if (progress < quest->GetCount()) return false;
    CompleteRunningQuest();
    return true;
}
void FishingModule::CompleteRunningQuest() {
    // Kept in hand before the removal below, because the reward, the unlocks and the event still
    // need the row when the store no longer calls it running.
    const auto quest = GetRunningQuestVO();
    if (!quest) return;
    const auto& quests = FishingQuestCfg::Instance()->ConfigList();
    // In a table of 5 the errand at index 3 is followed by 4, while the last one at index 4 gives
    // 5, which is past the end and leaves no next id. IsQuestAllFinished reads an empty next id as
    // the end of the chain.
    const int next = quests.IndexOf(quest) + 1;
    RemoveRunningQuest(quest->QuestId, next < quests.Count() ? quests[next]->QuestId : "");    // first: it pays once
    if (quest->Reward) ItemModule->AddItem(quest->Reward, CurrencySourceType::FishingReward, quest->QuestId);
    for (auto& unlockId : quest->UnlockButton) ObjectStateModule->SetUnlock(unlockId, true);
    FishingEvent->PostEvent(FishingEventName::OnQuestCompleted, quest);
}
void FishingModule::ResetRunningQuests() {
    FishingDiskData()->ResetRunningQuests();
    FishingDiskData()->ResetQuestFishes();
    FishingEvent->PostEvent(FishingEventName::OnQuestReset);
}
