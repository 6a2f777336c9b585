/*
 * Lists the guild shop's goods from its table, one entry for each row, and builds them anew when
 * the refresh time or the guild's item info changes.
 */
#include "guild/tasks/GuildShopWindow.h"
#include "config/guild/GuildCfg.h"
#include "guild/GuildModule.h"
#include "progress/PeriodicRefreshModule.h"

DESCRIBE(GuildShopItemUI, ShopItemSelectItemUI);
DESCRIBE(GuildShopItemSelectUI, BaseGameSelectUIAT);

void GuildShopItemSelectUI::OnEnable() {
    GameSelectUIAT::OnEnable();
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, &GuildShopItemSelectUI::ShowRows});
    Listen(GuildModule->GuildEventCenter, GuildEvevName::GuildItemInfoChange, {this, &GuildShopItemSelectUI::ShowRows});
    // The events tell only of later changes, so the first fill is made here.
    ShowRows();
}
void GuildShopItemSelectUI::ShowRows() {
    OpenEach(GuildShopCfg::Instance()->ConfigList(), [](auto& row, auto& goods) { goods->shopItemId = row->ShopItemId; });
}
