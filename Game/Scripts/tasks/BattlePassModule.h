#pragma once
#include "config/tasks/BattlePassCfg.h"
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct GlobalSettingData;
struct Sprite;

/// Which gifts to show.
ENUM(BPRewardType, None, Free, Advanced, Top, All);

struct BattlePassEventName {
    static constexpr Event<> OnLevelUp = "OnLevelUp", OnAddExp = "OnAddExp", OnBuyPass = "OnBuyPass",
                             OnCollectReward = "OnCollectReward", OnTaskReward = "OnTaskReward";
};

/// The season's pass: experience brings levels, and levels bring gifts. Two better passes, which are items, bring more of them.
struct BattlePassModule : BaseModule {
    // The season
    int MaxWeekExp() const;
    int LevelUpExp() const;
    int MaxLevel() const;
    string BattlePassId() const;
    Ref<::BattlePassVO> BattlePassVO() const;
    void CheckSeason();    // has a new one begun?
    void BeginWeek();
    bool IsSeasonOver() const;                   // what has been earned can still be taken
    long long GetPassSeaonRemainTime() const;    // seconds
    string GetSeasonRemainTimeDesc() const;
    Task<string> GetWeekRemainTimeDesc();

    // Experience and levels
    void AddExp(int exp, BattlePassDateType dateType);
    void AddExpToWeeklyMax() { AddExp(MaxWeekExp() - GetWeekExp(), BattlePassDateType::Week); }
    int GetSumExp() const;
    int GetLevel() const { return GetSumExp() / LevelUpExp() + 1; }
    int GetCurrentExp() const { return GetSumExp() % LevelUpExp(); }
    int GetWeekExp() const;
    bool CheckLevelIsMax() const { return GetLevel() >= MaxLevel(); }
    bool CheckReachedToMaxWeekExp(int exp) const { return GetWeekExp() + exp >= MaxWeekExp(); }
    void LeveUp() { Tell(BattlePassEventName::OnLevelUp); }
    bool BuyLevels(int count, Action<> bought);    // false: the shells do not suffice, and the player may get some
    int GetLevelPrice(int count) const;            // shells

    // The better passes
    bool IsPassEffective() const;
    bool IsTopPassEffective() const;
    int GetAdvancedPassPrice() const;
    int GetTopPassPrice() const;
    int GetBuyPassPrice(const string& itemId) const;    // tide coins; 0: the player has it
    int GetTopLevels() const;                           // that the best pass brings at once, as far as there are any
    string GetBattlePassName(const string& itemId) const;
    void BuyPass(string itemId);    // pays, and gives it
    void BuyAdvancedPass();         // gives it
    void BuyTopPass();
    void CheckAvatarFrame();    // whoever has the top pass has its frame, too

    // Gifts: each row has one for everybody, index 0, and those of the better pass
    List<Ref<ItemCount>> GetRewardsWithPass(const string& rewardId) const;
    List<Ref<ItemCount>> GetAdvancedRewards(const BattlePassRewardVO& row) const;    // of the better pass, in this season
    List<int> GetCollectRewardIndexes(const string& rewardId) const;
    bool IsRewardCollected(const string& rewardId, int index) const { return GetCollectRewardIndexes(rewardId).Contains(index); }
    bool IsRewardCanCollect(const string& rewardId, int index) const;
    List<Ref<BattlePassRewardVO>> GetLevelEnoughRewardsVO() const;
    void CollectReward(string rewardId, int index);
    List<Ref<ItemCount>> GetCanCollectRewards();    // each item once
    bool HasCanCollectRewards() { return !GetCanCollectRewards().IsEmpty(); }
    void CollectAllRewards();
    List<Ref<ItemCount>> GetRewardsVOBetween(int maxLevel, BPRewardType type) const;    // from the next level on
    List<Ref<ItemCount>> GetAllRewardsInAdvanced() const;
    void PostCollectBattleTaskReward() { Tell(BattlePassEventName::OnTaskReward); }

    // The season's great gift
    string GetMainRewardName() const;    // empty: there is none
    Ref<Sprite> GetMainRewardIcon() const;
    bool CheckHasMainReward() const;

    Ref<EventCenter> BattlePassEventCenter = New<EventCenter>();
    Dictionary<string, List<int>> canCollectRewardsIndexesCache;    // as GetCanCollectRewards last found them
private:
    static Ref<GlobalSettingData> Settings();
    void Tell(const Event<>& event) { BattlePassEventCenter->PostEvent(event); }
    void ResetWeekExp();
    void EndSeason();
    List<Ref<ItemCount>> TakeOpenRewards();
    void MarkCollected(const string& rewardId, const List<int>& indexes);
    static void ShowRewards(const List<Ref<ItemCount>>& rewards);
};
