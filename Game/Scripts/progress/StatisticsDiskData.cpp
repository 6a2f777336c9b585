/*
 * Sums up counts whose keys begin alike and remembers each sum until a count changes.
 */
#include "progress/StatisticsDiskData.h"

DESCRIBE(StatisticsDiskData, BaseDiskData, statisticsData, (sums));

int StatisticsDiskData::GetNumber(const string& keyStart) const {
    if (auto* known = sums.Find(keyStart)) return *known;
    int sum = 0;
    for (auto& [key, count] : statisticsData)
        if (StartsWith(key, keyStart)) sum += count;
    return sums[keyStart] = sum;
}
int& StatisticsDiskData::Changing(const string& key) {
    // One count may be part of several sums, so all are dropped.
    sums.Clear();
    SetDirty();
    return statisticsData[key];
}
