/*
 * Derives an animal's levels, attributes and talents from a few stored numbers and the config
 * tables. Experience enters through AddExp, CheckLevelUp spends it level by level, and Advanced
 * opens the next stage when that is allowed. Attributes are worked out anew on each call, so a
 * change of level, star or fruit shows at once. Statistics, task events and the save mark go out
 * only for the record held in the disk data.
 */
#include "animals/AnimData.h"
#include "animals/AnimalDiskData.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "production/TownHallModule.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskModule.h"

DESCRIBE(AnimData, Object, npcUnit, favorabilityExp, starLevelUPCount, starLevelUpAddMaxValue, level, exp, advancedLevel,
    fruitPower, fruitSpeed, fruitSkill, AttributesType);

using Attribute = AnimalAttributeType;

Ref<SceneUnitVO> AnimData::SceneUnitVO() const { return SceneUnitCfg::Instance()->GetData(npcUnit); }
Ref<AnimalStarLevelUpVO> AnimData::GetAnimalStarLevelUpVo() const {
    return AnimalStarLevelUpCfg::Instance()->GetCSVData().Find(npcUnit);
}
Ref<AnimalGlobalData> AnimData::GetAnimalGlobalData() { return AnimalGlobalSettingCfg::Instance()->AnimalGlobalData; }
int AnimData::AnimalMaxLevel() { return GetAnimalGlobalData()->AnimalMaxLevel; }
int AnimData::FavorabilityMaxLevel() { return GetAnimalGlobalData()->FavorabilityMaxLevel; }
float AnimData::FavorabilityLevelMaxNeedExp() { return GetAnimalGlobalData()->FavorabilityLevelMaxNeedExp; }
string AnimData::animalName() const { return SceneUnitVO()->SceneUnitName; }
Ref<Sprite> AnimData::GetIcon() const { return SceneUnitVO()->GetIcon(); }
Rarity AnimData::GetRarity() const { return AnimalModule->GetSceneUnitRarity(npcUnit); }
Color AnimData::GetRareColor() const { return AnimalModule->GetRarityColor(npcUnit); }
// Compares the object and not the id, so a copy with the same npcUnit does not count.
bool AnimData::LivesHere() const { return BaseModule::AnimalDiskData()->unlockAnimalMap.Get(npcUnit).pointer == this; }
void AnimData::Changed() const {
    if (LivesHere()) BaseModule::AnimalDiskData()->SetDirty();
}

// ---- levels

int AnimData::AdvancedLevel() const { return advancedLevel = advancedLevel == 0 ? 1 : advancedLevel; }
// Stages count from 1 and the list from 0: with limits 10, 20 and 30, stage 2 gives 20. A stage
// past the end of the list falls back to AnimalMaxLevel.
int AnimData::GetCanUpgradeLevel() const {
    const auto& limits = GetAnimalGlobalData()->AdvancedLevel;
    const int stage = AdvancedLevel() - 1;
    return stage >= 0 && stage < limits.Count() ? limits[stage] : AnimalMaxLevel();
}
/// The record keeps a higher one, which a newer game has allowed.
int AnimData::Level() const { return std::clamp(level, 1, std::max(GetCanUpgradeLevel(), 1)); }
List<Ref<ItemCount>> AnimData::GetAdvancedItemData() const {
    return AnimalAdvancedLevelUpCfg::Instance()->GetData(npcUnit)->GetAdvancedLevelUP(AdvancedLevel());
}

void AnimData::AddExp(int addExp, bool autoAdvanced) {
    Log("AddExp： {0}", addExp);
    if (level == 0) level = 1;
    exp += addExp;
    CheckLevelUp(autoAdvanced);
    Changed();
}
// Each pass pays for one level, so a large gain can raise several. With prices of 100 and 150, 300
// exp buys two levels and leaves 50 towards the third.
void AnimData::CheckLevelUp(bool autoAdvanced) {
    while (exp >= MaxExp() && !IsMaxLevel()) {
        const bool isAtLimit = IsCanUpgradeLevelMax();
        if (isAtLimit && !autoAdvanced) break;    // what he has learned stays with him until the next stage
        // Pay first: MaxExp() reads the row of Level(), and both the new stage and the new level
        // can change that.
        exp -= MaxExp();
        // Opening the stage lifts the limit; otherwise Level() would clamp the raised level
        // straight back.
        if (isAtLimit) Advanced();
        // A stored level above the limit is never lowered: stored 25 under a new limit of 22 stays
        // 25 and does not become 23.
        level = std::max(level, Level() + 1);
        if (LivesHere()) AnimalModule->OnLevelUp(npcUnit);
    }
    if (!IsMaxLevel() || !LivesHere()) return;
    GameStatisticsModule->AddNumber(GameStatisticsKey::HaveMaxLevelAnimal, 1);
    TaskModule->TriggerTaskEvent(
        TaskEventType::HavingAnimals, {int(TaskHavingAnimalType::MaxLevel), int(EventActionType::Statistics)});
}
void AnimData::Advanced() {
    // Goes through AdvancedLevel() so that a stored 0 counts as stage 1 and becomes 2.
    advancedLevel = AdvancedLevel() + 1;
    if (!LivesHere()) return;
    GameStatisticsModule->AddNumber(GameStatisticsKey::AnimalBreakthrough, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::AnimalBreakthrough, {int(EventActionType::Complete)});
    Changed();
}

// ---- attributes

int AnimData::ByLevel(int atLevel, float AnimalLevelVO::* value, float ::AnimalInfoVO::* coefficient) const {
    const auto row = AnimalLevelCfg::Instance()->GetData(atLevel == -1 ? Level() : atLevel);
    // The two member pointers choose the column and the coefficient. The product is rounded up and
    // is at least 1: 10 times 1.25 gives 13.
    return ToInt(std::ceil(std::max((*row).*value * (*AnimalInfoVO()).*coefficient, 1.0f)));
}
// Starts at 1 and adds the parameter of each attribute talent from star 0 up to and including the
// given star: talents of 0.1 and 0.2 make 1.3. Without a star row the factor stays 1.
float AnimData::GetTalentAttribute(int star) const {
    float factor = 1;
    const auto row = GetAnimalStarLevelUpVo();
    for (int i = 0; row && i <= (star == -1 ? StarLevel() : star); ++i)
        if (auto talent = row->GetAnimalTalentData(i); talent && talent->TalentType == TalentType::Attribute)
            factor += talent->GetTalentParameterFloat();
    return factor;
}
// Stages count from 1 while the row is asked from 0, hence the minus one. An animal without a row
// gets 0.
float AnimData::GetVitalityByAdvancedLevel(int stage, int star) const {
    const auto row = AnimalAdvancedLevelUpCfg::Instance()->GetCSVData().Find(npcUnit);
    return row ? std::ceil(row->GetAdvancedVIT((stage == -1 ? AdvancedLevel() : stage) - 1) * GetTalentAttribute(star)) : 0;
}
// Compares the maxima, so the answer does not shift with level or fruit. Speed must beat both
// others, and power wins a tie with skill: three equal values give Power.
AnimalAttributeType AnimData::AttributesType() const {
    const int power = PowerMax(), speed = SpeedMax(), skill = SkillMax();
    return speed > power && speed > skill ? Attribute::Speed : power >= skill ? Attribute::Power : Attribute::Skill;
}
float AnimData::GetAttributeValue(AnimalAttributeType type) const {
    switch (type) {
    case Attribute::Power: return float(GetPower());
    case Attribute::Speed: return float(GetSpeed());
    case Attribute::Skill: return float(GetSkill());
    case Attribute::Produce: return float(GetProduce());
    case Attribute::Vitality: return GetVitality();
    case Attribute::Comprehensive:
    // Divides as whole numbers before the cast, so 10, 10 and 12 give 10.
    case Attribute::Expedition: return float((GetPower() + GetSpeed() + GetSkill()) / 3);
    case Attribute::ExpeditionMax: return float((PowerMax() + SpeedMax() + SkillMax()) / 3);
    case Attribute::Rarity: return float(GetRarity());
    case Attribute::Level: return float(Level());
    default: return 0;
    }
}
// Adding 2 before the division rounds the mean up: 10, 10 and 12 give 34 / 3, which is 11, where
// GetAttributeValue gives 10.
int AnimData::GetExpeditionByLevelAndStarLevel(int atLevel, int star) const {
    const int sum = GetPowerByLevelAndStarLevel(atLevel, star) + GetSpeedByLevelAndStarLevel(atLevel, star) +
                    GetSkillByLevelAndStarLevel(atLevel, star);
    return (sum + 2) / 3;
}
int AnimData::GetAttributesScores(const List<AnimalAttributeType>& types) const {
    float score = 0;
    for (auto type : types) {
        const float value =
            type == Attribute::Power || type == Attribute::Speed || type == Attribute::Skill ? GetAttributeValue(type) : 0;
        // A score of 0 means that nothing has been multiplied yet, so the first value is taken as
        // it is.
        score = score == 0 ? value : score * value;
    }
    // A single type returns its plain value and an empty list 0. Two types give the root of their
    // product: 16 and 9 make 12.
    return ToInt(types.Count() < 2 ? score : std::floor(std::sqrt(score)));
}
float AnimData::GetProduceToMagnification() const {
    const float share = std::max(float(GetProduce()) / GetAnimalGlobalData()->ProduceAttenuationMagnification, 0.01f);
    // Rounds to hundredths, so a produce of 10 over 30 gives 0.33; the floor of 0.01 above keeps
    // the result from reaching zero.
    return float(std::nearbyint(double(share) * 100) / 100);
}
// Throw distance, ship speed and strength borrow the coefficients of power, speed and skill. Any
// type beyond these six throws.
float AnimData::GetCoefficient(AnimalAttributeType type) const {
    const auto row = AnimalInfoVO();
    switch (type) {
    case Attribute::Power:
    case Attribute::ThrowDistance: return row->PowerCoefficient;
    case Attribute::Speed:
    case Attribute::ShipSpeed: return row->SpeedCoefficient;
    case Attribute::Skill:
    case Attribute::Strength: return row->SkillCoefficient;
    default: throw Error("no coefficient for {0}", type);
    }
}
// Level and fruit play no part here: a coefficient of 1.2 with a talent factor of 1.5 gives 1.8.
float AnimData::GetFishingAttribute(AnimalAttributeType type, bool maxStar) const {
    return GetCoefficient(type) * GetTalentAttribute(maxStar ? maxStarLevel() : StarLevel());
}

// ---- talents

Ref<AnimalTalentData> AnimData::GetAnimalTalentData(int starIndex) const {
    const auto row = GetAnimalStarLevelUpVo();
    return row ? row->GetAnimalTalentData(starIndex) : nullptr;
}
// Walks back to the nearest buff: with buffs at stars 0 and 2, star 3 gives that of 2. If there is
// none it returns the talent of star 0 whatever its type, so callers that need a buff must check.
Ref<AnimalTalentData> AnimData::GetAnimalTalentDataByLast(int starIndex) const {
    if (starIndex < 0) return nullptr;
    for (int i = starIndex; i >= 0; --i)
        if (auto talent = GetAnimalTalentData(i); talent && talent->TalentType == TalentType::Buff) return talent;
    return GetAnimalTalentData(0);
}
int AnimData::GetMatchAnimalTalentLevelByBuilding(const string& instanceBuildingId) const {
    int best = 0;
    // Searches from his own star downwards and stops at the first match above 1; a match of 1 is
    // kept while lower stars are still tried.
    for (int star = StarLevel(); star >= 0 && best <= 1; --star)
        if (auto talent = GetAnimalTalentDataByLast(star); talent && talent->TalentType == TalentType::Buff)
            best = std::max(best, talent->GetMatchBuildingLevel(instanceBuildingId));
    return best;
}
int AnimData::GetMatchAnimalTalentLevelByCombineId(const string& combineId) const {
    // Only the latest buff counts here, whereas the building match also looks at earlier stars.
    const auto talent = GetAnimalTalentData();
    return talent ? talent->GetMatchCombineLevel(combineId) : 0;
}

float AnimData::FavorabilityLevel() const {
    // With 1000 exp for 5 levels, 500 exp gives 2.5.
    return favorabilityExp / FavorabilityLevelMaxNeedExp() * float(FavorabilityMaxLevel());
}
float AnimData::GetVitalityPercent() const { return TownHallModule->GetAnimalVitalityPercent(npcUnit); }
UnitWorkState AnimData::GetWorkingState() const { return TownHallModule->GetWorkingState(npcUnit); }
Ref<::ParticipateAnimal> AnimData::ParticipateAnimal() {
    if (!participateAnimal) participateAnimal = New<::ParticipateAnimal>();
    // Set on each call, because the object made with the field starts without an owner.
    participateAnimal->animData = Weak(this);
    return participateAnimal;
}

int ParticipateAnimal::speed() const { return AnimData()->GetSpeed(); }
int ParticipateAnimal::skill() const { return AnimData()->GetSkill(); }
int ParticipateAnimal::power() const { return AnimData()->GetPower(); }
int ParticipateAnimal::produce() const { return AnimData()->GetProduce(); }
int ParticipateAnimal::starLevel() const { return AnimData()->StarLevel(); }
int ParticipateAnimal::maxStarLevel() const { return AnimData()->maxStarLevel(); }
Ref<AnimData> ParticipateAnimal::AnimData() const {
    if (auto owner = animData.Lock()) return owner;
    LogError("AnimData 未初始化");
    // Callers get an object even when the owner is gone, but a new one with default fields each
    // time.
    return New<struct AnimData>();
}
