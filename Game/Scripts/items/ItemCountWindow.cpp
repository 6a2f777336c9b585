#include "items/ItemCountWindow.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "production/views/CombineTipsUI.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(ItemCountSelectUI, BaseObject, icon, tipImg, nameLabel, sliderText, tipText, slider, tipShow, OnSliderValueChanged, ClickClose, ClickConfirm);

void ItemCountSelectUI::Open(Ref<ItemCountSelectOpenData> openData) {
    data = std::move(openData);
    count = 1;
    const auto item = ItemModule->GetItemVO(data->itemId);
    icon->sprite = item->GetIcon();
    nameLabel->ChangeText(item->Name);
    slider->entity->SetActive(data->maxCount > 1);
    slider->minimum = 1;
    slider->maximum = float(data->maxCount);
    slider->wholeNumbers = true;
    slider->Value(1);
    OnSliderValueChanged(1);
}
void ItemCountSelectUI::OnSliderValueChanged(float value) {
    if (!data) return;
    count = std::clamp(int(value), 1, std::max(data->maxCount, 1));
    sliderText->ChangeText(CombineInfoTool::GetCountCurrentText(count, data->maxCount));
    UpdateSell();
}
void ItemCountSelectUI::UpdateSell() {
    const bool sells = data->type == ItemCountSelectType::Sell;
    const int worth = sells ? ItemModule->GetSellItemCoin(data->itemId, count) : ItemModule->GetBuyPrice(data->itemId, count);
    tipShow->SetActive(ShowTip() && worth > 0);              // packs are opened here too: nobody buys them
    if (!tipShow->IsActive()) return;
    tipImg->sprite = ItemModule->GetItemIcon(sells || data->type == ItemCountSelectType::Coin ? ItemId::Coin : data->type == ItemCountSelectType::Diamond ? ItemId::Diamond : ItemId::Shell);
    tipText->ChangeText(worth);
}
void ItemCountSelectUI::ClickClose() { ItemCountSelectWindow::Instance()->Close(); }
void ItemCountSelectUI::ClickConfirm() {
    ClickClose();
    const auto chosen = std::exchange(data->callBack, {});           // a second tap finds nothing left to do
    if (data->maxCount > 0) chosen(count);
}
