/*
 * Declares the rows, data and windows of the museum's shop. Each list pairs a data type with the
 * row type that shows it. The sell list's data travels on: MuseumSellCountSelectOpenData carries
 * the chosen thing with a callback to the count window, and the number comes back through that
 * callback.
 */
#pragma once
#include "items/BaseAddRemoveSlideCount.h"
#include "items/shop/ShopWindow.h"

ENUM(MuseumShopTagType, Shop, Sell);
ENUM(SellType, Prop, Building);

struct MuseumShopTagData : SelectItemData {
    MuseumShopTagType tagType{};
};
struct MuseumShopTagItemUI : SelectItemUI {
    void OnLoadData() override;
};
struct MuseumShopTagSelectUI : GameSelectUIAT<MuseumShopTagItemUI, MuseumShopTagData> {};

struct MuseumShopItemUI : ShopItemSelectItemUI {
    CfgShopType GetShopType() const override { return CfgShopType::MuseumShop; }
};
struct MuseumShopItemSelectUI : GameSelectUIAT<MuseumShopItemUI, ShopItemSelectData> {};

/// Something to sell: an item, or a fossil that stands in the store.
struct MuseumSellItemData : SelectItemData {
    string Name() const;
    string Desc() const;
    Ref<Sprite> Icon() const;
    SellType sellType = SellType::Prop;
    // A key into the item table or the building table, as sellType says; Name, Desc and Icon look
    // it up anew at every call.
    string sellId;
    // count is what the player had when the list was built, not a live number.
    int count = 0, unitPrice = 0;
};
struct MuseumSellItemUI : PlaySelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> itemCount, shopItemNameLabel;
    Ref<Image> currencyIcon;
};
struct MuseumSellItemSelectUI : GameSelectUIAT<MuseumSellItemUI, MuseumSellItemData> {};

struct MuseumShopUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<::MuseumShopTagSelectUI> museumShopTagSelectUI;
    Ref<::MuseumShopItemSelectUI> museumShopItemSelectUI;
    Ref<::MuseumSellItemSelectUI> museumSellItemSelectUI;
    Ref<PropCurrencyList> propCurrencyList;
    Ref<Entity> nothingToSell;
    // In the order in which OnEnable lists the tags: Shop, then Sell.
    List<Ref<Entity>> shopPanels;
private:
    void OnChangeTag(Ref<MuseumShopTagItemUI> tag);
    void ShowShop();
    void ShowSell();
    void OnClickSell(const MuseumSellItemData& thing, int count);
};
/// Fossil coins buy stones and tools; spare pieces bring some.
struct MuseumShopWindow : WindowOf<MuseumShopWindow> {
    bool UnUseCloseTween() const override { return true; }
};

struct MuseumSellCountSelectOpenData : Object, IUIParam {
    Ref<MuseumSellItemData> thing;
    Action<int> callBack;
};
struct MuseumSellCountUIControl : BaseAddRemoveSlideCount {
    void Open(Ref<MuseumSellCountSelectOpenData> opened);
    void OnSliderValueChange(float value);
    // Both buttons move the slider; count itself is set in OnSliderValueChange.
    void OnAdd() override { Move(slider, 1); }
    void OnRemove() override { Move(slider, -1); }
    void ClickClose();
    void ClickConfirm();
    Ref<Image> icon, priceIcon;
    Ref<LocalizationLabel> nameLabel, descLabel, ownedLabel, countLabel, priceLabel;
    Ref<::Slider> slider;
private:
    // Emptied by ClickConfirm, so one opening can sell only once.
    Ref<MuseumSellCountSelectOpenData> data;
    int count = 1;
};
struct MuseumSellCountSelectWindow
    : WindowOf<MuseumSellCountSelectWindow, MuseumSellCountUIControl, MuseumSellCountSelectOpenData> {
    // Open reads the thing from its parameter at once, so it can't do without one.
    bool NeedsParam() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
};
