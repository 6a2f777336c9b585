/*
 * Keeps the player's fishing state: rods with their slots, items, fish in storage, in the pool and
 * lured, and the fish handed in for quests. Callers change the lists through these methods, which
 * look up entries by id and call SetDirty once something has changed. Most lists hold one entry
 * with a count for each id, but the pool and the lured fish have an entry for every single fish.
 * Asking to remove what isn't there leaves the data as it was.
 */
#include "fishing/FishingDiskData.h"
#include "config/KeyRecords.h"
#include "config/fishing/GearCfg.h"

DESCRIBE(FishValueData, Object, fishId, count, isDied);
DESCRIBE(LuredFish, Object, fishId, depth);
DESCRIBE(FishingEquipmentStatus, Object, strength, throwDistance, throwSpeed, takeupSpeed, brokenValue);
DESCRIBE(FishingRodLinks, Object, lineId, hookId);
DESCRIBE(FishingSkillStatus, Object, itemId, status);
DESCRIBE(FishingDiskData, BaseDiskData, fishingRodId, fishingRodDic, tempItems, rodLinks, fishingEquipmentStatus, skillDic,
    baitGroup, fishingShips, storageFishes, hookedFishCount, poolFishes, isFirstPlayed, runningQuest, nextQuestId,
    runningQuestFish, chests, itemLevelMap, animalHelpedTimes, animalSlotMap, lastAquariumSaveTime, aquariumLures,
    aquariumInitialLures, accumulatedMedal, summonCountMap, currentRareFishId, collectedWeeklyReward, weeklyDoubleScore,
    landedFish, luredFishes, baitFish);

Ref<FishValueData> FishValueData::Of(const string& fishId, int count, bool isDied) {
    auto fish = New<FishValueData>();
    fish->fishId = fishId;
    fish->count = count;
    fish->isDied = isDied;
    return fish;
}
// The test holds the id by reference, so it may be used only while the caller's string lives, as
// in a search made on the spot.
static auto IsFish(const string& fishId) {
    return [&](auto& fish) { return fish->fishId == fishId; };
}
// Slots may be null after RemoveFishingRodSlotItemByIndex, hence the check before reading the id.
static auto IsItem(const string& itemId) {
    return [&](auto& item) { return item && item->ItemId == itemId; };
}

Ref<FishingRodVO> FishingDiskData::GetFishingRodVO(const string& rodId) const {
    return FishingRodCfg::Instance()->GetData(rodId);
}
// An existing slot is overwritten; any other index, such as -1, appends while the rod has slots
// left. With 3 slots and 2 in the list, index 5 fills the third. Emptied slots still count towards
// the limit.
void FishingDiskData::AddFishingRodSlotItem(const string& rodId, const Ref<ItemCount>& item, int slotIndex) {
    auto& slots = fishingRodDic[rodId];
    if (slotIndex >= 0 && slotIndex < slots.Count()) slots[slotIndex] = item;
    else if (slots.Count() < GetFishingRodVO(rodId)->Slot) slots.Add(item);
    SetDirty();
}
// Leaves a null in place, so the slots after it keep their numbers. RemoveFishingRodSlotItem
// instead takes the entry out, and later ones move down by one.
void FishingDiskData::RemoveFishingRodSlotItemByIndex(const string& rodId, int slotIndex) {
    auto* slots = fishingRodDic.Find(rodId);
    if (!slots || slotIndex < 0 || slotIndex >= slots->Count()) return;
    (*slots)[slotIndex] = nullptr;
    SetDirty();
}
void FishingDiskData::RemoveFishingRodSlotItem(const string& rodId, const Ref<ItemCount>& item) {
    auto* slots = fishingRodDic.Find(rodId);
    const int place = slots ? slots->FindIndex(IsItem(item->ItemId)) : -1;
    if (place < 0) return;
    slots->RemoveAt(place);
    SetDirty();
}
void FishingDiskData::RemoveFishingRodAllSlotItems(const string& rodId) {
    auto* slots = fishingRodDic.Find(rodId);
    if (!slots) return;
    slots->Clear();
    SetDirty();
}

Ref<ItemCount> FishingDiskData::GetTempItemById(const string& itemId) const { return tempItems.Find(IsItem(itemId)); }
void FishingDiskData::AddTempItem(const Ref<ItemCount>& item) {
    if (auto known = GetTempItemById(item->ItemId)) known->Count += item->Count;
    else tempItems.Add(item);
    SetDirty();
}
// Taking more than there is removes the whole entry: 5 less 2 leaves 3, and 5 less 7 leaves none.
// No count below 1 stays in the list.
void FishingDiskData::RemoveTempItem(const string& itemId, int count) {
    auto item = GetTempItemById(itemId);
    if (!item) return;
    if ((item->Count -= count) < 1) tempItems.Remove(item);
    SetDirty();
}
void FishingDiskData::RemoveTempItemImmediately(const string& itemId) {
    if (tempItems.RemoveWhere(IsItem(itemId))) SetDirty();
}

// Asking for a rod without links creates and stores them with a first line, so callers get an
// object they can change, and a later call finds the same entry.
Ref<FishingRodLinks> FishingDiskData::GetFishingRodLinks(const string& rodId) {
    if (auto links = rodLinks.Get(rodId)) return links;
    auto links = New<FishingRodLinks>();
    links->lineId = "8101";
    SetRodLinks(rodId, links);
    return links;
}
void FishingDiskData::AddStorageFish(const string& fishId, int count) {
    if (auto known = storageFishes.Find(IsFish(fishId))) known->count += count;
    else storageFishes.Add(FishValueData::Of(fishId, count));
    SetDirty();
}
// All or nothing, unlike RemoveTempItem: with 3 in storage, a request for 5 changes nothing. An
// entry that reaches zero is removed.
void FishingDiskData::RemoveStorageFish(const string& fishId, int count) {
    auto known = storageFishes.Find(IsFish(fishId));
    if (!known || known->count < count) return;
    if ((known->count -= count) == 0) storageFishes.Remove(known);
    SetDirty();
}
void FishingDiskData::RemoveAllStorageFishesById(const string& fishId) {
    if (storageFishes.RemoveWhere(IsFish(fishId))) SetDirty();
}
int FishingDiskData::GetStorageFishCountById(const string& fishId) const {
    auto known = storageFishes.Find(IsFish(fishId));
    return known ? known->count : 0;
}
// Takes what there is, even if that is less than asked for, and drops the group at zero.
void FishingDiskData::RemoveBaitGroup(const string& itemId, int count) {
    auto* group = baitGroup.Find(itemId);
    if (!group) return;
    if ((*group -= count) < 1) baitGroup.Remove(itemId);
    SetDirty();
}

void FishingDiskData::AddLuredFish(const string& fishId, float depth) {
    static constexpr int Most = 12;    // the first ones have lost their patience
    auto fish = luredFishes.Add(New<LuredFish>());
    fish->fishId = fishId;
    fish->depth = depth;
    // New fish go to the end, so place 0 is the oldest. The thirteenth pushes it out, and 12
    // remain.
    if (luredFishes.Count() > Most) luredFishes.RemoveAt(0);
    SetDirty();
}
// Takes away one fish of the kind, the one lured first; others of the same kind stay.
void FishingDiskData::RemoveLuredFish(const string& fishId) {
    if (auto fish = luredFishes.Find(IsFish(fishId)); fish && luredFishes.Remove(fish)) SetDirty();
}

// Splits a count into single fish: 3 of a kind become three entries of 1 each.
void FishingDiskData::AddFishToPool(const Ref<FishValueData>& fish) {
    for (int i = 0; i < fish->count; ++i) poolFishes.Add(FishValueData::Of(fish->fishId, 1));
    SetDirty();
}
void FishingDiskData::RemoveFishFromPool(const Ref<FishValueData>& fish) {
    auto known = poolFishes.Find(IsFish(fish->fishId));
    if (!known || known->count < fish->count) return;
    if ((known->count -= fish->count) < 1) poolFishes.Remove(known);
    SetDirty();
}
DateTime FishingDiskData::GetLastAquariumSaveTime() {
    // A time that was never set is replaced by a fixed early one and kept, so callers always have
    // a real date to count from.
    if (lastAquariumSaveTime == DateTime()) lastAquariumSaveTime = DateTime(1970, 1, 1);
    return lastAquariumSaveTime;
}

void FishingDiskData::AddQuestFish(const string& questId, const Ref<FishValueData>& fish) {
    // A new record takes the old one's place, with the sum as its count: 2 before and 3 now make
    // 5. The id is that of the fish given last.
    runningQuestFish[questId] = FishValueData::Of(fish->fishId, GetQuestFishCount(questId) + fish->count);
    SetDirty();
}
// A quest without a record counts as zero, which lets AddQuestFish start from nothing.
int FishingDiskData::GetQuestFishCount(const string& questId) const {
    auto fish = runningQuestFish.Get(questId);
    return fish ? fish->count : 0;
}
