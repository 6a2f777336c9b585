#pragma once
#include "items/shop/ShopWindow.h"

/// The shelves of the sports ground, a page of the shop. Some things want a league.
struct AnimalSportShopItemUI : ShopItemSelectItemUI {
    CfgShopType GetShopType() const override { return CfgShopType::AnimalSportShop; }
};
struct AnimalSportShopItemSelectUI : GameSelectUIAT<AnimalSportShopItemUI, ShopItemSelectData>, ModuleControl {
    void OnEnable() override;
private:
    void ShowRows();
};
