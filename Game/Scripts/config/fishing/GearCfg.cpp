#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "graphics/Sprite.h"

DESCRIBE(FishingShopItemVO, Object, ShopItemId, ShopTag, ShopItemName, CurrencyType, CurrencyTypeId, CurrencyValue, ShopItems, AdjustableQuantity, Description, Strength,
         ThrowDistance, ThrowSpeed, TakeupSpeed, BrokenValue, UpgradeCount, UpgradeDistance, UpgradeLine, UpgradeCurrencyId, UpgradeCurrencyValue, HideInShop,
         UnlockScore, PreItemId);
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

// ---- not written yet
bool FishingShopItemVO::IsCanBuy() const { return false; }
Ref<Sprite> FishingShopItemVO::GetIcon() const { return BaseShopItemVO::GetIcon(); }
bool FishingShopItemVO::IsOnlyCanBuyOnce() const { return false; }
bool FishingShopItemVO::IsAlreadyHave() const { return false; }
Ref<FishingShopItemVO> FishingShopItemCfg::FindFishingShopVOByItemId(const string&) { return nullptr; }
