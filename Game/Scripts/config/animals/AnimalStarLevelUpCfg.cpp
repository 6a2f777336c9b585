/*
 * Reads what a friend's stars and level stages cost and bring, and builds lookups from the items
 * back to them. Each star row is decoded into costs by star and six talents, whose texts are
 * registered with InnerTexts on the way. Only after the last row are those texts shown and the
 * links between unit and item made. The settings' methods at the end work out the level table by a
 * formula and ask the stage table for the rest.
 */
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/animals/AnimalInfoCfg.h"
#include "config/items/BuffCfg.h"
#include "config/settings/GlobalSettingCfg.h"

DESCRIBE(AnimalTalentData, BaseKeyData, TalentName, TalentSketch, TalentDesc, TalentDetails, TalentType, TalentParameter);
DESCRIBE(AnimalStarLevelUpVO, Object, NpcUnit, NeedItem);
DESCRIBE(AnimalStarLevelUpCfg, BaseConfig);
DESCRIBE(AnimalAdvancedLevelUpVO, Object, NpcUnit, NeedItem, AdvancedLevelUP1, AdvancedLevelUP2, AdvancedLevelUP3,
    AdvancedLevelUP4, AdvancedVIT0, AdvancedVIT1, AdvancedVIT2, AdvancedVIT3, AdvancedVIT4);
DESCRIBE(AnimalAdvancedLevelUpCfg, BaseConfig);

static constexpr int TalentCount = 6, StarCount = 5;

Ref<BuffVO> AnimalTalentData::GetBuffVO() const {
    return TalentParameter.empty() ? nullptr : BuffCfg::Instance()->GetData(TalentParameter);
}
// An empty parameter has no buff, and GetBuffVO gives null for it, so this is asked first.
int AnimalTalentData::GetMatchBuildingLevel(const string& buildingId) const {
    return TalentParameter.empty() ? 0 : GetBuffVO()->GetMatchBuildingLevel(buildingId);
}
int AnimalTalentData::GetMatchCombineLevel(const string& combineId) const {
    return TalentParameter.empty() ? 0 : GetBuffVO()->GetMatchCombineLevel(combineId);
}

Ref<AnimalStarLevelUpVO> AnimalStarLevelUpCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    // Columns count from 1 and keys from 0: the cost in StartLevelUP2 is stored under 1, for a
    // friend who has one star. An empty cell leaves no key.
    for (int star = 0; star < StarCount; ++star)
        if (const string cell = line.GetString(Format("StartLevelUP{0}", star + 1)); !cell.empty())
            row->startLebelUpDepletion[star] = ConfigUtil::ParserToKeyDatas<ItemCount>(cell);
    for (int star = 0; star < TalentCount; ++star) {
        auto talent = row->AnimalTalents.Add(New<AnimalTalentData>());
        // The star's number goes behind the field's name, so for star 0 TalentName is read from
        // the column "TalentName0".
        ReadFields(*talent, key, [&](const string& name) { return line.data->Find(Format("{0}{1}", name, star)); });
        talent->TalentParameterFloat = ConfigUtil::ToFloat(talent->TalentParameter);
        // Registers the address of a field inside the talent, so the text can be replaced there
        // later. The key joins prefix, column, star and unit, as in "_TalentName0_Fox" behind the
        // prefix.
        const auto add = [&](const char* column, string& place) {
            if (!place.empty()) texts->Add(talent, place, Format("{0}_{1}{2}_{3}", TextPrefix(), column, star, key));
        };
        add("TalentName", talent->TalentName);
        add("TalentSketch", talent->TalentSketch);
        add("TalentDesc", talent->TalentDesc);
        add("TalentDetails", talent->TalentDetails);
    }
    return row;
}
void AnimalStarLevelUpCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    // Waits until all rows have registered their texts.
    texts->Show();
    ItemLinkUnit.Clear();
    UnitLinkItem.Clear();
    for (auto& row : ConfigList()) {
        // Without a NeedItem of its own, a row takes the first item of a cost: "1001#5;1002#1"
        // gives "1001".
        for (auto& [star, costs] : row->startLebelUpDepletion)
            if (row->NeedItem.empty() && !costs.IsEmpty()) row->NeedItem = costs[0]->ItemId;
        if (row->NeedItem.empty()) continue;    // nothing leads to his stars
        ItemLinkUnit[row->NeedItem] = row->NpcUnit;
        UnitLinkItem[row->NpcUnit] = row->NeedItem;
    }
}

float AnimalAdvancedLevelUpVO::GetAdvancedVIT(int stage) const {
    const float stages[] = {AdvancedVIT0, AdvancedVIT1, AdvancedVIT2, AdvancedVIT3, AdvancedVIT4};
    return stage >= 0 && stage < 5 ? stages[stage] : 0;
}
List<Ref<ItemCount>> AnimalAdvancedLevelUpVO::GetAdvancedLevelUP(int level) const {
    return level == 1   ? AdvancedLevelUP1
           : level == 2 ? AdvancedLevelUP2
           : level == 3 ? AdvancedLevelUP3
           : level == 4 ? AdvancedLevelUP4
                        : List<Ref<ItemCount>>();
}
void AnimalAdvancedLevelUpCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    advanceItemList.Clear();
    for (auto& row : ConfigList()) {
        // Of the four stages only the first one's costs count here, next to NeedItem. An item
        // needed just for stage 2 is not in the list.
        advanceItemList.AddOnce(row->NeedItem);
        for (auto& item : row->AdvancedLevelUP1) advanceItemList.AddOnce(item->ItemId);
    }
}

// ---- what the friends' settings know of these tables

List<Ref<AnimalLevelVO>> AnimalGlobalData::AnimalLevelInfo() const {
    List<Ref<AnimalLevelVO>> levels;
    for (int level = 1; level <= AnimalMaxLevel; ++level) {
        auto row = levels.Add(New<AnimalLevelVO>());
        row->Level = level;
        // The power starts at 0, so level 1 needs exactly the base. With a factor of 2 and a base
        // of 100, the levels would need 100, 200 and 400.
        row->LevelUpNeedExp = std::pow(LevelGrowthFactor, float(level - 1)) * BaseLevelExp();
    }
    return levels;
}
bool AnimalGlobalData::IsAdvanceItem(const string& itemId) const {
    return AnimalAdvancedLevelUpCfg::Instance()->IsAdvanceItem(itemId);
}
float AnimalGlobalData::GetVITMax(const string& unitId, float percent) const {
    auto table = AnimalAdvancedLevelUpCfg::Instance();
    // A unit without a row gets 0. Fractions are cut off, not rounded: 37.5 at 0.5 is 18.75 and
    // gives 18.
    return table->HasData(unitId) ? std::trunc(table->GetData(unitId)->AdvancedVIT4 * percent) : 0;
}
