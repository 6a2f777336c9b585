/*
 * Ties the studies of the academy and the temple's gifts to their buffs. Costs are gathered step
 * by step while a row is decoded; afterwards the studies are indexed by buff and by building,
 * which needs the buff table for the targets.
 */
#include "config/items/BuffInstituteCfg.h"
#include "config/items/BuffCfg.h"
#include "config/items/ItemCfg.h"
#include "items/BuffModule.h"

DESCRIBE(BuffInstituteVO, Object, OrderId, BuffId, UnlockLevel, UnlockLiv, UnlockCondition, PerBuffValue, IsPercent);
DESCRIBE(BuffInstituteCfg, BaseConfig);
DESCRIBE(BuffResearchLabVO, Object, Id, LinkBuffId, BuffName, NeedItems);
DESCRIBE(BuffResearchLabCfg, BaseConfig);

static constexpr int Steps = 10;

Ref<BuffVO> BuffInstituteVO::BuffVO() const { return BuffCfg::Instance()->GetData(BuffId); }
List<string> BuffInstituteVO::GetNeedItemIds() const { return {ItemId::BuffPoint, ItemId::Coin}; }
List<Ref<ItemCount>> BuffInstituteVO::GetNeedItemsByStage() const {
    const auto& buffs = ModuleControl::BuffModule;
    const int stage = buffs->GetBuffStage(BuffId);
    // The stage reached is the index of the next step: at stage 3, NeedItems[3] comes from column
    // NeedItems_4.
    return stage < buffs->GetBuffMaxStage(BuffId) && stage < NeedItems.Count() ? NeedItems[stage] : List<Ref<ItemCount>>();
}

Ref<BuffInstituteVO> BuffInstituteCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    // Adds one entry for each column, so that index and stage stay in line.
    for (int step = 1; step <= Steps; ++step)
        row->NeedItems.Add(ConfigUtil::ParserToKeyDatas<ItemCount>(line.GetString(Format("NeedItems_{0}", step))));
    return row;
}
void BuffInstituteCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    buffVOMap.Clear();
    buildingVOMap.Clear();
    for (auto& row : ConfigList()) {
        // Must come before BuffVO() is used below; a study without its buff enters neither map.
        if (!BuffCfg::Instance()->HasData(row->BuffId)) {
            LogError("BuffVo is Null. => {0}", row->BuffId);
            continue;
        }
        buffVOMap[row->BuffId] = row;
        for (auto& building : row->BuffVO()->TargetBuildingId) buildingVOMap[building].Add(row);
    }
}

Ref<BuffResearchLabVO> BuffResearchLabCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    // Replaces the key from the base, so rows are found by buff, as GetDataByBuffId expects.
    key = row->LinkBuffId;
    return row;
}
