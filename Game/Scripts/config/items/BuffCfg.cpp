/*
 * Reads the buffs and answers what they show, what they are worth and which buildings they
 * concern. Plain buffs name their buildings in TargetBuildingId; those of type BuffParam also
 * carry groups of triggers and values, built while a row is decoded. GetMatchLevel brings both
 * kinds to one scale, asking the triggers where the target list doesn't settle it. The value in
 * use comes from the buff module.
 */
#include "config/items/BuffCfg.h"
#include "config/items/BuffParam.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "graphics/Sprite.h"
#include "items/BuffModule.h"

// BuffParams is not among these fields, because OnDecodeCSVHandle puts it together from numbered
// columns.
DESCRIBE(BuffVO, Object, BuffId, BuffType, BuffName, Description, BuffSource, TargetBuildingId, PerValue, IsPercent, IsDynamic,
    MaxStage, Duration, Icon, BuffEffectDesc, IsTimeAdditive);
DESCRIBE(BuffCfg, BaseConfig);

Ref<Sprite> BuffVO::GetIcon() const {
    // The first picture that loads is taken: the row's own, then the one named after the type.
    // Failing both, the building that the buff comes from lends its icon, and other sources give
    // null.
    for (auto& name : {Icon, NameOf(BuffType)})
        if (auto icon = name.empty() ? nullptr : Load<Sprite>("Icon/Buff/" + name)) return icon;
    const char* building = BuffSource == ::BuffSource::Institute  ? BuildingObjectId::Institute
                           : BuffSource == ::BuffSource::Research ? BuildingObjectId::ResearchLab
                           : BuffSource == ::BuffSource::TownHall ? BuildingObjectId::TownHall
                                                                  : nullptr;
    return building ? BuildingObjectSceneInfoCfg::Instance()->GetData(building)->GetIcon() : nullptr;
}
string BuffVO::GetDescription() const {
    return IsDynamic ? Description + " +" + ModuleControl::BuffModule->GetBuffValueDescById(BuffId, false) : Description;
}
string BuffVO::GetBuffSource() const {
    // Indexed by BuffSource, so the order must follow that enum and a new source needs a name
    // here, or the index runs past the end.
    static const List<string> names{"未知", "协会资源补给", "潮汐之诺", "小岛学社", "神庙", "镇公所", "伙伴天赋", "小岛好感度"};
    return names[int(BuffSource)] + "加成";
}
string BuffVO::GetBuffTypeName() const {
    switch (BuffType) {
    case ::BuffType::None: return "未知";
    case ::BuffType::DoubleProduce_Build: return "建筑产量翻倍";
    case ::BuffType::DoubleProduce_Farm: return "农田产量翻倍";
    case ::BuffType::Accelerate_Produce: return "加速产品";
    case ::BuffType::Accelerate_Ship: return "加速码头";
    case ::BuffType::Accelerate_Farm: return "加速农田";
    case ::BuffType::Accelerate_Build: return "加速建造";
    case ::BuffType::Accelerate_Obstacle: return "加速废墟";
    case ::BuffType::Income: return "收益";
    case ::BuffType::Capacity_Store: return "仓库扩容";
    case ::BuffType::Capacity_Market: return "杂货店扩容";
    default: return {};
    }
}
// A dynamic buff grows with the stage, another ignores it. With PerValue 5, stage 3 and a current
// value of 50, a dynamic percentage gives 50 * 1.15 = 57.5, rounded up to 58; one that isn't
// dynamic gives 52.5, unrounded. Without IsPercent the dynamic result is 50 + 15 = 65.
float BuffVO::CalculateBuffValuePerStage(float currentValue, int stage) const {
    const float value = IsDynamic ? PerValue * float(stage) : PerValue;
    if (!IsPercent) return value + currentValue;
    const float changed = (value * 0.01f + 1) * currentValue;
    return IsDynamic ? std::ceil(changed) : changed;
}
string BuffVO::ValueDesc() const {
    const float value = ModuleControl::BuffModule->GetBuffValue(BuffId);
    return IsPercent ? Format("{0}%", RoundToInt(value)) : Text(value);
}
int BuffVO::GetMatchCombineLevel(const string& combineId) const {
    auto link = BuildingObject_CombineLinkCfg::Instance()->GetDataByCombineId(combineId);
    return link ? GetMatchLevel(link->BuildingId, combineId) : 0;
}
int BuffVO::GetMatchLevel(const string& buildingId, const string& combineId) const {
    if (buildingId.empty()) return 0;
    // A building named outright counts fully, whatever the type of the buff.
    if (TargetBuildingId.Contains(buildingId)) return 2;
    if (BuffType != ::BuffType::BuffParam) return 0;
    // A lone trigger decides by itself, and any level above 0 is raised to 2.
    if (BuffParams.Count() == 1 && BuffParams[0]->triggers.Count() == 1 &&
        BuffParams[0]->triggers[0]->GetMatchLevel(buildingId, combineId) > 0)
        return 2;
    int all = 0, specific = 0, matching = 0;
    for (auto& group : BuffParams)
        for (auto& trigger : group->triggers) {
            ++all;
            if (trigger->IsAnyBuilding()) continue;
            ++specific;
            if (trigger->GetMatchLevel(buildingId, combineId) > 0) ++matching;
        }
    // Fully if every specific trigger matches, which also holds when there are none. Otherwise a
    // trigger for any building still makes it partly: of three triggers, one general and two
    // specific with one match, the result is 1; without the general one it is 0.
    return matching == specific ? 2 : all > specific ? 1 : 0;
}

Ref<BuffVO> BuffCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    if (row->BuffType != BuffType::BuffParam) return row;
    for (int n = 1; n <= 5; ++n) {
        const string triggers = line.GetString(Format("BuffParam{0}_Trigger", n)),
                     values = line.GetString(Format("BuffParam{0}_Value", n));
        // A group needs both its halves, so a pair with one empty column is skipped.
        if (triggers.empty() || values.empty()) continue;
        auto group = row->BuffParams.Add(New<BuffParam>());
        // Keeps the column's number, not the place in the list: with pairs 1 and 3 filled, the
        // second group has index 2.
        group->groupIndex = n - 1;
        group->triggers = ConfigUtil::ParserToKeyDatas<BuffParam_Trigger>(triggers);
        group->values = ConfigUtil::ParserToKeyDatas<BuffParam_Value>(values);
    }
    return row;
}
void BuffCfg::OnParserEndHandle() {
    institutes.Clear();
    for (auto& row : ConfigList())
        if (row->BuffSource == BuffSource::Institute)
            for (auto& id : row->TargetBuildingId) institutes.AddOnce(id);
}
