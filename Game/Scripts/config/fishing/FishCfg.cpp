#include "config/fishing/FishCfg.h"
#include "behaviour/BehaviorTree.h"
#include "config/settings/GlobalSettingCfg.h"
#include "figures/SkeletonData.h"
#include "graphics/Sprite.h"

DESCRIBE(MinMaxRandomData, BaseKeyData, min, max);
DESCRIBE(FishUnitVO, Object, FishUnitId, FishUnitName, SkeletonRes, SkinName, Level, FishType, Speed, CatchSpeed, HookRange, Strength, Medal, Point, StruggleDuration,
         StruggleTimes, StruggleCD, IsAggressive, Description, AreaId, CatalogReward, IsLeader, UseSelfBT, Livability, AquariumAddMedal, HideInCatalog, RarityLevel);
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

Ref<Sprite> FishUnitVO::GetIcon() const { return FishUnitId.empty() ? nullptr : Load<Sprite>("Icon/Fishing/" + FishUnitId); }
Ref<ExternalBehavior> FishUnitVO::GetBehaviorTree() const { return Load<ExternalBehavior>("FishAI/" + (UseSelfBT ? FishUnitId : NameOf(FishType))); }
bool FishUnitVO::IsRare() const { return FishingRareFishCfg::Instance()->ConfigList().Any([&](auto& row) { return row->FishId == FishUnitId; }); }
float FishUnitVO::GetStruggleParamByType() const { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishStruggleParamByType[int(FishType)]; }

Ref<SkeletonData> FishUnitCfg::GetUnitAnim(const string& fishUnitId) {
    const string& name = GetData(fishUnitId)->SkeletonRes;
    return Load<SkeletonData>("FishUnit/" + name + "/" + name + "_SkeletonData");
}
void FishUnitCfg::OnParserEndHandle() {
    areaFishMap.Clear();
    for (auto& row : ConfigList()) areaFishMap[row->AreaId].AddOnce(row->FishUnitId);
}

// ---- not written yet
string FishUnitVO::GetFishTypeDesc() const { return {}; }
float FishUnitVO::GetStruggleSpeed() const { return 0; }
float FishUnitVO::GetStruggleSpeedOnPulling() const { return 0; }
int FishingChestVO::GetRandomCount(const Ref<MinMaxRandomData>&) { return 0; }
int FishRewardCfg::GetMaxScore() { return 0; }
int FishRewardCfg::GetFishingLevel(int) { return 0; }
Ref<FishRewardVO> FishRewardCfg::GetReward(int) { return nullptr; }
int FishRewardCfg::GetNextLevelScore(int) { return 0; }
