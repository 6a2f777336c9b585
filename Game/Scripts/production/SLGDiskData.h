/*
 * Describes what is saved about production and offers small questions and changes on it. Crops and
 * products share BaseCombineData, so the same code can handle a field, whose slot number is 0, and
 * a slot in a shop. Whether something is there, still being made or ready follows from combineId
 * and isComplete together. When it began is kept apart in timeDataMap, where countdowns of several
 * kinds live side by side under keys with different beginnings. So whoever ends or removes a thing
 * must also remove its time.
 */
#pragma once
#include "save/BaseDiskData.h"

struct BuffParam_Value;
struct ShipData;

/// One thing that is being made in one place: a crop in a field, a product in a slot.
struct BaseCombineData : Object {
    // A field has one place, so the number is 0 and setting it does nothing. ProduceSequenceData
    // overrides both.
    virtual int SlotIndex() const { return 0; }
    virtual void SlotIndex(int value) {}
    bool IsComplete() const { return isComplete; }
    void IsComplete(bool value);
    // The empty recipe is what marks a free slot. To free one, clear combineId and isComplete
    // both, as a slot left complete would not count as running when it gets its next recipe.
    bool IsEmpty() const { return combineId.empty(); }
    bool IsOfNewerGame() const;    // only that one knows the recipe
    // Being complete is not enough: an empty slot has nothing to give, and a recipe this game does
    // not know could not be turned into goods.
    bool IsReady() const { return isComplete && !IsEmpty() && !IsOfNewerGame(); }
    void InitUnits(const List<string>& units) { unitsId = units; }
    const List<string>& GetUnits() const { return unitsId; }

    // Effects that helpers' talents may have on it. A limit picks some of them for each run
    void SetMaxActionCount(const string& ownerUnitId, int effectGroupIndex, int maxActionCount) {
        // A limit set after the picks were drawn does not change them, as CheckTriggerActionValues
        // draws once for a run. So set limits after OnProduceTimeStart and before the first
        // question.
        maxActionCountMap[ownerUnitId][effectGroupIndex] = maxActionCount;
    }
    // Limits and picks belong to one run. If the picks stayed, the next run would get the same
    // effects instead of a new draw.
    void OnProduceTimeStart() {
        maxActionCountMap.Clear();
        trggerActionsMap.Clear();
    }
    List<Ref<BuffParam_Value>> CheckTriggerActionValues(
        const string& ownerUnitId, int effectGroupIndex, const List<Ref<BuffParam_Value>>& values);

    string combineId;           // the recipe
    bool isComplete = false;    // it waits to be collected
    List<string> unitsId;       // who helps; the town hall keeps that
    // By helper, then by effect group: how many of the group's values may apply.
    Dictionary<string, Dictionary<int, int>> maxActionCountMap;
    // By helper, then by effect group: the positions drawn for this run.
    Dictionary<string, Dictionary<int, List<int>>> trggerActionsMap;
};
struct FarmData : BaseCombineData {};
struct ProduceSequenceData : BaseCombineData {
    using BaseCombineData::SlotIndex;
    int SlotIndex() const override { return slotIndex; }
    void SlotIndex(int value) override { slotIndex = value; }
    int slotIndex = 0;
};
struct SLGTimeData : Object {
    double startTime = 0;
};    // seconds on the game's clock

/// All that grows, is made, cleared and shipped.
struct SLGDiskData : BaseDiskData {
    // If this number is raised, OnUpdateDataVer needs a step for the new version.
    int NowSaveDataVer() const override { return 1; }
    void OnUpdateDataVer(int version) override;
    void OnLoadAfterHandle() override;

    // Slots and queues
    List<Ref<ProduceSequenceData>>& GetProduceSequenceDatas(const string& buildingUId);
    void UnlockProductField(const string& buildingUId, int index);
    void AddProduceSequenceDatas(const string& buildingUId, const List<Ref<ProduceSequenceData>>& slots);
    List<string> GetBuildingKeys() const { return produceSequenceDataMap.Keys(); }
    Ref<BaseCombineData> GetRunning(
        const string& buildingUId, int slotIndex) const;    // the crop or product there, unless it is ready
    void AddproduceSequenceProductsIndex(const string& buildingUId, int index);
    int GetproduceSequenceProductsIndex(const string& buildingUId) const;
    bool CheckSequenceProductsIndex(const string& buildingUId) const;
    void RemoveproduceSequenceProductsIndex(const string& buildingUId);

    // When things began
    bool HasTimeData(const string& timeId) const { return timeDataMap.Contains(timeId); }
    double GetStartTime(const string& timeId) const;
    void SetStartTime(const string& timeId, double time);
    void RemoveTimeData(const string& timeId);
    // Unlike RemoveTimeData it does not look whether the entry exists and logs nothing, and it
    // marks the record dirty in either case.
    void ResetTimeData(const string& timeId) {
        timeDataMap.Remove(timeId);
        SetDirty();
    }

    // The place is whatever names one slot for the caller. The functions below add the prefix
    // themselves, so give them the bare place: "a" is kept as "Produce_a", and handing in
    // "Produce_a" would look for "Produce_Produce_a".
    static string LinkProduceTime(const string& place) { return "Produce_" + place; }
    bool HasProduceCountdownTime(const string& place) const { return HasTimeData(LinkProduceTime(place)); }
    double GetProduceCountdownStartTime(const string& place) const { return GetStartTime(LinkProduceTime(place)); }
    void SetProduceCountdownStartTime(const string& place, double time) { SetStartTime(LinkProduceTime(place), time); }
    void RemoveProduceCountdownTime(const string& place) { RemoveTimeData(LinkProduceTime(place)); }

    // GetStartCleanObstacleTimeList finds its entries by this beginning, so no other kind of key
    // may start with it.
    static constexpr const char* CleanObstacleKey = "CleanObstacle_";
    static string LinkCleanObstacleTime(const string& uid) { return CleanObstacleKey + uid; }
    void InitStartCleanObstacleTime(const string& uid, double time) { SetStartTime(LinkCleanObstacleTime(uid), time); }
    bool IsCleanningObstacle(const string& uid) const { return HasTimeData(LinkCleanObstacleTime(uid)); }
    void RemoveCleanObstacle(const string& uid) { RemoveTimeData(LinkCleanObstacleTime(uid)); }
    void ResetCleanObstacleTime(const string& uid) { ResetTimeData(LinkCleanObstacleTime(uid)); }
    double GetStartCleanObstacleTime(const string& uid) const { return GetStartTime(LinkCleanObstacleTime(uid)); }
    // Gives whole keys with the prefix still on them. They fit GetStartTime as they are, but the
    // prefix must come off before they go to IsCleanningObstacle and the like.
    List<string> GetStartCleanObstacleTimeList() const {
        return timeDataMap.Keys().Where([](auto& key) { return StartsWith(key, CleanObstacleKey); });
    }

    // One key without an id, as there is a single countdown of this kind. Setting it again
    // overwrites the start.
    static constexpr const char* ItemHelpKey = "ItemHelp_Countdown";
    void SetItemHelpTime();
    bool HasItemHelpCD() const { return HasTimeData(ItemHelpKey); }
    double GetItemHelpStartTime() const { return GetStartTime(ItemHelpKey); }
    void RemoveItemHelpCD() { RemoveTimeData(ItemHelpKey); }

    // Fields
    bool HasFarmItem(const string& buildObjectUId) const { return farmDataList.Contains(buildObjectUId); }
    Ref<FarmData> GetFarmData(const string& buildObjectUId) const { return farmDataList.Get(buildObjectUId); }
    List<string> GetFarmKeys() const { return farmDataList.Keys(); }
    void AddFarmItem(const string& buildObjectUId, const string& itemId, const List<string>& unitsId);
    void RemoveFarmItem(const string& buildObjectUId);
    int GetPlantingCount(const string& combineId) const;

    // Ships
    List<Ref<ShipData>>& GetShipDatas();
    void CheckShipsCount(int count);    // those beyond it wait with all they hold
    int GetUnlockShipCount() const { return unlockShipCount; }
    void SetUnlockShipCount(int count);

    // The season's points
    int GetProductionPoints() const { return productionPoints; }
    void SetProductionPoints(int points) {
        productionPoints = points;
        SetDirty();
    }
    // Empties the list of collected rewards. The points themselves stay and are set through
    // SetProductionPoints.
    void ResetProductionCount() {
        productionRewardIds.Clear();
        SetDirty();
    }
    void CollectReward(const string& rewardId) {
        productionRewardIds.Add(rewardId);
        SetDirty();
    }
    // Answers from the list that CollectReward fills, so it turns false again for every reward
    // after ResetProductionCount.
    bool IsCollectReward(const string& rewardId) const { return productionRewardIds.Contains(rewardId); }

    string GetUseingSceneUnitIdByAnimalIdentityId(const string& animalId) const { return AnimalIdentityLink.Get(animalId); }
    List<string> GetUnlockedAnimalSkinIds(const string& animalId) const { return animalSkinLink.Get(animalId); }

    // By the field's id, with one crop for a field. No entry means that the field is empty.
    Dictionary<string, Ref<FarmData>> farmDataList;
    // By the building's id. The position in the list is the slot's number, and GetRunning relies
    // on that.
    Dictionary<string, List<Ref<ProduceSequenceData>>> produceSequenceDataMap;
    // Slot numbers in the order they are worked on, the current one first.
    Dictionary<string, List<int>> produceSequenceProductsIndexMap;    // of shops that make one thing after the other
    List<string> productionRewardIds;
    // Shared by production, clearing and item help. The prefixes in the keys keep them apart.
    Dictionary<string, Ref<SLGTimeData>> timeDataMap;
    int productionPoints = 0;
    string productionSeason;    // whose points they are
    List<Ref<ShipData>> shipDatas;
    int unlockShipCount = 0;
    Dictionary<string, string> AnimalIdentityLink;
    Dictionary<string, List<string>> animalSkinLink;
    // OnUpdateDataVer reads it to find which slot goes to the head of the rebuilt queue.
    Dictionary<string, int> produceSequenceIndexMap;    // of records of version 0
};
