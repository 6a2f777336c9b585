/*
 * Sells further product slots for shells and ends the wait for a new order. A purchase runs from
 * the price through the player's consent to the payment, then the slot is added and announced. An
 * order whose time is over is marked for refreshing, renewed, saved and announced, in that order.
 */
#include "config/settings/GlobalSettingCfg.h"
#include "items/ItemModule.h"
#include "production/SLGModule.h"
#include "progress/OrderDiskData.h"
#include "progress/TimeModule.h"
#include "ui/AlertWindow.h"

// More slots, for shells

int SLGModule::GetUnlockProductFieldNeedDiamond(int slotIndex) const {
    const auto settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    // Prices start with the first slot beyond the usual ones: with 3 usual slots, slot 3 costs
    // entry 0 and slot 4 entry 1. The index must not be below the usual number or past the list.
    return settings->UnlockProductFieldsNeedDiamond[slotIndex - settings->DefaultUnlockProductFields];
}
void SLGModule::CheckUnlockProductField(const string& buildingUId, int slotIndex) {
    const int price = GetUnlockProductFieldNeedShell(slotIndex);
    AlertWindow::Show({.content = Format("是否花费{0}贝壳解锁栏位？", price), .confirmAction = {this, [=, this] {
        // The shells are counted at the moment of consent, as they may have changed while the
        // window was open. The price is the one that was shown.
        if (ItemModule->GetItemCount(ItemId::Shell) >= price) UnlockProductField(buildingUId, slotIndex, price);
        else ItemModule->OnConversionFail(ItemId::Shell);
    }}});
}
void SLGModule::UnlockProductField(const string& buildingUId, int slotIndex, int shellCount) {
    // Takes the shells without asking whether there are enough, so the caller must have checked.
    ItemModule->RemoveItem(ItemId::Shell, shellCount, CurrencyConsumptionType::UnlockFeature, buildingUId);
    GetSlgDiskData()->UnlockProductField(buildingUId, slotIndex);
    SLGEventCenter->PostEvent(SLGEventName::UnlockProductField, buildingUId);
}

// New goods for an order that the player did not want

void SLGModule::CheckNPCOrderCountdownTime(const Ref<NPCOrderSaveData>& order) {
    // The order speed divides the wait: 600 at speed 2 is over after 300. An order that is not
    // waiting is left alone, so a repeated check does not renew it twice.
    if (!order->isInCD || TimeModule->GetTimeRemainder(order->startTime, order->needTime / TimeModule->GetOrderSpeed()) > 0) return;
    Log("刷新的下标：{0}", order->index);
    order->isInCD = false;
    order->needRefresh = true;
    OrderModule->ReUpdateOrder_Now(order->index);
    OrderDiskData()->SaveOrder(order->index, order);
    SLGEventCenter->PostEvent(SLGEventName::NPCOrderTimeEnd, order);
}
