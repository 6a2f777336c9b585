/*
 * Turns tables of one setting a row into typed records. When the rows are in, OnParserEndHandle
 * makes a fresh record, and ReadSettings matches the field names given to DESCRIBE against the
 * keys. The global table then adds what names alone can't give: the numbered novice orders and the
 * two rank maps that GetRankTypeByIntegral and its neighbours read. A record taken before a reload
 * keeps its old numbers, because it is replaced and not refilled.
 */
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/BehaviorContentData.h"
#include "util/ListEx.h"

DESCRIBE(SensitivityData, BaseKeyData, min, max, defaultValue, values);
DESCRIBE(ConfigPoint2D, BaseKeyData, x, y);
DESCRIBE(OrderRefreshCD, BaseKeyData, min, max);
DESCRIBE(FishingChestQualityData, BaseKeyData, quality, probability);
DESCRIBE(BuffResearchLabUnlockData, BaseKeyData, unlockLevel, unlockItemId, unlockItemCount);
DESCRIBE(GlobalSettingCfg, BaseConfig);
DESCRIBE(AnimalGlobalSettingCfg, BaseConfig);
// A field missing from this list keeps its default whatever the table says. NoviceOrders is left
// out because its settings are numbered and are read by hand.
DESCRIBE(GlobalSettingData, Object, DefaultWarehouseCapacity, WarehouseBuildingMaterials, WarehouseCapacityByLevel, DefaultAvatar,
    DefaultPlayerName, AccelerationScrollTime, StartGameBehavior, InitialAnimals, WinAddIntegralValue, FailSubIntegralValue,
    DrawAddIntegralValue, WinAddMedalValue, FailSubMedalValue, DrawAddMedalValue, BronzeUpgradeNeedIntegral,
    SilverUpgradeNeedIntegral, GoldUpgradeNeedIntegral, PlatinumUpgradeNeedIntegral, IsRuntimeMode, IsTestMode,
    ClickAnimalCountRefresh, GreetStatQuit, NextGreetRefresh, UnlockShipLevels, DailyRewards1, DailyRewards2, DailyRewards3,
    DailyRewardsNeedNumber1, DailyRewardsNeedNumber2, DailyRewardsNeedNumber3, LevelMax, UnlockProductFieldsNeedDiamond,
    DefaultUnlockProductFields, CameraMode, OrderSubmitCD, OrderRefreshCD, IsVersionDeployment, ShowClickTipsTaskList,
    MaxDailyRollTimes, MapSize, MapCellOffset, FishingLineDecreaseValue, FishingInitialStorage, FishingLowestThrowSpeed,
    FadeUIInterval, AddFriendshipPoints, ProductionPointsCoefficient, DailyLoginActivityDays, RenovateRewardItems,
    OrderUnlockByLivability, FishStruggleParamByType, OverrideNetWorkTime, EveningPartyBaseReward, BattlePassMaxWeekExp,
    BattlePassLevelUpExp, BattlePassCurrency_Advanced, BattlePassCurrency_Top, BattlePassTopExp, BattlePassLevelDiamond,
    BattlePassMaxLevel, FishingAquariumLureValue, FishingChestProbability, FishingChestMaxCount, FishingPropMaxCount,
    FishingAquariumMaxFishCount, CameraDistanceLerp_Far, CameraDistanceLerp_Medium, CameraDistanceLerp_Close,
    OriginMarketProductCount, NotSaveGame, SSRToStoneCount, URToStoneCount, FishingLevelUpNeedScore, FishingWeeklyDoubleScore,
    IsAlphaMode, SpecialOrderReward, BuffResearchLabUnlockInfo, FishingInitialMedal, DayNightTimeSpeed,
    AnimalSportsRefreshOpponentCD, MoveSensitivity, ZoomSensitivity, CreateGuildNeedCount, StickerMaxCount, GuildMemberMaxCount,
    DonateItemMaxTimes, DonateItemGetRewardCount, ChatInputCount, ChatLogCount, GuildQuitCDHours, FriendMaxCount, RankingMaxCount,
    GameVersion);
DESCRIBE(AnimalGlobalData, Object, AnimalMaxLevel, ProduceAttenuationMagnification, ExpItemList, ExpItemListNeedGold,
    AdvancedLevel, LevelMaxNeedExp, LevelGrowthFactor, FavorabilityMaxLevel, FavorabilityLevelMaxNeedExp,
    IncreaseFavorability_SubmitOrder, IncreaseFavorability_FirstInteraction, IncreaseFavorability_SportsMeeting,
    IncreaseFavorability_Adventure, IncreaseFavorability_WishfulBuildings, IncreaseFavorability_Gift,
    IncreaseFavorability_GiftSuccess, IncreaseFavorability_GiftNumber, MushroomConversionRatio, AdvancedVITToFishRatio,
    FishingAnimalMaxCount);

void SensitivityData::OnRead() {
    min = GetInt(0);
    max = GetInt(1);
    defaultValue = GetInt(2);
    // All parts from index 3 on belong to the list: 1#5#3#0.5#0.75#1#1.25#1.5 gives five values
    // after min, max and default.
    values = GetStringList(3).Select([](auto& text) { return ConfigUtil::ToFloat(text); });
}
void SensitivityData::OnWrite() {
    WriteData(min);
    WriteData(max);
    WriteData(defaultValue);
    // Each value is a part of its own, in the order in which OnRead takes them back.
    for (float value : values) WriteData(value);
}
float SensitivityData::GetRangeValue(int setting) const {
    // Without this, an empty list would give clamp an upper bound of -1, below its lower one.
    if (values.IsEmpty()) return 0;
    // The index is the distance from min, held inside the list: with settings 1 to 5, 3 takes
    // index 2 and 0 takes index 0. From max on it is the last value, even if the list is longer or
    // shorter than the range.
    return setting >= max ? values.Last() : values[std::clamp(setting - min, 0, values.Count() - 1)];
}

// Drawn anew at each call, so whoever shows the rewards has to keep the list to hand out the same
// ones.
List<Ref<ItemCount>> GlobalSettingData::GetRenovateRewards() const { return ListEx::GetRandoms(RenovateRewardItems, 2); }

void GlobalSettingCfg::OnParserEndHandle() {
    auto data = globalSettingData = New<GlobalSettingData>();
    ReadSettings(*data);
    // The numbers must run on from 1, as the first missing one ends the loop. NoviceOrder1
    // therefore has index 0.
    for (int n = 1; HasData(Format("NoviceOrder{0}", n)); ++n)
        data->NoviceOrders.Add(ConfigUtil::ParserToKeyDatas<ItemCount>(GetData(Format("NoviceOrder{0}", n))->value));
    // Each entry holds the points at which its rank is left. Diamond has none, which is how
    // GetNextRankNeedScore comes to give 0 for it.
    rankUpgradeInfo = {{RankType::Bronze, data->BronzeUpgradeNeedIntegral}, {RankType::Silver, data->SilverUpgradeNeedIntegral},
        {RankType::Gold, data->GoldUpgradeNeedIntegral}, {RankType::Platinum, data->PlatinumUpgradeNeedIntegral}};
    rankMinScore = {{RankType::Bronze, 0}};
    // The points that end one rank begin the next: 100 for Bronze becomes the minimum of Silver.
    // This needs RankType to number the ranks upwards without gaps.
    for (auto& [rank, score] : rankUpgradeInfo) rankMinScore[RankType(int(rank) + 1)] = score;
}
RankType GlobalSettingCfg::GetRankTypeByIntegral(int points) const {
    RankType reached = RankType::Bronze;
    int best = 0;
    // Keeps the highest minimum that the points reach, whatever the order of the map. With
    // minimums 0, 100, 300, 600 and 1000, 999 points reach 600 and give Platinum. Negative points
    // reach none, so Bronze stays.
    for (auto& [rank, least] : rankMinScore) {
        if (least > points || least < best) continue;
        reached = rank;
        best = least;
    }
    return reached;
}

int AnimalGlobalData::GetAddItemExp(const string& itemId) const {
    auto item = ExpItemList.Find([&](auto& item) { return item->ItemId == itemId; });
    // 0 can also be the count of a listed item; IsExpItem tells the two apart.
    return item ? item->Count : 0;
}
void AnimalGlobalSettingCfg::OnParserEndHandle() {
    // The member has the name of its type and hides it here, so the type needs the leading colons.
    AnimalGlobalData = New<::AnimalGlobalData>();
    ReadSettings(*AnimalGlobalData);
}
