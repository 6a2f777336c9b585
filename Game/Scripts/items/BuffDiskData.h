/*
 * Holds the saved state of buffs in two maps by buff id, one for those the player has and one for
 * those under research, with the number of unlocked places. The methods that change something also
 * mark the data dirty.
 */
#pragma once
#include "save/BaseDiskData.h"

/// How far a buff has come.
struct BuffValueData : Object {
    string buffId;
    int stage = 0;
    DateTime startTime;        // of one that was made longer it lies in the future
    float currentValue = 0;    // for display
};

/// The buffs that the player has, and those that he researches.
struct BuffDiskData : BaseDiskData {
    void AddBuffData(const Ref<BuffValueData>& data);
    Ref<BuffValueData> GetBuffValueData(const string& buffId) const { return buffDic.Get(buffId); }
    int GetBuffStage(const string& buffId) const {
        auto data = buffDic.Get(buffId);
        // 0 stands for a missing buff as well as for stage 0; HasBuff tells them apart.
        return data ? data->stage : 0;
    }
    float GetBuffValue(const string& buffId) const {
        auto data = buffDic.Get(buffId);
        return data ? data->currentValue : 0;
    }
    float GetBuffRemainTime(const string& buffId) const;
    Task<float> GetBuffRemainTimeAsync(string buffId);
    void RemoveBuff(const string& buffId) {
        buffDic.Remove(buffId);
        SetDirty();
    }
    bool HasBuff(const string& buffId) const { return buffDic.Contains(buffId); }
    void SetBuffStage(const string& buffId, int stage);

    void AddResearchBuff(const string& buffId, const Ref<BuffValueData>& data) {
        // One entry for each id, so starting the same research again replaces the earlier one.
        buffResearchDic[buffId] = data;
        SetDirty();
    }
    void RemoveResearchBuff(const string& buffId) {
        buffResearchDic.Remove(buffId);
        SetDirty();
    }
    // The map itself, not a copy: do not add or remove entries while going through it. For that,
    // take the list of ids below.
    const Dictionary<string, Ref<BuffValueData>>& GetResearchingBuff() const { return buffResearchDic; }
    List<string> GetResearchingBuffIds() const { return buffResearchDic.Keys(); }
    int GetResearchingBuffCount() const { return buffResearchDic.Count(); }
    void UnlockSlot() {
        ++buffResearchUnlockedSlots;
        SetDirty();
    }
    int GetUnlockedSlotCount() const { return buffResearchUnlockedSlots; }

    // Whoever writes here directly must call SetDirty too.
    Dictionary<string, Ref<BuffValueData>> buffDic, buffResearchDic;
    int buffResearchUnlockedSlots = 0;
private:
    // The shared calculation; the caller brings the time.
    float GetBuffRemainTime(const string& buffId, DateTime now) const;
};
