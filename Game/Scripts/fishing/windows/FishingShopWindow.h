#pragma once
#include "items/shop/ShopWindow.h"

struct FishingShopTagSelectItemUI : ShopTagSelectItemUI {};
struct FishingShopTagSelectUI : GameSelectUIAT<FishingShopTagSelectItemUI, ShopTagSelectData> {};

/// Gear and baits. They lie on shelves of the island's shop, and are bought as there.
struct FishingShopUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<ShopParam> param);
    void SetShopType(const string& tag);
    Ref<ShopItemSelectUI> shopItemSelectUI;
    Ref<FishingShopTagSelectUI> shopTagSelectUI;
    List<string> shopTagIds;
private:
    void OnChangedIndex(Ref<FishingShopTagSelectItemUI> tab);
    void OnLoadData();
    string shown;
};
struct FishingShopWindow : WindowOf<FishingShopWindow, FishingShopUIControl, ShopParam> {
    static void ShowBuy(const string& tag);
    bool IsUseBlur() const override { return false; }
};
