/*
 * Builds the day's walks from the config table and answers for the chosen one. A walk's place in
 * the saved list is its identity: passed marks and best scores are kept under that number as text.
 * The chosen walk is known only by DailyRewardIdCache, which is looked up in the list again each
 * time, so after a reset it may have no place. DailyLevelStage then picks the difficulty, score
 * and rewards within its row.
 */
#include "config/minigames/ExpeditionCfg.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/MiniGameModule.h"
#include "progress/PeriodicRefreshModule.h"

// An empty list is filled even when the period is not due, so there are walks before the first
// refresh too.
void MiniGameModule::CheckDailyLevelReset() {
    if (!PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshDailyExpeditionLevel, {}) &&
        !GetDailyLevelDatas().IsEmpty())
        return;
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::RefreshDailyExpeditionLevel, {});
    ResetDailyLevel();
    RefillMatchThreeTools();
}
void MiniGameModule::ResetDailyLevel() {
    const auto days = ExpeditionDailyLevelCfg::Instance();
    MiniGameDiskData()->ClearDailyLevelData();
    // The order of the keys fixes the places, and GeTDailyRandomActiveList counts on the keys
    // rising.
    for (int unlockLevel : days->dailyGroupSortKeyList) {
        auto walk = New<DailyLevelData>();
        walk->dailyLevelRewardId = days->GetRewardLevelId(unlockLevel);
        walk->levelMapId = days->GetMapLevelId(unlockLevel);
        walk->dailyPassTimes = days->GetData(walk->dailyLevelRewardId)->DailyPassTimes;
        MiniGameDiskData()->AddDailyLevelData(walk);
    }
}
/// Before the tools open, too: then they lie ready.
void MiniGameModule::RefillMatchThreeTools() {
    constexpr int EachMorning = 10;
    // Tops up and takes nothing away: with 4 hammers 6 are added, with 12 missing is -2 and
    // nothing happens.
    for (const string tool : {ItemId::Hammer, ItemId::CrossBomb, ItemId::Gloves})
        if (const int missing = EachMorning - ItemModule->GetItemCount(tool); missing > 0)
            ItemModule->AddItem(tool, missing, CurrencySourceType::SystemInit, {});
}

const List<Ref<DailyLevelData>>& MiniGameModule::GetDailyLevelDatas() const { return MiniGameDiskData()->GetDailyLevelDatas(); }
int MiniGameModule::GetUnlockDailyLevelCount() const {
    const auto days = ExpeditionDailyLevelCfg::Instance();
    return IsTestMode()
               ? days->ConfigList().Count()
               : days->dailyGroupSortKeyList.Where([this](int unlockLevel) { return UnlockLevelCount() >= unlockLevel; }).Count();
}
List<int> MiniGameModule::GeTDailyRandomActiveList() const {
    List<int> places;
    // With keys 3, 6, 9 and 7 open levels the count is 2, so places 0 and 1 are active. The
    // smaller number keeps places inside the list in test mode, where the other one counts the
    // whole table.
    for (int i = 0; i < std::min(GetDailyLevelDatas().Count(), GetUnlockDailyLevelCount()); i++) places.Add(i);
    return places;
}
bool MiniGameModule::IsRandomActiveLevel(int levelIndex) const {
    return IsTestMode() || GeTDailyRandomActiveList().Contains(levelIndex);
}

// ---- the chosen one

int MiniGameModule::GetCurrentDailyLevelIndex() const {
    return GetDailyLevelDatas().FindIndex([this](auto& walk) { return walk->dailyLevelRewardId == DailyRewardIdCache; });
}
string MiniGameModule::GetDailyLevelIndexId() const {
    const int place = GetCurrentDailyLevelIndex();
    return place < 0 ? string() : Text(place);
}
bool MiniGameModule::IsPassedDailyLevel(const string& dailyIndex) const {
    return !IsTestMode() && MiniGameDiskData()->IsPassedDailyLevel(dailyIndex);
}
void MiniGameModule::AddPassedDailyLevel() {
    const int place = GetCurrentDailyLevelIndex();
    if (place < 0) return;
    // Each call uses up one pass. The place is marked as passed only when none is left, but the
    // event goes out either way.
    if (MiniGameDiskData()->AddDailyPassTimesCheckUseout(place)) MiniGameDiskData()->AddPassedDailyLevel(Text(place));
    MiniGameEventCenter->PostEvent(MiniGameEventName::PassedDailyLevel);
}
int MiniGameModule::GetHighestDailyScore() const { return MiniGameDiskData()->GetHighestDailyScore(GetDailyLevelIndexId()); }
Ref<ExpeditionDailyLevelVO> MiniGameModule::DailyLevelVO() const { return ExpeditionDailyLevelCfg::RowOf(DailyRewardIdCache); }
// Needs a chosen walk of the day and a stage that its row has.
int MiniGameModule::GetDemandValue() const { return DailyLevelVO()->DifficultySelectDatas[DailyLevelStage]->demandValueTip; }
int MiniGameModule::GetDailyLevelScore() const { return DailyLevelVO()->GetStageScore(DailyLevelStage); }
const List<Ref<ItemCount>>& MiniGameModule::GetDailyLevelRewardItems() const {
    return DailyLevelVO()->GetLevelRewards(DailyLevelStage);
}
