#pragma once
#include "save/BaseDiskData.h"

struct VITDateData : Object {
    int vitality = 0;
    double realTime = 0;    // seconds: up to here it has come back by itself
};

/// How much strength is left for each of the small games, and how often some was bought today.
struct BuiltInGameDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }
    int GetCurrentVitality(const string& gameId) { return GetLastSaveVITTime(gameId)->vitality; }
    Ref<VITDateData> GetLastSaveVITTime(const string& gameId);    // full, for a game that nobody has played yet
    void SetVitality(const string& gameId, int vitality);
    void SetDailyExchangeVITCount(const string& gameId, int count);    // so many more
    int GetDailyExchangeVITCount(const string& gameId) const { return dailyExchangeVITCountMap.Get(gameId, 0); }
    void ResetExchangeCount();

    Dictionary<string, Ref<VITDateData>> VITDateDataMap;
    Dictionary<string, int> dailyExchangeVITCountMap;
    Dictionary<string, List<string>> markWateringFarmItems;    // by host: fields that he has watered and was not thanked for yet
    Dictionary<string, List<Ref<ItemCount>>> fetchedWater;    // by friend: his share of the harvest, on its way to the storehouse
    Dictionary<string, List<Ref<ItemCount>>> owedShares;      // by friend: his share of the player's harvest, on its way to him
};
