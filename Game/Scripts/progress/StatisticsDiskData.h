#pragma once
#include "save/BaseDiskData.h"

/// Counts of what the player has done, by "kind_id".
struct StatisticsDiskData : BaseDiskData {
    int GetNumber(const string& statisticsKey, const string& id) const { return statisticsData.Get(statisticsKey + "_" + id); }
    int GetNumber(const string& keyStart) const;         // of all whose key begins so
    void AddNumber(const string& statisticsKey, const string& id, int amount) { statisticsData[statisticsKey + "_" + id] += amount; SetDirty(); }
    void SetNumber(const string& statisticsKey, const string& id, int count) { statisticsData[statisticsKey + "_" + id] = count; SetDirty(); }
    Dictionary<string, int> statisticsData;
};
