#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct BehaviorContentData;
struct MatchThreeStartGameDataPrefab;

ENUM(BarrierType, Ice, Desert, Grassland, Jungle);

/// A walk. They stand in the order of their places on the map.
struct ExpeditionLevelVO : Object {
    Ref<MatchThreeStartGameDataPrefab> GetDataPrefab() const;    // its board
    Ref<ItemCount> GetRewardByWeight() const;

    string LevelId, LevelTitle;
    int StepCountTest = 0, StepCount = 0;              // supplies
    int DemandIntegral = 0;                            // points that win it
    int TwoStarIntegral = 0, ThreeStarIntegral = 0;    // supplies left for the second and third star
    List<Ref<ItemCount>> LevelRewards, FirstFullStarReward;
    List<int> LevelRewardsItemWeight;
    string StartGameDataResPath;
    ::BarrierType BarrierType = ::BarrierType::Ice;
    int TeamAttExpectation = 0, MapExpectation = 0;
    List<Ref<BehaviorContentData>> BehaviorContent;
};
struct ExpeditionLevelCfg : CSVConfig<ExpeditionLevelVO, ExpeditionLevelCfg> {
    static constexpr const char* File = "Config/AdventureType/ExpeditionLevel";
    void OnParserEndHandle() override;
    string GetNextLevelId(const string& levelId);    // none after the last
    List<string> rewardItems;                        // whatever walks may bring
};

struct DifficultySelectData : BaseKeyData {
    int score = 0, unlockLevel = 0, demandValueTip = 0;
};

/// A walk of the day: its stages and rewards. Another walk lends its board.
struct ExpeditionDailyLevelVO : Object {
    Ref<ItemCount> GetRewardByWeight(int stage) const;
    const List<Ref<ItemCount>>& GetLevelRewards(int stage) const;
    int GetStageScore(int stage) const;
    bool HasStage() const;

    string LevelId, LevelTitle;
    int UnlockLevel = 0;    // open walks that it takes, and the place where it hangs
    List<Ref<DifficultySelectData>> DifficultySelectDatas;
    List<Ref<ItemCount>> LevelRewards, LevelRewardsTwo, LevelRewardsThree;
    List<int> LevelRewardsItemWeight, LevelRewardsItemWeightTwo, LevelRewardsItemWeightThree;
    int DailyPassTimes = 0;
};
struct ExpeditionDailyLevelCfg : CSVConfig<ExpeditionDailyLevelVO, ExpeditionDailyLevelCfg> {
    static constexpr const char* File = "Config/AdventureType/ExpeditionDailyLevel";
    void OnParserEndHandle() override;
    string GetRewardLevelId(int unlockLevel) const;
    string GetMapLevelId(int unlockLevel) const;

    List<int> dailyGroupSortKeyList;                                            // every UnlockLevel, once
    Dictionary<int, List<string>> dailyLevelRewardGroup, dailyLevelMapGroup;    // by it: rows, and walks that lend their board
};

struct ExpeditionStarCountRewardVO : Object {
    string StarCountId;
    int StarCount = 0;
    List<Ref<ItemCount>> StarRewards;
};
struct ExpeditionStarCountRewardCfg : CSVConfig<ExpeditionStarCountRewardVO, ExpeditionStarCountRewardCfg> {
    static constexpr const char* File = "Config/AdventureType/ExpeditionStarCountReward";
    int GetRewardCount(int stars);    // rows that so many stars reach
};
