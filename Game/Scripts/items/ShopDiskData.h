#pragma once
#include "save/BaseDiskData.h"

/// A stall of the market.
struct ProductShopItem : Object {
    string ShopItemId;
};
/// What was looked for, and how many were found each time.
struct SearchProductData : Object {
    string ItemId;
    List<int> countList;
};

/// What the player has bought, and what the market offers him.
struct ShopDiskData : BaseDiskData {
    void Created() override;
    int GetBoughtCount(const string& shopItemId) const { return boughtCountMap.Get(shopItemId); }
    void AddBoughtCount(const string& shopItemId, int count) {
        boughtCountMap[shopItemId] += count;
        SetDirty();
    }
    void ClearBoughtCount(const string& shopItemId) {
        boughtCountMap.Remove(shopItemId);
        SetDirty();
    }

    Dictionary<string, int> boughtCountMap;        // in the current period of each
    List<Ref<ProductShopItem>> ProductShopList;    // the player's own stalls, then those that a buff lends him
    int ProductCount = 0;                          // his own
    Ref<SearchProductData> searchData;
    bool isSearchedProduct = false, isBoughtSearchProduct = false;
};
