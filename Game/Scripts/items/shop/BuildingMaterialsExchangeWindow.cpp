/*
 * Shows the rows of BuildingMaterialsExcCfg as a list of exchanges, filled when the window is
 * enabled and again at each refresh time.
 */
#include "items/shop/BuildingMaterialsExchangeWindow.h"
#include "progress/PeriodicRefreshModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(ExchangeItemSelectItemUI, ShopItemSelectItemUI);
DESCRIBE(ExchangeItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuildingMaterialsExchangeUIControl, BaseObject, exchangeItemSelectUI, ClickBack);

void BuildingMaterialsExchangeUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, &BuildingMaterialsExchangeUIControl::UpdateShow});
    UpdateShow();
}
void BuildingMaterialsExchangeUIControl::UpdateShow() {
    // An entry gets just the id of its shop row; ExchangeItemSelectItemUI supplies the shop type
    // BuildingMaterial, under which that id belongs.
    exchangeItemSelectUI->OpenEach(
        BuildingMaterialsExcCfg::Instance()->ConfigList(), [](auto& row, auto& entry) { entry->shopItemId = row->ShopItemId; });
}
void BuildingMaterialsExchangeUIControl::ClickBack() { BuildingMaterialsExchangeWindow::Instance()->Close(); }
