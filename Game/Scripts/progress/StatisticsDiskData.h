#pragma once
#include "save/BaseDiskData.h"

/// Counts of what the player has done, by "kind_id".
struct StatisticsDiskData : BaseDiskData {
    int GetNumber(const string& statisticsKey, const string& id) const { return statisticsData.Get(statisticsKey + "_" + id); }
    int GetNumber(const string& keyStart) const;    // of all whose key begins so
    void AddNumber(const string& statisticsKey, const string& id, int amount) { Changing(statisticsKey + "_" + id) += amount; }
    void SetNumber(const string& statisticsKey, const string& id, int count) { Changing(statisticsKey + "_" + id) = count; }
    Dictionary<string, int> statisticsData;
    mutable Dictionary<string, int> sums;    // of what begins alike: hundreds of tasks may ask after one harvest
private:
    int& Changing(const string& key);
};
