/*
 * Runs the museum's shop: one tab lists what the shop config offers, the other sells stones,
 * pieces and stored fossils for FossilCurrency. Choosing a tab refills its list and switches the
 * panels. Choosing a row to sell opens the count window with that row's data and a callback.
 * Confirming there closes it and calls back into OnClickSell, which takes the goods, pays and
 * builds the sell list anew from what is left.
 */
#include "minigames/museum/MuseumShopWindow.h"
#include "config/minigames/MuseumPuzzleCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "player/PlayerModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "views/hud/PropCurrencyList.h"

DESCRIBE(MuseumShopTagItemUI, SelectItemUI);
DESCRIBE(MuseumShopTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(MuseumShopItemUI, ShopItemSelectItemUI);
DESCRIBE(MuseumShopItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(MuseumSellItemUI, PlaySelectItemUI, itemCount, shopItemNameLabel, currencyIcon);
DESCRIBE(MuseumSellItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(MuseumShopUIControl, BaseObject, museumShopTagSelectUI, museumShopItemSelectUI, museumSellItemSelectUI, propCurrencyList,
    nothingToSell, shopPanels);
DESCRIBE(MuseumSellCountUIControl, BaseAddRemoveSlideCount, icon, priceIcon, nameLabel, descLabel, ownedLabel, countLabel,
    priceLabel, slider, OnSliderValueChange, ClickClose, ClickConfirm);

// Paid in FossilCurrency for one unit: OriginalStone, each of stoneItems, and each stored building
// of unlockBuildings.
constexpr int StonePrice = 8, PiecePrice = 10, FossilPrice = 100;

void MuseumShopTagItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    SetData(Localized(GetIData<MuseumShopTagData>()->tagType == MuseumShopTagType::Shop ? "买" : "卖"));
}

// ---- something to sell

string MuseumSellItemData::Name() const {
    return sellType == SellType::Building ? BuildingObjectSceneInfoCfg::Instance()->GetData(sellId)->BuildingName
                                          : ItemCfg::Instance()->GetData(sellId)->Name;
}
string MuseumSellItemData::Desc() const {
    return sellType == SellType::Building ? BuildingObjectSceneInfoCfg::Instance()->GetData(sellId)->Desc
                                          : ItemCfg::Instance()->GetData(sellId)->Desc;
}
Ref<Sprite> MuseumSellItemData::Icon() const {
    return sellType == SellType::Building ? BuildingObjectSceneInfoCfg::Instance()->GetData(sellId)->GetIcon()
                                          : ItemCfg::Instance()->GetData(sellId)->GetIcon();
}
void MuseumSellItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto thing = GetIData<MuseumSellItemData>();
    SetData(thing->Name(), thing->Icon());
    itemCount->ChangeText(Format("x{0}", thing->count));
    shopItemNameLabel->ChangeText(thing->unitPrice);
    currencyIcon->sprite = ItemCfg::Instance()->GetData(ItemId::FossilCurrency)->GetIcon();
}

// ---- the shop

void MuseumShopUIControl::OnEnable() {
    BaseObject::OnEnable();
    // Handlers go in before index 0 is set below, since that first choice is what brings
    // OnChangeTag to fill the shop.
    museumShopTagSelectUI->OnChangedIndex = {Weak(this), &MuseumShopUIControl::OnChangeTag};
    museumSellItemSelectUI->OnChangedIndex = {Weak(this), [this](Ref<MuseumSellItemUI> item) {
        if (!item) return;
        auto data = New<MuseumSellCountSelectOpenData>();
        data->thing = item->GetIData<MuseumSellItemData>();
        // The callback holds its own Ref to the thing, so the data outlives the row when
        // OnClickSell rebuilds the list.
        data->callBack = {Weak(this), [this, thing = data->thing](int count) { OnClickSell(*thing, count); }};
        MuseumSellCountSelectWindow::Instance()->Show(data);
    }};
    museumShopTagSelectUI->OpenEach(
        List{MuseumShopTagType::Shop, MuseumShopTagType::Sell}, [](auto& type, auto& tag) { tag->tagType = type; });
    museumShopTagSelectUI->SetSelectIndex(0);
}
void MuseumShopUIControl::OnChangeTag(Ref<MuseumShopTagItemUI> tag) {
    if (!tag) return;
    if (tag->GetIData<MuseumShopTagData>()->tagType == MuseumShopTagType::Shop) ShowShop();
    else ShowSell();
    // Panels pair with tags by position: index 0 shows the shop, index 1 the sell list. Reordering
    // one without the other would show the wrong panel.
    for (int i = 0; i < shopPanels.Count(); i++) shopPanels[i]->SetActive(i == tag->index);
}
/// Stones of one fossil are for those who know it already.
void MuseumShopUIControl::ShowShop() {
    const auto known = MiniGameModule->GetUnlockPuzzleManual();
    const auto rows = MuseumShopCfg::Instance()->ConfigList().Where([&](auto& row) {
        // Only the first item of a row decides. A row with no items, or whose first item is linked
        // to no fossil, gives null and is always listed.
        const auto* fossilId =
            row->ShopItems.IsEmpty() ? nullptr : MuseumPuzzleCfg::Instance()->itemLinkPuzzleId.Find(row->ShopItems[0]->ItemId);
        return !fossilId || known.Contains(*fossilId) || MiniGameModule->IsPuzzling(*fossilId) ||
               MuseumPuzzleCfg::Instance()->GetData(*fossilId)->HasPuzzleItem();
    });
    museumShopItemSelectUI->OpenEach(rows, [](auto& row, auto& entry) { entry->shopItemId = row->ShopItemId; });
}
void MuseumShopUIControl::ShowSell() {
    List<Ref<MuseumSellItemData>> things;
    // Skips what the player has none of, so every listed thing has a count of at least 1; the
    // slider and the clamp in the count window rely on that.
    const auto offer = [&](SellType type, const string& id, int count, int price) {
        if (count < 1) return;
        auto thing = things.Add(New<MuseumSellItemData>());
        thing->sellType = type;
        thing->sellId = id;
        thing->count = count;
        thing->unitPrice = price;
    };
    offer(SellType::Prop, ItemId::OriginalStone, ItemModule->GetItemCount(ItemId::OriginalStone), StonePrice);
    for (auto& id : MuseumPuzzleCfg::Instance()->stoneItems) offer(SellType::Prop, id, ItemModule->GetItemCount(id), PiecePrice);
    // Counts only the stored copies, so a fossil that stands placed is not for sale.
    for (auto& id : MuseumPuzzleCfg::Instance()->unlockBuildings)
        offer(SellType::Building, id, PlayerModule->GetStorageBuildingObjectCount(id), FossilPrice);
    museumSellItemSelectUI->Open(things);
    museumSellItemSelectUI->SetSelectIndex(-1);
    nothingToSell->SetActive(things.IsEmpty());
}
// Goods go first, then the money: if the stock has shrunk since the list was drawn, it returns
// before paying. Selling 3 pieces at 10 adds 30 FossilCurrency.
void MuseumShopUIControl::OnClickSell(const MuseumSellItemData& thing, int count) {
    if (thing.sellType == SellType::Prop) {
        if (!ItemModule->RemoveItem(thing.sellId, count)) return;
    } else {
        // No result of RemoveStorageBuildingObjects is used here, so the count is checked
        // beforehand.
        if (PlayerModule->GetStorageBuildingObjectCount(thing.sellId) < count) return;
        PlayerModule->RemoveStorageBuildingObjects(thing.sellId, count);
    }
    ItemModule->AddItem(ItemId::FossilCurrency, count * thing.unitPrice, CurrencySourceType::SellItem, "");
    AlertWindow::Tell(Format(Localized("出售{0}成功"), thing.Name()));
    ShowSell();
}

// ---- how many

void MuseumSellCountUIControl::Open(Ref<MuseumSellCountSelectOpenData> opened) {
    // Set before OnSliderValueChange is called, which does nothing without data.
    data = opened;
    const auto& thing = *data->thing;
    icon->sprite = thing.Icon();
    nameLabel->ChangeText(thing.Name());
    descLabel->ChangeText(thing.Desc());
    ownedLabel->ChangeText(Format(Localized("已拥有：{0}"), thing.count));
    priceIcon->sprite = ItemModule->GetItemIcon(ItemId::FossilCurrency);
    slider->minimum = 1;
    slider->maximum = float(thing.count);
    // Set quietly, then reported by hand once, so the labels are filled even if the slider stood
    // at 1 already.
    slider->SetWithoutNotice(1);
    OnSliderValueChange(1);
}
void MuseumSellCountUIControl::OnSliderValueChange(float value) {
    if (!data) return;
    // Keeps count between 1 and the owned number: with 5 owned, 0 becomes 1 and 7 becomes 5.
    count = std::clamp(ToInt(value), 1, data->thing->count);
    countLabel->ChangeText(Format(Localized("出售数量{0}，获得"), count));
    priceLabel->ChangeText(count * data->thing->unitPrice);
}
void MuseumSellCountUIControl::ClickClose() { MuseumSellCountSelectWindow::Instance()->Close(); }
void MuseumSellCountUIControl::ClickConfirm() {
    const auto asked = std::exchange(data, nullptr);    // a second tap finds nothing to sell
    if (!asked) return;
    // The window closes before the sale is made. count can't change meanwhile: with data null the
    // slider handler returns early.
    ClickClose();
    asked->callBack(count);
}
