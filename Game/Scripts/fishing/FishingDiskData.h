/*
 * Holds the fishing part of a player's save: rods and their fittings, boats, the basket, catch
 * tallies, the aquarium, errands, chests and weekly counters. The setters written out here change
 * a field and then call SetDirty, so whoever goes through them need not mark the record; the
 * fields are public too, and a direct write leaves no such mark. The record checks little by
 * itself: how many fish fit or what a sale pays is decided in FishingModule, which reads and
 * writes it. Several getters hand out the live lists, not copies.
 */
#pragma once
#include "fishing/FishingRecords.h"
#include "save/BaseDiskData.h"

struct FishingRodVO;
struct ItemCount;

/// All that the sea remembers of a player.
struct FishingDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 2; }
    // The rod in use, and what each is fitted with
    void SaveCurrentFishingRod(const string& rodId) {
        fishingRodId = rodId;
        SetDirty();
    }
    const string& GetCurrentFishingRodId() const { return fishingRodId; }
    Ref<FishingRodVO> GetFishingRodVO(const string& rodId) const;
    void AddFishingRodSlotItem(
        const string& rodId, const Ref<ItemCount>& item, int slotIndex);    // beyond the last one: into a free slot, if any
    void RemoveFishingRodSlotItemByIndex(const string& rodId, int slotIndex);
    void RemoveFishingRodSlotItem(const string& rodId, const Ref<ItemCount>& item);
    void RemoveFishingRodAllSlotItems(const string& rodId);
    // Hands out the stored list itself, and looking up a rod that has no entry makes an empty one,
    // which is why this cannot be const. Nothing is marked dirty here, so a caller that changes
    // the list has to call SetDirty.
    List<Ref<ItemCount>>& GetFishingRodSlotItems(const string& rodId) { return fishingRodDic[rodId]; }
    void AddTempItem(const Ref<ItemCount>& item);
    void RemoveTempItem(const string& itemId, int count);
    void RemoveTempItemImmediately(const string& itemId);
    void ResetTempItems() {
        tempItems.Clear();
        SetDirty();
    }
    Ref<ItemCount> GetTempItemById(const string& itemId) const;
    const List<Ref<ItemCount>>& GetTempItems() const { return tempItems; }
    void SaveFishingEquipmentStatus(const Ref<FishingEquipmentStatus>& status) {
        fishingEquipmentStatus = status;
        SetDirty();
    }
    Ref<FishingEquipmentStatus> GetFishingEquipmentStatus() const { return fishingEquipmentStatus; }
    void SetRodLinks(const string& rodId, const Ref<FishingRodLinks>& links) {
        rodLinks[rodId] = links;
        SetDirty();
    }
    Ref<FishingRodLinks> GetFishingRodLinks(const string& rodId);    // the first line, if it has none yet
    // The first call for an item makes its entry at zero and raises it to 1.
    void AddItemLevel(const string& itemId) {
        ++itemLevelMap[itemId];
        SetDirty();
    }
    int GetItemLevel(const string& itemId) const { return itemLevelMap.Get(itemId); }

    // Boats
    void AddFishingShip(const string& shipId) {
        fishingShips.AddOnce(shipId);
        SetDirty();
    }
    void RemoveFishingShip(const string& shipId) {
        fishingShips.Remove(shipId);
        SetDirty();
    }
    void ResetUnlockedFishingShips() {
        fishingShips.Clear();
        SetDirty();
    }
    const List<string>& GetUnlockedFishingShips() const { return fishingShips; }

    // The basket, and all that was ever caught
    void AddStorageFish(const string& fishId, int count);
    void RemoveStorageFish(const string& fishId, int count);    // all of them or none
    void RemoveAllStorageFishesById(const string& fishId);
    void RemoveAllStorageFishes() {
        storageFishes.Clear();
        SetDirty();
    }
    // This is the live list. A loop that takes fish out of the basket must walk a copy, as
    // FishingModule::MoveFishToPool does.
    const List<Ref<FishValueData>>& GetStorageFishes() const { return storageFishes; }
    int GetStorageFishCountById(const string& fishId) const;
    // Adds to the tally although it is called Set: with 2 on record, a call with 1 makes 3.
    void SetHookedFishCount(const string& fishId, int count) {
        hookedFishCount[fishId] += count;
        SetDirty();
    }
    // Goes by the key, not by the number, and SetHookedFishCount creates the key. Ask this before
    // counting a catch; afterwards the answer is false until ResetHookedFishList.
    bool GetIsFirstHookedFish(const string& fishId) const { return !hookedFishCount.Contains(fishId); }
    int GetHookedFishSumCount(const string& fishId) const { return hookedFishCount.Get(fishId); }
    List<string> GetHookedFishes() const { return hookedFishCount.Keys(); }
    int GetHookedFishesSumCount() const {
        return hookedFishCount.Values().Sum([](int count) { return count; });
    }
    void ResetHookedFishList() {
        hookedFishCount.Clear();
        SetDirty();
    }
    // There is room for a single fish, so a second call replaces the one still waiting.
    void SetLandedFish(const Ref<FishValueData>& fish) {
        landedFish = fish;
        SetDirty();
    }
    // Hands the fish over and empties the place in one step. A second call gets null, which is
    // what keeps a landed fish from being settled twice. With nothing waiting, the record is not
    // marked dirty.
    Ref<FishValueData> TakeLandedFish() {
        if (landedFish) SetDirty();
        return std::exchange(landedFish, nullptr);
    }

    // Baits that lie ready to be scattered
    void AddBaitGroup(const string& itemId, int count) {
        baitGroup[itemId] += count;
        SetDirty();
    }
    void RemoveBaitGroup(const string& itemId, int count);
    int GetBaitProduceCount(const string& produceId) const { return baitGroup.Get(produceId); }
    void ResetBaitGroup() {
        baitGroup.Clear();
        SetDirty();
    }

    // Whom they have called, and the fish that hangs on the hook as a bait
    void AddLuredFish(const string& fishId, float depth);
    void RemoveLuredFish(const string& fishId);    // one of them
    // The test stands before the assignment because it needs the old fish as well: putting one on,
    // changing it or taking it off marks the record, while clearing an empty hook does not.
    void SetBaitFish(const Ref<FishValueData>& fish) {
        if (fish || baitFish) SetDirty();
        baitFish = fish;
    }

    // The tank
    void AddFishToPool(const Ref<FishValueData>& fish);
    void RemoveFishFromPool(const Ref<FishValueData>& fish);
    const List<Ref<FishValueData>>& GetPoolFishes() const { return poolFishes; }
    void SetAquariumInitialLure(int seconds) {
        aquariumInitialLures = seconds;
        SetDirty();
    }
    int GetAquariumInitialLure() const { return aquariumInitialLures; }
    void AddAquariumLure(int seconds) {
        aquariumLures += seconds;
        SetDirty();
    }
    // Stops at zero: with 30 seconds left, taking 50 leaves 0, not -20.
    void RemoveAquariumLure(int seconds) {
        aquariumLures = std::max(0, aquariumLures - seconds);
        SetDirty();
    }
    int GetAquariumLures() const { return aquariumLures; }
    void SetLastAquariumSaveTime(const DateTime& time) {
        lastAquariumSaveTime = time;
        SetDirty();
    }
    DateTime GetLastAquariumSaveTime();
    void SetAccumulatedMedal(int count) {
        accumulatedMedal = count;
        SetDirty();
    }
    void AddAccumulatedMedal(int count) {
        accumulatedMedal += count;
        SetDirty();
    }
    void ResetAccumulatedMedal() {
        accumulatedMedal = 0;
        SetDirty();
    }
    int GetAccumulatedMedal() const { return accumulatedMedal; }

    // Errands
    void SetRunningQuest(const string& questId) {
        runningQuest[questId] = true;
        SetDirty();
    }
    bool GetIsRunningQuest(const string& questId) const { return runningQuest.Get(questId); }
    // Turns the entry to false instead of erasing it, so a finished errand stays on record until
    // ResetRunningQuests. The following errand is stored in the same call, which keeps the two in
    // step.
    void RemoveRunningQuest(const string& questId, const string& next) {
        runningQuest[questId] = false;
        nextQuestId = next;
        SetDirty();
    }
    void SetNextQuestId(const string& questId) {
        nextQuestId = questId;
        SetDirty();
    }
    const string& GetNextQuestId() const { return nextQuestId; }
    void ResetRunningQuests() {
        runningQuest.Clear();
        nextQuestId.clear();
        SetDirty();
    }
    void AddQuestFish(const string& questId, const Ref<FishValueData>& fish);
    int GetQuestFishCount(const string& questId) const;
    void ResetQuestFishes() {
        runningQuestFish.Clear();
        SetDirty();
    }

    // Lesson, chests, guests, weeks
    void SetIsFirstPlayed() {
        isFirstPlayed = true;
        SetDirty();
    }
    bool GetIsFirstPlayed() const { return isFirstPlayed; }
    // Plain Add, unlike the boats: two chests with the same id are two entries.
    void AddChest(const string& chestId) {
        chests.Add(chestId);
        SetDirty();
    }
    void RemoveChest(const string& chestId) {
        chests.Remove(chestId);
        SetDirty();
    }
    const List<string>& GetChests() const { return chests; }
    // Does two things: counts the call and makes this fish the current guest, in place of an
    // earlier one. RemoveSummonFish later clears the guest and leaves the count as it is.
    void AddSummonCount(const string& fishId) {
        ++summonCountMap[fishId];
        currentRareFishId = fishId;
        SetDirty();
    }
    int GetSummonCount(const string& fishId) const { return summonCountMap.Get(fishId); }
    bool HasSummonFish() const { return !currentRareFishId.empty(); }
    void RemoveSummonFish() {
        currentRareFishId.clear();
        SetDirty();
    }    // its visit is spent
    void CollectWeeklyReward(const string& rewardId) {
        collectedWeeklyReward.AddOnce(rewardId);
        SetDirty();
    }
    bool IsWeeklyRewardCollected(const string& rewardId) const { return collectedWeeklyReward.Contains(rewardId); }
    const List<string>& GetCollectedWeeklyRewards() const { return collectedWeeklyReward; }
    void ResetWeeklyReward() {
        collectedWeeklyReward.Clear();
        SetDirty();
    }
    // Fills the pool to the given number of points; what was left of the old one is not carried
    // over.
    void ResetWeeklyDoubleScore(int score) {
        weeklyDoubleScore = score;
        SetDirty();
    }
    void ReduceWeeklyDoubleScore(int score) {
        weeklyDoubleScore = std::max(0, weeklyDoubleScore - score);
        SetDirty();
    }
    // Tells how many of these points count twice, without using them up; ReduceWeeklyDoubleScore
    // has to follow. With 300 in the pool, gains of 160 each are doubled for 160, then for the
    // remaining 140, then for 0.
    int GetWeeklyDoubleScore(int score) const { return std::min(weeklyDoubleScore, score); }
    int GetRemainWeeklyDoubleScore() const { return weeklyDoubleScore; }

    // Friends who help
    void SetUnlockedAnimalSlot(const string& slotId, const string& unitId) {
        animalSlotMap[slotId] = unitId;
        SetDirty();
    }
    List<string> GetUnlockedAnimalSlots() const { return animalSlotMap.Keys(); }
    // Having the key is what makes a place open; whether somebody helps there is a different
    // question, answered by the value.
    bool CheckIsAnimalSlotUnlocked(const string& slotId) const { return animalSlotMap.Contains(slotId); }
    string GetHelpingAnimal(const string& slotId) const { return animalSlotMap.Get(slotId); }
    // Open places without a helper hold an empty id, which is filtered out here, so the result can
    // be shorter than GetUnlockedAnimalSlots.
    List<string> GetHelpingAnimals() const {
        return animalSlotMap.Values().Where([](auto& id) { return !id.empty(); });
    }
    bool isAnimalInHelping(const string& unitId) const { return GetHelpingAnimals().Contains(unitId); }
    void AddAnimalHelpedTimes(const string& unitId) {
        ++animalHelpedTimes[unitId];
        SetDirty();
    }
    int GetAnimalHelpedTimes(const string& unitId) const { return animalHelpedTimes.Get(unitId); }
    void ResetAnimalHelpedTimes(const string& unitId) {
        animalHelpedTimes[unitId] = 0;
        SetDirty();
    }

    string fishingRodId;
    Dictionary<string, List<Ref<ItemCount>>> fishingRodDic;    // devices by rod, slot by slot; none in an emptied slot
    List<Ref<ItemCount>> tempItems;                            // what casts use up, for all rods
    Dictionary<string, Ref<FishingRodLinks>> rodLinks;
    Ref<FishingEquipmentStatus> fishingEquipmentStatus;
    Dictionary<string, List<Ref<FishingSkillStatus>>> skillDic;    // stays empty: what is fitted works
    Dictionary<string, int> baitGroup;
    List<string> fishingShips;
    // Each entry carries its own count, so the length of this list is the number of kinds; the
    // number of fish is the sum of the counts.
    List<Ref<FishValueData>> storageFishes;    // one entry a kind
    // Tally of catches by kind. Selling or moving fish does not lower it.
    Dictionary<string, int> hookedFishCount;
    List<Ref<FishValueData>> poolFishes;    // one entry a fish
    bool isFirstPlayed = false;
    Dictionary<string, bool> runningQuest;    // false: it is done
    string nextQuestId;                       // none: all are done, or the first is yet to come
    Dictionary<string, Ref<FishValueData>> runningQuestFish;
    List<string> chests;    // unopened
    Dictionary<string, int> itemLevelMap;
    Dictionary<string, int> animalHelpedTimes;    // today
    Dictionary<string, string> animalSlotMap;     // open places, and who helps there
    DateTime lastAquariumSaveTime;
    int aquariumLures = 0, aquariumInitialLures = 0;    // seconds
    int accumulatedMedal = 0;
    Dictionary<string, int> summonCountMap;
    string currentRareFishId;
    List<string> collectedWeeklyReward;
    int weeklyDoubleScore = 0;
    Ref<FishValueData> landedFish;       // has brought its points, waits for the player's word
    List<Ref<LuredFish>> luredFishes;    // not caught yet
    Ref<FishValueData> baitFish;
};
