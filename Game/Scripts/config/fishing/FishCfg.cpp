/*
 * Answers questions about fish from the tables: their picture, skeleton and behaviour, how fast
 * they struggle, and what an angler's points bring. Once the fish table has been parsed, its ids
 * are gathered by area. The struggle speed depends on the live rod and gear, so it can change from
 * one call to the next.
 */
#include "config/fishing/FishCfg.h"
#include "behaviour/BehaviorTree.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "figures/SkeletonData.h"
#include "fishing/FishingModule.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"

DESCRIBE(MinMaxRandomData, BaseKeyData, min, max);
DESCRIBE(FishUnitVO, Object, FishUnitId, FishUnitName, SkeletonRes, SkinName, Level, FishType, Speed, CatchSpeed, HookRange,
    Strength, Medal, Point, StruggleDuration, StruggleTimes, StruggleCD, IsAggressive, Description, AreaId, CatalogReward,
    IsLeader, UseSelfBT, Livability, AquariumAddMedal, HideInCatalog, RarityLevel);
DESCRIBE(FishUnitCfg, BaseConfig);
DESCRIBE(FishingAreaVO, Object, AreaId, AreaName);
DESCRIBE(FishingAreaCfg, BaseConfig);
DESCRIBE(FishingRareFishVO, Object, FishId, PreFish, Location, Duration);
DESCRIBE(FishingRareFishCfg, BaseConfig);
DESCRIBE(BaitLinkFish, BaseKeyData, fishId, odds);
DESCRIBE(FishingProduceVO, Object, ItemId, Name, LinkFish, Description, Odds, AddLocation);
DESCRIBE(FishingProduceCfg, BaseConfig);
DESCRIBE(FishingChestVO, Object, ChestId, Quality, RewardId_First, Count_First, RewardId_Second, Count_Second);
DESCRIBE(FishingChestCfg, BaseConfig);
DESCRIBE(FishRewardVO, Object, RewardId, Level, Reward);
DESCRIBE(FishRewardCfg, BaseConfig);
DESCRIBE(FishingWeeklyRewardVO, Object, RewardId, Score, Reward);
DESCRIBE(FishingWeeklyRewardCfg, BaseConfig);

Ref<Sprite> FishUnitVO::GetIcon() const {
    // A wrapped fish has an empty id, so the parcel's icon must be chosen before the id is looked
    // at.
    if (isWrapped) return ItemCfg::Wrapped()->GetIcon();
    return FishUnitId.empty() ? nullptr : Load<Sprite>("Icon/Fishing/" + FishUnitId);
}
Ref<ExternalBehavior> FishUnitVO::GetBehaviorTree() const {
    // With UseSelfBT a fish has a tree under its own id; otherwise it shares the one of its type,
    // such as FishAI/Small.
    return Load<ExternalBehavior>("FishAI/" + (UseSelfBT ? FishUnitId : NameOf(FishType)));
}
bool FishUnitVO::IsRare() const {
    return FishingRareFishCfg::Instance()->ConfigList().Any([&](auto& row) { return row->FishId == FishUnitId; });
}
float FishUnitVO::GetStruggleParamByType() const {
    // The type is the index into this list, so its entries must follow the order of the enum.
    return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishStruggleParamByType[int(FishType)];
}

Ref<FishUnitVO> FishUnitCfg::OnGetData(const string&, Ref<FishUnitVO> row) {
    // Only a row without an id is turned into a parcel. It is changed in place and its id stays
    // empty.
    if (!row || !row->FishUnitId.empty()) return row;
    const auto parcel = ItemCfg::Wrapped();
    row->isWrapped = true;
    row->FishUnitName = parcel->Name;
    row->Description = parcel->Desc;
    return row;
}
Ref<SkeletonData> FishUnitCfg::GetUnitAnim(const string& fishUnitId) {
    const string& name = GetData(fishUnitId)->SkeletonRes;
    return Load<SkeletonData>("FishUnit/" + name + "/" + name + "_SkeletonData");
}
void FishUnitCfg::OnParserEndHandle() {
    // Emptied first, so that a second parse keeps no fish from the former table.
    areaFishMap.Clear();
    for (auto& row : ConfigList()) areaFishMap[row->AreaId].AddOnce(row->FishUnitId);
}

string FishUnitVO::GetFishTypeDesc() const {
    switch (FishType) {
    case ::FishType::Small: return Localized("小型");
    case ::FishType::Medium: return Localized("中型");
    case ::FishType::Large: return Localized("大型");
    case ::FishType::Huge: return Localized("巨型");
    }
    throw Error("out of range: FishType {0}", int(FishType));
}
float FishUnitVO::GetStruggleSpeed() const {
    const auto sea = ModuleControl::FishingModule->GetController();
    if (sea && sea->fishingRod->isDragging) return GetStruggleSpeedOnPulling() * GetStruggleParamByType();
    // Without a sea, or with a rod that is not dragging, the fish counts as free. Speed 4 and
    // CatchSpeed 6 would give max(4, 9) = 9.
    return std::max(float(Speed), 1.5f * float(CatchSpeed));
}
float FishUnitVO::GetStruggleSpeedOnPulling() const {
    const auto gear = ModuleControl::FishingModule->GetFishingEquipmentStatus();
    const auto own = float(Strength), against = float(gear->strength);
    // The stronger line reels in by its surplus: a fish of 26 on a line of 30 with a takeup speed
    // of 12 gives 4 / 30 * 12 = 1.6. Neither this result nor the next tells by its sign who is
    // winning.
    if (own < against) return (against - own) / against * float(gear->takeupSpeed);
    // The stronger fish pulls by its own surplus, so 26 against 13 gives half of its greater
    // speed. Equal strengths give 0, and the check keeps two zeros from being divided.
    return own > 0 ? (own - against) / own * float(std::max(Speed, CatchSpeed)) : 0;
}

// The + 1 lets the maximum itself be drawn. A missing range counts as 0.
int FishingChestVO::GetRandomCount(const Ref<MinMaxRandomData>& range) { return range ? Random(range->min, range->max + 1) : 0; }

// ---- what points bring

int FishRewardCfg::GetMaxScore() {
    int most = 0;
    for (auto& row : ConfigList()) most = std::max(most, row->Level);
    return most;
}
int FishRewardCfg::GetFishingLevel(int points) {
    return ConfigList().Where([=](auto& row) { return row->Level <= points; }).Count();
}
// Takes the last row reached in table order, so the rows must rise by Level for this to be the
// highest one.
Ref<FishRewardVO> FishRewardCfg::GetReward(int points) {
    const auto reached = ConfigList().Where([=](auto& row) { return row->Level <= points; });
    return reached.IsEmpty() ? nullptr : reached.Last();
}
int FishRewardCfg::GetNextLevelScore(int points) {
    const int need = GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingLevelUpNeedScore;
    // These steps are all of one size and ignore the rows of the table. On an exact multiple the
    // whole step is still to go.
    return need - points % need;
}
