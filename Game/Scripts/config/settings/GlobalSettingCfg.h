#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "config/animals/RankType.h"
#include "graphics/VirtualCamera.h"
#include "town/grid/Point2D.h"

struct AnimalLevelVO;
struct BehaviorContentData;

ENUM(FishingChestQuality, None, Normal, Good, Excellent);

/// "1#5#3#0.5#0.75#1#1.25#1.5": settings 1 to 5, 3 at first, and what each means.
struct SensitivityData : BaseKeyData {
    void OnRead() override;
    void OnWrite() override;
    float GetRangeValue(int setting) const;
    int min = 0, max = 0, defaultValue = 0;
    List<float> values;
};
struct ConfigPoint2D : BaseKeyData {
    Point2D GetPoint2D() const { return {x, y}; }
    int x = 0, y = 0;
};
/// Seconds from 30 up to 59: "30#60"
struct OrderRefreshCD : BaseKeyData {
    int GetRandomCD() const { return Random(min, std::max(min, max)); }
    int min = 0, max = 0;
};
struct FishingChestQualityData : BaseKeyData {
    FishingChestQuality quality = FishingChestQuality::None;
    float probability = 0;
};
/// "8#5001#500": a place of the research lab opens at level 8 for 500 coins.
struct BuffResearchLabUnlockData : BaseKeyData {
    int unlockLevel = 0;
    string unlockItemId;
    int unlockItemCount = 0;
};

/// One setting, in all readings.
struct BaseLineValueVO : Object {
    string key, value;
    float floatValue = 0;
    int intValue = 0;
    bool boolValue = false;
};
struct GlobalSettingVO : BaseLineValueVO {};

/// A table with one value a row.
template <class VO, class Cfg> struct BaseLineValueCfg : CSVConfig<VO, Cfg> {
    using CSVConfig<VO, Cfg>::CSVConfig;
    Ref<VO> OnDecodeCSVHandle(const CSVLine& line, string& key) override {
        auto row = New<VO>();
        row->key = key = line.GetString("key");
        row->value = line.GetString("value");
        row->floatValue = line.GetFloat("value");
        row->intValue = line.GetInt("value");
        row->boolValue = line.GetBool("value");
        return row;
    }
protected:
    /// Each described field takes the setting of its name.
    void ReadSettings(Object& record) {
        this->ReadFields(
            record, "value", [this](const string& name) { return this->HasData(name) ? &this->GetData(name)->value : nullptr; });
    }
};

/// The numbers of the whole game, each under the name of its setting.
struct GlobalSettingData : Object {
    const List<List<Ref<ItemCount>>>& GetNoviceOrders() const { return NoviceOrders; }
    List<Ref<ItemCount>> GetRenovateRewards() const;    // two different ones of the pool
    List<int> GetCollectRewardCounts() const { return GetDailyOrderGifts().Keys(); }
    /// By the number of orders that a day needs for them.
    Dictionary<int, List<Ref<ItemCount>>> GetDailyOrderGifts() const {
        return {{DailyRewardsNeedNumber1, DailyRewards1}, {DailyRewardsNeedNumber2, DailyRewards2},
            {DailyRewardsNeedNumber3, DailyRewards3}};
    }

    // Storehouse and production
    int DefaultWarehouseCapacity = 0, WarehouseCapacityByLevel = 0, DefaultUnlockProductFields = 0;
    List<string> WarehouseBuildingMaterials;
    List<int> UnlockProductFieldsNeedDiamond, UnlockShipLevels;
    float AccelerationScrollTime = 0;    // minutes that one sandglass skips
    float ProductionPointsCoefficient = 0;
    int OriginMarketProductCount = 0;

    // The player
    string DefaultAvatar, DefaultPlayerName;
    List<Ref<BehaviorContentData>> StartGameBehavior;
    List<string> InitialAnimals;
    int LevelMax = 0, StickerMaxCount = 0, SSRToStoneCount = 0, URToStoneCount = 0, MaxDailyRollTimes = 0;

    // Sports
    int WinAddIntegralValue = 0, FailSubIntegralValue = 0, DrawAddIntegralValue = 0, WinAddMedalValue = 0, FailSubMedalValue = 0,
        DrawAddMedalValue = 0;
    int BronzeUpgradeNeedIntegral = 0, SilverUpgradeNeedIntegral = 0, GoldUpgradeNeedIntegral = 0,
        PlatinumUpgradeNeedIntegral = 0;
    int AnimalSportsRefreshOpponentCD = 0;

    // Orders and what every day brings
    List<Ref<ItemCount>> DailyRewards1, DailyRewards2, DailyRewards3, SpecialOrderReward, RenovateRewardItems,
        EveningPartyBaseReward;
    int DailyRewardsNeedNumber1 = 0, DailyRewardsNeedNumber2 = 0, DailyRewardsNeedNumber3 = 0, DailyLoginActivityDays = 0;
    float OrderSubmitCD = 0;
    Ref<::OrderRefreshCD> OrderRefreshCD;
    List<List<Ref<ItemCount>>> NoviceOrders;    // from the settings NoviceOrder1, NoviceOrder2 ..
    List<float> OrderUnlockByLivability;
    List<string> ShowClickTipsTaskList;
    List<Ref<BuffResearchLabUnlockData>> BuffResearchLabUnlockInfo;

    // The island and how it is looked at
    Ref<ConfigPoint2D> MapSize, MapCellOffset;
    LensMode CameraMode = LensMode::None;
    float CameraDistanceLerp_Far = 0, CameraDistanceLerp_Medium = 0, CameraDistanceLerp_Close = 0;
    Ref<SensitivityData> MoveSensitivity, ZoomSensitivity;
    float DayNightTimeSpeed = 0;    // game minutes in a second
    int FadeUIInterval = 0;         // seconds
    int ClickAnimalCountRefresh = 0, GreetStatQuit = 0, NextGreetRefresh = 0;

    // Fishing
    float FishingLineDecreaseValue = 0;
    int FishingInitialStorage = 0, FishingLowestThrowSpeed = 0, FishingChestMaxCount = 0, FishingPropMaxCount = 0,
        FishingAquariumMaxFishCount = 0;
    int FishingLevelUpNeedScore = 0, FishingWeeklyDoubleScore = 0, FishingInitialMedal = 0;
    List<float> FishStruggleParamByType;
    List<int> FishingAquariumLureValue;
    List<Ref<FishingChestQualityData>> FishingChestProbability;

    // Battle pass
    int BattlePassMaxWeekExp = 0, BattlePassLevelUpExp = 0, BattlePassCurrency_Advanced = 0, BattlePassCurrency_Top = 0,
        BattlePassTopExp = 0, BattlePassLevelDiamond = 0, BattlePassMaxLevel = 0;

    // Others
    int CreateGuildNeedCount = 0, GuildMemberMaxCount = 0, DonateItemMaxTimes = 0, DonateItemGetRewardCount = 0,
        GuildQuitCDHours = 0, FriendMaxCount = 0, AddFriendshipPoints = 0, ChatInputCount = 0, ChatLogCount = 0,
        RankingMaxCount = 0;
    string OverrideNetWorkTime, GameVersion;
    bool IsRuntimeMode = false, IsTestMode = false, IsAlphaMode = false, IsVersionDeployment = false, NotSaveGame = false;
};

struct GlobalSettingCfg : BaseLineValueCfg<GlobalSettingVO, GlobalSettingCfg> {
    GlobalSettingCfg() : BaseLineValueCfg("Config/GlobalSetting") {}
    void OnParserEndHandle() override;
    Ref<GlobalSettingData> GetGlobalSettingData() const { return globalSettingData; }
    // The tiers of the sports meeting by their points
    int GetNextRankNeedScore(RankType rank) const { return rankUpgradeInfo.Get(rank); }    // 0: there is none above
    int GetRankMinScore(RankType rank) const { return rankMinScore.Get(rank); }
    RankType GetRankTypeByIntegral(int points) const;

    Ref<GlobalSettingData> globalSettingData;
    Dictionary<RankType, int> rankUpgradeInfo, rankMinScore;
};

/// The numbers of the friends: how they grow, and how they come to like the player.
struct AnimalGlobalData : Object {
    float BaseLevelExp() const {
        return LevelMaxNeedExp / std::pow(LevelGrowthFactor, float(AnimalMaxLevel - 1));
    }    // from level 1 to 2
    int GetAddItemExp(const string& itemId) const;
    bool IsExpItem(const string& itemId) const {
        return ExpItemList.Any([&](auto& item) { return item->ItemId == itemId; });
    }
    List<Ref<AnimalLevelVO>> AnimalLevelInfo() const;
    bool IsAdvanceItem(const string& itemId) const;
    float GetVITMax(const string& unitId, float percent) const;

    int AnimalMaxLevel = 0;
    float ProduceAttenuationMagnification = 0;
    List<Ref<ItemCount>> ExpItemList;    // the count is the experience of one
    List<int> ExpItemListNeedGold, AdvancedLevel;
    float LevelMaxNeedExp = 0, LevelGrowthFactor = 0;
    int FavorabilityMaxLevel = 0;
    float FavorabilityLevelMaxNeedExp = 0;
    float IncreaseFavorability_SubmitOrder = 0, IncreaseFavorability_FirstInteraction = 0, IncreaseFavorability_SportsMeeting = 0,
          IncreaseFavorability_Adventure = 0, IncreaseFavorability_WishfulBuildings = 0, IncreaseFavorability_Gift = 0,
          IncreaseFavorability_GiftSuccess = 0;
    int IncreaseFavorability_GiftNumber = 0;
    List<int> MushroomConversionRatio;
    int AdvancedVITToFishRatio = 0, FishingAnimalMaxCount = 0;
};
struct AnimalGlobalSettingCfg : BaseLineValueCfg<GlobalSettingVO, AnimalGlobalSettingCfg> {
    AnimalGlobalSettingCfg() : BaseLineValueCfg("Config/Animal/AnimalGlobalSetting") {}
    void OnParserEndHandle() override;
    Ref<::AnimalGlobalData> AnimalGlobalData;
};
