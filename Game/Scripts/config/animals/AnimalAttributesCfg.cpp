/*
 * Reads the tables of fruit, eating habits and traits, and turns the trait column into a lookup by
 * level. Each item of that column is parsed on its own, then added to the row that the base
 * decoder has made. One bad item throws, so its row never gets into the table.
 */
#include "config/animals/AnimalAttributesCfg.h"

DESCRIBE(AttributesUpgradeInfoVO, Object, ID, Name, AttributesType, AddValue, NeedMoney, Quality);
DESCRIBE(AttributesUpgradeInfoCfg, BaseConfig);
DESCRIBE(AnimalAttributesVO, Object, NpcUnit, AttributesUpItem);
DESCRIBE(AnimalAttributesCfg, BaseConfig);
DESCRIBE(AnimalAttributesbBuffInfoVO, Object, NpcUnit);
DESCRIBE(AnimalAttributesbBuffInfoCfg, BaseConfig);
DESCRIBE(AttributesbBuffInfoVO, Object, AttributesbBuffType, Name, Desc, RelationSportsItem);
DESCRIBE(AttributesbBuffInfoCfg, BaseConfig);

// "5#Strong" gives 5 and Strong. The size is asked before either part is touched, so "5" alone
// ends in the error too.
std::pair<int, AttributesbBuffType> AnimalAttributesbBuffInfoCfg::AnalysisAttributesbBuffUnlockLevel(const string& item) {
    const auto parts = Split(item, "#");
    const auto level = parts.size() < 2 ? std::nullopt : ParseNumber<int>(Trim(parts[0]));
    const auto type = parts.size() < 2 ? std::nullopt : ValueOf<AttributesbBuffType>(parts[1]);
    if (!level || !type) throw Error("\"{0}\" is no level with a trait", item);
    return {*level, *type};
}
Ref<AnimalAttributesbBuffInfoVO> AnimalAttributesbBuffInfoCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    for (auto& item : ConfigUtil::Parser2List(line.GetString("AttributesbBuffUnlockLevel"))) {
        const auto [level, type] = AnalysisAttributesbBuffUnlockLevel(item);
        // Add refuses a level that is already there, so "5#Strong;5#Agile" throws instead of
        // letting one trait replace the other.
        if (!row->unlockAttributesbBuff.Add(level, type)) throw Error("{0} has two traits at level {1}", key, level);
    }
    return row;
}
Ref<Sprite> AttributesbBuffInfoCfg::GetAttributesbBuffIcon(AttributesbBuffType type) {
    return Load<Sprite>("Icon/AttributesbBuff/" + NameOf(type));
}
