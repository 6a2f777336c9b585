#pragma once
#include "items/shop/ShopWindow.h"

/// For guild coins. Some things wait until the guild has earned enough points.
struct GuildShopItemUIData : ShopItemSelectData {};
struct GuildShopItemUI : ShopItemSelectItemUI {
    CfgShopType GetShopType() const override { return CfgShopType::GuildShop; }
};
struct GuildShopItemSelectUI : GameSelectUIAT<GuildShopItemUI, GuildShopItemUIData>, ModuleControl {
    void OnEnable() override;
private:
    void ShowRows();
};
struct GuildShopWindow : WindowOf<GuildShopWindow> {};
