/*
 * Keeps one animal's saved progress as plain fields and derives the rest on demand. Power, speed
 * and skill pass through ByLevel, then WithTalents, then WithFruit; produce stops after the
 * talents. ParticipateAnimal is a thin view that reads its figures back from the AnimData that
 * owns it.
 */
#pragma once
#include "config/animals/AnimalAttributesCfg.h"
#include "modules/ModuleControl.h"

struct AnimalAdvancedLevelUpVO;
struct AnimalGlobalData;
struct AnimalStarLevelUpVO;
struct AnimalTalentData;
struct ItemCount;
struct SceneUnitVO;
enum class Rarity : int;
enum class UnitWorkState : int;

/// Of whom tasks want several.
ENUM(TaskHavingAnimalType, None, MaxLevel, MaxFavorability);

/// A friend as the races see him.
struct ParticipateAnimal : Object {
    // This and the getters below ask the owner each time, so the view holds no figures that could
    // go stale.
    int speed() const;
    int skill() const;
    int power() const;
    int produce() const;
    int starLevel() const;
    int maxStarLevel() const;
    // Does not return null: when the owner is missing it logs an error and gives a default record.
    Ref<struct AnimData> AnimData() const;
    List<AttributesbBuffType> unlockAttributesbBuff;    // each once
    string animalNpcId;
    // Weak, since the owner holds this object by Ref and a strong link back would keep both alive.
    Weak<struct AnimData> animData;
};

/// A friend who lives here: how far he has come, and what follows from it. Levels and stars of -1 mean his own.
struct AnimData : Object, ModuleControl {
    Ref<::AnimalInfoVO> AnimalInfoVO() const { return AnimalInfoCfg::Instance()->GetData(npcUnit); }
    Ref<::SceneUnitVO> SceneUnitVO() const;
    Ref<AnimalLevelVO> LevelVO() const { return AnimalLevelCfg::Instance()->GetData(Level()); }
    Ref<AnimalStarLevelUpVO> GetAnimalStarLevelUpVo() const;    // none if he has no stars
    static Ref<AnimalGlobalData> GetAnimalGlobalData();
    static int AnimalMaxLevel();
    int maxStarLevel() const { return AnimalInfoVO()->MaxStar; }
    int StarLevel() const { return starLevelUPCount; }
    string animalName() const;
    Ref<Sprite> GetIcon() const;
    ::Rarity GetRarity() const;
    Color GetRareColor() const;

    // Levels. Each stage lifts their limit
    int Level() const;
    int AdvancedLevel() const;
    int GetCanUpgradeLevel() const;
    // Tells whether the limit of the present stage is reached, which also holds at the overall
    // maximum.
    bool IsCanUpgradeLevelMax() const { return Level() >= GetCanUpgradeLevel(); }
    bool IsMaxLevel() const { return Level() >= AnimalMaxLevel(); }
    // Unlike the check above, false at the overall maximum, where no further stage could help.
    // With a limit of 20 and a maximum of 60, it is true at 20 and false at 60.
    bool IsNeedAdvanced() const { return Level() == GetCanUpgradeLevel() && !IsMaxLevel(); }
    // The price of the step from the present level to the next, not a total since level 1.
    int MaxExp() const { return ToInt(LevelVO()->LevelUpNeedExp); }
    // With autoAdvanced he passes stage limits on experience alone; without it the surplus waits
    // in exp at the limit.
    void AddExp(int addExp, bool autoAdvanced);
    void CheckLevelUp(bool autoAdvanced);
    // Raises the stage and nothing else: it takes no items and checks no level, so the caller must
    // see to both.
    void Advanced();
    List<Ref<ItemCount>> GetAdvancedItemData() const;    // what the next stage costs

    // Attributes
    int GetPowerByLevel(int level) const {
        return ByLevel(level, &AnimalLevelVO::LevelAttributeValue, &::AnimalInfoVO::PowerCoefficient);
    }
    int GetSpeedByLevel(int level) const {
        return ByLevel(level, &AnimalLevelVO::LevelAttributeValue, &::AnimalInfoVO::SpeedCoefficient);
    }
    int GetSkillByLevel(int level) const {
        return ByLevel(level, &AnimalLevelVO::LevelAttributeValue, &::AnimalInfoVO::SkillCoefficient);
    }
    int GetProduceByLevel(int level) const {
        return ByLevel(level, &AnimalLevelVO::LevelProduceValue, &::AnimalInfoVO::ProduceCoefficient);
    }
    int GetPowerByLevelAndStarLevel(int level, int star) const {
        // Fruit comes last, because its cap PowerMax() already contains the talents.
        return WithFruit(WithTalents(GetPowerByLevel(level), star), fruitPower, PowerMax());
    }
    int GetSpeedByLevelAndStarLevel(int level, int star) const {
        return WithFruit(WithTalents(GetSpeedByLevel(level), star), fruitSpeed, SpeedMax());
    }
    int GetSkillByLevelAndStarLevel(int level, int star) const {
        return WithFruit(WithTalents(GetSkillByLevel(level), star), fruitSkill, SkillMax());
    }
    // No fruit field exists for produce, so there is no cap to apply.
    int GetProduceByLevelAndStarLevel(int level, int star) const { return WithTalents(GetProduceByLevel(level), star); }
    int GetPower() const { return GetPowerByLevelAndStarLevel(-1, -1); }
    int GetSpeed() const { return GetSpeedByLevelAndStarLevel(-1, -1); }
    int GetSkill() const { return GetSkillByLevelAndStarLevel(-1, -1); }
    int GetProduce() const { return GetProduceByLevelAndStarLevel(-1, -1); }
    float GetVitalityByAdvancedLevel(int stage, int star) const;    // minutes of work
    float GetVitality() const { return GetVitalityByAdvancedLevel(-1, -1); }
    float GetTalentAttribute(int star) const;
    // The value at the top level with talents up to LastTalent and no fruit. It is also the cap
    // for fruit, so it must not be built from GetPower(), which calls it.
    int PowerMax() const { return WithTalents(GetPowerByLevel(AnimalMaxLevel()), LastTalent); }
    int SkillMax() const { return WithTalents(GetSkillByLevel(AnimalMaxLevel()), LastTalent); }
    int ProduceMax() const { return WithTalents(GetProduceByLevel(AnimalMaxLevel()), LastTalent); }
    // Taken from its own column and not from the level table, so speed by level is not bound to
    // stay below it; WithFruit then keeps the higher value.
    int SpeedMax() const { return WithTalents(AnimalInfoVO()->MaxSpeed, LastTalent); }
    AnimalAttributeType AttributesType() const;    // what he is best at
    float GetAttributeValue(AnimalAttributeType type) const;
    int GetExpeditionByLevelAndStarLevel(int level, int star) const;
    int GetAttributesScores(const List<AnimalAttributeType>& types) const;
    int GetAttributesScores(AnimalAttributeType type) const { return GetAttributesScores(List{type}); }
    float GetPowerMagnificationByStarLevel(int star) const { return AnimalInfoVO()->GetPowerMagnificationByStarLevel(star); }
    float GetSpeedMagnificationByStarLevel(int star) const { return AnimalInfoVO()->GetSpeedMagnificationByStarLevel(star); }
    float GetSkillMagnificationByStarLevel(int star) const { return AnimalInfoVO()->GetSkillMagnificationByStarLevel(star); }
    float GetProductivityMagnificationByStarLevel(int star) const {
        return AnimalInfoVO()->GetProductivityMagnificationByStarLevel(star);
    }
    float GetPowerMagnification() const { return GetPowerMagnificationByStarLevel(StarLevel()); }
    float GetSpeedMagnification() const { return GetSpeedMagnificationByStarLevel(StarLevel()); }
    float GetSkillMagnification() const { return GetSkillMagnificationByStarLevel(StarLevel()); }
    float GetProductivityMagnification() const { return GetProductivityMagnificationByStarLevel(StarLevel()); }
    float GetProduceToMagnification() const;
    // With maxStar the talents count up to MaxStar of his own row, not up to LastTalent as in the
    // maxima above.
    float GetFishingAttribute(AnimalAttributeType type, bool maxStar) const;
    float GetCoefficient(AnimalAttributeType type) const;

    // Talents
    Ref<AnimalTalentData> GetAnimalTalentData() const { return GetAnimalTalentDataByLast(StarLevel()); }
    Ref<AnimalTalentData> GetAnimalTalentDataByLast(int starIndex) const;    // the last one that is a buff
    Ref<AnimalTalentData> GetAnimalTalentData(int starIndex) const;
    int GetMatchAnimalTalentLevelByBuilding(const string& instanceBuildingId) const;
    int GetMatchAnimalTalentLevelByCombineId(const string& combineId) const;

    float FavorabilityLevel() const;    // a whole one for each heart
    static int FavorabilityMaxLevel();
    static float FavorabilityLevelMaxNeedExp();
    float GetVitalityPercent() const;
    UnitWorkState GetWorkingState() const;
    // Take the view from here and not from the field, as only this call ties it to its owner.
    Ref<::ParticipateAnimal> ParticipateAnimal();

    string npcUnit;
    float favorabilityExp = 0;
    int starLevelUPCount = 0;
    Ref<StarLevelUpAddMaxValue> starLevelUpAddMaxValue = New<StarLevelUpAddMaxValue>();
    Ref<::ParticipateAnimal> participateAnimal = New<::ParticipateAnimal>();
    // Here exp is what remains towards the next level, since CheckLevelUp subtracts the price of
    // each level gained.
    int level = 1, exp = 0;
    // Mutable because the const getter writes 1 over a stored 0.
    mutable int advancedLevel = 1;                         // AdvancedLevel() puts it right
    int fruitPower = 0, fruitSpeed = 0, fruitSkill = 0;    // what fruit has added, up to the maximum of each

private:
    // The star up to which the maxima count talents, so stars 0 to 5 inclusive.
    static constexpr int LastTalent = 5;
    // A level of -1 reads the row of Level(); the pointers say which column to multiply by which
    // coefficient.
    int ByLevel(int level, float AnimalLevelVO::* value, float ::AnimalInfoVO::* coefficient) const;
    // Rounds up: 11 with a factor of 1.25 is 13.75 and gives 14.
    int WithTalents(int value, int star) const { return ToInt(std::ceil(GetTalentAttribute(star) * float(value))); }
    // Fruit lifts a value up to the cap but never lowers it: 50 plus 10 under a cap of 55 gives
    // 55, while 60 under the same cap stays 60.
    static int WithFruit(int value, int added, int most) { return std::max(value, std::min(value + added, most)); }
    bool LivesHere() const;    // else he is a copy to try things out: nobody hears of him
    void Changed() const;
};
