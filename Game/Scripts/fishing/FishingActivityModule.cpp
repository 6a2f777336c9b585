/*
 * Runs the daily tasks of fishing and the rewards for levels reached. A new day clears the list of
 * rewards taken and restarts unfinished tasks. In between, CollectAwardReward gives out one level
 * reward, and CompleteSeasonTaskEvents collects the finished tasks. Both first ask whether there
 * is room, so what doesn't fit can be collected later.
 */
#include "fishing/FishingActivityModule.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishTaskEventCfg.h"
#include "fishing/FishingActivityDiskData.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"

DESCRIBE(FishingActivityDiskData, BaseTaskDiskData, isCollectAwardReward);

SUPPLY(FishingActivityModule);

Ref<BaseTaskDiskData> FishingActivityModule::C_TaskDiskData() const { return FishingActivityDiskData(); }
Ref<ITaskEventCfg> FishingActivityModule::C_TaskEventCfg() const { return FishTaskEventCfg::Instance(); }

/// What is done waits for its reward; the rest begins anew.
void FishingActivityModule::OnDailyRefresh() {
    FishingActivityDiskData()->isCollectAwardReward.Clear();
    FishingActivityDiskData()->SetDirty();
    BaseTaskEventModule::OnDailyRefresh();
    for (auto& row : FishTaskEventCfg::Instance()->ConfigList()) {
        // The state is read once, before the removal. A running task is therefore removed and then
        // started again by the second test, while a complete one passes both untouched.
        const auto state = GetTaskEventState(row->TaskEventId);
        if (state == TaskEventState::Running) RemoveRuningTaskEvent(row->TaskEventId);
        if (state == TaskEventState::Running || state == TaskEventState::None) StartTaskEvent(row->TaskEventId, true, true);
    }
}

bool FishingActivityModule::IsCollectAwardReward(const string& rewardId) const {
    return FishingActivityDiskData()->isCollectAwardReward.Get(rewardId);
}
// An unknown id is turned away first, since the last test reads its row. Reaching the level
// exactly is enough: a reward of level 5 is open at level 5.
bool FishingActivityModule::IsCanCollectSeasonScoreReward(const string& rewardId) const {
    return FishRewardCfg::Instance()->HasData(rewardId) && !IsCollectAwardReward(rewardId) &&
           BuiltInGameModule->GetCurrentLevel(BuiltInGameId::Fishing) >= FishRewardCfg::Instance()->GetData(rewardId)->Level;
}
bool FishingActivityModule::CollectAwardReward(string rewardId) {
    if (!IsCanCollectSeasonScoreReward(rewardId)) return false;
    const auto& reward = FishRewardCfg::Instance()->GetData(rewardId)->Reward;
    if (!ItemModule->HasRoomFor(reward)) return false;    // it waits
    // Marked only after the check for room and before the items are given, so a second call on the
    // same day is refused.
    FishingActivityDiskData()->isCollectAwardReward[rewardId] = true;
    FishingActivityDiskData()->SetDirty();
    ItemModule->AddItem(reward, CurrencySourceType::FishingReward, rewardId);
    FishingModule->ShowTreasureRewardWindow(reward);
    BuiltInGameModule->BuiltInGameEvent->PostEvent(BuiltInGameEventName::CollectSeasonReward, rewardId);
    return true;
}
void FishingActivityModule::CompleteSeasonTaskEvents() {
    List<Ref<ItemCount>> rewards;
    for (auto& row : FishTaskEventCfg::Instance()->ConfigList()) {
        // Room is asked for again at each row, after earlier rewards have been collected. A row
        // that doesn't fit is skipped, and a smaller one after it may still be taken.
        if (GetTaskEventState(row->TaskEventId) != TaskEventState::Complete || !ItemModule->HasRoomFor(row->RewardItemList))
            continue;
        CollectTaskEventReward(row->TaskEventId);
        rewards.AddRange(row->RewardItemList);
    }
    // One window shows the rewards of all collected rows together.
    FishingModule->ShowTreasureRewardWindow(rewards);
}
