#pragma once
#include "config/CSVConfig.h"

struct Sprite;

/// What a friend is good at. Races, boats and shops each look at some of these.
ENUM(AnimalAttributeType, None, Power, Speed, Skill, Comprehensive, Produce, Expedition, Vitality, ExpeditionMax, Rarity, Level,
    StarLevel, Ingredients, Processing, Production, ThrowDistance, Strength, ShipSpeed, TakeUpSpeed, VITTimes,
    FishingComprehensive);

/// What a friend brings along.
struct AnimAttributes : Object {
    int InitSpeed = 0, InitPower = 0, InitSkill = 0, InitMaxSpeed = 0, InitMaxPower = 0, InitMaxSkill = 0;
};
/// What each star adds to his limits.
struct StarLevelUpAddMaxValue : Object {
    int StarUpSpeed = 0, StarUpPower = 0, StarUpSkill = 0;
};

/// How a friend grows, and how he is described.
struct AnimalInfoVO : Object {
    const string& LinkSceneUnit() const { return NpcUnit; }
    const string& GetIcon() const { return NpcUnit; }
    float GetSpeedMagnificationByStarLevel(int star) const { return 1 + StarUpSpeedMagnification * float(star); }
    float GetPowerMagnificationByStarLevel(int star) const { return 1 + StarUpPowerMagnification * float(star); }
    float GetSkillMagnificationByStarLevel(int star) const { return 1 + StarUpSkillMagnification * float(star); }
    float GetProductivityMagnificationByStarLevel(int star) const { return 1 + StarUpProductivityMagnification * float(star); }
    Ref<Sprite> GetTagSprit() const;
    string GetTagName() const;
    Color GetAttributeColor() const;
    Color GetBuildingTagColor() const;
    string GetSpecialtyBuildingName() const;
    Ref<Sprite> GetSpecialtyBuildingIcon() const;
    Ref<Sprite> GetTalentIcon() const;
    Color GetTalentIconBgColor() const;

    string NpcUnit, Name, Desc;
    Ref<::AnimAttributes> AnimAttributes;
    Ref<::StarLevelUpAddMaxValue> StarLevelUpAddMaxValue;
    int MaxSpeed = 0, MaxPower = 0, MaxSkill = 0, MaxProduce = 0;
    float PowerCoefficient = 1, SpeedCoefficient = 1, SkillCoefficient = 1, ProduceCoefficient = 1;
    float StarUpSpeedMagnification = 0.2f, StarUpPowerMagnification = 0.2f, StarUpSkillMagnification = 0.2f,
          StarUpProductivityMagnification = 0.2f;
    int DefaultStar = 0, MaxStar = 0;
    string StarUpMaterial;    // the item that his stars cost
    string Rarity, Icon, Lines, Dubbing, CollectProperties, ToSkinFragments;
    AnimalAttributeType TagType = AnimalAttributeType::None;
    string BuildingTag;    // the kind of houses he likes to work in
    string TalentIcon;     // the colour behind its picture
    List<string> DesiredGift;
    Value VitalityCoefficient = 1;
};
struct AnimalInfoCfg : CSVConfig<AnimalInfoVO, AnimalInfoCfg> {
    static constexpr const char* File = "Config/Animal/AnimalInfo";
    Ref<AnimalInfoVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    List<string> GetUnlockAnimalIdsByLink(const List<string>& unitIds) const {
        return unitIds.Select([this](auto& id) { return linkIds.Get(id); });
    }
    string GetStarUpMaterialToNpcUnit(const string& itemId) const { return starUpMaterialToNpcUnit.Get(itemId); }
    Dictionary<string, string> linkIds, starUpMaterialToNpcUnit;
};

/// A level, the same for all friends. His own numbers are these times his coefficients.
struct AnimalLevelVO : Object {
    string AnimalLevel;
    int Level = 0;
    float LevelUpNeedExp = 0;    // to leave it
    float LevelAttributeValue = 0, LevelProduceValue = 0;
    float LevelFishThrowDistance = 0, LevelFishStrengthBroken = 0, LevelFishShipSpeed = 0;
};
struct AnimalLevelCfg : CSVConfig<AnimalLevelVO, AnimalLevelCfg> {
    static constexpr const char* File = "Config/Animal/AnimalLevel";
};
