/*
 * Links the goods of the fishing shop to the item table and to what the player owns. A good's item
 * id leads to its item and its picture, and the item module tells whether it, or the one required
 * before it, is owned. The effect is worded from the row's own numbers and can be added to an
 * item's description.
 */
#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "fishing/FishingRecords.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"

DESCRIBE(FishingShopItemVO, Object, ShopItemId, ShopTag, ShopItemName, CurrencyType, CurrencyTypeId, CurrencyValue, ShopItems,
    AdjustableQuantity, Description, Strength, ThrowDistance, ThrowSpeed, TakeupSpeed, BrokenValue, HookRange, UpgradeCount,
    UpgradeDistance, UpgradeLine, UpgradeCurrencyId, UpgradeCurrencyValue, HideInShop, UnlockScore, PreItemId);
DESCRIBE(FishingShopItemCfg, BaseConfig);
DESCRIBE(FishingShopTagVO, Object, ShopTagId, ShopTagName);
DESCRIBE(FishingShopTagCfg, BaseConfig);
DESCRIBE(FishingRodVO, Object, RodId, RodName, Price, Strength, ThrowSpeed, TakeupSpeed, Slot, Description);
DESCRIBE(FishingRodCfg, BaseConfig);
DESCRIBE(FishingShipVO, Object, ShipId, ShipName, MaxCarryCount, Speed, Distance, UnlockArea);
DESCRIBE(FishingShipCfg, BaseConfig);
DESCRIBE(FishingAnimalSlotVO, Object, SlotId, UnlockLevel, NeedItem);
DESCRIBE(FishingAnimalSlotCfg, BaseConfig);

Ref<ItemVO> FishingShopItemVO::GetItemVO() const { return ItemCfg::Instance()->GetData(GetItemId()); }
Ref<FishingShopItemVO> FishingShopItemCfg::FindFishingShopVOByItemId(const string& itemId) {
    return ConfigList().Find([&](auto& row) { return row->GetItemId() == itemId; });
}
string FishingShopItemCfg::Describe(const ItemVO& item) {
    // An item that is not sold here, or whose effect is empty, keeps its plain description without
    // a line break at the end.
    const auto gear = Instance()->FindFishingShopVOByItemId(item.ItemId);
    const string effect = gear ? gear->GetEffect() : string();
    return effect.empty() ? item.Desc : item.Desc + "\n" + effect;
}

using Tag = FishingShopItemTag;

// Price and score are not looked at here, only the item that must come first.
bool FishingShopItemVO::IsCanBuy() const { return PreItemId.empty() || ModuleControl::ItemModule->HasItem(PreItemId); }
Ref<Sprite> FishingShopItemVO::GetIcon() const {
    // A picture of its own goes first. Failing that, an item's icon is used: the one under
    // ShopItemId if the item table has it, else that of the item sold.
    if (const string own = "Icon/Fishing/" + GetItemId(); FindFile(own, ".svg") || FindFile(own, ".png"))
        return Load<Sprite>(own);
    return ItemCfg::Instance()->GetData(ItemCfg::Instance()->HasData(ShopItemId) ? ShopItemId : GetItemId())->GetIcon();
}
// The order of the arguments is fixed by the numbered places in the table's texts, so a new one
// belongs at the end.
string FishingShopItemVO::GetEffect() const { return Format(Description, ThrowDistance, TakeupSpeed, HookRange); }
// Goods with other tags can be bought again, and IsAlreadyHave stays false for them even while
// they are in stock.
bool FishingShopItemVO::IsOnlyCanBuyOnce() const {
    return ShopTag == Tag::Rod || ShopTag == Tag::RodLine || ShopTag == Tag::Ship || ShopTag == Tag::SlotItem;
}
bool FishingShopItemVO::IsAlreadyHave() const { return IsOnlyCanBuyOnce() && ModuleControl::ItemModule->HasItem(ShopItemId); }
