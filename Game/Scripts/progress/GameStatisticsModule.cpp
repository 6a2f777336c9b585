/*
 * Counts on disk at once and brings the sums to the player's online row a little later. AddNumber
 * writes the number, notes its key in changedKeys and starts UpdateUserRow unless it is still
 * running; that loop then works through the keys in batches until none are left. SetNumber changes
 * the disk alone and notes no key.
 */
#include "progress/GameStatisticsModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "progress/StatisticsDiskData.h"

SUPPLY(GameStatisticsModule);

void GameStatisticsModule::OnPlayerLeft() {
    if (NetModule->IsInited()) return;
    changedKeys.clear();
    updating = {};    // the next player's numbers don't wait for it
}

void GameStatisticsModule::AddNumber(const string& statisticsKey, const string& id, int number) {
    StatisticsDiskData()->AddNumber(statisticsKey, id, number);
    changedKeys.insert(statisticsKey);
    // One loop at a time: keys that come while it runs just join the set, and its loop condition
    // finds them.
    if (updating.IsDone()) updating = UpdateUserRow();
}
int GameStatisticsModule::GetNumber(const string& statisticsKey) const {
    // The sum over all ids is read under the key with an underscore at its end: "Harvest" asks for
    // "Harvest_".
    return StatisticsDiskData()->GetNumber(statisticsKey + "_");
}
int GameStatisticsModule::GetNumber(const string& statisticsKey, const string& id) const {
    // Both an empty id and "-1" ask for the sum instead of one thing.
    return id.empty() || id == "-1" ? GetNumber(statisticsKey) : StatisticsDiskData()->GetNumber(statisticsKey, id);
}
void GameStatisticsModule::SetNumber(const string& statisticsKey, const string& id, int count) {
    StatisticsDiskData()->SetNumber(statisticsKey, id, count);
}

int GameStatisticsModule::GetLCNumber(const Ref<LCUserData>& userData, const string& key) const {
    // The player's own sums come from disk, which can be ahead of his row by what is still
    // waiting; for others there is only the row.
    return userData->WendleGameSystemId() == NetModule->SystemId() ? GetNumber(key) : userData->Statistics().Get(key);
}

/// Others read the sums there. What a second counts goes together: a new island alone counts hundreds of buildings.
Task<> GameStatisticsModule::UpdateUserRow() {
    while (!changedKeys.empty()) try {
            co_await RealSeconds(1);
            // Taken after the wait and in one piece: 300 counts of one key within the second
            // become one entry and one save. Keys noted from here on belong to the next round.
            const auto keys = std::exchange(changedKeys, {});
            auto user = co_await NetModule->GetPlayerLC();
            if (!user) co_return;
            auto statistics = user->Statistics();
            for (auto& key : keys) statistics[key] = GetNumber(key);
            user->Statistics(statistics);
            co_await user->Save();
        } catch (const std::exception& error) { LogError("增加统计数据失败 => {0}", error.what()); }
}
