#pragma once
#include "items/shop/ShopWindow.h"

/// One building material for another.
struct ExchangeItemSelectItemUI : ShopItemSelectItemUI {
    CfgShopType GetShopType() const override { return CfgShopType::BuildingMaterial; }
};
struct ExchangeItemSelectUI : GameSelectUIAT<ExchangeItemSelectItemUI, ShopItemSelectData> {};

struct BuildingMaterialsExchangeUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdateShow();
    void ClickBack();
    Ref<ExchangeItemSelectUI> exchangeItemSelectUI;
};
/// The yard where the player gets rid of what he has too much of.
struct BuildingMaterialsExchangeWindow : WindowOf<BuildingMaterialsExchangeWindow> {};
