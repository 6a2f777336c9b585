#pragma once
#include "items/BaseAddRemoveSlideCount.h"
#include "items/ItemCountWindow.h"
#include "items/shop/ShopModule.h"
#include "ui/WindowOf.h"
#include "ui/widgets/ItemCountUI.h"

struct Image;
struct ItemVO;
struct LocalizationLabel;
struct PropCurrencyList;

/// What to look at, and what happens with the number that the player chooses.
struct BaseShopItemDetailUIParam : Object, IUIParam {
    string shopItemId;    // to sell something: the item
    int itemCount = 0;    // beside the picture
    CfgShopType cfgShopType = CfgShopType::NormalShop;
    int buyMaxCount = 1;
    bool showSlider = false;
    Action<int> callBack;
    ItemCountSelectType itemType = ItemCountSelectType::None;    // Sell: the player gets the coins
    bool autoCloseAfterCallBack = false;
};

/// What a thing is, how many of it, and what they cost.
struct BaseShopItemDetailUIControl : BaseAddRemoveSlideCount {
    void Open(Ref<BaseShopItemDetailUIParam> opened);
    void ClickConfirm();
    void ClickClose();
    void OnSliderValueChanged(float value);
    void OnAdd() override { Move(slider, 1); }
    void OnRemove() override { Move(slider, -1); }
    void OnEnable() override;

    Ref<LocalizationLabel> itemName, itemCountLabel, hasCountLabel, descriptionLabel, sliderBuyCountLabel, sliderBuyNeedLabel,
        singleBuyNeedLabel;
    Ref<Image> icon, sliderNeedItemIcon, singleNeedItemIcon;
    Ref<Entity> sliderPanel, sliderMaxHandle, singlePanel, buyBtn, sellBtn;
    Ref<::Slider> slider;
    Ref<PropCurrencyList> propCurrencyList;
    ItemCountContainerUI contents;    // of a box
    Ref<BaseShopItemDetailUIParam> param;
    Ref<BaseShopItemVO> shopItemVO;
    Ref<ItemVO> buyItemVO;
    int buyCount = 1;
private:
    bool Sells() const { return param->itemType == ItemCountSelectType::Sell; }
    void ShowPrice();
};
struct BaseShopItemDetailWindow : WindowOf<BaseShopItemDetailWindow, BaseShopItemDetailUIControl, BaseShopItemDetailUIParam> {
    bool NeedsParam() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
    void OnClosed() override;
};
