#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct ExternalBehavior;
struct SkeletonData;
enum class FishingChestQuality : int;

ENUM(FishType, Small, Medium, Large, Huge);

/// "2#5": from 2 to 5, both included. An empty cell is 0 to 0.
struct MinMaxRandomData : BaseKeyData {
    int min = 0, max = 0;
};

/// A kind of fish.
struct FishUnitVO : Object {
    Ref<Sprite> GetIcon() const;
    Ref<ExternalBehavior> GetBehaviorTree() const;
    string GetFishTypeDesc() const;    // "小型"
    bool IsStatic() const { return Speed == 0; }
    bool IsCanInfiniteStruggle() const { return StruggleTimes == -1 || (StruggleDuration && StruggleDuration->min == -1); }
    bool IsRare() const;    // only comes when it is summoned
    float GetStruggleParamByType() const;
    float GetStruggleSpeed() const;    // as the line is now: pulled or free
    float GetStruggleSpeedOnPulling() const;

    string FishUnitId, FishUnitName, SkeletonRes, SkinName;
    int Level = 0;
    ::FishType FishType = ::FishType::Small;
    int Speed = 0, CatchSpeed = 0, HookRange = 0, Strength = 0;
    int Medal = 0, Point = 0;    // what one is worth
    Ref<MinMaxRandomData> StruggleDuration, StruggleCD;
    int StruggleTimes = 0;
    bool IsAggressive = false;    // bites smaller fish that hang on the hook
    string Description, AreaId;
    List<Ref<ItemCount>> CatalogReward;
    bool IsLeader = false, UseSelfBT = false;
    int Livability = 0, AquariumAddMedal = 0;
    bool HideInCatalog = false;
    int RarityLevel = 0;
    bool isWrapped = false;    // only a newer game knows what it is
};
struct FishUnitCfg : CSVConfig<FishUnitVO, FishUnitCfg> {
    static constexpr const char* File = "Config/Fishing/FishUnit";
    Ref<FishUnitVO> OnGetData(const string& key, Ref<FishUnitVO> row) override;
    List<string> GetAreaFishes(const string& areaId) const { return areaFishMap.Get(areaId); }
    Ref<SkeletonData> GetUnitAnim(const string& fishUnitId);
    void OnParserEndHandle() override;
    Dictionary<string, List<string>> areaFishMap;
};

struct FishingAreaVO : Object {
    string AreaId, AreaName;
};
struct FishingAreaCfg : CSVConfig<FishingAreaVO, FishingAreaCfg> {
    static constexpr const char* File = "Config/Fishing/FishingArea";
};

/// A guest that comes when enough others have been caught.
struct FishingRareFishVO : Object {
    string FishId;
    Ref<ItemCount> PreFish;    // for one visit
    float Location = 0;        // how deep, in tens
    int Duration = 0;          // seconds
};
struct FishingRareFishCfg : CSVConfig<FishingRareFishVO, FishingRareFishCfg> {
    static constexpr const char* File = "Config/Fishing/FishingRareFish";
};

/// "Fish_1106#0.5": comes to every second bait.
struct BaitLinkFish : BaseKeyData {
    string fishId;
    float odds = 0;
};
/// A bait that is scattered, and who comes to eat it.
struct FishingProduceVO : Object {
    string ItemId, Name;
    List<Ref<BaitLinkFish>> LinkFish;
    string Description;
    float Odds = 0, AddLocation = 0;
};
struct FishingProduceCfg : CSVConfig<FishingProduceVO, FishingProduceCfg> {
    static constexpr const char* File = "Config/Fishing/FishingProduce";
};

struct FishingChestVO : Object {
    static int GetRandomCount(const Ref<MinMaxRandomData>& range);
    string ChestId;
    FishingChestQuality Quality{};
    string RewardId_First, RewardId_Second;    // the second may be missing
    Ref<MinMaxRandomData> Count_First, Count_Second;
};
struct FishingChestCfg : CSVConfig<FishingChestVO, FishingChestCfg> {
    static constexpr const char* File = "Config/Fishing/FishingChest";
};

/// What the levels of an angler bring.
struct FishRewardVO : Object {
    string RewardId;
    int Level = 0;
    List<Ref<ItemCount>> Reward;
};
struct FishRewardCfg : CSVConfig<FishRewardVO, FishRewardCfg> {
    static constexpr const char* File = "Config/Fishing/FishReward";
    int GetMaxScore();
    int GetFishingLevel(int points);
    Ref<FishRewardVO> GetReward(int points);    // none below the first
    int GetNextLevelScore(int points);
};

struct FishingWeeklyRewardVO : Object {
    string RewardId;
    int Score = 0;
    List<Ref<ItemCount>> Reward;
};
struct FishingWeeklyRewardCfg : CSVConfig<FishingWeeklyRewardVO, FishingWeeklyRewardCfg> {
    static constexpr const char* File = "Config/Fishing/FishingWeeklyReward";
};
