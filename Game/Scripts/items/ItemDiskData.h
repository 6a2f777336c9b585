#pragma once
#include "save/BaseDiskData.h"

struct ItemCount;

/// Offsets that stored numbers carry, so that nobody finds his coins in the save by their number.
NAMES(AntiCheatingOffsetKey, ItemCount);

/// All that the player owns a number of.
struct ItemDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }
    void OnUpdateDataVer(int version) override;

    void AddItem(const string& itemId, int itemCount);
    int GetItemCount(const string& itemId) const;
    bool IsItemEnough(const string& itemId, int count) const;
    bool HasItem(const string& itemId) const { return GetItemCount(itemId) > 0; }
    void RemoveItem(const string& itemId, int count);
    void SetStoreItem(const string& itemId, int count);
    void ClearItem(const string& itemId);
    List<Ref<ItemCount>> GetStoreItems() const;    // also what is used up

    int GetStoreLevel() const { return storeLevel; }
    void AddStoreLevel() {
        ++storeLevel;
        SetDirty();
    }

    // Items that are seconds
    float GetItemFloatValue(const string& itemId) const { return itemFloatSaveData.Get(itemId); }
    void SetItemFloatValue(const string& itemId, float value) {
        itemFloatSaveData[itemId] = value;
        SetDirty();
    }

    // Items that end
    void SetItemStartTime(const string& itemId);
    void SetItemRemainTime(const string& itemId, long long remainTime) { SetItemStartTime(itemId); }
    void SetItemStartTimeAsync(const string& itemId, DateTime serverTime);
    long long GetItemRemainTime(const string& itemId) const { return (long long)itemEffectTimeSaveData.Get(itemId); }
    long long GetItemRemainTime(const string& itemId, long long limitTime) const;
    Task<long long> GetItemRemainTimeAsync(string itemId, long long limitTime);
    bool HasTimeRemainItem(const string& itemId) const { return itemEffectTimeSaveData.Contains(itemId); }
    void RemoveRemainTimeItem(const string& itemId) {
        itemEffectTimeSaveData.Remove(itemId);
        SetDirty();
    }
    List<string> GetRemainTimeItems() const { return itemEffectTimeSaveData.Keys(); }
    void ResetRemainTimeItems() {
        itemEffectTimeSaveData.Clear();
        SetDirty();
    }

    Dictionary<string, int> itemSaveData;                   // with the offset
    Dictionary<string, double> itemEffectTimeSaveData;      // when it began, in Unix seconds
    Dictionary<string, DateTime> itemRemainTimeSaveData;    // the same in records of version 0
    List<string> expiredItems;                              // no longer used; stored records have it
    int storeLevel = 1;
    Dictionary<string, float> itemFloatSaveData;
private:
    static int Offset();
    static long long Left(double start, long long limitTime, DateTime now);
};
