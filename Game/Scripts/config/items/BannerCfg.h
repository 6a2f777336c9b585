#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct Sprite;

ENUM(BannerType, None = 0, Character = 1, Building = 2);
ENUM(RewardType, Building = 0, Skin = 1, Item = 2, Character = 3);

/// What one can wish for at the fountain: the price, how likely each rarity is, and when the best comes for certain.
struct BannerVO : Object {
    Ref<Sprite> GetIcon() const;
    Ref<Sprite> GetSelectIcon() const;
    Ref<Sprite> GetHeaderIcon() const;
    Ref<Sprite> GetRollIcon() const;         // what a wish costs
    List<string> GetCurrentUpIds() const;    // the golden ones
    List<string> GetCurrentUpNames() const;
    List<string> GetCurrentUpOrDefault() const;    // without a golden one, all of them
    Ref<Sprite> GetBannerTagBg() const;
    Ref<Sprite> GetBannerInfoBg() const;
    string GetRemainTimeString() const;    // only for those that end

    string BannerId;
    ::BannerType BannerType = ::BannerType::None;
    bool IsLimited = false;
    bool RightPadShow = false;
    string PeriodId;
    Ref<ItemCount> Consumables;
    int Maximum_UR = 0;     // this wish is golden
    int Maximum_SSR = 0;    // each of so many is blue; -1: all, 0: none
    List<Ref<RewardOdds>> Odds;
    string Name;
    Ref<ItemCount> ExtraReward;
    List<string> Detail;
    bool NotOpen = false;
    bool HasCG = false;
    string CGPrefab;
};
struct BannerRewardsVO;
struct BannerCfg : CSVConfig<BannerVO, BannerCfg> {
    static constexpr const char* File = "Config/Gacha/Banner";
    void OnParserEndHandle() override;
    List<string> GetDetails(const BannerVO& banner) const;    // its rules, in the language that is shown

    string rightPadShowingBanner;
    Dictionary<string, List<Ref<BannerRewardsVO>>> upRewardsMap;
};

/// Something that a wish may bring.
struct BannerRewardsVO : Object {
    Ref<Sprite> GetIcon() const;
    Ref<Sprite> GetRarityIcon() const;
    string GetRewardName() const;
    string GetRewardDesc() const;
    string GetRollingRarityDesc() const;

    string RewardId;
    List<string> RewardsList;    // the banners that have it
    RewardType Type = RewardType::Building;
    string Parameter;    // the building, skin, item or friend
    int Parameter_Num = 0;
    string BeiZhu;
    ::Rarity Rarity = ::Rarity::White;
    string Desc;
    bool AsFirstReward = false;
};
struct BannerRewardsCfg : CSVConfig<BannerRewardsVO, BannerRewardsCfg> {
    static constexpr const char* File = "Config/Gacha/BannerRewards";
    void OnParserEndHandle() override;
    Ref<BannerRewardsVO> GetRewardVOByParam(const string& param);    // the first of several
    Ref<BannerRewardsVO> GetVOByParameter(const string& parameter) const { return parameterVoMap.Get(parameter); }    // the last
    Rarity GetRarity(const string& itemId) const { return paramRarityMap.Get(itemId); }
    bool HasRarity(const string& itemId) const { return hasRarity.Contains(itemId); }

    Dictionary<string, Ref<BannerRewardsVO>> parameterVoMap;
    Dictionary<string, Rarity> paramRarityMap;
    List<string> hasRarity;
};
