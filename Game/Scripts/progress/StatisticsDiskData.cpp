#include "progress/StatisticsDiskData.h"

DESCRIBE(StatisticsDiskData, BaseDiskData, statisticsData);

int StatisticsDiskData::GetNumber(const string& keyStart) const {
    int sum = 0;
    for (auto& [key, count] : statisticsData) if (StartsWith(key, keyStart)) sum += count;
    return sum;
}
