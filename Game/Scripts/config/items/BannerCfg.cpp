/*
 * Turns the rows of two tables, the banners and what they may bring, into pictures, names and
 * texts for the screens. A row holds little more than ids, so the type of the banner or reward
 * decides whether the building, friend or item table is asked. What is golden on a banner comes
 * from the gacha module, and the methods that draw a banner build on that list. After parsing,
 * each table fills its own lookups, and the banner table reads all the reward rows to do so.
 */
#include "config/items/BannerCfg.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/GachaModule.h"
#include "localization/LocalizationManager.h"
#include "progress/PeriodicRefreshModule.h"

DESCRIBE(BannerVO, Object, BannerId, BannerType, IsLimited, RightPadShow, PeriodId, Consumables, Maximum_UR, Maximum_SSR, Odds,
    Name, ExtraReward, Detail, NotOpen, HasCG, CGPrefab);
DESCRIBE(BannerCfg, BaseConfig);
DESCRIBE(BannerRewardsVO, Object, RewardId, RewardsList, Type, Parameter, Parameter_Num, BeiZhu, Rarity, Desc, AsFirstReward);
DESCRIBE(BannerRewardsCfg, BaseConfig);

// The callers below use the result at once, so a building or friend id in these tables must name
// an existing row.
static Ref<BuildingObjectSceneInfoVO> Building(const string& id) { return BuildingObjectSceneInfoCfg::Instance()->GetData(id); }
static Ref<SceneUnitVO> Friend(const string& id) { return SceneUnitCfg::Instance()->GetData(id); }
static Ref<Sprite> Picture(const string& path) { return Load<Sprite>("Icon/" + path); }

// ---- what one can wish for

Ref<Sprite> BannerVO::GetIcon() const { return Picture("Banner/" + BannerId); }
Ref<Sprite> BannerVO::GetSelectIcon() const { return Picture("Banner/Select/" + BannerId); }
Ref<Sprite> BannerVO::GetHeaderIcon() const { return Picture("Banner/Header/" + BannerId); }
// Shows the item that is paid with, so the row must have its Consumables.
Ref<Sprite> BannerVO::GetRollIcon() const { return Picture("Item/" + Consumables->ItemId); }

List<string> BannerVO::GetCurrentUpIds() const { return ModuleControl::GachaModule->GetBannerUpRewardIds(BannerId); }
List<string> BannerVO::GetCurrentUpNames() const {
    switch (BannerType) {
    case ::BannerType::Character: return GetCurrentUpIds().Select([](auto& id) { return Friend(id)->SceneUnitName; });
    case ::BannerType::Building: return GetCurrentUpIds().Select([](auto& id) { return Building(id)->BuildingName; });
    default: return {};
    }
}
// May still be empty when the module has no rewards for the banner, which is why the two methods
// below test for it before they take the first id.
List<string> BannerVO::GetCurrentUpOrDefault() const {
    const auto golden = GetCurrentUpIds();
    return golden.IsEmpty()
               ? ModuleControl::GachaModule->GetBannerRewards(BannerId).Select([](auto& reward) { return reward->Parameter; })
               : golden;
}
Ref<Sprite> BannerVO::GetBannerTagBg() const {
    const auto ids = GetCurrentUpOrDefault();
    // None has to be stopped here, since below every type but Building is looked up as a friend.
    if (ids.IsEmpty() || BannerType == ::BannerType::None) return nullptr;
    return BannerType == ::BannerType::Building ? Building(ids[0])->GetIcon() : Friend(ids[0])->GetIcon();
}
Ref<Sprite> BannerVO::GetBannerInfoBg() const {
    const auto ids = GetCurrentUpOrDefault();
    // The id is also the file name: a limited banner led by "X" loads
    // Icon/Banner/BannerInfo/Limited/X.
    return ids.IsEmpty() ? nullptr : Picture(string("Banner/BannerInfo/") + (IsLimited ? "Limited/" : "Permanent/") + ids[0]);
}
string BannerVO::GetRemainTimeString() const {
    if (!IsLimited || BannerType == ::BannerType::None) return {};
    // With None gone, whatever isn't a character banner counts down the building period.
    return Localized("剩余时间：") +
           ModuleControl::PeriodicRefreshModule->GetDetailedRefreshTimeLimitFirstOfTwo(
               BannerType == ::BannerType::Character ? PeriodicID::GachaLimitedCharacter : PeriodicID::GachaLimitedBuilding);
}

void BannerCfg::OnParserEndHandle() {
    // The first marked row wins; with none marked the id is left empty.
    const auto showing = ConfigList().Find([](auto& banner) { return banner->RightPadShow; });
    rightPadShowingBanner = showing ? showing->BannerId : string();
    upRewardsMap.Clear();
    // Each banner gets an entry, if only an empty list, and a golden reward that names several
    // banners is put under every one of them.
    for (auto& banner : ConfigList())
        upRewardsMap[banner->BannerId] = BannerRewardsCfg::Instance()->ConfigList().Where(
            [&](auto& reward) { return reward->Rarity == Rarity::Gold && reward->RewardsList.Contains(banner->BannerId); });
}
List<string> BannerCfg::GetDetails(const BannerVO& banner) const {
    const string text = LocalizationManager::Instance()->GetLocalization("banner_Detail_" + banner.BannerId);
    // Without a translated text the row's own Detail serves. Otherwise "a;b" becomes the two rules
    // a and b.
    if (text.empty()) return banner.Detail;
    const auto rules = Split(text, ";");
    return {rules.begin(), rules.end()};
}

// ---- what a wish may bring

Ref<Sprite> BannerRewardsVO::GetIcon() const {
    switch (Type) {
    case RewardType::Building: return Building(Parameter)->GetIcon();
    case RewardType::Item: return ItemCfg::Instance()->GetData(Parameter)->GetIcon();
    case RewardType::Character: return Friend(Parameter)->GetIcon();
    // Skins end here too, so a caller must be ready for no picture.
    default: return nullptr;
    }
}
// The pictures must be named like the members of Rarity.
Ref<Sprite> BannerRewardsVO::GetRarityIcon() const { return Picture("DetailRarity/" + NameOf(Rarity)); }
string BannerRewardsVO::GetRewardName() const {
    switch (Type) {
    case RewardType::Building: return Building(Parameter)->BuildingName;
    case RewardType::Item: return ItemCfg::Instance()->GetData(Parameter)->Name;
    case RewardType::Character: return Friend(Parameter)->SceneUnitName;
    case RewardType::Skin: LogError("待配置皮肤名=>{0}", Parameter); return {};
    default: return {};
    }
}
// Reads the text of the row that Parameter points to, not this row's own Desc.
string BannerRewardsVO::GetRewardDesc() const {
    switch (Type) {
    case RewardType::Building: return Building(Parameter)->Desc;
    case RewardType::Item: return ItemCfg::Instance()->GetData(Parameter)->Desc;
    case RewardType::Character: return Friend(Parameter)->SceneUnitName;
    case RewardType::Skin: LogError("待配置皮肤描述=>{0}", Parameter); return {};
    default: return {};
    }
}
string BannerRewardsVO::GetRollingRarityDesc() const {
    switch (Type) {
    // Buildings have three grades, with all but gold and blue as "B"; characters just tell gold
    // from the rest.
    case RewardType::Building: return Rarity == ::Rarity::Gold ? "S" : Rarity == ::Rarity::Blue ? "A" : "B";
    case RewardType::Character: return Rarity == ::Rarity::Gold ? Localized("稀有") : Localized("日常");
    case RewardType::Skin: Log("待配置皮肤描述=>{0}", Parameter); return {};
    case RewardType::Item: Log("待配置道具描述=>{0}", Parameter); return {};
    default: return {};
    }
}

void BannerRewardsCfg::OnParserEndHandle() {
    // Emptied first, so that parsing again leaves no ids from the earlier rows.
    parameterVoMap.Clear();
    paramRarityMap.Clear();
    hasRarity.Clear();
    for (auto& reward : ConfigList()) {
        // A Parameter may stand in several rows: the later row overwrites the earlier in both
        // maps, while hasRarity keeps the id once.
        parameterVoMap[reward->Parameter] = reward;
        paramRarityMap[reward->Parameter] = reward->Rarity;
        hasRarity.AddOnce(reward->Parameter);
    }
}
// Goes through the rows in order, so with R1 and R2 for the same Parameter it finds R1, where
// parameterVoMap holds R2.
Ref<BannerRewardsVO> BannerRewardsCfg::GetRewardVOByParam(const string& param) {
    return ConfigList().Find([&](auto& reward) { return reward->Parameter == param; });
}
