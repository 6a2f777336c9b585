/*
 * Works out what recipes need, make and are worth, and indexes them by building and by item. A
 * recipe row doesn't name its buildings; they come from the link table through BuildingIds(), so
 * the links must be indexed before the recipes are. The recipe table's OnParserEndHandle then
 * stores each row's points and fills the maps that the header's getters read. Times with buffs are
 * asked from the buff module at each call and not kept.
 */
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/items/BuffCfg.h"
#include "config/items/ItemCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "items/BuffModule.h"
#include "util/DictionaryEx.h"

DESCRIBE(BuildingObject_CombineLinkVO, Object, CombineLinkId, BuildingId, CombineId);
DESCRIBE(BuildingObject_CombineLinkCfg, BaseConfig);
DESCRIBE(BuildingObject_CombineVO, Object, CombineId, UnlockLevel, Production, NeedTime, StuffA, StuffCountA, StuffB, StuffCountB,
    StuffC, StuffCountC, StuffD, StuffCountD);
DESCRIBE(BuildingObject_CombineCfg, BaseConfig);

// A recipe keeps all its buildings in the first map, but only the link read last in the second.
void BuildingObject_CombineLinkCfg::OnParserEndHandle() {
    combineLinkBuilding.Clear();
    combineLinkCombineLinkId.Clear();
    for (auto& row : ConfigList()) {
        DictionaryEx::AddCEList(combineLinkBuilding, row->CombineId, row->BuildingId);
        combineLinkCombineLinkId[row->CombineId] = row->CombineLinkId;
    }
}

// Built from the four column pairs at the first call and kept in the row. Empty slots are skipped,
// so a recipe with only StuffA and StuffC gives two entries. Later changes to the Stuff fields
// don't reach a list that is already filled.
const List<Ref<ItemCount>>& BuildingObject_CombineVO::GetStuffList() {
    if (stuffList.IsEmpty())
        for (auto& [itemId, count] :
            {std::pair(&StuffA, StuffCountA), {&StuffB, StuffCountB}, {&StuffC, StuffCountC}, {&StuffD, StuffCountD}})
            if (!itemId->empty()) stuffList.Add(ItemCount::Of(*itemId, count));
    return stuffList;
}
// Passes the recipe's buildings along with the time, which the farm variant below doesn't do.
float BuildingObject_CombineVO::GetProduceNeedTimeSWithBuff() const {
    return ModuleControl::BuffModule->GetBuffValueByType(BuffType::Accelerate_Produce, GetNeedTimeS(), BuildingIds());
}
float BuildingObject_CombineVO::GetFarmNeedTimeSWithBuff() const {
    return ModuleControl::BuffModule->GetBuffValueByType(BuffType::Accelerate_Farm, GetNeedTimeS());
}
// Gives null when nothing is produced, so callers must check. A row with an empty CombineId stays
// silent in the log.
Ref<ItemCount> BuildingObject_CombineVO::Product() const {
    if (Production.IsEmpty() && !CombineId.empty()) LogError("找不到产品配方：{0}", CombineId);
    return Production.IsEmpty() ? nullptr : Production[0];
}
string BuildingObject_CombineVO::GetProductionId() const {
    auto product = Product();
    return product ? product->ItemId : string();
}
string BuildingObject_CombineVO::GetProductionName() const {
    auto product = Product();
    return product ? ItemCfg::Instance()->GetData(product->ItemId)->Name : string();
}
Ref<Sprite> BuildingObject_CombineVO::GetProductionIcon() const {
    auto product = Product();
    return (product ? ItemCfg::Instance()->GetData(product->ItemId) : ItemCfg::Wrapped())->GetIcon();
}
// Takes the first product without a check, so the recipe must have one. GetProductionIcon copes
// with none.
Ref<Sprite> BuildingObject_CombineVO::GetIcon() const { return ItemCfg::Instance()->GetData(GetFirstPropsId())->GetIcon(); }
string BuildingObject_CombineVO::GetProductionInfos() const {
    return Join(Production.Select(
                    [](auto& item) { return ItemCfg::Several(ItemCfg::Instance()->GetData(item->ItemId)->Name, item->Count); }),
        " ");
}
// The products are summed as floats and converted once at the end. With a coefficient of 0.5, two
// items of OrderExp 3 and one of OrderExp 1 give 3 + 0.5, and only the total 3.5 goes through
// ToInt.
int BuildingObject_CombineVO::CalculateProductionPoints() const {
    const float coefficient = GlobalSettingCfg::Instance()->GetGlobalSettingData()->ProductionPointsCoefficient;
    return ToInt(Production.Sum([&](auto& item) {
        return coefficient * float(ItemOrderCfg::Instance()->GetData(item->ItemId)->OrderExp) * float(item->Count);
    }));
}
// One farm among the buildings is enough. This goes by the building's type, whereas farmCombines
// below goes by the one id BuildingObjectId::Farm.
bool BuildingObject_CombineVO::IsFarmCombine() const {
    return BuildingIds().Any([](auto& id) { return BuildingObjectSceneInfoCfg::Instance()->IsFarm(id); });
}
bool BuildingObject_CombineVO::IsProduce() const {
    return BuildingIds().Any(
        [](auto& id) { return BuildingObjectSceneInfoCfg::Instance()->GetData(id)->BuildingTag == BuildingTagId::XiaoFei; });
}

void BuildingObject_CombineCfg::OnParserEndHandle() {
    buildingLinkVOs.Clear();
    itemLinkBuildingId.Clear();
    itemUnlockLevel.Clear();
    farmCombines.Clear();
    for (auto& row : ConfigList()) {
        // Recipes linked to the farm get 0 points, even if another building offers them too.
        row->ProductionPoints =
            row->BuildingIds().Contains(BuildingObjectId::Farm) ? 0 : ItemOrderCfg::Instance()->GetPointsCount(row->Production);
        // A recipe that no building offers adds nothing to these maps, yet its products still get
        // an unlock level below.
        for (auto& buildingId : row->BuildingIds()) {
            DictionaryEx::AddCEList(buildingLinkVOs, buildingId, row);
            for (auto& item : row->Production) {
                if (buildingId == BuildingObjectId::Farm) farmCombines.Add(item->ItemId);
                DictionaryEx::AddCEList(itemLinkBuildingId, item->ItemId, buildingId);
            }
            // Ingredients go into the same map as products, so a lookup there finds users as well
            // as makers.
            for (auto& item : row->GetStuffList()) DictionaryEx::AddCEList(itemLinkBuildingId, item->ItemId, buildingId);
        }
        // If several recipes make an item, the last row decides its level, even when an earlier
        // one unlocks sooner.
        for (auto& item : row->Production) itemUnlockLevel[item->ItemId] = row->UnlockLevel;
    }
}
// Follows the order of the table and doesn't remove duplicates: an item made by two matching
// recipes appears twice.
List<string> BuildingObject_CombineCfg::ItemsOf(const std::function<bool(int)>& isLevel) {
    List<string> items;
    for (auto& row : ConfigList())
        if (isLevel(row->UnlockLevel))
            for (auto& item : row->Production) items.Add(item->ItemId);
    return items;
}
