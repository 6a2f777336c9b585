/*
 * Keeps the player's item counts and the start times of items that run out. Counts are stored with
 * an offset added, and each reader here takes it off again, so itemSaveData must not be read or
 * written raw. For timed items only the start is stored; what remains is worked out on request
 * from a limit the caller passes in.
 */
#include "items/ItemDiskData.h"
#include "config/KeyRecords.h"
#include "online/AntiCheatingModule.h"
#include "online/NetModule.h"
#include "progress/TimeModule.h"

DESCRIBE(ItemDiskData, BaseDiskData, itemSaveData, itemEffectTimeSaveData, itemRemainTimeSaveData, expiredItems, storeLevel,
    itemFloatSaveData);

int ItemDiskData::Offset() { return ModuleControl::AntiCheatingModule->GetOffsetValue(AntiCheatingOffsetKey::ItemCount); }

void ItemDiskData::OnUpdateDataVer(int version) {
    BaseDiskData::OnUpdateDataVer(version);
    if (version != 1) return;
    // Cleared first, so the result comes from the old records alone, converted from dates to Unix
    // seconds.
    itemEffectTimeSaveData.Clear();
    for (auto& [itemId, start] : itemRemainTimeSaveData) itemEffectTimeSaveData[itemId] = double(start.ToUnixSeconds());
}

// ---- counts

void ItemDiskData::AddItem(const string& itemId, int itemCount) {
    // The offset goes in once, with the first piece. With an offset of 1000, 5 new pieces store
    // 1005 and 3 more make 1008.
    if (auto* stored = itemSaveData.Find(itemId)) *stored += itemCount;
    else itemSaveData[itemId] = itemCount + Offset();
    SetDirty();
}
int ItemDiskData::GetItemCount(const string& itemId) const {
    auto* stored = itemSaveData.Find(itemId);
    return stored ? std::max(*stored - Offset(), 0) : 0;
}
bool ItemDiskData::IsItemEnough(const string& itemId, int count) const {
    // An item never stored is not enough even for a count of 0.
    auto* stored = itemSaveData.Find(itemId);
    return stored && *stored - Offset() >= count;
}
void ItemDiskData::RemoveItem(const string& itemId, int count) {
    // Taking 5 from 3 leaves 0 and reports nothing, so callers check IsItemEnough beforehand. The
    // entry remains with a count of 0.
    auto* stored = itemSaveData.Find(itemId);
    if (!stored) return;
    *stored = std::max(*stored - count, Offset());
    SetDirty();
}
void ItemDiskData::SetStoreItem(const string& itemId, int count) {
    itemSaveData[itemId] = count + Offset();
    SetDirty();
}
void ItemDiskData::ClearItem(const string& itemId) {
    // Sets a known item to 0 and creates no entry for an unknown one.
    if (itemSaveData.Contains(itemId)) SetStoreItem(itemId, 0);
}

List<Ref<ItemCount>> ItemDiskData::GetStoreItems() const {
    List<Ref<ItemCount>> items;
    for (auto& [itemId, stored] : itemSaveData) items.Add(ItemCount::Of(itemId, stored - Offset()));
    for (auto& [itemId, amount] : itemFloatSaveData)
        if (!itemSaveData.Contains(itemId)) items.Add(ItemCount::Of(itemId, ToInt(amount)));
    return items;
}

// ---- items that end

// By the clock of the services: this device's own may be wrong
void ItemDiskData::SetItemStartTime(const string& itemId) {
    SetItemStartTimeAsync(itemId, ModuleControl::TimeModule->GetDateTime());
}
void ItemDiskData::SetItemStartTimeAsync(const string& itemId, DateTime serverTime) {
    // Overwrites an earlier start, so the time runs anew.
    itemEffectTimeSaveData[itemId] = double(serverTime.ToUnixSeconds());
    SetDirty();
}
long long ItemDiskData::Left(double start, long long limitTime, DateTime now) {
    // A limit of 3600 with 600 seconds gone leaves 3000. Fractions are cut off, and an overrun
    // gives 0.
    return (long long)std::max(double(limitTime) - (now.ToUnixSeconds() - start), 0.0);
}
long long ItemDiskData::GetItemRemainTime(const string& itemId, long long limitTime) const {
    auto* start = itemEffectTimeSaveData.Find(itemId);
    // 0 also stands for an item without a start; HasTimeRemainItem tells the two apart.
    return start ? Left(*start, limitTime, ModuleControl::TimeModule->GetDateTime()) : 0;
}
Task<long long> ItemDiskData::GetItemRemainTimeAsync(string itemId, long long limitTime) {
    const DateTime now = co_await ModuleControl::NetModule->GetNetWorkTime();
    // Looked up after the wait, as the table may have changed meanwhile and an earlier pointer
    // might no longer hold.
    auto* start = itemEffectTimeSaveData.Find(itemId);
    co_return start ? Left(*start, limitTime, now) : 0;
}
