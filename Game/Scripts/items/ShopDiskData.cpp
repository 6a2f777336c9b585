/*
 * Describes the shop's data by field, and has Created() take the number of own stalls from the
 * global settings.
 */
#include "items/ShopDiskData.h"
#include "config/settings/GlobalSettingCfg.h"

DESCRIBE(ProductShopItem, Object, ShopItemId);
DESCRIBE(SearchProductData, Object, ItemId, countList);
DESCRIBE(ShopDiskData, BaseDiskData, boughtCountMap, ProductShopList, ProductCount, searchData, isSearchedProduct,
    isBoughtSearchProduct);

void ShopDiskData::Created() { ProductCount = GlobalSettingCfg::Instance()->GetGlobalSettingData()->OriginMarketProductCount; }
