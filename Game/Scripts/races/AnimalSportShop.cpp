/*
 * Fills the sports ground's shelves from the configured rows, once when the page is enabled and
 * again whenever the periodic refresh reports a new time.
 */
#include "races/AnimalSportShop.h"
#include "config/animals/AnimalSportShopCfg.h"
#include "items/ItemModule.h"
#include "progress/PeriodicRefreshModule.h"

DESCRIBE(AnimalSportShopItemUI, ShopItemSelectItemUI);
DESCRIBE(AnimalSportShopItemSelectUI, BaseGameSelectUIAT);

void AnimalSportShopItemSelectUI::OnEnable() {
    GameSelectUIAT::OnEnable();
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, &AnimalSportShopItemSelectUI::ShowRows});
    ShowRows();
}
void AnimalSportShopItemSelectUI::ShowRows() {
    // Each item gets only the row's id to work from.
    OpenEach(AnimalSportShopCfg::Instance()->ConfigList(), [](auto& row, auto& goods) { goods->shopItemId = row->ShopItemId; });
}
