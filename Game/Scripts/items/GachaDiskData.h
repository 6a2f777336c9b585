#pragma once
#include "config/KeyRecords.h"
#include "save/BaseDiskData.h"

enum class RewardType : int;

/// A wish that was granted.
struct RecordsListData : Object {
    static double DaysOf(const DateTime& time);
    DateTime Time() const;
    string rewardId, parameter;
    int num = 0;
    Rarity rarity = Rarity::White;
    string name;
    RewardType type{};
    double time = 0;    // days since 1899-12-30
};
struct BannerRecordsData : Object {
    string bannerId;
    List<Ref<RecordsListData>> records;    // the oldest first
};

/// What the fountain remembers: how many wishes since the last gold, what was granted last, and how its dice lie.
struct GachaDiskData : BaseDiskData {
    void AddOneRoll(const string& bannerId);
    int GetRollTimes(const string& bannerId) const { return rollsDic.Get(bannerId); }    // since the last gold
    void ResetRollTimes(const string& bannerId);
    int GetSumRollTimes(const string& bannerId) const { return sumRollsDic.Get(bannerId); }
    int GetDailyRollTimes() const { return dailyRolls; }
    void ResetDailyRollTimes();
    void SetLastSSR(const string& bannerId, int roll);
    void SetLastUR(const string& bannerId, int roll);
    int GetLastSSR(const string& bannerId) const { return lastSSRDic.Get(bannerId); }
    int GetLastUR(const string& bannerId) const { return lastURDic.Get(bannerId); }
    void SaveRecord(const string& bannerId, const Ref<RecordsListData>& record);
    List<Ref<RecordsListData>> GetRecords(const string& bannerId) const;    // the last ones
    void SaveGacha() { SetDirty(); }

    /// The fountain's own dice. They lie in the save: whoever quits and wishes again gets the same.
    float Throw(float most);
    int Throw(int below);
    void OnLoadAfterHandle() override;

    Dictionary<string, int> rollsDic, sumRollsDic, lastSSRDic, lastURDic;
    int dailyRolls = 0;
    List<Ref<BannerRecordsData>> recordsDatas;
    long long dice = 0;
};
