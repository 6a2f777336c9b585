/*
 * Asks how many of an item the player wants and shows what that number is worth or restores. Open
 * resets the choice to 1 and sets up the slider; OnSliderValueChanged then turns its value into
 * count and refreshes both tips. ClickConfirm closes the window and hands count to the callback.
 * data comes from Open and stays after closing, which ClickConfirm relies on.
 */
#include "items/ItemCountWindow.h"
#include "config/items/ShopCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "production/views/CombineTipsUI.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(ItemCountSelectUI, BaseObject, icon, tipImg, nameLabel, sliderText, tipText, slider, tipShow, vitShow, vitAddLabel,
    vitCurrentLabel, vitIcon, OnSliderValueChanged, ClickClose, ClickConfirm);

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
    // Called directly, so the texts are filled even if setting the slider to 1 is no change to it.
    OnSliderValueChanged(1);
}
void ItemCountSelectUI::OnSliderValueChanged(float value) {
    if (!data) return;
    // The upper bound is raised to 1 because std::clamp must not get one below the lower. With
    // maxCount 0 the count is therefore 1, and ClickConfirm holds it back.
    count = std::clamp(int(value), 1, std::max(data->maxCount, 1));
    sliderText->ChangeText(CombineInfoTool::GetCountCurrentText(count, data->maxCount));
    UpdateSell();
    UpdateVitality();
}
/// What the shop asks for it. In several offers the last one counts.
static float ShopPrice(const string& itemId) {
    float price = 0;
    // Runs through the whole shop table each time, and an item without an offer costs 0. The price
    // is that of the row, whatever else the row contains.
    for (auto& row : ShopItemCfg::Instance()->ConfigList())
        if (row->ShopItems.Any([&](auto& item) { return item->ItemId == itemId; })) price = row->CurrencyValue;
    return price;
}
void ItemCountSelectUI::UpdateSell() {
    static const Dictionary<ItemCountSelectType, string> currencies{{ItemCountSelectType::Sell, ItemId::Coin},
        {ItemCountSelectType::Coin, ItemId::Coin}, {ItemCountSelectType::Diamond, ItemId::Diamond},
        {ItemCountSelectType::Shell, ItemId::Shell}};
    // Types without an entry, such as Vitality or Self, find no currency; their worth is 0 and the
    // tip stays hidden.
    const string currency = currencies.Get(data->type);
    // A sale asks ItemModule for the total of all pieces, while the other types multiply the shop
    // price: 20 each and 3 chosen shows 60.
    const float worth = currency.empty()                          ? 0
                        : data->type == ItemCountSelectType::Sell ? float(ItemModule->GetSellItemCoin(data->itemId, count))
                                                                  : ShopPrice(data->itemId) * float(count);
    tipShow->SetActive(worth > 0);    // packs are opened here too: nobody buys them
    if (worth <= 0) return;
    tipImg->sprite = ItemModule->GetItemIcon(currency);
    tipText->ChangeText(Text(worth));
}
void ItemCountSelectUI::UpdateVitality() {
    const bool isShown = data->type == ItemCountSelectType::Vitality && !data->gameId.empty();
    vitShow->SetActive(isShown);
    if (!isShown) return;
    const string& game = data->gameId;
    vitIcon->sprite = BuiltInGameModule->GetVITRecoveryItemIcon(game);
    // Shows no more than GetReleaseVitality allows: 4 items of 30 with 100 released read +100, not
    // +120.
    vitAddLabel->ChangeText(Format(
        "+{0}", std::min(BuiltInGameModule->GetVITItemRecoveryCount(game) * count, BuiltInGameModule->GetReleaseVitality(game))));
    vitCurrentLabel->ChangeText(
        Format("{0}/{1}", BuiltInGameModule->GetCurrentVitality(game), BuiltInGameModule->GetMaxVIT(game)));
}
void ItemCountSelectUI::ClickClose() { ItemCountSelectWindow::Instance()->Close(); }
void ItemCountSelectUI::ClickConfirm() {
    // Closes first, so the callback may open a window of its own without this one being closed
    // after it.
    ClickClose();
    const auto chosen = std::exchange(data->callBack, {});    // a second tap finds nothing left to do
    // With maxCount 0 the window closes and nothing is reported, though count is 1.
    if (data->maxCount > 0) chosen(count);
}
