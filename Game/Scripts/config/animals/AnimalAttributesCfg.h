/*
 * Holds four tables: what a fruit adds, which fruit a friend eats, at which level he gains a
 * trait, and in which games a trait helps. The third answers with an AttributesbBuffType, and the
 * fourth finds its row by the name of that value. So a trait goes from unit and level to its enum
 * value and from there to its games and picture.
 */
#pragma once
#include "config/CSVConfig.h"
#include "config/animals/AnimalInfoCfg.h"

/// What comes easily to a friend.
ENUM(AttributesbBuffType, None, ColdResistant, Strong, Aquatic, Balanced, Agile);

/// A fruit that makes a friend stronger, faster or more skilful.
struct AttributesUpgradeInfoVO : Object {
    string ID, Name;
    AnimalAttributeType AttributesType = AnimalAttributeType::None;
    int AddValue = 0, NeedMoney = 0, Quality = 0;
};
struct AttributesUpgradeInfoCfg : CSVConfig<AttributesUpgradeInfoVO, AttributesUpgradeInfoCfg> {
    static constexpr const char* File = "Config/Animal/AttributesUpgradeInfo";
};

struct AnimalAttributesVO : Object {
    string NpcUnit;
    List<string> AttributesUpItem;    // the fruit that he eats
};
struct AnimalAttributesCfg : CSVConfig<AnimalAttributesVO, AnimalAttributesCfg> {
    static constexpr const char* File = "Config/Animal/AnimalAttributes";
};

struct AnimalAttributesbBuffInfoVO : Object {
    string NpcUnit;
    Dictionary<int, AttributesbBuffType> unlockAttributesbBuff;    // by the level that brings it
};
struct AnimalAttributesbBuffInfoCfg : CSVConfig<AnimalAttributesbBuffInfoVO, AnimalAttributesbBuffInfoCfg> {
    static constexpr const char* File = "Config/Animal/AnimalAttributesbBuffInfo";
    Ref<AnimalAttributesbBuffInfoVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    static std::pair<int, AttributesbBuffType> AnalysisAttributesbBuffUnlockLevel(const string& item);    // "5#Strong"
    // Answers for the very level that brings a trait, not for those above it: with "5#Strong",
    // level 5 gives Strong and level 7 gives None.
    AttributesbBuffType GetUnlockAttributesbBuff(const string& unitId, int level) {
        return GetData(unitId)->unlockAttributesbBuff.Get(level, AttributesbBuffType::None);
    }
};

struct AttributesbBuffInfoVO : Object {
    // Plain text here: inside this struct the field hides the enum of the same name. It has to
    // match NameOf(type), by which the row is looked up.
    string AttributesbBuffType, Name, Desc;
    List<string> RelationSportsItem;    // the games where it helps
};
struct AttributesbBuffInfoCfg : CSVConfig<AttributesbBuffInfoVO, AttributesbBuffInfoCfg> {
    static constexpr const char* File = "Config/Animal/AttributesbBuffInfo";
    bool IsHaveRelationSports(AttributesbBuffType type, const string& sportsItemId) {
        return GetData(NameOf(type))->RelationSportsItem.Contains(sportsItemId);
    }
    static Ref<Sprite> GetAttributesbBuffIcon(AttributesbBuffType type);
};
