/*
 * Shows the places on the rod with the parts fitted there. A tap opens the list of parts for that
 * place, and the cancel button asks FishingModule to take the part off.
 */
#include "fishing/windows/FishingParts.h"
#include "config/fishing/GearCfg.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingItemWindow.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(FishingSlotItemSelectItemUI, PlaySelectItemUI, unlockPanel, equipItemPanel, itemDes, OnClickCancel);
DESCRIBE(FishingSlotItemSelectUI, BaseGameSelectUIAT);

void FishingSlotItemSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const bool isEmpty = IData->emptySlot || !IData->itemCount;
    unlockPanel->SetActive(isEmpty);
    equipItemPanel->SetActive(!isEmpty);
    // An empty place may have no itemCount, so the lookup below must not be reached.
    if (isEmpty) return;
    const auto offer = FishingShopItemCfg::Instance()->FindFishingShopVOByItemId(IData->itemCount->ItemId);
    SetData(offer->ShopItemName, offer->GetIcon());
    itemDes->ChangeText(offer->GetEffect());
}
void FishingSlotItemSelectItemUI::OnClick() {
    auto param = New<FishingItemWindowV2Param>();
    param->type = FishingWindowTypeEnum::SlotItem;
    // The place of the entry in the list serves as the slot number, so the entries must stand in
    // slot order.
    param->selectIndex = index;
    FishingItemWindowV2::Instance()->Show(param);
}
void FishingSlotItemSelectItemUI::OnClickCancel() { FishingModule->CancelSlotItem(IData->itemCount); }
