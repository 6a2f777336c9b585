#pragma once
#include "Basics.h"

struct ItemStatisticsData {
    string itemId;
    int64_t costCount = 0, getCount = 0;    // the coins of all players are many billions
    float percent() const { return costCount && costCount + getCount ? float(costCount) / float(getCount) : 0; }
};
struct ProductionStatisticsData {
    string productionId;
    int64_t number = 0;
};
struct TaskStatisticsData {
    string taskEventId;
    float runingCount = 0;
};

/// What a player has done in his life, read from his save; or what several have done on average.
struct PlayerStatisticsData {
    bool Read(const json::object& save);    // false when it counts nothing
    static PlayerStatisticsData Average(const vector<PlayerStatisticsData>& players);
    string Text() const;

    int64_t currentPlayerLevel = 0, submitOrder = 0, shipTradeCount = 0, drawCardCount = 0, sendGiftCount = 0,
            interactAnimalCount = 0, holdPartyCount = 0, clearLandCount = 0, animalAdvanceCount = 0, settledAnimalCount = 0,
            useCultivateItemCount = 0;
    vector<ItemStatisticsData> itemStatisticsDataList;
    vector<ProductionStatisticsData> productionStatisticsDataList;
    vector<TaskStatisticsData> taskRuningData;
};
