/*
 * Fills the list of goods a ship brings back to match what it needs, and tracks calls for help
 * with its slots. A call is one record per propIndex in needHelpIndexs, passing through NeedHelp,
 * ExistHelp and UsedHelp; a slot without a record reads as None. Changes to these calls raise
 * SetDirty, while filling or clearing the ship does not.
 */
#include "production/ShipData.h"
#include "config/KeyRecords.h"
#include "config/items/ItemCfg.h"
#include "config/town/TradeCfg.h"
#include "player/PlayerModule.h"

DESCRIBE(ShipDataCellItem, Object, isPuted, isRecycled, itemCount);
DESCRIBE(ShipPropHelpData, Object, propIndex, helpUserName, state);
DESCRIBE(ShipData, Object, needItems, productItems, needHelpIndexs, startTime, needTime, isTransporting, tradeSubmitIndex,
    (onSetDirty));

// Reading can grow the list: each missing entry becomes one random building material. With four
// needs and one product, three are added; surplus products stay.
List<Ref<ItemCount>>& ShipData::GetProductItems() {
    while (productItems.Count() < needItems.Count())
        productItems.Add(ItemCount::Of(ItemCfg::Instance()->GetRandomId(ItemType::BuildingMaterial), 1));
    return productItems;
}
// needItems must be filled first, since the closing GetProductItems call pads the rewards up to
// its count.
void ShipData::CheckProduct() {
    const auto rewards = NoviceTradeWithMiningToolCfg::Instance()->GteRewardListByLevel(ModuleControl::PlayerModule->GetLevel());
    productItems = rewards.Select([](auto& item) { return ItemCount::Of(item->ItemId, item->Count); });
    GetProductItems();
}
void ShipData::Clear() {
    needItems.Clear();
    productItems.Clear();
    needHelpIndexs.Clear();
    tradeSubmitIndex = -1;
    startTime = 0;
    needTime = -1;
}

// ---- help with a slot

Ref<ShipPropHelpData> ShipData::GetShipPropHelpData(int propIndex) const {
    return needHelpIndexs.Find([&](auto& help) { return help->propIndex == propIndex; });
}
void ShipData::MarkNeedPropHelp(int propIndex) {
    auto help = GetShipPropHelpData(propIndex);
    // Reusing the record keeps one per slot, which the lookup by propIndex relies on.
    if (!help) {
        help = needHelpIndexs.Add(New<ShipPropHelpData>());
        help->propIndex = propIndex;
    }
    help->state = ShipPropHelpType::NeedHelp;
    SetDirty();
}
void ShipData::MarkExistItemHelp(int propIndex, const string& helpUserId) {
    auto help = GetShipPropHelpData(propIndex);
    if (!help) return;
    help->helpUserName = helpUserId;
    help->state = ShipPropHelpType::ExistHelp;
    SetDirty();
}
void ShipData::MarkUsedHelp(int propIndex) {
    auto help = GetShipPropHelpData(propIndex);
    if (!help) return;
    help->state = ShipPropHelpType::UsedHelp;
    SetDirty();
}
void ShipData::ForgetHelp(int propIndex) {
    // Without its record the slot reads as None again.
    if (needHelpIndexs.RemoveWhere([&](auto& help) { return help->propIndex == propIndex; }) > 0) SetDirty();
}
ShipPropHelpType ShipData::GetPropHelpState(int propIndex) const {
    auto help = GetShipPropHelpData(propIndex);
    return help ? help->state : ShipPropHelpType::None;
}
string ShipData::GetHelpUserId(int propIndex) const {
    auto help = GetShipPropHelpData(propIndex);
    return help ? help->helpUserName : string();
}
